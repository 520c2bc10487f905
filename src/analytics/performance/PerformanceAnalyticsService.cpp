/*
 * Adds to an event's properties what the frame and memory samplers have counted, then starts the
 * counts anew, so each stretch of time is told by one event. Nothing is added before
 * StartObservation has found the remote switches and handed them to both samplers.
 */
#include "analytics/performance/PerformanceAnalyticsService.h"

#include "analytics/framework/AnalyticsParameters.h"

using engine::Value;

namespace {

// Members are named by text, so a count of 12 under the bound 60 becomes "60": 12.
template <class Key>
Value WithTextKeys(const std::map<Key, int>& counts) {
  Value::Members members;
  for (const auto& [key, count] : counts) members.emplace_back(std::to_string(key), count);
  return members;
}

// A value that the event already has wins, and the clash is logged. If the new value is an object,
// the log leaves out the kept one.
void Add(EventProperties& properties, const char* key, Value value) {
  const Value* kept = properties.Find(key);
  if (!kept) return properties.Set(key, std::move(value));
  Tessaro::Logger().LogError(
      format("[PerformanceAnalytics] Event properties already have key: {}. Decision: keep existing value{}. "
             "Rejected source: PerformanceAnalyticsService.",
             key, value.IsObject() ? "" : format(" '{}'", AnalyticsEventPropertiesEnricher::TextOf(*kept))));
}

}  // namespace

void PerformanceAnalyticsService::StartObservation() {
  ServiceLocator& locator = Tessaro::ServiceLocator();
  // Registers the switches only if nobody has yet, so an earlier instance stays in use.
  if (!locator.Resolve<PerformanceAnalyticsRemotes>()) PerformanceAnalyticsRemotes::RegisterInstance();
  _remotes = locator.Resolve<PerformanceAnalyticsRemotes>();
  _fpsService.Initialize(*_remotes);
  _ramService.Initialize(*_remotes);
}

void PerformanceAnalyticsService::AddPerformanceDataToEventProperties(EventProperties& eventProperties) {
  if (!_remotes) return;
  if (_remotes->FPSAnalyticsOn) {
    const FPSData data = _fpsService.GetFpsDataFromLastRequest();
    Add(eventProperties, "frames_count", data.FramesDelta);
    Add(eventProperties, "fps_range_counters", WithTextKeys(data.FpsBucketsCounter));
    Add(eventProperties, "fps_drop_count", data.FpsDropsCounter);
    // Comes after the copy in data was taken, or the counts would be lost.
    _fpsService.ResetFpsData();
  }
  if (_remotes->RAMAnalyticsOn) {
    Add(eventProperties, "ram_usage", WithTextKeys(_ramService.RamUsageBuckets));
    _ramService.RamUsageBuckets.clear();
  }
}
