#pragma once

#include <gtest/gtest.h>

#include "engine/input/Input.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/TapGuard.h"
#include "tests/World.h"

inline bool Shows(std::string_view path) {
  const Object* element = Scenes::FindObject(path);
  return element && element->Active();
}

// Quick taps on every button that shows, for so many real seconds.
inline void TapOnEverything(float seconds) {
  for (const double end = Clock::Real() + seconds; Clock::Real() < end;) {
    int finger = 1;
    for (const Button* button : Scenes::FindAll<Button>()) Input::Press(++finger, Ui::CenterOf(button->Self()).Pixel);
    Frame::Run();
    while (finger > 1) Input::Release(finger--);
    Frame::Run();
  }
}

// As a finger would: what is covered can't be tapped, and he looks at a window before he answers it.
inline void TapOn(std::string_view path) {
  do Frame::Run();
  while (Shows(path) && TapGuard::HoldsFor(Scenes::FindObject(path)) > 0);
  ASSERT_TRUE(Shows(path)) << path;
  const Ui::Reach reach = Ui::CenterOf(Scenes::FindObject(path));
  ASSERT_TRUE(reach.Tappable) << path << ": " << reach.Why;
  Input::Press(1, reach.Pixel);
  Frame::Run();
  Input::Release(1);
  Frame::Run(3);
}
