#pragma once

#include "items/catalogue/ItemDataSO.h"

// Lets scenes give the player an item, without payment, and open it in the shop.
class BuyItemCaller : public Component {
 public:
  Ref<ItemDataSO> Item;
  bool SetBuy = true;      // what Buy does: the player owns it from now on
  bool SetUnlock = false;  // it is unlocked
  bool SetUnhide = false;  // it is shown
  SceneEvent<> BuyEvent;

  void Buy();
  void Buy(int count);  // so many more of it, whatever SetBuy says; "BuyCount" for scenes
  void Unlock(bool value);
  void Hide(bool value);
  void DeleteBuy();  // the player owns it no more

  static void Describe(Type<BuyItemCaller>& type);

 private:
  void Open();
};
