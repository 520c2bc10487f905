/*
 * Turns what happens to a weapon into states and parameters of the humanoid's animator. Init
 * stores the body, through which every call reaches the animator and the layer numbers, so it must
 * come first. Most motions go through Fade, which blends for 0.25 seconds on the weapon layer;
 * recoil has a layer of its own, and a throw is a trigger. Nothing here waits for a motion to end:
 * callers get the times from GetLayerConfigByWeapon.
 */
#include "characters/animation/WeaponAnimatorController.h"

#include "characters/humanoid/HumanoidParts.h"

using enum Weapon::EquipTypes;

void WeaponAnimatorController::Init(HumanoidBody* config) { _config = config; }
int WeaponAnimatorController::WeaponLayer() const { return _config->AnimatorLayersConfig->WeaponLayerIndex; }
void WeaponAnimatorController::Fade(std::string_view state) {
  _config->GetAnimator->CrossFade(state, 0.25f, WeaponLayer());
}
HumanoidWeaponEventsSO* WeaponAnimatorController::WeaponEvents() const { return _config->WeaponEventsConfig.Get(); }

WeaponAnimatorController::LayerData WeaponAnimatorController::GetLayerConfigByWeapon(const Weapon* weapon) const {
  // The first row of the kind wins, so a second one for the same kind has no effect. The row is
  // returned as a copy.
  for (const LayerData& row : _config->AnimatorLayersConfig->WeaponLayers)
    if (row.EquipType == weapon->EquipType) return row;
  return {};
}

void WeaponAnimatorController::SetIsEquipped(bool equipped) { _config->GetAnimator->SetBool("IsEquiped", equipped); }
void WeaponAnimatorController::SetEquipType(Weapon::EquipTypes type) {
  // The animator gets the enum's number, so renumbering EquipTypes would change what its
  // transitions compare with.
  _config->GetAnimator->SetInt("EquipType", int(type));
}
void WeaponAnimatorController::SetThrowType(ThrowTypes type) { _config->GetAnimator->SetInt("ThrowType", int(type)); }

void WeaponAnimatorController::Holster(const Weapon* weapon, bool force) {
  // The weapon isn't read on this path, so a forced call needs none.
  if (force) return ToNone();
  Fade(weapon->EquipType == Sidearm    ? "holster_hip"
       : weapon->EquipType == Throwing ? "holster_hip_throw"
                                       : "holster_back");
}

void WeaponAnimatorController::Equip(const Weapon* weapon, Inventory::CarryTypes carryType) {
  // The carry type picks the motion; the weapon's kind matters only at the hip, where throwing
  // weapons have their own.
  switch (carryType) {
    case Inventory::CarryTypes::None:
    case Inventory::CarryTypes::Back:
    case Inventory::CarryTypes::Chest: return Fade("equip_back");
    case Inventory::CarryTypes::Hip: return Fade(weapon->EquipType == Throwing ? "equip_hip_throw" : "equip_hip");
  }
}

void WeaponAnimatorController::EquipForce(Weapon::EquipTypes type) {
  if (type == Throwing) return Fade("equip_hip");
  // Play has no blend, unlike Fade. Any kind but Throwing and Sidearm gets the primary pose.
  _config->GetAnimator->Play(type == Sidearm ? "Weapon.Sidearm.Idle" : "Weapon.Primary.Idle", WeaponLayer());
}

void WeaponAnimatorController::Reload(int animationHash) {
  _config->GetAnimator->CrossFade(animationHash, 0.15f, WeaponLayer());
}

void WeaponAnimatorController::PlayShoot(const WeaponContext& context) {
  // A throw leaves the choice of state to the animator's transitions; the recoil below is started
  // directly, on the recoil layer, and needs the context's weapon.
  if (context.IsThrowType()) return _config->GetAnimator->SetTrigger("Throw");
  _config->GetAnimator->CrossFade(context.Weapon->GetRecoilTypeHash(), 0.05f,
                                  _config->AnimatorLayersConfig->RecoilIndex);
}

// A trigger stays set until a transition uses it up, so a throw called off without this could
// still play later.
void WeaponAnimatorController::ResetShoot() { _config->GetAnimator->ResetTrigger("Throw"); }

void WeaponAnimatorController::LayerData::Describe(Type<LayerData>& type) {
  type.Field("Name", &LayerData::Name);
  type.Field("EquipType", &LayerData::EquipType);
  type.Field("ToGripTime", &LayerData::ToGripTime);
  type.Field("ToEquipTime", &LayerData::ToEquipTime);
  type.Field("ToUngripTime", &LayerData::ToUngripTime);
  type.Field("ToHolsterTime", &LayerData::ToHolsterTime);
}

void WeaponAnimatorController::Describe(Type<WeaponAnimatorController>& type) {
  type.Field("_config", &WeaponAnimatorController::_config);
  type.Operation("ToNone", &WeaponAnimatorController::ToNone);
}
