#pragma once

#include "core/control/RoutineSlot.h"
#include "core/control/StateMachine.h"

class AnimatorClipListSO;
struct AnimatorClipData;
class Humanoid;
class HumanoidCombatController;

// One of the actions that a humanoid's combat controller runs, one at a time. Only the controller enters them.
class CombatControllerState : public Component, public IState {
 public:
  virtual void Init(HumanoidCombatController* combatController, ::StateMachine* sm);
  void OnStateUpdate(::StateMachine&) override {}

 protected:
  Humanoid& Owner() const;

  Ref<HumanoidCombatController> _combatController;
  ::StateMachine* _stateMachine = nullptr;  // the controller's
};

// His combat control is off.
class CombatIdleState : public CombatControllerState {
 public:
  void OnStateEnter() override;
};

// He fights: aims as far as he has leant out.
class CombatMainState : public CombatControllerState {
 public:
  void OnStateEnter() override;
  void OnStateExit(bool wasInterrupted) override;
  void OnStateUpdate(::StateMachine&) override;
};

// He reloads, and half a second later fights again. Leaving it earlier cancels the reload.
class CombatReloadState : public CombatControllerState {
 public:
  void OnStateEnter() override;
  void OnStateExit(bool wasInterrupted) override;
  void OnStateUpdate(::StateMachine&) override;

 private:
  Routine WaitForReloadIE();

  RoutineSlot _cor;
};

// He looks at his target and taunts it; with the voice of the bot that drives him, if one does.
class CombatTeaseState : public CombatControllerState {
 public:
  Ref<AnimatorClipListSO> TeaseList;              // states of the upper body's layer
  int TeaseMaxCount = 1;                          // in his whole life; after that the action ends at once
  float AfterTeaseDelay = 0;                      // seconds
  SceneEvent<> StartEvent, TeaseEvent, EndEvent;  // he lowers his weapon; the gesture begins; it is over or cut short

  void OnStateEnter() override;
  void OnStateExit(bool wasInterrupted) override;
  void OnStateUpdate(::StateMachine&) override;

  static void Describe(Type<CombatTeaseState>& type);

 private:
  Routine CallIE(const AnimatorClipData& clip);
  void TakeUpWeapon();
  Humanoid& Taunter() const;

  int _teaseCounter = 0;
  bool _teaseStarted = false;
  RoutineSlot _cor;
};
