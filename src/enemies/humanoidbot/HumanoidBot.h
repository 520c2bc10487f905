#pragma once

#include "characters/humanoid/HumanoidInput.h"
#include "characters/humanoid/HumanoidMotion.h"
#include "core/damage/DamageData.h"
#include "enemies/common/BotBase.h"
#include "enemies/states/HumanoidBotStateModule.h"

class AttackTarget;
class FollowTarget;
class HumanoidBotHealth;
class HumanoidBotLoadout;
class HumanoidBotVoice;
class Shelter;

// The enemy soldier that a state machine drives. Its states are components below AIModulesRoot (see enemies/states);
// they steer his Humanoid by wishes and commands alone. Usually: start, go to the cover, entry, combat, dead. The dead
// take no more orders.
//
// It stands beside his Humanoid. content/templates/enemy/humanoid-bot.json is a whole one.
class HumanoidBot : public BotBase {
 public:
  enum class StartModes { Auto = 0, External = 1 };     // by himself, or by an HBotHandler
  enum class InitStateTypes { Init = 0, InitCut = 1 };  // the state that he starts in

  // The move that the go-to state carries out.
  struct GoToContextData {
    Ref<WayPoint> Point;
    bool IsTeleport = false;
    HumanoidMotion::MoveModes MoveMode = HumanoidMotion::MoveModes::Run;
    bool RestoreTrigger = false;  // he is under way already: only watch him arrive
  };

  Ref<HumanoidBotLoadout> Loadout;
  Ref<HumanoidBotHealth> HealthController;
  Ref<HumanoidBotVoice> VoiceModule;  // may be none
  StartModes StartMode = StartModes::Auto;
  Ref<WayPoint> StartWaypoint;  // where the start state sends him; may be none
  InitStateTypes StartInitState = InitStateTypes::Init;
  Ref<FollowTarget> AimPointer;  // follows whom he aims at; may be none
  Ref<Object> IdleAimTarget;     // or this, while he has nobody and hides
  Ref<HumanoidBotStateModule> InitState, InitCutState, EntryState, WaitState, GoToState, DeadState;  // each may be none
  Ref<Object> AIModulesRoot;

  DamageData DeadDamage;  // the hit that killed him
  GoToContextData GoToContext;

  void StartBot();  // only the first call counts

  // --- moving; none of it while he burns. The short forms end in the entry state ---
  bool CanMove() const;
  void GoTo(WayPoint* wayPoint) { GoTo(wayPoint, HumanoidMotion::MoveModes::Run, false, EntryState.Get()); }
  void GoToWalk(WayPoint* wayPoint) { GoTo(wayPoint, HumanoidMotion::MoveModes::Walk, false, EntryState.Get()); }
  void GoToTeleport(WayPoint* wayPoint) { GoTo(wayPoint, HumanoidMotion::MoveModes::Run, true, EntryState.Get()); }
  void GoTo(WayPoint* wayPoint, HumanoidMotion::MoveModes moveMode, bool isTeleport, IState* nextState);
  void TryRestoreGoTo();              // takes up the go-to state for a move that is under way
  void EnterCover(Shelter* shelter);  // as after a teleport

  // --- states ---
  void ChangeState(HumanoidBotStateModule* state, HumanoidBotStateModule* nextState);
  void SwitchTo(HumanoidBotStateModule* state);  // at once; none does nothing
  void ToWait() { SwitchTo(WaitState.Get()); }
  void ToEntry() { SwitchTo(EntryState.Get()); }
  void SetDeadState(HumanoidBotStateModule* deadState);  // it may stand anywhere
  HumanoidBotStateModule* GetStartInitState() const;
  template <class T>
  T* GetStateModule() const {  // the first of that class, or null
    for (const Ref<HumanoidBotStateModule>& module : _stateModules)
      if (T* found = dynamic_cast<T*>(module.Get())) return found;
    return nullptr;
  }

  // --- fighting ---
  void Tease();
  void Reload();
  void Kill();                                    // by a hit like any other: a minimum health survives it
  void SetAimTarget(AttackTarget* attackTarget);  // of whatever side, until it is gone
  void SetAimTargetAuto();
  void SetAimPlayer();
  bool CanRebaseAimPointer() const;  // he isn't looking out
  void RebaseAimPointer();           // if so, it jumps to what it follows
  void ApplyDifficulty(float afterShootDelayMultiplier, float weaponSpreadMultiplier,
                       float weaponDamageMultiplier) override;

  bool IsComplete() const override;

  static void Describe(Type<HumanoidBot>& type);

 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnFrame() override;

 private:
  void Enter(HumanoidBotStateModule* state);
  void UpdateAimPointerTarget(AttackTarget* target);
  void OnIgnition();
  void OnDamage(DamageData);
  void OnDead(DamageData damage);

  bool _isStarted = false, _atRest = false;  // at rest: in his dead state
  std::vector<Ref<HumanoidBotStateModule>> _stateModules;
  StateMachine _stateMachine{this};
  bool _switching = false;
  Ref<HumanoidBotStateModule> _orderedState;  // by a listener, while he was switching
};
constexpr auto EnumNames(HumanoidBot::StartModes) { return std::to_array<EnumName>({{"Auto", 0}, {"External", 1}}); }
constexpr auto EnumNames(HumanoidBot::InitStateTypes) { return std::to_array<EnumName>({{"Init", 0}, {"InitCut", 1}}); }

// Marks a humanoid whose wishes a bot writes.
class BotInput : public HumanoidInput {
 public:
  static void Describe(Type<BotInput>& type) { type.Base<HumanoidInput>(); }
};
