#pragma once

#include "sdk/kernel/ServiceInstaller.h"

class IInitObserver;

// The SDK's modules, in the order in which they start.
enum class ModuleType {
  Core = 0,
  WebGl = 1,
  PrivacyPolicy = 2,
  Att = 3,
  Analytics = 4,
  RemoteConfig = 5,
  Advertising = 6,
  Hub = 7,
  Debug = 8,
  CrossPromo = 10,
  FacebookAdsAdapter = 11,
  AppLovin = 12,
  AdMob = 13,
  GameAnalytics = 14,
  GameAnalyticsRemoteConfig = 15,
  Velotrace = 16,
  Firebase = 17,
  FirebaseCrashlytics = 18,
  FirebaseRemoteConfig = 19,
  AppsFlyer = 20,
  AppMetrica = 22,
  Facebook = 23,
  AnrChecker = 24,
  BuildPlugin = 25,
  WebPresenter = 26
};
constexpr auto EnumNames(ModuleType) {
  return std::to_array<EnumName>({{"Core", 0},
                                  {"WebGl", 1},
                                  {"PrivacyPolicy", 2},
                                  {"Att", 3},
                                  {"Analytics", 4},
                                  {"RemoteConfig", 5},
                                  {"Advertising", 6},
                                  {"Hub", 7},
                                  {"Debug", 8},
                                  {"CrossPromo", 10},
                                  {"FacebookAdsAdapter", 11},
                                  {"AppLovin", 12},
                                  {"AdMob", 13},
                                  {"GameAnalytics", 14},
                                  {"GameAnalyticsRemoteConfig", 15},
                                  {"Velotrace", 16},
                                  {"Firebase", 17},
                                  {"FirebaseCrashlytics", 18},
                                  {"FirebaseRemoteConfig", 19},
                                  {"AppsFlyer", 20},
                                  {"AppMetrica", 22},
                                  {"Facebook", 23},
                                  {"AnrChecker", 24},
                                  {"BuildPlugin", 25},
                                  {"WebPresenter", 26}});
}

// Starts one module.
class IModuleInitializer {
 public:
  virtual ~IModuleInitializer() = default;
  virtual bool IsInitialized() const = 0;
  virtual ModuleType Module() const = 0;
  virtual Routine Initialize() = 0;   // the next module waits for its end
  virtual void PostInitialize() = 0;  // after all modules: binds what depends on others
};

// The base of every module. Its installer binds the services and enters it in the list of those that start.
//
//   void RemoteConfigConfiguration::Configure() {
//     Tessaro::ServiceLocator().AddInstaller(std::make_unique<RemoteConfigModuleInitializer>());
//   }
class AbstractModuleInstaller : public AbstractServiceInstaller, public IModuleInitializer {
 public:
  InstallerPriority Priority() const override { return InstallerPriority::Module; }
  bool IsInitialized() const override { return _isInitialized; }
  void PostInitialize() override {}

 protected:
  void Install() final;
  virtual void InstallModule() = 0;
  virtual bool IsModuleNeedToBeInstalled() const { return true; }

  bool _isInitialized = false;  // for the module to set when its routine has done its work
};

// Starts the modules one after the other.
class IModulesInitializer {
 public:
  virtual ~IModulesInitializer() = default;
  Event<ModuleType> OnModuleInitialized;
  Event<float> ModuleInitializationProgress;  // 0 to 1

  virtual bool AddInitializer(
      IModuleInitializer* initializer) = 0;  // false, with a message, when it can't start any more
  virtual Routine InitializeAllModules() = 0;
  virtual bool IsModuleInitialized(ModuleType type) const = 0;
  // Switched off, a module's routine is skipped. False once that has run.
  virtual bool TrySetModuleActive(ModuleType type, bool isActive) = 0;
};

class ModulesInitializer : public IModulesInitializer, public IResolvable {
 public:
  void ResolveDependencies(ServiceLocator& locator) override { _locator = &locator; }
  bool AddInitializer(IModuleInitializer* initializer) override;
  Routine InitializeAllModules() override;
  bool IsModuleInitialized(ModuleType type) const override;
  bool TrySetModuleActive(ModuleType type, bool isActive) override;

 private:
  Routine Initialize(IModuleInitializer& module, IInitObserver* observer);

  std::map<ModuleType, bool> _activity;  // a module without an entry is on
  std::map<ModuleType, IModuleInitializer*> _initializers;
  bool _isInitialized = false;
  ServiceLocator* _locator = nullptr;
};

class ModulesInitializerInstaller : public AbstractServiceInstaller {
 public:
  InstallerPriority Priority() const override { return InstallerPriority::Instant; }

 protected:
  void Install() override { ServiceLocator().Bind<IModulesInitializer>().AsSingleton<ModulesInitializer>(); }
};
