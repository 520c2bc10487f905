#pragma once

#include "sdk/kernel/ServiceLocator.h"
#include "sdk/remoteconfig/RemoteConfigSettings.h"

class ILogger;
class IModulesInitializer;
class IUserIdStorage;
class IWebPresenter;
class InitObserver;
enum class ModuleType;

// The publisher's SDK. It starts before the game; whoever needs one of its services waits for it:
//
//   Tessaro::InvokeAfterInitialize([this] { _remotes = Tessaro::ServiceLocator().Resolve<IRemoteConfig>(); });
//
// Its modules enter themselves before the first scene's objects start: see Register.cpp.
class Tessaro {
 public:
  static constexpr std::string_view SDK_VERSION = "3.2.1";
  static constexpr float INITIALIZATION_PROGRESS_BEFORE_MODULES_INIT = 0.1f;

  // --- start-up ---
  static void Initialize();                                         // once; later calls only log a warning
  static Routine InitializeEnumerator();                            // the same for a caller that waits for it
  static void InvokeAfterInitialize(std::function<void()> action);  // at once when it has started already
  static bool IsInitialized() { return _isInitialized; }
  static float CurrentInitializationProgress() { return _progress; }
  static Event<> OnInstanceCreated;
  static Event<> OnInitializationStarted;      // once; nobody listens any more afterwards
  static Event<> OnInitialized;                // once, likewise
  static Event<float> InitializationProgress;  // 0 to 1
  // After each module. Who comes when the modules run already hears nothing.
  static Event<ModuleType>& ModuleInitialized();

  // --- what everything in the SDK uses ---
  static ::ServiceLocator& ServiceLocator();
  static ILogger& Logger();
  static Tessaro& Instance();
  static Object* HostObject();  // lives through changes of scene
  static IUserIdStorage* UserIdStorage();
  static IWebPresenter* WebPresenter();
  static IModulesInitializer* ModulesInitializer();

  // content/data/sdk/TessaroSDKSettings.json names the settings of all modules. Null without that file.
  class Settings : public DataAsset {
   public:
    Ref<Texture> AppIconTexture;
    bool IsAppIconMigrated = false;
    Ref<DataAsset> CoreSettings, PrivacyPolicySettings, LoggingSettings, AnalyticsSettings, AdvertisingSettings,
        AppLovinSdkSettings, AdMobSettings, AmazonSettings, CrossPromoSettings, DeepLinkSettings, FacebookSDKSettings,
        GameAnalyticsSettings, AppMetricaSettings, FirebaseSettings, AppsFlyerSettings, VelotraceSettings;
    // The remote configuration's own setting: there is only one choice.
    const RemoteConfigServiceType& PreferredRemoteConfigService =
        RemoteConfigSettings::Instance().PreferredRemoteConfigService;

    static void Describe(Type<Settings>& type);
  };
  static const Settings* GetSettings();

  struct Configuration {};  // for modules to hang their own on
  static Configuration& GetConfiguration();

 private:
  Tessaro();
  Routine StartUp();
  static void SetProgress(float progress);

  std::shared_ptr<InitObserver> _initObserver;
  float _startTime = 0;
  bool _isInitializationInvoked = false;

  static bool _isInitialized;
  static float _progress;
};

// Which modules are on.
class CoreSettings : public SingletonSettingsAsset<CoreSettings> {
 public:
  bool IsPrivacyPolicyEnabled = false, IsAttEnabled = false, IsAnalyticsEnabled = false, IsAdvertisingEnabled = false;
  bool UseInAppWebPresenter = false, IsDebugEnabled = false;

  static void Describe(Type<CoreSettings>& type);
};

// Starts it. Stands in the first scene.
class TessaroBootstrap : public Component {
 protected:
  void OnStart() override { Tessaro::Initialize(); }
};
