/*
 * Passes the equipment sections' requests on to the menu's soldier. Camera framing goes to
 * _controller, while turning and trying things on go to its Preview or to that preview's
 * SkinLoader. The class keeps no record of what is being tried on, so undoing it is also left to
 * the preview.
 */
#include "shop/equipment/EquipmentPreviewController.h"

#include "characters/combat/HumanoidEquipController.h"
#include "characters/humanoid/Humanoid.h"
#include "items/catalogue/ClothSkinDataSO.h"
#include "items/catalogue/OutfitDataSO.h"
#include "menus/preview/PlayerPreview.h"
#include "menus/preview/PlayerPreviewController.h"
#include "player/loadout/PlayerSkinLoader.h"

using Focus = PlayerPreviewController::FocusTypes;

namespace {

// Framing and turning are separate requests: the controller gets the focus, the preview the yaw
// and the seconds the turn takes.
void ApplyFocus(PlayerPreviewController& controller, Focus focus, float angle, float duration) {
  controller.SetFocus(focus);
  controller.Preview->RotateToAngle(angle, duration);
}

}  // namespace

using Me = EquipmentPreviewController;

// The five framings from full body to boots share one yaw, so changing _fullbodyAngle affects them
// all; only the focus differs.
void Me::FocusFullbody() { ApplyFocus(*_controller, Focus::Fullbody, _fullbodyAngle, _rotationDuration); }
void Me::FocusHead() { ApplyFocus(*_controller, Focus::Head, _fullbodyAngle, _rotationDuration); }
void Me::FocusBody() { ApplyFocus(*_controller, Focus::Body, _fullbodyAngle, _rotationDuration); }
void Me::FocusLegs() { ApplyFocus(*_controller, Focus::Legs, _fullbodyAngle, _rotationDuration); }
void Me::FocusBoots() { ApplyFocus(*_controller, Focus::Boots, _fullbodyAngle, _rotationDuration); }
void Me::FocusWeapon() { ApplyFocus(*_controller, Focus::Weapon, _weaponAngle, _rotationDuration); }
// The same camera focus as for other weapons, but a different yaw: by default -85 degrees instead
// of -65.
void Me::FocusWeaponSidearm() { ApplyFocus(*_controller, Focus::Weapon, _weaponSidearmAngle, _rotationDuration); }
void Me::FocusWeaponCharm() { ApplyFocus(*_controller, Focus::WeaponCharm, _charmAngle, _rotationDuration); }

void Me::ResetToLoadout() { _controller->Preview->RestoreLoadout(); }
void Me::HideWeaponPreview() { _controller->Preview->HideWeaponPreview(); }

void Me::Clear() {
  _controller->SetFocus(Focus::None);
  // The weapon is hidden after the loadout is restored, so hiding has the last word.
  ResetToLoadout();
  HideWeaponPreview();
}

void Me::ShowWeaponSlot(int slotIndex) { _controller->Preview->ShowPreviewWeapon(slotIndex); }

// Null is handed on to the preview here and in PreviewCharmItem, unlike in the outfit and skin
// previews below.
void Me::PreviewWeaponItem(EquipmentSlotTypes slotType, ItemDataSO* itemData) {
  _controller->Preview->ShowPreviewWeapon(slotType, itemData);
}

void Me::PreviewCharmItem(EquipmentSlotTypes slotType, ItemDataSO* itemData) {
  _controller->Preview->ShowPreviewCharm(slotType, itemData);
}

void Me::PreviewOutfitItem(OutfitDataSO* itemData) {
  // The outfit's own type tells the preview which part to dress, so null has to be stopped before
  // it is read. What he is trying on then stays.
  if (itemData) _controller->Preview->ShowPreviewOutfit(itemData->OutfitType, itemData);
}

void Me::PreviewBodySkin(ClothSkinDataSO* itemData) {
  if (itemData) _controller->Preview->SkinLoader->SetSkin(itemData->Skin.Get());
}

// Works on the same SkinLoader that PreviewBodySkin changes, which makes the two a pair.
void Me::ResetBodySkin() { _controller->Preview->SkinLoader->Load(); }

::PlayerPreview* Me::PlayerPreview() const { return _controller ? _controller->Preview.Get() : nullptr; }
// This and the getters below need a live _controller; PlayerPreview is the one that checks for it
// and returns null.
Object* Me::GetPreviewTransform() const { return _controller->Preview->Model.Get(); }
Weapon* Me::GetCurrentWeapon() const { return _controller->Preview->Humanoid->EquipController->SelectedWeapon(); }
Object* Me::GetCurrentOutfitByType(OutfitTypes type) const {
  return _controller->Preview->GetCurrentOutfitByType(type);
}
// The preview's own event, by reference, so listeners are attached to the preview itself and not
// to this component.
Event<>& Me::UpdatedEvent() const { return _controller->Preview->UpdatedEvent; }

void Me::Describe(Type<Me>& type) {
  type.Field("_fullbodyAngle", &Me::_fullbodyAngle);
  type.Field("_weaponAngle", &Me::_weaponAngle);
  type.Field("_weaponSidearmAngle", &Me::_weaponSidearmAngle);
  type.Field("_charmAngle", &Me::_charmAngle);
  type.Field("_rotationDuration", &Me::_rotationDuration);
  type.Field("_controller", &Me::_controller);
}
