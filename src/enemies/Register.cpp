#include "Game.h"
#include "enemies/BotBodyFire.h"
#include "enemies/HumanoidBot.h"
#include "enemies/HumanoidBotHealth.h"
#include "enemies/HumanoidBotVoice.h"
#include "enemies/SimpleBot.h"
#include "enemies/SimpleBotDamageNumberView.h"

void RegisterEnemies() {
  Types::Add<HumanoidBotHealth, SimpleBot, SimpleBotDamageNumberView, BotBodyFire>();
  Types::Add<HumanoidBot, BotInput, HBot_Helmet, HumanoidBotVoice, BotVoiceProfileSO>();
}
