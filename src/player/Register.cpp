#include "Game.h"
#include "player/CameraOffsetContainer.h"
#include "player/FollowTarget.h"
#include "player/LookAtCamera.h"
#include "player/PlayerCameraController.h"
#include "player/PlayerHealth.h"
#include "player/PlayerHumanoid.h"

void RegisterPlayer() {
  Types::Add<PlayerHumanoid, PlayerHealth>();
  Types::Add<PlayerCameraController, CameraOffsetContainer, FollowTarget, LookAtCamera>();
}
