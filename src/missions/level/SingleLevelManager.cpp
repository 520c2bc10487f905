/*
 * Takes a story level from a covered scene to its end and on to the next scene. StartLevel moves
 * the state from None to Run and EndLevel from Run to End; calls out of that order are dropped.
 * The end stores a result and tells the game, but progress is written separately, by
 * ApplyLevelCompletion or the function from LateCompletion, which share one flag. The ways out
 * hand a scene name to Loader. MissionContext supplies the level, and LocationsService remembers a
 * defeat from one play to the next.
 */
#include "missions/level/SingleLevelManager.h"

#include "core/events/GameEvents.h"
#include "core/startup/AppContext.h"
#include "core/startup/GameConfig.h"
#include "core/time/Stopwatch.h"
#include "enemies/common/BotBase.h"
#include "menus/widgets/CanvasGroupFader.h"
#include "missions/campaign/LocationsService.h"
#include "missions/campaign/MissionContext.h"
#include "missions/level/IDynamicRewardModule.h"
#include "missions/level/LevelResult.h"
#include "missions/loading/SceneLoaderController.h"

Ref<SingleLevelManager> SingleLevelManager::_levelManager;

void SingleLevelManager::Describe(Type<SingleLevelManager>& type) {
  type.Base<LevelManager>();
  type.Field("Player", &SingleLevelManager::Player);
  type.Field("LevelTimer", &SingleLevelManager::LevelTimer);
  type.Field("MenuSceneName", &SingleLevelManager::MenuSceneName);
  type.Field("InitialRewardModules", &SingleLevelManager::InitialRewardModules);
  type.Field("Fader", &SingleLevelManager::Fader);
  type.Field("Loader", &SingleLevelManager::Loader);
  type.Operation("LevelEnd", &SingleLevelManager::LevelEnd);
  type.Operation("ExitToMenu", &SingleLevelManager::ExitToMenu);
}

SingleLevelManager* SingleLevelManager::Instance() {
  // Searches the scenes while the cached Ref is empty, which also serves callers that come before
  // OnAwake.
  if (!_levelManager) _levelManager = Scenes::FindFirst<SingleLevelManager>();
  return _levelManager.Get();
}

LevelInfoSO* SingleLevelManager::CurrentLevel() const { return MissionContext::Level.Get(); }
float SingleLevelManager::LevelTime() const { return LevelTimer->GetTime(); }
void SingleLevelManager::StopLevelTimer() { LevelTimer->Stop(); }
void SingleLevelManager::StartLevelTimer() { LevelTimer->Play(); }

void SingleLevelManager::OnAwake() {
  _levelManager = this;
  Fader->Self()->SetActive(true);
  Fader->SetAlpha(1);
  for (const Ref<Object>& object : InitialRewardModules)
    if (object)
      for (IDynamicRewardModule* module : object->GetAll<IDynamicRewardModule>()) RegisterRewardModule(module);
}

void SingleLevelManager::OnStart() { CompleteInitialization(); }

// --- start and end ---------------------------------------------------------------------------------------------------
void SingleLevelManager::StartLevel() {
  if (_state != States::None) return;
  // The bots are adjusted before anybody hears of the start. The state becomes Run last, so an
  // EndLevel called by a listener of the start is ignored.
  ApplyLevelDifficulty(LocationsService::IsLevelFirstStart(MissionContext::Mission.Get()));
  Fader->Hide();
  GameEvents::RaiseStartLevel();
  LevelTimer->Reset();
  StartLevelTimer();
  _state = States::Run;
}

// Who has just lost, or plays a mission again, meets the bots as they were authored.
void SingleLevelManager::ApplyLevelDifficulty(bool isLevelFirstStart) {
  if (!CurrentLevel()) return;
  const LevelDifficultyModifiers& modifiers = CurrentLevel()->DifficultyModifiers;
  // EndLevel sets the defeat flag on a loss and clears it on a win. So a first start after a win
  // gets the modifiers, and the next try after a loss returns here.
  if (!modifiers.Enabled || !isLevelFirstStart || LocationsService::GetPreviousLevelDefeated()) return;
  for (BotBase* bot : Scenes::FindAll<BotBase>(true))
    bot->ApplyDifficulty(modifiers.BotAfterShootDelayMultiplier, modifiers.BotWeaponSpreadMultiplier,
                         modifiers.BotWeaponDamageMultiplier);
}

