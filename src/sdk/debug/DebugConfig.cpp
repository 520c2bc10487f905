/*
 * Holds the fixed tree of debug tabs and finds the path of labels that leads to one of them.
 */
#include "sdk/debug/DebugConfig.h"

namespace TessaroSDK::Module::Debug {

namespace {

TabConfig Group(const char* label, std::initializer_list<const char*> leaves) {
  TabConfig group{label};
  for (const char* leaf : leaves) group.SubTabs.push_back({leaf});
  return group;
}

// Searches depth first and uses path as a stack: a tab adds its label on entry and takes it off
// again when nothing below matches.
bool Find(const TabConfig& tab, const std::string& label, std::vector<std::string>& path) {
  path.push_back(tab.Label);
  if (tab.Label == label) {
    // A group's path goes on to its first leaf: "Settings" gives Base, Settings, Debug.
    for (const TabConfig* at = &tab; !at->SubTabs.empty(); at = &at->SubTabs.front())
      path.push_back(at->SubTabs.front().Label);
    return true;
  }
  for (const TabConfig& below : tab.SubTabs)
    if (Find(below, label, path)) return true;
  path.pop_back();
  return false;
}

}  // namespace

DebugConfig::DebugConfig()
    : Config{"Base",
             {Group("Commands", {"Application", "Analytics", "Remote Config", "Advertising", "Privacy Policy"}),
              Group("Configuration", {"Modules", "IDs", "Package Versions"}),
              Group("Settings", {"Debug", "Performance"})}} {}

bool DebugConfig::TryGetPathToOption(const std::string& label, std::vector<std::string>& path) const {
  path.clear();
  return Find(Config, label, path);
}

}  // namespace TessaroSDK::Module::Debug
