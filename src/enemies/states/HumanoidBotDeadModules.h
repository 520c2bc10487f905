#pragma once

#include "characters/animation/HumanoidAnimation.h"
#include "enemies/states/HumanoidBotStateModule.h"

// He falls as a ragdoll, pushed by the hit that killed him.
class HumanoidBotDeadModule : public HumanoidBotStateModule {
 public:
  void OnStateEnter() override;

  static void Describe(Type<HumanoidBotDeadModule>& type) { type.Base<HumanoidBotStateModule>(); }
};

// He dies by an animation.
class HumanoidBotDeadAnimModule : public HumanoidBotStateModule {
 public:
  HumanoidAnimation::AnimationState Animation;

  void OnStateEnter() override;

  static void Describe(Type<HumanoidBotDeadAnimModule>& type);
};
