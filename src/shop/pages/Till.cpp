#include "shop/pages/Till.h"

#include "menus/widgets/ButtonContent.h"
#include "player/loadout/SavedEquipment.h"
#include "shop/pages/PriceTag.h"

using GamePurchases::CurrencyTypes;
using GamePurchases::TransactionData;

bool Till::IsOpen() { return SavedEquipment() && AppContext::Instance->UserDataModule->Wallet; }
GamePurchases::WalletManager& Till::Wallet() { return *AppContext::Instance->UserDataModule->Wallet; }
PlayerEquipment& Till::Equipment() { return *AppContext::Instance->UserDataModule->Equipment; }

bool Till::TryCharge(const ItemDataSO& item, std::string_view placement) {
  const GamePurchases::PriceItem price = item.ShopData.Price;
  return Wallet().TrySpend(
      price.Value, TransactionData::CreateSpend(price.Type, item.Key, TransactionData::SpendActions::buy, placement),
      true);
}

void Till::ShowPrice(GamePurchases::PriceItem price, ButtonContent* moneyButton, ButtonContent* goldButton) {
  for (auto [button, currency] : {std::pair{moneyButton, CurrencyTypes::Money}, {goldButton, CurrencyTypes::Gold}}) {
    if (!button) continue;
    button->Self()->SetActive(price.Type == currency);
    button->SetText(std::to_string(price.Value));
    PriceButtonLook::Show(*button, price);
  }
}
