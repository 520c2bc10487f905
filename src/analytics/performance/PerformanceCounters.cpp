/*
 * Runs two samplers, one for frames and one for memory, each switched by its own remote flag.
 * Initialize subscribes to the flags and applies their present values; later updates take the same
 * way, readying the settings before the routine starts. The counts gather in maps until a reader
 * resets them.
 */
#include "analytics/performance/PerformanceCounters.h"

#include "engine/base/Pictures.h"
#include "sdk/kernel/RoutineRunner.h"
#include "sdk/platform/AppUtility.h"

PerformanceServiceBase::~PerformanceServiceBase() {
  // The routine and the subscription both use this object, so neither may outlast it.
  if (_routine) engine::Routines::Stop(*_routine);
  if (_remotes) _remotes->Updated.Remove(this, &PerformanceServiceBase::PerformanceAnalyticsSettings_OnUpdated);
}

void PerformanceServiceBase::Initialize(PerformanceAnalyticsRemotes& remotes) {
  // A second call must not subscribe twice.
  if (_remotes) return;
  _remotes = &remotes;
  remotes.Updated.Add(this, &PerformanceServiceBase::PerformanceAnalyticsSettings_OnUpdated);
  // The event tells only of later changes, so the present values are applied by hand.
  PerformanceAnalyticsSettings_OnUpdated(remotes);
}

void PerformanceServiceBase::SetCounting(bool on) {
  auto* runner = Tessaro::ServiceLocator().Resolve<IRoutineRunner>();
  // A held handle means that counting is on, so a repeated update starts no second routine.
  // Stopping empties the handle in the same step.
  if (!runner || on == _routine.has_value()) return;
  if (on) _routine = runner->Run(Count());
  else runner->Stop(*std::exchange(_routine, std::nullopt));
}

// --- frames ---
void FpsCounterAnalyticsService::Initialize(PerformanceAnalyticsRemotes& remotes) {
  PerformanceServiceBase::Initialize(remotes);
  // Moves the starting point from 0 to the present picture, so that earlier frames are not
  // counted.
  ResetFpsData();
}

void FpsCounterAnalyticsService::PerformanceAnalyticsSettings_OnUpdated(const PerformanceAnalyticsRemotes& remotes) {
  if (remotes.FPSAnalyticsOn) {
    const PerformanceAnalyticsSettings& settings = PerformanceAnalyticsSettings::Instance();
    _fpsDropThreshold = settings.FPSDropThreshold;
    for (int bound : settings.FPSBuckets) _fpsByBuckets.try_emplace(bound, 0);  // what was counted stays
  } else {
    _fpsByBuckets.clear();
  }
  SetCounting(remotes.FPSAnalyticsOn);
}

Routine FpsCounterAnalyticsService::Count() {
  for (;;) {
    const int64_t before = engine::Pictures::Number();
    co_await RealSeconds(1);
    const int fps = int(engine::Pictures::Number() - before);
    // Counts the crossing, not each slow second: with a threshold of 30, the rates 60, 25, 20, 35,
    // 28 make two drops.
    _fpsDropCounter += fps < _fpsDropThreshold && _lastFPS >= _fpsDropThreshold;
    _lastFPS = fps;
    FillFpsBucketsData(fps);
  }
}

void FpsCounterAnalyticsService::FillFpsBucketsData(int fps) {
  if (_fpsByBuckets.empty()) return Tessaro::Logger().LogError(format("No buckets to mark FPS: {}", fps));
  // Finds the first bound above the rate: 29 goes under 40, not 29. Rates of 120 or more go under
  // the last bound, 120. The check for an empty map keeps std::prev valid.
  auto bucket = _fpsByBuckets.upper_bound(fps);
  ++(bucket == _fpsByBuckets.end() ? std::prev(bucket) : bucket)->second;
}

FPSData FpsCounterAnalyticsService::GetFpsDataFromLastRequest() const {
  return {int(engine::Pictures::Number() - _totalFrameCountOnLastRequest), _fpsByBuckets, _fpsDropCounter};
}

void FpsCounterAnalyticsService::ResetFpsData() {
  _fpsDropCounter = 0;
  _totalFrameCountOnLastRequest = engine::Pictures::Number();
  // The bounds stay with a count of 0, so each is still reported.
  for (auto& [bound, count] : _fpsByBuckets) count = 0;
}

// --- memory ---
void RamAnalyticsService::PerformanceAnalyticsSettings_OnUpdated(const PerformanceAnalyticsRemotes& remotes) {
  if (remotes.RAMAnalyticsOn) {
    const int interval = PerformanceAnalyticsSettings::Instance().RAMCheckFrequency;
    if (interval <= 0)
      Tessaro::Logger().LogError("[RamAnalyticsService] Invalid RAM check interval. Please check your settings.");
    // Zero or less becomes 1. A running routine takes up a new interval at its next wait.
    _currentRamCheckInterval = float(std::max(1, interval));
  } else {
    RamUsageBuckets.clear();
  }
  SetCounting(remotes.RAMAnalyticsOn);
}

Routine RamAnalyticsService::Count() {
  for (;;) {
    RamUsage = Tessaro::ServiceLocator().Resolve<AppUtility>()->GetRamUsedByAppMb();
    // Integer division rounds down to the hundred: 357 MB counts under 300.
    ++RamUsageBuckets[RamUsage / 100 * 100];
    co_await RealSeconds(_currentRamCheckInterval);
  }
}
