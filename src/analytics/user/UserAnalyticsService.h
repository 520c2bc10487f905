#pragma once

#include "analytics/user/UserAnalyticsInfo.h"
#include "sdk/kernel/ServiceLocator.h"

class CmpInfo;
struct TessaroInitInfo;

// The family of events on the player and his device.

// Tells where an installation came from.
class IConversionSource {
 public:
  virtual ~IConversionSource() = default;
  Event<const IConversionSource&, const EventProperties&> OnConversionDataReceived;
  virtual std::string ServiceName() const = 0;
};

class IUserAnalyticsService {
 public:
  virtual ~IUserAnalyticsService() = default;
  virtual const ::UserAnalyticsInfo& UserAnalyticsInfo() const = 0;
  virtual void SendUserInfo() = 0;  // as soon as the device has told its facts
  virtual void SendTessaroSdkInitialized(const TessaroInitInfo& initInfo) = 0;
  virtual void SendCmpClosed(const CmpInfo& info) = 0;
  virtual void SendTryShowUpdateCmp(int formNumber) = 0;
  virtual void RegisterConversionSource(std::shared_ptr<IConversionSource> source) = 0;
};

// Also tells, by itself, of the SDK's start, of going to the background and coming back, and of new ids.
class UserAnalyticsService : public IUserAnalyticsService, public IResolvable {
 public:
  ~UserAnalyticsService() override;
  void ResolveDependencies(ServiceLocator& locator) override;

  const ::UserAnalyticsInfo& UserAnalyticsInfo() const override { return _info; }
  void SendUserInfo() override;
  void SendTessaroSdkInitialized(const TessaroInitInfo& initInfo) override;
  void SendCmpClosed(const CmpInfo& info) override;
  void SendTryShowUpdateCmp(int formNumber) override;
  void RegisterConversionSource(std::shared_ptr<IConversionSource> source) override;

 private:
  void OnDataAvailable();
  void OnForeground();
  void OnBackground();

  ::UserAnalyticsInfo _info;
  std::vector<std::shared_ptr<IConversionSource>> _conversionSources;
};
