/*
 * Shared base of the bot's states: it keeps the link to the following state in two forms, the
 * typed _nextState that content fills and the NextState copied from it.
 */
#include "enemies/states/HumanoidBotStateModule.h"

#include "characters/combat/HumanoidEquipController.h"
#include "characters/humanoid/Humanoid.h"
#include "enemies/humanoidbot/HumanoidBot.h"

void HumanoidBotStateModule::Init(HumanoidBot* bot, StateMachine* sm) {
  Bot = bot;
  _stateMachine = sm;
  NextState = _nextState.Get();
}

void HumanoidBotStateModule::SetNextState(IState* state) {
  // The cast yields null for a foreign state, which clears both links.
  _nextState = dynamic_cast<HumanoidBotStateModule*>(state);
  NextState = _nextState.Get();
}

Humanoid& HumanoidBotStateModule::He() const { return *Bot->Controlled; }

void HumanoidBotStateModule::SelectFirstWeapon() {
  HumanoidEquipController& equip = *He().EquipController;
  equip.ForceSelectWeapon(equip.FindSlotWithWeapon());
}

void HumanoidBotStateModule::Describe(Type<HumanoidBotStateModule>& type) {
  type.Field("NextState", &HumanoidBotStateModule::_nextState);
}
