#include "Game.h"
#include "enemies/HumanoidBotHealth.h"
#include "enemies/SimpleBot.h"

void RegisterEnemies() {
  Types::Add<HumanoidBotHealth, SimpleBot>();
}
