#pragma once

#include "analytics/gameevents/GameEventsAnalytics.h"

// For a service that counts by an event's name: "af_level_achieved5", when a level that the settings choose is won
// for the first time. TConstants has the name's beginning.
template <class TConstants>
class LevelMilestoneAnalytics : public CoreProgressionAnalytics {
 public:
  using CoreProgressionAnalytics::CoreProgressionAnalytics;

 protected:
  GameEventsMask SupportedEvents() const override { return GameEventsMask::LevelComplete; }
  std::string GetLevelCompleteEventName(int level, bool) const override {
    return TConstants::LevelCompleteEventName + std::to_string(level);
  }
};
