#pragma once

#include "Common.h"
#include "engine/animation/StateBehaviour.h"

// Stands on the states with which a soldier enters a cover, and tells the cover controller how far they are.
class HumanoidCoverStateBehaviour : public engine::StateBehaviour {
 public:
  Event<HumanoidCoverStateBehaviour*, float> EnterEvent, UpdateEvent;  // with the state's normalised time
  Event<HumanoidCoverStateBehaviour*> ExitEvent;

  void OnStateEnter(engine::Animator&, float time) override { EnterEvent.Raise(this, time); }
  void OnStateUpdate(engine::Animator&, float time) override { UpdateEvent.Raise(this, time); }
  void OnStateExit(engine::Animator&, float) override { ExitEvent.Raise(this); }
  static void Describe(Type<HumanoidCoverStateBehaviour>& type) { type.Base<engine::StateBehaviour>(); }
};
