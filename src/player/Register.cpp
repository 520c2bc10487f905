#include "Game.h"
#include "player/PlayerHealth.h"
#include "player/PlayerHumanoid.h"

void RegisterPlayer() {
  Types::Add<PlayerHumanoid, PlayerHealth>();
}
