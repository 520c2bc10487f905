/*
 * Passes the game's progress calls on to whichever analytics family is bound in the service
 * locator. Each call looks its family up anew and does nothing when the lookup gives null, so an
 * event raised too early is dropped, not queued. Game, level, stage and screen events go to
 * IGameEventsAnalyticsService; tutorial steps and rate-us answers go to families of their own. The
 * two older forms only repack their arguments and call the newer ones.
 */
#include "analytics/gameevents/CommonEvents.h"

#include "analytics/families/PlayerAnswersAnalytics.h"
#include "analytics/gameevents/GameEventsAnalyticsService.h"

// The tutorial and rate-us calls name their own type. The pointer isn't kept, so a family bound
// later is found by the next call.
template <class T = IGameEventsAnalyticsService>
static T* Family() {
  return Tessaro::ServiceLocator().Resolve<T>();
}

void CommonEvents::NotifyGameReady(const Custom& customParams) {
  // The braces build a GameEventExtras: its event data stay empty and the caller's parameters go
  // in as CustomParams, which each service later resolves for itself.
  if (auto* family = Family()) family->NotifyGameReady({{}, customParams});
}

void CommonEvents::NotifyLevelStart(const LevelAnalyticsParams& level, const Custom& customParams) {
  if (auto* family = Family()) family->NotifyLevelStart(level, {{}, customParams});
}

void CommonEvents::NotifyLevelContinue(const LevelAnalyticsParams& level, const Custom& customParams) {
  if (auto* family = Family()) family->NotifyLevelContinue(level, {{}, customParams});
}

void CommonEvents::NotifyLevelCompleted(const LevelAnalyticsParams& level, bool isWin, const Custom& customParams) {
  // isWin decides further on between the complete and the fail event.
  if (auto* family = Family()) family->NotifyLevelCompleted(level, isWin, {{}, customParams});
}

void CommonEvents::NotifyLevelLeave(const LevelAnalyticsParams& level, const Custom& customParams) {
  if (auto* family = Family()) family->NotifyLevelLeave(level, {{}, customParams});
}

void CommonEvents::NotifyLevelPrefail(const LevelAnalyticsParams& level, const Custom& customParams) {
  if (auto* family = Family()) family->NotifyLevelPrefail(level, {{}, customParams});
}

void CommonEvents::NotifyStageStart(const StageAnalyticsParams& stage, const Custom& customParams) {
  if (auto* family = Family()) family->NotifyStageStart(stage, {{}, customParams});
}

void CommonEvents::NotifyStageFinish(const StageAnalyticsParams& stage, const Custom& customParams) {
  if (auto* family = Family()) family->NotifyStageFinish(stage, {{}, customParams});
}

void CommonEvents::NotifyStagePrefail(const StageAnalyticsParams& stage, const Custom& customParams) {
  if (auto* family = Family()) family->NotifyStagePrefail(stage, {{}, customParams});
}

void CommonEvents::NotifyStageContinue(const StageAnalyticsParams& stage, const Custom& customParams) {
  if (auto* family = Family()) family->NotifyStageContinue(stage, {{}, customParams});
}

void CommonEvents::SendScreenShow(const std::string& screenName, std::optional<int> levelNumber,
                                  const Custom& customParams) {
  if (auto* family = Family()) family->SendScreenShow(screenName, levelNumber, {{}, customParams});
}

void CommonEvents::SendScreenAction(const std::string& screenName, const std::string& screenAction,
                                    std::optional<int> levelNumber, const Custom& customParams) {
  if (auto* family = Family()) family->SendScreenAction(screenName, screenAction, levelNumber, {{}, customParams});
}

void CommonEvents::NotifyTutorialStepCompleted(const std::string& step, const Custom& customParams) {
  // This family takes the custom parameters as they are, without the extras around them.
  if (auto* family = Family<ITutorialAnalyticsService>()) family->NotifyTutorialStepCompleted(step, customParams);
}

void CommonEvents::NotifyTutorialStepSkipped(const std::string& step, const Custom& customParams) {
  if (auto* family = Family<ITutorialAnalyticsService>()) family->NotifyTutorialStepSkipped(step, customParams);
}

void CommonEvents::NotifyRateUs(const std::string& placement, int rateResult, const Custom& customParams) {
  if (auto* family = Family<IRateUsAnalyticsService>()) family->NotifyRateUs(placement, rateResult, customParams);
}

void CommonEvents::NotifyLevelStart(int level, const std::string& levelId, const EventProperties& data) {
  // With a LevelAnalyticsParams in front this picks the newer overload, not itself. The data
  // travel as custom parameters under the mask All, so they are merged last and lose to the
  // level's own values.
  NotifyLevelStart(LevelAnalyticsParams(level, levelId), Custom().Add(data, AnalyticsServicesMask::All));
}

void CommonEvents::NotifyLevelCompleted(int level, const std::string& levelId, bool isWin,
                                        const EventProperties& data) {
  NotifyLevelCompleted(LevelAnalyticsParams(level, levelId), isWin, Custom().Add(data, AnalyticsServicesMask::All));
}
