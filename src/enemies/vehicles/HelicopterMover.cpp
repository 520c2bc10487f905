/*
 * Two routines work independently: one flies the helicopter along a spline to a stop, the other
 * fires the guns in bursts. The flight moves a point along the path at a steady speed and lets the
 * helicopter trail it by damping; the speed that results sets the tilt. The frame turns the guns
 * only during a burst, which it knows from IsTargeting.
 */
#include "enemies/vehicles/HelicopterMover.h"

#include "engine/animation/BezierSpline.h"
#include "weapons/base/Weapon.h"

namespace {

constexpr float MostTilt = 12.5f, FacesWithin = 3;  // degrees
constexpr float ArrivesWithin = 0.1f;               // metres
constexpr float TurnOnTheSpot = 1.5f;               // seconds
constexpr float DampFrame = 1 / 60.f;               // of MoveDampTime

}  // namespace

void HelicopterWayPoint::Describe(Type<HelicopterWayPoint>& type) { type.Field("LookAt", &HelicopterWayPoint::LookAt); }

// --- flying ---
void HelicopterMover::MoveTo(HelicopterWayPoint* stop) {
  // Without a stop, a flight under way goes on as it was.
  if (stop) _movement.Start(this, MoveIE(stop));
}

Routine HelicopterMover::MoveIE(Ref<HelicopterWayPoint> stop) {
  float from, to;
  Vec3 target = Path->FindNearestPoint(Self()->Position(), from), velocity;
  Path->FindNearestPoint(stop->Self()->Position(), to);
  const Quat start = Self()->Rotation();
  const float length = Path->GetLength(from, to);

  for (float t = from, turned = 0; stop; co_await NextFrame()) {
    const float step = Clock::GameStep();
    // In a pause there is no step to damp by. The continue still passes the co_await in the loop's
    // head, so this waits a frame and doesn't spin.
    if (step <= 0) continue;
    // Read before t moves on, so the test for arrival first counts in the frame after the point
    // has reached the stop.
    const bool walking = t != to;
    // This is the velocity that SmoothDamp left in the frame before; in the first frame it is
    // zero, and so is the tilt's direction.
    MoveDirection = velocity.Normalized();
    FlyingSpeed = velocity.Length();
    // Metres become a share of the whole path: at 10 metres a second, with a step of 0.02 seconds
    // and a path of 200 metres, t moves by 0.001.
    if (walking) target = Path->GetPoint(t = engine::MoveTowards(t, to, MoveSpeed * step / Path->GetLength()));

    // It turns as it gets on; with no way to go, as time does.
    if (float nearest; length > ArrivesWithin) {
      Path->FindNearestPoint(Self()->Position(), nearest);
      turned = engine::InverseLerp(from, to, nearest);
    } else {
      turned = engine::Advance(turned, step, TurnOnTheSpot);
    }
    // A MoveDampTime of 30 makes a damping time of half a second.
    Self()->SetPose(SmoothDamp(Self()->Position(), target, velocity, MoveDampTime * DampFrame, step),
                    Slerp(start, Quat::Look(stop->Facing()), turned) * Tilt());
    if (!walking && Angle(Self()->Forward(), stop->Facing()) <= FacesWithin &&
        Distance(Self()->Position(), target) <= ArrivesWithin)
      break;
  }
}

Quat HelicopterMover::Tilt() const {
  // The curve's value is clamped: 0.5 tilts by 6.25 degrees, and anything above 1 by no more than
  // 12.5.
  const float tilt =
      MostTilt * engine::Clamp01(RollCurve.Evaluate(engine::InverseLerp(MinRollSpeed, MaxRollSpeed, FlyingSpeed)));
  return Quat::Euler(tilt * MoveDirection.z, 0, tilt * MoveDirection.x);
}

// --- shooting ---
void HelicopterMover::ShootTo(Object* target) {
  _shootTarget = target;
  _shooting.Start(this, ShootIE());
}

void HelicopterMover::StopAll() {
  // The routine may be stopped in the middle of a burst, with the triggers pulled, so they are let
  // go right after.
  _shooting.Stop();
  PullTriggers(false);
}

Routine HelicopterMover::ShootIE() {
  // The target is looked at only between rounds: if it goes during a burst, the burst and the rest
  // after it still run their time.
  while (_shootTarget) {
    PullTriggers(true);
    co_await Seconds(ShootDuration);
    PullTriggers(false);
    co_await Seconds(DelayDuration);
    // Each round takes at least one frame, even if both durations are 0.
    co_await NextFrame();
  }
  PullTriggers(false);
}

void HelicopterMover::PullTriggers(bool pulled) {
  IsTargeting = pulled;
  for (const Ref<Weapon>& gun : {Rifle1, Rifle2}) {
    if (gun && pulled) gun->ActionStart();
    else if (gun) gun->ActionEnd(false);
  }
}

void HelicopterMover::OnFrame() {
  if (IsTargeting && _shootTarget && Clock::GameStep() > 0) SetTarget(_shootTarget->Position());
}

void HelicopterMover::SetTarget(Vec3 point) {
  for (const Ref<Weapon>& gun : {Rifle1, Rifle2}) {
    if (!gun) continue;
    Object& barrel = *gun->Self();
    barrel.LookAt(point, Self()->Up());
    // FixAngle brings angles from 0 to 360 round to either side of 0: 350 becomes -10, which a
    // limit of 30 lets through.
    const Vec3 angles = barrel.LocalAngles();
    const Quat allowed = Quat::Euler(engine::Clamp(FixAngle(angles.x), -AngleLimit.x, AngleLimit.x),
                                     engine::Clamp(FixAngle(angles.y), -AngleLimit.y, AngleLimit.y), angles.z);
    barrel.SetLocalRotation(Nlerp(barrel.LocalRotation(), allowed, 3 * Clock::GameStep()));
  }
}

void HelicopterMover::Describe(Type<HelicopterMover>& type) {
  using Me = HelicopterMover;
  type.FrameOrder(engine::Order::Weapons);  // the guns are aimed before they fire
  type.Field("Path", &Me::Path);
  type.Field("MoveSpeed", &Me::MoveSpeed);
  type.Field("MoveDampTime", &Me::MoveDampTime);
  type.Field("RotationDampTime", &Me::RotationDampTime);
  type.Field("MinRollSpeed", &Me::MinRollSpeed);
  type.Field("MaxRollSpeed", &Me::MaxRollSpeed);
  type.Field("RollCurve", &Me::RollCurve);
  type.Field("Rifle1", &Me::Rifle1);
  type.Field("Rifle2", &Me::Rifle2);
  type.Field("ShootDuration", &Me::ShootDuration);
  type.Field("DelayDuration", &Me::DelayDuration);
  type.Field("AngleLimit", &Me::AngleLimit);
  type.Operation("MoveTo", &Me::MoveTo);
  type.Operation("ShootTo", &Me::ShootTo);
  type.Operation("StopAll", &Me::StopAll);
}
