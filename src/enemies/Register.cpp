#include "Game.h"
#include "enemies/HumanoidBot.h"
#include "enemies/HumanoidBotHealth.h"
#include "enemies/HumanoidBotVoice.h"
#include "enemies/SimpleBot.h"

void RegisterEnemies() {
  Types::Add<HumanoidBotHealth, SimpleBot>();
  Types::Add<HumanoidBot, BotInput, HBot_Helmet, HumanoidBotVoice, BotVoiceProfileSO>();
}
