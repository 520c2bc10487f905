#include "enemies/humanoidbot/HumanoidBot.h"

#include "characters/humanoid/Humanoid.h"
#include "enemies/humanoidbot/HumanoidBotVoice.h"

void HumanoidBot::Describe(Type<HumanoidBot>& type) {
  type.Field("Controlled", &HumanoidBot::Controlled);
  type.Field("VoiceModule", &HumanoidBot::VoiceModule);
}
