/*
 * Matches service names with mask bits through one table, whose numbers must equal those of
 * AnalyticsServicesMask.
 */
#include "analytics/framework/AnalyticsServicesMask.h"

namespace {

constexpr EnumName Services[] = {{"AppMetrica", 1}, {"AppsFlyer", 2},      {"Firebase", 4},
                                 {"Velotrace", 8},  {"GameAnalytics", 16}, {"Facebook", 32}};

}  // namespace

bool AnalyticsServicesMaskExtensions::IncludesService(AnalyticsServicesMask mask, std::string_view serviceName) {
  if (serviceName.empty()) return false;
  // All admits even a name that the table lacks, whereas ResolveServiceNames lists table names
  // only.
  if (mask == AnalyticsServicesMask::All) return true;
  for (const auto& [name, flag] : Services)
    if (name == serviceName) return int(mask) & flag;
  return false;
}

std::vector<std::string> AnalyticsServicesMaskExtensions::ResolveServiceNames(AnalyticsServicesMask mask) {
  std::vector<std::string> names;
  // Minimal is 9, or 1 + 8, and gives AppMetrica and Velotrace.
  for (const auto& [name, flag] : Services)
    if (int(mask) & flag) names.emplace_back(name);
  return names;
}
