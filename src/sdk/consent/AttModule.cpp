/*
 * Makes the tracking permission a module: the service must be bound before Initialize, which uses
 * what it resolves unchecked and awaits its request.
 */
#include "sdk/consent/AttModule.h"

#include "sdk/kernel/Tessaro.h"

bool IAttService::IsTrackingAllowed() {
  auto* service = Tessaro::ServiceLocator().Resolve<IAttService>();
  return !service || service->IsTrackingEnabled();
}

void AttModuleInstaller::InstallModule() { ServiceLocator().Bind<IAttService>().AsSingleton<AttService>(); }

Routine AttModuleInstaller::Initialize() {
  co_await ServiceLocator().Resolve<IAttService>()->RequestAttAuthorization();
  _isInitialized = true;
}
