/*
 * Adapts the shared game progress events to the service: it passes on the level the player is in,
 * warns of screen events that lack a level, and adds start-up and performance values to what is
 * sent. The methods are hooks overridden from DeepGameEventsAnalytics.
 */
#include "analytics/velotrace/VeloGameEventsAnalytics.h"

#include "analytics/performance/PerformanceAnalyticsService.h"
#include "analytics/velotrace/VelotraceService.h"

// The service goes to the base class and is also kept by reference under its own type, for
// SetGameLevelNumber. It has to outlive this object.
VeloGameEventsAnalytics::VeloGameEventsAnalytics(IGameEventsAnalyticsService& family, VelotraceService& service)
    : DeepGameEventsAnalytics(family, service), _service(service) {}

void VeloGameEventsAnalytics::BeforeProcessEvent(const Subject& subject) {
  // A subject without a level changes nothing, so the level set last stays in force. The stage may
  // be empty and is passed on as it is.
  if (subject.LevelNumber) _service.SetGameLevelNumber(*subject.LevelNumber, subject.StageNumber);
}

void VeloGameEventsAnalytics::BeforeFillEventData(const Subject& subject) {
  const std::string_view screen = subject.ScreenName;
  // For example "win" without a level is warned of, while "menu" without one passes quietly. It is
  // a warning only: nothing is stopped or changed here.
  if (subject.LevelNumber || (screen != "game" && screen != "win" && screen != "lose")) return;
  Tessaro::Logger().LogWarning(
      format("{}: Please pass level argument for {} screen!",
             subject.EventType == GameEventsMask::ScreenShow ? "SendScreenShow" : "SendScreenAction", screen));
}

void VeloGameEventsAnalytics::FillGameReadyEventData(EventProperties& properties, const EventProperties& data) {
  properties.Set(GameEventsConstants::TimeSinceStartupParameter, float(Clock::Live()));
  properties.Set("fps_drop_threshold", PerformanceAnalyticsSettings::Instance().FPSDropThreshold);
  DeepGameEventsAnalytics::FillGameReadyEventData(properties, data);
}

EventProperties VeloGameEventsAnalytics::TransformEventData(GameEventsMask eventType, const EventProperties& data) {
  EventProperties extended = data;
  // The data is const, so the values go into a copy. If no performance service is bound, or the
  // event is GameReady, the copy goes out unchanged.
  auto* performance = Tessaro::ServiceLocator().Resolve<IPerformanceAnalyticsService>();
  if (performance && eventType != GameEventsMask::GameReady) performance->AddPerformanceDataToEventProperties(extended);
  return extended;
}
