/*
 * Brings the SDK up in two stages and hands out what its modules share. The first call of
 * Instance() runs the constructor, which puts the service components on the host object and binds
 * them in the service locator. StartUp(), run as a routine, then adds default services where none
 * are bound, processes the installers and waits for the modules, reporting progress on the way.
 * Services can be bound before all this, since the locator builds itself at its first use. When
 * start-up ends, _isInitialized turns true and the actions kept by InvokeAfterInitialize() run.
 */
#include "sdk/kernel/Tessaro.h"

#include "sdk/consent/NativeWebPresenter.h"
#include "sdk/data/DataMigration.h"
#include "sdk/data/UserIdStorage.h"
#include "sdk/kernel/InitObserver.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/MainThreadDispatcher.h"
#include "sdk/kernel/RoutineRunner.h"
#include "sdk/platform/AppEventsDispatcher.h"
#include "sdk/platform/AppState.h"
#include "sdk/platform/AppUtility.h"
#include "sdk/platform/InternetReachabilityService.h"
#include "sdk/platform/ScreenOrientationService.h"
#include "sdk/platform/ScreenUtility.h"
#include "sdk/texts/LocalizationManager.h"

Event<> Tessaro::OnInstanceCreated, Tessaro::OnInitializationStarted, Tessaro::OnInitialized;
Event<float> Tessaro::InitializationProgress;
bool Tessaro::_isInitialized = false;
float Tessaro::_progress = 0;

namespace {

class LoggerInstaller : public AbstractServiceInstaller {
 public:
  InstallerPriority Priority() const override { return InstallerPriority::Instant; }

 protected:
  void Install() override {
    ServiceLocator().Bind(&LoggingSettings::Instance());
    ServiceLocator().Bind(&Tessaro::Logger());
  }
};

// One object stands behind both user id interfaces, so what is set through IUserIdStorageSetter
// reaches the storage that IUserIdStorage and UserIdStorage() give out. As a function-local static
// it is there from the first call, whatever the order in which globals are set up.
std::shared_ptr<::UserIdStorage>& TheUserIdStorage() {
  static auto storage = std::make_shared<::UserIdStorage>();
  return storage;
}

bool modulesRun = false;

}  // namespace

// --- what everything in the SDK uses ---
ServiceLocator& Tessaro::ServiceLocator() {
  static ::ServiceLocator* locator = nullptr;
  if (locator) return *locator;
  // The pointer is set before the bindings, so whatever runs during them may call ServiceLocator()
  // again, as LoggerInstaller::Install does, and gets this same locator.
  locator = new ::ServiceLocator;
  locator->Bind<AppUtility>().AsSingleton<AppUtility>();
  locator->AddInstaller(std::make_unique<LoggerInstaller>());
  locator->AddInstaller(std::make_unique<ModulesInitializerInstaller>());
  locator->Bind<ILocalizationManager>().AsSingleton<LocalizationManager>();
  locator->Bind<IUserIdStorage>().FromInstance(std::static_pointer_cast<IUserIdStorage>(TheUserIdStorage()));
  locator->Bind<IUserIdStorageSetter>().FromInstance(
      std::static_pointer_cast<IUserIdStorageSetter>(TheUserIdStorage()));
  return *locator;
}

ILogger& Tessaro::Logger() {
  // The log level is read once, at the first call. The logger is never deleted, so the pointer
  // that LoggerInstaller binds stays good until the program ends.
  static auto* logger = new ::Logger(LoggingSettings::Instance().CurrentLogLevel());
  return *logger;
}

Object* Tessaro::HostObject() {
  static Ref<Object> host;
  if (!host) {
    host = Object::Create("Tessaro");
    host->KeepAcrossScenes();
  }
  return host.Get();
}

Tessaro& Tessaro::Instance() {
  // The static is still being set up while the constructor runs, so nothing called from there,
  // listeners of OnInstanceCreated included, may call Instance().
  static auto* instance = new Tessaro;
  return *instance;
}

