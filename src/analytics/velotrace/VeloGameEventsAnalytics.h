#pragma once

#include "analytics/gameevents/GameEventsAnalytics.h"

class VelotraceService;

// Velotrace hears of all progress, with the frame rate and the memory since the last such event.
class VeloGameEventsAnalytics : public DeepGameEventsAnalytics {
 public:
  VeloGameEventsAnalytics(IGameEventsAnalyticsService& family, VelotraceService& service);

 protected:
  GameEventsMask SupportedEvents() const override { return GameEventsMask::All; }
  bool IgnoreLastNotifiedLevelCompleteValue() const override { return true; }
  void BeforeProcessEvent(const Subject& subject) override;
  void BeforeFillEventData(const Subject& subject) override;
  void FillGameReadyEventData(EventProperties& properties, const EventProperties& data) override;
  EventProperties TransformEventData(GameEventsMask eventType, const EventProperties& data) override;

 private:
  VelotraceService& _service;
};
