#pragma once

#include <map>

#include "progression/daily/DailyMissionRuntime.h"

// Remembers how the daily missions stood when the last level began that it saw begin.
class DailyMissionsLevelTracker : public Component {
 public:
  struct MissionSnapshot {
    bool IsComplete = false, IsTaken = false;
  };
  using Missions = std::vector<Ref<DailyMissionRuntime>>;

  void CaptureStartSnapshot();
  Missions GetCompletedDuringLevel() const;  // and not claimed yet
  // At most so many: those first, then the other unclaimed ones from the furthest down, then the rest.
  Missions GetMissionsForPreview(int count) const;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  std::map<std::string, MissionSnapshot> _start;  // by the missions' keys
};
