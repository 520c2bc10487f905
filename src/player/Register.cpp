#include "Game.h"
#include "player/cameras/CameraOffsetContainer.h"
#include "player/cameras/FollowTarget.h"
#include "player/cameras/LookAtCamera.h"
#include "player/cameras/MainCameraSM.h"
#include "player/cameras/PlayerCameraController.h"
#include "player/character/PlayerHealer.h"
#include "player/character/PlayerHealth.h"
#include "player/character/PlayerHumanoid.h"
#include "player/character/PlayerTargetSelector.h"
#include "player/hud/DefaultCrosshairView.h"
#include "player/loadout/PlayerEquipmentLoader.h"
#include "player/loadout/PlayerOutfitController.h"
#include "player/loadout/PlayerSkinLoader.h"
#include "player/shots/CameraTarget.h"
#include "player/shots/MainCameraAction.h"

void RegisterPlayer() {
  Types::Add<PlayerHumanoid, PlayerHealth>();
  Types::Add<PlayerTargetSelector, PlayerHealer>();
  Types::Add<PlayerEquipmentLoader, PlayerOutfitController, PlayerSkinLoader>();
  Types::Add<MainCameraSM, CameraLayersConfig, CameraOffsetTrigger, CameraOffestRotator>();
  Types::Add<MainCameraAction, CameraTarget, CameraOffsets>();
  Types::Add<PlayerCameraController, CameraOffsetContainer, FollowTarget, LookAtCamera>();
  Types::Add<DefaultCrosshairView>();
}
