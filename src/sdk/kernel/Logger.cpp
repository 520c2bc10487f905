/*
 * Writes the SDK's log lines and works out which level applies. Events become Info lines, and
 * Logger::Log drops what is below its level and sends the rest to the engine's log by severity.
 * LoggingSettings keeps an override in the preferences, which wins over the level of the settings
 * asset.
 */
#include "sdk/kernel/Logger.h"

#include "engine/data/Preferences.h"
#include "sdk/data/EnumerationsUtility.h"
#include "sdk/data/JsonUtility.h"

void ILogger::LogEvent(std::string_view serviceName, std::string_view eventName, std::string_view json) {
  if (LogLevel() != Level::Info) return;
  // Blank JSON leaves out the second colon too, so the line ends with the event's name.
  bool blank = json.find_first_not_of(" \t\r\n") == json.npos;
  LogInfo(format("{}: {}{}{}", serviceName, eventName, blank ? "" : ": ", blank ? "" : json));
}

void ILogger::LogEvent(std::string_view serviceName, std::string_view eventName,
                       const engine::Value::Members& properties) {
  // Passed as a function so that the properties are only serialized when the level is Info.
  LogEvent(serviceName, eventName, [&] { return properties.empty() ? "" : JsonUtility::Serialize(properties); });
}

void Logger::Log(Level level, std::string_view text, std::string_view colorHex) {
  // None is 255 and would pass the comparison, so it is refused by name. As a threshold it
  // silences the other three.
  if (level < _logLevel || level == Level::None) return;
  std::string line = format("Tessaro:{}: {}", level == Level::Info ? "I" : level == Level::Warning ? "W" : "E", text);
  if (!colorHex.empty()) line = format("<color={}>{}</color>", colorHex, line);
  if (level == Level::Info) engine::Log::Info(line);
  else if (level == Level::Warning) engine::Log::Warning(line);
  else engine::Log::Error(line);
}

// --- LoggingSettings ---
static constexpr std::string_view LogLevelKey = "TessaroSDK.Logging.LogLevel";

std::optional<TessaroSDK::LogLevel> LoggingSettings::OverridenLogLevel() const {
  Level level;
  if (EnumerationsUtility::TryParse(engine::Preferences::GetText(LogLevelKey), level, true)) return level;
  return {};
}

void LoggingSettings::SetOverridenLogLevel(std::optional<Level> level) {
  // A level equal to the asset's is deleted and not stored, so later changes to the asset still
  // count. With the asset at Warning, Error is stored, while Warning or no level clears the
  // override.
  if (level && *level != EnvironmentLogLevel())
    engine::Preferences::SetText(LogLevelKey, EnumerationsUtility::GetName(*level));
  else engine::Preferences::Delete(LogLevelKey);
}

void LoggingSettings::Describe(Type<LoggingSettings>& type) {
  DescribeBase(type);
  type.Field("EditorLogLevel", &LoggingSettings::EditorLogLevel);
  type.Field("DebugBuildLogLevel", &LoggingSettings::DebugBuildLogLevel);
  type.Field("ReleaseBuildLogLevel", &LoggingSettings::ReleaseBuildLogLevel);
  type.Field("IsIosDebugBuildLogsInConsoleEnabled", &LoggingSettings::IsIosDebugBuildLogsInConsoleEnabled);
}
