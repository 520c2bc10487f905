/*
 * Binds the parts of the remote configuration, then starts them. InstallModule gives the data
 * records their defaults, so they hold usable values before Initialize resolves IRemoteConfig and
 * begins the first fetch.
 */
#include "sdk/remoteconfig/RemoteConfigModule.h"

#include "sdk/abtests/AbTests.h"
#include "sdk/abtests/EventFilter.h"
#include "sdk/remoteconfig/RemoteConfigDefaults.h"
#include "sdk/remoteconfig/TessaroRemoteConfig.h"

void RemoteConfigModuleInitializer::InstallModule() {
  ::ServiceLocator& locator = ServiceLocator();
  locator.Bind<IRemoteConfigDefaults>(&RemoteConfigDefaults::Instance());
  locator.Bind<IRemoteConfig>().AsSingleton<TessaroRemoteConfig>();
  // Must come before ResolveAll below, which is to find the records that this binds.
  RemoteDataTypes::RegisterAll();
  ConfigValues defaults = RemoteConfigDefaults::Instance().GetDefaults();
  for (IRemoteConfigData* data : locator.ResolveAll<IRemoteConfigData>()) data->Fill(defaults);
  locator.Bind<RemoteEventControl>().AsSingleton<RemoteEventControl>(false);
}

Routine RemoteConfigModuleInitializer::Initialize() {
  // Starts the fetch without awaiting it, so this routine ends at once.
  ServiceLocator().Resolve<IRemoteConfig>()->Initialize();
  _isInitialized = true;
  co_return;
}

void RemoteConfigModuleInitializer::PostInitialize() {
  ServiceLocator().Bind<AbTestControl>().AsSingleton<AbTestControl>(false);
}

void RemoteConfigConfiguration::Configure() {
  Tessaro::ServiceLocator().AddInstaller(std::make_unique<RemoteConfigModuleInitializer>());
}
