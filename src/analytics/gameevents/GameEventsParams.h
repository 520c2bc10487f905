/*
 * Holds the data that travels with a notice about play: flags for the kinds of events,
 * descriptions of a level and of a stage, the caller's extras, and the names used in reports. A
 * caller gives the constructor what is required, chains With calls for the rest and passes the
 * result to the service. What was not given stays an empty optional or a blank string.
 */
#pragma once

#include "analytics/framework/AnalyticsParameters.h"

// Flags: the kinds of events on the progress of play.
enum class GameEventsMask {
  None = 0,
  // Each kind has a bit of its own, so kinds can be joined in one value. The next new kind would
  // take 8192.
  GameReady = 1,
  LevelStart = 2,
  LevelContinue = 4,
  LevelComplete = 8,
  LevelFail = 16,
  LevelLeave = 32,
  LevelPrefail = 64,
  StageStart = 128,
  StageFinish = 256,
  StagePrefail = 512,
  StageContinue = 1024,
  ScreenShow = 2048,
  ScreenAction = 4096,
  // The sum of the thirteen flags, 1 + 2 + ... + 4096. It has to grow by hand with each new flag,
  // because listeners may choose their events by taking flags away from it.
  All = 8191
};
// A scoped enum has no bit operators of its own, hence the casts: LevelComplete | LevelFail is 8 |
// 16 = 24. For & and ~ the callers still cast to int themselves.
constexpr GameEventsMask operator|(GameEventsMask a, GameEventsMask b) { return GameEventsMask(int(a) | int(b)); }

struct LevelAnalyticsParams {
  int LevelNumber;
  std::string LevelId;
  // Empty means not told, which differs from a time or progress of 0.
  std::optional<int> TimeSeconds, Progress;

  // Explicit, so that a bare number is not silently taken for a level.
  explicit LevelAnalyticsParams(int levelNumber, std::string levelId = "")
      : LevelNumber(levelNumber), LevelId(std::move(levelId)) {}
  // Sets the field, then returns the same object and not a copy, so that calls can be chained.
  LevelAnalyticsParams& WithTime(int seconds) { return TimeSeconds = seconds, *this; }
  LevelAnalyticsParams& WithProgress(int progress) { return Progress = progress, *this; }
  std::string ResolvedLevelId() const;  // the number, where the id is blank
};

// A part of a level.
struct StageAnalyticsParams : LevelAnalyticsParams {
  int StageNumber, StageCount;
  std::string StageId, Result;
  std::optional<int> ContinueCount;

  StageAnalyticsParams(int levelNumber, std::string levelId, int stageNumber, int stageCount)
      : LevelAnalyticsParams(levelNumber, std::move(levelId)), StageNumber(stageNumber), StageCount(stageCount) {}
  StageAnalyticsParams& WithStageId(std::string id) { return StageId = std::move(id), *this; }
  // WithTime and WithProgress are repeated here because the base versions return
  // LevelAnalyticsParams&, after which WithStageId or WithResult could no longer be chained.
  StageAnalyticsParams& WithTime(int seconds) { return TimeSeconds = seconds, *this; }
  StageAnalyticsParams& WithProgress(int progress) { return Progress = progress, *this; }
  StageAnalyticsParams& WithContinue(int count) { return ContinueCount = count, *this; }
  StageAnalyticsParams& WithResult(std::string result) { return Result = std::move(result), *this; }
};

// What the caller adds to a notice: data for every service, and parameters for some.
struct GameEventExtras {
  EventProperties Data;
  AnalyticsEventCustomParameters CustomParams;
};

// The names of the events and of their properties.
struct GameEventsConstants {
  static constexpr const char* GameReadyEventName = "game_ready";
  static constexpr const char* LevelStartEventName = "game_start_level";
  static constexpr const char* LevelContinueEventName = "game_continue_level";
  static constexpr const char* LevelCompleteEventName = "game_complete_level";
  static constexpr const char* LevelFailEventName = "game_fail_level";
  static constexpr const char* LevelLeaveEventName = "game_leave_level";
  static constexpr const char* LevelPrefailEventName = "game_prefail_level";
  static constexpr const char* StageStartEventName = "game_stage_start";
  static constexpr const char* StageFinishEventName = "game_stage_finish";
  // The word order differs from game_stage_start, so names can't be put together by a pattern.
  static constexpr const char* StagePrefailEventName = "game_prefail_stage";
  static constexpr const char* StageContinueEventName = "game_continue_stage";
  static constexpr const char* ScreenShowEventName = "screen_show";
  static constexpr const char* ScreenActionEventName = "screen_action";

  static constexpr const char* TimeSinceStartupParameter = "time_since_startup";
  static constexpr const char* LevelParameter = "level";
  static constexpr const char* LevelNumberParameter = "level_number";
  static constexpr const char* LevelIdParameter = "level_id";
  static constexpr const char* StageNumberParameter = "stage_number";
  static constexpr const char* StageIdParameter = "stage_id";
  static constexpr const char* StageCountParameter = "stage_count";
  static constexpr const char* ResultParameter = "result";
  static constexpr const char* TimeParameter = "time";
  static constexpr const char* ProgressParameter = "progress";
  static constexpr const char* ContinueParameter = "continue";
  static constexpr const char* ScreenParameter = "screen";
  static constexpr const char* ActionParameter = "action";
};
