#pragma once

#include "analytics/framework/IAnalytics.h"
#include "analytics/performance/PerformanceCounters.h"

// Lets events tell how the frame rate and the memory have been since the last one that told it.
class IPerformanceAnalyticsService {
 public:
  virtual ~IPerformanceAnalyticsService() = default;
  virtual void StartObservation() = 0;  // until then nothing is added
  virtual void AddPerformanceDataToEventProperties(EventProperties& eventProperties) = 0;
};

class PerformanceAnalyticsService : public IPerformanceAnalyticsService {
 public:
  PerformanceAnalyticsService() { Tessaro::ServiceLocator().Bind(&_ramService); }
  void StartObservation() override;
  void AddPerformanceDataToEventProperties(EventProperties& eventProperties) override;

 private:
  FpsCounterAnalyticsService _fpsService;
  RamAnalyticsService _ramService;
  PerformanceAnalyticsRemotes* _remotes = nullptr;
};
