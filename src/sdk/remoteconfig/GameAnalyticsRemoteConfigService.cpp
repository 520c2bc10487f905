/*
 * Serves the remote values that GameAnalytics loads by itself, and derives the player's A/B test
 * from its id and variant. Fetch starts a routine that waits until the values are ready or the
 * time is up. That routine, a cancel and the update event all end in CompleteFetch, which picks
 * the one result to announce. Initialize subscribes to the event and keeps the defaults that
 * answer for missing values, so it has to run before the service is used.
 */
#include "sdk/remoteconfig/GameAnalyticsRemoteConfigService.h"

#include <sstream>

#include "engine/device/Crypto.h"
#include "engine/device/Device.h"
#include "sdk/data/JsonUtility.h"
#include "sdk/data/ValueUtility.h"
#include "sdk/kernel/RoutineRunner.h"

using Service = GameAnalyticsRemoteConfigService;

void GameAnalyticsRemoteConfigSettings::Describe(Type<GameAnalyticsRemoteConfigSettings>& type) {
  DescribeBase(type);
  type.Field("TimeOut", &GameAnalyticsRemoteConfigSettings::TimeOut);
}

// --- fetching ---
Service::~GameAnalyticsRemoteConfigService() {
  // The source can outlive the service, and its event must not call a destroyed object.
  _source.RemoteConfigsUpdated.Remove(this, &Service::OnRemoteConfigsUpdated);
}

void Service::Initialize(const ConfigValues& defaults) {
  AbstractRemoteConfigService::Initialize(defaults);
  _source.RemoteConfigsUpdated.Add(this, &Service::OnRemoteConfigsUpdated);
  _defaults = defaults;
}

void Service::Fetch() {
  // Ends an earlier wait first, so that two of them can't both report a result.
  StopWaiting();
  _wait = Tessaro::ServiceLocator().Resolve<IRoutineRunner>()->Run(WaitForRemotes());
}

void Service::CancelFetch() {
  StopWaiting();
  CompleteFetch(false, true);
}

void Service::StopWaiting() { Tessaro::ServiceLocator().Resolve<IRoutineRunner>()->Stop(_wait); }

Routine Service::WaitForRemotes() {
  // The time counts from the fetch, not from the start of GameAnalytics. With 5 seconds and a
  // start after 6, the first wait lasts those 6 and the second ends at once.
  const double end = Clock::Real() + GameAnalyticsRemoteConfigSettings::Instance().TimeOut;
  co_await Until([this] { return _source.IsInitializeCalled(); });
  co_await Until([this, end] { return _source.IsRemoteConfigsReady() || Clock::Real() > end; });
  CompleteFetch(Clock::Real() > end, false);
}

void Service::CompleteFetch(bool timedOut, bool cancelled) {
  using enum RemoteConfigError::Types;
  // Ready values win over both flags: a cancel or a timeout that finds them there is still
  // reported as completed.
  if (_source.IsRemoteConfigsReady()) {
    StopWaiting();  // or values that come during a fetch would end it twice
    NotifyFetchCompleted();
  } else if (cancelled) {
    NotifyFetchFailed(Cancelled, "Fetch was manually cancelled");
  } else if (timedOut) {
    NotifyFetchFailed(Timeout, "Remotes were not ready within timeout");
  } else {
    // Reached from the update event when the values aren't ready, since the other callers set one
    // of the flags by then.
    NotifyFetchFailed(FetchFailed, "Remotes are not ready");
  }
}

RemoteConfigStatus Service::GetActualStatus() {
  if (!_source.IsInitializeCalled() || !_source.IsRemoteConfigsReady() ||
      _source.GetRemoteConfigsContentAsJson().empty())
    return RemoteConfigStatus::Defaults;
  // Without a network the values can't have been fetched just now, so they count as those of an
  // earlier fetch.
  return engine::Device::Reach() == engine::NetworkReach::None ? RemoteConfigStatus::Cached
                                                               : RemoteConfigStatus::Remotes;
}

// --- values ---
std::string Service::GetString(const std::string& key) {
  std::string text = _source.GetRemoteConfigsValueAsString(key);
  auto fallback = _defaults.find(key);
  // An empty remote text counts as missing and gives way to the default. With no default either,
  // the result is empty.
  return text.empty() && fallback != _defaults.end() ? fallback->second.StringValue : text;
}

double Service::GetDouble(const std::string& key) { return ValueUtility::ParseNumber(GetString(key)).value_or(0); }

std::vector<uint8_t> Service::GetBytes(const std::string& key) { return engine::Crypto::FromBase64(GetString(key)); }

ConfigValues Service::GetAllKeyValues() const {
  const std::string json = _source.GetRemoteConfigsContentAsJson();
  // The defaults stand in as a whole here: once there is remote content, keys that exist only
  // among them are not added.
  if (json.empty()) return _defaults;
  ConfigValues values;
  if (const engine::Value read = JsonUtility::Deserialize(json); read.IsObject()) {
    for (const auto& [key, value] : read.Fields()) values[key] = value;
    return values;
  }
  // Content that isn't a JSON object is read from the plain list instead. From "speed:3:x,lives"
  // comes speed = "3": the text after a second colon is cut off, and an entry without a colon is
  // skipped.
  std::istringstream entries(_source.GetRemoteConfigsContentAsString());
  for (std::string entry; std::getline(entries, entry, ',');) {
    const size_t colon = entry.find(':');
    if (colon == entry.npos) continue;
    const std::string rest = entry.substr(colon + 1);
    values[entry.substr(0, colon)] = rest.substr(0, rest.find(':'));
  }
  return values;
}

// --- A/B tests ---
void GameAnalyticsAbTestInstaller::UpdateABTestData() {
  auto* data = ServiceLocator().Resolve<AbTestData>();
  if (!data) return;
  const IGameAnalytics& source = IGameAnalytics::DefaultInstance();
  const std::string id = source.GetABTestingId(), variant = source.GetABTestingVariantId();
  Tessaro::Logger().LogInfo(format("[RemoteConfig] [GA] Ab test check: id = {}, variant = {}", id, variant));
  if (id.empty()) return data->SetAbTestData({});

  // An id shorter than 16 characters is taken whole.
  const std::string shortName = id.substr(0, 16);
  Tessaro::Logger().LogInfo(
      format("[RemoteConfig] [GA] short ab test name {} trying to find it in remotes", shortName));
  std::string name = RemoteConfig()->GetString(shortName);
  if (name.empty()) {
    Tessaro::Logger().LogInfo("[RemoteConfig] [GA] No readable name for ab test name " + shortName);
    name = shortName;
  }
  // The variant "ctrl" becomes the group "control", and "1" becomes "test 1".
  data->SetAbTestData({{name, variant == "ctrl" ? "control" : "test " + variant}});
}

void GameAnalyticsRemoteConfigConfiguration::Configure() {
  // Leaves the locator untouched when another service is preferred, so this can be called without
  // checking the setting first.
  if (RemoteConfigSettings::Instance().PreferredRemoteConfigService != RemoteConfigServiceType::GameAnalytics) return;
  ServiceLocator& locator = Tessaro::ServiceLocator();
  locator.Bind<IRemoteConfigUpdateListener>().AsSingleton<GameAnalyticsRemoteConfigUpdateListener>();
  locator.Bind<IRemoteConfigService>().FromInstance(std::shared_ptr<IRemoteConfigService>(new Service));
  locator.AddInstaller(std::make_unique<GameAnalyticsAbTestInstaller>());
}
