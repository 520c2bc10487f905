/*
 * Serves remote values out of Firebase, follows its runtime updates and builds the list of A/B
 * tests from its keys. A fetch runs as a routine: FetchIE waits for Firebase's task,
 * OnFetchCompleted sorts the outcome, and ActivateIE puts the fetched values into use before
 * success is announced. Failures on that path end in NotifyFetchFailed with a type and a log text.
 * A runtime update starts no fetch and enters at ActivateIE through UpdateValues. The getters
 * depend on a set of known keys, filled from the defaults by Initialize and replaced by CacheKeys,
 * so Initialize has to come before reading.
 */
#include "sdk/remoteconfig/FirebaseRemoteConfigService.h"

#include <cmath>
#include <ctime>

#include "sdk/data/EnumerationsUtility.h"
#include "sdk/kernel/RoutineRunner.h"

using Errors = RemoteConfigError::Types;

void FirebaseRemoteConfigSettings::Describe(Type<FirebaseRemoteConfigSettings>& type) {
  DescribeBase(type);
  type.Field("ExpirationTimeInSeconds", &FirebaseRemoteConfigSettings::ExpirationTimeInSeconds);
  type.Field("IsRuntimeUpdateSupported", &FirebaseRemoteConfigSettings::IsRuntimeUpdateSupported);
}

namespace {

// Without a settings instance this is 0, and FetchAsync then treats no earlier values as young
// enough to keep.
int ExpirationTime() {
  return FirebaseRemoteConfigSettings::DoesInstanceExist()
             ? FirebaseRemoteConfigSettings::Instance().ExpirationTimeInSeconds
             : 0;
}

// Fractions of a second are cut off. The text has 19 characters for a four-digit year, so it fits
// the buffer, and strftime's result gives the string its length.
std::string LocalTime(double seconds) {
  time_t time = time_t(seconds);
  tm local{};
  localtime_r(&time, &local);
  char text[32];
  return std::string(text, std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &local));
}

// Without a runner the routine is dropped rather than handed on.
void Run(Routine routine) {
  if (auto* runner = Tessaro::ServiceLocator().Resolve<IRoutineRunner>()) runner->Run(std::move(routine));
}

}  // namespace

// --- values ---
void FirebaseRemoteConfigService::Initialize(const ConfigValues& defaults) {
  AbstractRemoteConfigService::Initialize(defaults);
  std::map<std::string, std::string> texts;
  for (const auto& [key, value] : defaults) texts[key] = value.StringValue;
  // The defaults' keys count as known from here on, so the getters pass them to Firebase even
  // before the first fetch.
  for (const auto& [key, text] : texts) _keys.insert(key);
  _firebase.SetDefaultsAsync(texts);
}

// Replaces the set instead of adding to it. An empty list from Firebase leaves the old keys, such
// as those of the defaults, in place.
void FirebaseRemoteConfigService::CacheKeys() {
  std::vector<std::string> keys = _firebase.Keys();
  if (!keys.empty()) _keys = {keys.begin(), keys.end()};
}

// Guards the getters: for an unknown key they return false, 0 or nothing without asking Firebase,
// and the warning makes a mistyped key visible in the log.
bool FirebaseRemoteConfigService::Knows(const std::string& key) const {
  if (_keys.contains(key)) return true;
  Tessaro::Logger().LogWarning(RemoteConfigLabel() + " Has no data for " + key + ", return type default value");
  return false;
}

// The bytes are the characters of the text as they stand, not decoded Base64: "AQI=" gives four
// bytes here, while ConfigValue::BytesValue would read it as two.
std::vector<uint8_t> FirebaseRemoteConfigService::GetBytes(const std::string& key) {
  return Knows(key) ? _firebase.GetValue(key).ByteArrayValue() : std::vector<uint8_t>();
}

std::optional<int> FirebaseRemoteConfigService::GetEnum(const std::string& key, std::span<const EnumName> names) {
  return ConfigValue(GetString(key)).GetEnum(names);
}

// Lists what Firebase holds without checking _keys, and drops the information where a value came
// from.
ConfigValues FirebaseRemoteConfigService::GetAllKeyValues() const {
  ConfigValues values;
  for (const auto& [key, value] : _firebase.AllValues()) values[key] = value.StringValue;
  return values;
}

// --- fetching ---
void FirebaseRemoteConfigService::Fetch() { Run(FetchIE()); }
// Activates without fetching; done runs after a successful activation and is skipped when that
// fails.
void FirebaseRemoteConfigService::UpdateValues(std::function<void()> done) { Run(ActivateIE(std::move(done))); }

// Sets a flag that FetchIE looks at while it waits; Firebase's own task isn't stopped. Once
// activation has begun the flag is no longer read, so a cancel can't hold that back.
void FirebaseRemoteConfigService::CancelFetch() {
  if (_cancelled) *_cancelled = true;
  Tessaro::Logger().LogInfo(
      format("[RemoteConfig] actual status on cancel {}", EnumerationsUtility::GetName(GetActualStatus())));
}