void SingleLevelManager::LevelEnd(bool isWon) {
  EndLevel({isWon, isWon ? LevelEndReasons::LevelCompleted : LevelEndReasons::PlayerDead});
}

void SingleLevelManager::EndLevel(LevelEndContext context) {
  if (_state != States::Run) return;
  // The state stays Run until the last line, so this flag is what stops a second end that comes
  // from a reward module or a listener below.
  if (std::exchange(_endCalled, true)) return Log::Info("Please, stop calling end", this);
  LevelTimer->Stop();
  LocationsService::SetPreviousLevelDefeated(!context.IsWon);

  std::vector<GameRewards::RewardData> dynamicRewards;
  // Goes over a copy, so that a module can register or unregister modules while it is asked. A Ref
  // that has become empty is skipped.
  for (Ref<IDynamicRewardModule> module : std::vector(RewardModules()))
    if (std::vector<GameRewards::RewardData> rewards; module && module->TryGetRewards(context.IsWon, rewards))
      dynamicRewards.insert(dynamicRewards.end(), rewards.begin(), rewards.end());
  // Stored before the win and fail events, so that their listeners can read LastResult.
  _lastResult = std::make_shared<LevelResult>(context, CurrentLevel(), std::move(dynamicRewards));

  if (context.IsWon) GameEvents::RaiseWinLevel();
  else GameEvents::RaiseFailLevel();
  _state = States::End;
}

void SingleLevelManager::ApplyLevelCompletion() { LateCompletion()(); }

std::function<void()> SingleLevelManager::LateCompletion() {
  // Captures copies and the shared flag but not this, so the function still works when the manager
  // is gone. Location and mission are the ones selected when it was made, not when it is called.
  return [applied = _completeLevelApplied, location = MissionContext::Location, mission = MissionContext::Mission] {
    if (std::exchange(*applied, true)) return;
    if (!mission) return Log::Info("Mission not selected");
    // Read before the increment: if it was 4, listeners of the event get 4 although the count has
    // moved on.
    int previous = LocationsService::GetGlobalLevelIndex();
    LocationsService::CompleteAndNextLevel(location.Get(), mission.Get());
    LocationsService::IncrementGlobalLevelIndex();
    ApplyCompleteLevelEvent.Raise(previous);
  };
}

// --- the ways out ----------------------------------------------------------------------------------------------------
void SingleLevelManager::ExitCompletedLevel() {
  if (AppContext::Instance && AppContext::Instance->GameConfigModule->IsMenuUnlocked()) return ExitToMenu();
  // The answer depends on the progress that ApplyLevelCompletion writes, so that call belongs
  // before this one.
  LevelInfoSO* next = LocationsService::GetCurrentLevel(MissionContext::Mission.Get());
  if (!next) {
    Log::Info("Mission not selected, exit to menu", this);
    return ExitToMenu();
  }
  // Selected before the load, because the next scene's manager takes its level from
  // MissionContext.
  MissionContext::Select(MissionContext::Location.Get(), MissionContext::Mission.Get(), next);
  Loader->Load(next->SceneName);
}

void SingleLevelManager::RestartLevel() {
  // Without a level the scene loads itself again by its own name.
  Loader->Load(CurrentLevel() ? CurrentLevel()->SceneName : Self()->Scene()->Name);
}

void SingleLevelManager::LeaveLevel() {
  GameEvents::RaiseLeaveLevel();
  _endCalled = true;  // it runs on until it is gone, but who has left it doesn't win it any more
  ExitToMenu();
}

void SingleLevelManager::ExitToMenu() { Loader->Load(MenuSceneName); }
