/*
 * Moves three kinds of door from their frame updates: callers only set a goal, and the motion
 * follows on later frames. The first and last cover a share of the remaining way each frame, while
 * the middle one runs a timed value between 0 and 1. All write local poses, so a door may stand on
 * something that moves.
 */
#include "world/props/Doors.h"

#include "engine/input/Input.h"

// --- GarageDoor ---
void GarageDoor::OnFrame() {
  // The place is written before the state moves on, so the first frame shows the starting state.
  Self()->SetLocalPosition(engine::Lerp(Open, Closed, _currentState));
  // At MoveSpeed 2 and a step of 0.02 s, 4% of what is left goes each frame.
  _currentState = engine::Lerp(_currentState, State, MoveSpeed * Clock::GameStep());
}

void GarageDoor::Describe(Type<GarageDoor>& type) {
  type.Field("Closed", &GarageDoor::Closed);
  type.Field("Open", &GarageDoor::Open);
  type.Field("MoveSpeed", &GarageDoor::MoveSpeed);
  type.Field("State", &GarageDoor::State);
  type.Operation("SetState", &GarageDoor::SetState);
}

// --- OpenableDoor ---
void OpenableDoor::OnCreate() {
  // The authored pose counts as closed, even when _isOpen is authored true.
  _closedAngles = Door->LocalAngles();
  _openValue = _isOpen ? 1 : 0;
}

void OpenableDoor::OnFrame() {
#ifndef NDEBUG
  if (engine::Input::KeyDown("D")) _isOpen = !_isOpen;
#endif
  // Closing is opening mirrored: at 0.25 it advances 0.75, so a door turned back goes on from
  // where it is.
  _openValue = _isOpen ? engine::Advance(_openValue, Clock::GameStep(), OpenTime)
                       : 1 - engine::Advance(1 - _openValue, Clock::GameStep(), CloseTime);
  Vec3 openAngles = _closedAngles;
  (Axis == AxisType::X ? openAngles.x : Axis == AxisType::Y ? openAngles.y : openAngles.z) += OpenAngle;
  float shown = UseOpenCurve ? OpenCurve.Evaluate(_openValue) : _openValue;
  Door->SetLocalAngles(engine::Lerp(_closedAngles, openAngles, shown));
}

void OpenableDoor::Describe(Type<OpenableDoor>& type) {
  type.Field("Door", &OpenableDoor::Door);
  type.Field("OpenTime", &OpenableDoor::OpenTime);
  type.Field("CloseTime", &OpenableDoor::CloseTime);
  type.Field("OpenAngle", &OpenableDoor::OpenAngle);
  type.Field("Axis", &OpenableDoor::Axis);
  type.Field("UseOpenCurve", &OpenableDoor::UseOpenCurve);
  type.Field("OpenCurve", &OpenableDoor::OpenCurve);
  type.Field("_isOpen", &OpenableDoor::_isOpen);
  type.Operation("Open", &OpenableDoor::Open);
  type.Operation("Close", &OpenableDoor::Close);
}

// --- SimpleDoor ---
void SimpleDoor::OnFrame() {
  Quat target = Quat::Euler(TargetRotation);
  Self()->SetLocalRotation(engine::Nlerp(Self()->LocalRotation(), target, TransitionSpeed * Clock::GameStep()));
}

void SimpleDoor::Describe(Type<SimpleDoor>& type) {
  type.Field("TransitionSpeed", &SimpleDoor::TransitionSpeed);
  type.Field("OpenedRotation", &SimpleDoor::OpenedRotation);
  type.Field("ClosedRotation", &SimpleDoor::ClosedRotation);
  type.Field("TargetRotation", &SimpleDoor::TargetRotation);
  type.Operation("Open", &SimpleDoor::Open);
  type.Operation("Close", &SimpleDoor::Close);
}