Tessaro::Tessaro() : _initObserver(std::make_shared<InitObserver>()) {
  ::ServiceLocator& locator = ServiceLocator();
  locator.Bind<IInitObserver>().FromInstance(std::static_pointer_cast<IInitObserver>(_initObserver));
  _initObserver->InitStarted();
  _startTime = _initObserver->CurrentTime();

  Object* host = HostObject();
  auto* dispatcher = host->Add<MainThreadDispatcher>();
  auto* appEvents = host->Add<AppEventsDispatcher>();
  auto* runner = host->Add<RoutineRunner>();
  auto* orientation = host->Add<ScreenOrientationService>();
  auto* reachability = host->Add<InternetReachabilityService>();
  locator.Bind(this);
  locator.Bind(dispatcher);
  locator.Bind<ScreenUtility>().AsSingleton<ScreenUtility>();
  // Bound under their interfaces because callers ask for those: Initialize() resolves
  // IRoutineRunner, not RoutineRunner.
  locator.Bind<IAppEventsDispatcher>(appEvents);
  locator.Bind<IRoutineRunner>(runner);
  locator.Bind<IScreenOrientationService>(orientation);
  locator.Bind<IInternetReachabilityService>(reachability);
  AppState::Initialize(*appEvents);
  // Comes last, so that listeners find the services bound above.
  OnInstanceCreated.Raise();
}

IUserIdStorage* Tessaro::UserIdStorage() { return TheUserIdStorage().get(); }
IModulesInitializer* Tessaro::ModulesInitializer() { return ServiceLocator().Resolve<IModulesInitializer>(); }
IWebPresenter* Tessaro::WebPresenter() { return ServiceLocator().Resolve<IWebPresenter>(); }

Tessaro::Configuration& Tessaro::GetConfiguration() {
  static Configuration configuration;
  return configuration;
}

const Tessaro::Settings* Tessaro::GetSettings() {
  static constexpr std::string_view Key = "sdk/TessaroSDKSettings";
  // Looked up once. A null answer is kept too, for the rest of the run.
  static const Settings* settings =
      engine::Assets::Exists(engine::IdOf<Settings>(), Key) ? engine::Assets::Load<Settings>(Key) : nullptr;
  return settings;
}

// --- start-up ---
Event<ModuleType>& Tessaro::ModuleInitialized() {
  // Listeners added before the modules run get the event that StartUp() forwards to; those who
  // come later get one that is not raised here.
  static Event<ModuleType> heard, late;
  return modulesRun ? late : heard;
}

// The value is stored before the event goes out, so a listener that asks
// CurrentInitializationProgress() sees the same number.
void Tessaro::SetProgress(float progress) { InitializationProgress.Raise(_progress = progress); }

void Tessaro::InvokeAfterInitialize(std::function<void()> action) {
  if (_isInitialized) action();
  else OnInitialized.Add(nullptr, std::move(action));
}

void Tessaro::Initialize() {
  if (_isInitialized) return Logger().LogWarning("Tessaro already initialized");
  // Instance() has to come first, as its constructor binds the IRoutineRunner resolved next. A
  // second call while start-up is still under way passes the check above and is turned away in
  // StartUp().
  Routine startUp = Instance().StartUp();
  if (auto* runner = ServiceLocator().Resolve<IRoutineRunner>()) runner->Run(std::move(startUp));
}

Routine Tessaro::InitializeEnumerator() {
  if (_isInitialized) Logger().LogWarning("Tessaro already initialized");
  else co_await Instance().StartUp();
}

