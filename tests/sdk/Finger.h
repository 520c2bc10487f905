#pragma once

#include <gtest/gtest.h>

#include "engine/input/Input.h"
#include "engine/ui/Ui.h"
#include "tests/World.h"

inline bool Shows(std::string_view path) {
  const Object* element = Scenes::FindObject(path);
  return element && element->Active();
}

// As a finger would: what is covered can't be tapped.
inline void TapOn(std::string_view path) {
  Frame::Run();
  ASSERT_TRUE(Shows(path)) << path;
  const Ui::Reach reach = Ui::CenterOf(Scenes::FindObject(path));
  ASSERT_TRUE(reach.Tappable) << path << ": " << reach.Why;
  Input::Press(1, reach.Pixel);
  Frame::Run();
  Input::Release(1);
  Frame::Run(3);
}
