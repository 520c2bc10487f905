#pragma once

#include "items/catalogue/ItemDataSO.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

enum class ShopItemPurchaseType {
  UnlockItem = 0,  // bought once, and his from then on
  BuyCount = 1     // bought again and again, by the piece
};

// The tile of one item on a ShopPage.
class ShopItemView : public Component {
 public:
  Ref<ItemDataSO> ItemData;  // set by SetData
  bool Equipped = false;

  virtual ShopItemPurchaseType PurchaseType() const { return ShopItemPurchaseType::UnlockItem; }
  virtual void SetData(ItemDataSO* item) = 0;  // binds it and draws it
  virtual void SetEquipped(bool equipped) { Equipped = equipped; }
  virtual void OnPurchasedNotify() {}  // its item was bought just now

  // Says from which location on it is sold, or, when that one is open already, "LOCKED" and what gives it to him.
  static void ShowLockInfo(engine::Text& view, const ItemDataSO& item);
  static std::string_view StateOf(const ItemDataSO& item);  // "locked", "unlocked" or "purchased"

  static void Describe(Type<ShopItemView>&) {}
};

// Holds the place of an item that can't be had yet.
class ShopItemViewAlwaysLocked : public ShopItemView {
 public:
  Ref<engine::Text> LockInfoView;  // may be none

  void SetData(ItemDataSO* item) override { ItemData = item; }
  void SetLockInfo(int locationIndex);
  void SetLockInfo(std::string_view text);

  static void Describe(Type<ShopItemViewAlwaysLocked>& type);
};

// A figure on a tile, beside the picture that says what it means.
class ShopItemParamView : public Component {
 public:
  Ref<engine::Image> IconView;
  Ref<engine::Text> ValueView;

  void SetValue(float value);

  static void Describe(Type<ShopItemParamView>& type);
};
