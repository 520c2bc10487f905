/*
 * Drives the game by a state machine with an entry, a menu and a level state, and speeds up time
 * while it does so. Switching the component on builds and links the states, starts the report and
 * hooks into the log and the loading of scenes; switching it off ends the current state, logs the
 * report and takes the hooks away. The entry state leads to one of the other two, and both lead
 * back to it. The scene's name is shared with the log's hook and guarded by a mutex.
 */
#include "devtools/autoplayer/AutoPlayerController.h"

#include <limits>
#include <mutex>

#include "missions/adverts/InterstitialAdsController.h"
#include "missions/adverts/RewardedVideoController.h"

namespace {

// For the log's hook, which is called on any thread.
std::mutex mutex;
std::string sceneName;

void NoteScene(const engine::Scene* scene) {
  std::lock_guard lock(mutex);
  sceneName = scene ? scene->Name : "";
}

// The flag is kept for each thread, because Log::Error below can call this hook again on the same
// thread: without it one error would cause the next without end. The text is put together under
// the lock, which is given back before writing, so other threads don't wait for the log.
void PlaceError(const engine::LogMessage& message) {
  thread_local bool writing = false;
  if (writing || message.Level < engine::LogLevel::Error) return;
  std::unique_lock lock(mutex);
  const std::string text = "Error on " + sceneName;
  lock.unlock();
  writing = true;
  Log::Error(text);
  writing = false;
}

void SkipAdverts() { InterstitialAdsController::Skip = RewardedVideoController::SkipVideo = true; }

}  // namespace

void AutoPlayerController::OnEnable() {
  Initialize();
  SetTimescale();
  if (Config->SkipAds) SkipAdverts();
}

void AutoPlayerController::OnStart() { SkipAdverts(); }

// The states hold plain pointers to each other, so all three are made before they are linked. When
// this runs again after Shutdown, the old machine is already gone and can't point at the states
// that are replaced here.
void AutoPlayerController::Initialize() {
  if (std::exchange(_initialized, true)) return;
  _stateMachine = std::make_unique<StateMachine>(this);
  _entryState = std::make_unique<APEntryState>(this, _input);
  _menuState = std::make_unique<APMenuState>(this, _input);
  _levelState = std::make_unique<APLevelState>(this, _input, Config);
  _entryState->MenuState = _menuState.get();
  _entryState->LevelState = _levelState.get();
  _menuState->NextState = _levelState->NextState = _entryState.get();
  _stateMachine->SetInitial(_entryState.get());
  _report.Start(Config->LevelTimeScale);
  Log::Info("AutoPlayer: Start");
  // The scene that is already active won't be announced to a listener added now, so its name is
  // noted before the hook can need it.
  NoteScene(Scenes::Active());
  Scenes::Loaded.Add(this, &AutoPlayerController::OnSceneLoaded);
  _logHook = Log::AddHook(&PlaceError);
}

void AutoPlayerController::OnFrame() {
  _stateMachine->Update();
  ShowStates();
}

void AutoPlayerController::ShowStates() {
  auto name = [](const IState* state) { return state ? static_cast<const APState*>(state)->Name : "None"; };
  const IState* state = _stateMachine->CurrentState();
  DebugCurrentState = name(state);
  DebugNextState = name(state ? state->NextState : nullptr);
}

void AutoPlayerController::OnDisable() {
  Shutdown();
  ResetTimescale();
}

void AutoPlayerController::Shutdown() {
  if (!std::exchange(_initialized, false)) return;
  // The state is left while its machine still exists, which stops its routine and lets the level
  // state restore the base scale.
  if (IState* state = _stateMachine->CurrentState()) state->OnStateExit(true);
  _stateMachine = nullptr;
  DebugCurrentState = "Disabled";
  DebugNextState = "None";
  _report.Stop();
  Log::Info(_report.GetJson());
  Scenes::Loaded.Remove(this, &AutoPlayerController::OnSceneLoaded);
  Log::RemoveHook(std::exchange(_logHook, 0));
}

// --- time ------------------------------------------------------------------------------------------------------------
// Requests end with their scene.
void AutoPlayerController::OnSceneLoaded(engine::Scene* scene) {
  NoteScene(scene);
  SetTimescale();
}

void AutoPlayerController::SetTimescale() {
  // The old request is stopped first, so that this controller never holds two of them.
  ResetTimescale();
  GameTimeScaleData data = _timeScaleData;
  data.TargetScale = Config->LevelTimeScale;
  data.HoldTime = std::numeric_limits<float>::max();
  _timeScaleRequest = GameTime::AddScaleRequest(data);
}

void AutoPlayerController::ResetTimescale() { GameTime::StopScaleRequest(std::exchange(_timeScaleRequest, nullptr)); }

void AutoPlayerController::Describe(Type<AutoPlayerController>& type) {
  type.Field("Config", &AutoPlayerController::Config);
  type.Field("DebugCurrentState", &AutoPlayerController::DebugCurrentState);
  type.Field("DebugNextState", &AutoPlayerController::DebugNextState);
  type.Operation("SetTimescale", &AutoPlayerController::SetTimescale);
  type.Operation("ResetTimescale", &AutoPlayerController::ResetTimescale);
}
