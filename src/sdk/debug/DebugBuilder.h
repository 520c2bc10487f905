#pragma once

#include "sdk/debug/DebugConfig.h"
#include "sdk/debug/DebugElements.h"
#include "sdk/debug/DebugWidget.h"
#include "sdk/debug/DebugWindow.h"

namespace TessaroSDK::Module::Debug {

struct DebugConstants {
  static constexpr std::string_view DebugObjectsResourcesPath = "DebugObjects";  // below content/data/sdk
  static constexpr std::string_view DebugObjectsEditorPath = "";
};

// The templates that the panel is built from.
class DebugObjects : public DataAsset {
 public:
  Ref<DebugEntry> Entry;
  Ref<DebugCoreView> CoreView;
  Ref<DebugTabPanel> TabPanel;
  Ref<DebugCore::TabView> TabView;
  Ref<DebugCore::DebugTabContent> TabContent;
  Ref<ContentSection> Section;
  Ref<DebugInfo> Info;
  Ref<DebugButton> Button;
  Ref<DebugSlider> Slider;
  Ref<DebugToggle> Toggle;
  Ref<DebugStatus> Status;
  Ref<DebugDropdown> Dropdown;
  Ref<DebugInputField> InputField;

  static void Describe(Type<DebugObjects>& type);
};

// Builds the widget and the window with its tabs and empty pages, and keeps them.
class DebugBuilder {
 public:
  Ref<DebugEntry> Entry;
  Ref<DebugCoreView> CoreView;
  std::map<int, std::vector<Ref<DebugTabPanel>>> TabLevels;        // by depth; the root's row is 0
  std::map<std::string, Ref<DebugCore::DebugTabContent>> Content;  // by the leaf tab's label

  void BuildMenu(const DebugConfig& config, const DebugObjects& objects);

 private:
  void CreateSubTabs(Tab& tab, const TabConfig& config, int depth, const DebugObjects& objects);

  Tab _root;
};

}  // namespace TessaroSDK::Module::Debug
