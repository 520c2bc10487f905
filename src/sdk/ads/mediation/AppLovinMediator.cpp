/*
 * Configures and starts the AppLovin SDK, then starts the enabled ad sources once it reports that
 * it is up. Install binds the helper and the mediator, and adds the Amazon adapter where the API
 * level allows it. Initialize sets consent, logging and a known user id before InitializeSdk, and
 * OnSdkInitialized hands the sources their Context and starts them. The Context carries
 * AppLovinHelper, so the helper must be bound before then.
 */
#include "sdk/ads/mediation/AppLovinMediator.h"

#include "sdk/ads/AdvertisingSettings.h"
#include "sdk/ads/mediation/AmazonAdsAdapter.h"
#include "sdk/ads/mediation/MediationSettings.h"
#include "sdk/consent/IConsentManager.h"
#include "sdk/data/UserIdStorage.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"
#include "sdk/platform/AppUtility.h"
#include "sdk/platform/InternetReachabilityService.h"

namespace {

using Mediator = AppLovinAdvertisingMediatorImplementor;

IMaxSdk& Max() { return IMaxSdk::DefaultInstance(); }
bool IsVerbose() { return LoggingSettings::Instance().IsExternalSdkInfoLogEnabled(); }

void StartFacebookAds() {
  auto* facebook = Tessaro::ServiceLocator().Resolve<IFacebookAdsAdapter>();
  if (!facebook) return Tessaro::Logger().LogError("Facebook Ads Adapter is missing");
  facebook->SetDataProcessingOptions({"LDU"});
  Tessaro::Logger().LogInfo("Initializing Facebook Ads Adapter: " + facebook->Version());
  facebook->Initialize();
}

}  // namespace

std::string Mediator::MediationVersion() const { return Max().Version(); }
AdType Mediator::SupportedAdTypes() const { return AdvertisingSettings::Instance().SupportedAdModules; }
void Mediator::ValidateIntegration() { Max().ShowMediationDebugger(); }

void Mediator::Initialize(bool isTrackingEnabled) {
  AbstractInitializable::Initialize(isTrackingEnabled);
  ServiceLocator& locator = Tessaro::ServiceLocator();
  for (const auto& adapter : CustomAdapters) adapter->Initialize();
  Max().SdkInitialized.Add(this, &Mediator::OnSdkInitialized);

  Max().SetVerboseLogging(IsVerbose());
  if (!IsVerbose()) Max().SetExtraParameter("disable_all_logs", "true");
  if (IConsentManager::IsConsentImplied()) Max().SetHasUserConsent(true);
  Max().SetDoNotSell(false);
  Max().SetVerboseLogging(IsVerbose());
  Max().SetCreativeDebuggerEnabled(false);

  if (std::string id; Tessaro::UserIdStorage()->GetAdvertisingCustomId(id)) SetUserId(id);
  Tessaro::UserIdStorage()->AdvertisingCustomIdChanged.Add(this, &Mediator::SetUserId);

  std::vector<std::string> adUnitIds;
  // The same filter decides in OnSdkInitialized which sources start, so the units they load are
  // named to the SDK here.
  for (AdType type : EachAdType)
    if (Includes(SupportedAdTypes(), type)) adUnitIds.push_back(AppLovinSdkSettings::Instance().AdUnitId(type));
  StartFacebookAds();
  Max().InitializeSdk(adUnitIds);

  // Offline, the answer is given right away instead of waiting for the SDK. The sources aren't
  // started here; OnSdkInitialized stays subscribed and can still report Success later.
  if (locator.Resolve<IInternetReachabilityService>()->InternetReachability() != engine::NetworkReach::None) return;
  _isInitialized = true;
  InvokeOnServiceInitialized(InitializationStatus::Warning);
}

void Mediator::SetUserId(const std::string& id) {
  if (id.empty()) return;
  Max().SetUserId(id);
  Tessaro::Logger().LogEvent(MediationName(), "UserIdChanged");
}

void Mediator::OnSdkInitialized() {
  // Keeps this to one run: the sources add their listeners in Initialize, and a second pass would
  // add them again.
  Max().SdkInitialized.Remove(this, &Mediator::OnSdkInitialized);
  _isInitialized = true;
  AppLovinSource::Context context{{}, &_abTestHandler, Tessaro::ServiceLocator().Resolve<AppLovinHelper>()};
  // Raw pointers are copied here, so the adapters must stay alive in CustomAdapters, and one added
  // later isn't asked for bids.
  for (const auto& adapter : CustomAdapters) context.CustomAdapters.push_back(adapter.get());
  context.Helper->Initialize(IsVerbose());
  InvokeOnServiceInitialized(InitializationStatus::Success);
  for (AppLovinSource* source : std::initializer_list<AppLovinSource*>{&_rewarded, &_interstitial, &_banner})
    if (Includes(SupportedAdTypes(), source->AdType())) source->Initialize(context);
}

// --- installing ---
void AppLovinInstaller::Install() {
  ::ServiceLocator& locator = ServiceLocator();
  locator.Bind(&AppLovinSdkSettings::Instance());
  locator.Bind<AppLovinHelper>().AsSingleton<AppLovinHelper>();
  auto mediator = std::make_shared<Mediator>();
  // On level 25 no adapter is added, CustomAdapters gets nothing from here and
  // AppLovinSource::Load has no bid to wait for.
  if (locator.Resolve<AppUtility>()->GetApiLevel() >= AmazonAdsAdapter::LeastApiLevel) {
    locator.Bind(&AmazonSettings::Instance());
    mediator->CustomAdapters.push_back(std::make_shared<AmazonAdsAdapter>());
  }
  locator.Bind<IAdvertisingMediator>().AddInstance(mediator);
}

void AppLovinAdvertisingConfiguration::Configure() {
  Tessaro::ServiceLocator().AddInstaller(std::make_unique<AppLovinInstaller>());
}

// Has to run before the mediator's Initialize; otherwise StartFacebookAds finds no adapter, logs
// an error and the start goes on without it.
void FacebookAdsAdapterConfiguration::Configure() {
  Tessaro::ServiceLocator().Bind(&IFacebookAdsAdapter::DefaultInstance());
}
