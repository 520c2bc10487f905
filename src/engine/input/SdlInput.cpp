#include "engine/input/SdlInput.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <vector>

#include "engine/device/Screen.h"
#include "engine/input/Input.h"

namespace engine {

namespace {

constexpr int64_t Mouse = -1;

// SDL isn't told when the button is let go while the window is away, and then keeps the next press to itself.
bool pressedAway = false;

// The system's finger numbers are long and arbitrary; ours are the lowest free ones. -1 for a mouse that only hovers.
int Number(int64_t device, bool down, bool up) {
  static std::vector<int64_t> numbers;  // who has each
  constexpr int64_t Free = -2;
  auto at = std::find(numbers.begin(), numbers.end(), device);
  if (at == numbers.end()) {
    if (!down) return -1;
    at = std::find(numbers.begin(), numbers.end(), Free);
    if (at == numbers.end()) at = numbers.insert(at, Free);
    *at = device;
  }
  if (up) *at = Free;
  return int(at - numbers.begin());
}

// The picture is as high as its window, and stands in its middle.
Vec2 WindowSize(uint32_t window) {
  int width = 0, height = 0;
  if (SDL_Window* found = SDL_GetWindowFromID(window)) SDL_GetWindowSize(found, &width, &height);
  if (width <= 0 || height <= 0) return {float(Screen::Width()), float(Screen::Height())};
  return {float(width), float(height)};
}

Vec2 FromWindow(Vec2 size, Vec2 point) {
  const float scale = float(Screen::Height()) / size.y;
  return {(point.x - size.x / 2) * scale + float(Screen::Width()) / 2, (size.y - point.y) * scale};
}

Vec2 FromWindow(uint32_t window, int x, int y) { return FromWindow(WindowSize(window), {float(x), float(y)}); }

Vec2 FromTouch(const SDL_TouchFingerEvent& touch) {
  const Vec2 size = WindowSize(touch.windowID);
  return FromWindow(size, {touch.x * size.x, touch.y * size.y});
}

void PressMouse(uint32_t window, int x, int y) {
  pressedAway = false;
  Input::Press(Number(Mouse, true, false), FromWindow(window, x, y));
}

}  // namespace

void TakeHeldMouse() {
  int x = 0, y = 0;
  SDL_Window* window = pressedAway ? SDL_GetMouseFocus() : nullptr;
  if (!window || !(SDL_GetGlobalMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK)) return;
  SDL_GetMouseState(&x, &y);
  PressMouse(SDL_GetWindowID(window), x, y);
}

void TakeSdlEvent(const SDL_Event& event) {
  switch (event.type) {
    case SDL_WINDOWEVENT:
      if (event.window.event == SDL_WINDOWEVENT_RESTORED)
        pressedAway = SDL_GetMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK;
      break;

    case SDL_FINGERDOWN: Input::Press(Number(event.tfinger.fingerId, true, false), FromTouch(event.tfinger)); break;
    case SDL_FINGERMOTION: Input::MoveTo(Number(event.tfinger.fingerId, false, false), FromTouch(event.tfinger)); break;
    case SDL_FINGERUP: Input::Release(Number(event.tfinger.fingerId, false, true)); break;

    // A touch also comes as a mouse that isn't there.
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) break;
      if (event.type == SDL_MOUSEBUTTONDOWN || pressedAway)
        PressMouse(event.button.windowID, event.button.x, event.button.y);
      if (event.type == SDL_MOUSEBUTTONUP) Input::Release(Number(Mouse, false, true));
      break;
    case SDL_MOUSEMOTION:
      if (event.motion.which != SDL_TOUCH_MOUSEID)
        Input::MoveTo(Number(Mouse, false, false), FromWindow(event.motion.windowID, event.motion.x, event.motion.y));
      break;
    case SDL_MOUSEWHEEL: Input::TurnWheel(event.wheel.preciseY); break;

    case SDL_KEYDOWN:
    case SDL_KEYUP: {
      if (event.key.repeat) break;
      const char* name = event.key.keysym.sym == SDLK_AC_BACK ? "Escape" : SDL_GetKeyName(event.key.keysym.sym);
      if (*name) Input::PressKey(name, event.type == SDL_KEYDOWN);
      break;
    }
    case SDL_TEXTINPUT: Input::Type(event.text.text); break;
  }
}

}  // namespace engine
