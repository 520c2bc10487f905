#pragma once

#include "items/equipment/PlayerEquipment.h"
#include "items/wallet/WalletManager.h"

class ButtonContent;

// Every counter of the game sells through it. What it takes and what it hands over are stored in one write; whoever
// equips what was bought does it in the same frame.
class Till {
 public:
  using SpendActions = GamePurchases::TransactionData::SpendActions;

  static bool IsOpen();  // his save is there; not any more while the program ends
  static GamePurchases::WalletManager& Wallet();
  static PlayerEquipment& Equipment();

  static bool IsForSale(const ItemDataSO& item);  // neither locked nor his already

  // Takes the price and makes the item his. When he is short nothing changes, and he is told by how much. Nothing
  // happens either when it isn't for sale: to a second tap, it is his already.
  static bool Sell(ItemDataSO& item, std::string_view placement);

  // The same for so many pieces of what is counted, which he may have already.
  static bool SellPieces(ItemDataSO& item, int count, std::string_view placement);
  static void HandOverPieces(ItemDataSO& item, int count);  // without payment

  // For all that isn't an item of the catalogue. When he is short nothing changes, and he is told by how much.
  static bool TryCharge(GamePurchases::PriceItem price, std::string_view product, std::string_view placement,
                        SpendActions action = SpendActions::buy);

  // Shows the button of the price's currency, with the sum on it, and hides the other. Either may be none.
  static void ShowPrice(GamePurchases::PriceItem price, ButtonContent* moneyButton, ButtonContent* goldButton);
};
