/*
 * Receives the game's notices, keeps track of the open level and stage, and passes each notice on
 * to the providers. The tracked state serves only to log warnings about an odd order of calls; it
 * never holds a notice back. A level's end goes to providers of ICoreProgressionAnalytics, the
 * rest to those of IDeepGameEventsAnalytics. The number of the last level won is kept in the
 * preferences, and providers read it to decide whether an end is due. OnAnyEventSent is raised
 * last, whether or not a provider sent anything.
 */
#include "analytics/gameevents/GameEventsAnalyticsService.h"

#include "analytics/framework/AnalyticsFamily.h"
#include "analytics/framework/AnalyticsSettings.h"
#include "analytics/performance/PerformanceAnalyticsService.h"
#include "engine/data/Preferences.h"
#include "sdk/kernel/Logger.h"

namespace {

constexpr const char* LastWonKey = "CurrentNotifiedLevelCompleteKey";

void Warn(std::string_view text) { Tessaro::Logger().LogWarning(format("[GameEvents] {}", text)); }

}  // namespace

int GameEventsAnalyticsService::LastNotifiedLevelCompleteValue() const {
  // 0 before the first win, so level 1 passes the providers' test 0 < 1.
  return engine::Preferences::GetInt(LastWonKey, 0);
}

bool GameEventsAnalyticsService::IsLegacyEventSystemEnabled() const {
  return AnalyticsSettings::Instance().UseLegacyEventSystem;
}

// --- what is open ---
void GameEventsAnalyticsService::OpenLevel(std::optional<int> levelNumber) {
  // With a number the level opens, without one it closes. Either way the stage closes and its
  // count is forgotten, so the next count isn't compared with an old one.
  _isLevelStarted = levelNumber.has_value();
  _cachedLevelNumber = levelNumber;
  _isStageStarted = false;
  _cachedStageCount.reset();
}

void GameEventsAnalyticsService::OpenStage(const StageAnalyticsParams& stage, const char* eventName) {
  if (!_isLevelStarted) Warn(format("{} without prior level start.", eventName));
  // Must come before the cached values are overwritten below, or the stage would be compared with
  // itself.
  ValidateStageCount(stage);
  _isStageStarted = true;
  _cachedLevelNumber = stage.LevelNumber;
  _cachedStageCount = stage.StageCount;
}

void GameEventsAnalyticsService::ValidateStageClose(const StageAnalyticsParams& stage) const {
  if (!_isStageStarted) Warn("stage close/prefail without prior stage start.");
  ValidateStageCount(stage);
}

void GameEventsAnalyticsService::ValidateStageCount(const StageAnalyticsParams& stage) const {
  // Level 7 with 3 stages and then 2 gives the warning; 3 and then 4 doesn't, nor does a change to
  // level 8. An empty count compares as less than any number, so it is never dereferenced.
  if (_cachedLevelNumber == stage.LevelNumber && _cachedStageCount > stage.StageCount)
    Warn(format("stage_count decreased within level: previous={}, current={}.", *_cachedStageCount, stage.StageCount));
}

// --- notices ---
template <class Notice, class... Arguments>
void GameEventsAnalyticsService::Tell(Notice notice, const Arguments&... arguments) {
  NotifyProviders<IDeepGameEventsAnalytics>(notice, arguments...);
  OnAnyEventSent.Raise();
}

void GameEventsAnalyticsService::NotifyLevelCompleted(const LevelAnalyticsParams& level, bool completed,
                                                      const GameEventExtras& extras) {
  // Providers go first: they compare the level with the stored value, and a win of level 8 stored
  // beforehand would fail 8 < 8 and not be sent.
  NotifyProviders<ICoreProgressionAnalytics>(&ICoreProgressionNotices::NotifyLevelCompleted, level, completed, extras);
  // A loss leaves the value alone, and an equal one isn't written again.
  if (completed && LastNotifiedLevelCompleteValue() != level.LevelNumber)
    engine::Preferences::SetInt(LastWonKey, level.LevelNumber);
  OpenLevel({});
  OnAnyEventSent.Raise();
}

void GameEventsAnalyticsService::NotifyGameReady(const GameEventExtras& extras) {
  // Not through Tell, because the performance observation starts between the providers and the
  // event.
  NotifyProviders<IDeepGameEventsAnalytics>(&IDeepGameEventsNotices::NotifyGameReady, extras);
  if (auto* performance = Tessaro::ServiceLocator().Resolve<IPerformanceAnalyticsService>())
    performance->StartObservation();
  OnAnyEventSent.Raise();
}

void GameEventsAnalyticsService::NotifyLevelStart(const LevelAnalyticsParams& level, const GameEventExtras& extras) {
  OpenLevel(level.LevelNumber);
  Tell(&IDeepGameEventsNotices::NotifyLevelStart, level, extras);
}

void GameEventsAnalyticsService::NotifyLevelContinue(const LevelAnalyticsParams& level, const GameEventExtras& extras) {
  OpenLevel(level.LevelNumber);
  Tell(&IDeepGameEventsNotices::NotifyLevelContinue, level, extras);
}

void GameEventsAnalyticsService::NotifyLevelLeave(const LevelAnalyticsParams& level, const GameEventExtras& extras) {
  OpenLevel({});
  Tell(&IDeepGameEventsNotices::NotifyLevelLeave, level, extras);
}

void GameEventsAnalyticsService::NotifyLevelPrefail(const LevelAnalyticsParams& level, const GameEventExtras& extras) {
  // The state stays as it is: after a prefail the level may be continued or lost.
  Tell(&IDeepGameEventsNotices::NotifyLevelPrefail, level, extras);
}

void GameEventsAnalyticsService::NotifyStageStart(const StageAnalyticsParams& stage, const GameEventExtras& extras) {
  // Checked before OpenStage sets the flag, otherwise every start would warn.
  if (_isStageStarted) Warn("game_stage_start while previous stage is still open.");
  OpenStage(stage, GameEventsConstants::StageStartEventName);
  Tell(&IDeepGameEventsNotices::NotifyStageStart, stage, extras);
}

void GameEventsAnalyticsService::NotifyStageFinish(const StageAnalyticsParams& stage, const GameEventExtras& extras) {
  // Checked while the flag still stands. The count stays cached for the level's next stage.
  ValidateStageClose(stage);
  _isStageStarted = false;
  Tell(&IDeepGameEventsNotices::NotifyStageFinish, stage, extras);
}

void GameEventsAnalyticsService::NotifyStagePrefail(const StageAnalyticsParams& stage, const GameEventExtras& extras) {
  ValidateStageClose(stage);
  Tell(&IDeepGameEventsNotices::NotifyStagePrefail, stage, extras);
}

void GameEventsAnalyticsService::NotifyStageContinue(const StageAnalyticsParams& stage, const GameEventExtras& extras) {
  // A stage still open is normal here, as a prefail doesn't close it, so there is no warning for
  // that.
  OpenStage(stage, GameEventsConstants::StageContinueEventName);
  Tell(&IDeepGameEventsNotices::NotifyStageContinue, stage, extras);
}

void GameEventsAnalyticsService::SendScreenShow(const std::string& screenName, std::optional<int> levelNumber,
                                                const GameEventExtras& extras) {
  Tell(&IDeepGameEventsNotices::SendScreenShow, screenName, levelNumber, extras);
}

void GameEventsAnalyticsService::SendScreenAction(const std::string& screenName, const std::string& screenAction,
                                                  std::optional<int> levelNumber, const GameEventExtras& extras) {
  Tell(&IDeepGameEventsNotices::SendScreenAction, screenName, screenAction, levelNumber, extras);
}
