#pragma once

#include "core/control/StateMachine.h"

class Humanoid;
class HumanoidBot;

// One state of a HumanoidBot; by itself it does nothing. "NextState" in content names the one that follows it.
class HumanoidBotStateModule : public Component, public IState {
 public:
  Ref<HumanoidBot> Bot;  // set by Init

  virtual void Init(HumanoidBot* bot, StateMachine* sm);
  void SetNextState(IState* state);  // what is no module counts as none
  bool IsCurrent() const { return Bot && _stateMachine->CurrentState() == this; }

  void OnStateUpdate(StateMachine&) override {}

  static void Describe(Type<HumanoidBotStateModule>& type);

 protected:
  Humanoid& He() const;
  void SelectFirstWeapon();  // at once

  Ref<HumanoidBotStateModule> _nextState;

 private:
  StateMachine* _stateMachine = nullptr;  // the bot's
};

// He stands idle until an order comes.
class HumanoidBotWaitModule : public HumanoidBotStateModule {
 public:
  static void Describe(Type<HumanoidBotWaitModule>& type) { type.Base<HumanoidBotStateModule>(); }
};
