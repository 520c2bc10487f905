/*
 * Makes the debug widget and window from templates, then walks the config tree and turns it into
 * tabs and pages. A tab with sub-tabs gets a panel that lists them, a leaf gets an empty page, and
 * both start inactive. The window must exist before the walk, since panels and pages are placed
 * under its parents.
 */
#include "sdk/debug/DebugBuilder.h"

namespace TessaroSDK::Module::Debug {

void DebugObjects::Describe(Type<DebugObjects>& type) {
  type.Base<DataAsset>();
  type.Field("_debugEntry", &DebugObjects::Entry);
  type.Field("_debugCoreView", &DebugObjects::CoreView);
  type.Field("_debugTabPanel", &DebugObjects::TabPanel);
  type.Field("_tabView", &DebugObjects::TabView);
  type.Field("_tabContent", &DebugObjects::TabContent);
  type.Field("_contentSection", &DebugObjects::Section);
  type.Field("_debugInfo", &DebugObjects::Info);
  type.Field("_debugButton", &DebugObjects::Button);
  type.Field("_debugSlider", &DebugObjects::Slider);
  type.Field("_debugToggle", &DebugObjects::Toggle);
  type.Field("_debugStatus", &DebugObjects::Status);
  type.Field("_debugDropdown", &DebugObjects::Dropdown);
  type.Field("_debugInputField", &DebugObjects::InputField);
}

void DebugBuilder::BuildMenu(const DebugConfig& config, const DebugObjects& objects) {
  Entry = Object::Instantiate(objects.Entry.Get());
  Entry->Self()->Name = "SdkWidget";
  Entry->Self()->KeepAcrossScenes();
  CoreView = Object::Instantiate(objects.CoreView.Get());
  CoreView->Self()->Name = "SdkPanel";
  _root.Label = config.Config.Label;
  CreateSubTabs(_root, config.Config, 0, objects);
}

void DebugBuilder::CreateSubTabs(Tab& tab, const TabConfig& config, int depth, const DebugObjects& objects) {
  if (config.SubTabs.empty()) {
    DebugCore::DebugTabContent* page = Object::Instantiate(objects.TabContent.Get(), CoreView->ContentParent());
    page->Self()->Name = tab.Label;
    page->Self()->SetActive(false);
    // Leaf labels must differ across the whole tree, since a second page of the same label would
    // replace the first here.
    Content[tab.Label] = page;
    return;
  }
  DebugTabPanel* panel = Object::Instantiate(objects.TabPanel.Get(), CoreView->TabsParent());
  panel->Init(tab, objects.TabView.Get());
  panel->Self()->SetActive(false);
  TabLevels[depth].push_back(panel);
  for (const TabConfig& below : config.SubTabs) {
    // The Tab is allocated on its own, so this reference stays good while SubTabs grows in later
    // rounds.
    Tab& subTab = *tab.SubTabs.emplace_back(new Tab{below.Label, panel, {}});
    panel->AddTab(subTab);
    CreateSubTabs(subTab, below, depth + 1, objects);
  }
}

}  // namespace TessaroSDK::Module::Debug
