#include <cstdio>

#include "app/Profile.h"
#include "bench/Bench.h"
#include "core/startup/AppLoader.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"
#include "teammatch/manager/MatchDeaths.h"
#include "teammatch/manager/PVPConfig.h"
#include "teammatch/manager/PVPFlagCaptureZone.h"

using namespace engine;

// How many times faster than real time a match of such teams runs; prints what each step of its frame takes. Nobody can
// take the flag, so that it goes on.
static double MatchOf(int teamSize) {
  constexpr int Frames = 500;
  PVPConfigStorage::Load();
  PVPConfigStorage::Config()->TeamSize = teamSize;
  PVPConfigStorage::Config()->ThrowGrenades = true;
  Vask::AppBootSystem::AppBootstrap::SetEntryScene("PVP_Scene", true);
  Scenes::Load(0);
  auto isRunning = [] {
    const LevelManager* level = LevelManager::Current.Get();
    return level && level->State() == LevelManager::States::Run;
  };
  for (int i = 0; i < 1000 && !isRunning(); ++i) Frame::Run();
  if (!isRunning()) return 0;
  Scenes::FindFirst<PVPFlagCaptureZone>()->SetEnabled(false);
  Frame::Run(1000);  // they have met

  const auto& match = dynamic_cast<const PVPmanager&>(*LevelManager::Current);
  double best = 1e9;
  Profile ofBest;
  for (int run = 0; run < 10; ++run) {
    Profile profile;
    const double time = TimeOf([&] {
      for (int i = 0; i < Frames; ++i) Frame::Run(), profile.AddFrame();
    });
    if (time < best) best = time, ofBest = profile;
  }
  std::printf("%zu fighters, %zu deaths\n%s\n", match.Fighters()->size(), match.Deaths->KillLog().size(),
              ofBest.Report().c_str());
  return match.Deaths->KillLog().empty() ? 0 : Frames * 0.02 / best;
}

double MatchOfEight() { return MatchOf(4); }
double MatchOfTwenty() { return MatchOf(10); }
