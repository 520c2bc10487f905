#pragma once

#include "weapons/base/Weapon.h"
#include "weapons/base/WeaponAbilities.h"
#include "weapons/grenades/GrenadeTrajectory.h"

class GrenadeProjectile;
class GrenadeTrajectoryPreview;

// The player's hand grenade. While the trigger is held he stays in cover and sees where it would land; letting go
// throws it, unless that is too close to himself. He leans out, and it leaves his hand at the animation's signal.
//
// content/templates/weapons/frag-grenade.json is a whole one.
class Weapon_Grenade : public Weapon,
                       public IWeaponActionsLocker,
                       public IWeaponSockets,
                       public IWeaponThrow,
                       public IWeaponConsumable,
                       public IWeaponUserData {
 public:
  enum class States { Idle = 0, Start = 1, Throw = 2 };  // Start: he aims

  Ref<GrenadeProjectile> Projectile;  // a template
  Ref<GrenadeTrajectoryPreview> TrajectoryPreview;
  Ref<Object> Visual;  // in the hand, while there are some left
  LayerMask CollisionMask = LayerMask::Default;
  float MinThrowDistance = 3;  // metres from the hand to where it would end

  Weapon_Grenade() { SetLookOutControl(true); }

  bool IsActionPrepared() const override { return _throwState == States::Start && !_blockedBySafety; }
  bool SwapLock() const override { return ThrowingAction(); }
  bool IsActionRunning() const override { return ThrowingAction(); }

  ThrowTypes ThrowType() const override { return ThrowTypes::Throw; }
  bool ThrowingAction() const override { return _throwState != States::Idle; }
  void SetThrowOrigin(Vec3 position, Vec3 aimPoint) override;
  void ReleaseThrow() override;
  void CancelThrow() override { CancelThrowInternal(); }  // costs no grenade until it has left the hand

  int Count() const override;
  void SetCount(int count) override;
  void ApplyWeaponUserData(const WeaponUserData& data) override;  // "Damage" and "Radius" of its upgrades

  // What takes it from start to target, or as far towards it as he can throw. None for a target straight above or
  // below.
  std::optional<Vec3> CalculateThrowVelocity(Vec3 startPosition, Vec3 targetPosition, Vec3 gravity) const;

  static void Describe(Type<Weapon_Grenade>& type);

 protected:
  void OnCreate() override;
  void OnStart() override { UpdateVisual(); }
  void OnDisable() override { CancelThrowInternal(); }
  void OnActionStart() override;
  void OnActionPress() override;
  void OnActionEnd(bool canceled) override;
  void OnGrip() override;
  void OnUnGrip() override;

 private:
  void UpdateTrajectory();
  GrenadeTrajectorySimulator::Settings CreateGrenadeThrowSettings() const;
  Routine PrepareToThrowIE();
  void Throw();
  Routine DelayedEnd();
  void CancelThrowInternal();
  void UpdateVisual();

  // Authored.
  float _damage = -1, _radius = -1;  // below 0: the projectile's own
  float _fuseTime = 5;               // seconds from coming to rest
  float _throwSpeed = 15;            // metres a second over the ground: the slower, the higher its arc
  float _maxThrowDistance = 18;
  float _maxGroundAngle = 50, _bounceRetention = 0.3f, _tangentRetention = 0.65f, _collisionRadius = 0.08f;

  States _throwState = States::Idle;
  bool _hasTrajectory = false, _blockedBySafety = false;
  bool _released = false;             // this throw's grenade has left the hand
  Vec3 _throwOrigin, _throwVelocity;  // of the line last shown, as the settings
  GrenadeTrajectorySimulator::Settings _throwSettings;
};
