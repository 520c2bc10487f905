/*
 * The untemplated part of the locator: class names for logs, teardown, bind subscribers and
 * installers. An installer is held once per class and runs either inside AddInstaller, when its
 * priority is Instant, or in the next ProcessInstallers, sorted by priority. Both ways end in the
 * private Install, which runs each entry at most once.
 */
#include "sdk/kernel/ServiceLocator.h"

#include <cxxabi.h>

#include <algorithm>

#include "sdk/kernel/Logger.h"
#include "sdk/kernel/ServiceInstaller.h"
#include "sdk/kernel/Tessaro.h"

std::string NameOfType(const std::type_info& type) {
  // The demangled name is allocated with malloc, hence free; on failure it is null and the raw
  // name serves.
  std::unique_ptr<char, void (*)(void*)> whole(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), std::free);
  std::string_view name = whole ? whole.get() : type.name();
  // Template arguments go first, so that a "::" inside them isn't taken for the last one:
  // a::Box<b::Item> gives Box.
  size_t arguments = name.find('<');
  name = name.substr(0, arguments);
  size_t colon = name.rfind("::");
  return std::string(colon == name.npos ? name : name.substr(colon + 2));
}

void LogLocatorError(const std::string& text) { Tessaro::Logger().LogError(text); }

ServiceLocator::ServiceLocator() = default;
ServiceLocator::~ServiceLocator() { Dispose(); }

void ServiceLocator::Dispose() {
  // These are plain pointers into _bindings, so they go before their targets.
  _dependencies.clear();
  while (!_bindings.empty()) _bindings.pop_back();  // the last first: it may use earlier ones
}

void ServiceLocator::AddBindSubscriber(engine::TypeId key, const std::string& name,
                                       std::function<void(IBindInfo&)> callback) {
  if (_bindSubscribers.contains(key))
    Tessaro::Logger().LogWarning("Subscriber for type bind already added - overriding: " + name);
  _bindSubscribers[key] = std::move(callback);
}

void ServiceLocator::OnResolveStrategyDefined(engine::TypeId key, IBindInfo& binding) {
  auto found = _bindSubscribers.find(key);
  if (found == _bindSubscribers.end()) return;
  // Taken out of the map before the call, so it fires once and the callback may subscribe to the
  // same key again.
  std::function<void(IBindInfo&)> callback = std::move(found->second);
  _bindSubscribers.erase(found);
  callback(binding);
}

// --- installers ---
void ServiceLocator::AddInstaller(std::unique_ptr<IServiceInstaller> installer) {
  if (!installer) return LogLocatorError("Installer cannot be null.");
  const std::type_info& type = typeid(*installer);
  for (const auto& info : _installers)
    if (info->Type == type) return Tessaro::Logger().LogWarning("Installer already added: " + NameOfType(type));
  auto info = std::make_unique<InstallerInfo>(InstallerInfo{type, std::move(installer), false});
  // The entry lives on the heap, so this reference holds even if its Install adds more installers
  // and the vector grows.
  InstallerInfo& added = *_installers.emplace_back(std::move(info));
  if (added.Installer->Priority() == InstallerPriority::Instant) Install(added);
}

void ServiceLocator::RemoveInstaller(std::type_index type) {
  auto found = std::ranges::find_if(_installers, [type](const auto& info) { return info->Type == type; });
  if (found == _installers.end()) return;
  (*found)->IsInstalled = true;  // it may be waiting its turn right now
  // Kept alive rather than destroyed. Its class can be added again afterwards.
  _removed.push_back(std::move(*found));
  _installers.erase(found);
}

void ServiceLocator::ProcessInstallers() {
  // A separate list, because installing may change _installers. What is added meanwhile, unless
  // Instant, waits for the next call.
  std::vector<InstallerInfo*> waiting;
  for (const auto& info : _installers)
    if (!info->IsInstalled) waiting.push_back(info.get());
  // Stable, so equal priorities install in the order they were added.
  std::stable_sort(waiting.begin(), waiting.end(), [](const InstallerInfo* a, const InstallerInfo* b) {
    return a->Installer->Priority() < b->Installer->Priority();
  });
  for (InstallerInfo* info : waiting) {
    Tessaro::Logger().LogInfo("Install " + NameOfType(typeid(*info->Installer)));
    Install(*info);
  }
}

void ServiceLocator::Install(InstallerInfo& info) {
  // Marked before it runs: a nested call can't install it twice, and one that throws isn't tried
  // again.
  if (std::exchange(info.IsInstalled, true)) return;
  try {
    info.Installer->Install(*this);
  } catch (...) {
    Log::Caught();  // the other modules go on without it
  }
}
