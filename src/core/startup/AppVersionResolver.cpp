/*
 * Runs the repair steps that an update calls for. Resolve compares the stored version with
 * ProgramVersion, lets NeedResolve decide for each module, runs those that apply in list order,
 * and then stores the current version. If a step that ran asks for it, the first scene is loaded
 * again.
 */
#include "core/startup/AppVersionResolver.h"

#include "Version.h"
#include "engine/data/Preferences.h"

void AppVersionResolver::Describe(Type<AppVersionResolver>& type) {
  type.Field("_appVerSaveKey", &AppVersionResolver::_appVerSaveKey);
  type.Field("_resolverModules", &AppVersionResolver::_resolverModules);
}

std::string AppVersionResolver::GetStoredVersion() const { return engine::Preferences::GetText(_appVerSaveKey, "0"); }

std::vector<int> AppVersionResolver::ParseVersion(std::string_view version) {
  std::vector<int> parts;
  // The bound includes the end of the text, so an empty last part counts as well: "3." has two
  // parts. Of a part like "8b" only the leading 8 is read.
  for (size_t begin = 0; begin <= version.size();) {
    size_t end = std::min(version.find('.', begin), version.size());
    std::string_view part = version.substr(begin, end - begin);
    int number = 0;
    engine::ParseInt(part.substr(0, part.find_first_not_of("0123456789")), number);
    parts.push_back(number);
    begin = end + 1;
  }
  return parts;
}

bool AppVersionResolver::IsNewerVersion(std::string_view oldVersion, std::string_view newVersion) {
  std::vector<int> older = ParseVersion(oldVersion), newer = ParseVersion(newVersion);
  // The shorter list is filled with zeros, so "3.8" and "3.8.0" are equal and neither is newer.
  // Parts compare as numbers, which puts 3.10 after 3.9.
  older.resize(std::max(older.size(), newer.size()));
  newer.resize(older.size());
  return older < newer;
}

bool AppVersionResolver::NeedResolve(std::string_view previousVersion, std::string_view currentVersion,
                                     const IAppVersionResolverModule& module) {
  std::string version = module.ResolveVersion();
  if (previousVersion == "0" || version == "0") return false;
  // For a step of 3.8.3, an update from 3.7 to 3.9 gives true. From 3.8.3 itself it gives false,
  // and so does an update from 3.7 to 3.8, as the program hasn't reached the step's version yet.
  bool below = IsNewerVersion(previousVersion, version) && !IsNewerVersion(currentVersion, version);
  // This compares the text, not the numbers: "3.8" and "3.8.0" differ here.
  bool equal = version == previousVersion;
  switch (module.ResolveType()) {
    case IAppVersionResolverModule::ResolveTypes::Below: return below;
    case IAppVersionResolverModule::ResolveTypes::Equal: return equal;
    case IAppVersionResolverModule::ResolveTypes::BelowAndEqual: return below || equal;
  }
  return false;
}

bool AppVersionResolver::Resolve() {
  bool needRestartApp = false;
  std::string stored = GetStoredVersion(), current(ProgramVersion);
  PrintToLog(format("from {} to {}", stored, current));
  for (const Ref<Component>& component : _resolverModules) {
    auto* module = component ? static_cast<IAppVersionResolverModule*>(
                                   component->Info()->As(component.Get(), engine::IdOf<IAppVersionResolverModule>()))
                             : nullptr;
    // An empty entry, or a component that doesn't offer the module interface, is passed over.
    if (!module || !NeedResolve(stored, current, *module)) continue;
    PrintToLog(
        format("resolve {} ({}):{}", component->Self()->Name, component->Info()->Name, module->ResolveVersion()));
    try {
      module->Resolve();
    } catch (...) {
      Log::Caught(component.Get());  // the other steps, and the game, go on
    }
    needRestartApp |= module->RequiresRestart();
  }
  // Stored after the steps and written out before the restart, so that a Below step isn't run
  // again on the next pass. That also holds for a step that threw an error: it counts as done.
  engine::Preferences::SetText(_appVerSaveKey, current);
  engine::Preferences::Flush();
  if (needRestartApp) RestartApp();
  return needRestartApp;
}

void AppVersionResolver::PrintToLog(std::string_view text) {
  Log::Info(format("<color=cyan>AppVersionResolver: {}</color>", text));
}

void AppVersionResolver::RestartApp() {
  PrintToLog("restart app");
  // Only the scenes start over. AppRoot is kept across them, so the next loader finds it ready.
  Scenes::Load(0);
}
