/*
 * Relays the player's footsteps and shots to events that shake the camera. Both shakers look up
 * the player in OnStart and subscribe to him there; their handlers then decide, at each step or
 * shot, whether to pass it on.
 */
#include "player/cameras/GameCamera.h"

#include "characters/combat/HumanoidWeaponsController.h"
#include "characters/feedback/BodySounds.h"
#include "characters/humanoid/Humanoid.h"
#include "missions/level/LevelManager.h"

void GameCamera::Describe(Type<GameCamera>& type) {
  type.Field("StepShaker", &GameCamera::StepShaker);
  type.Field("WeaponShaker", &GameCamera::WeaponShaker);
}

void PlayerCamera_StepShaker::OnStart() {
  // Outside a level nothing is subscribed, so OnStep is never called from here without a _player.
  if (!LevelManager::Current) return;
  _player = LevelManager::Current->GetPlayer<Humanoid>();
  if (auto* feet = _player->Self()->GetInChildren<FootstepEmitter>())
    feet->StepEvent.Add(this, &PlayerCamera_StepShaker::OnStep);
}

void PlayerCamera_StepShaker::OnStep() {
  // Cut scenes silence the steps, whereas OnShoot has no such test.
  if (Self()->Active() && !_player->IsInCutScene()) StepEvent.Raise();
}

void PlayerCamera_StepShaker::Describe(Type<PlayerCamera_StepShaker>& type) {
  type.Field("StepEvent", &PlayerCamera_StepShaker::StepEvent);
}

void PlayerCamera_WeaponShaker::OnStart() {
  if (!LevelManager::Current) return;
  _player = LevelManager::Current->GetPlayer<Humanoid>();
  _player->WeaponController->ShootEvent.Add(this, &PlayerCamera_WeaponShaker::OnShoot);
}

void PlayerCamera_WeaponShaker::OnShoot() {
  // Looked up at the shot, so the recoil is that of the weapon in use now; there may be none.
  Ref<Weapon> weapon = _player->WeaponController->Context.Weapon;
  if (Self()->Active() && weapon) ShotEvent.Raise(weapon->RecoilPower);
}

void PlayerCamera_WeaponShaker::Describe(Type<PlayerCamera_WeaponShaker>& type) {
  type.Field("ShotEvent", &PlayerCamera_WeaponShaker::ShotEvent);
}
