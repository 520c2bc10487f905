/*
 * Dresses and arms the menu's soldier from the save and lets shops put other items on him for a
 * while. OnStart initializes the loaders and fills him once; after that UpdatePreview does it
 * again on each change of the saved equipment, and so also clears away weapons that were tried on.
 * The try-on methods turn an equipment or outfit type into a slot index, change that slot on the
 * model alone, and for weapons and charms raise the showing pose. Much of this waits for
 * _isInitialized, which OnStart sets last.
 */
#include "menus/preview/PlayerPreview.h"

#include "characters/humanoid/HumanoidParts.h"
#include "items/catalogue/OutfitDataSO.h"
#include "player/loadout/PlayerEquipmentLoader.h"
#include "player/loadout/PlayerOutfitController.h"
#include "player/loadout/PlayerSkinLoader.h"
#include "player/loadout/SavedEquipment.h"
#include "weapons/visuals/WeaponVisuals.h"

namespace {

constexpr std::string_view ShowingPose = "WeaponPreview";

}  // namespace

void PlayerPreview::OnCreate() { Humanoid->Initialize(); }

void PlayerPreview::OnStart() {
  // He is a full combat humanoid, so his controls are switched off before he gets weapons.
  Humanoid->CombatController->DisableControll();
  const HumanoidBody& body = *Humanoid->Body;
  // Each loader is given its parts by Init before its first Load; the outfit needs the body's
  // renderer and bones, the equipment the humanoid itself.
  OutfitController->Init(body.BaseRenderer.Get(), Humanoid->Inventory.Get(), body.BonesList.Get());
  OutfitController->Load();
  EquipmentLoader->Init(Humanoid.Get());
  EquipmentLoader->Load(false);
  SkinLoader->Init();
  SkinLoader->Load();
  _isInitialized = true;
}

void PlayerPreview::OnEnable() {
  if (PlayerEquipment* saved = SavedEquipment()) saved->EquipChangedEvent.Add(this, &PlayerPreview::UpdatePreview);
  if (UpdateOnEnable) StartRoutine(UpdateLaterIE());
}

void PlayerPreview::OnDisable() {
  if (PlayerEquipment* saved = SavedEquipment()) saved->EquipChangedEvent.Remove(this, &PlayerPreview::UpdatePreview);
}

Routine PlayerPreview::UpdateLaterIE() {
  // On the first enabling OnStart may not have run yet, and UpdatePreview would return without
  // doing anything. The frame's wait lets it go first.
  co_await NextFrame();
  UpdatePreview();
}

void PlayerPreview::UpdatePreview() {
  if (!_isInitialized || !UpdateEquip) return;
  EquipmentLoader->Reload();  // which empties his hands first
  // The reload has left his hands empty, so a weapon must be selected again each time, after the
  // slots are filled.
  if (UpdateForce) Humanoid->EquipController->ForceSelectWeapon(TargetWeaponIndex);
  else Humanoid->EquipController->SelectWeapon(TargetWeaponIndex);
  OutfitController->Load();
  SkinLoader->Load();
  UpdatedEvent.Raise();
}

void PlayerPreview::RestoreLoadout() {
  // ShowPreviewWeapon leaves its own slot as the target, so a plain update would put that slot's
  // weapon in his hands and not the main one.
  TargetWeaponIndex = MainSlot;
  UpdatePreview();
}

// --- turning ---------------------------------------------------------------------------------------------------------

void PlayerPreview::RotateToAngle(float angle, float time) {
  // Two turns at once would both write the model's rotation every frame. The new one starts from
  // wherever the old one had got to, so there is no jump.
  StopRoutine(_rotation);
  _rotation = StartRoutine(RotateIE(Quat::Euler(0, angle, 0), time));
}

Routine PlayerPreview::RotateIE(Quat end, float time) {
  const Quat start = Model->LocalRotation();
  // The rotation is set before the condition is tested again, so the pass that brings done to 1
  // still puts the model at the end angle.
  for (float done = 0; done < 1;) {
    done = engine::Advance(done, Clock::GameStep(), time);
    Model->SetLocalRotation(engine::Slerp(start, end, done));
    co_await NextFrame();
  }
}

// --- trying on -------------------------------------------------------------------------------------------------------

int PlayerPreview::GetWeaponPreviewIndex(EquipmentSlotTypes slotType) {
  switch (slotType) {
    case EquipmentSlotTypes::Main: return MainSlot;
    case EquipmentSlotTypes::Special: return SpecialSlot;
    case EquipmentSlotTypes::Sidearm: return SidearmSlot;
    // Types without a weapon slot come out as -1, which the callers check before they touch the
    // inventory.
    default: return -1;
  }
}

void PlayerPreview::ShowPreviewWeapon(int slotIndex) {
  TargetWeaponIndex = slotIndex;
  // Forced, so that the weapon is already the selected one when SetShowing decides what stays
  // visible.
  Humanoid->EquipController->ForceSelectWeapon(slotIndex);
  SetShowing(true);
}

