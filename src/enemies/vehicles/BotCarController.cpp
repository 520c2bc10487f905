/*
 * Drives a car along a spline and dresses up the motion. The walker moves the car; each frame
 * measures how far it came and turned, and from that come the lean of the body, the steering and
 * roll of the wheels, and the blast when it is destroyed. Damage lowers the health until the car
 * becomes a wreck, which takes no further path. A second class seats a gunner on the car and lets
 * him go when it is destroyed.
 */
#include "enemies/vehicles/BotCarController.h"

#include "characters/humanoid/HumanoidParts.h"
#include "enemies/common/Fallen.h"
#include "enemies/humanoidbot/HumanoidBot.h"
#include "enemies/simplebot/SimpleBot.h"
#include "engine/animation/BezierSpline.h"
#include "engine/physics/Rigidbody.h"

static constexpr float AuthoredStep = 1 / 60.f;  // seconds of a frame, for which steering, roll and blast are authored

// --- BotCarController ---
// At once, so that it is never seen where it will stop.
void BotCarController::OnCreate() {
  Walker->SetEnabled(false);
  if (StartPath) SetPath(StartPath.Get());
}

void BotCarController::OnStart() {
  for (Wheel& wheel : Wheels) wheel.Scatter(Steer);
}

void BotCarController::SetPath(engine::BezierSpline* spline) {
  if (!IsAlive()) return;
  Walker->Restart(spline);
  RememberPose();  // being put there is no driving
}

void BotCarController::RememberPose() {
  _lastPosition = Self()->Position();
  _lastYaw = Self()->Angles().y;
}

void BotCarController::OnFrame() {
  const float step = Clock::GameStep();
  // With the game paused the step is zero and the divisions below would fail; the last pose is
  // kept for the next real frame.
  if (step <= 0) return;
  // Scaled to a frame of 1/60 s, whatever the real frame rate. At 30 frames a second a move of 0.5
  // m becomes 0.25 m, and the speed below 0.25 * 60 = 15 m/s.
  _moveDelta = (Self()->Position() - _lastPosition) * (AuthoredStep / step);
  _turned = engine::DeltaAngle(_lastYaw, Self()->Angles().y) * AuthoredStep / step;
  RememberPose();
  const float before = std::exchange(_speed, _moveDelta.Length() / AuthoredStep);
  // He brakes when he loses more than 0.2 m/s per second while still faster than 1 m/s. From 10 to
  // 9.99 in 1/60 s is a loss of 0.6 and counts; from 10 to 9.998 is 0.12 and doesn't.
  const bool brakes = _speed > 1 && (before - _speed) / step > 0.2f;
  if (Body)
    Body->SetLocalRotation(Nlerp(Body->LocalRotation(), Quat::Euler(brakes ? BrakeBodyAngle : 0, 0, 0), step * 6));
}

void BotCarController::OnFixedStep() {
  const Object& car = *Self();
  const Vec3 up = car.Up();
  Steer = Chassis::Steer(Steer, _turned, SteerFactor, SteerSpeed);
  for (Wheel& wheel : Wheels) {
    wheel.Hang(Steer);
    const Vec3 mount = wheel.Visual->Position();
    // Where no ground is found within reach, the wheel hangs at the full length of the suspension.
    // With a distance of 0.5 and a radius of 0.3 its centre then sits 0.2 below the mount.
    const Vec3 tread =
        Chassis::FindGround(car, mount, -up, SuspensionDistance).value_or(mount - up * SuspensionDistance);
    wheel.Visual->SetPosition(tread + up * wheel.Radius);
    // Just the part of the move along the car's own forward axis rolls the wheel: reversing turns
    // it back, sliding sideways doesn't turn it.
    wheel.Rotation += car.DirectionToLocal(_moveDelta).z * Chassis::RollPerMetre;
  }
}

DamageResult BotCarController::OnDamage(DamageData damage) {
  // A filter of None lets every type of damage through. A wreck rejects hits, so it isn't
  // destroyed twice.
  if (!IsAlive() || (ReceiveDamageFilter != DamageTypes::None && ReceiveDamageFilter != damage.Type))
    return DamageResult::Rejected;
  _health -= damage.Value;
  // Less than one whole point counts as destroyed: 10 minus 9.5 leaves 0.5, which becomes 0 before
  // the listeners are told.
  if (_health < 1) {
    _health = 0;
    DestroyEvent.Raise();
    ConditionEvent.Raise(this);
    OnAfterDestroy(damage);
  }
  IHealthChangedEvent.Raise(_health);
  return DamageResult::Applied;
}