Routine Tessaro::StartUp() {
  if (_isInitializationInvoked) {
    Logger().LogWarning("Tessaro initialization has already begun");
    co_return;
  }
  ::ServiceLocator& locator = ServiceLocator();
  // A presenter bound earlier wins over this default. It is settled before
  // OnInitializationStarted, so listeners of that event can already resolve one.
  if (!locator.Resolve<IWebPresenter>()) locator.Bind<IWebPresenter>(HostObject()->Add<NativeWebPresenter>());
  _isInitializationInvoked = true;
  OnInitializationStarted.Raise();
  OnInitializationStarted.Clear();
  // These defaults wait until after OnInitializationStarted, which leaves its listeners the chance
  // to bind a saver or a migration of their own.
  if (!locator.Resolve<IDataSaver>()) locator.Bind<IDataSaver>().AsSingleton<PreferenceDataSaver>();
  if (!locator.Resolve<IDataServiceMigration>())
    locator.Bind<IDataServiceMigration>().FromInstance(
        std::shared_ptr<IDataServiceMigration>(new DefaultDataServiceMigrator));
  locator.ProcessInstallers();

  _initObserver->SetModuleInitTime(ModuleType::Core, _startTime);
  SetProgress(INITIALIZATION_PROGRESS_BEFORE_MODULES_INIT);
  IModulesInitializer& modules = *ModulesInitializer();
  // ModuleInitialized() is called while modulesRun is still false, so the reference is to the
  // event that early listeners are on. With modulesRun set first it would be the other one, and
  // they would hear nothing.
  modules.OnModuleInitialized.Add(nullptr,
                                  [&listeners = ModuleInitialized()](ModuleType module) { listeners.Raise(module); });
  modulesRun = true;
  modules.ModuleInitializationProgress.Add(nullptr, [](float progress) {
    // Maps the modules' own 0 to 1 onto what is left of the whole: half done gives 0.1 + 0.9 * 0.5
    // = 0.55.
    SetProgress(INITIALIZATION_PROGRESS_BEFORE_MODULES_INIT +
                (1 - INITIALIZATION_PROGRESS_BEFORE_MODULES_INIT) * progress);
  });
  co_await modules.InitializeAllModules();
  co_await NextFrame();

  SetProgress(1);
  _initObserver->InitCompleted();
  // Set before the event, so an action that calls InvokeAfterInitialize() has its new action run
  // at once, not added to a list that is cleared right after.
  _isInitialized = true;
  OnInitialized.Raise();
  OnInitialized.Clear();
}

// --- settings ---
void Tessaro::Settings::Describe(Type<Settings>& type) {
  // PreferredRemoteConfigService has no entry here, since it only refers to the field in
  // RemoteConfigSettings.
  type.Base<DataAsset>();
  type.Field("AppIconTexture", &Settings::AppIconTexture);
  type.Field("IsAppIconMigrated", &Settings::IsAppIconMigrated);
  type.Field("CoreSettings", &Settings::CoreSettings);
  type.Field("PrivacyPolicySettings", &Settings::PrivacyPolicySettings);
  type.Field("LoggingSettings", &Settings::LoggingSettings);
  type.Field("AnalyticsSettings", &Settings::AnalyticsSettings);
  type.Field("AdvertisingSettings", &Settings::AdvertisingSettings);
  type.Field("AppLovinSdkSettings", &Settings::AppLovinSdkSettings);
  type.Field("AdMobSettings", &Settings::AdMobSettings);
  type.Field("AmazonSettings", &Settings::AmazonSettings);
  type.Field("CrossPromoSettings", &Settings::CrossPromoSettings);
  type.Field("DeepLinkSettings", &Settings::DeepLinkSettings);
  type.Field("FacebookSDKSettings", &Settings::FacebookSDKSettings);
  type.Field("GameAnalyticsSettings", &Settings::GameAnalyticsSettings);
  type.Field("AppMetricaSettings", &Settings::AppMetricaSettings);
  type.Field("FirebaseSettings", &Settings::FirebaseSettings);
  type.Field("AppsFlyerSettings", &Settings::AppsFlyerSettings);
  type.Field("VelotraceSettings", &Settings::VelotraceSettings);
}

void CoreSettings::Describe(Type<CoreSettings>& type) {
  // Brings in the DataAsset base and the Version field.
  DescribeBase(type);
  type.Field("IsPrivacyPolicyEnabled", &CoreSettings::IsPrivacyPolicyEnabled);
  type.Field("IsAttEnabled", &CoreSettings::IsAttEnabled);
  type.Field("IsAnalyticsEnabled", &CoreSettings::IsAnalyticsEnabled);
  type.Field("IsAdvertisingEnabled", &CoreSettings::IsAdvertisingEnabled);
  type.Field("UseInAppWebPresenter", &CoreSettings::UseInAppWebPresenter);
  type.Field("IsDebugEnabled", &CoreSettings::IsDebugEnabled);
}
