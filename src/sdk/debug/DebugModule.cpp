/*
 * Keeps the debug module's settings and registers this folder's types. The module's switches live
 * in a settings asset, while a developer's own choices go to the preferences.
 */
#include "sdk/debug/DebugModule.h"

#include "engine/data/Preferences.h"
#include "sdk/debug/TSSDKDebug.h"
#include "sdk/kernel/Tessaro.h"

using engine::Preferences;

namespace TessaroSDK::Module::Debug {

// --- settings ---
void DebugModuleSettings::SetIsDebugEnabled(bool enabled) {
  // The new value is stored before the event, so a listener that asks IsDebugEnabled gets it.
  // Setting the same value again raises nothing.
  if (std::exchange(_isDebugEnabled, enabled) != enabled) OnDebugAvailabilityStatusChanged.Raise(enabled);
}

void DebugModuleSettings::Describe(Type<DebugModuleSettings>& type) {
  DescribeBase(type);
  type.Field("_isDebugEnabled", &DebugModuleSettings::_isDebugEnabled);
  type.Field("_expandDebugPanelByDefault", &DebugModuleSettings::_expandDebugPanelByDefault);
}

// Flags are stored as 1 or 0, and a number above 0 reads as true.
bool DebugSettings::IsFold() { return Preferences::GetInt("DebugFolding") > 0; }
void DebugSettings::SetIsFold(bool fold) { Preferences::SetInt("DebugFolding", fold); }
// 30 applies until a size is stored.
int DebugSettings::FontSize() { return Preferences::GetInt("DebugFontSize", 30); }
void DebugSettings::SetFontSize(int size) { Preferences::SetInt("DebugFontSize", size); }
bool DebugSettings::IsDebugModules() { return Preferences::GetInt("DebugModules") > 0; }
void DebugSettings::SetIsDebugModules(bool debug) { Preferences::SetInt("DebugModules", debug); }

std::string PackageData::PackageInfo::DebugName() const {
  constexpr std::string_view Prefix = "TessaroSDK.";
  std::string name = DisplayName;
  // After a cut the search goes on from the same place, where the rest has moved up:
  // "TessaroSDK.TessaroSDK.Ads" becomes "Ads".
  for (size_t at = 0; (at = name.find(Prefix, at)) != name.npos;) name.erase(at, Prefix.size());
  return name;
}

void PackageData::PackageInfo::Describe(Type<PackageInfo>& type) {
  type.Field("Package", &PackageInfo::Package);
  type.Field("DisplayName", &PackageInfo::DisplayName);
  type.Field("Version", &PackageInfo::Version);
}

void PackageData::Describe(Type<PackageData>& type) {
  DescribeBase(type);
  type.Field("_packages", &PackageData::_packages);
}

// --- the module ---
TSSDKDebug& DebugRegistrarBase::Debug() { return TSSDKDebug::Instance(); }

void RegisterTypes() {
  // A base comes before the types that name it in Describe, as DebugStatus does before
  // DebugToggle.
  Types::Add<DebugObjectWithStateUpdate, DebugButton, DebugInfo, DebugSlider, DebugStatus, DebugToggle, DebugDropdown,
             DebugInputField>();
  Types::Add<DebugCoreView, ContentSection, DebugCore::TabView, DebugCore::DebugTabContent, DebugTabPanel>();
  Types::Add<DebugEntry, Draggable, DebugWidget, FpsCounter>();
  Types::Add<DebugObjects, DebugModuleSettings, PackageData>();
}

}  // namespace TessaroSDK::Module::Debug