void BotCarController::OnAfterDestroy(const DamageData& damage) {
  if (ExplodedEffect) ExplodedEffect->SetActive(true);
  // The walker must let go first, or it would go on pulling the wreck along the path.
  Walker->SetEnabled(false);
  LetShotsPass(*Self());
  Chassis::BlowUp(*Self(), _moveDelta, Renderers, ExplodedMaterial.Get());
  // Other kinds of damage wreck the car without this push. As a velocity change it ignores the
  // mass, and applied at the point of the hit it can also spin the car.
  if (auto* body = Get<engine::Rigidbody>(); body && damage.Type == DamageTypes::Explosion)
    body->AddForceAt(damage.Direction * ExplodeVelocity + Vec3::Up * ExplodeVelocityUp, damage.Point,
                     engine::ForceMode::VelocityChange);
}

void BotCarController::Describe(Type<BotCarController>& type) {
  using Me = BotCarController;
  type.Implements<IDamageable>();
  type.Implements<IAlive>();
  type.Implements<ICondition>();
  type.Field("StartPath", &Me::StartPath);
  type.Field("Health", &Me::_health);
  type.Field("ReceiveDamageFilter", &Me::ReceiveDamageFilter);
  type.Field("DestroyEvent", &Me::DestroyEvent);
  type.Field("SuspensionDistance", &Me::SuspensionDistance);
  type.Field("Wheels", &Me::Wheels);
  type.Field("Walker", &Me::Walker);
  type.Field("Body", &Me::Body);
  type.Field("SitPositions", &Me::SitPositions);
  type.Field("CameraPoint", &Me::CameraPoint);
  type.Field("Renderers", &Me::Renderers);
  type.Field("ExplodedEffect", &Me::ExplodedEffect);
  type.Field("ExplodedMaterial", &Me::ExplodedMaterial);
  type.Field("ExplodeVelocity", &Me::ExplodeVelocity);
  type.Field("ExplodeVelocityUp", &Me::ExplodeVelocityUp);
  type.Field("Steer", &Me::Steer);
  type.Field("SteerSpeed", &Me::SteerSpeed);
  type.Field("SteerFactor", &Me::SteerFactor);
  type.Field("BrakeBodyAngle", &Me::BrakeBodyAngle);
  type.Operation("SetPath", &Me::SetPath);
}

// --- CarGunnerController ---
void CarGunnerController::OnStart() {
  if (Gunner) {
    Humanoid& he = *Gunner->Controlled;
    he.GoToIgnore = true;
    // The gunner is halted while he is put in his cover and fixed to the car, and plays on once he
    // is in place.
    Gunner->Stop();
    he.Motion->BeginManualControl();
    he.CombatController->Cover->EnterCover(GunnerPosition.Get(), true);
    Attach(Gunner->Self());
    Gunner->Play();
  }
  if (HGunner) {
    HGunner->ToWait();
    HGunner->Controlled->Motion->BeginManualControl();
    HGunner->EnterCover(GunnerPosition.Get());
    Attach(HGunner->Self());
    // Last, because the entry state ends when it finds him in a cover.
    HGunner->ToEntry();
  }
}

void CarGunnerController::Attach(Object* gunner) const {
  gunner->SetParent(GunnerParent.Get());
  // He sits exactly on the parent's origin and turns with it, but keeps his own local scale.
  gunner->SetLocal({Vec3::Zero, Quat::Identity, gunner->LocalScale()});
}

// Unparented, the gunners no longer follow the wreck as it is thrown about.
void CarGunnerController::OnCarDestroy() {
  if (Gunner) Gunner->Self()->SetParent(nullptr);
  if (HGunner) HGunner->Self()->SetParent(nullptr);
}

void CarGunnerController::Describe(Type<CarGunnerController>& type) {
  using Me = CarGunnerController;
  type.Field("Gunner", &Me::Gunner);
  type.Field("HGunner", &Me::HGunner);
  type.Field("GunnerPosition", &Me::GunnerPosition);
  type.Field("GunnerParent", &Me::GunnerParent);
  type.Operation("OnCarDestroy", &Me::OnCarDestroy);
}
