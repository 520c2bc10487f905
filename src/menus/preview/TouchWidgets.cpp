/*
 * Turns touches into tap counts and model rotation. TapDetector and TouchObjectRotator2 are driven
 * by pointer events on their element, with a routine or OnFrame to carry on after them.
 * TouchObjectRotator instead reads the fingers from Input each frame and uses its pointer events
 * just to know where a finger went down.
 */
#include "menus/preview/TouchWidgets.h"

#include "engine/device/Screen.h"
#include "engine/input/Input.h"

using engine::PointerEvent;
using engine::Screen;

// --- taps ------------------------------------------------------------------------------------------------------------

void TapDetector::OnPointerDown(const PointerEvent&) {
  _fireTimer = TapTimeout;
  // The first tap starts the routine and later ones just refill its timer. With a timeout of 0.3,
  // taps at 0 and 0.2 seconds are reported as 2 at about 0.5.
  if (++_tapCount == 1) _collector = StartRoutine(CollectIE());
}

Routine TapDetector::CollectIE() {
  while (_fireTimer > 0) {
    _fireTimer -= Clock::RealStep();
    co_await NextFrame();
  }
  // The count is back at 0 before the listeners run, so the next tap starts a new series.
  TapEvent.Raise(std::exchange(_tapCount, 0));
}

void TapDetector::OnDisable() {
  StopRoutine(_collector);
  // A count left above 0 would keep the next tap from starting a routine, and no taps would be
  // reported again.
  _tapCount = 0;
}

void TapDetector::Describe(Type<TapDetector>& type) {
  type.Field("TapTimeout", &TapDetector::TapTimeout);
  type.Field("TapEvent", &TapDetector::TapEvent);
}

// --- turning, with a spin --------------------------------------------------------------------------------------------

void TouchObjectRotator2::OnPointerDown(const PointerEvent&) {
  ResetInertia();
  IsUserRotating = true;
}

void TouchObjectRotator2::OnDrag(const PointerEvent& event) {
  // A drag to the right gives a negative angle; half the screen's width at 270 degrees makes 135.
  const float angle = -event.Move.x / float(Screen::Width()) * AnglePerScreenWidth, step = Clock::GameStep();
  Turn(angle);
  // The latest drag sets the spin. When game time stands still there is no step to divide by, so
  // the spin is 0.
  _inertiaVelocity = step > 0 ? angle / step : 0;
}

void TouchObjectRotator2::OnFrame() {
  constexpr float Still = 0.01f;
  if (IsUserRotating || std::abs(_inertiaVelocity) <= Still) return;
  const float step = Clock::GameStep();
  Turn(_inertiaVelocity * step);
  // A step of 0.02 seconds at a fade of 5 leaves 90% of the spin. The clamp makes a step of 0.2
  // seconds or longer end it rather than reverse it.
  _inertiaVelocity *= 1 - engine::Clamp(step * InertiaFadeSpeed, 0.f, 1.f);
}

void TouchObjectRotator2::OnDisable() {
  ResetInertia();
  IsUserRotating = false;  // it won't hear the finger go
}

void TouchObjectRotator2::Turn(float degrees) {
  if (Target) Target->SetRotation(Quat::AngleAxis(degrees, Vec3::Up) * Target->Rotation());
}

void TouchObjectRotator2::Describe(Type<TouchObjectRotator2>& type) {
  using Me = TouchObjectRotator2;
  type.Field("Target", &Me::Target);
  type.Field("AnglePerScreenWidth", &Me::AnglePerScreenWidth);
  type.Field("InertiaFadeSpeed", &Me::InertiaFadeSpeed);
  type.Operation("ResetInertia", &Me::ResetInertia);
}

// --- turning and tilting ---------------------------------------------------------------------------------------------

void TouchObjectRotator::ReadRotation() {
  _currentRotation = Target->Angles();
  // An angle of 350 becomes -10. Otherwise the clamp in OnFrame would throw a slight tilt to 80.
  if (_currentRotation.x > 180) _currentRotation.x -= 360;
}

void TouchObjectRotator::OnFrame() {
  constexpr float MostPitch = 80;
  const auto fingers = engine::Input::Fingers();
  IsUserRotating = !fingers.empty() && (_pointerOnUI || !CheckPointerOnUI);
  // Reading the angles while no finger turns the model lets the next drag start from wherever
  // other code has left it.
  if (!IsUserRotating) return ReadRotation();
  const Vec2 move = fingers.front().Move;
  if (move.x * move.x + move.y * move.y < 1e-10f) return;
  const float perPixel = AnglePerScreenWidth / float(Screen::Width());
  // The yaw wraps instead of stopping: 10 less 30 gives 340.
  if (Y) _currentRotation.y = engine::Repeat(_currentRotation.y - move.x * perPixel, 360);
  if (X) _currentRotation.x = engine::Clamp(_currentRotation.x + move.y * perPixel, -MostPitch, MostPitch);
  Target->SetAngles({_currentRotation.x, _currentRotation.y, 0});
}

void TouchObjectRotator::Describe(Type<TouchObjectRotator>& type) {
  using Me = TouchObjectRotator;
  type.Field("Target", &Me::Target);
  type.Field("X", &Me::X);
  type.Field("Y", &Me::Y);
  type.Field("AnglePerScreenWidth", &Me::AnglePerScreenWidth);
  type.Field("CheckPointerOnUI", &Me::CheckPointerOnUI);
}
