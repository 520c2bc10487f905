/*
 * Builds one service's events from the game's notices and hands them to its adapter. A notice
 * first passes the SupportedEvents mask and the hooks, then a Fill method writes the event's own
 * values and the caller's data, and SendGameEvent adds the custom parameters and sends. The order
 * of writing settles conflicts, because Merge keeps what is already there: own values win over
 * event data, and both win over custom parameters. The end of a level has one more gate, which
 * depends on the settings and on the last level won.
 */
#include "analytics/gameevents/GameEventsAnalytics.h"

#include "sdk/data/DictionaryExtensions.h"
#include "sdk/data/ValueUtility.h"
#include "sdk/kernel/Logger.h"

using Mask = GameEventsMask;
using Names = GameEventsConstants;

namespace {

// For values the caller may not have given; what an event must carry goes through Set instead.
template <class T>
void AddIf(EventProperties& properties, const char* key, const T& known) {
  DictionaryExtensions::AddIfNotEmpty(properties, key, known, true);
}

void AddLevel(EventProperties& properties, const LevelAnalyticsParams& level) {
  properties.Set(Names::LevelNumberParameter, level.LevelNumber);
  properties.Set(Names::LevelIdParameter, level.ResolvedLevelId());
}

void AddStage(EventProperties& properties, const StageAnalyticsParams& stage) {
  // A stage stands in for its level here and brings the level's number and id along.
  AddLevel(properties, stage);
  properties.Set(Names::StageNumberParameter, stage.StageNumber);
  properties.Set(Names::StageCountParameter, stage.StageCount);
  AddIf(properties, Names::StageIdParameter, stage.StageId);
}

// For the finish and the prefail of a stage only; start and continue don't report progress or the
// count of continues, even when the stage carries them.
void AddStageProgress(EventProperties& properties, const StageAnalyticsParams& stage) {
  AddIf(properties, Names::TimeParameter, stage.TimeSeconds);
  AddIf(properties, Names::ProgressParameter, stage.Progress);
  AddIf(properties, Names::ContinueParameter, stage.ContinueCount);
}

// The callback words the message for a key given twice. With time 83 in properties and 90 in more,
// 83 is kept and the text names 90 as rejected. In the second merge of an event, the "system"
// value of the text may also be one from the event data.
void Merge(EventProperties& properties, const EventProperties& more, const char* label, const char* source) {
  AnalyticsEventPropertiesEnricher::Merge(properties, more, [=](auto& key, auto& kept, auto& rejected) {
    return format(
        "[GameEventsAnalytics] {} parameter '{}' conflicts with a system parameter. "
        "Decision: keep system value '{}'. Rejected {} source value '{}'.",
        label, key, kept, source, rejected);
  });
}

// A level's end is one notice but two event types, so a service may support wins without losses.
Mask EndOf(bool completed) { return completed ? Mask::LevelComplete : Mask::LevelFail; }

}  // namespace

// The id is only tested trimmed, not returned so: a blank id with number 7 gives "7", while "
// Freight " keeps its spaces.
std::string LevelAnalyticsParams::ResolvedLevelId() const {
  return ValueUtility::Trim(LevelId).empty() ? std::to_string(LevelNumber) : LevelId;
}

// --- the end of a level, and what all events share ---
AbstractGameEventsAnalytics::AbstractGameEventsAnalytics(IGameEventsAnalyticsService& service, IAnalytics& analytics,
                                                         std::optional<EventsSequenceLogicSettings> settings)
    : ProviderAnalytics(analytics), GameEventsAnalyticsService(service), Settings(std::move(settings)) {
  Tessaro::Logger().LogInfo(format("[Analytics] {}GameEventsAnalytics created", analytics.ServiceName()));
}

void AbstractGameEventsAnalytics::NotifyLevelCompleted(const LevelAnalyticsParams& level, bool completed,
                                                       const GameEventExtras& extras) {
  const Subject subject{EndOf(completed), level.LevelNumber};
  // An unsupported type ends here, before any hook has run.
  if (!Supports(subject.EventType)) return;
  BeforeProcessEvent(subject);
  // Comes after BeforeProcessEvent, so that hook also hears of ends that aren't sent, while
  // BeforeFillEventData and AfterSend don't.
  if (!ShouldSendLevelCompleted(level.LevelNumber)) return;
  BeforeFillEventData(subject);
  EventProperties properties;
  FillLevelCompletedEventData(properties, level, completed, extras.Data);
  SendLevelCompletedEvent(GetLevelCompleteEventName(level.LevelNumber, completed), std::move(properties),
                          extras.CustomParams, level, completed);
  AfterSend(subject.EventType);
}

