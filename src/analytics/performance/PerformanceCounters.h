#pragma once

#include <map>

#include "analytics/performance/PerformanceAnalyticsSettings.h"

// Takes samples in a routine while its remote value says so.
class PerformanceServiceBase {
 public:
  virtual ~PerformanceServiceBase();
  virtual void Initialize(PerformanceAnalyticsRemotes& remotes);  // from now on it follows them

 protected:
  virtual void PerformanceAnalyticsSettings_OnUpdated(const PerformanceAnalyticsRemotes& remotes) = 0;
  virtual Routine Count() = 0;
  void SetCounting(bool on);

 private:
  PerformanceAnalyticsRemotes* _remotes = nullptr;
  std::optional<RoutineHandle> _routine;
};

struct FPSData {
  int FramesDelta = 0;
  std::map<int, int> FpsBucketsCounter;  // seconds, by the bound that their rate lay below
  int FpsDropsCounter = 0;
  bool operator==(const FPSData&) const = default;
};

// Counts the frames of each real second.
class FpsCounterAnalyticsService : public PerformanceServiceBase {
 public:
  void Initialize(PerformanceAnalyticsRemotes& remotes) override;
  FPSData GetFpsDataFromLastRequest() const;  // since the last reset
  void ResetFpsData();

 protected:
  void PerformanceAnalyticsSettings_OnUpdated(const PerformanceAnalyticsRemotes& remotes) override;
  Routine Count() override;

 private:
  void FillFpsBucketsData(int fps);

  int _fpsDropThreshold = 30, _lastFPS = 0, _fpsDropCounter = 0;
  int64_t _totalFrameCountOnLastRequest = 0;
  std::map<int, int> _fpsByBuckets;  // empty while it is off
};

// Samples the program's memory.
class RamAnalyticsService : public PerformanceServiceBase {
 public:
  int64_t RamUsage = 0;                    // MB, the last sample
  std::map<int64_t, int> RamUsageBuckets;  // samples, by whole hundreds of MB

 protected:
  void PerformanceAnalyticsSettings_OnUpdated(const PerformanceAnalyticsRemotes& remotes) override;
  Routine Count() override;

 private:
  float _currentRamCheckInterval = 1;
};
