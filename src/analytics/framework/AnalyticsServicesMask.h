#pragma once

#include "Common.h"

// A choice among the outside analytics services.
enum class AnalyticsServicesMask {
  None = 0,
  AppMetrica = 1,
  AppsFlyer = 2,
  Firebase = 4,
  Velotrace = 8,
  GameAnalytics = 16,
  Facebook = 32,
  All = 63,
  Minimal = 9
};
constexpr AnalyticsServicesMask operator|(AnalyticsServicesMask a, AnalyticsServicesMask b) {
  return AnalyticsServicesMask(int(a) | int(b));
}

// Filters and parameters know a service by its name, which is that of its flag.
class AnalyticsServicesMaskExtensions {
 public:
  static bool IncludesService(AnalyticsServicesMask mask, std::string_view serviceName);
  static std::vector<std::string> ResolveServiceNames(AnalyticsServicesMask mask);  // lowest flag first
};
