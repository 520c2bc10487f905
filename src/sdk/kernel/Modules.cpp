/*
 * Collects one initializer per module type and later runs their routines one after another in the
 * order of the enum, since the map is sorted by its key. An installer enters itself here after
 * binding its services. Listeners get progress and a per-module event as it goes; once all
 * routines have ended, a second pass calls PostInitialize, and only then does the list close to
 * new entries.
 */
#include "sdk/kernel/Modules.h"

#include "sdk/data/EnumerationsUtility.h"
#include "sdk/kernel/InitObserver.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

void AbstractModuleInstaller::Install() {
  if (!IsModuleNeedToBeInstalled()) return;
  InstallModule();
  if (auto* modules = ServiceLocator().Resolve<IModulesInitializer>()) modules->AddInitializer(this);
}

bool ModulesInitializer::AddInitializer(IModuleInitializer* initializer) {
  std::string problem;
  // The null test must come before emplace, which calls the initializer. A second one for the same
  // type is refused and the first stays.
  if (_isInitialized) problem = "Cannot add module initializer, when modules already initialized.";
  else if (!initializer) problem = "Initializer cannot be null.";
  else if (!_initializers.emplace(initializer->Module(), initializer).second)
    problem = format("{} initializer already added!", EnumerationsUtility::GetName(initializer->Module()));
  if (!problem.empty()) Tessaro::Logger().LogError(problem);
  return problem.empty();
}

bool ModulesInitializer::IsModuleInitialized(ModuleType type) const {
  auto found = _initializers.find(type);
  return found != _initializers.end() && found->second->IsInitialized();
}

bool ModulesInitializer::TrySetModuleActive(ModuleType type, bool isActive) {
  if (IsModuleInitialized(type)) return false;
  _activity[type] = isActive;
  return true;
}

Routine ModulesInitializer::InitializeAllModules() {
  if (_isInitialized) co_return;
  auto* observer = _locator->Resolve<IInitObserver>();
  // Skipped modules add no step: with four modules and one switched off, listeners get 0.25, 0.5,
  // 0.75 and then the closing 1.
  float step = 1 / float(_initializers.size()), progress = 0;
  for (auto [type, module] : _initializers) {
    auto active = _activity.find(type);
    if (module->IsInitialized() || (active != _activity.end() && !active->second)) continue;
    co_await Initialize(*module, observer);
    ModuleInitializationProgress.Raise(progress += step);
    // Raised for a module whose routine threw as well, because Initialize swallows the exception.
    OnModuleInitialized.Raise(type);
  }
  ModuleInitializationProgress.Raise(1);
  // Runs for every entry, also those switched off or failed; each has its own try, so one
  // exception doesn't stop the rest.
  for (auto [type, module] : _initializers) try {
      module->PostInitialize();
    } catch (...) {
      Log::Caught();
    }
  _isInitialized = true;
}

Routine ModulesInitializer::Initialize(IModuleInitializer& module, IInitObserver* observer) {
  float start = observer ? observer->CurrentTime() : 0;
  Tessaro::Logger().LogInfo(EnumerationsUtility::GetName(module.Module()) + " Module Initialization");
  try {
    co_await module.Initialize();
  } catch (...) {
    Log::Caught();  // a module that fails must not keep the game from starting
  }
  if (observer) observer->SetModuleInitTime(module.Module(), start);
}
