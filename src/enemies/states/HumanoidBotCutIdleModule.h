#pragma once

#include "core/damage/DamageData.h"
#include "enemies/states/HumanoidBotStateModule.h"

class PlayerHumanoid;

// He passes the time in a pose of his own until he is hit or hears the fight.
class HumanoidBotCutIdleModule : public HumanoidBotStateModule {
 public:
  enum class States { None = 0, Entered = 1, End = 2 };
  struct Context {
    std::string Action;                 // a state of the base layer; empty: "idle_fallback"
    bool DetectPlayerShooting = false;  // the player's shots and all explosions wake him
    Ref<Object> ObjectInHand;           // may be none
    bool InstantiateObject = false;     // he holds a copy of it
    bool LeftHanded = false;            // else it takes his weapon's place

    static void Describe(Type<Context>& type);
  };

  Context StartContext;
  SceneEvent<> EnterEvent, EndEvent;

  void OverrideStartContext(const Context& context) { StartContext = context; }
  void EnterState(const std::string& actionName);
  void ExitState();  // he drops what he holds and takes up his weapon

  void OnStateEnter() override { EnterState(StartContext.Action.empty() ? "idle_fallback" : StartContext.Action); }
  void OnStateExit(bool wasInterrupted) override;

  static void Describe(Type<HumanoidBotCutIdleModule>& type);

 private:
  void OnDamage(DamageData) { ExitState(); }
  void OnExplosion(Vec3) { ExitState(); }
  void OnPlayerShoot(PlayerHumanoid* player);

  States _state = States::None;
};