Routine FirebaseRemoteConfigService::FetchIE() {
  // A new flag for this fetch, so an earlier cancel doesn't end it. The routine keeps its own
  // share, because the next fetch puts another flag into _cancelled.
  std::shared_ptr<bool> cancelled = _cancelled = std::make_shared<bool>(false);
  std::shared_ptr<ServiceTask> fetch;
  try {
    fetch = _firebase.FetchAsync(ExpirationTime());
  } catch (const std::exception& error) {
    NotifyFetchFailed(Errors::FetchFailed, format("Fetch was not completed, error occured {};", error.what()));
    co_return;
  }
  // The plain pointers stay valid during the wait because the routine's own shared pointers hold
  // both objects.
  co_await Until([fetch = fetch.get(), cancelled = cancelled.get()] { return fetch->Done() || *cancelled; });
  // A cancel wins even over a task that has finished meanwhile: its values are then not activated.
  // The two log texts differ by the semicolon at the end, which tells the cases apart.
  if (!fetch->Done()) NotifyFetchFailed(Errors::Cancelled, "Fetch was manually cancelled;");
  else if (*cancelled) NotifyFetchFailed(Errors::Cancelled, "Fetch was manually cancelled");
  else OnFetchCompleted(*fetch);
}

void FirebaseRemoteConfigService::OnFetchCompleted(const ServiceTask& fetch) {
  using Status = IFirebaseRemoteConfig::FetchStatus;
  IFirebaseRemoteConfig::ConfigInfo info = _firebase.Info();
  const std::string& reason = info.LastFetchFailureReason;
  std::string label = RemoteConfigLabel();
  // An error of the task itself counts before the status, which isn't looked at then. The logged
  // reason comes from Info, not from the task.
  if (!fetch.Error().empty())
    return NotifyFetchFailed(Errors::FetchFailed, format("Fetch was not completed, last failure reason: {}", reason));
  switch (info.LastFetchStatus) {
    // Not yet a success for listeners: Fetched is raised after the activation, when the new values
    // can be read.
    case Status::Success: Tessaro::Logger().LogInfo(label + "Fetch is completed"); return Run(ActivateIE(nullptr));
    case Status::Pending:
      return NotifyFetchFailed(Errors::FetchPending,
                               format("{} Fetch still in pending, last failure reason: {}", label, reason));
    case Status::Failure:
      return NotifyFetchFailed(Errors::FetchFailed, format("{} Fetch failed with reason: {}", label, reason));
  }
  // The three named statuses return above, so this is reached by a number outside the enum.
  NotifyFetchFailed(Errors::FetchFailed,
                    format("{} Fetch failed with unknown status, last failure reason: {}", label, reason));
}

Routine FirebaseRemoteConfigService::ActivateIE(std::function<void()> done) {
  std::string label = RemoteConfigLabel();
  std::shared_ptr<ServiceTask> activation;
  try {
    activation = _firebase.ActivateAsync();
  } catch (const std::exception& error) {
    NotifyFetchFailed(Errors::ActivationFailed, format("{} activation failed: {}", label, error.what()));
    co_return;
  }
  co_await activation;
  if (!activation->Error().empty()) {
    NotifyFetchFailed(Errors::ActivationFailed,
                      format("{} activation failed: {} {}", label, activation->Status(), activation->Error()));
    co_return;
  }
  double fetched = _firebase.Info().FetchTime;
  // The expiry is the fetch time plus the setting: with 43200 seconds, values fetched at 08:00:00
  // expire at 20:00:00, if the local clock isn't shifted in between.
  Tessaro::Logger().LogInfo(format("{}Remote data loaded and ready for use. Last fetch time {}. Will expire at {}",
                                   label, LocalTime(fetched), LocalTime(fetched + ExpirationTime())));
  // Comes before done, so that keys and status are renewed first. For a runtime update, done then
  // sets Remotes and raises ValuesUpdated, so listeners hear Fetched before it.
  NotifyFetchCompleted();
  if (done) done();
}

RemoteConfigStatus FirebaseRemoteConfigService::GetActualStatus() {
  using Status = IFirebaseRemoteConfig::FetchStatus;
  IFirebaseRemoteConfig::ConfigInfo info = _firebase.Info();
  double seconds = std::floor(Clock::Utc() - info.FetchTime);
  Tessaro::Logger().LogInfo(format("{} Last fetch status {} {} {}, time since last fetch {}, has keys ? {}",
                                   RemoteConfigLabel(), EnumerationsUtility::GetName(info.LastFetchStatus),
                                   LocalTime(info.FetchTime), info.LastFetchFailureReason, seconds,
                                   !_firebase.Keys().empty()));
  // Values count as fresh for just under four seconds, since the age is rounded down: 3.9 becomes
  // 3 and gives Remotes, 4.0 gives Cached. Without any successful fetch the time is 0 and the
  // answer is Defaults.
  if (seconds <= 3 && info.LastFetchStatus == Status::Success) return RemoteConfigStatus::Remotes;
  return info.FetchTime == 0 ? RemoteConfigStatus::Defaults : RemoteConfigStatus::Cached;
}

