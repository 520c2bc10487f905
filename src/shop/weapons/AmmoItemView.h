#pragma once

#include "items/equipment/PlayerEquipmentData.h"
#include "shop/pages/ShopItemView.h"

class AppNotificationBadgeView;
class NotificationView;
class PlayerEquipmentSetter;
class PriceTag;

// The tile of something that is bought by the piece: how many the player has, the item's static parameters, and whether
// it is what he takes along. See templates/shop/kit-card.
class AmmoItemView : public ShopItemView {
 public:
  EquipmentSlotTypes EquipType = EquipmentSlotTypes::Throwable1;
  std::vector<Ref<engine::Text>> ParametersViews;  // in the order of the parameters
  Ref<NotificationView> SuccessfulBuyView;
  // Each of these may be none.
  Ref<engine::Text> NameView, ItemCountView, LockInfoView;
  Ref<engine::Image> IconView;
  Ref<PriceTag> PriceView;
  Ref<Object> EquippedMark, SelectedMark, LockedMark;
  Ref<PlayerEquipmentSetter> Setter;  // is given the item and the slot. Its object is on while he could take it along

  SceneEvent<> ClickEvent;
  Event<AmmoItemView*> Clicked;

  ShopItemPurchaseType PurchaseType() const override { return ShopItemPurchaseType::BuyCount; }
  void SetData(ItemDataSO* item) override;
  void SetEquipped(bool equipped) override;
  void SetSelected(bool selected);
  void OnPurchasedNotify() override;
  void Click();  // for its button

  bool IsEquippedInSlot() const;
  bool CanBeSelected() const;

  static void Describe(Type<AmmoItemView>& type);

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

  virtual void UpdateView();
  virtual void OnUpdateView();  // the parameters
  virtual void OnEquipUpdate();
  virtual void UpdateSelectionView();

 private:
  void OnEquipChanged();
  void OnItemChanged(ItemDataSO* item);

  bool _selected = false;
};

// The same for a grenade, whose two parameters are its damage and its radius at its present level. Once it is drawn the
// grenade is no longer new. See templates/shop/grenade-card.
class GrenadeItemView : public AmmoItemView {
 public:
  Ref<AppNotificationBadgeView> NotificationBage;  // may be none

  void SetData(ItemDataSO* item) override;

  static void Describe(Type<GrenadeItemView>& type);

 protected:
  void OnUpdateView() override;
};
