#include "player/PlayerHumanoid.h"

#include "player/PlayerHealth.h"

void PlayerHumanoid::Describe(Type<PlayerHumanoid>& type) { type.Field("HealthController", &PlayerHumanoid::HealthController); }
