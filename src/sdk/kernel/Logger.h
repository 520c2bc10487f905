#pragma once

#include "engine/data/Value.h"
#include "sdk/kernel/SettingsAsset.h"

namespace TessaroSDK {

enum class LogLevel { Info = 0, Warning = 1, Error = 2, None = 255 };
constexpr auto EnumNames(LogLevel) {
  return std::to_array<EnumName>({{"Info", 0}, {"Warning", 1}, {"Error", 2}, {"None", 255}});
}

}  // namespace TessaroSDK

// The SDK's log: lines like "Tessaro:W: No answer" in the program's own. Any thread may write. A function in the place
// of a text is only called when its line will be printed.
class ILogger {
 public:
  using Level = TessaroSDK::LogLevel;

  virtual ~ILogger() = default;
  virtual Level LogLevel() const = 0;  // the least that is printed
  virtual void SetLogLevel(Level level) = 0;
  virtual void Log(Level level, std::string_view text, std::string_view colorHex = "") = 0;

  template <std::invocable F>
  void Log(Level level, F text, std::string_view colorHex = "") {
    if (level >= LogLevel()) Log(level, std::string_view(text()), colorHex);
  }
  template <class T>
  void LogInfo(const T& text, std::string_view colorHex = "") {
    Log(Level::Info, text, colorHex);
  }
  template <class T>
  void LogWarning(const T& text, std::string_view colorHex = "") {
    Log(Level::Warning, text, colorHex);
  }
  template <class T>
  void LogError(const T& text, std::string_view colorHex = "") {
    Log(Level::Error, text, colorHex);
  }

  // What a service was sent, while the level is Info.
  void LogEvent(std::string_view serviceName, std::string_view eventName, std::string_view json = "");
  template <std::invocable F>
  void LogEvent(std::string_view serviceName, std::string_view eventName, F json) {
    if (LogLevel() == Level::Info) LogEvent(serviceName, eventName, std::string_view(json()));
  }
  void LogEvent(std::string_view serviceName, std::string_view eventName, const engine::Value::Members& properties);
};

class Logger : public ILogger {
 public:
  explicit Logger(Level level) : _logLevel(level) {}
  Level LogLevel() const override { return _logLevel; }
  void SetLogLevel(Level level) override { _logLevel = level; }
  using ILogger::Log;
  void Log(Level level, std::string_view text, std::string_view colorHex = "") override;

 private:
  std::atomic<Level> _logLevel;
};

// How much is logged. The preference "TessaroSDK.Logging.LogLevel" holds the name of a level that stands above this,
// from the next start on.
class LoggingSettings : public SingletonSettingsAsset<LoggingSettings> {
 public:
  using Level = TessaroSDK::LogLevel;
  Level EditorLogLevel = Level::Info;
  Level DebugBuildLogLevel = Level::Info;
  Level ReleaseBuildLogLevel = Level::Warning;
  bool IsIosDebugBuildLogsInConsoleEnabled = true;

  Level CurrentLogLevel() const { return OverridenLogLevel().value_or(EnvironmentLogLevel()); }
  std::optional<Level> OverridenLogLevel() const;
  void SetOverridenLogLevel(std::optional<Level> level);
  // Outside services log in detail only then.
  bool IsExternalSdkInfoLogEnabled() const { return CurrentLogLevel() == Level::Info; }

  static void Describe(Type<LoggingSettings>& type);

 private:
  Level EnvironmentLogLevel() const { return ReleaseBuildLogLevel; }
};
