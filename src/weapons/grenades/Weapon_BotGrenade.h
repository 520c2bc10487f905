#pragma once

#include "weapons/base/Weapon.h"
#include "weapons/base/WeaponAbilities.h"

class RigidbodyProjectile;

// The grenade of enemy soldiers: no line, no supply, and one throw each time that it is taken in hand. He leans out
// with it while the trigger is held, and lobs it near his aim when that is let go.
//
// content/templates/weapons/bot-grenade.json is a whole one.
class Weapon_BotGrenade : public Weapon, public IWeaponActionsLocker, public IWeaponSockets, public IWeaponThrow {
 public:
  enum class States { Idle = 0, Holding = 1, Throwing = 2 };

  Ref<RigidbodyProjectile> Projectile;  // a template, which has a GrenadeFuse too
  Ref<Object> Visual;                   // in the hand; the thrown one starts from there
  bool CanThrow = true;
  bool HasThrown = false;  // since it was taken in hand

  Weapon_BotGrenade();

  bool SwapLock() const override { return ThrowingAction(); }
  bool IsActionRunning() const override { return ThrowingAction(); }

  ThrowTypes ThrowType() const override { return ThrowTypes::Throw; }
  bool ThrowingAction() const override { return _state != States::Idle; }
  void SetThrowOrigin(Vec3, Vec3) override {}
  void ReleaseThrow() override;
  void CancelThrow() override;

  static void Describe(Type<Weapon_BotGrenade>& type);

 protected:
  void OnCreate() override;
  void OnActionStart() override;
  void OnActionPress() override {}
  void OnActionEnd(bool canceled) override;
  void OnGrip() override;
  void OnUnGrip() override;

 private:
  void UpdateVisual();

  // Authored.
  float _aimOffsetDiameter = 2;  // metres: it lands somewhere in such a circle
  float _fuseTime = 5;           // seconds from the release
  float _explosionRadius = 2.5f, _explosionForce = 100, _damage = 300;
  int _destructionTier = 2;

  States _state = States::Idle;
};
