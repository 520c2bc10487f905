/*
 * Serves remote values from a cache that holds the defaults first and the service's values after a
 * status change. Initialize fills the cache, connects the service, fills the data records and
 * starts a fetch. When the service tells a status, the cache is refreshed, the settings appliers
 * and records follow, and listeners hear of it last. Getters ask the service only for keys that
 * the cache lacks.
 */
#include "sdk/remoteconfig/TessaroRemoteConfig.h"

#include "sdk/data/EnumerationsUtility.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"
#include "sdk/remoteconfig/RemoteConfigDefaults.h"
#include "sdk/remoteconfig/RemoteConfigSettingsApplier.h"
#include "sdk/remoteconfig/RemoteData.h"

void RemotesCache::SaveCache(RemoteConfigStatus status, ConfigValues data) {
  // A locked cache keeps both status and values, so the two still belong together.
  if (_isLocked) return;
  _status = status;
  _keyValues = std::move(data);
}

void IRemoteConfig::InvokeOnFullyInitialized(std::function<void(RemoteConfigStatus)> action) {
  // Either way the action gets the status of the moment it runs, not of the moment it was handed
  // in.
  if (IsFullyInitialized()) action(Status());
  else FullyInitialized.Add(nullptr, [this, action = std::move(action)] { action(Status()); });
}

void IRemoteConfig::InvokeOnServiceInitialized(std::function<void()> action) {
  if (IsServiceInitialized()) action();
  else ServiceInitialized.Add(nullptr, std::move(action));
}

// --- values ---
template <class T>
T TessaroRemoteConfig::Get(const std::string& key, T (ConfigValue::*cached)() const,
                           T (IValuesGetter::*direct)(const std::string&)) {
  // The two member pointers name the same reading for both sources: GetInt passes
  // ConfigValue::IntValue for a cached value and IValuesGetter::GetInt for the service.
  auto found = _cache.KeyValues().find(key);
  if (found != _cache.KeyValues().end()) return (found->second.*cached)();
  if constexpr (std::is_same_v<T, bool> || std::is_same_v<T, float>)
    Tessaro::Logger().LogWarning(format("{} {} was not in {} type using direct from service", key, "",
                                        std::is_same_v<T, bool> ? "bool" : "float"));
  // With neither a cached value nor a service the result is T(): false, 0 or an empty list.
  return _service ? (_service->*direct)(key) : T();
}

bool TessaroRemoteConfig::GetBool(const std::string& key) {
  return Get(key, &ConfigValue::BoolValue, &IValuesGetter::GetBool);
}
int TessaroRemoteConfig::GetInt(const std::string& key) {
  return Get(key, &ConfigValue::IntValue, &IValuesGetter::GetInt);
}
int64_t TessaroRemoteConfig::GetLong(const std::string& key) {
  return Get(key, &ConfigValue::LongValue, &IValuesGetter::GetLong);
}
float TessaroRemoteConfig::GetFloat(const std::string& key) {
  return Get(key, &ConfigValue::FloatValue, &IValuesGetter::GetFloat);
}
double TessaroRemoteConfig::GetDouble(const std::string& key) {
  return Get(key, &ConfigValue::DoubleValue, &IValuesGetter::GetDouble);
}
std::vector<uint8_t> TessaroRemoteConfig::GetBytes(const std::string& key) {
  return Get(key, &ConfigValue::BytesValue, &IValuesGetter::GetBytes);
}

// Doesn't use Get, because StringValue is a field and Get takes a pointer to a method.
std::string TessaroRemoteConfig::GetString(const std::string& key) {
  auto found = _cache.KeyValues().find(key);
  if (found != _cache.KeyValues().end()) return found->second.StringValue;
  return _service ? _service->GetString(key) : "";
}

// Doesn't use Get either, since the names have to go along to both sources.
std::optional<int> TessaroRemoteConfig::GetEnum(const std::string& key, std::span<const EnumName> names) {
  auto found = _cache.KeyValues().find(key);
  if (found != _cache.KeyValues().end()) return found->second.GetEnum(names);
  return _service ? _service->GetEnum(key, names) : std::nullopt;
}

std::string TessaroRemoteConfig::WrongTypeText(const std::type_info& type, const std::string& key) const {
  return format(
      "{} Couldn't find Value for type {} with key {}. Please use supported types listed in TessaroSdk documentation.",
      Label(), NameOfType(type), key);
}

// --- start ---
void TessaroRemoteConfig::Initialize() {
  ServiceLocator& locator = Tessaro::ServiceLocator();
  _analytics = locator.Resolve<IRemoteConfigAnalyticsService>();
  auto* source = locator.Resolve<IRemoteConfigDefaults>();
  ConfigValues defaults = source ? source->GetDefaults() : ConfigValues();
  // Comes before the service starts, so getters and records have the defaults to work with from
  // the beginning.
  _cache.SaveCache(RemoteConfigStatus::Defaults, defaults);
  StartService(defaults);
  RegisterData();
  Fetch();
  // Set before the event, so a listener that calls InvokeOnServiceInitialized has its action run
  // at once.
  _isServiceInitialized = true;
  ServiceInitialized.Raise();
}

