/*
 * Bases for the per-service reporters of game progress. The public Notify methods fix the order of
 * the steps, and a service's class changes only the protected hooks: which events it supports,
 * what is filled in and how it is sent. CoreProgressionAnalytics fixes the supported set to a
 * level's two ends, while a subclass of DeepGameEventsAnalytics must still name its own. The game
 * events service calls these objects, and they read back from it the last level won to decide
 * whether an end is due.
 */
#pragma once

#include "analytics/families/EconomicsAnalytics.h"
#include "analytics/framework/AnalyticsSettings.h"
#include "analytics/gameevents/GameEventsAnalyticsService.h"

// Words the end of a level for one service. Every event goes the same way: is it supported, BeforeProcessEvent, is it
// due, BeforeFillEventData, its own properties, the balance, the caller's data and parameters, the adapter, AfterSend.
class AbstractGameEventsAnalytics : public ProviderAnalytics, public ICoreProgressionAnalytics {
 public:
  // Without settings every level's end is sent.
  AbstractGameEventsAnalytics(IGameEventsAnalyticsService& service, IAnalytics& analytics,
                              std::optional<EventsSequenceLogicSettings> settings = {});
  void NotifyLevelCompleted(const LevelAnalyticsParams& level, bool completed, const GameEventExtras& extras) override;

 protected:
  // What an event is about.
  struct Subject {
    // Names the event to the hooks and isn't sent itself. An empty field means that the event has
    // no such thing or the caller didn't tell it.
    GameEventsMask EventType;
    std::optional<int> LevelNumber = {}, StageNumber = {};
    std::string ScreenName = {};
  };

  // Bits joined with |. With LevelComplete | LevelFail a level's end passes Supports, while
  // LevelStart shares no bit and is dropped. Asked anew for each event.
  virtual GameEventsMask SupportedEvents() const = 0;
  // True lets the ends of levels already won go out again; the settings still apply.
  virtual bool IgnoreLastNotifiedLevelCompleteValue() const { return false; }  // else only levels above it are sent
  virtual std::string GetLevelCompleteEventName(int level, bool completed) const;
  // An override replaces the whole content, so it must call the base or FillLevel to keep the
  // level, the balance and the caller's data.
  virtual void FillLevelCompletedEventData(EventProperties& properties, const LevelAnalyticsParams& level,
                                           bool completed, const EventProperties& data);
  // Gets the level as well, for overrides that need it; one that doesn't go through SendGameEvent
  // must merge the custom parameters itself.
  virtual void SendLevelCompletedEvent(const std::string& eventName, EventProperties properties,
                                       const AnalyticsEventCustomParameters& customParams,
                                       const LevelAnalyticsParams& level, bool completed);
  virtual bool IsForceSend(GameEventsMask) const { return false; }
  // May run for a level's end that is then held back, so sent events can't be counted here.
  virtual void BeforeProcessEvent(const Subject&) {}
  // Runs once the event is known to be due; its properties don't exist yet.
  virtual void BeforeFillEventData(const Subject&) {}
  // Follows the hand-over to the adapter, which is no proof that the service received the event.
  virtual void AfterSend(GameEventsMask) {}
  virtual CurrenciesBalance GetCachedBalance() const { return EconomicsEvents::GetCurrenciesBalance(); }
  // Returns a copy, so a service may rename or drop keys without touching what the next provider
  // gets.
  virtual EventProperties TransformEventData(GameEventsMask, const EventProperties& data) { return data; }

  bool Supports(GameEventsMask eventType) const { return int(SupportedEvents()) & int(eventType); }
  bool ShouldSendLevelCompleted(int level) const;
  void FillLevel(GameEventsMask eventType, EventProperties& properties, const LevelAnalyticsParams& level,
                 const EventProperties& data);
  // Call it before AddEventData, or a caller's "balance" would take the place of the cached one.
  void AddBalance(EventProperties& properties) const;
  void AddEventData(GameEventsMask eventType, EventProperties& properties, const EventProperties& data);
  // Takes the properties by value and moves them on; hand them over with std::move and don't read
  // them afterwards.
  void SendGameEvent(GameEventsMask eventType, const std::string& eventName, EventProperties properties,
                     const AnalyticsEventCustomParameters& customParams);

  // Not owned: the service must outlive this object.
  IGameEventsAnalyticsService& GameEventsAnalyticsService;
  // Empty means no filter by settings; the last won level is still compared.
  std::optional<EventsSequenceLogicSettings> Settings;
};

// For a service that hears only of levels won and lost.
class CoreProgressionAnalytics : public AbstractGameEventsAnalytics {
 public:
  using AbstractGameEventsAnalytics::AbstractGameEventsAnalytics;

 protected:
  // Level starts and stages don't reach this class at all, as it doesn't implement
  // IDeepGameEventsAnalytics.
  GameEventsMask SupportedEvents() const override { return GameEventsMask::LevelComplete | GameEventsMask::LevelFail; }
};

// For a service that may hear of everything.
class DeepGameEventsAnalytics : public AbstractGameEventsAnalytics, public IDeepGameEventsAnalytics {
 public:
  using AbstractGameEventsAnalytics::AbstractGameEventsAnalytics;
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

 protected:
  // The fillers start from empty properties and end with AddEventData; an override that skips it
  // loses the caller's data.
  virtual void FillGameReadyEventData(EventProperties& properties, const EventProperties& data);
  virtual void FillLevelStartEventData(EventProperties& properties, const LevelAnalyticsParams& level,
                                       const EventProperties& data);
  virtual void FillLevelContinueEventData(EventProperties& properties, const LevelAnalyticsParams& level,
                                          const EventProperties& data);
  virtual void FillLevelLeaveEventData(EventProperties& properties, const LevelAnalyticsParams& level,
                                       const EventProperties& data);
  virtual void FillLevelPrefailEventData(EventProperties& properties, const LevelAnalyticsParams& level,
                                         const EventProperties& data);
  virtual void FillStageStartEventData(EventProperties& properties, const StageAnalyticsParams& stage,
                                       const EventProperties& data);
  virtual void FillStageFinishEventData(EventProperties& properties, const StageAnalyticsParams& stage,
                                        const EventProperties& data);
  virtual void FillStagePrefailEventData(EventProperties& properties, const StageAnalyticsParams& stage,
                                         const EventProperties& data);
  virtual void FillStageContinueEventData(EventProperties& properties, const StageAnalyticsParams& stage,
                                          const EventProperties& data);
  virtual void FillScreenShowEventData(EventProperties& properties, const std::string& screenName,
                                       std::optional<int> levelNumber, const EventProperties& data);
  virtual void FillScreenActionEventData(EventProperties& properties, const std::string& screenName,
                                         const std::string& screenAction, std::optional<int> levelNumber,
                                         const EventProperties& data);
  // Besides a level's end, the only event whose name a service can change here; the others use
  // fixed constants.
  virtual std::string GetLevelStartEventName(int) const { return GameEventsConstants::LevelStartEventName; }
  virtual void SendLevelStartEvent(const std::string& eventName, EventProperties properties,
                                   const AnalyticsEventCustomParameters& customParams,
                                   const LevelAnalyticsParams& level);

 private:
  bool Begin(const Subject& subject);  // false for an event that isn't supported
  // Defined in the .cpp, so it can be used only there.
  template <class Fill, class... Arguments>
  void Process(const Subject& subject, const char* eventName, const GameEventExtras& extras, Fill fill,
               const Arguments&... arguments);
};
