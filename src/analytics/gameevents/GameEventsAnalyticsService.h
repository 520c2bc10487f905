/*
 * Splits notices about the progress of play into two interfaces, one for levels won or lost and
 * one for the rest, and declares the service that takes in both. The game calls the service, which
 * checks the notice against the level and stage it holds open and tells the listeners entered for
 * that interface. Stage checks lean on what earlier start notices left behind, so the order of
 * calls matters to the warnings.
 */
#pragma once

#include "analytics/gameevents/GameEventsParams.h"

// The family of events on the progress of play. The game reaches it through CommonEvents.

class ICoreProgressionNotices {
 public:
  virtual ~ICoreProgressionNotices() = default;
  // A win and a loss both come through here, told apart by completed, so a listener has to look at
  // the flag before it counts a level as won.
  virtual void NotifyLevelCompleted(const LevelAnalyticsParams& level, bool completed,
                                    const GameEventExtras& extras) = 0;
};

class IDeepGameEventsNotices {
 public:
  virtual ~IDeepGameEventsNotices() = default;
  virtual void NotifyGameReady(const GameEventExtras& extras) = 0;
  virtual void NotifyLevelStart(const LevelAnalyticsParams& level, const GameEventExtras& extras) = 0;
  virtual void NotifyLevelContinue(const LevelAnalyticsParams& level, const GameEventExtras& extras) = 0;
  virtual void NotifyLevelLeave(const LevelAnalyticsParams& level, const GameEventExtras& extras) = 0;
  virtual void NotifyLevelPrefail(const LevelAnalyticsParams& level, const GameEventExtras& extras) = 0;
  virtual void NotifyStageStart(const StageAnalyticsParams& stage, const GameEventExtras& extras) = 0;
  virtual void NotifyStageFinish(const StageAnalyticsParams& stage, const GameEventExtras& extras) = 0;
  virtual void NotifyStagePrefail(const StageAnalyticsParams& stage, const GameEventExtras& extras) = 0;
  virtual void NotifyStageContinue(const StageAnalyticsParams& stage, const GameEventExtras& extras) = 0;
  // The level is optional because a screen can be shown outside any level; an empty value is not
  // the same as level 0.
  virtual void SendScreenShow(const std::string& screenName, std::optional<int> levelNumber,
                              const GameEventExtras& extras) = 0;
  virtual void SendScreenAction(const std::string& screenName, const std::string& screenAction,
                                std::optional<int> levelNumber, const GameEventExtras& extras) = 0;
};

// What a service enters to hear of levels won and lost, and to hear of all the rest.
class ICoreProgressionAnalytics : public ICoreProgressionNotices {};
// These two types add no methods. They keep listeners apart from the service, which shares the
// notices but is neither of these types and so can't be entered as its own listener.
class IDeepGameEventsAnalytics : public IDeepGameEventsNotices {};

class IGameEventsAnalyticsService : public ICoreProgressionNotices, public IDeepGameEventsNotices {
 public:
  // It carries no arguments, so a listener learns that something was sent but not what.
  Event<> OnAnyEventSent;
  virtual int LastNotifiedLevelCompleteValue() const = 0;  // the level that was last won; stored
  virtual bool IsLegacyEventSystemEnabled() const = 0;
};

// Knows which level and stage are open, and warns of stages that come out of order. Those are sent all the same.
class GameEventsAnalyticsService : public IGameEventsAnalyticsService {
 public:
  int LastNotifiedLevelCompleteValue() const override;
  bool IsLegacyEventSystemEnabled() const override;
  void NotifyLevelCompleted(const LevelAnalyticsParams& level, bool completed, const GameEventExtras& extras) override;
  void NotifyGameReady(const GameEventExtras& extras) override;
  void NotifyLevelStart(const LevelAnalyticsParams& level, const GameEventExtras& extras) override;
  void NotifyLevelContinue(const LevelAnalyticsParams& level, const GameEventExtras& extras) override;
  void NotifyLevelLeave(const LevelAnalyticsParams& level, const GameEventExtras& extras) override;
  void NotifyLevelPrefail(const LevelAnalyticsParams& level, const GameEventExtras& extras) override;
  void NotifyStageStart(const StageAnalyticsParams& stage, const GameEventExtras& extras) override;
  void NotifyStageFinish(const StageAnalyticsParams& stage, const GameEventExtras& extras) override;
  void NotifyStagePrefail(const StageAnalyticsParams& stage, const GameEventExtras& extras) override;
  void NotifyStageContinue(const StageAnalyticsParams& stage, const GameEventExtras& extras) override;
  void SendScreenShow(const std::string& screenName, std::optional<int> levelNumber,
                      const GameEventExtras& extras) override;
  void SendScreenAction(const std::string& screenName, const std::string& screenAction, std::optional<int> levelNumber,
                        const GameEventExtras& extras) override;

 private:
  // Only declared here, so it can be used just where its body is visible. Being private, it needs
  // to serve no other callers.
  template <class Notice, class... Arguments>
  void Tell(Notice notice, const Arguments&... arguments);
  void OpenLevel(std::optional<int> levelNumber);  // none closes it
  void OpenStage(const StageAnalyticsParams& stage, const char* eventName);
  // Both checks are const and return nothing: they can compare a stage with the cached state, but
  // can neither change it nor hold the event back.
  void ValidateStageClose(const StageAnalyticsParams& stage) const;
  void ValidateStageCount(const StageAnalyticsParams& stage) const;

  // At first nothing is open: both flags are false and both optionals are empty, so test an
  // optional before taking its value.
  bool _isLevelStarted = false, _isStageStarted = false;
  std::optional<int> _cachedLevelNumber, _cachedStageCount;
};
