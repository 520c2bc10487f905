/*
 * Lists the watchdog's settings by name for the table of types, the switch for the whole watchdog
 * apart from the values handed to it.
 */
#include "sdk/watchdog/AnrCheckerSettings.h"

void CheckerSettings::Describe(Type<CheckerSettings>& type) {
  type.Field("CheckInterval", &CheckerSettings::CheckInterval);
  type.Field("CheckTimeout", &CheckerSettings::CheckTimeout);
  type.Field("HealthCheckTimeout", &CheckerSettings::HealthCheckTimeout);
  type.Field("UseAutoKilling", &CheckerSettings::UseAutoKilling);
  type.Field("UseAutoRestart", &CheckerSettings::UseAutoRestart);
  type.Field("LogAllThreads", &CheckerSettings::LogAllThreads);
  type.Field("MaxLinesNumberForStackTraceCache", &CheckerSettings::MaxLinesNumberForStackTraceCache);
  type.Field("AnalyticsVerbosityLevel", &CheckerSettings::AnalyticsVerbosityLevel);
  type.Field("LogLevel", &CheckerSettings::LogLevel);
}

void AnrCheckerSettings::Describe(Type<AnrCheckerSettings>& type) {
  DescribeBase(type);
  type.Field("IsEnabled", &AnrCheckerSettings::IsEnabled);
  // The member has the same name as its type, and its own fields are those described above.
  type.Field("CheckerSettings", &AnrCheckerSettings::CheckerSettings);
}
