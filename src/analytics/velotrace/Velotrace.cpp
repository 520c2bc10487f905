/*
 * Passes each call on to the platform under one instance name, after turning properties into JSON
 * and writing a log line where there is one. The only state is the log flag and the reference to
 * the platform; nothing is queued or checked here, so the order of calls is up to the owner. The
 * library name is set in the constructor and therefore reaches the platform before Init can.
 */
#include "analytics/velotrace/Velotrace.h"

using Members = engine::Value::Members;

namespace {

// The platform tells clients apart by this name, so the calls that belong together must all use
// the same one.
const std::string Instance = "$default_instance";

#ifdef NDEBUG
constexpr bool IsDebugBuild = false;
#else
constexpr bool IsDebugBuild = true;
#endif

// Null properties become an empty object, so that the platform gets an object to read and not the
// word null. AsciiOnly keeps other characters out of the raw text.
std::string JsonOf(const EventProperties& properties) {
  return properties.IsNull() ? "{}" : engine::WriteJson(properties, {.AsciiOnly = true});
}

}  // namespace

template <class... Parts>
void Velotrace::Log(std::string_view pattern, const Parts&... parts) const {
  // The pattern is known only at run time, so fmt cannot check it when compiling: a pattern that
  // does not fit its arguments throws, and only while the log is on.
  if (_isLogEnabled) engine::Log::Info(format(fmt::runtime(pattern), parts...));
}

// The platform is kept by reference and must outlive the client. The build decides about the log
// until EnableLog is called.
Velotrace::Velotrace(IVelotracePlatform& platform) : _velotrace(platform), _isLogEnabled(IsDebugBuild) {
  SetLibraryName("velotrace-cpp");
}

// --- setting it up ---
void Velotrace::SetLibraryName(const std::string& name) { _velotrace.SetLibraryName(Instance, name); }

void Velotrace::Init(const std::string& apiKey) {
  Log("VELOTRACE Package version: 1.12.0");
  // The version is asked for even when the log is off, because the argument is worked out before
  // Log looks at the flag.
  Log("VELOTRACE Native library version: {}", _velotrace.GetLibraryVersion(Instance));
  _velotrace.Init(Instance, apiKey);
}

void Velotrace::EnableLog(bool value) {
  // The flag changes before the message, so switching the log on is logged and switching it off is
  // not.
  _isLogEnabled = value;
  Log("VELOTRACE: EnableLog {}", value);
  _velotrace.EnableLog(Instance, value);
}

void Velotrace::SetServer(const std::string& value) {
  Log("VELOTRACE:  SetServer {}", value);
  _velotrace.SetServer(Instance, value);
}

void Velotrace::SetPrivacyRestrictionCoppa(bool value) {
  Log(value ? "VELOTRACE: COPPA enabled" : "VELOTRACE: disableCoppaControl");
  _velotrace.SetCoppaEnabled(Instance, value);
}

void Velotrace::SetMinTimeBetweenSessionsMillis(int64_t milliseconds) {
  Log("VELOTRACE:  minTimeBetweenSessionsMillis {}", milliseconds);
  _velotrace.SetMinTimeBetweenSessionsMillis(Instance, milliseconds);
}

void Velotrace::SetTrackingOptions(const std::optional<std::map<std::string, bool>>& options) {
  // No options at all means no call, and the platform keeps what it has. An empty map does make
  // the call.
  if (!options) return;
  const std::string json = JsonOf(Members(options->begin(), options->end()));
  Log("VELOTRACE setting tracking options {}", json);
  _velotrace.SetTrackingOptions(Instance, json);
}

// --- events ---
void Velotrace::SendEvent(const std::string& evt) {
  // Without properties the platform's shorter LogEvent is used, and no "{}" is sent.
  Log("VELOTRACE sendEvent {}", evt);
  _velotrace.LogEvent(Instance, evt);
}

void Velotrace::SendEvent(const std::string& evt, const EventProperties& properties) {
  // The JSON is made once, so the log shows exactly the text that the platform gets.
  const std::string json = JsonOf(properties);
  Log("VELOTRACE sendEvent {} with properties {}", evt, json);
  _velotrace.LogEvent(Instance, evt, json);
}

void Velotrace::SendEvent(const std::string& evt, const EventProperties& properties, bool outOfSession) {
  const std::string json = JsonOf(properties);
  Log("VELOTRACE sendEvent {} with properties {} and outOfSession {}", evt, json, outOfSession);
  _velotrace.LogEvent(Instance, evt, json, outOfSession);
}

void Velotrace::ForceSendEvents() { _velotrace.ForceSendEvents(Instance); }

// --- what they belong to ---
void Velotrace::SetAppsFlyerId(const std::string& id) {
  Log("VELOTRACE: Set AppsFlyerId: {}", id);
  _velotrace.SetAppsFlyerId(Instance, id);
}

void Velotrace::SetAbProperties(const std::string& remoteServiceAbbreviation,
                                const std::map<std::string, std::string>& properties) {
  // A std::map is walked in the order of its keys, so equal properties are listed in the same
  // order.
  const std::string json = JsonOf(Members(properties.begin(), properties.end()));
  Log("VELOTRACE: set ab properties for {} with properties {}", remoteServiceAbbreviation, json);
  _velotrace.SetAbProperties(Instance, remoteServiceAbbreviation, json);
}

void Velotrace::RemoveAbProperties() {
  Log("VELOTRACE: Remove Ab Properties");
  _velotrace.ClearAbProperties(Instance);
}

void Velotrace::SetGameLevelNumber(int level, std::optional<int> stage) {
  // Two messages, because an empty stage has no value to print: level 7 with stage 2 logs both
  // numbers, level 7 alone logs one. The platform gets the optional itself and can tell the two
  // cases apart.
  if (stage) Log("VELOTRACE: Set level_number {} and level_stage {}", level, *stage);
  else Log("VELOTRACE: Set level_number {}", level);
  _velotrace.SetGameLevelNumber(Instance, level, stage);
}
