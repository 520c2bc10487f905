/*
 * Looks up the item in one inventory slot late in each frame, takes its fade controller as the
 * watched one, and switches the fade by the soldier's pose and the weapon he holds. A change of
 * the watched one goes through Watch, which ends the fade on the one it drops, so a weapon that
 * leaves the slot isn't left faded.
 */
#include "player/character/PlayerOcclusionFadeController.h"

#include "characters/humanoid/HumanoidParts.h"
#include "player/character/PlayerHumanoid.h"
#include "world/fades/CameraOcclusionFadeController.h"

void PlayerOcclusionFadeController::OnLateFrame() {
  const Inventory* inventory = _player && _player->IsInitialized() ? _player->Controlled->Inventory.Get() : nullptr;
  if (!inventory || !inventory->IsSlotContainsItem(_inventorySlotIndex)) return Watch(nullptr);
  Watch(inventory->Slots[size_t(_inventorySlotIndex)].Item->Get<CameraOcclusionFadeController>());
  if (!_activeFadeController) return;
  if (IsInTheWay()) _activeFadeController->ActivateFade();
  else _activeFadeController->DeactivateFade();
}

void PlayerOcclusionFadeController::Watch(CameraOcclusionFadeController* fade) {
  Ref<CameraOcclusionFadeController> old = std::exchange(_activeFadeController, fade);
  if (old && old != fade) old->DeactivateFade();
}

// Needs an initialized player and a filled slot; OnLateFrame has checked both before it calls
// this.
bool PlayerOcclusionFadeController::IsInTheWay() const {
  using CoverPose = HumanoidCoverController::HumanoidCoverPose;
  const Humanoid& soldier = *_player->Controlled;
  const HumanoidCombatController& combat = *soldier.CombatController;
  CoverPose pose = combat.Cover->GetCoverPose();
  bool outToTheLeft =
      combat.InCover() && combat.LookOut->IsLookOut() && (pose == CoverPose::StandLeft || pose == CoverPose::SitLeft);
  const Inventory::SlotData& slot = soldier.Inventory->Slots[size_t(_inventorySlotIndex)];
  // The weapon counts only while its parent is the slot's own attach point; moved to another
  // parent, it isn't slung.
  bool slung = dynamic_cast<Weapon*>(slot.Item.Get()) && slot.AttachPoint == slot.Item->Self()->Parent();
  return outToTheLeft && slung && soldier.WeaponController->HeldEquipType() == Weapon::EquipTypes::Sidearm;
}

void PlayerOcclusionFadeController::Describe(Type<PlayerOcclusionFadeController>& type) {
  type.Field("_player", &PlayerOcclusionFadeController::_player);
  type.Field("_inventorySlotIndex", &PlayerOcclusionFadeController::_inventorySlotIndex);
}
