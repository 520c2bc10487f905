#pragma once

#include "items/catalogue/ItemDataSO.h"
#include "items/equipment/PlayerEquipmentData.h"

class CrosshairView;

// A weapon or grenade as an item. Its numbers stand in its upgrade table, one value a level; what is missing counts as
// 0:
//   "Damage" (Int) a shot          "FireRate" (Int) shots a minute
//   "Ammo" (Int) of a magazine     "AmmoReserve" (Int) magazines carried, the loaded one included; below 0 without end
//   flame weapons, in place of Damage and FireRate: "FireIntensity" (Float) damage, each "FireInterval" (Float) seconds
// Single kinds of weapons read more, such as "Spread" and "Radius".
//
// Where a level is asked for, one below 0 means the item's current one.
class WeaponDataSO : public ItemDataSO {
 public:
  static constexpr std::string_view DamageKey = "Damage", FireRateKey = "FireRate", AmmoKey = "Ammo",
                                    AmmoReserveKey = "AmmoReserve", FireIntensityKey = "FireIntensity",
                                    FireIntervalKey = "FireInterval";

  Ref<CrosshairView> Crosshair;                               // a template; may be none
  int CrosshairCustomSize = -1;                               // -1: the template's own
  EquipmentSlotTypes AllowedSlot = EquipmentSlotTypes::None;  // of the loadout
  bool IsFireType = false;                                    // a flame weapon

  float GetDamage(int upgradeIndex = -1) const;     // of a shot, or of a flame's interval
  int GetDPS(int upgradeIndex = -1) const;          // damage a second
  int GetTotalDamage(int upgradeIndex = -1) const;  // of all that the player carries for it: what menus call firepower
  bool IsThrown() const { return AllowedSlot >= EquipmentSlotTypes::Throwable1; }
  static float CalculateDPS(float damage, float fireRate) { return fireRate / 60 * damage; }

  static void Describe(Type<WeaponDataSO>& type);

 private:
  bool CheckUpgradeable() const;
};
