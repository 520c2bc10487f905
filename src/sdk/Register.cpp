/*
 * RegisterSdk makes the SDK's components, settings and the text loader known to the engine, then
 * lets the modules configure themselves in three phases. The first two run inside the call. The
 * third hangs on Scenes::Loaded as a listener that takes itself off again, so it runs a single
 * time, once a scene has been loaded. The phases share no data here; what links them is only their
 * order.
 */
#include "Game.h"
#include "analytics/appsflyer/AppsFlyerInstaller.h"
#include "analytics/deeplinks/PlatformDeepLinkService.h"
#include "analytics/firebase/FirebaseInstaller.h"
#include "analytics/framework/AnalyticsModule.h"
#include "analytics/providers/AnalyticsProviders.h"
#include "sdk/ads/AdvertisingSettings.h"
#include "sdk/ads/manager/AdvertisingModule.h"
#include "sdk/ads/mediation/AppLovinMediator.h"
#include "sdk/ads/mediation/MediationSettings.h"
#include "sdk/consent/AdMobConsentManager.h"
#include "sdk/consent/AttModule.h"
#include "sdk/consent/InAppWebPresenter.h"
#include "sdk/consent/NativeWebPresenter.h"
#include "sdk/consent/PrivacyPolicyController.h"
#include "sdk/consent/PrivacyPolicyService.h"
#include "sdk/consent/TessaroPrivacyPolicy.h"
#include "sdk/debug/DebugModule.h"
#include "sdk/kernel/MainThreadDispatcher.h"
#include "sdk/kernel/RoutineRunner.h"
#include "sdk/kernel/Tessaro.h"
#include "sdk/platform/AppEventsDispatcher.h"
#include "sdk/platform/CanvasSafeAreaApplier.h"
#include "sdk/platform/DestroyButton.h"
#include "sdk/platform/DevelopmentBuild.h"
#include "sdk/platform/InternetReachabilityService.h"
#include "sdk/platform/ScreenOrientationService.h"
#include "sdk/remoteconfig/FirebaseRemoteConfigService.h"
#include "sdk/remoteconfig/GameAnalyticsRemoteConfigService.h"
#include "sdk/remoteconfig/RemoteConfigDefaults.h"
#include "sdk/remoteconfig/RemoteConfigModule.h"
#include "sdk/remoteconfig/RemoteConfigSettingsApplier.h"
#include "sdk/review/RateUsPopup.h"
#include "sdk/texts/TextAsset.h"
#include "sdk/texts/TextLocalizer.h"
#include "sdk/watchdog/AndroidCallbackDispatcher.h"
#include "sdk/watchdog/AnrChecker.h"

namespace {

// The SDK's modules enter themselves here, each once, in one of three moments. All of them come before the first
// scene's objects start, and with them the SDK.
void BeforeSplashScreen() { DeepLinkConfiguration::Configure(); }

// Runs within RegisterSdk, so a module configured here can't count on anything that
// AfterFirstSceneWasCreated enters later.
void BeforeFirstScene() {
  AppLovinAdvertisingConfiguration::Configure();
  TessaroPrivacyPolicy::Setup();
  AdMobConfiguration::Configure();
  AndroidCallbackDispatcher::Initialize();
  AnrCheckerInitializer::BeforeSceneLoaded();
  TessaroSDK::Module::Debug::DebugConfiguration::Configure();
}

// Called by the listener at the end of RegisterSdk and not by RegisterSdk itself: when that
// returns, none of these modules has been configured yet.
void AfterFirstSceneWasCreated() {
  AnalyticsModuleConfiguration::Configure();
  AnalyticsProvidersConfiguration::Configure();
  AppsFlyerConfiguration::Configure();
  FirebaseAnalyticsConfiguration::Configure();
  AdvertisingModuleConfiguration::Configure();
  FacebookAdsAdapterConfiguration::Configure();
  RemoteConfigConfiguration::Configure();
  FirebaseRemoteConfigConfigurator::Configure();
  GameAnalyticsRemoteConfigConfiguration::Configure();
  RemoteConfigApplierConfiguration::Configure();
  PrivacyPolicyModuleConfiguration::Configure();
  // The installer goes in as a unique_ptr, so nothing here owns it afterwards.
  Tessaro::ServiceLocator().AddInstaller(std::make_unique<AttModuleInstaller>());
  WebPresenterConfiguration::Configure();
}

}  // namespace

// Has to be called before the first scene is loaded. Called later, it would hang its listener on
// whichever scene comes next.
void RegisterSdk() {
  Types::Add<TessaroBootstrap, MainThreadDispatcher, AppEventsDispatcher, RoutineRunner, ScreenOrientationService,
             InternetReachabilityService>();
  Types::Add<NativeWebPresenter, CanvasSafeAreaApplier, TextLocalizer, DevelopmentBuild, DestroyButton>();
  Types::Add<Tessaro::Settings, CoreSettings, LoggingSettings, RemoteConfigSettings, RemoteConfigDefaults,
             FirebaseRemoteConfigSettings>();
  Types::Add<AdvertisingSettings, RateUsConfig, RateUsPopup, TextAsset>();
  Types::Add<AppLovinSdkSettings, AmazonSettings, GoogleAdaptersSettings>();
  Types::Add<AdMobSettings, PrivacyPolicySettings, PrivacyPolicyController, PrivacyWindowView, InAppWebPresenter>();
  Types::Add<RateUsStar, RateUsInputHandler>();
  Types::Add<GameAnalyticsRemoteConfigSettings>();
  // BeforeFirstScene initializes AndroidCallbackDispatcher further down, so its type has to be
  // added above that call.
  Types::Add<AnrCheckerSettings, AndroidCallbackDispatcher>();
  TessaroSDK::Module::Debug::RegisterTypes();
  TextAsset::AddLoader();

  BeforeSplashScreen();
  BeforeFirstScene();
  // The variable is static because the listener runs after this function has returned and still
  // needs its own number to remove itself. It removes itself before the work starts, so a scene
  // loaded during that work doesn't configure the modules twice. A static is also initialized only
  // once: a second call of RegisterSdk would add no second listener, though it would run the two
  // earlier phases again.
  static int first = Scenes::Loaded.Add(nullptr, [](engine::Scene*) {
    Scenes::Loaded.Remove(first);
    AfterFirstSceneWasCreated();
  });
}
