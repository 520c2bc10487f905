/*
 * Runs one ride as nested coroutines in a single slot: getting on, following the path, getting
 * off. The ride sets the motorcycle's pose, and OnFrame measures from its positions how fast it
 * goes; that rolls the wheels, tunes the motor and is handed to physics if the driver dies.
 * OnLateFrame then sets the wheels on the ground. _isDriving tells these frame methods which part
 * of the ride it is.
 */
#include "world/vehicles/Transport_Motorcycle.h"

#include "characters/humanoid/HumanoidParts.h"
#include "characters/rig/RagdollController.h"
#include "core/control/Finally.h"
#include "enemies/simplebot/SimpleBot.h"
#include "engine/animation/BezierSpline.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "missions/cutpoints/AnimationCutPoints.h"
#include "player/character/HeldSoldier.h"
#include "world/vehicles/Chassis.h"

using Me = Transport_Motorcycle;

namespace {

constexpr float TopSpeedUntil = 0.7f;  // of the path
constexpr float Fade = 0.25f;          // seconds from one of the rider's clips to the next
constexpr float LeanStep = 1 / 60.f;   // seconds, for which its lean is authored
constexpr float Contact = 0.05f;       // metres below a wheel's collider that still count as touching

}  // namespace

Humanoid* Transport_Motorcycle::Driver() const { return _driver.Get(); }

void Transport_Motorcycle::OnCreate() {
  if (MotorAudio) MotorAudio->Volume = 0;
  // Taken before any wheel is moved to the ground; PlaceWheel starts from these places each time.
  _frontRest = WheelFront->LocalPosition();
  _backRest = WheelBack->LocalPosition();
  EnterPoint->EnterEvent.Add(this, &Me::OnBoard);
}

void Transport_Motorcycle::OnStart() {
  Self()->SetPose(Path->GetPoint(0), Quat::Look(Path->GetTangent(0)));
  // The jump to the path's beginning must not count as movement, or the next frame would roll the
  // wheels and measure a huge velocity.
  _lastPosition = Self()->Position();
  StartEvent.Raise();
}

// --- the rider -------------------------------------------------------------------------------------------------------

void Transport_Motorcycle::OnBoard(Humanoid* driver) {
  // _isOwned is not cleared again, so a second comer is turned away even after the ride.
  if (_isOwned || !driver || !driver->IsAlive()) return;
  _isOwned = true;
  _driver = driver;
  if (IAlive* health = driver->Health()) health->IHealthChangedEvent.Add(this, &Me::OnDriverHealth);
  _journey.Start(this, JourneyIE());
}

void Transport_Motorcycle::OnDriverHealth(float) {
  // Health changes before the ride or after it has ended leave the motorcycle alone.
  if (_driver->IsAlive() || !_journey.Running()) return;
  StopDrive();
  // Both get the velocity measured in the last frame, so motorcycle and rider tumble on together.
  LetGo(_velocity);
  if (_driver->Body->RagdollController) _driver->Body->RagdollController->ApplyVelocity(_velocity);
}

// --- the journey -----------------------------------------------------------------------------------------------------

Routine Transport_Motorcycle::JourneyIE() {
  RoutineSlot::Ticket running(_journey);
  co_await TravelIE();
  // A ride that was stopped raises no exit event.
  if (running) DriverExitEvent.Raise();
}

Routine Transport_Motorcycle::TravelIE() {
  RoutineSlot::Ticket running(_journey);
  const Ref<SimpleBot> bot = _driver->Get<SimpleBot>();
  // Runs however the routine ends. Locals go in reverse order, so _isDriving falls first, then the
  // rider is let go, and the bot plays again last.
  const Finally fights([bot] {
    if (bot) bot->Play();
  });
  HeldSoldier rider(_driver.Get());
  co_await MountIE(rider);
  DriverEnteredEvent.Raise();
  // A handler of the event may have stopped the ride; then it must not set out.
  if (!running) co_return;
  _isDriving = true;
  const Finally parked([this] { _isDriving = false; });
  co_await RideIE();
  co_await DismountIE(rider);
}