bool AbstractGameEventsAnalytics::ShouldSendLevelCompleted(int level) const {
  // Both gates must open. If the settings agree and 7 is the last level won, level 7 isn't sent
  // again, won or lost, while level 8 is; losing 8 several times sends several events, since only
  // a win moves the value. The service stores a new win after its providers have run, so the value
  // read here is still the previous one.
  return (!Settings || Settings->IsShouldNotify(level)) &&
         (IgnoreLastNotifiedLevelCompleteValue() ||
          GameEventsAnalyticsService.LastNotifiedLevelCompleteValue() < level);
}

// The number is left unnamed because the default name doesn't depend on it; an override may build
// one name per level.
std::string AbstractGameEventsAnalytics::GetLevelCompleteEventName(int, bool completed) const {
  return completed ? Names::LevelCompleteEventName : Names::LevelFailEventName;
}

void AbstractGameEventsAnalytics::FillLevelCompletedEventData(EventProperties& properties,
                                                              const LevelAnalyticsParams& level, bool completed,
                                                              const EventProperties& data) {
  FillLevel(EndOf(completed), properties, level, data);
}

void AbstractGameEventsAnalytics::SendLevelCompletedEvent(const std::string& eventName, EventProperties properties,
                                                          const AnalyticsEventCustomParameters& customParams,
                                                          const LevelAnalyticsParams&, bool completed) {
  SendGameEvent(EndOf(completed), eventName, std::move(properties), customParams);
}

void AbstractGameEventsAnalytics::FillLevel(Mask eventType, EventProperties& properties,
                                            const LevelAnalyticsParams& level, const EventProperties& data) {
  // The level's own values go in first and the caller's data last, or a caller could displace the
  // level number.
  AddLevel(properties, level);
  // A TimeSeconds given with a level start is left out; a progress isn't.
  if (eventType != Mask::LevelStart) AddIf(properties, Names::TimeParameter, level.TimeSeconds);
  AddIf(properties, Names::ProgressParameter, level.Progress);
  AddBalance(properties);
  AddEventData(eventType, properties, data);
}

void AbstractGameEventsAnalytics::AddBalance(EventProperties& properties) const {
  // An override that has already put a "balance" there keeps it, and the cached one isn't asked
  // for.
  if (!properties.Find("balance")) AttachBalance(properties, GetCachedBalance());
}

void AbstractGameEventsAnalytics::AddEventData(Mask eventType, EventProperties& properties,
                                               const EventProperties& data) {
  // Transformed before the merge, so conflicts are judged on the keys the service really uses.
  Merge(properties, TransformEventData(eventType, data), "Event data", "event data");
}

void AbstractGameEventsAnalytics::SendGameEvent(Mask eventType, const std::string& eventName,
                                                EventProperties properties,
                                                const AnalyticsEventCustomParameters& customParams) {
  // The parameters are resolved for this service by its name. Being merged last, they can add keys
  // but not replace any.
  Merge(properties, customParams.ResolveFor(Analytics.ServiceName()), "Custom", "custom");
  Analytics.SendEvent(eventName, std::move(properties), {}, IsForceSend(eventType));
}

// --- all other events ---
bool DeepGameEventsAnalytics::Begin(const Subject& subject) {
  // No check of the settings or the last won level: those hold back only a level's end. A false
  // return means that no hook has run, and the caller must stop without AfterSend.
  if (!Supports(subject.EventType)) return false;
  BeforeProcessEvent(subject);
  BeforeFillEventData(subject);
  return true;
}

