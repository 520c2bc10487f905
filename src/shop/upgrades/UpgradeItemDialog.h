#pragma once

#include "items/catalogue/ItemDataSO.h"

class ButtonContent;
class NotificationView;
class UpgradeParameterView;
namespace engine {
class Image;
class Text;
}  // namespace engine

// Shows an item that the player owns with what its next level would change, and sells him that level for money. It
// follows the item while it is enabled. Its kinds (UpgradeDialogs.h) know the item's class, its slot and its main
// figure; templates/shop/upgrade-dialog is the look of both.
class UpgradeItemDialog : public Component {
 public:
  Ref<engine::Text> NameView, RarityView, CurrentMainStatView, UpgradeMainStatView;
  Ref<engine::Image> IconView;
  Ref<UpgradeParameterView> ParameterViewTemplate;
  Ref<Object> ParemetersContent;  // takes the rows
  Ref<ButtonContent> UpgradeButton;
  Ref<NotificationView> SuccessfulView;
  // Each of these may be none.
  Ref<engine::Text> LevelView;
  Ref<Object> LevelMarks;   // a child a level; the first child of each is on once that level is reached
  Ref<Object> MaximumView;  // there in place of the button at the last level
  SceneEvent<> UpgradeEvent;

  void UpgradeClick() { TryUpgrade(); }
  virtual void EquipClick() = 0;
  virtual void UnEquipClick() = 0;  // nothing unless it is in its slot
  virtual bool IsEquipped() const = 0;
  void UpdateView();
  void ClearStats();

  static std::string GetValueText(const UpgradeableParameter& parameter, int index);
  static std::string GetNextValueText(const UpgradeableParameter& parameter, int currentIndex, int nextIndex);

  static void Describe(Type<UpgradeItemDialog>& type);

 protected:
  struct Row {
    std::string Name, Value, NextValue;
  };
  static constexpr const char* Maximum = "MAX";

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

  virtual float GetMainStat() const = 0;
  virtual float GetMainStatNext() const = 0;
  virtual void FillStats();
  virtual Row BuildParameterView(const UpgradeTableSO& upgradeTable, const UpgradeableParameter& parameter,
                                 int currentIndex, int nextIndex) const;
  virtual void TryUpgrade();
  virtual void OnUpgraded() {}

  void SetItem(ItemDataSO* item);
  Ref<ItemDataSO> Item() const { return _item; }
  int NextLevel() const { return _item->Upgrades.GetUpgradeIndexNext(_item.Get()); }

 private:
  GamePurchases::PriceItem NextPrice() const;
  void DrawLevel();
  void OnItemChanged(ItemDataSO* item);

  std::vector<std::string> _showParameterNames;  // authored: keys of the rows, in their order; empty: all of the table
  Ref<ItemDataSO> _item;
};