Routine Transport_Motorcycle::MountIE(HeldSoldier& rider) {
  rider.SitOn(SitPosition.Get());
  if (auto* bot = _driver->Get<SimpleBot>()) bot->Stop();
  rider.TakeBody(0.25f);
  co_await NextFrame();

  if (DriverTeleport) {
    _driver->Self()->SetPose(SitPosition->Position(), SitPosition->Rotation());
    _driver->Animation->GetAnimator()->Play("Moto_Idle", 0);
    // There is no clip to wait for, so the ride begins at once.
    co_return;
  }
  rider.MoveByClips(true);
  _driver->Animation->GetAnimator()->CrossFade("Moto_Enter", Fade, 0);
  co_await Seconds(EnterAnimationTime);
  rider.MoveByClips(false);
}

Routine Transport_Motorcycle::RideIE() {
  // The wait stands in the loop's header, so that continue on a paused frame still waits for the
  // next one instead of spinning. MoveAlong moves t on; the ride ends when it reaches 1.
  for (float t = 0, speed = 0, topSpeed = 0, tilt = 0; t < 1; co_await NextFrame()) {
    const float step = Clock::GameStep();
    if (step <= 0) continue;
    const Vec3 position = Path->MoveAlong(t, speed * step), tangent = Path->GetTangent(t);
    // Measured against the pose of the frame before, so it must come ahead of SetPose. Scaling to
    // 1/60 s makes the lean independent of the frame rate: half a degree in 1/30 s counts as 0.25,
    // and a multiplier of 10 asks for 2.5 degrees of lean.
    const float turned = engine::SignedAngle(Self()->Forward(), tangent, Vec3::Up) * LeanStep / step;
    tilt =
        engine::Lerp(tilt, engine::Clamp(-turned * TiltAngleMultiplier, -MaxTiltAngle, MaxTiltAngle), step * TiltSpeed);
    // topSpeed keeps the last speed reached before 0.7, and braking starts from it. With the
    // defaults it holds 10 up to 0.8, and at 0.9 it is halfway to 0.5, at 5.25. MinSpeedWhenBrake
    // must stay above zero, or the motorcycle would creep towards the end without getting there.
    if (t < TopSpeedUntil) topSpeed = speed = engine::MoveTowards(speed, MoveSpeed, Acceleration * step);
    else speed = engine::Lerp(topSpeed, MinSpeedWhenBrake, engine::InverseLerp(PathValueForStartBrake, 1, t));
    Self()->SetPose(position, Quat::Look(tangent) * Quat::Euler(0, 0, tilt));
  }
}

Routine Transport_Motorcycle::DismountIE(HeldSoldier& rider) {
  rider.GetOff();
  rider.MoveByClips(true);
  _driver->Animation->GetAnimator()->CrossFade("Moto_Exit", Fade, 0);
  co_await Seconds(EnterAnimationTime);
  rider.MoveByClips(false);

  // One metre a second away from the EnterPoint, so that it falls to the side where he does not
  // stand.
  LetGo((Self()->Position() - EnterPoint->Self()->Position()).Normalized());
  EnterPoint->Self()->SetParent(Self()->Parent());  // or it would go down with the motorcycle, and take him along
  co_await EnterPoint->MoveUserOnPointIE(4);
}

void Transport_Motorcycle::LetGo(Vec3 velocity) {
  auto* body = Get<engine::Rigidbody>();
  if (!body) return;
  // A kinematic body is moved by its pose, so this comes before the velocity.
  body->Kinematic = false;
  body->SetVelocity(velocity);
}

// --- wheels and motor ------------------------------------------------------------------------------------------------

