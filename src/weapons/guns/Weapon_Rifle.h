#pragma once

#include "core/control/PooledObject.h"
#include "core/damage/DamageType.h"
#include "weapons/base/Weapon.h"
#include "weapons/base/WeaponAbilities.h"

class BulletTracer;
namespace engine {
struct RayHit;
}

// A gun with a magazine whose shots arrive at once: rifles, pistols, machine guns. They differ only in their numbers.
// It fires from the frame after the trigger went down.
class Weapon_Rifle : public Weapon,
                     public IWeaponSockets,
                     public IWeaponReloadable,
                     public IWeaponFireMode,
                     public IWeaponUserData {
 public:
  enum class FireModeTypes { Auto = 0, Burst = 1, Single = 2 };  // Single fires like Auto

  int Damage = 15;  // of a shot; a tenth more or less, by chance
  int DestructionTier = 1;
  float Spread = 0;    // centimetres across at 10 metres
  int FireRate = 120;  // shots a minute
  LayerMask ShotMask;  // DefaultShotMask from its creation on
  ::DamageType DamageType = DamageTypes::RifleLight;
  bool BulletHoleEnabled = true;
  Ref<AmmoDataSO> DefaultAmmo;  // tracer and push; without it there is neither
  FireModeTypes FireMode = FireModeTypes::Auto;
  float BurstShotDelayMultiplier = 0.8f;  // on the time between the shots of a burst
  float BurstDelay = 0.15f;               // seconds more after a burst
  int BurstCount = 3;                     // a burst ends when a multiple of this is left in the magazine

  Weapon_Rifle() : IWeaponReloadable(30) {}

  void CallOneShoot();                                                        // now, and without taking a bullet
  float ShotInterval() const { return 60.f / float(std::max(FireRate, 1)); }  // seconds
  Quat GetGripOffset() const;  // turns the barrel's direction into the right grip's
  bool GrenadeShootPoint() const { return false; }

  void SwitchFireMode(FireModeTypes fireMode) { FireMode = fireMode; }
  void SelectFireMode(int modeIndex) override;  // only while CanSwitchFireMode
  int GetFireModeIndex() const override { return int(FireMode); }
  void ApplyWeaponUserData(
      const WeaponUserData& data) override;  // the numbers of its item's level, a full magazine, the charm

  static void Describe(Type<Weapon_Rifle>& type);

 protected:
  void OnCreate() override;
  void OnDestroy() override;
  void OnActionStart() override {}
  void OnActionPress() override;
  void OnActionEnd(bool) override {}
  void OnGrip() override {}
  void OnUnGrip() override {}

 private:
  void Strike(const engine::RayHit& hit, Vec3 direction);
  BulletTracer* CreateTracer();

  double _lastShotTime = 0;  // game time
  std::unique_ptr<ObjectPool<BulletTracer>> _tracers;
};
constexpr auto EnumNames(Weapon_Rifle::FireModeTypes) {
  return std::to_array<EnumName>({{"Auto", 0}, {"Burst", 1}, {"Single", 2}});
}
