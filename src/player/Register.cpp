#include "Game.h"
#include "player/cameras/CameraOffsetContainer.h"
#include "player/cameras/FollowTarget.h"
#include "player/cameras/LookAtCamera.h"
#include "player/cameras/PlayerCameraController.h"
#include "player/character/PlayerHealth.h"
#include "player/character/PlayerHumanoid.h"

void RegisterPlayer() {
  Types::Add<PlayerHumanoid, PlayerHealth>();
  Types::Add<PlayerCameraController, CameraOffsetContainer, FollowTarget, LookAtCamera>();
}
