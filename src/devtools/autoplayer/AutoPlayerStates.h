#pragma once

#include "core/control/StateMachine.h"
#include "devtools/autoplayer/AutoLevelFlow.h"

// A state of the automatic test player. Its work is one routine, which ends with it.
class APState : public IState {
 public:
  APState(std::string_view name, Component* runner, AutoPlayerInput input)
      : Name(name), _runner(runner), _input(input) {}

  const std::string_view Name;

  void OnStateEnter() override;
  void OnStateUpdate(StateMachine&) override {}
  void OnStateExit(bool wasInterrupted) override;

 protected:
  virtual Routine ActionIE() = 0;

  const Ref<Component> _runner;
  const AutoPlayerInput _input;

 private:
  RoutineHandle _action;
};

// Finds out where the game is.
class APEntryState : public APState {
 public:
  IState *MenuState = nullptr, *LevelState = nullptr;

  APEntryState(Component* runner, AutoPlayerInput input) : APState("APEntryState", runner, input) {}

 protected:
  Routine ActionIE() override;
};

// Taps whatever pops up until the menu is quiet, and starts the selected mission.
class APMenuState : public APState {
 public:
  APMenuState(Component* runner, AutoPlayerInput input) : APState("APMenuState", runner, input) {}

  void OnStateUpdate(StateMachine& sm) override;

 protected:
  Routine ActionIE() override;

 private:
  Routine WaitStableMenuIE(float tapDelay, float stableSeconds);
  void SelectMission();
};

// Plays a level by the flow that is made for it.
class APLevelState : public APState {
 public:
  APLevelState(Component* runner, AutoPlayerInput input, Ref<AutoPlayerConfigSO> config)
      : APState("APLevelState", runner, input), _config(config) {}

  void OnStateUpdate(StateMachine& sm) override;
  void OnStateExit(bool wasInterrupted) override;

 protected:
  Routine ActionIE() override;

 private:
  const Ref<AutoPlayerConfigSO> _config;
  std::unique_ptr<IAutoLevelFlow> _flow;
};
