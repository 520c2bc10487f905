/*
 * Tells which daily missions were completed since the level began, by holding the manager's live
 * missions against a snapshot taken at StartLevel.
 */
#include "progression/daily/DailyMissionsLevelTracker.h"

#include <algorithm>

#include "core/events/GameEvents.h"
#include "progression/daily/DailyMissionsManager.h"

using Me = DailyMissionsLevelTracker;

static Me::Missions LiveMissions() {
  Me::Missions missions;
  if (Ref manager = DailyMissionsManager::OfPlayer())
    for (const auto& mission : manager->GetMissions()) missions.push_back(mission.get());
  return missions;
}

void Me::OnEnable() { GameEvents::StartLevel.Add(this, &Me::CaptureStartSnapshot); }
void Me::OnDisable() { GameEvents::StartLevel.Remove(this, &Me::CaptureStartSnapshot); }

void Me::CaptureStartSnapshot() {
  // Missions of an earlier set must not linger here.
  _start.clear();
  for (Ref mission : LiveMissions()) _start[mission->Key()] = {mission->IsComplete(), mission->IsTaken()};
}

Me::Missions Me::GetCompletedDuringLevel() const {
  Missions missions = LiveMissions();
  std::erase_if(missions, [this](Ref<DailyMissionRuntime> mission) {
    auto before = _start.find(mission->Key());
    // A mission that was drawn after the level began has no snapshot and is left out, even when it
    // is complete.
    return before == _start.end() || before->second.IsComplete || !mission->IsComplete() || mission->IsTaken();
  });
  return missions;
}

Me::Missions Me::GetMissionsForPreview(int count) const {
  const Missions completed = GetCompletedDuringLevel();
  auto rank = [&](Ref<DailyMissionRuntime> mission) {
    // Ratios end at 1, so 2 puts these on top, while -1 puts claimed ones below an untouched
    // mission's 0. Equal ranks keep the manager's order.
    if (std::ranges::count(completed, mission)) return 2.f;
    return mission->IsTaken() ? -1.f : mission->Ratio();
  };
  Missions missions = LiveMissions();
  std::ranges::stable_sort(missions, std::greater(), rank);
  // Asked for 5 of 3 missions, this keeps 3 rather than adding empty ones; a negative count gives
  // none.
  missions.resize(size_t(std::clamp(count, 0, int(missions.size()))));
  return missions;
}
