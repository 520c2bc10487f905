#pragma once

#include "core/control/StateMachine.h"
#include "core/time/GameTime.h"
#include "devtools/autoplayer/AutoPlayerReport.h"
#include "devtools/autoplayer/AutoPlayerStates.h"

// Plays the game by itself, from the menu into a level and back, over and over, for as long as it is switched on; then
// it writes a report to the log. It looks at nothing but the AutoPlayerTargets that mark the screens.
//
//   /AppRoot/GameConfig/AdminTools/AutoPlayer.SetActive on          in the console of a debug build, or in a script
//
// It proves that menus and levels can be passed, and nothing about their balance: it can't drag, hide, heal, look
// through a scope or leave a lost level, and its finger reaches buttons that are covered. It never gives up a wait;
// DebugCurrentState tells where it stands.
class AutoPlayerController : public Component {
 public:
  Ref<AutoPlayerConfigSO> Config;
  std::string DebugCurrentState, DebugNextState;  // for reading only

  void SetTimescale();    // to the configuration's, above all other requests
  void ResetTimescale();  // as it was, within a second
  const AutoPlayerReport& Report() const { return _report; }

  static void Describe(Type<AutoPlayerController>& type);

 protected:
  void OnEnable() override;
  void OnStart() override;
  void OnFrame() override;
  void OnDisable() override;

 private:
  void Initialize();
  void Shutdown();
  void OnSceneLoaded(engine::Scene* scene);
  void ShowStates();

  bool _initialized = false;
  AutoPlayerInput _input;
  std::unique_ptr<StateMachine> _stateMachine;
  std::unique_ptr<APEntryState> _entryState;
  std::unique_ptr<APMenuState> _menuState;
  std::unique_ptr<APLevelState> _levelState;
  AutoPlayerReport _report;
  std::shared_ptr<GameTimeScaleRequest> _timeScaleRequest;
  GameTimeScaleData _timeScaleData{.TargetScale = 1, .Priority = 10000, .InTime = 1, .HoldTime = 0, .OutTime = 1};
  int _logHook = 0;
};
