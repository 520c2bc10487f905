/*
 * Turns the watched slot types into inventory indexes once, then checks those slots in every frame
 * until none can fire, and ends the level as lost.
 */
#include "player/character/PlayerWeaponsOutOfAmmoDetector.h"

#include "characters/combat/HumanoidEquipController.h"
#include "characters/humanoid/Humanoid.h"
#include "items/carried/Inventory.h"
#include "missions/level/LevelManager.h"
#include "player/character/PlayerHumanoid.h"
#include "player/loadout/PlayerEquipmentLoader.h"
#include "weapons/base/Weapon.h"

void PlayerWeaponsOutOfAmmoDetector::Init() {
  // A second call would append the same indexes again.
  if (_player) return;
  const PlayerHumanoid& player = *LevelManager::Current->GetPlayer<PlayerHumanoid>();
  _player = player.Controlled;
  for (EquipmentSlotTypes type : WeaponSlots) _slotIndexes.push_back(player.EquipmentLoader->GetSlotIndex(type));
  Evaluate();
}

void PlayerWeaponsOutOfAmmoDetector::Evaluate() {
  // Without indexes the loop below would find nothing that fires, and the level would be lost at
  // once.
  if (_isComplete || !_player || _slotIndexes.empty()) return;
  for (int slotIndex : _slotIndexes)
    if (CanFire(slotIndex)) return;
  // Set before the event, so that listeners already see it complete and a further Evaluate can't
  // end the level twice.
  _isComplete = true;
  ConditionEvent.Raise(this);
  LevelManager::Current->EndLevel({false, LevelEndReasons::OutOfAmmo});
}

bool PlayerWeaponsOutOfAmmoDetector::CanFire(int slotIndex) const {
  const Inventory& inventory = *_player->Inventory;
  if (!inventory.IsSlotContainsItem(slotIndex)) return false;
  // An item that is no weapon becomes null here and is passed on as such.
  auto* weapon = dynamic_cast<Weapon*>(inventory.Slots[size_t(slotIndex)].Item.Get());
  return _player->EquipController->CanSelectWeaponByAmmo(weapon);
}

void PlayerWeaponsOutOfAmmoDetector::Describe(Type<PlayerWeaponsOutOfAmmoDetector>& type) {
  type.Implements<ICondition>();
  type.Field("WeaponSlots", &PlayerWeaponsOutOfAmmoDetector::WeaponSlots);
  type.Operation("Init", &PlayerWeaponsOutOfAmmoDetector::Init);
}
