/*
 * Carries remote values over into settings. The runner takes the appliers bound in the locator and
 * runs them in turn; their base class resolves IRemoteConfig and hands it to ApplyOverrides.
 * RemoteConfigApplier does so for two advertising switches, once Configure has bound it.
 */
#include "sdk/remoteconfig/RemoteConfigSettingsApplier.h"

#include "sdk/ads/AdvertisingSettings.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

void RemoteConfigSettingsApplierBase::ApplyCurrentPlatformOverrides() {
  if (auto* remoteConfig = Tessaro::ServiceLocator().Resolve<IRemoteConfig>()) ApplyOverrides(*remoteConfig);
}

void RemoteConfigSettingsApplierRunner::ApplyAll() { ApplyAll(&Tessaro::ServiceLocator()); }

void RemoteConfigSettingsApplierRunner::ApplyAll(ServiceLocator* locator) {
  if (!locator) return;
  // The try stands inside the loop, so an applier that throws is logged and the next one still
  // runs.
  for (IRemoteConfigSettingsApplier* applier : locator->ResolveMany<IRemoteConfigSettingsApplier>()) try {
      applier->ApplyCurrentPlatformOverrides();
    } catch (const std::exception& error) {
      Tessaro::Logger().LogError(
          format("[RemoteConfigSettingsApplier] ApplyCurrentPlatformOverrides failed: {}", error.what()));
    }
}

void RemoteConfigApplier::ApplyOverrides(IRemoteConfig& remoteConfig) {
  if (!AdvertisingSettings::DoesInstanceExist()) return;
  AdvertisingSettings& settings = AdvertisingSettings::Instance();
  ConfigValues known = remoteConfig.GetAllKeyValues();
  // Asks for the key first, because GetBool returns some value for a missing key too, and that
  // would overwrite the setting.
  auto apply = [&](const std::string& key, PlatformSpecificBoolSetting& setting) {
    if (!known.contains(key)) return;  // the publisher says nothing about it
    try {
      setting.Android = remoteConfig.GetBool(key);
    } catch (const std::exception& error) {
      Tessaro::Logger().LogWarning("[RemoteConfigApplier] Failed to apply remote key " + key + ": " + error.what());
    }
  };
  apply("RvIntSwap", settings.IsRewardedInterstitialReplaceEnabled);
  apply("RvSwapDestroy", settings.IsRewardedDestroyOnRevenueReplaceEnabled);
}

void RemoteConfigApplierConfiguration::Configure() {
  Tessaro::ServiceLocator().Bind<IRemoteConfigSettingsApplier>().AddInstance(std::make_shared<RemoteConfigApplier>());
}
