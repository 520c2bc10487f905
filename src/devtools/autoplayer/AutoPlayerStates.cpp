/*
 * Each state works in one routine, started on entering and stopped on leaving, and sets IsFinished
 * when it is done. The entry state looks for the target that marks the menu or the level and
 * chooses NextState by it. The other two act through _input and then wait for their own target to
 * vanish. Their OnStateUpdate watches the same target, so they finish even if the screen goes away
 * in the middle of the routine.
 */
#include "devtools/autoplayer/AutoPlayerStates.h"

#include "core/attention/AttentionController.h"
#include "core/time/GameTime.h"
#include "menus/map/LocationView.h"
#include "menus/map/LocationsController.h"
#include "menus/map/LocationsScreen.h"
#include "missions/level/SingleLevelManager.h"
#include "player/character/PlayerHumanoid.h"

void APState::OnStateEnter() {
  // An earlier routine is stopped first, so that a state never has two at work.
  _runner->StopRoutine(_action);
  _action = _runner->StartRoutine(ActionIE());
}

void APState::OnStateExit(bool) { _runner->StopRoutine(_action); }

// --- entry -----------------------------------------------------------------------------------------------------------
Routine APEntryState::ActionIE() {
  // The choice of the last visit is still stored here; left in place, it would end the loop before
  // anything was looked up.
  NextState = nullptr;
  while (!NextState) {
    co_await NextFrame();
    // The menu wins when both targets are there.
    if (_input.Exists("menu")) NextState = MenuState;
    else if (_input.Exists("level")) NextState = LevelState;
  }
  IsFinished = true;
}

// --- menu ------------------------------------------------------------------------------------------------------------
void APMenuState::OnStateUpdate(StateMachine&) {
  if (!_input.Exists("menu")) IsFinished = true;
}

Routine APMenuState::WaitStableMenuIE(float tapDelay, float stableSeconds) {
  std::optional<double> stableSince;
  // The menu must be quiet for the whole span without a break. With a delay of 0.5 and a span of
  // 1, a popup tapped at 10.6 starts the count again at 11.1 at the earliest, so the wait ends no
  // sooner than 12.1.
  while (!stableSince || Clock::Real() - *stableSince < stableSeconds) {
    if (_input.TryAutoTapNext()) {
      stableSince.reset();
      co_await RealSeconds(tapDelay);
      continue;
    }
    if (AttentionController::IsPaused || AttentionController::IsBusy || AttentionController::GetQueueCount() > 0)
      stableSince.reset();
    else if (!stableSince) stableSince = Clock::Real();
    co_await NextFrame();
  }
}

void APMenuState::SelectMission() {
  auto* screen = Scenes::FindFirst<LocationsScreen>(true);
  LocationView* view = screen ? screen->GetLocationView(LocationsController::SelectedLocationIndex()) : nullptr;
  // A negative index means that no mission is selected; a selection that exists is kept.
  if (!view || view->SelectedMissionIndex >= 0) return;
  Log::Info("AutoPlayer: select first mission");
  view->ExternalTrySelectFirstMission();
}

Routine APMenuState::ActionIE() {
  co_await Until([this] { return _input.Exists("menu"); });
  co_await WaitStableMenuIE(0.5f, 1);
  SelectMission();
  co_await Until([this] { return _input.Exists("mission_play"); });
  _input.Tap("mission_play");
  const double tapped = Clock::Real();
  // For two real seconds a question about risk may follow the tap. It is confirmed if it shows up,
  // and other popups are tapped away meanwhile; if it doesn't, the routine just goes on.
  while (Clock::Real() - tapped < 2) {
    if (_input.Tap("mission_play_risk")) break;
    if (_input.TryAutoTapNext()) co_await RealSeconds(0.15f);
    else co_await NextFrame();
  }
  co_await Until([this] { return !_input.Exists("menu"); });
  IsFinished = true;
}

// --- level -----------------------------------------------------------------------------------------------------------
void APLevelState::OnStateUpdate(StateMachine&) {
  if (!_input.Exists("level")) IsFinished = true;
}

void APLevelState::OnStateExit(bool wasInterrupted) {
  // The routine is stopped before the flow is destroyed, because it may be suspended inside the
  // flow's Run.
  APState::OnStateExit(wasInterrupted);
  _flow = nullptr;
  GameTime::Instance()->BaseScale = 1;
}

Routine APLevelState::ActionIE() {
  co_await Until([] { return SingleLevelManager::Instance() != nullptr; });
  co_await RealSeconds(1);
  const SingleLevelManager* manager = SingleLevelManager::Instance();
  const LevelInfoSO* level = manager->CurrentLevel();
  _flow = CreateAutoLevelFlow(level ? level->SceneName : "");
  // The context lives in this routine's frame, so it stays valid for as long as Run is awaited.
  const AutoLevelContext context{_input, manager->GetPlayer<PlayerHumanoid>(), _config};
  co_await _flow->Run(context);
  co_await Until([this] { return !_input.Exists("level"); });
  IsFinished = true;
}
