#include "player/character/PlayerHumanoid.h"

#include "player/cameras/PlayerCameraController.h"
#include "player/character/PlayerHealth.h"

void PlayerHumanoid::Describe(Type<PlayerHumanoid>& type) {
  type.Field("HealthController", &PlayerHumanoid::HealthController);
  type.Field("PlayerCamera", &PlayerHumanoid::PlayerCamera);
}
