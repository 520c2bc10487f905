#pragma once

#include "Common.h"
#include "core/control/RoutineSlot.h"

class Weapon;
namespace engine {
class BezierSpline;
}

// A stop of a helicopter: the place on its path that is nearest to this.
class HelicopterWayPoint : public Component {
 public:
  Ref<Object> LookAt;  // there it faces the way that this does; none: the stop itself

  Vec3 Facing() const { return (LookAt ? LookAt.Get() : Self())->Forward(); }

  static void Describe(Type<HelicopterWayPoint>& type);
};

// Flies a helicopter from stop to stop along its path, and works its two guns. It knows nothing of the helicopter's
// life: whoever sees that end calls StopAll.
class HelicopterMover : public Component {
 public:
  Ref<engine::BezierSpline> Path;              // not below this
  float MoveSpeed = 0;                         // metres a second
  float MoveDampTime = 0;                      // sixtieths of a second by which it trails its place on the path
  float RotationDampTime = 0;                  // unused
  float MinRollSpeed = 0, MaxRollSpeed = 0;    // the speeds that are 0 and 1 on the RollCurve,
  Curve RollCurve;                             // which says how far it tilts: 1 is 12.5 degrees
  Ref<Weapon> Rifle1, Rifle2;                  // each may be none
  float ShootDuration = 0, DelayDuration = 0;  // seconds of fire, and of rest
  Vec2 AngleLimit;                             // degrees of pitch and yaw in a gun's mount; beyond them its aim is off

  // How it flies and fights now.
  float FlyingSpeed = 0;
  Vec3 MoveDirection;
  bool IsTargeting = false;  // its guns fire

  void MoveTo(HelicopterWayPoint* stop);  // from wherever it is, either way along the path
  void ShootTo(Object* target);           // until StopAll, or until the target is gone
  void StopAll();                         // the guns; it flies on
  void SetTarget(Vec3 point);             // turns the guns to it
  static float FixAngle(float angle) { return angle > 180 ? angle - 360 : angle; }
  bool IsMoving() const { return _movement.Running(); }

  static void Describe(Type<HelicopterMover>& type);

 protected:
  void OnFrame() override;

 private:
  Routine MoveIE(Ref<HelicopterWayPoint> stop);
  Routine ShootIE();
  Quat Tilt() const;
  void PullTriggers(bool pulled);

  Ref<Object> _shootTarget;
  RoutineSlot _movement, _shooting;
};
