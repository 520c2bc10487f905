#include "Game.h"
#include "sdk/AdsController.h"
#include "sdk/AdvertisingSettings.h"
#include "sdk/AppEventsDispatcher.h"
#include "sdk/CanvasSafeAreaApplier.h"
#include "sdk/DestroyButton.h"
#include "sdk/DevelopmentBuild.h"
#include "sdk/FirebaseRemoteConfigService.h"
#include "sdk/InternetReachabilityService.h"
#include "sdk/MainThreadDispatcher.h"
#include "sdk/NativeWebPresenter.h"
#include "sdk/RateUsPopup.h"
#include "sdk/RemoteConfigDefaults.h"
#include "sdk/RemoteConfigModule.h"
#include "sdk/RemoteConfigSettingsApplier.h"
#include "sdk/RoutineRunner.h"
#include "sdk/ScreenOrientationService.h"
#include "sdk/Tessaro.h"
#include "sdk/TextAsset.h"
#include "sdk/TextLocalizer.h"

namespace {

// The SDK's modules enter themselves here, each once, in one of three moments. All of them come before the first scene's
// objects start, and with them the SDK.
void BeforeSplashScreen() {}

void BeforeFirstScene() {}

void AfterFirstSceneWasCreated() {
  RemoteConfigConfiguration::Configure();
  FirebaseRemoteConfigConfigurator::Configure();
  RemoteConfigApplierConfiguration::Configure();
}

}  // namespace

void RegisterSdk() {
  Types::Add<TessaroBootstrap, MainThreadDispatcher, AppEventsDispatcher, RoutineRunner, ScreenOrientationService, InternetReachabilityService>();
  Types::Add<NativeWebPresenter, CanvasSafeAreaApplier, TextLocalizer, DevelopmentBuild, DestroyButton>();
  Types::Add<Tessaro::Settings, CoreSettings, LoggingSettings, RemoteConfigSettings, RemoteConfigDefaults, FirebaseRemoteConfigSettings>();
  Types::Add<AdvertisingSettings, AdsController, RewardAdsController, RateUsConfig, RateUsPopup, TextAsset>();
  TextAsset::AddLoader();

  BeforeSplashScreen();
  BeforeFirstScene();
  static int first = Scenes::Loaded.Add(nullptr, [](engine::Scene*) {
    Scenes::Loaded.Remove(first);
    AfterFirstSceneWasCreated();
  });
}
