/*
 * Turns the JSON texts of FilterData into filters and gives them to the analytics filter service.
 * RemoteEventControl applies the data it finds at construction, applies it again when the remote
 * configuration is fully initialized, and from then on after each update. A text that yields no
 * filter is passed on as null, which lifts the restriction for that service.
 */
#include "sdk/abtests/EventFilter.h"

#include "engine/data/Records.h"
#include "sdk/abtests/FilterData.h"
#include "sdk/data/ValueUtility.h"
#include "sdk/remoteconfig/IRemoteConfig.h"

EventFilter::EventFilter(std::optional<EventConfig> config) {
  // Without a config the filter still works, but blocks nothing.
  if (!config) Tessaro::Logger().LogError("Events config is null. You should not create empty filter");
  else if (config->BlockedEvents) _names = *config->BlockedEvents;
  _blocked.insert(_names.begin(), _names.end());
}

RemoteEventControl::RemoteEventControl() {
  ServiceLocator& locator = Tessaro::ServiceLocator();
  _filter = locator.Resolve<IAnalyticsFilter>();
  if (!_filter) return;  // nobody is sent anything
  // Events may be sent before the remote values arrive, so the values at hand apply until then.
  if (auto* data = locator.Resolve<FilterData>()) Apply(*data);
  if (auto* remoteConfig = locator.Resolve<IRemoteConfig>())
    remoteConfig->InvokeOnFullyInitialized([this](RemoteConfigStatus) { Listen(); });
}

RemoteEventControl::~RemoteEventControl() {
  // Null until Listen has found the data, and so also the sign that there is a listener to remove.
  if (_data) _data->Updated.Remove(this, &RemoteEventControl::Apply);
}

void RemoteEventControl::Listen() {
  _data = Tessaro::ServiceLocator().Resolve<FilterData>();
  if (!_data) return;
  Apply(*_data);
  _data->Updated.Add(this, &RemoteEventControl::Apply);
}

// Sets all four filters each time, whichever text changed. The filters for GameAnalytics and
// Facebook aren't touched.
void RemoteEventControl::Apply(const FilterData& data) {
  _filter->SetVelotraceFilter(CreateFilter("Velo", data.VelotraceFilter));
  _filter->SetAppMetricaAnalyticsFilter(CreateFilter("AM", data.AppMetricaAnalyticsFilter));
  _filter->SetFirebaseAnalyticsFilter(CreateFilter("FBS", data.FirebaseAnalyticsFilter));
  _filter->SetAppsFlyerAnalyticsFilter(CreateFilter("AF", data.AppsFlyerAnalyticsFilter));
}

std::shared_ptr<IEventFilter> RemoteEventControl::CreateFilter(std::string_view service, const std::string& json) {
  // A blank text is a valid way to say "no filter", so it logs no error.
  if (ValueUtility::Trim(json).empty()) return nullptr;
  EventConfig config;
  try {
    engine::FromJson(json, config);
  } catch (const std::runtime_error& error) {
    Tessaro::Logger().LogError(
        format("Error during {} parsing. Please check filter's json format.\n{}", json, error.what()));
    // A text that can't be parsed blocks nothing, and doesn't keep the filter that was set before.
    return nullptr;
  }
  // A missing list gives no filter at all, while an empty one still gives a filter, which blocks
  // nothing.
  if (!config.BlockedEvents) return nullptr;
  std::string names;
  // For the log only: the names a and b become " a; b;".
  for (const std::string& name : *config.BlockedEvents) names += " " + name + ";";
  Tessaro::Logger().LogInfo(format("Set filter for {} from {} with events {}", service, json, names));
  return std::make_shared<EventFilter>(std::move(config));
}
