#pragma once

#include "core/control/PooledObject.h"
#include "core/control/RoutineSlot.h"
#include "engine/base/Curve.h"
#include "weapons/base/Weapon.h"
#include "weapons/base/WeaponAbilities.h"

class BulletTracer;

// A gun whose shell is a volley of pellets that share its damage and weaken with the distance. Its kinds differ in how
// they pace the volleys. Every volley takes a shell, whatever IgnoreConsumption says.
class Weapon_ShotgunBase : public Weapon, public IWeaponSockets, public IWeaponReloadable, public IWeaponUserData {
 public:
  int Damage = 15;  // of a whole volley
  int DestructionTier = 1;
  float Spread = 0.5f;                             // centimetres across at 10 metres
  int FireRate = 120;                              // volleys a minute
  LayerMask ShotMask;                              // DefaultShotMask from its creation on
  float ShootDistance = 10;                        // metres at which the curve ends
  engine::Curve DamageDecayCurve{{0, 1}, {1, 1}};  // factor on a pellet, over the share of ShootDistance
  int Buckshots = 10;                              // pellets of a volley
  int FocusedBuckshots = 2;                        // the first ones fly in a tighter cone
  float FocusedSpreadMultiplier = 0.15f;
  bool SingleReload = true;  // for authors
  bool BulletHoleEnabled = true;
  Ref<AmmoDataSO> DefaultAmmo;  // tracer and push; without it there is neither

  Weapon_ShotgunBase() : IWeaponReloadable(30) {}

  // One volley, now, and without taking a shell.
  void CastShoot(int buckshots, float spread, float shootDistance, const engine::Curve& damageDecayCurve);
  int FillAmmo(int count) override;
  // The numbers of its item's level, a full magazine, the charm.
  void ApplyWeaponUserData(const WeaponUserData& data) override;

  static void Describe(Type<Weapon_ShotgunBase>& type);

 protected:
  virtual void OnAmmoFilled(int /*loaded*/) {}  // after every FillAmmo, also one that loaded nothing
  virtual void OnInit() = 0;
  void OnCreate() override;
  void OnDestroy() override;
  void OnActionStart() override {}
  void OnActionEnd(bool) override {}
  void OnGrip() override {}

  double NextShotTime() const { return _lastShotTime + 60.f / float(std::max(FireRate, 1)); }
  void FireShell();

  double _lastShotTime = 0;  // game time

 private:
  std::unique_ptr<ObjectPool<BulletTracer>> _tracers;
};

// A pump gun: a volley at its rate of fire for as long as the trigger is held.
class Weapon_Shotgun : public Weapon_ShotgunBase {
 public:
  bool GrenadeShootPoint() const { return false; }

  static void Describe(Type<Weapon_Shotgun>& type) { type.Base<Weapon_ShotgunBase>(); }

 protected:
  void OnInit() override {}
  void OnActionPress() override;
  void OnUnGrip() override {}
};

// A gun with two chambers: it fires both at its rate of fire, and then takes its time to fill them again.
class Weapon_DP12 : public Weapon_ShotgunBase {
 public:
  enum class InjectingState { Action = 0, Ready = 1 };

  float InjectingTime = 1;           // seconds that the chambering takes
  float InjectingStartDelay = 0.2f;  // seconds before it
  SceneEvent<> InjectionStartEvent;  // between the two

  InjectingState State() const { return _injecting.Running() ? InjectingState::Action : InjectingState::Ready; }
  void StartInjecting();  // from the start, whatever the chambers hold

  static void Describe(Type<Weapon_DP12>& type);

 protected:
  void OnInit() override;
  void OnAmmoFilled(int loaded) override;
  void OnActionPress() override;
  void OnUnGrip() override { _injecting.Stop(); }

 private:
  static constexpr int Chambers = 2;

  Routine InjectingIE();

  int _chambered = 0;  // they count among its Bullets
  RoutineSlot _injecting;
};
