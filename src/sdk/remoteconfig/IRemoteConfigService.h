#pragma once

#include "sdk/remoteconfig/IRemoteConfig.h"

// Something that gets new values when it is told to.
class IFetchable {
 public:
  virtual ~IFetchable() = default;
  Event<> Fetched;
  Event<> ValuesUpdated;  // the publisher has changed them meanwhile
  Event<const RemoteConfigError&> FetchError;

  virtual void Fetch() = 0;
  virtual void CancelFetch() = 0;
};

// Where the remote values come from. Everything happens on the main thread.
class IRemoteConfigService : public IRemoteConfigStatus,
                             public IValuesGetter,
                             public IValuesCollector,
                             public IFetchable {
 public:
  virtual std::string ServiceName() const = 0;        // short, for reports: "FBS"
  virtual std::string RemoteConfigLabel() const = 0;  // at the start of its log lines
  virtual void Initialize(const ConfigValues& defaults) = 0;
};

// Tells when the publisher has changed values.
class IRemoteConfigUpdateListener {
 public:
  virtual ~IRemoteConfigUpdateListener() = default;
  Event<> Updated;
  virtual void StartTracking() = 0;
  virtual void StopTracking() = 0;
};

// Reports what happens to the values.
class IRemoteConfigAnalyticsService {
 public:
  using Values = std::map<std::string, std::string>;
  virtual ~IRemoteConfigAnalyticsService() = default;
  virtual void SendRemotesRequested(const std::string& serviceName) = 0;
  virtual void SendRemotesResponse(const std::string& serviceName, const Values& values) = 0;
  virtual void SendRemotesResponseError(const std::string& serviceName, const std::string& errorMessage) = 0;
  virtual void SendRemotesUpdate(const std::string& serviceName, const Values& values) = 0;
};

// What such services have in common.
class AbstractRemoteConfigService : public IRemoteConfigService {
 public:
  ~AbstractRemoteConfigService() override;
  std::string RemoteConfigLabel() const override { return "[RemoteConfig] "; }
  RemoteConfigStatus Status() const override { return _status; }
  void Initialize(const ConfigValues& defaults) override;

 protected:
  // The publisher has changed values: calls back once they are in force.
  virtual void UpdateValues(std::function<void()> done) { done(); }
  virtual void CacheKeys() = 0;
  virtual RemoteConfigStatus GetActualStatus() = 0;
  void SetStatus(RemoteConfigStatus status);  // tells it also when it is the same
  void NotifyFetchCompleted();
  void NotifyFetchFailed(RemoteConfigError::Types type, const std::string& text);

 private:
  void OnUpdated();

  RemoteConfigStatus _status = RemoteConfigStatus::NotInitialized;
  IRemoteConfigUpdateListener* _updateListener = nullptr;
};
