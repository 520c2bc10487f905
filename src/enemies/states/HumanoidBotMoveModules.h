#pragma once

// The states that bring a HumanoidBot into his cover.
#include "characters/humanoid/HumanoidMotion.h"
#include "core/control/RoutineSlot.h"
#include "enemies/states/HumanoidBotStateModule.h"

// He takes his first weapon and sets out for his StartWaypoint, if he has one. The next state follows when he is there.
class HumanoidBotStartModule : public HumanoidBotStateModule {
 public:
  struct Context {
    bool IsTeleport = false;
    HumanoidMotion::MoveModes MoveMode = HumanoidMotion::MoveModes::Run;

    static void Describe(Type<Context>& type);
  };
  Context StartContext;

  void OverrideStartContext(const Context& context) { StartContext = context; }
  void OnStateEnter() override;

  static void Describe(Type<HumanoidBotStartModule>& type);
};

// Carries out the bot's GoToContext, and ends when he has arrived or the move was given up.
class HumanoidBotGoToModule : public HumanoidBotStateModule {
 public:
  bool CanWhileShoting = false;  // he fires as he walks,
  float AimAngleRange = 45;      // at a target within so many degrees of straight ahead

  void OnStateEnter() override;
  void OnStateUpdate(StateMachine&) override;
  void OnStateExit(bool wasInterrupted) override;

  static void Describe(Type<HumanoidBotGoToModule>& type);

 private:
  Routine MonitorIE();
  bool IsTargetAhead() const;

  bool _isTeleported = false;
  RoutineSlot _cor;
};

// Waits until he is in a cover. When he is found moving, the go-to state takes over.
class HumanoidBotEntryModule : public HumanoidBotStateModule {
 public:
  void OnStateEnter() override { Check(); }
  void OnStateUpdate(StateMachine&) override { Check(); }

  static void Describe(Type<HumanoidBotEntryModule>& type) { type.Base<HumanoidBotStateModule>(); }

 private:
  void Check();
};
