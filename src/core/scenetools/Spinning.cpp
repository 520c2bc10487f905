/*
 * Turns objects a little each frame: by fixed speeds, back to zero after a stop, or towards a
 * target. The speeds are multiplied by the game's step, so the turn doesn't depend on the frame
 * rate.
 */
#include "core/scenetools/Spinning.h"

void AxisRotate::OnFrame() {
  Self()->SetLocalRotation(Self()->LocalRotation() * Quat::Euler(Rotation * Clock::GameStep()));
}

void AxisRotate::Describe(Type<AxisRotate>& type) {
  type.Field("Rotation", &AxisRotate::Rotation);
  type.Operation("Reset", &AxisRotate::Reset);
}

void AxisRotator::OnFrame() {
  if (IsPlaying) {
    Self()->SetLocalRotation(Self()->LocalRotation() * Quat::Euler(Speeds * Clock::GameStep()));
  } else if (StopAtZero) {
    Vec3 angles = Self()->Angles();
    Self()->SetAngles({WindBack(angles.x, Speeds.x), WindBack(angles.y, Speeds.y), WindBack(angles.z, Speeds.z)});
  }
}

// The angle after this frame, when it goes on the way that it turned.
float AxisRotator::WindBack(float angle, float speed) const {
  angle = engine::Repeat(angle, 360);
  // An axis that has no speed keeps its angle, even one other than 0.
  if (speed == 0) return angle;
  float left = speed > 0 ? 360 - angle : angle;
  if (left < 0.01f || left > 359.99f) return 0;  // it is there; else it would begin another turn
  // Takes a share of what is left, so with equal frames each step is smaller: at 270 degrees and a
  // share of 0.2 it goes 18 on to 288, then 14.4.
  float step = left * engine::Advance(0, Clock::GameStep(), MaxStopTime);
  return left <= step ? 0 : engine::Repeat(angle + (speed > 0 ? step : -step), 360);
}

void AxisRotator::Describe(Type<AxisRotator>& type) {
  type.Field("Speeds", &AxisRotator::Speeds);
  type.Field("StopAtZero", &AxisRotator::StopAtZero);
  type.Field("MaxStopTime", &AxisRotator::MaxStopTime);
  type.Field("IsPlaying", &AxisRotator::IsPlaying);
  type.Operation("Play", &AxisRotator::Play);
  type.Operation("Stop", &AxisRotator::Stop);
}

void SimpleLookAt::OnLateFrame() {
  if (Target) Self()->LookAt(Target->Position());
}

void SimpleLookAt::Describe(Type<SimpleLookAt>& type) {
  type.LateOrder(engine::Order::Followers);
  type.Field("Target", &SimpleLookAt::Target);
}
