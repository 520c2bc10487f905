#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace engine {

class RectTransform;
class Selectable;

enum class PointerKind { Down, Up, Click, Enter, Exit, Over, BeginDrag, Drag, EndDrag };

// What concerns all canvases: results at once, touches, and what scripts and tests need to find their way.
class Ui {
 public:
  // Layout is done once a frame, before drawing. These do it now: of one element and all below it, or of all canvases.
  static void ForceRebuildImmediate(RectTransform* area);
  static void ForceUpdateCanvases();

  // --- touches ---
  static Object* At(Vec2 pixel);                  // the foremost element that stops a touch there; null when none does
  static std::vector<Object*> AllAt(Vec2 pixel);  // all that would, from front to back
  // The control under the finger that went down last; null when it went down elsewhere. Known before OnFrame.
  static Selectable* LastPressed();
  // Does to an object what a finger would, without looking at what covers it. It goes to the nearest object, upwards,
  // that takes it; gives that one, or null. The finger's number tells it from real ones, which count from 0.
  static Object* Send(Object* target, PointerKind kind, int finger = 0);
  // Fingers that have been lying on this element, and that no other control holds, count as put down on it now.
  static void PressAnew(Object* element);

  // --- for scripts and tests ---
  struct Reach {
    Vec2 Pixel;             // where to tap
    bool Tappable = false;  // a finger there reaches it, and it answers
    std::string Why;        // not: "covered by /Menu/Locker", "off the screen", "inactive", "not interactable"
  };
  static Reach CenterOf(const Object* element);

  // No finger that is down now clicks anything: the program goes to the background, or a button that one may lie on is
  // about to sell something else.
  static void CancelClicks();

  static void UpdatePointers();  // for the frame loop
};

}  // namespace engine
