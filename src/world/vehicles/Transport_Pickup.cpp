/*
 * Dresses up a pickup that its walker moves along a path. Each fixed step compares its pose with
 * the remembered one to get speed, steering and wheel roll; OnFrame uses that speed to shake and
 * dip the body. Any jump must therefore be followed by RememberPose. Damage that uses up its
 * health ends the drive and leaves the car to physics.
 */
#include "world/vehicles/Transport_Pickup.h"

#include "engine/animation/BezierSpline.h"
#include "world/props/Doors.h"

void TransportBase::Describe(Type<TransportBase>& type) {
  type.Field("CameraPoint", &TransportBase::CameraPoint);
  type.Field("SitPositions", &TransportBase::SitPositions);
}

void Transport_Pickup::OnCreate() {
  Walker->CompletedEvent.Add(this, [this] { DestinationEvent.Raise(); });
}

void Transport_Pickup::OnStart() {
  if (StartPath) SetPath(StartPath.Get());
  for (Wheel& wheel : Wheels) wheel.Scatter(Steer);
}

void Transport_Pickup::SetPath(engine::BezierSpline* spline) {
  if (!IsAlive()) return;
  Walker->Restart(spline);
  RememberPose();  // being put there is no driving
}

void Transport_Pickup::RememberPose() {
  _lastPosition = Self()->Position();
  _lastYaw = Self()->Angles().y;
}

void Transport_Pickup::DoorOpen() {
  if (LeftDoor) LeftDoor->Open();
}

void Transport_Pickup::DoorClose() {
  if (LeftDoor) LeftDoor->Close();
}

void Transport_Pickup::OnFrame() {
  const float step = Clock::GameStep();
  if (step <= 0 || !Body) return;
  // Below 1 metre a second it counts as standing: no dip, and the shake settles back to zero.
  const bool rolls = _speed > 1;
  const bool brakes = rolls && Walker->Spline && Walker->Spline->GetLength(Walker->NormalizedT) < StartBrakeDistance;
  _brakeAngle = engine::Lerp(_brakeAngle, brakes ? BrakeBodyAngle : 0, 4 * step);

  const float most = BodyShakeMaxAngles;
  // MoveTowards lands exactly on its target, so equality tells that it has arrived and a new one
  // is due. At 50 degrees a second even the longest way, from corner to corner of a range of 2
  // degrees, takes about 0.11 s.
  if (!rolls) _shakeTarget = Vec3::Zero;
  else if (_shake == _shakeTarget) _shakeTarget = {Random::Range(-most, most), 0, Random::Range(-most, most)};
  _shake = MoveTowards(_shake, _shakeTarget, BodyShakeSpeed * step);
  Body->SetLocalRotation(Quat::Euler(_shake) * Quat::Euler(_brakeAngle, 0, 0));
}

void Transport_Pickup::OnFixedStep() {
  const Object& car = *Self();
  _moveDelta = car.Position() - _lastPosition;
  const float ahead = car.DirectionToLocal(_moveDelta).z;
  _speed = ahead / Clock::GameStep();
  // DeltaAngle takes the short way round, so a yaw going from 359 to 1 is a turn of 2 degrees, not
  // of 358.
  Steer = Chassis::Steer(Steer, engine::DeltaAngle(_lastYaw, car.Angles().y), SteerFactor, SteerSpeed);
  RememberPose();
  for (Wheel& wheel : Wheels) {
    // Puts the wheel back at its mount, where the search for ground must begin. Without ground
    // within 2 m it stays there.
    wheel.Hang(Steer);
    if (auto ground = Chassis::FindGround(car, wheel.Visual->Position(), -Vec3::Up, 2))
      wheel.Visual->SetPosition(*ground + car.Up() * wheel.Radius);
    // Added after Hang, so it shows in the next step: 0.2 m ahead is 18 degrees.
    wheel.Rotation += ahead * Chassis::RollPerMetre;
  }
}

DamageResult Transport_Pickup::OnDamage(DamageData damage) {
  if (!IsAlive()) return DamageResult::Rejected;
  Health -= damage.Value;
  // Less than one point left counts as dead: 100 less 99.5 leaves 0.5, which becomes 0.
  if (Health >= 1) return DamageResult::Applied;
  // Comes before the events and the blast, so handlers find a wreck: SetPath does nothing and
  // further damage is rejected.
  Health = 0;
  DestroyEvent.Raise();
  // The walker has to let go before physics takes over, or both would move the car.
  Walker->SetEnabled(false);
  Chassis::BlowUp(*Self(), _moveDelta, Renderers, ExplodedMaterial.Get());
  ConditionEvent.Raise(this);
  return DamageResult::Applied;
}

void Transport_Pickup::Describe(Type<Transport_Pickup>& type) {
  using Me = Transport_Pickup;
  type.Base<TransportBase>();
  type.Implements<IDamageable>();
  type.Implements<ICondition>();
  type.Field("StartPath", &Me::StartPath);
  type.Field("LeftDoor", &Me::LeftDoor);
  type.Field("Body", &Me::Body);
  type.Field("BodyShakeMaxAngles", &Me::BodyShakeMaxAngles);
  type.Field("BodyShakeSpeed", &Me::BodyShakeSpeed);
  type.Field("Wheels", &Me::Wheels);
  type.Field("Walker", &Me::Walker);
  type.Field("StartBrakeDistance", &Me::StartBrakeDistance);
  type.Field("BrakeBodyAngle", &Me::BrakeBodyAngle);
  type.Field("Steer", &Me::Steer);
  type.Field("SteerSpeed", &Me::SteerSpeed);
  type.Field("SteerFactor", &Me::SteerFactor);
  type.Field("Health", &Me::Health);
  type.Field("DestroyEvent", &Me::DestroyEvent);
  type.Field("DestinationEvent", &Me::DestinationEvent);
  type.Field("Renderers", &Me::Renderers);
  type.Field("ExplodedMaterial", &Me::ExplodedMaterial);
  type.Operation("SetPath", &Me::SetPath);
  type.Operation("DoorOpen", &Me::DoorOpen);
  type.Operation("DoorClose", &Me::DoorClose);
}
