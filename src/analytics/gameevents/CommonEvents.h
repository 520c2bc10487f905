/*
 * Declares the static calls through which game code reports progress, without holding a reference
 * to any service. An event takes its subject as a LevelAnalyticsParams or StageAnalyticsParams,
 * and further values as Custom, which can be aimed at chosen services by a mask. Order matters for
 * levels and stages: the service behind these calls remembers what is open and logs a warning for
 * a stage without a start.
 */
#pragma once

#include "analytics/gameevents/GameEventsParams.h"

// How the game tells all analytics services of its progress. Nothing happens before the SDK has bound the families.
//
//   CommonEvents::NotifyLevelCompleted(LevelAnalyticsParams(7, "Freight").WithTime(83), true);
class CommonEvents {
 public:
  using Custom = AnalyticsEventCustomParameters;

  static void NotifyGameReady(const Custom& customParams = {});
  static void NotifyLevelStart(const LevelAnalyticsParams& level, const Custom& customParams = {});
  static void NotifyLevelContinue(const LevelAnalyticsParams& level, const Custom& customParams = {});
  // Closes the level, won or lost; a later stage needs a new level start or continue to pass
  // without a warning.
  static void NotifyLevelCompleted(const LevelAnalyticsParams& level, bool isWin, const Custom& customParams = {});
  static void NotifyLevelLeave(const LevelAnalyticsParams& level, const Custom& customParams = {});
  // Leaves the level open, so that a continue or the end can follow.
  static void NotifyLevelPrefail(const LevelAnalyticsParams& level, const Custom& customParams = {});
  static void NotifyStageStart(const StageAnalyticsParams& stage, const Custom& customParams = {});
  static void NotifyStageFinish(const StageAnalyticsParams& stage, const Custom& customParams = {});
  static void NotifyStagePrefail(const StageAnalyticsParams& stage, const Custom& customParams = {});
  static void NotifyStageContinue(const StageAnalyticsParams& stage, const Custom& customParams = {});
  static void SendScreenShow(const std::string& screenName, std::optional<int> levelNumber = {},
                             const Custom& customParams = {});
  static void SendScreenAction(const std::string& screenName, const std::string& screenAction,
                               std::optional<int> levelNumber = {}, const Custom& customParams = {});

  static void NotifyTutorialStepCompleted(const std::string& step, const Custom& customParams = {});
  static void NotifyTutorialStepSkipped(const std::string& step, const Custom& customParams = {});
  static void NotifyRateUs(const std::string& placement, int rateResult, const Custom& customParams = {});

  // The older forms: the data go to every service.
  static void NotifyLevelStart(int level, const std::string& levelId, const EventProperties& data = {});
  // NotifyLevelCompleted(7, "Freight", true) equals the call in the example above, only without
  // the time.
  static void NotifyLevelCompleted(int level, const std::string& levelId, bool isWin, const EventProperties& data = {});
};
