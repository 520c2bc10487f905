#pragma once

#include "core/control/PooledObject.h"
#include "core/damage/DamageType.h"
#include "weapons/base/Weapon.h"
#include "weapons/base/WeaponAbilities.h"

class BulletTracer;

// A gun that is fixed to a machine. It fires by itself from ActionStart to ActionEnd, straight along its muzzle; it is
// never reloaded, and tells nobody of its hits.
class WeaponHelicopterRifle : public Weapon, public IWeaponFireMode {
 public:
  enum class FireModeTypes { Auto = 0, Burst = 1, Single = 2 };  // the last fires like the first

  Ref<::BulletTracer> BulletTracer;  // a template; may be none
  int Damage = 15;                   // the most; a shot does 85 to 100 % of it
  float Spread = 0;                  // unused
  float ShotDelay = 0.085f;          // seconds
  ::DamageType DamageType = DamageTypes::RifleLight;
  FireModeTypes FireMode = FireModeTypes::Auto;
  float BurstShotDelayMultiplier = 0.8f;
  float BurstDelay = 0.15f;  // seconds more after a burst,
  int BurstCount = 3;        // which ends when a multiple of this is left
  int Bullets = 30, BulletMax = 30;
  Ref<Object> ShootPoint;  // the muzzle

  void SwitchFireMode(FireModeTypes fireMode) { FireMode = fireMode; }  // whatever CanSwitchFireMode says
  void SelectFireMode(int modeIndex) override;
  int GetFireModeIndex() const override { return int(FireMode); }

  static void Describe(Type<WeaponHelicopterRifle>& type);

 protected:
  void OnCreate() override;
  void OnDestroy() override;
  void OnFrame() override;
  void OnActionStart() override { _shootingInput = true; }
  void OnActionPress() override {}
  void OnActionEnd(bool) override { _shootingInput = false; }
  void OnGrip() override {}
  void OnUnGrip() override {}

 private:
  void ShootingUpdate();
  Vec3 Shoot();  // gives where the shot ends
  ::BulletTracer* CreateTracer();

  bool _shootingInput = false;
  double _lastShotTime = -INFINITY;
  std::unique_ptr<ObjectPool<::BulletTracer>> _tracers;
};
constexpr auto EnumNames(WeaponHelicopterRifle::FireModeTypes) {
  return std::to_array<EnumName>({{"Auto", 0}, {"Burst", 1}, {"Single", 2}});
}
