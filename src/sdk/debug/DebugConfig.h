#pragma once

#include <string>
#include <vector>

namespace TessaroSDK::Module::Debug {

struct TabConfig {
  std::string Label;
  std::vector<TabConfig> SubTabs = {};  // none: a leaf, which has a page
};

// The panel's tree of tabs.
class DebugConfig {
 public:
  DebugConfig();
  const TabConfig Config;  // the root

  // The labels from the root to that tab, and on through first sub-tabs to a leaf. Empty when there is no such tab.
  bool TryGetPathToOption(const std::string& label, std::vector<std::string>& path) const;
};

}  // namespace TessaroSDK::Module::Debug
