#pragma once

#include "core/save/AppDataStorage.h"
#include "core/startup/AppStopwatch.h"
#include "core/startup/IAppRootModule.h"

class AnalyticsHub;
class GameConfig;
class UserData;
namespace Vask::PurchasesSystem {
class PurchasesManager;
}

// Holds the game's services and brings them up one after the other, one step a frame. There is one for the whole run,
// and AppContext::Instance is how everyone reaches the services:
//
//   AppContext::Instance->UserDataModule->Wallet->GetCount("money")
class AppContext : public Component, public IAppRootModule {
 public:
  enum class States { None = 0, Initialization = 1, Ready = 2 };

  static Ref<AppContext> Instance;  // none until start-up has begun

  Ref<UserData> UserDataModule;
  Ref<GameConfig> GameConfigModule;
  Ref<Vask::PurchasesSystem::PurchasesManager> Purchases;
  Ref<AnalyticsHub> Analytics;

  Ref<AppDataStorage> UserStorage;  // the player's progress; none before its step of the start-up
  States State = States::None;

  bool IsInitialized() const override { return State == States::Ready; }
  void Init() override;
  void SaveData() override;  // what was edited, and all preferences
  void Shutdown() override {}

  static void InitLog(std::string_view message);
  void OnItemsDatabaseLoaded(bool result);

  static void Describe(Type<AppContext>& type);

 private:
  Routine InitIE();

  std::unique_ptr<AppDataStorage> _ownStorage;
  AppStopwatch _stopwatch = AppStopwatch::Create("#AC");
  int _itemsDatabaseLoadedResult = -1;  // no answer yet; 1 loaded, 0 failed
};
