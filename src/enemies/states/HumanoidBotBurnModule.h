#pragma once

#include "enemies/burning/BotBodyFire.h"
#include "enemies/states/HumanoidBotStateModule.h"

class WayPoint;

// He burns: flails, fires wildly, drops his weapon and dies when the animation ends. If he outlives that, the fire goes
// out before, or an order puts him into another state, he pulls himself together and goes on to where he was going.
class HumanoidBotBurnModule : public HumanoidBotStateModule {
 public:
  std::vector<BotBodyFire::AnimationData> DeathAnimations;  // one is drawn; without any he just stands

  void Init(HumanoidBot* bot, StateMachine* sm) override;
  void OnStateEnter() override;
  void OnStateExit(bool wasInterrupted) override;
  void OnAnimationEvent(std::string key);

  static void Describe(Type<HumanoidBotBurnModule>& type);

 private:
  RoutineSlot _cor;
  Ref<WayPoint> _goal;  // where he was going when he caught fire
};
