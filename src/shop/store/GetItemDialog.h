#pragma once

#include "items/equipment/PlayerEquipmentData.h"

class ButtonContent;
class ItemDataSO;
class OutfitDataSO;
class UpgradeParameterView;
class WeaponDataSO;
struct UpgradeableParameter;
namespace engine {
class Image;
class Text;
}  // namespace engine

// Offers one item for its price, with its figures and what its next level would add to them. It stands below a
// DialogPopup, and closes when that was tapped, bought or not. Whoever opens it calls SetData, and only
// that draws it. templates/shop/get-weapon and get-outfit are whole ones.
class GetItemDialog : public Component {
 public:
  Ref<ItemDataSO> GetItem;  // set by SetData
  Ref<engine::Text> NameView, RarityView;
  Ref<engine::Image> IconView;
  Ref<engine::Text> CurrentLevelView, CurrentPowerView, UpgradeLevelView, UpgradePowerView;
  Ref<UpgradeParameterView> ParameterViewTemplate;
  Ref<Object> ParemetersContent;  // takes the rows
  Ref<ButtonContent> BuyButtonGold, BuyButtonMoney;

  void BuyClick() { TryBuy(); }
  void HideDialog();

  // "+ 12", "- 0.25", nothing for no change, and "MAX" when the two levels are the same.
  static std::string GetParameterDeltaText(const UpgradeableParameter& parameter, int currentIndex, int nextIndex);

  static void Describe(Type<GetItemDialog>& type);

 protected:
  void OnCreate() override;
  void SetItem(ItemDataSO* item);
  virtual void TryBuy();
  virtual void OnPurchaseFail() { HideDialog(); }
  virtual void OnPurchased() = 0;

 private:
  void UpdateView();
  void UpdateStats();

  std::string _placement = "store";  // authored: where its purchase is said to have been made
};

// Puts the weapon into a slot.
class GetWeaponDialog : public GetItemDialog {
 public:
  EquipmentSlotTypes TargetSlot = EquipmentSlotTypes::None;

  void SetData(WeaponDataSO* itemData, EquipmentSlotTypes slotType);

  static void Describe(Type<GetWeaponDialog>& type);

 protected:
  void OnPurchased() override;
};

// Puts the outfit on.
class GetOutfitDialog : public GetItemDialog {
 public:
  OutfitTypes TargetSlot = OutfitTypes::None;

  void SetData(OutfitDataSO* itemData, OutfitTypes slotType);

  static void Describe(Type<GetOutfitDialog>& type);

 protected:
  void OnPurchased() override;
};