// fill points to a virtual member, so the call reaches a subclass's override. The filler must take
// the properties, then the arguments in the same order, then the data; otherwise this doesn't
// compile. For a stage start the call is FillStageStartEventData(properties, stage, extras.Data).
template <class Fill, class... Arguments>
void DeepGameEventsAnalytics::Process(const Subject& subject, const char* eventName, const GameEventExtras& extras,
                                      Fill fill, const Arguments&... arguments) {
  if (!Begin(subject)) return;
  EventProperties properties;
  (this->*fill)(properties, arguments..., extras.Data);
  SendGameEvent(subject.EventType, eventName, std::move(properties), extras.CustomParams);
  AfterSend(subject.EventType);
}

void DeepGameEventsAnalytics::NotifyLevelStart(const LevelAnalyticsParams& level, const GameEventExtras& extras) {
  // Doesn't use Process, since the name and the sending of a level start can be overridden and
  // need the level.
  if (!Begin({Mask::LevelStart, level.LevelNumber})) return;
  EventProperties properties;
  FillLevelStartEventData(properties, level, extras.Data);
  SendLevelStartEvent(GetLevelStartEventName(level.LevelNumber), std::move(properties), extras.CustomParams, level);
  AfterSend(Mask::LevelStart);
}

void DeepGameEventsAnalytics::SendLevelStartEvent(const std::string& eventName, EventProperties properties,
                                                  const AnalyticsEventCustomParameters& customParams,
                                                  const LevelAnalyticsParams&) {
  SendGameEvent(Mask::LevelStart, eventName, std::move(properties), customParams);
}

void DeepGameEventsAnalytics::NotifyGameReady(const GameEventExtras& extras) {
  // The only subject without a level, stage or screen.
  Process({Mask::GameReady}, Names::GameReadyEventName, extras, &DeepGameEventsAnalytics::FillGameReadyEventData);
}

void DeepGameEventsAnalytics::NotifyLevelContinue(const LevelAnalyticsParams& level, const GameEventExtras& extras) {
  Process({Mask::LevelContinue, level.LevelNumber}, Names::LevelContinueEventName, extras,
          &DeepGameEventsAnalytics::FillLevelContinueEventData, level);
}

void DeepGameEventsAnalytics::NotifyLevelLeave(const LevelAnalyticsParams& level, const GameEventExtras& extras) {
  Process({Mask::LevelLeave, level.LevelNumber}, Names::LevelLeaveEventName, extras,
          &DeepGameEventsAnalytics::FillLevelLeaveEventData, level);
}

void DeepGameEventsAnalytics::NotifyLevelPrefail(const LevelAnalyticsParams& level, const GameEventExtras& extras) {
  Process({Mask::LevelPrefail, level.LevelNumber}, Names::LevelPrefailEventName, extras,
          &DeepGameEventsAnalytics::FillLevelPrefailEventData, level);
}

void DeepGameEventsAnalytics::NotifyStageStart(const StageAnalyticsParams& stage, const GameEventExtras& extras) {
  Process({Mask::StageStart, stage.LevelNumber, stage.StageNumber}, Names::StageStartEventName, extras,
          &DeepGameEventsAnalytics::FillStageStartEventData, stage);
}

void DeepGameEventsAnalytics::NotifyStageFinish(const StageAnalyticsParams& stage, const GameEventExtras& extras) {
  Process({Mask::StageFinish, stage.LevelNumber, stage.StageNumber}, Names::StageFinishEventName, extras,
          &DeepGameEventsAnalytics::FillStageFinishEventData, stage);
}

void DeepGameEventsAnalytics::NotifyStagePrefail(const StageAnalyticsParams& stage, const GameEventExtras& extras) {
  Process({Mask::StagePrefail, stage.LevelNumber, stage.StageNumber}, Names::StagePrefailEventName, extras,
          &DeepGameEventsAnalytics::FillStagePrefailEventData, stage);
}

void DeepGameEventsAnalytics::NotifyStageContinue(const StageAnalyticsParams& stage, const GameEventExtras& extras) {
  Process({Mask::StageContinue, stage.LevelNumber, stage.StageNumber}, Names::StageContinueEventName, extras,
          &DeepGameEventsAnalytics::FillStageContinueEventData, stage);
}

void DeepGameEventsAnalytics::SendScreenShow(const std::string& screenName, std::optional<int> levelNumber,
                                             const GameEventExtras& extras) {
  // The empty braces skip StageNumber; a screen is tied to a level at most.
  Process({Mask::ScreenShow, levelNumber, {}, screenName}, Names::ScreenShowEventName, extras,
          &DeepGameEventsAnalytics::FillScreenShowEventData, screenName, levelNumber);
}

