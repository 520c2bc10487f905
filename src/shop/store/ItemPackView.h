#pragma once

#include "shop/store/VipShopItemView_Purchase.h"

class AppNotificationBadgeView;
class ObjectsActiveStateSwitcher;
class PlayerEquipmentSetter;
class SpritesListSO;
namespace engine {
class Image;
}

// A pack of one item of the catalogue, which gives it its name and price, and says from which location on it
// is sold. The item and its slot are those of a PlayerEquipmentSetter, to which PurchaseEvent and EquipButton are
// bound. See templates/shop/store/item.
class ItemPackView : public VipShopItemView_Purchase {
 public:
  Ref<PlayerEquipmentSetter> Setter;
  int Count = 1;  // more only of what is counted

  Ref<engine::Text> NameView, DescriptionView, LockInfoView;
  Ref<engine::Text> FigureView;  // a rifle's firepower, a grenade's damage, a kit's health
  Ref<engine::Text> StockView;   // only of what is used up
  Ref<engine::Image> IconView, RarityFrame;
  Ref<SpritesListSO> RarityFrames;
  Ref<Texture> MoneyIcon, GoldIcon;                   // for BuyButton
  Ref<ObjectsActiveStateSwitcher> ViewStateSwitcher;  // "locked", "unlocked" or "purchased"
  Ref<Object> EquipButton, EquippedMark;              // while he has it outside its slot, and while it is in there
  Ref<Object> LockMark;  // of the locked look; it makes way for those two, as he may have been given some
  Ref<AppNotificationBadgeView> NotificationBage;  // of a weapon that is kept

  void UpdateView() override;
  void BuyClick() override;

  static void Describe(Type<ItemPackView>& type);

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  bool IsCounted() const;
  std::string_view State() const;
};
