#pragma once

#include "shop/pages/ShopItemView.h"

class AppNotificationBadgeView;
class NotificationView;
class ObjectsActiveStateSwitcher;
class PriceTag;
class SpritesListSO;

// The tile of something that is bought once: a weapon, a charm, an outfit. It is "locked" and says what opens it,
// "unlocked" with its price, or "purchased", and follows its item while it is enabled. templates/shop/card is its look;
// a kind of card adds its figure, and names its badge.
class ItemCardView : public ShopItemView {
 public:
  Ref<engine::Text> NameView;
  Ref<engine::Image> IconView;
  Ref<engine::Image> RarityFrame;
  Ref<SpritesListSO> RarityFrames;
  // Each of these may be none.
  Ref<engine::Text> LockInfoView;
  Ref<PriceTag> PriceView;
  Ref<Object> EquippedMark, SelectedMark;
  Ref<ObjectsActiveStateSwitcher> ViewStateSwitcher;
  Ref<AppNotificationBadgeView> NotificationBage;
  Ref<NotificationView> SuccessfulBuyView;

  SceneEvent<ItemCardView*> ClickEvent;

  void Init();  // once; SetData does it
  void SetData(ItemDataSO* item) override;
  void SetEquipped(bool equipped) override;
  void SetSelected(bool selected);
  void OnPurchasedNotify() override;  // shows the toast
  void OnClick();                     // for its button

  bool IsUnlocked() const;
  virtual bool CanBeSelected() const { return IsUnlocked(); }
  void SetStateView(std::string_view state);

  static void Describe(Type<ItemCardView>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;

  // --- a kind of card ---
  virtual bool Accepts(const ItemDataSO* item) const { return item; }  // logs why not; the card then stays as it is
  virtual std::string BadgePath() const = 0;
  virtual std::string ShownName() const;  // in capitals
  virtual void DrawFigures() {}

 private:
  void Draw();
  void DrawMarks();
  void OnItemChanged(ItemDataSO* item);

  bool _inited = false, _selected = false;
};
