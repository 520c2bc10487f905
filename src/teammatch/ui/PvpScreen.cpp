/*
 * Drives the search screen as a small state machine: SetState switches the objects that belong to
 * a state, and the FindIE routine moves through the states on timers. A click starts that routine
 * in _search; cancelling, disabling the screen or losing the network stops it. The found profiles
 * live inside the routine until its last step, which stores them in the match config and then
 * loads the game scene.
 */
#include "teammatch/ui/PvpScreen.h"

#include "core/network/NetworkWatchdog.h"
#include "core/startup/AppContext.h"
#include "engine/ui/Text.h"
#include "engine/ui/widgets/Button.h"
#include "items/profile/UserData.h"
#include "missions/loading/SceneLoaderController.h"
#include "teammatch/ui/PvpPlayerSearchView.h"

void PvpScreen::OnCreate() {
  LoadConfig();
  // The generator keeps its own copy of the lists, so later changes to Config don't reach it.
  _profiles = PvpPlayerProfileGenerator(Config->PlayerProfiles);
}

void PvpScreen::OnEnable() {
  FindButton->Click.Add(this, &PvpScreen::FindGameClick);
  CancelFindButton->Click.Add(this, &PvpScreen::CancelFindGameClick);
  NetworkWatchdog::StateChangedEvent.Add(this, &PvpScreen::OnConnectionChanged);
  ShowIdle();
}

void PvpScreen::OnDisable() {
  FindButton->Click.Remove(this, &PvpScreen::FindGameClick);
  CancelFindButton->Click.Remove(this, &PvpScreen::CancelFindGameClick);
  NetworkWatchdog::StateChangedEvent.Remove(this, &PvpScreen::OnConnectionChanged);
  _search.Stop();
}

void PvpScreen::ShowIdle() { SetState(NetworkWatchdog::IsConnected() ? States::None : States::Offline); }

void PvpScreen::OnConnectionChanged(bool connected) {
  // News of a connection matters only after Offline; in other states it would throw away a running
  // search.
  if (connected && _state != States::Offline) return;
  _search.Stop();
  SetState(connected ? States::None : States::Offline);
}

void PvpScreen::FindGameClick() {
  if (!NetworkWatchdog::IsConnected()) return SetState(States::Offline);
  SetState(States::Find);
  _search.Start(this, FindIE());
}

void PvpScreen::CancelFindGameClick() {
  _search.Stop();
  ShowIdle();
}

void PvpScreen::SetState(States state) {
  _state = state;
  const bool searches = state == States::Find || state == States::PlayerFound || state == States::Connecting;
  FindButton->Self()->SetActive(state == States::None);
  CancelFindButton->Self()->SetActive(state == States::Find);
  SearchContentRoot->SetActive(searches);
  MatchStatusRoot->SetActive(searches);
  OfflineRoot->SetActive(state == States::Offline);
  // Find doesn't show the players: FindIE does so once the wait for the server is over.
  // PlayerFound and Connecting leave them as they are.
  if (state != States::PlayerFound && state != States::Connecting) PlayersRoot->SetActive(false);
  if (state == States::Find) {
    MatchStatusText->SetText("SEARCHING FOR SERVER");
    for (const auto* views : {&TeammatePlayerViews, &EnemyPlayerViews})
      for (const Ref<PvpPlayerSearchView>& view : *views) view->Hide();
  }
  if (state == States::PlayerFound) MatchStatusText->SetText("PLAYER FOUND");
  if (state == States::Connecting) MatchStatusText->SetText("CONNECTING");
}

Routine PvpScreen::FindIE() {
  std::vector<PvpPlayerProfile> teammates(TeammatePlayerViews.size()), enemies(EnemyPlayerViews.size());
  // Half of the configured time: 4 to 10 gives a wait of 2 to 5 seconds.
  const float serverTime = Random::Range(float(Config->MinFindTime), float(Config->MaxFindTime)) * 0.5f;
  co_await RealSeconds(serverTime);

  MatchStatusText->SetText("SEARCHING FOR PLAYERS");
  PlayersRoot->SetActive(true);
  PvpPlayerProfile own;
  if (AppContext::Instance) own.Nickname = AppContext::Instance->UserDataModule->Name;
  if (const auto& faces = Config->PlayerProfiles.Avatars; !faces.empty()) own.Avatar = faces.front();
  LocalPlayerView->Show(own);
  // RevealIE writes through a reference into these vectors, so they must keep their size until the
  // reveals have ended. The views are filled one after another.
  for (size_t i = 0; i < teammates.size(); ++i) co_await RevealIE(TeammatePlayerViews[i], teammates[i]);
  for (size_t i = 0; i < enemies.size(); ++i) co_await RevealIE(EnemyPlayerViews[i], enemies[i]);

  SetState(States::PlayerFound);
  co_await RealSeconds(Config->FoundPlayerDuration);
  SetState(States::Connecting);
  co_await RealSeconds(Config->ConnectingDuration);

  // Reached only when no wait was cut short, so a stopped search leaves the stored players as they
  // were. Storing comes before the load, and the vectors are not used after the move.
  PVPConfigStorage::Config()->Teammates = std::move(teammates);
  PVPConfigStorage::Config()->Enemies = std::move(enemies);
  SceneLoader->Load(Config->GameSceneName);
}

// A few faces pass before the last one stays.
Routine PvpScreen::RevealIE(Ref<PvpPlayerSearchView> view, PvpPlayerProfile& found) {
  for (int left = Random::Range(4, 7); left > 0; --left) {
    view->Show(_profiles.Generate());
    co_await RealSeconds(Config->PlayerPreviewDuration);
  }
  // Drawn once and kept, so the match gets the same player as the view shows. With 4 passing faces
  // of 0.25 seconds, this comes after about one second.
  found = _profiles.Generate();
  view->Show(found);
}

void PvpScreen::Describe(Type<PvpScreen>& type) {
  type.Field("FindButton", &PvpScreen::FindButton);
  type.Field("CancelFindButton", &PvpScreen::CancelFindButton);
  type.Field("SearchContentRoot", &PvpScreen::SearchContentRoot);
  type.Field("MatchStatusRoot", &PvpScreen::MatchStatusRoot);
  type.Field("OfflineRoot", &PvpScreen::OfflineRoot);
  type.Field("PlayersRoot", &PvpScreen::PlayersRoot);
  type.Field("MatchStatusText", &PvpScreen::MatchStatusText);
  type.Field("LocalPlayerView", &PvpScreen::LocalPlayerView);
  type.Field("TeammatePlayerViews", &PvpScreen::TeammatePlayerViews);
  type.Field("EnemyPlayerViews", &PvpScreen::EnemyPlayerViews);
  type.Field("SceneLoader", &PvpScreen::SceneLoader);
  type.Field("Config", &PvpScreen::Config);
  type.Operation("FindGameClick", &PvpScreen::FindGameClick);
  type.Operation("CancelFindGameClick", &PvpScreen::CancelFindGameClick);
}
