#pragma once

#include "characters/damage/IDamageable.h"
#include "core/control/ICondition.h"
#include "world/vehicles/Chassis.h"

class OpenableDoor;
namespace engine {
class BezierSpline;
class BezierWalker;
}  // namespace engine

// A vehicle that the player can sit in.
class TransportBase : public Component {
 public:
  Ref<Object> CameraPoint;
  std::vector<Ref<Object>> SitPositions;  // his is the first

  static void Describe(Type<TransportBase>& type);
};

// A pickup that its walker drives along a path: its wheels roll, steer and follow the ground, its body shakes on the
// way and dips at the end. Damage of any kind blows it up, and then it is a condition met.
// content/templates/vehicles/pickup.json is a whole one.
class Transport_Pickup : public TransportBase, public IDamageable, public ICondition {
 public:
  using Wheel = CarWheel;

  Ref<engine::BezierSpline> StartPath;  // none: it waits for SetPath
  Ref<OpenableDoor> LeftDoor;
  Ref<Object> Body;
  float BodyShakeMaxAngles = 2, BodyShakeSpeed = 50;  // degrees, and degrees a second
  std::vector<Wheel> Wheels;
  Ref<engine::BezierWalker> Walker;
  float StartBrakeDistance = 0.8f;  // metres before the end, from where its body dips
  float BrakeBodyAngle = 2;         // by so many degrees
  float Steer = 0;                  // degrees, now
  float SteerSpeed = 10;            // share of what is left to steer, a second
  float SteerFactor = 80;           // degrees of the wheels for one that it turns in a fixed step
  float Health = 100;
  SceneEvent<> DestroyEvent, DestinationEvent;
  std::vector<Ref<engine::Renderer>> Renderers;  // get the ExplodedMaterial
  Ref<Material> ExplodedMaterial;

  void SetPath(engine::BezierSpline* spline);  // and sets out from its beginning, unless it is a wreck
  void DoorOpen();
  void DoorClose();
  bool IsAlive() const { return Health > 0; }

  Object* GetDamagedObject() const override { return Self(); }
  DamageResult OnDamage(DamageData damage) override;
  bool IsComplete() const override { return !IsAlive(); }

  static void Describe(Type<Transport_Pickup>& type);

 protected:
  void OnCreate() override;
  void OnEnable() override { RememberPose(); }
  void OnStart() override;
  void OnFrame() override;
  void OnFixedStep() override;

 private:
  void RememberPose();

  Vec3 _lastPosition, _moveDelta;  // of the last fixed step
  float _lastYaw = 0, _speed = 0;  // forwards
  float _brakeAngle = 0;
  Vec3 _shake, _shakeTarget;
};
