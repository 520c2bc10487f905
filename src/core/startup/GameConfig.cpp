/*
 * Starts the device's services one after the other, with frames in between, and answers questions
 * about the menu and remote settings. Init subscribes to the close event and starts ConfigureIE,
 * which sets State to Ready at its end; AppContext waits for that. The routine reaches into
 * AppContext's UserDataModule, so the user data must be initialised first. Later, the status of
 * the remote configuration is passed on through RemoteConfigUpdated, while focus and close start
 * and stop the network time.
 */
#include "core/startup/GameConfig.h"

#include "core/device/GraphicsController.h"
#include "core/network/NetworkTime.h"
#include "core/startup/AppContext.h"
#include "core/startup/AppRoot.h"
#include "devtools/console/AdminPanel.h"
#include "items/energy/EnergySystem.h"
#include "items/profile/UserData.h"
#include "missions/adverts/AdsController.h"
#include "missions/campaign/LocationsService.h"
#include "progression/notifications/NextDayPushes.h"
#include "sdk/consent/IWebPresenter.h"
#include "sdk/kernel/Tessaro.h"

using Vask::AppBootSystem::AppRoot;

void GameConfigSO::Describe(Type<GameConfigSO>& type) {
  type.Base<DataAsset>();
  type.Field("LocationsData", &GameConfigSO::LocationsData);
  type.Field("LevelCountForUnlockMenu", &GameConfigSO::LevelCountForUnlockMenu);
  type.Field("LevelCountForReturnToMenu", &GameConfigSO::LevelCountForReturnToMenu);
}

void GameConfig::Describe(Type<GameConfig>& type) {
  type.Field("Config", &GameConfig::Config);
  type.Field("Graphics", &GameConfig::Graphics);
  type.Field("Vibration", &GameConfig::Vibration);
  type.Field("Ads", &GameConfig::Ads);
  type.Field("AdminTools", &GameConfig::AdminTools);
  type.Field("EnergyConfig", &GameConfig::EnergyConfig);
  type.Field("NextDayPush", &GameConfig::NextDayPush);
  type.Operation("OpenURL", &GameConfig::OpenURL);
}

// --- start-up --------------------------------------------------------------------------------------------------------
void GameConfig::OnCreate() {
  // Made once and shared by every GameConfig that lacks its own. After this Config is set, which
  // the menu questions and LocationsData rely on, since they use it without a check.
  static auto* defaults = static_cast<GameConfigSO*>(Types::Of<GameConfigSO>().Make());
  if (!Config) Config = defaults;  // its file is damaged
}

void GameConfig::Init() {
  // A second call would subscribe to the close event twice and run the whole routine again.
  if (State != States::None) return;
  State = States::Loading;
  AppRoot::AppCloseEvent.Add(this, &GameConfig::OnAppClose);
  StartRoutine(ConfigureIE());
}

Routine GameConfig::ConfigureIE() {
  AppStopwatch stopwatch = AppStopwatch::Create("GameConfig");
  co_await NextFrame();
  NetworkTime::Run();
  co_await NextFrame();
  // The result can be none, for which every use of RemoteConfig checks; InfinitePlayerReserve then
  // answers false.
  RemoteConfig = Tessaro::ServiceLocator().Resolve<IRemoteConfig>();
  if (RemoteConfig) RemoteConfig->StatusChanged.Add(this, &GameConfig::OnRemoteConfigStatus);
  co_await NextFrame();
  // Each service has its own guard, so an error in the graphics doesn't keep the adverts, the
  // energy or State = Ready from being reached.
  AppStopwatch::Guard([this] { Graphics->Init(); });
  co_await NextFrame();
  AppStopwatch::Guard([this] { Ads->Init(); });
  co_await NextFrame();
  // Started without waiting for it: the player may take any time to answer the permission request,
  // and start-up must not hang on that.
  StartRoutine(NotificationsIE());
  AppStopwatch::Guard([this] { AppContext::Instance->UserDataModule->Energy->SetConfig(EnergyConfig->Config); });
  stopwatch.Time("Tools Init", [this] { AdminTools->Init(); });
  State = States::Ready;
}

Routine GameConfig::NotificationsIE() {
  if (!NextDayPush || !NextDayPush->Notifications) co_return;
  NextDayPush->Notifications->Initialize();
  // The notifications are run only after the request has been answered, whatever the answer was;
  // the result isn't looked at here.
  co_await NextDayPush->Notifications->RequestPermissionIE();
  NextDayPush->Notifications->RunNotifications();
  NextDayPush->Clear();
}

void GameConfig::OnDestroy() {
  // Both subscriptions are taken back, or the events would go on calling an object that is gone.
  // RemoteConfig is none if start-up never came to it.
  if (RemoteConfig) RemoteConfig->StatusChanged.Remove(this, &GameConfig::OnRemoteConfigStatus);
  AppRoot::AppCloseEvent.Remove(this, &GameConfig::OnAppClose);
}

// --- notices ---------------------------------------------------------------------------------------------------------
void GameConfig::OnRemoteConfigStatus(RemoteConfigStatus status) {
  // Indexed by the status value, so the names must keep the order of RemoteConfigStatus, and a new
  // status needs a name here.
  static constexpr std::string_view Names[] = {"NotInitialized", "Defaults", "Remotes", "Cached"};
  AppContext::InitLog(format("RemoteConfig: {}", Names[int(status)]));
  RemoteConfigUpdated.Raise(status);
}

void GameConfig::OnAppFocus(bool focused) {
  // Getting the focus back starts the network time again after OnAppClose has stopped it.
  if (focused) NetworkTime::Run();
  else if (NextDayPush) NextDayPush->TryRegister();
}

// AppRoot raises the event after the save, so the network time is still running while progress is
// written.
void GameConfig::OnAppClose() { NetworkTime::Stop(); }

// --- questions -------------------------------------------------------------------------------------------------------
bool GameConfig::IsMenuUnlocked() const {
  return LocationsService::GetGlobalLevelIndex() >= Config->LevelCountForUnlockMenu;
}
bool GameConfig::CanReturnToMenu() const {
  // With the defaults of 2 and 4, a player at index 2 or 3 already starts in the menu but isn't
  // yet offered the way back to it from a level.
  return LocationsService::GetGlobalLevelIndex() >= Config->LevelCountForReturnToMenu;
}
bool GameConfig::InfinitePlayerReserve() const {
  return RemoteConfig && RemoteConfig->GetBool(InfinitePlayerReserveKey);
}

void GameConfig::OpenURL(const std::string& url) {
  // Looked up at the first use and then kept. If there is none, nothing opens, and the next call
  // looks again.
  if (!_webPresenter) _webPresenter = Tessaro::ServiceLocator().Resolve<IWebPresenter>();
  if (_webPresenter) _webPresenter->Show(url);
}
