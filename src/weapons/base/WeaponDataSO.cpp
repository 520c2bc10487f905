/*
 * Derives the figures of a weapon from its upgrade table: damage, damage a second and total
 * damage. Each of them first checks that the item has upgrades, and otherwise logs an error and
 * returns 0.
 */
#include "weapons/base/WeaponDataSO.h"

#include <cmath>

bool WeaponDataSO::CheckUpgradeable() const {
  if (!Upgrades.IsUpgradeable()) Log::Error(format("{}: Not upgradeable", Name()));
  return Upgrades.IsUpgradeable();
}

float WeaponDataSO::GetDamage(int upgradeIndex) const {
  if (!CheckUpgradeable()) return 0;
  return IsFireType ? Upgrades.GetParameterF(this, FireIntensityKey, 0, upgradeIndex)
                    : float(Upgrades.GetParameterI(this, DamageKey, 0, upgradeIndex));
}

int WeaponDataSO::GetDPS(int upgradeIndex) const {
  if (!CheckUpgradeable()) return 0;
  float damage = GetDamage(upgradeIndex);
  // Fractions are cut off, not rounded: 25 damage at 650 shots a minute is 270.8 and gives 270.
  if (!IsFireType)
    return engine::RoundToInt(
        std::trunc(CalculateDPS(damage, float(Upgrades.GetParameterI(this, FireRateKey, 0, upgradeIndex)))));
  constexpr float Usual = 0.1f;  // seconds
  // An interval of 0 or less would spoil the division, so the usual one replaces it.
  float interval = Upgrades.GetParameterF(this, FireIntervalKey, Usual, upgradeIndex);
  return engine::RoundToInt(std::trunc(damage / (interval > 0 ? interval : Usual)));
}

int WeaponDataSO::GetTotalDamage(int upgradeIndex) const {
  if (!CheckUpgradeable()) return 0;
  int ammo = Upgrades.GetParameterI(this, AmmoKey, 0, upgradeIndex);
  int magazines = Upgrades.GetParameterI(this, AmmoReserveKey, 0, upgradeIndex);
  // An endless reserve counts as one magazine: 30 rounds of 25 damage give 3000 with 4 magazines,
  // but 750 with -1. The 64-bit product can't overflow.
  float rounds = float(int64_t(ammo) * (magazines < 0 ? 1 : magazines));
  return engine::RoundToInt(GetDamage(upgradeIndex) * rounds);
}

void WeaponDataSO::Describe(Type<WeaponDataSO>& type) {
  type.Base<ItemDataSO>();
  type.Field("Crosshair", &WeaponDataSO::Crosshair);
  type.Field("CrosshairCustomSize", &WeaponDataSO::CrosshairCustomSize);
  type.Field("AllowedSlot", &WeaponDataSO::AllowedSlot);
  type.Field("IsFireType", &WeaponDataSO::IsFireType);
}