// --- values that change while the game runs ---
void FirebaseRemoteConfigUpdateListener::StartTracking() {
  // NotifyFetchCompleted calls this after each completed fetch, so the flag keeps the handler from
  // being added twice.
  if (_isTracking || !FirebaseRemoteConfigSettings::Instance().IsRuntimeUpdateSupported) return;
  _isTracking = true;
  _firebase.ConfigUpdated.Add(this, &FirebaseRemoteConfigUpdateListener::OnConfigUpdated);
}

void FirebaseRemoteConfigUpdateListener::StopTracking() {
  // Clears the flag while testing it, so a second stop, or one without a start, removes nothing.
  if (std::exchange(_isTracking, false))
    _firebase.ConfigUpdated.Remove(this, &FirebaseRemoteConfigUpdateListener::OnConfigUpdated);
}

void FirebaseRemoteConfigUpdateListener::OnConfigUpdated(const std::string& error,
                                                         const std::vector<std::string>& keys) {
  // The setting is read again for each event, so switching it off silences a listener that is
  // already subscribed.
  if (!FirebaseRemoteConfigSettings::Instance().IsRuntimeUpdateSupported) return;
  if (!error.empty())
    return Tessaro::Logger().LogInfo("[RemoteConfig] [Firebase] Error occurred while listening: " + error);
  std::string names;
  for (const std::string& key : keys) names += (names.empty() ? "" : ", ") + key;
  Tessaro::Logger().LogInfo("[RemoteConfig] [Firebase] Updated keys: " + names);
  // The keys serve the log alone. Whoever hears this has to activate the values, as
  // AbstractRemoteConfigService::OnUpdated does.
  Updated.Raise();
}

// --- A/B tests ---
void FirebaseAbTestInstaller::UpdateABTestData() {
  auto* data = ServiceLocator().Resolve<AbTestData>();
  if (!data) return;
  // In these states no values have come from the publisher, so the player is put in no test.
  if (RemoteConfig()->Status() == RemoteConfigStatus::Defaults ||
      RemoteConfig()->Status() == RemoteConfigStatus::NotInitialized)
    return data->SetAbTestData({});
  Tessaro::Logger().LogInfo("[RemoteConfig] [Firebase] Ab test check");
  constexpr std::string_view NamePrefix = "AbTestName", GroupPrefix = "AbTestGroup";
  std::vector<std::string> keys;
  try {
    // When this throws, keys stays empty and the list handed over below is empty too.
    keys = _firebase.Keys();
  } catch (const std::exception& error) {
    Tessaro::Logger().LogError(
        format("[RemoteConfig] [Firebase] Error occurs during name/group request {}", error.what()));
  }
  std::vector<ABTest> tests;
  for (const std::string& key : keys) {
    if (!key.starts_with(NamePrefix)) continue;
    // For "AbTestName7" the id is "7" and the group key "AbTestGroup7". A name without its group
    // key is passed over without a warning, while an empty text in either gets one.
    std::string id = key.substr(NamePrefix.size()), groupKey = std::string(GroupPrefix) + id;
    if (std::find(keys.begin(), keys.end(), groupKey) == keys.end()) continue;
    ABTest test{RemoteConfig()->GetString(key), RemoteConfig()->GetString(groupKey)};
    if (test.Name.empty())
      Tessaro::Logger().LogWarning("[RemoteConfig] [Firebase] Test name for id " + id + " is null or empty");
    else if (test.Group.empty())
      Tessaro::Logger().LogWarning("[RemoteConfig] [Firebase] Test group for id " + id + " is null or empty");
    else tests.push_back(std::move(test));
  }
  data->SetAbTestData(std::move(tests));
}

void FirebaseRemoteConfigConfigurator::Configure() {
  // The GameAnalytics configuration tests the same setting for another value, so at most one of
  // the two binds its service.
  if (RemoteConfigSettings::Instance().PreferredRemoteConfigService != RemoteConfigServiceType::Firebase) return;
  ServiceLocator& locator = Tessaro::ServiceLocator();
  locator.Bind<IRemoteConfigUpdateListener>().AsSingleton<FirebaseRemoteConfigUpdateListener>();
  locator.Bind<IRemoteConfigService>().FromInstance(
      std::shared_ptr<IRemoteConfigService>(new FirebaseRemoteConfigService));
  locator.AddInstaller(std::make_unique<FirebaseAbTestInstaller>());
}
