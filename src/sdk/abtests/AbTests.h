#pragma once

#include "sdk/abtests/AbTestData.h"
#include "sdk/kernel/ServiceInstaller.h"

class IRemoteConfig;
enum class RemoteConfigStatus;

// Tells the analytics services which tests the player takes part in.
class IAbTestsAnalyticsService {
 public:
  virtual ~IAbTestsAnalyticsService() = default;
  // Groups by the names of their tests.
  virtual void SetAbProperties(const std::string& remoteServiceAbbreviation,
                               const std::map<std::string, std::string>& properties) = 0;
  virtual void RemoveAbProperties() = 0;
};

// Hands the tests on to analytics.
class AbTestControl {
 public:
  AbTestControl();
  ~AbTestControl();

 private:
  void Listen();
  void Apply(const AbTestData& data);

  IAbTestsAnalyticsService* _analytics = nullptr;
  AbTestData* _data = nullptr;
};

// Reads the tests from the remote values. Each service that has such values does it in its own way.
class AbTestInstallerBase : public AbstractServiceInstaller {
 public:
  InstallerPriority Priority() const override { return InstallerPriority::Default; }

 protected:
  void Install() override;
  virtual void UpdateABTestData() = 0;
  IRemoteConfig* RemoteConfig() const { return _remoteConfig; }

 private:
  void OnStatusChanged(RemoteConfigStatus status);
  IRemoteConfig* _remoteConfig = nullptr;
};
