/*
 * Gives interface tests a fixed screen, a scene with one canvas and a simulated finger. A test
 * opens its elements as JSON text, finds them again by name, then reads their rectangles or the
 * canvas's drawing. Press, Move and Release each run a frame after the input, so a test can check
 * the effect right after the call.
 */
#pragma once

#include <gtest/gtest.h>

#include <set>

#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Ui.h"
#include "tests/World.h"

// A screen of 1080 x 1920 pixels, where a canvas unit is a pixel, and a finger.
class UiTest : public testing::Test {
 protected:
  void SetUp() override { Screen::SetSize(1080, 1920); }

  // Opens a scene with one canvas that holds these objects.
  void Open(const std::string& elements, const std::string& canvas = "") {
    // The extra canvas text is pasted right behind the type's value, so it must be empty or begin
    // with a comma.
    Scenes::Open(R"({"objects": [{"name": "Canvas", "components": [{"type": "Canvas")" + canvas +
                 R"(}], "objects": [)" + elements + "]}]}");
    Frame::Run();
  }
  // Throws instead of returning null, so a wrong name stops the test with that name in the
  // message.
  static Object* At(std::string_view name) {
    Object* object = Scenes::FindObject(name);
    if (!object) throw std::runtime_error("no " + std::string(name));
    return object;
  }
  template <class T>
  static T& Part(std::string_view name) {
    T* part = At(name)->Get<T>();
    if (!part) throw std::runtime_error("nothing such on " + std::string(name));
    return *part;
  }
  static Rect Pixels(std::string_view name) { return Part<RectTransform>(name).ScreenRect(); }
  static std::vector<Canvas::Drawn> Drawing() { return Part<Canvas>("Canvas").Drawing(); }

  static void Press(Vec2 at, int finger = 0) { Input::Press(finger, at), Frame::Run(); }
  static void Move(Vec2 to, int finger = 0) { Input::MoveTo(finger, to), Frame::Run(); }
  static void Release(int finger = 0) { Input::Release(finger), Frame::Run(); }
  static void Tap(Vec2 at) { Press(at), Release(); }
  static void Tap(std::string_view name) { Tap(Ui::CenterOf(At(name)).Pixel); }
};

// Each of the four numbers may be off by the tolerance on its own.
inline void ExpectNear(const Rect& rect, const Rect& wanted, float within = 0.01f) {
  EXPECT_TRUE(std::abs(rect.x - wanted.x) <= within && std::abs(rect.y - wanted.y) <= within &&
              std::abs(rect.width - wanted.width) <= within && std::abs(rect.height - wanted.height) <= within)
      << "[" << rect.x << ", " << rect.y << "  " << rect.width << " x " << rect.height << "] instead of [" << wanted.x
      << ", " << wanted.y << "  " << wanted.width << " x " << wanted.height << "]";
}
