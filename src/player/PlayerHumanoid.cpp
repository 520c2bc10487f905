/*
 * Ties the names of the player component's references to its members, for the type system to look
 * up.
 */
#include "player/PlayerHumanoid.h"

#include "player/PlayerCameraController.h"
#include "player/PlayerHealth.h"

void PlayerHumanoid::Describe(Type<PlayerHumanoid>& type) {
  type.Field("HealthController", &PlayerHumanoid::HealthController);
  type.Field("PlayerCamera", &PlayerHumanoid::PlayerCamera);
}
