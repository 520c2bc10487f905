#pragma once

#include <gtest/gtest.h>

#include "analytics/framework/AnalyticsModule.h"
#include "sdk/kernel/Tessaro.h"
#include "standins/Standins.h"
#include "tests/World.h"

// The whole SDK over its stand-ins, as the game's first scene starts it.
inline void Script(const std::string& call, std::string_view json) { Standins::SetAnswer(call, ReadJson(json)); }

inline void BeginSdk() {
  Scenes::Open(R"({ "objects": [ { "name": "SDK", "components": [ { "type": "TessaroBootstrap" } ] } ] })");
  Frame::Run();
}

// Runs frames until it holds, and gives the real seconds that took; fails after two minutes of them.
template <class Condition>
double RunUntil(Condition holds) {
  const double start = Clock::Real();
  while (!holds() && Clock::Real() < start + 120) Frame::Run();
  EXPECT_TRUE(holds());
  return Clock::Real() - start;
}

inline double StartSdk() {
  BeginSdk();
  return RunUntil(Tessaro::IsInitialized);
}

inline void RunReal(float seconds) {  // also while the game's time stands
  RunUntil([end = Clock::Real() + seconds - 1e-6] { return Clock::Real() >= end; });
}

// The test listens in the place of the analytics module.
template <class T>
void Listen(T& listener) {
  Scenes::Open("{}");  // the modules enter themselves with the first scene
  Tessaro::ServiceLocator().RemoveInstaller<AnalyticsModuleInstaller>();
  Tessaro::ServiceLocator().Bind<T>(&listener);
}

template <class T>
T& Service() {
  return *Tessaro::ServiceLocator().Resolve<T>();
}
