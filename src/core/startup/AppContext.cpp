/*
 * Brings up the game's services in a single coroutine and saves the player's progress on request.
 * Init moves State out of None and starts InitIE, which waits for the SDK and then opens the
 * storage. That same storage goes to the purchases, the locations, the item availability and the
 * user data, so it has to come before them. State becomes Ready at the very end, once GameConfig
 * reports that it is ready too, and until then SaveData does nothing.
 */
#include "core/startup/AppContext.h"

#include "analytics/AnalyticsHub.h"
#include "core/save/AppDataMigrations.h"
#include "core/save/PlayerPrefsDataStorage.h"
#include "core/startup/GameConfig.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/ownership/PurchasesManager.h"
#include "items/profile/UserData.h"
#include "missions/campaign/LocationsService.h"
#include "sdk/kernel/Tessaro.h"

Ref<AppContext> AppContext::Instance;

void AppContext::Describe(Type<AppContext>& type) {
  type.Implements<IAppRootModule>();
  type.Field("UserDataModule", &AppContext::UserDataModule);
  type.Field("GameConfigModule", &AppContext::GameConfigModule);
  type.Field("Purchases", &AppContext::Purchases);
  type.Field("Analytics", &AppContext::Analytics);
}

void AppContext::InitLog(std::string_view message) { Log::Info(format("<color=blue>#I:</color> {}", message)); }

// The bool becomes 1 or 0, and either one ends the wait for a value other than -1 in InitIE.
void AppContext::OnItemsDatabaseLoaded(bool result) { _itemsDatabaseLoadedResult = result; }

void AppContext::Init() {
  if (State != States::None) return;
  State = States::Initialization;
  Instance = this;
  StartRoutine(InitIE());
}

void AppContext::SaveData() {
  // During start-up UserStorage can still be none and UserDataModule without its data, so a save
  // that comes too early is skipped.
  if (State != States::Ready) return;
  UserDataModule->Save();
  UserStorage->Save();
  engine::Preferences::Flush();
}

Routine AppContext::InitIE() {
  _stopwatch.Start("Tessaro Wait");
  co_await Until([] { return Tessaro::IsInitialized(); });
  _stopwatch.Stop();
  co_await NextFrame();

  _stopwatch.Start("Assets Init");
  engine::Assets::Keys(engine::IdOf<DataAsset>());  // lists the content, so that no later step waits for the disk
  co_await NextFrame();
  _stopwatch.Stop();

  _stopwatch.Time("UserStorage Init", [this] {
    _ownStorage = std::make_unique<AppDataStorage>(std::make_unique<PlayerPrefsDataStorage<AppData>>("user_data"));
    // UserStorage only points to the object; _ownStorage keeps it alive for all the services that
    // are given the pointer below.
    UserStorage = _ownStorage.get();
    UserStorage->Load(&AppDataMigrations::Migrate);
    engine::Preferences::KeepLastGood(false);
  });
  co_await NextFrame();

  _stopwatch.Time("Purchases Init", [this] {
    Purchases->Init(std::make_unique<Vask::PurchasesSystem::PurchasesAppDataStorage>(UserStorage));
  });
  co_await NextFrame();

  _stopwatch.Start("ItemsDatabase Init");
  LocationsService::Init(GameConfigModule->LocationsData(), UserStorage);
  ItemsRepository::InitDefault(this, [this](bool result) { OnItemsDatabaseLoaded(result); });
  co_await Until([this] { return _itemsDatabaseLoadedResult != -1; });
  // A failed catalogue is logged and start-up goes on; AppLoader looks at the repository's own
  // state before it lets the repairs run.
  if (_itemsDatabaseLoadedResult == 0) Log::Error("ItemsDatabase Load Error");
  ItemsRepository::InitAvailability(UserStorage, Purchases);
  _stopwatch.Stop();
  co_await NextFrame();

  _stopwatch.Time("UserData Init", [this] { UserDataModule->Init(UserStorage); });
  co_await NextFrame();

  _stopwatch.Start("GameConfig Init");
  // This comes after the user data because GameConfig's routine hands the energy settings to
  // UserDataModule->Energy.
  GameConfigModule->Init();
  co_await Until([this] { return GameConfigModule->State == GameConfig::States::Ready; });
  // An error thrown here would otherwise skip the next line, and AppRoot would wait for Ready
  // without end.
  AppStopwatch::Guard([this] { Analytics->Initialize(); });
  State = States::Ready;
  _stopwatch.Stop();
}
