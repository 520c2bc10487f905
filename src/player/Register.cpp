/*
 * Adds the component types of the player's side to the type registry: his character, cameras,
 * controls, HUD and loadout. It keeps no state and makes no choices; RegisterPlayer is a plain run
 * of Types::Add calls that name the types as template arguments. The includes above it are there
 * to declare those types.
 */
#include "Game.h"
#include "player/cameras/CameraOffsetContainer.h"
#include "player/cameras/FollowTarget.h"
#include "player/cameras/GameCamera.h"
#include "player/cameras/GuardedCamera.h"
#include "player/cameras/IsoCameraMover.h"
#include "player/cameras/LookAtCamera.h"
#include "player/cameras/MainCameraSM.h"
#include "player/cameras/PlayerCameraController.h"
#include "player/cameras/PlayerDeathCameraController.h"
#include "player/cameras/PlayerFreeCamera.h"
#include "player/cameras/ShelterCameraConfiguration.h"
#include "player/character/PlayerCarController.h"
#include "player/character/PlayerHaptics.h"
#include "player/character/PlayerHealer.h"
#include "player/character/PlayerHealth.h"
#include "player/character/PlayerHitSounds.h"
#include "player/character/PlayerHumanoid.h"
#include "player/character/PlayerOcclusionFadeController.h"
#include "player/character/PlayerTargetSelector.h"
#include "player/character/PlayerWeaponsOutOfAmmoDetector.h"
#include "player/controls/AimArea.h"
#include "player/controls/NearbyWeaponsScanner.h"
#include "player/controls/PlayerControllsUI.h"
#include "player/controls/PlayerItemSlotView.h"
#include "player/controls/PlayerLoadoutView.h"
#include "player/controls/PlayerWeaponSlotView.h"
#include "player/hud/DefaultCrosshairView.h"
#include "player/hud/LauncherCrosshairView.h"
#include "player/hud/PlayerHealthUI.h"
#include "player/hud/ScreenDamageEffect.h"
#include "player/loadout/PlayerEquipmentLoader.h"
#include "player/loadout/PlayerOutfitController.h"
#include "player/loadout/PlayerSkinLoader.h"
#include "player/shots/CameraTarget.h"
#include "player/shots/GameCanvasAction.h"
#include "player/shots/MainCamera.h"
#include "player/shots/MainCameraAction.h"

// A new component in this area needs its header above and its name in one of these calls.
// Forgetting the second still compiles, as nothing here checks the list against the headers.
void RegisterPlayer() {
  Types::Add<PlayerHumanoid, PlayerHealth>();
  Types::Add<PlayerTargetSelector, PlayerHealer, PlayerWeaponsOutOfAmmoDetector>();
  Types::Add<PlayerEquipmentLoader, PlayerOutfitController, PlayerSkinLoader>();
  // The trigger and the rotator are declared along with CameraOffsetContainer, which is itself
  // added further down. The odd spelling of the rotator is that of its class and has to match.
  Types::Add<MainCameraSM, CameraLayersConfig, CameraOffsetTrigger, CameraOffestRotator>();
  Types::Add<MainCameraAction, CameraTarget, CameraOffsets, MainCamera, GameCanvasAction>();
  Types::Add<PlayerHitSounds, PlayerHaptics, PlayerOcclusionFadeController>();
  Types::Add<PlayerCarController, NearbyWeaponsScanner>();
  Types::Add<GuardedCamera, PlayerDeathCameraController, PlayerFreeCamera>();
  // The two shakers are classes of their own beside GameCamera, so adding the camera doesn't add
  // them.
  Types::Add<GameCamera, PlayerCamera_StepShaker, PlayerCamera_WeaponShaker>();
  Types::Add<PlayerCameraController, CameraOffsetContainer, ShelterCameraConfiguration, FollowTarget, LookAtCamera>();
  // Base views are listed next to the ones for particular weapons, since each type is added by its
  // own name.
  Types::Add<CrosshairView, PulsingCrosshairView, DefaultCrosshairView, LauncherCrosshairView>();
  Types::Add<PlayerHealthUI, ScreenDamageEffect>();
  Types::Add<PlayerControllsUI, AimArea, PlayerLoadoutView, PlayerLoadoutSlotView>();
  Types::Add<PlayerAmmoSlotView, PlayerWeaponSlotView, PlayerGrenadeSlotView, PlayerItemSlotView>();
  // No include above bears this name: the declaration arrives through one of the others, so take
  // care when pruning them.
  Types::Add<UniformCloth>();
  Types::Add<IsoCameraMover>();
}
