#pragma once

#include "items/catalogue/OutfitTypes.h"
#include "items/equipment/PlayerEquipmentData.h"
#include "shop/upgrades/UpgradeItemDialog.h"

class OutfitDataSO;
class WeaponDataSO;

// Upgrades a weapon. Its main figure is the firepower, or the damage of a grenade, which has no magazines. The row
// "Ammo" names the magazines carried too. templates/shop/upgrade-weapon is a whole one.
class UpgradeWeaponDialog : public UpgradeItemDialog {
 public:
  EquipmentSlotTypes TargetSlot = EquipmentSlotTypes::None;

  void SetData(WeaponDataSO* itemData, EquipmentSlotTypes slotType);
  WeaponDataSO* GetItem() const;
  void EquipClick() override;
  void UnEquipClick() override;
  bool IsEquipped() const override;

  static void Describe(Type<UpgradeWeaponDialog>& type) { type.Base<UpgradeItemDialog>(); }

 protected:
  float GetMainStat() const override { return MainStatAt(-1); }
  float GetMainStatNext() const override { return MainStatAt(NextLevel()); }
  Row BuildParameterView(const UpgradeTableSO& upgradeTable, const UpgradeableParameter& parameter, int currentIndex,
                         int nextIndex) const override;
  void OnUpgraded() override;

 private:
  float MainStatAt(int level) const;
};

// Upgrades something to wear; its main figure is the health that it adds. templates/shop/upgrade-outfit is a whole one.
class UpgradeOutfitDialog : public UpgradeItemDialog {
 public:
  OutfitTypes TargetSlot = OutfitTypes::None;

  void SetData(OutfitDataSO* itemData, OutfitTypes slotType);
  OutfitDataSO* GetItem() const;
  void EquipClick() override;
  void UnEquipClick() override;
  bool IsEquipped() const override;

  static void Describe(Type<UpgradeOutfitDialog>& type) { type.Base<UpgradeItemDialog>(); }

 protected:
  float GetMainStat() const override;
  float GetMainStatNext() const override;
  void OnUpgraded() override;
};
