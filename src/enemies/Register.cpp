#include "Game.h"
#include "enemies/health/BotBodyFire.h"
#include "enemies/health/HumanoidBotHealth.h"
#include "enemies/humanoidbot/HumanoidBot.h"
#include "enemies/humanoidbot/HumanoidBotVoice.h"
#include "enemies/simplebot/SimpleBot.h"
#include "enemies/simplebot/SimpleBotDamageNumberView.h"

void RegisterEnemies() {
  Types::Add<HumanoidBotHealth, SimpleBot, SimpleBotDamageNumberView, BotBodyFire>();
  Types::Add<HumanoidBot, BotInput, HBot_Helmet, HumanoidBotVoice, BotVoiceProfileSO>();
}