// Ends the pose and brings back what he carries on his back. The tried weapon stays in its slot
// until the next UpdatePreview.
void PlayerPreview::HideWeaponPreview() { SetShowing(false); }

void PlayerPreview::SetShowing(bool isShowing) {
  Humanoid->Animation->GetAnimator()->SetBool(ShowingPose, isShowing);
  // With the main and special weapons both carried on the back and the special one selected,
  // showing turns off the main one and leaves the special one on. When showing ends, both are on
  // again.
  for (const Inventory::SlotData& slot : Humanoid->Inventory->Slots)
    if (slot.Item && slot.CarryType == Inventory::CarryTypes::Back)
      slot.Item->Self()->SetActive(!isShowing || slot.Item == Humanoid->EquipController->SelectedWeapon());
}

void PlayerPreview::ShowPreviewWeapon(EquipmentSlotTypes slotType, ItemDataSO* itemData) {
  const int slot = GetWeaponPreviewIndex(slotType);
  if (slot < 0 || !itemData) return;
  SetItemToSlot(slot, itemData);
  ShowPreviewWeapon(slot);
}

// Before his start the loader has no soldier yet, and is about to fill every slot from the save.
void PlayerPreview::SetItemToSlot(int slotIndex, ItemDataSO* itemData) {
  if (!_isInitialized) return;
  // Emptied first, so that the tried item takes the place of the old one.
  EquipmentLoader->ClearSlot(slotIndex);
  EquipmentLoader->LoadFromItemData(slotIndex, itemData, false);
}

Weapon* PlayerPreview::GetWeaponFromSlot(int slotIndex) const {
  const Inventory& inventory = *Humanoid->Inventory;
  // Checked before indexing, since the slot may be empty. An item that isn't a weapon gives null
  // as well, through the cast.
  if (!inventory.IsSlotContainsItem(slotIndex)) return nullptr;
  return dynamic_cast<Weapon*>(inventory.Slots[size_t(slotIndex)].Item.Get());
}

void PlayerPreview::ShowPreviewCharm(EquipmentSlotTypes slotType, ItemDataSO* itemData) {
  const int slot = GetWeaponPreviewIndex(slotType);
  if (slot < 0) return;
  const std::string charm = itemData ? itemData->Key : "";
  Weapon* weapon = GetWeaponFromSlot(slot);
  // A weapon that takes user data gets the charm that way; otherwise it is set on its visuals.
  // With no weapon in the slot both branches are passed over, and the slot is still shown.
  if (auto* personal = dynamic_cast<IWeaponUserData*>(weapon)) personal->ApplyWeaponUserData({.CharmKey = charm});
  else if (auto* visuals = weapon ? weapon->Get<WeaponVisuals>() : nullptr) visuals->SetCharm(charm);
  ShowPreviewWeapon(slot);
}

int PlayerPreview::GetOutfitPreviewIndex(OutfitTypes outfitType) const {
  const auto& slots = OutfitController->Slots;
  auto found = std::ranges::find(slots, outfitType, &PlayerOutfitController::SlotData::OutfitType);
  // The index is the position in the controller's own list: a type found in the third entry gives
  // 2.
  return found == slots.end() ? -1 : int(found - slots.begin());
}

void PlayerPreview::ShowPreviewOutfit(OutfitTypes outfitType, OutfitDataSO* itemData) {
  const int slot = GetOutfitPreviewIndex(outfitType);
  // Before his start this is ignored, because the loading in OnStart dresses him from the save
  // anyway.
  if (slot >= 0 && itemData && _isInitialized) OutfitController->LoadFromItemData(slot, itemData);
}

Object* PlayerPreview::GetCurrentOutfitByType(OutfitTypes outfitType) const {
  return OutfitController->GetOutfitByType(outfitType);
}

void PlayerPreview::Describe(Type<PlayerPreview>& type) {
  using Me = PlayerPreview;
  type.Field("Model", &Me::Model);
  type.Field("Humanoid", &Me::Humanoid);
  type.Field("EquipmentLoader", &Me::EquipmentLoader);
  type.Field("OutfitController", &Me::OutfitController);
  type.Field("SkinLoader", &Me::SkinLoader);
  type.Field("TargetWeaponIndex", &Me::TargetWeaponIndex);
  type.Field("UpdateOnEnable", &Me::UpdateOnEnable);
  type.Field("UpdateEquip", &Me::UpdateEquip);
  type.Field("UpdateForce", &Me::UpdateForce);
  type.Operation("UpdatePreview", &Me::UpdatePreview);
  type.Operation("RestoreLoadout", &Me::RestoreLoadout);
  type.Operation("RotateToAngle", &Me::RotateToAngle);
  // The name has two overloads, and the cast picks the one that takes a slot index.
  type.Operation("ShowPreviewWeapon", static_cast<void (Me::*)(int)>(&Me::ShowPreviewWeapon));
  type.Operation("HideWeaponPreview", &Me::HideWeaponPreview);
}
