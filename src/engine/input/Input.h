#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Ref.h"

namespace engine {

class Object;

// One finger on the screen; on a desktop the mouse is one.
struct Finger {
  int Id = 0;
  Vec2 Position;  // pixels from the lower left corner
  Vec2 Move;      // since the last frame
  Vec2 Start;
  double StartTime = 0;   // Clock::Real
  bool WentDown = false;  // in this frame
  bool WentUp = false;    // in this frame; it is still listed
  bool OverUi = false;    // it began on a canvas element that takes touches
  Ref<Object> Element;    // that element
};

// What a finger did on canvases or colliders; see the pointer hooks of Component.
struct PointerEvent {
  int Pointer = 0;
  Vec2 Position, Move, Start;      // pixels
  class Object* Target = nullptr;  // the element or collider that was hit
  Vec3 Point;                      // on a collider: where, in the world
};

// Fingers and keys of this frame. Gestures.h reads gestures from some of the fingers.
class Input {
 public:
  // In the order in which they went down; those lifted in this frame included. A finger that went down and up between
  // two frames is listed once, with both marks.
  static std::span<const Finger> Fingers();
  static const Finger* Find(int id);
  static Vec2 Pointer();                      // where the last touch is or was; on a desktop, where the mouse is
  static float Pinch();                       // earlier spread / present spread; the wheel pinches too
  static float Wheel();                       // notches in this frame, positive away from the hand
  static bool KeyDown(std::string_view key);  // went down in this frame; "H", "Left", "Escape"
  static bool KeyHeld(std::string_view key);
  static const std::string& Text();  // typed in this frame

  // What scripts and tests do in place of a hand. Taken at the next frame's start.
  static void Press(int finger, Vec2 position);
  static void MoveTo(int finger, Vec2 position);  // also moves the pointer when that finger isn't down
  static void Release(int finger);
  static void PressKey(std::string_view key, bool down);
  static void TurnWheel(float notches);
  static void Type(std::string_view text);
  static void ReleaseAll();  // fingers and keys, as when the program goes to the background

  // For the frame loop and the canvases.
  static void BeginFrame();
  static void MarkOverUi(int finger, Object* element = nullptr);

  // For panels above the whole game, right after BeginFrame: what they claim, canvases and game don't see.
  static void Claim(int finger);  // until it is lifted
  static void ClaimKeys();        // for this frame, typed text and the wheel too
  static std::span<const Finger> Claimed();
};

}  // namespace engine
