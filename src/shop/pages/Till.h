#pragma once

#include "items/equipment/PlayerEquipment.h"
#include "items/wallet/WalletManager.h"

class ButtonContent;

// What all shops do with the player's money. Pay first, then hand the goods over in the same frame: they are stored in
// one write.
class Till {
 public:
  static bool IsOpen();  // his save is there; not any more while the program ends
  static GamePurchases::WalletManager& Wallet();
  static PlayerEquipment& Equipment();

  // Takes the item's price. When he is short nothing changes, and he is told by how much.
  static bool TryCharge(const ItemDataSO& item, std::string_view placement);

  // Shows the button of the price's currency, with the sum on it, and hides the other. Either may be none.
  static void ShowPrice(GamePurchases::PriceItem price, ButtonContent* moneyButton, ButtonContent* goldButton);
};
