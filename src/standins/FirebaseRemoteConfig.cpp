/*
 * Plays a remote configuration with three maps of texts. FetchAsync fills _fetched, ActivateAsync
 * copies that to _active, and readers look in _active before _defaults, so fetched values stay
 * unseen until they are activated. A task ends through FinishOnWorker, or stays open if the
 * script's answer says "never".
 */
#include "standins/FirebaseRemoteConfig.h"

#include "engine/device/Device.h"
#include "standins/Standins.h"

using engine::Value;

namespace {

// The real service ends its tasks on threads of its own.
void FinishOnWorker(const std::shared_ptr<ServiceTask>& task, const std::string& error) {
  Standins::OnThread([task, error] { task->Finish(error); });
}

}  // namespace

IFirebaseRemoteConfig& IFirebaseRemoteConfig::DefaultInstance() {
  // Never deleted, so the callbacks that hold this in FetchAsync and ActivateAsync can't outlive
  // it.
  static auto* instance = new FirebaseRemoteConfig;
  return *instance;
}

std::map<std::string, IFirebaseRemoteConfig::ConfigValue> FirebaseRemoteConfig::AllValues() const {
  std::map<std::string, ConfigValue> all;
  for (const auto& [key, text] : _active) all[key] = {text, ValueSource::RemoteValue};
  // insert leaves a key that is already there alone, so the active text wins: a default "1" under
  // an active "2" yields "2" as RemoteValue.
  for (const auto& [key, text] : _defaults) all.insert({key, {text, ValueSource::DefaultValue}});
  return all;
}

std::vector<std::string> FirebaseRemoteConfig::Keys() const {
  std::vector<std::string> keys;
  for (const auto& [key, value] : AllValues()) keys.push_back(key);
  return keys;
}

IFirebaseRemoteConfig::ConfigValue FirebaseRemoteConfig::GetValue(const std::string& key) const {
  if (auto found = _active.find(key); found != _active.end()) return {found->second, ValueSource::RemoteValue};
  if (auto found = _defaults.find(key); found != _defaults.end()) return {found->second, ValueSource::DefaultValue};
  return {};
}

std::shared_ptr<ServiceTask> FirebaseRemoteConfig::SetDefaultsAsync(
    const std::map<std::string, std::string>& defaults) {
  _defaults = defaults;
  auto task = std::make_shared<ServiceTask>();
  FinishOnWorker(task, "");
  return task;
}

std::shared_ptr<ServiceTask> FirebaseRemoteConfig::FetchAsync(double cacheExpiration) {
  auto task = std::make_shared<ServiceTask>();
  // Values that are fresh enough succeed without asking. Fetched at 1000 with an expiration of
  // 3600, they serve until 4600. A FetchTime of 0 means that there was no fetch yet.
  if (_info.FetchTime > 0 && Clock::Utc() - _info.FetchTime < cacheExpiration) {
    _info.LastFetchStatus = FetchStatus::Success;
    FinishOnWorker(task, "");
    return task;
  }
  // Set before asking, because OnFetched replaces it with the outcome.
  _info.LastFetchStatus = FetchStatus::Pending;
  Standins::Ask("FirebaseRemoteConfig.Fetch", cacheExpiration,
                [this, task](const Value& answer) { OnFetched(answer, task); });
  return task;
}

void FirebaseRemoteConfig::OnFetched(const Value& answer, const std::shared_ptr<ServiceTask>& task) {
  std::string error =
      engine::Device::Reach() == engine::NetworkReach::None ? "There is no connection" : answer["fails"].Text();
  _info.LastFetchStatus = error.empty() ? FetchStatus::Success : FetchStatus::Failure;
  if (error.empty()) {
    _info.FetchTime = Clock::Utc();
    // Keys that the new answer lacks must not survive. After a failure the earlier values and
    // their time stay.
    _fetched.clear();
    for (const auto& [key, text] : answer["values"].Fields()) _fetched[key] = text.Text();
  } else {
    _info.LastFetchFailureReason = "Error";
  }
  FinishOnWorker(task, error);
}

std::shared_ptr<ServiceTask> FirebaseRemoteConfig::ActivateAsync() {
  auto task = std::make_shared<ServiceTask>();
  Standins::Ask("FirebaseRemoteConfig.Activate", {}, [this, task](const Value& answer) {
    const std::string& error = answer["fails"].Text();
    // A copy of the whole map: later fetches don't touch the active values, and a key that is gone
    // falls back to its default.
    if (error.empty()) _active = _fetched;
    FinishOnWorker(task, error);
  });
  return task;
}

// Adds to the fetched values without clearing them. Readers see them only after ActivateAsync. The
// new FetchTime also makes a fetch within its expiration succeed without the script, which would
// replace these values.
void FirebaseRemoteConfig::Publish(const std::map<std::string, std::string>& values) {
  std::vector<std::string> changed;
  for (const auto& [key, text] : values) {
    _fetched[key] = text;
    changed.push_back(key);
  }
  _info.FetchTime = Clock::Utc();
  _info.LastFetchStatus = FetchStatus::Success;
  ConfigUpdated.Raise("", changed);
}
