#pragma once

#include "weapons/base/Weapon.h"
#include "weapons/base/WeaponAbilities.h"

class AfterIKCaller;
namespace engine {
class ParticleEffect;
struct RayHit;
}  // namespace engine

// A jet of fire that grows while the trigger is held, and ends at what it touches. Each tick takes a unit of fuel, also
// in the open air and whatever IgnoreConsumption says. What fire does to a thing is for that thing to say
// (enemies/burning/IgnitionHandler.h).
class Weapon_Flamethrower : public Weapon, public IWeaponSockets, public IWeaponReloadable, public IWeaponUserData {
 public:
  Ref<AfterIKCaller> IKCaller;           // drives the flame, once the hands are done with the muzzle
  float FireIntensity = 1;               // the value of each tick
  float FireContactTickInterval = 0.1f;  // seconds
  float MaxFireDistance = 2;             // metres
  float FireDistanceChangeTime = 0.25f;  // seconds from nothing to that
  int DestructionTier = 1;
  Ref<Object> WickView;                              // the pilot flame: lit while it is held
  Ref<engine::ParticleEffect> FlameView, SmokeView;  // the smoke lies below the flame, and so plays with it
  float FlameViewLengthFactor = 7;                   // their SpeedFactor for each metre of flame
  Ref<AudioSource> FlameAudio;                       // loops; swells with the flame
  bool SingleReload = true;                          // for authors

  Weapon_Flamethrower() : IWeaponReloadable(1000) {}

  // The heat of its item's level, a full tank, the charm.
  void ApplyWeaponUserData(const WeaponUserData& data) override;

  static void Describe(Type<Weapon_Flamethrower>& type);

 protected:
  void OnCreate() override;
  void OnDisable() override { GoOut(); }
  void OnActionStart() override { _triggerDown = true; }
  void OnActionPress() override {}
  void OnActionEnd(bool) override { _triggerDown = false; }
  void OnGrip() override;
  void OnUnGrip() override;

 private:
  void UpdateFlame();
  void Show(float length);
  void Tick(const engine::RayHit* touched, Vec3 direction);
  void GoOut();

  bool _triggerDown = false, _isLit = false;
  float _reach = 0;  // the share of MaxFireDistance
  float _flameVolume = 1;
  double _lastTickTime = 0;  // game time
};
