/*
 * Picks fingers of this frame and works out what they do together. Position - Move is a finger's
 * earlier place, so no gesture needs memory between frames. Pinch and Twist measure against the
 * present centre and the one before, which takes a shared move out of the result.
 */
#include "engine/input/Gestures.h"

#include <cmath>

#include "engine/device/Screen.h"
#include "engine/scene/Object.h"

namespace engine {

std::span<const Finger> FingerFilter::Fingers() const {
  _found.clear();
  for (const Finger& finger : Input::Fingers()) {
    if (finger.WentUp && !WithLifted) continue;
    bool own = Own && finger.Element && finger.Element->IsBelow(Own.Get());
    // Without Own, a finger over a canvas element is left out here unless IgnoreOverUi is off.
    if (finger.OverUi && IgnoreOverUi && !own) continue;
    _found.push_back(finger);
  }
  if (Exactly && int(_found.size()) != Exactly) _found.clear();
  return _found;
}

namespace {

Vec2 CenterBefore(std::span<const Finger> fingers) { return Gestures::Center(fingers) - Gestures::Move(fingers); }

}  // namespace

bool Gestures::HasMoved(const Finger& finger) {
  // The limit is 10 pixels at 160 dpi and 20 at 320, so about the same length on each display.
  return Distance(finger.Position, finger.Start) >= 10 * Screen::Dpi() / 160;
}

Vec2 Gestures::Center(std::span<const Finger> fingers) {
  if (fingers.empty()) return Input::Pointer();
  Vec2 sum;
  for (const Finger& finger : fingers) sum += finger.Position;
  return sum / float(fingers.size());
}

Vec2 Gestures::Move(std::span<const Finger> fingers) {
  Vec2 sum;
  for (const Finger& finger : fingers) sum += finger.Move;
  return fingers.empty() ? sum : sum / float(fingers.size());
}

float Gestures::Pinch(std::span<const Finger> fingers) {
  // One notch forward gives about 0.91, one back gives 1.1, and none gives 1.
  if (fingers.empty()) return std::pow(1.1f, -Input::Wheel());
  Vec2 center = Center(fingers), before = CenterBefore(fingers);
  float spread = 0, earlier = 0;
  for (const Finger& finger : fingers) {
    spread += Distance(finger.Position, center);
    earlier += Distance(finger.Position - finger.Move, before);
  }
  // Two fingers going from 100 to 200 pixels apart give 100 / 200 = 0.5. A single finger is its
  // own centre, so both sums are 0 and the result is 1.
  return spread > 0 && earlier > 0 ? earlier / spread : 1;
}

float Gestures::Twist(std::span<const Finger> fingers) {
  if (fingers.size() < 2) return 0;
  Vec2 center = Center(fingers), before = CenterBefore(fingers);
  float sum = 0;
  for (const Finger& finger : fingers) {
    Vec2 now = finger.Position - center, then = finger.Position - finger.Move - before;
    sum += DeltaAngle(std::atan2(then.y, then.x) * RadToDeg, std::atan2(now.y, now.x) * RadToDeg);
  }
  return sum / float(fingers.size());
}

}  // namespace engine
