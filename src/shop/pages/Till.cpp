/*
 * Takes payment from the wallet and then records what was bought, so a refused charge leaves
 * ownership and stock as they were. Sell and SellPieces test the item first, charge through
 * TryCharge and call Availability->Buy after that. The class holds no state: wallet and equipment
 * are looked up through AppContext at each call, so Wallet and Equipment need IsOpen to be true.
 */
#include "shop/pages/Till.h"

#include "items/catalogue/ItemsRepository.h"
#include "items/ownership/ItemAvailabilityService.h"
#include "menus/widgets/ButtonContent.h"
#include "player/loadout/SavedEquipment.h"

using GamePurchases::CurrencyTypes;
using GamePurchases::TransactionData;

bool Till::IsOpen() { return SavedEquipment() && AppContext::Instance->UserDataModule->Wallet; }
GamePurchases::WalletManager& Till::Wallet() { return *AppContext::Instance->UserDataModule->Wallet; }
PlayerEquipment& Till::Equipment() { return *AppContext::Instance->UserDataModule->Equipment; }

bool Till::IsForSale(const ItemDataSO& item) {
  const ItemAvailabilityService& availability = *ItemsRepository::Availability;
  return availability.IsUnlocked(&item) && !availability.IsPurchased(&item);
}

bool Till::Sell(ItemDataSO& item, std::string_view placement) {
  if (!IsForSale(item) || !TryCharge(item.ShopData.Price, item.Key, placement)) return false;
  ItemsRepository::Availability->Buy(&item);
  return true;
}

bool Till::SellPieces(ItemDataSO& item, int count, std::string_view placement) {
  GamePurchases::PriceItem price = item.ShopData.Price;
  // The price is per piece: 3 pieces at 50 charge 150. The product goes into a local copy, so the
  // catalogue's price stays 50.
  price.Value *= count;
  if (!ItemsRepository::Availability->IsUnlocked(&item) || !TryCharge(price, item.Key, placement)) return false;
  HandOverPieces(item, count);
  return true;
}

void Till::HandOverPieces(ItemDataSO& item, int count) {
  ItemsRepository::Availability->Buy(&item);
  Equipment().AddItemCount(item.Key, count, true);
}

bool Till::TryCharge(GamePurchases::PriceItem price, std::string_view product, std::string_view placement,
                     SpendActions action) {
  return Wallet().TrySpend(price.Value, TransactionData::CreateSpend(price.Type, product, action, placement), true);
}

void Till::ShowPrice(GamePurchases::PriceItem price, ButtonContent* moneyButton, ButtonContent* goldButton) {
  // A price in neither currency hides both buttons.
  for (auto [button, currency] : {std::pair{moneyButton, CurrencyTypes::Money}, {goldButton, CurrencyTypes::Gold}}) {
    if (!button) continue;
    button->Self()->SetActive(price.Type == currency);
    button->SetText(std::to_string(price.Value));
  }
}
