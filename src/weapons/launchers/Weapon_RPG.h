#pragma once

#include "weapons/base/Weapon.h"
#include "weapons/base/WeaponAbilities.h"

// A launcher for one rocket: its holder leans out and aims while the trigger is held, and fires when it is let go.
// So far it goes through these motions and uses up its rocket, but none flies.
class Weapon_RPG : public Weapon, public IWeaponSockets, public IWeaponActionsLocker, public IWeaponReloadable {
 public:
  enum class States { Idle = 0, Preparing = 1, Firing = 2 };

  float PrepareTime = 0.1f;        // seconds from letting go to the launch
  float StayAfterShotTime = 0.2f;  // and from there until he hides
  SceneEvent<> PreparingEvent;
  SceneEvent<> FiringEvent;  // the end of every action, with or without a launch

  Weapon_RPG() : IWeaponReloadable(1) {}

  States GetState() const { return _state; }
  bool IsActionPrepared() const override { return _state == States::Preparing && _aimed; }
  bool IsActionRunning() const override { return _state != States::Idle; }
  bool SwapLock() const override { return false; }

  static void Describe(Type<Weapon_RPG>& type);

 protected:
  void OnActionStart() override;
  void OnActionPress() override { _aimed = _state != States::Idle; }
  void OnActionEnd(bool canceled) override;
  void OnGrip() override {}
  void OnUnGrip() override { EndAction(); }

 private:
  Routine FireIE();
  void EndAction();
  void LeanOut(bool out);

  States _state = States::Idle;
  bool _aimed = false;
  RoutineHandle _firing;
};
