/*
 * Starts the Velotrace client and forwards events and settings to it. The client does not exist
 * before Initialize, so the setters go through OnceStarted, under a name for each call. Events
 * take their own way through SendEventToService, which uses the client directly.
 */
#include "analytics/velotrace/VelotraceService.h"

#include "sdk/kernel/Logger.h"

void VelotraceSettings::Describe(Type<VelotraceSettings>& type) {
  // The fields of the base class are described first, then the two stored here by the names they
  // have in the settings file.
  DescribeBase(type);
  type.Field("_apiKey", &VelotraceSettings::_apiKey);
  type.Field("_serverName", &VelotraceSettings::_serverName);
}

void VelotraceService::Initialize(bool isTrackingEnabled) {
  AbstractAnalyticsService::Initialize(isTrackingEnabled);
  Tessaro::Logger().LogInfo("Initialize Velotrace");
  const VelotraceSettings& settings = VelotraceSettings::Instance();
  // A new client logs according to the build, so EnableLog follows at once and its setting holds
  // for the calls after it. Server and privacy are set before Init. Success is reported last, when
  // the client is ready for whoever waits for it.
  _client.emplace();
  _client->EnableLog(LoggingSettings::Instance().IsExternalSdkInfoLogEnabled());
  _client->SetServer(settings.AndroidServerName());
  _client->SetPrivacyRestrictionCoppa(false);
  _client->Init(settings.AndroidApiKey());
  InvokeOnServiceInitialized(InitializationStatus::Success);
}

void VelotraceService::SendEventToService(const std::string& eventName, const EventProperties& properties, bool force) {
  // Uses the client without a test, so Initialize must have run.
  _client->SendEvent(eventName, properties);
  Tessaro::Logger().LogEvent(ServiceName(), eventName, properties.Fields());
  if (force) ForceSendEvents();
}

void VelotraceService::ForceSendEvents() {
  OnceStarted("ForceSendEvents", [this] {
    _client->ForceSendEvents();
    Tessaro::Logger().LogInfo(ServiceName() + ": Force Send Events");
  });
}

void VelotraceService::SetAbProperties(const std::string& remoteServiceAbbreviation,
                                       const std::map<std::string, std::string>& properties) {
  // The arguments are captured by copy, because the call may run later, when the caller's
  // references are gone. The setters below do the same.
  OnceStarted("SetAbProperties", [=, this] { _client->SetAbProperties(remoteServiceAbbreviation, properties); });
}

void VelotraceService::RemoveAbProperties() {
  OnceStarted("RemoveAbProperties", [this] { _client->RemoveAbProperties(); });
}

void VelotraceService::SetAppsFlyerId(const std::string& id) {
  OnceStarted("SetAppsFlyerId", [=, this] { _client->SetAppsFlyerId(id); });
}

void VelotraceService::SetGameLevelNumber(int level, std::optional<int> stage) {
  OnceStarted("SetGameLevelNumber", [=, this] { _client->SetGameLevelNumber(level, stage); });
}

void VelotraceService::SetMinTimeBetweenSessionsMillis(int64_t milliseconds) {
  OnceStarted("SetMinTimeBetweenSessionsMillis", [=, this] { _client->SetMinTimeBetweenSessionsMillis(milliseconds); });
}
