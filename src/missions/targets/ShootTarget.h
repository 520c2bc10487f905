#pragma once

#include "characters/damage/IAlive.h"
#include "characters/damage/IDamageable.h"
#include "core/control/ICondition.h"

class DestructablePartialDoorPart;
namespace engine {
class HingeJoint;
class Rigidbody;
}  // namespace engine

// A hit as physics needs it: its direction, its point, and the object that it struck, if any.
using PhysicsHitEvent = SceneEvent<Vec3, Vec3, Object*>;

// A practice target, a sign, a lock: something that a level waits for the player to shoot down.
// content/templates/props/target.json is a whole one.
class ShootTarget : public Component, public IDamageable, public IAlive, public ICondition {
 public:
  Ref<Object> Head;  // a hit on it is the last; may be none
  SceneEvent<> HeadshotEvent;
  PhysicsHitEvent HitEventPhysics, DeadEventPhysics;

  Object* GetDamagedObject() const override { return Self(); }
  DamageResult OnDamage(DamageData damage) override;
  bool IsAlive() const override { return _health > 0; }
  float Health() const override { return _health; }  // may end below 0
  float MaxHealth() const override { return _maxHealth; }
  bool IsComplete() const override { return _isComplete; }

  static void Describe(Type<ShootTarget>& type);

 private:
  float _health = 0, _maxHealth = 0;  // authored, as "Health" and "MaxHealth"
  bool _isComplete = false;
};

// A door of pieces that counts as down once enough of them are shot out.
class ShootTargetDestructible : public Component, public IAlive, public ICondition {
 public:
  int NeedToDestructCount = 0;
  std::vector<Ref<DestructablePartialDoorPart>> DestructiableParts;
  PhysicsHitEvent DeadEventPhysics;  // with lastDamageData

  bool IsAlive() const override { return _health > 0; }
  float Health() const override { return _health; }
  float MaxHealth() const override { return _maxHealth; }
  bool IsComplete() const override { return _isComplete; }

  static void Describe(Type<ShootTargetDestructible>& type);

 protected:
  void OnCreate() override { _health = _maxHealth; }
  void OnFrame() override;

 private:
  float _health = 0, _maxHealth = 0;  // the second is authored, as "MaxHealth"
  DamageData _lastDamageData;         // authored, as "lastDamageData": the blow that it falls by
  bool _isComplete = false;
};

// Makes a hinged target rock under hits and fall at the last: bind its operations to the target's events.
class SimpleTargetAddforce : public Component {
 public:
  Ref<engine::Rigidbody> Target;
  Ref<engine::HingeJoint> Joint;
  float DeadJointPosition = 0;              // degrees: where the hinge's spring pulls to in the end
  float LightForce = 0, PowerfulForce = 0;  // newton seconds

  void OnDeath();
  void AddForceLight(Vec3 direction, Vec3 point, Object* hitObject);
  void AddForcePowerful(Vec3 direction, Vec3 point, Object* hitObject);

  static void Describe(Type<SimpleTargetAddforce>& type);
};
