/*
 * Keeps one size, density and safe area for the whole program and raises Changed when a setter
 * brings a different value. Setters store the density and area as given; the getters put in
 * defaults.
 */
#include "engine/device/Screen.h"

namespace engine {

Event<> Screen::Changed;

namespace {

struct State {
  Int2 Size{1080, 1920};
  float Dpi = 0;
  Rect SafeArea;
} state;

template <class T>
void Change(T& member, const T& value) {
  if (member == value) return;
  member = value;
  Screen::Changed.Raise();
}

}  // namespace

int Screen::Width() { return state.Size.x; }
int Screen::Height() { return state.Size.y; }
float Screen::Dpi() { return state.Dpi > 0 ? state.Dpi : 160; }

Rect Screen::SafeArea() {
  return state.SafeArea.width > 0 && state.SafeArea.height > 0 ? state.SafeArea
                                                               : Rect{0, 0, float(Width()), float(Height())};
}

void Screen::SetSize(int width, int height) {
  // A size with a zero or negative side is ignored, and the old one stays.
  if (width > 0 && height > 0) Change(state.Size, {width, height});
}
void Screen::SetDpi(float dpi) { Change(state.Dpi, dpi); }
void Screen::SetSafeArea(Rect area) { Change(state.SafeArea, area); }

}  // namespace engine
