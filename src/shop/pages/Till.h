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

  // Whether he gets it for its price: it isn't locked, nor his already, unless it is counted.
  static bool IsForSale(const ItemDataSO& item);

  // Takes the price, for so many pieces of what is counted, and hands them over. When he is short nothing changes, and
  // he is told by how much. Nothing happens either when it isn't for sale: to a second tap, it is his already.
  static bool Sell(ItemDataSO& item, int count, std::string_view placement);

  static void HandOver(ItemDataSO& item, int count);  // without payment

  // For all that isn't an item of the catalogue. When he is short nothing changes, and he is told by how much.
  static bool TryCharge(GamePurchases::PriceItem price, std::string_view product, std::string_view placement,
                        SpendActions action = SpendActions::buy);

  // Shows the button of the price's currency, with the sum on it, and hides the other. Either may be none.
  static void ShowPrice(GamePurchases::PriceItem price, ButtonContent* moneyButton, ButtonContent* goldButton);
};
