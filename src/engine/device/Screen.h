#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"

namespace engine {

// The picture's size and what is known of the display. Pixels, from the lower left corner.
class Screen {
 public:
  static int Width();
  static int Height();
  static Int2 Size() { return {Width(), Height()}; }
  static float Dpi();      // 160 when unknown
  static Rect SafeArea();  // what no notch or system bar covers
  static Event<> Changed;

  // For the window, scripts and tests.
  static void SetSize(int width, int height);
  static void SetDpi(float dpi);
  static void SetSafeArea(Rect area);  // an empty one is the whole screen
};

}  // namespace engine