void DeepGameEventsAnalytics::SendScreenAction(const std::string& screenName, const std::string& screenAction,
                                               std::optional<int> levelNumber, const GameEventExtras& extras) {
  // The hooks see the screen but not the action, which reaches only the filler.
  Process({Mask::ScreenAction, levelNumber, {}, screenName}, Names::ScreenActionEventName, extras,
          &DeepGameEventsAnalytics::FillScreenActionEventData, screenName, screenAction, levelNumber);
}

// --- what they say ---
void DeepGameEventsAnalytics::FillGameReadyEventData(EventProperties& properties, const EventProperties& data) {
  // No balance here, unlike the level events.
  AddEventData(Mask::GameReady, properties, data);
}

void DeepGameEventsAnalytics::FillLevelStartEventData(EventProperties& properties, const LevelAnalyticsParams& level,
                                                      const EventProperties& data) {
  FillLevel(Mask::LevelStart, properties, level, data);
}

void DeepGameEventsAnalytics::FillLevelContinueEventData(EventProperties& properties, const LevelAnalyticsParams& level,
                                                         const EventProperties& data) {
  FillLevel(Mask::LevelContinue, properties, level, data);
}

void DeepGameEventsAnalytics::FillLevelLeaveEventData(EventProperties& properties, const LevelAnalyticsParams& level,
                                                      const EventProperties& data) {
  FillLevel(Mask::LevelLeave, properties, level, data);
}

void DeepGameEventsAnalytics::FillLevelPrefailEventData(EventProperties& properties, const LevelAnalyticsParams& level,
                                                        const EventProperties& data) {
  FillLevel(Mask::LevelPrefail, properties, level, data);
}

void DeepGameEventsAnalytics::FillStageStartEventData(EventProperties& properties, const StageAnalyticsParams& stage,
                                                      const EventProperties& data) {
  AddStage(properties, stage);
  // A stage's start does carry the time, unlike a level's start.
  AddIf(properties, Names::TimeParameter, stage.TimeSeconds);
  AddBalance(properties);
  AddEventData(Mask::StageStart, properties, data);
}

void DeepGameEventsAnalytics::FillStageFinishEventData(EventProperties& properties, const StageAnalyticsParams& stage,
                                                       const EventProperties& data) {
  AddStage(properties, stage);
  AddIf(properties, Names::ResultParameter, stage.Result);
  AddStageProgress(properties, stage);
  AddBalance(properties);
  AddEventData(Mask::StageFinish, properties, data);
}

void DeepGameEventsAnalytics::FillStagePrefailEventData(EventProperties& properties, const StageAnalyticsParams& stage,
                                                        const EventProperties& data) {
  AddStage(properties, stage);
  // The same values as a finish, but without the result.
  AddStageProgress(properties, stage);
  AddBalance(properties);
  AddEventData(Mask::StagePrefail, properties, data);
}

void DeepGameEventsAnalytics::FillStageContinueEventData(EventProperties& properties, const StageAnalyticsParams& stage,
                                                         const EventProperties& data) {
  AddStage(properties, stage);
  AddBalance(properties);
  AddEventData(Mask::StageContinue, properties, data);
}

void DeepGameEventsAnalytics::FillScreenShowEventData(EventProperties& properties, const std::string& screenName,
                                                      std::optional<int> levelNumber, const EventProperties& data) {
  AddIf(properties, Names::ScreenParameter, screenName);
  AddIf(properties, Names::LevelNumberParameter, levelNumber);
  AddEventData(Mask::ScreenShow, properties, data);
}

void DeepGameEventsAnalytics::FillScreenActionEventData(EventProperties& properties, const std::string& screenName,
                                                        const std::string& screenAction, std::optional<int> levelNumber,
                                                        const EventProperties& data) {
  // Like the other screen event it gets no balance; a caller who wants one must put it into the
  // data or the custom parameters.
  AddIf(properties, Names::ScreenParameter, screenName);
  AddIf(properties, Names::ActionParameter, screenAction);
  AddIf(properties, Names::LevelNumberParameter, levelNumber);
  AddEventData(Mask::ScreenAction, properties, data);
}