void TessaroRemoteConfig::StartService(const ConfigValues& defaults) {
  _service = Tessaro::ServiceLocator().Resolve<IRemoteConfigService>();
  if (!_service) return Tessaro::Logger().LogWarning("[RemoteConfig] There is no service: the defaults stay");
  Tessaro::Logger().LogInfo(format("{} RemoteConfig service is {}", Label(), NameOfType(typeid(*_service))));
  // The handlers are added before Initialize, so that whatever the service raises during it is
  // heard.
  _service->StatusChanged.Add(this, &TessaroRemoteConfig::OnStatusChanged);
  _service->ValuesUpdated.Add(this, &TessaroRemoteConfig::OnValuesUpdated);
  _service->FetchError.Add(this, &TessaroRemoteConfig::OnFetchError);
  _service->Fetched.Add(this, &TessaroRemoteConfig::OnFetched);
  _service->Initialize(defaults);
  if (_analytics) _analytics->SendRemotesRequested(_service->ServiceName());
}

// Here each record is filled and notified, permanent or not, from the cache as it stands.
void TessaroRemoteConfig::RegisterData() {
  _remoteData = Tessaro::ServiceLocator().ResolveAll<IRemoteConfigData>();
  for (IRemoteConfigData* data : _remoteData) Update(*data);
}

void TessaroRemoteConfig::Update(IRemoteConfigData& data) {
  data.Fill(_cache.KeyValues());
  data.UpdateNotify();
}

void TessaroRemoteConfig::Fetch() {
  if (!_service) return;
  // An exception ends here as a log line, so Initialize still gets to raise ServiceInitialized.
  try {
    _service->Fetch();
  } catch (const std::exception& error) {
    Tessaro::Logger().LogError(format("{} Fetch failed: {}", _service->ServiceName(), error.what()));
  }
}

// --- what the service tells ---
void TessaroRemoteConfig::OnStatusChanged(RemoteConfigStatus status) {
  Tessaro::Logger().LogInfo(
      format("{} React to new Remote service status {}", Label(), EnumerationsUtility::GetName(status)));
  // The cache goes first, because listeners of both events below read their values through it.
  UpdateCache();
  LogAllKeyValues();
  // exchange returns the old flag and sets it before the event: only the first status raises
  // FullyInitialized, whatever that status is, and its listeners already see IsFullyInitialized as
  // true.
  if (!std::exchange(_isFullyInitialized, true)) FullyInitialized.Raise();
  StatusChanged.Raise(status);
}

IRemoteConfig& TessaroRemoteConfig::UpdateCache() {
  // Saved before the appliers run, since they read the values back through IRemoteConfig.
  if (_service) _cache.SaveCache(_service->Status(), _service->GetAllKeyValues());
  RemoteConfigSettingsApplierRunner::ApplyAll();
  // Permanent records change in the first call only, the others in each one. Players thus keep the
  // same permanent values when a later fetch brings new ones.
  for (IRemoteConfigData* data : _remoteData)
    if (_isFirstUpdate || !data->IsPermanent()) Update(*data);
  _isFirstUpdate = false;
  return *this;
}

IRemoteConfigAnalyticsService::Values TessaroRemoteConfig::Texts() const {
  IRemoteConfigAnalyticsService::Values texts;
  // Reads the service, not the cache, so reports show what arrived even while the cache is locked.
  // Needs a service, which the callers have, being handlers of its events.
  for (const auto& [key, value] : _service->GetAllKeyValues()) texts[key] = value.StringValue;
  return texts;
}

void TessaroRemoteConfig::OnFetched() {
  if (_analytics) _analytics->SendRemotesResponse(_service->ServiceName(), Texts());
}

void TessaroRemoteConfig::OnValuesUpdated() {
  if (_analytics) _analytics->SendRemotesUpdate(_service->ServiceName(), Texts());
}

void TessaroRemoteConfig::OnFetchError(const RemoteConfigError& error) {
  Error.Raise(error);
  if (_analytics) _analytics->SendRemotesResponseError(_service->ServiceName(), error.Log);
}

// --- what others ask for ---
void TessaroRemoteConfig::CheckForUpdates() {
  if (_analytics && _service) _analytics->SendRemotesRequested(_service->ServiceName());
  // Without unlocking, SaveCache would drop whatever this fetch brings.
  _cache.SetLock(false);
  Fetch();
}

IRemoteConfig& TessaroRemoteConfig::StopFetch() {
  if (_service) _service->CancelFetch();
  return *this;
}

IRemoteConfig& TessaroRemoteConfig::LockStatus() {
  _cache.SetLock(true);
  return *this;
}

// The device's log cuts long lines, so the values go out in parts.
void TessaroRemoteConfig::LogAllKeyValues() {
  constexpr size_t Longest = 990;
  // Leaves early at other levels, which saves building the text from all the values.
  if (Tessaro::Logger().LogLevel() != TessaroSDK::LogLevel::Info) return;
  std::string header = format("{} Current values for {} status:", Label(), EnumerationsUtility::GetName(Status())),
              text = header;
  int part = 1;
  for (const auto& [key, value] : _cache.KeyValues()) {
    text += '\n';
    // With 900 characters collected and a value of 100, the sum of 1000 is over 990: the collected
    // text goes out, and this value opens the next part under a new header.
    if (text.size() + value.StringValue.size() > Longest) {
      Tessaro::Logger().LogInfo(text + "\n...");
      text = format("... {} part {}\n", header, ++part);
    }
    text += key + ": " + value.StringValue;
  }
  // Sends the rest, or the whole text when it fitted into one part.
  Tessaro::Logger().LogInfo(text);
}
