/*
 * Turns an animator state's time into a lean value, marked active from entry to exit and numbered
 * so that a reader can find the state entered last.
 */
#include "characters/combat/HumanoidLookOutStateBehaviour.h"

void HumanoidLookOutStateBehaviour::Describe(Type<HumanoidLookOutStateBehaviour>& type) {
  type.Base<engine::StateBehaviour>();
  type.Field("ValueMode", &HumanoidLookOutStateBehaviour::ValueMode);
}

void HumanoidLookOutStateBehaviour::OnStateEnter(engine::Animator&, float time) {
  IsActive = true;
  EnterOrder = ++_enterOrderCounter;
  Refresh(time);
}

void HumanoidLookOutStateBehaviour::OnStateExit(engine::Animator&, float time) {
  Refresh(time);
  IsActive = false;
}

void HumanoidLookOutStateBehaviour::Refresh(float time) {
  // Time may run past 1. At 0.3 Increase gives 0.3 and Decrease 0.7.
  time = engine::Clamp01(time);
  LookOutValue = ValueMode == ValueModes::Increase ? time : ValueMode == ValueModes::Decrease ? 1 - time : 1;
}
