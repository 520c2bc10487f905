/*
 * Every frame that has game time in it turns the offset to a goal into motion in a fixed order.
 * Look picks a direction, Steer feeds the offset through the controllers to set tilt and height,
 * YawUpdate turns the heading, and only then does the lean of the body's up axis carry it
 * sideways. The goal is FollowTarget if there is one, otherwise the stored point, and MoveTo and
 * Follow switch between the two. The smoothed input, thrust and yaw rate carry over from frame to
 * frame, so a new goal never jerks the body.
 */
#include "enemies/machines/Quadrocopter.h"

#include "menus/graphics/UILineRenderer.h"

using engine::Clamp;

namespace {

constexpr float FullYawError = 40;  // of YawAngleError: from here on it turns as fast as it can
constexpr float ThrustSmooth = 20;  // share a second
constexpr size_t GraphPoints = 128;

}  // namespace

void Quadrocopter::OnCreate() {
  // Until it is given a goal it hovers where it was placed and faces as it was placed.
  _targetPosition = Self()->Position();
  _lookTarget = Self()->Forward();
}

void Quadrocopter::MoveTo(Vec3 targetPosition) {
  // Steer prefers a followed object to the point, so the new point would be ignored if this stayed
  // set.
  FollowTarget = nullptr;
  _targetPosition = targetPosition;
}

void Quadrocopter::Follow(Object* target) {
  FollowTarget = target;
  // With FollowTarget empty, Steer falls back to this point, so the goal of an earlier MoveTo
  // can't pull the drone away.
  _targetPosition = Self()->Position();
}

void Quadrocopter::OnFrame() {
  const float step = Clock::GameStep();
  if (step <= 0) return;  // the controllers divide by it
  Object& body = *Self();
  Look();
  Steer(step);
  // Swapping the two directions and flipping the axis cancel out: this is the heading from the
  // world's forward to the look direction, to compare with the body's own y angle.
  YawUpdate(SignedAngle(_lookTarget.Flat().Normalized(), Vec3::Forward, -Vec3::Up));
  // The flat part of the up axis is as long as the sine of the tilt: at 20 degrees about 0.34,
  // which at a MoveSpeed of 5 gives 1.7 metres a second. It must be read after Steer has set this
  // frame's tilt.
  _thrustVector = Lerp(_thrustVector, body.Up().Flat(), ThrustSmooth * step);
  body.SetPosition(body.Position() + _thrustVector * (step * MoveSpeed));
  for (size_t i = 0; i < Rotors.size(); ++i) {
    const Quat turn = Quat::Euler(0, (i < 2 ? RotorsSpeed : -RotorsSpeed) * step, 0);
    // Normalized each time, or the rounding of thousands of small turns would slowly distort the
    // rotation.
    Rotors[i]->SetLocalRotation((Rotors[i]->LocalRotation() * turn).Normalized());
  }
  if (PIDDebugX && PIDDebugZ && FollowTarget) UpdateGraphs(step);
}

void Quadrocopter::Look() {
  const Vec3 here = Self()->Position();
  // The target's forward is added so that a direction is left even when the drone is right at what
  // it looks at. When it holds a point it keeps its last direction within a metre, where small
  // drifts would swing it about.
  if (FollowTarget)
    _lookTarget = (LookAimTarget && AimTarget ? AimTarget : FollowTarget)->Position() - here + FollowTarget->Forward();
  else if (Distance(_targetPosition, here) > 1) _lookTarget = _targetPosition - here;
}

void Quadrocopter::Steer(float step) {
  Object& body = *Self();
  _noiseTime += step / NoiseTime;
  if (_noiseTime > 1) _noiseTime = 0;
  _vectorToTarget = (FollowTarget ? FollowTarget->Position() : _targetPosition) - body.Position();
  // The sway runs through half a sine: with a NoiseTime of 2 the goal is 0.5 metres off after one
  // second and back after two. The sine is near 0 at both ends, so the restart of _noiseTime makes
  // no jump.
  _vectorToTarget.x -= std::sin(_noiseTime * engine::Pi) * NoisePower;

  const Vec3 input{StrafePID.Update(_vectorToTarget.x, step), HeightPID.Update(_vectorToTarget.y, step),
                   ForwardPID.Update(_vectorToTarget.z, step)};
  _inputSmooth = Lerp(_inputSmooth, input, step * InputSmooth);
  // However long the frame, no tilt may take it over its top.
  auto tilt = [&](float output) { return Clamp(output * RollsSpeed * step, -2 * MaxRolls, 2 * MaxRolls); };
  // An error along z pitches the body and one along x rolls it. From a tilt of 20 degrees a step
  // of at most 40 leads to 60, short of the 90 at which Euler angles become ambiguous.
  const Vec3 angles = (Quat::Euler(tilt(_inputSmooth.z), 0, -tilt(_inputSmooth.x)) * body.Rotation()).EulerAngles();
  body.SetPose(body.Position() + Vec3::Up * (_inputSmooth.y * HeightSpeed * step),
               Quat::Euler(ClampAngle(angles.x, MaxRolls), angles.y, ClampAngle(angles.z, MaxRolls)));
}

