/*
 * Offers two ways to report the end of a level, both with the names from one struct of constants.
 * The alias puts those names into the milestone template, while the class below it reports under
 * one name for success and one for failure.
 */
#pragma once

#include "analytics/gameevents/LevelMilestoneAnalytics.h"

// A name declared here hides one of the same name in the base; others, such as LevelFailEventName,
// are inherited.
struct AppsFlyerGameEventConstants : GameEventsConstants {
  static constexpr const char* LevelCompleteEventName = "af_level_achieved";
  static constexpr const char* LevelParameter = "af_level";
};

using AppsFlyerGameEventsAnalytics = LevelMilestoneAnalytics<AppsFlyerGameEventConstants>;

// Tells of every level's end, also of one that is played again, with its number as "af_level".
class AppsFlyerNewGameEventsAnalytics : public CoreProgressionAnalytics {
 public:
  using CoreProgressionAnalytics::CoreProgressionAnalytics;

 protected:
  using Names = AppsFlyerGameEventConstants;

  bool IgnoreLastNotifiedLevelCompleteValue() const override { return true; }
  // The level number is left unused: completing level 3 or level 30 gives "af_level_achieved" both
  // times, and only the parameter tells them apart.
  std::string GetLevelCompleteEventName(int, bool completed) const override {
    return completed ? Names::LevelCompleteEventName : Names::LevelFailEventName;
  }
  void SendLevelCompletedEvent(const std::string& eventName, EventProperties properties,
                               const AnalyticsEventCustomParameters& customParams, const LevelAnalyticsParams& level,
                               bool completed) override {
    // This must come before the properties are moved into the base call. They were taken by value,
    // so the caller's own set isn't changed.
    properties.Set(Names::LevelParameter, level.LevelNumber);
    CoreProgressionAnalytics::SendLevelCompletedEvent(eventName, std::move(properties), customParams, level, completed);
  }
};
