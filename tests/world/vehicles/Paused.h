#pragma once

#include <gtest/gtest.h>

#include "core/time/GameTime.h"
#include "tests/World.h"

// Stops time for a few frames, in which the object must not move.
inline void ExpectStillInAPause(const Object* object) {
  if (!Scenes::FindFirst<GameTime>()) Object::Create("Time")->Add<GameTime>();
  GameTimePauseRequest pause;
  GameTime::AddPauseRequest(&pause);
  Frame::Run();  // in which it is taken up
  const Pose before = object->World();
  for (int frame = 0; frame < 10; ++frame) Frame::Run();
  GameTime::RemovePauseRequest(&pause);
  EXPECT_LT(Distance(object->Position(), before.Position), 0.0001f) << object->Path();
  EXPECT_LT(Distance(object->Up(), before.Rotation.Up()), 0.0001f) << object->Path();
  EXPECT_LT(Distance(object->Forward(), before.Rotation.Forward()), 0.0001f) << object->Path();
}
