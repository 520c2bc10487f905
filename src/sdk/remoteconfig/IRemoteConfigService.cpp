/*
 * Holds what the remote services share: their status, the link to the update listener and the
 * events that end a fetch. Initialize connects the listener, a completed fetch starts its
 * tracking, and the destructor undoes both.
 */
#include "sdk/remoteconfig/IRemoteConfigService.h"

#include "sdk/data/EnumerationsUtility.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

AbstractRemoteConfigService::~AbstractRemoteConfigService() {
  if (!_updateListener) return;
  _updateListener->Updated.Remove(this, &AbstractRemoteConfigService::OnUpdated);
  _updateListener->StopTracking();
}

void AbstractRemoteConfigService::Initialize(const ConfigValues&) {
  _updateListener = Tessaro::ServiceLocator().Resolve<IRemoteConfigUpdateListener>();
  if (_updateListener) _updateListener->Updated.Add(this, &AbstractRemoteConfigService::OnUpdated);
}

void AbstractRemoteConfigService::SetStatus(RemoteConfigStatus status) {
  Tessaro::Logger().LogInfo([&] {
    return format("{} new remote service status: {}, old: {}", RemoteConfigLabel(),
                  EnumerationsUtility::GetName(status), EnumerationsUtility::GetName(_status));
  });
  // Set before the event, which is raised even when the status stays the same.
  _status = status;
  StatusChanged.Raise(status);
}

void AbstractRemoteConfigService::OnUpdated() {
  // Updates are ignored until a first fetch has ended, well or badly.
  if (_status == RemoteConfigStatus::NotInitialized) return;
  UpdateValues([this] {
    SetStatus(RemoteConfigStatus::Remotes);
    ValuesUpdated.Raise();
    Tessaro::Logger().LogInfo([&] {
      std::string values;
      for (const auto& [key, value] : GetAllKeyValues())
        values += format("{}{}: {}", values.empty() ? "" : ", ", key, value.StringValue);
      return format("{}Remote updated values: {}", RemoteConfigLabel(), values);
    });
  });
}

void AbstractRemoteConfigService::NotifyFetchCompleted() {
  if (_updateListener) _updateListener->StartTracking();
  // Keys and status are renewed before Fetched, so its listeners find both up to date.
  CacheKeys();
  SetStatus(GetActualStatus());
  Fetched.Raise();
}

void AbstractRemoteConfigService::NotifyFetchFailed(RemoteConfigError::Types type, const std::string& text) {
  // A failure renews them too, as values from earlier may still be usable.
  CacheKeys();
  SetStatus(GetActualStatus());
  FetchError.Raise({type, text});
}
