#pragma once

#include <optional>

#include "core/control/RoutineSlot.h"
#include "weapons/base/Weapon.h"
#include "weapons/base/WeaponAbilities.h"

class ExplodingCollisionRocket;

// A launcher for one rocket: its holder leans out and aims while the trigger is held, and fires when it is let go,
// unless something stands close before the tube.
class Weapon_RPG : public Weapon, public IWeaponSockets, public IWeaponActionsLocker, public IWeaponReloadable {
 public:
  enum class States { Idle = 0, Preparing = 1, Firing = 2 };

  float PrepareTime = 0.1f;        // seconds from letting go to the launch
  float StayAfterShotTime = 0.2f;  // and from there until he hides
  Ref<Object> GrenadeView;         // the rocket in the tube; may be none
  Ref<Object> GrenadePrefab;       // the template of the one that flies
  bool AutoAim = false;            // the rocket follows what was aimed at
  float BlockDistance = 3;         // metres that must be free
  SceneEvent<> PreparingEvent;
  SceneEvent<> FiringEvent;  // the end of every action, with or without a launch

  Weapon_RPG() : IWeaponReloadable(1) {}

  States GetState() const { return _state; }
  bool IsActionAllowed() const { return _launch && !_blocked; }  // it has been aimed, and the way is free
  bool IsActionPrepared() const override { return _state == States::Preparing && IsActionAllowed(); }
  bool IsActionRunning() const override { return _state != States::Idle; }
  bool SwapLock() const override { return false; }
  int FillAmmo(int count) override;  // always one
  void OnReloadCanceled() override;

  static void Describe(Type<Weapon_RPG>& type);

 protected:
  void OnDisable() override { Rest(); }
  void OnActionStart() override;
  void OnActionPress() override;
  void OnActionEnd(bool canceled) override;
  void OnGrip() override {}
  void OnUnGrip() override { EndAction(); }

 private:
  const ExplodingCollisionRocket* Rocket() const;
  void CaptureLaunchPose();
  Routine FireIE();
  void Launch();
  void EndAction();
  void Rest();
  void LeanOut(bool out);

  States _state = States::Idle;
  std::optional<engine::Pose> _launch;  // where the rocket starts, looking along its way
  bool _blocked = false;
  RoutineSlot _firing;
};
