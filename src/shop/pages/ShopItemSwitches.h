#pragma once

#include "Common.h"

// Lets a scene take an item off the shelves, or put it there.
class ShopItemUnhider : public Component {
 public:
  std::string Key = "Key";

  void SetHidden(bool hidden);

  static void Describe(Type<ShopItemUnhider>& type);
};

// Lets a scene lock an item, or open it.
class ShopItemUnlocker : public Component {
 public:
  std::string Key = "Key";

  void SetUnlocked(bool unlocked);

  static void Describe(Type<ShopItemUnlocker>& type);
};