void Transport_Motorcycle::OnFrame() {
  const float step = Clock::GameStep();
  // _lastPosition stays as it is, so movement during a pause counts in the next frame that has a
  // step.
  if (step <= 0) return;
  const Vec3 moved = Self()->Position() - std::exchange(_lastPosition, Self()->Position());
  _velocity = moved / step;
  // Only movement along its own forward axis rolls the wheels: 0.1 m gives 9 degrees, and going
  // backwards turns them back. Normalizing keeps rounding errors from piling up over many frames.
  const Quat roll = Quat::Euler(Self()->DirectionToLocal(moved).z * Chassis::RollPerMetre, 0, 0);
  for (Object* wheel : {WheelFront.Get(), WheelBack.Get()})
    wheel->SetLocalRotation((wheel->LocalRotation() * roll).Normalized());

  if (!MotorAudio) return;
  // From silent to full takes 0.2 s. The pitch is 1.5 at 10 metres a second and at most 2; while
  // the sound fades out it keeps its last value.
  MotorAudio->Volume = engine::MoveTowards(MotorAudio->Volume, _isDriving ? 1 : 0, 5 * step);
  if (_isDriving) MotorAudio->Pitch = 1 + std::min(_velocity.Length() / 20, 1.f);
}

void Transport_Motorcycle::OnLateFrame() {
  PlaceWheel(WheelFront.Get(), _frontRest, WheelColliderFront.Get());
  PlaceWheel(WheelBack.Get(), _backRest, WheelColliderBack.Get());
}

void Transport_Motorcycle::PlaceWheel(Object* wheel, Vec3 rest, const engine::SphereCollider* collider) const {
  const Vec3 up = Self()->Up();
  // Back to rest first, or the ray would start from where the last frame left the wheel. Only the
  // position is set, so the roll from OnFrame stays.
  wheel->SetLocalPosition(rest);
  std::optional<Vec3> ground;
  // Ridden, the ray begins WheelSpringHeight above the rest and ends a radius below it. Ground 0.3
  // m below the rest thus lifts a wheel of 0.37 m by 0.07 m, and deeper ground leaves it at rest.
  // Otherwise the wheel follows its collider, which physics may have moved away from the rest.
  if (_isDriving)
    ground =
        Chassis::FindGround(*Self(), wheel->Position() + up * WheelSpringHeight, -up, WheelSpringHeight + WheelRadius);
  else if (collider)
    ground = Chassis::FindGround(*Self(), collider->Self()->ToWorld(collider->Center), -up, WheelRadius + Contact);
  if (ground) wheel->SetPosition(*ground + up * WheelRadius);
}

void Transport_Motorcycle::Describe(Type<Transport_Motorcycle>& type) {
  type.Field("DriverTeleport", &Me::DriverTeleport);
  type.Field("EnterPoint", &Me::EnterPoint);
  type.Field("SitPosition", &Me::SitPosition);
  type.Field("Handlebar", &Me::Handlebar);
  type.Field("EnterAnimationTime", &Me::EnterAnimationTime);
  type.Field("WheelColliderFront", &Me::WheelColliderFront);
  type.Field("WheelColliderBack", &Me::WheelColliderBack);
  type.Field("WheelRadius", &Me::WheelRadius);
  type.Field("WheelSpringHeight", &Me::WheelSpringHeight);
  type.Field("WheelFront", &Me::WheelFront);
  type.Field("WheelBack", &Me::WheelBack);
  type.Field("MoveSpeed", &Me::MoveSpeed);
  type.Field("Acceleration", &Me::Acceleration);
  type.Field("MaxTiltAngle", &Me::MaxTiltAngle);
  type.Field("TiltAngleMultiplier", &Me::TiltAngleMultiplier);
  type.Field("TiltSpeed", &Me::TiltSpeed);
  type.Field("PathValueForStartBrake", &Me::PathValueForStartBrake);
  type.Field("MinSpeedWhenBrake", &Me::MinSpeedWhenBrake);
  type.Field("Path", &Me::Path);
  type.Field("MotorAudio", &Me::MotorAudio);
  type.Field("StartEvent", &Me::StartEvent);
  type.Field("DriverEnteredEvent", &Me::DriverEnteredEvent);
  type.Field("DriverExitEvent", &Me::DriverExitEvent);
  type.Operation("StopDrive", &Me::StopDrive);
}
