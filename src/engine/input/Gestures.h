#pragma once

#include <span>
#include <vector>

#include "engine/input/Input.h"

namespace engine {

// Chooses the fingers that something reacts to.
class FingerFilter {
 public:
  bool IgnoreOverUi = true;  // leaves out those that began on a canvas element,
  Ref<Object> Own;           // unless that is this one or stands below it
  int Exactly = 0;           // none count unless there are this many; 0: any number
  bool WithLifted = true;    // those lifted in this frame count

  std::span<const Finger> Fingers() const;  // valid until the next call

 private:
  mutable std::vector<Finger> _found;
};

// What some fingers do together in this frame.
class Gestures {
 public:
  static bool HasMoved(const Finger& finger);           // from where it went down, by more than a resting thumb does
  static Vec2 Center(std::span<const Finger> fingers);  // the pointer's place when there are none
  static Vec2 Move(std::span<const Finger> fingers);    // of their centre
  // Earlier spread / present spread: below 1 while they part. 1 when unchanged, or for fewer than two fingers. Without
  // any finger the wheel pinches, a tenth a notch.
  static float Pinch(std::span<const Finger> fingers);
  static float Twist(std::span<const Finger> fingers);  // degrees about their centre, positive to the left
};

}  // namespace engine
