#pragma once

#include "Common.h"

// Lets scenes give the player something by its key, without payment.
class BuyCaller : public Component {
 public:
  std::string Key;
  SceneEvent<> BuyEvent;

  void Buy();           // the player owns it from now on
  void Buy(int count);  // so many more of it; "BuyCount" for scenes
  void DeleteBuy();     // the player owns it no more

  static void Describe(Type<BuyCaller>& type);
};
