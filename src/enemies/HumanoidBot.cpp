/*
 * Binds the bot's humanoid and voice references to the names that authored data uses.
 */
#include "enemies/HumanoidBot.h"

#include "characters/Humanoid.h"
#include "enemies/HumanoidBotVoice.h"

void HumanoidBot::Describe(Type<HumanoidBot>& type) {
  type.Field("Controlled", &HumanoidBot::Controlled);
  type.Field("VoiceModule", &HumanoidBot::VoiceModule);
}
