#pragma once

#include "characters/damage/IAlive.h"
#include "characters/damage/IDamageable.h"
#include "core/control/ICondition.h"
#include "world/vehicles/Chassis.h"

class HumanoidBot;
class Shelter;
class SimpleBot;
namespace engine {
class BezierSpline;
class BezierWalker;
}  // namespace engine

// An enemy's car. Its walker drives it along a path; wheels, steering and the dip of its body follow from how it moves.
// Blown up, it is a wreck that physics throws, and a condition met. content/templates/enemy/gun-car.json is a whole
// one.
class BotCarController : public Component, public IDamageable, public IAlive, public ICondition {
 public:
  using Wheel = CarWheel;

  Ref<engine::BezierSpline> StartPath;                      // none: it waits for SetPath
  DamageType ReceiveDamageFilter = DamageTypes::Explosion;  // the one kind that harms it; "none": every kind
  SceneEvent<> DestroyEvent;                                // before its blast
  float SuspensionDistance = 1;                             // metres from a wheel's mount to its lowest tread
  std::vector<Wheel> Wheels;
  Ref<engine::BezierWalker> Walker;
  Ref<Object> Body;  // dips when it brakes; may be none
  std::vector<Ref<Object>> SitPositions;
  Ref<Object> CameraPoint;
  std::vector<Ref<engine::Renderer>> Renderers;  // get the ExplodedMaterial
  Ref<Object> ExplodedEffect;                    // is switched on; may be none
  Ref<Material> ExplodedMaterial;
  float ExplodeVelocity = 2, ExplodeVelocityUp = 2;  // metres a second, away from a blast that destroys it, and up
  float Steer = 0;                                   // degrees, now
  float SteerSpeed = 10;                             // share of what is left to steer, a second
  float SteerFactor = 80;                            // degrees of the wheels for one that it turns in a frame
  float BrakeBodyAngle = 2;

  void SetPath(engine::BezierSpline* spline);  // and sets out from its beginning, unless it is a wreck

  Object* GetDamagedObject() const override { return Self(); }
  DamageResult OnDamage(DamageData damage) override;
  bool IsAlive() const override { return _health > 0; }
  float Health() const override { return _health; }
  float MaxHealth() const override { return _maxHealth; }
  bool IsComplete() const override { return !IsAlive(); }

  static void Describe(Type<BotCarController>& type);

 protected:
  void OnValidate() override { _maxHealth = _health; }
  void OnCreate() override;
  void OnEnable() override { RememberPose(); }
  void OnStart() override;
  void OnFrame() override;
  void OnFixedStep() override;

 private:
  void RememberPose();
  void OnAfterDestroy(const DamageData& damage);

  float _health = 100, _maxHealth = 100;  // the first is authored, as "Health"
  Vec3 _lastPosition, _moveDelta;         // of the last frame, as the next three
  float _lastYaw = 0, _turned = 0, _speed = 0;
};

// Puts a gunner, of either kind, at his place on a car, from where he fights. It must start after him.
class CarGunnerController : public Component {
 public:
  Ref<SimpleBot> Gunner;  // each may be none
  Ref<HumanoidBot> HGunner;
  Ref<Shelter> GunnerPosition;
  Ref<Object> GunnerParent;  // he rides on it

  void OnCarDestroy();  // leaves him where he is, no longer on the car

  static void Describe(Type<CarGunnerController>& type);

 protected:
  void OnStart() override;

 private:
  void Attach(Object* gunner) const;
};
