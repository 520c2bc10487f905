#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Log.h"
#include "engine/data/SceneEvent.h"
#include "engine/scene/Component.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"

// What tests share. Every test runs in a process of its own: nothing needs a reset.
using namespace engine;

// Starts the engine without a window, with its clocks moving 0.02 s a frame, seed 1 and an empty player folder.
void StartWorld();

// Fills that folder with links to all of content/, for tests that change some of it: copies could fill the disk.
void LinkContent(const std::filesystem::path& folder);

// Runs frames until that much game time has passed.
void RunFor(float seconds);

// Runs frames until it holds, or until that much game time has passed. Whether it came.
template <class Condition>
bool Comes(Condition holds, float seconds = 20) {
  for (double end = Clock::Game() + seconds; !holds() && Clock::Game() < end;) Frame::Run();
  return holds();
}

// The seconds that this took. A test fails when it doesn't come.
template <class Condition>
float Wait(Condition holds) {
  double start = Clock::Game();
  EXPECT_TRUE(Comes(holds)) << "it never came";
  return float(Clock::Game() - start);
}

// Collects the log while it lives.
class LogCatcher {
 public:
  LogCatcher();
  ~LogCatcher();
  bool Has(std::string_view part) const;
  int Count(std::string_view part) const;
  std::vector<LogMessage> Messages;

 private:
  int _hook;
};
