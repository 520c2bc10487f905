#pragma once

#include "characters/damage/IAlive.h"
#include "characters/damage/IDamageable.h"
#include "core/control/RoutineSlot.h"
#include "engine/render/pipeline/Preloader.h"
#include "missions/conditions/ICondition.h"

class WeaponStand;
namespace engine {
class AudioClip;
class AudioSource;
}  // namespace engine

// An unmanned gun that doesn't aim: while it is switched on it sweeps from side to side in bursts, and holds still in
// the pauses between them. Every kind of damage harms it, and it is a condition that is met when it is destroyed.
//
// content/templates/enemy/turret.json is a whole one.
class AutoTurret : public Component,
                   public IDamageable,
                   public IAlive,
                   public ICondition,
                   public engine::IChangesLooks {
 public:
  Ref<WeaponStand> Stand;  // it sweeps as far as that turns
  float AnglePerSecond = 100;
  float ShootTime = 5, ShootTimeRandom = 1;  // seconds, and how many more or fewer by chance
  float StopTime = 5, StopTimeRandom = 1;

  // --- when it is destroyed; each may be none ---
  Ref<engine::Renderer> Body;                                       // turns grey
  float ExplosionVelocity = 2, ExplosionMaxRotationVelocity = 100;  // unused
  Ref<Object> ExplosionPoint, ExplosionEffect;                      // a template, and where it is made
  Ref<Object> FireEffect;                                           // is switched on
  Ref<engine::AudioClip> ExplosionSound;
  Ref<engine::AudioSource> Audio;
  SceneEvent<> DeadEvent;

  bool IsAlive() const override { return _health >= 1; }
  float Health() const override { return _health; }
  float MaxHealth() const override { return _maxHealth; }
  Object* GetDamagedObject() const override { return Self(); }
  DamageResult OnDamage(DamageData damage) override;
  bool IsComplete() const override { return !IsAlive(); }
  float GetProgress() const override { return IsAlive() ? 0 : 1; }
  Object* GetConditionObject() const override { return Self(); }
  void NameLooks(const Foresee& foresee) const override;

  static void Describe(Type<AutoTurret>& type);

 protected:
  void OnCreate() override { _maxHealth = _health; }
  void OnEnable() override;
  void OnDisable() override { CeaseFire(); }
  void OnFrame() override;

 private:
  Routine UpdateIE();
  Routine ShootIE(float shootTime);
  void CeaseFire();
  void OnDead();

  float _health = 100, _maxHealth = 100;  // the first is authored as "Health"
  float _turrenAngle = 0;                 // degrees from straight ahead
  bool _leftRotation = true;              // that angle grows
  RoutineSlot _bursts;
};
