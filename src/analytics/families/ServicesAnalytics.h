/*
 * Declares, for each family, the service that is called and the interface its providers implement;
 * the service passes the call from one to the other. Remote values, answers and deep links also
 * get a provider class that sends events, while A/B tests have the interface alone.
 * IResponseHandler is a source of such reports: it announces answers as ServiceResponseData to
 * whoever has subscribed.
 */
#pragma once

#include "analytics/framework/AnalyticsFamily.h"
#include "sdk/abtests/AbTests.h"
#include "sdk/remoteconfig/IRemoteConfigService.h"

// Four small families on what other outside services do: remote values, answers to requests, deep links, A/B tests.

// --- remote values ---
class IRemoteConfigAnalytics {
 public:
  using Values = IRemoteConfigAnalyticsService::Values;
  virtual ~IRemoteConfigAnalytics() = default;
  virtual void SendRemotesRequested(const std::string& serviceName) = 0;
  // Separate from SendRemotesUpdate, though both carry the values, so providers can name the two
  // events differently.
  virtual void SendRemotesResponse(const std::string& serviceName, const Values& values) = 0;
  virtual void SendRemotesResponseError(const std::string& serviceName, const std::string& errorMessage) = 0;
  virtual void SendRemotesUpdate(const std::string& serviceName, const Values& values) = 0;
};

class RemoteConfigAnalyticsService : public IRemoteConfigAnalyticsService {
 public:
  void SendRemotesRequested(const std::string& serviceName) override;
  void SendRemotesResponse(const std::string& serviceName, const Values& values) override;
  void SendRemotesResponseError(const std::string& serviceName, const std::string& errorMessage) override;
  void SendRemotesUpdate(const std::string& serviceName, const Values& values) override;
};

class AbstractRemoteConfigAnalytics : public ProviderAnalytics, public IRemoteConfigAnalytics {
 public:
  using ProviderAnalytics::ProviderAnalytics;
  void SendRemotesRequested(const std::string& serviceName) override;
  void SendRemotesResponse(const std::string& serviceName, const Values& values) override;
  void SendRemotesResponseError(const std::string& serviceName, const std::string& errorMessage) override;
  void SendRemotesUpdate(const std::string& serviceName, const Values& values) override;
};

// --- answers to requests ---
struct ServiceResponseData {
  std::string ServiceName, RequestName;
  // 0 until a code is set; as that isn't 200, such an answer would be reported if sent on.
  int Code = 0;
  std::string Description;
  // Compares all four fields, so two answers that differ just in Description are unequal.
  bool operator==(const ServiceResponseData&) const = default;
};

// A service that tells how its requests were answered.
class IResponseHandler {
 public:
  // Lets a handler be deleted through this interface; RequestResponseReceived goes with it, so
  // subscribers can't use the event after that.
  virtual ~IResponseHandler() = default;
  Event<const ServiceResponseData&> RequestResponseReceived;
};

class IServiceResponseAnalyticsService {
 public:
  virtual ~IServiceResponseAnalyticsService() = default;
  // A code of 200 isn't reported.
  virtual void SendResponseFromService(const std::string& serviceName, const std::string& requestName, int code,
                                       const std::string& message) = 0;
};

class IServiceResponseAnalytics {
 public:
  virtual ~IServiceResponseAnalytics() = default;
  // Gets no 200 by way of the service; an implementation called directly must reckon with one, as
  // the filter isn't here.
  virtual void SendServiceResponse(const std::string& serviceName, const std::string& requestName, int code,
                                   const std::string& message) = 0;
};

class ServiceResponseAnalyticsService : public IServiceResponseAnalyticsService {
 public:
  void SendResponseFromService(const std::string& serviceName, const std::string& requestName, int code,
                               const std::string& message) override;
};

// Adds the sending to IServiceResponseAnalytics; which answers are worth reporting is decided
// before, in the service.
class AbstractServicesResponseAnalytics : public ProviderAnalytics, public IServiceResponseAnalytics {
 public:
  using ProviderAnalytics::ProviderAnalytics;
  void SendServiceResponse(const std::string& serviceName, const std::string& requestName, int code,
                           const std::string& message) override;
};

// --- deep links ---
class IDeepLinkNotices {
 public:
  virtual ~IDeepLinkNotices() = default;
  // The data come as ready properties, so a caller must turn its link into EventProperties first.
  virtual void SendDeepLinkReceived(const std::string& sourceServiceName, const EventProperties& deepLink) = 0;
};
class IDeepLinkAnalyticsService : public IDeepLinkNotices {};
class IDeepLinkAnalytics : public IDeepLinkNotices {};

class DeepLinkAnalyticsService : public IDeepLinkAnalyticsService {
 public:
  void SendDeepLinkReceived(const std::string& sourceServiceName, const EventProperties& deepLink) override;
};

// Reports the links of the attribution service, and no others.
class CommonDeepLinkAnalytics : public ProviderAnalytics, public IDeepLinkAnalytics {
 public:
  using ProviderAnalytics::ProviderAnalytics;
  void SendDeepLinkReceived(const std::string& sourceServiceName, const EventProperties& deepLink) override;
};

// --- A/B tests ---
class IAbTestsAnalytics {
 public:
  virtual ~IAbTestsAnalytics() = default;
  // The abbreviation goes along with each set, so a provider can tell the properties of one remote
  // service from another's.
  virtual void SetAbProperties(const std::string& remoteServiceAbbreviation,
                               const std::map<std::string, std::string>& properties) = 0;
  virtual void RemoveAbProperties() = 0;
};

// Keeps no record of what was set; RemoveAbProperties relies on the providers to know what to
// remove.
class AbTestsAnalyticsService : public IAbTestsAnalyticsService {
 public:
  void SetAbProperties(const std::string& remoteServiceAbbreviation,
                       const std::map<std::string, std::string>& properties) override;
  void RemoveAbProperties() override;
};
