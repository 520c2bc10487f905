/*
 * Starts a set of services by priority, a frame apart, and gathers their answers through an event.
 * The routine ends when all have been started, not when all have answered. Each answer updates the
 * available services and shrinks the pending list; when that is empty, Conclude reports the
 * overall result once.
 */
#include "sdk/kernel/ServicesInitializer.h"

#include <algorithm>

#include "sdk/data/EnumerationsUtility.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

namespace {

bool Contains(const std::vector<IInitializable*>& services, IInitializable* service) {
  return std::find(services.begin(), services.end(), service) != services.end();
}

}  // namespace

void AbstractInitializable::InvokeOnServiceInitialized(InitializationStatus status) {
  // Listeners hear of success before the flag is set and before the service's own OnInitialized
  // runs.
  OnServiceInitialized.Raise(*this, status);
  if (status != InitializationStatus::Success) return;
  _isInitialized = true;
  OnInitialized();
}

Routine ServicesInitializer::Initialize(std::vector<IInitializable*> services, bool isTrackingEnabled) {
  if (services.empty()) {
    BeforeInitializationCallback(InitializationStatus::None);
    _isInitialized = true;
    OnInitialized.Raise(InitializationStatus::None);
    co_return;
  }
  // A service whose answer is still pending from an earlier call isn't started a second time.
  std::erase_if(services, [this](IInitializable* service) { return Contains(_initializingServices, service); });
  // All are entered before the first starts. If A answers inside its own Initialize, B is still
  // pending and the result isn't announced too early.
  _initializingServices.insert(_initializingServices.end(), services.begin(), services.end());
  std::stable_sort(services.begin(), services.end(), [](const IInitializable* a, const IInitializable* b) {
    // Equal priorities go by class name, which keeps the order independent of the list passed in:
    // Zeta with 5 starts before Alpha and Beta with 0.
    return a->Priority() != b->Priority() ? a->Priority() > b->Priority()
                                          : NameOfType(typeid(*a)) < NameOfType(typeid(*b));
  });
  for (IInitializable* service : services) {
    service->OnServiceInitialized.Remove(this, &ServicesInitializer::OnServiceInitialized);  // from an earlier start
    service->OnServiceInitialized.Add(this, &ServicesInitializer::OnServiceInitialized);
    try {
      service->Initialize(isTrackingEnabled);
    } catch (...) {
      Log::Caught();
      // An exception counts as the answer; otherwise the service would stay pending and hold up
      // the result.
      OnServiceInitialized(*service, InitializationStatus::Failed);
    }
    co_await NextFrame();
  }
}

void ServicesInitializer::OnServiceInitialized(IInitializable& service, InitializationStatus status) {
  if (status == InitializationStatus::None) return;  // not an answer yet
  if (status == InitializationStatus::Success) SetAvailable(&service, true);
  if (status == InitializationStatus::Failed) {
    _isAnyFailed = true;
    Tessaro::Logger().LogError(format("Service {} initialized with status {}", NameOfType(typeid(service)),
                                      EnumerationsUtility::GetName(status)));
    // Also takes out a service that had answered Success before.
    SetAvailable(&service, false);
  }
  std::erase(_initializingServices, &service);
  if (_initializingServices.empty()) Conclude();
}

void ServicesInitializer::Conclude() {
  // Answers after the result still change the available services, but raise no second event.
  if (_isInitialized) return;
  using enum InitializationStatus;
  // A failure outweighs a missing answer: one failed and one pending gives Failed, one pending
  // alone gives Warning.
  const InitializationStatus status = _isAnyFailed ? Failed : _initializingServices.empty() ? Success : Warning;
  BeforeInitializationCallback(status);
  // Set between the two: the Before callback still sees IsInitialized false, listeners of the
  // event see true.
  _isInitialized = true;
  OnInitialized.Raise(status);
  AfterInitializationCallback(status);
}

void ServicesInitializer::SetAvailable(IInitializable* service, bool available) {
  // Nothing to do when the list already agrees, so the change hook runs only for real changes and
  // no service is listed twice.
  if (Contains(_availableServices, service) == available) return;
  if (available) _availableServices.push_back(service);
  else std::erase(_availableServices, service);
  AvailableServicesOnCollectionChanged();
}
