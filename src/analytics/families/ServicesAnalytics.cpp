/*
 * Passes on what outside services report, in four families: each service hands the call to its
 * providers, and for three of them a class here turns it into an event. Two places filter.
 * Successful answers stop in the service, before a provider hears of them, while deep links from
 * other sources stop in the provider. A/B properties are just handed on, and no event is built
 * from them here.
 */
#include "analytics/families/ServicesAnalytics.h"

#include "sdk/kernel/Logger.h"

using Members = engine::Value::Members;

// --- remote values ---
void RemoteConfigAnalyticsService::SendRemotesRequested(const std::string& serviceName) {
  NotifyProviders<IRemoteConfigAnalytics>(&IRemoteConfigAnalytics::SendRemotesRequested, serviceName);
}

void RemoteConfigAnalyticsService::SendRemotesResponse(const std::string& serviceName, const Values& values) {
  NotifyProviders<IRemoteConfigAnalytics>(&IRemoteConfigAnalytics::SendRemotesResponse, serviceName, values);
}

void RemoteConfigAnalyticsService::SendRemotesResponseError(const std::string& serviceName,
                                                            const std::string& errorMessage) {
  NotifyProviders<IRemoteConfigAnalytics>(&IRemoteConfigAnalytics::SendRemotesResponseError, serviceName, errorMessage);
}

void RemoteConfigAnalyticsService::SendRemotesUpdate(const std::string& serviceName, const Values& values) {
  NotifyProviders<IRemoteConfigAnalytics>(&IRemoteConfigAnalytics::SendRemotesUpdate, serviceName, values);
}

void AbstractRemoteConfigAnalytics::SendRemotesRequested(const std::string& serviceName) {
  // No custom parameters go with the remote-value events; the service's name is there as "source"
  // in all four.
  Send("remote_config_request", Members{{"source", serviceName}});
}

void AbstractRemoteConfigAnalytics::SendRemotesResponse(const std::string& serviceName, const Values& values) {
  // The values are copied into a nested object under "config_params", so their names can't clash
  // with "source".
  Send("remote_config_response",
       Members{{"source", serviceName}, {"config_params", Members(values.begin(), values.end())}});
}

void AbstractRemoteConfigAnalytics::SendRemotesResponseError(const std::string& serviceName,
                                                             const std::string& errorMessage) {
  // The message text goes out under the name "error_type".
  Send("remote_config_response_error", Members{{"source", serviceName}, {"error_type", errorMessage}});
}

void AbstractRemoteConfigAnalytics::SendRemotesUpdate(const std::string& serviceName, const Values& values) {
  Send("remote_config_update",
       Members{{"source", serviceName}, {"config_params", Members(values.begin(), values.end())}});
}

// --- answers to requests ---
void ServiceResponseAnalyticsService::SendResponseFromService(const std::string& serviceName,
                                                              const std::string& requestName, int code,
                                                              const std::string& message) {
  // Just 200 counts as success: a 204 is still reported. The return ends the method before the
  // providers are notified.
  if (code == 200)
    return Tessaro::Logger().LogInfo(
        format("Ignore response from {} because it was successful (code 200)", serviceName));
  NotifyProviders<IServiceResponseAnalytics>(&IServiceResponseAnalytics::SendServiceResponse, serviceName, requestName,
                                             code, message);
}

void AbstractServicesResponseAnalytics::SendServiceResponse(const std::string& serviceName,
                                                            const std::string& requestName, int code,
                                                            const std::string& message) {
  EventProperties properties = Members{{"service_name", serviceName}};
  // Empty texts are left out, so a 404 without request name or message gives just "service_name"
  // and "code".
  if (!requestName.empty()) properties.Set("request_name", requestName);
  properties.Set("code", code);
  if (!message.empty()) properties.Set("message", message);
  Send("service_response", std::move(properties));
}

// --- deep links and A/B tests ---
void DeepLinkAnalyticsService::SendDeepLinkReceived(const std::string& sourceServiceName,
                                                    const EventProperties& deepLink) {
  NotifyProviders<IDeepLinkAnalytics>(&IDeepLinkNotices::SendDeepLinkReceived, sourceServiceName, deepLink);
}

void CommonDeepLinkAnalytics::SendDeepLinkReceived(const std::string& sourceServiceName,
                                                   const EventProperties& deepLink) {
  // Case is ignored, so "AppsFlyer" matches too; a link from another source is dropped without a
  // log entry. The link's data are the event's properties, as they came.
  if (engine::EqualsIgnoreCase(sourceServiceName, "appsflyer")) Send("appsflyer_deeplink_received", deepLink);
}

void AbTestsAnalyticsService::SetAbProperties(const std::string& remoteServiceAbbreviation,
                                              const std::map<std::string, std::string>& properties) {
  NotifyProviders<IAbTestsAnalytics>(&IAbTestsAnalytics::SetAbProperties, remoteServiceAbbreviation, properties);
}

// Takes no abbreviation, so it can't be limited to the properties of one remote service.
void AbTestsAnalyticsService::RemoveAbProperties() {
  NotifyProviders<IAbTestsAnalytics>(&IAbTestsAnalytics::RemoveAbProperties);
}