void Quadrocopter::YawUpdate(float targetHeading) {
  // A quarter of the angle: 80 degrees off gives 20, half of FullYawError, so the yaw rate heads
  // for 0.5 of YawSpeed. At a YawChangeSpeed of 2 it takes half a second to go from rest to full
  // rate.
  _yawAngleError = engine::DeltaAngle(Self()->Angles().y, targetHeading) / 4;
  _yawVector = engine::MoveTowards(_yawVector, Clamp(_yawAngleError / FullYawError, -1.f, 1.f),
                                   YawChangeSpeed * Clock::GameStep());
  Yaw(_yawVector);
}

void Quadrocopter::Yaw(float input) {
  Self()->SetRotation(Quat::Euler(0, Clamp(input, -1.f, 1.f) * YawSpeed * Clock::GameStep(), 0) * Self()->Rotation());
}

float Quadrocopter::ClampAngle(float value, float limit) {
  // Euler angles may come as 0 to 360: 335 stands for -25, which a limit of 20 makes -20. Without
  // the shift it would become +20 and tip the drone the other way.
  return Clamp(value > 180 ? value - 360 : value, -limit, limit);
}

void Quadrocopter::UpdateGraphs(float step) {
  if ((_PIDDebugUpdateTimer += step) < PIDDebugUpdateDelay) return;
  _PIDDebugUpdateTimer = 0;
  auto append = [this](std::vector<Vec2>& points, float value, UILineRenderer& view) {
    points.resize(GraphPoints);
    // Each point takes the height of its right neighbour and the last takes the new value. This
    // has to run upwards, so that the neighbour still holds its old height when it is read.
    for (size_t i = 0; i < GraphPoints; ++i)
      points[i] = {PIDGraphScaleX * float(i), i + 1 < GraphPoints ? points[i + 1].y : PIDGraphScaleY * value};
    view.SetPositions(points);
  };
  const Vec3 off = FollowTarget->Position() - Self()->Position();
  append(_pidDebugPointsX, off.x, *PIDDebugX);
  append(_pidDebugPointsZ, off.z, *PIDDebugZ);
}

void Quadrocopter::Describe(Type<Quadrocopter>& type) {
  using Me = Quadrocopter;
  type.Field("Rotors", &Me::Rotors);
  type.Field("RotorsSpeed", &Me::RotorsSpeed);
  type.Field("FollowTarget", &Me::FollowTarget);
  type.Field("LookAimTarget", &Me::LookAimTarget);
  type.Field("AimTarget", &Me::AimTarget);
  type.Field("ForwardPID", &Me::ForwardPID);
  type.Field("StrafePID", &Me::StrafePID);
  type.Field("YawPID", &Me::YawPID);
  type.Field("HeightPID", &Me::HeightPID);
  type.Field("InputSmooth", &Me::InputSmooth);
  type.Field("RollsSpeed", &Me::RollsSpeed);
  type.Field("YawSpeed", &Me::YawSpeed);
  type.Field("YawChangeSpeed", &Me::YawChangeSpeed);
  type.Field("HeightSpeed", &Me::HeightSpeed);
  type.Field("MoveSpeed", &Me::MoveSpeed);
  type.Field("MaxRolls", &Me::MaxRolls);
  type.Field("NoisePower", &Me::NoisePower);
  type.Field("NoiseTime", &Me::NoiseTime);
  type.Field("PIDDebugX", &Me::PIDDebugX);
  type.Field("PIDDebugZ", &Me::PIDDebugZ);
  type.Field("PIDGraphScaleX", &Me::PIDGraphScaleX);
  type.Field("PIDGraphScaleY", &Me::PIDGraphScaleY);
  type.Field("PIDDebugUpdateDelay", &Me::PIDDebugUpdateDelay);
  type.Operation("Follow", &Me::Follow);
}
