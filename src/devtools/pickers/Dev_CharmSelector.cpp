/*
 * Offers the catalogue's charms in a dropdown, and saves the chosen one for the weapon in the
 * player's hands before showing it there. The player is found once, when the component is created.
 */
#include "devtools/pickers/Dev_CharmSelector.h"

#include "characters/combat/HumanoidEquipController.h"
#include "characters/humanoid/Humanoid.h"
#include "engine/ui/widgets/Dropdown.h"
#include "items/catalogue/ItemsRepository.h"
#include "player/character/PlayerHumanoid.h"
#include "player/loadout/SavedEquipment.h"
#include "weapons/base/Weapon.h"
#include "weapons/base/WeaponAbilities.h"
#include "weapons/base/WeaponDataSO.h"

void Dev_CharmSelector::OnCreate() {
  _player = Scenes::FindFirst<PlayerHumanoid>();
  DropDown->Changed.Add(this, &Dev_CharmSelector::OnSelect);
}

void Dev_CharmSelector::OnStart() {
  std::vector<std::string> keys;
  for (const ItemDataSO* charm : ItemsRepository::GetAllFromFilter("Charm_", false)) keys.push_back(charm->Key);
  DropDown->SetOptions(keys);
}

void Dev_CharmSelector::OnSelect(int index) {
  Weapon* weapon = _player ? _player->Controlled->EquipController->SelectedWeapon() : nullptr;
  PlayerEquipment* saved = SavedEquipment();
  if (!weapon || !weapon->WeaponData || !saved) return;
  // The option's text is the charm's key, so the options must keep showing bare keys.
  const std::string charm = DropDown->Options.at(size_t(index)).Text;
  // Saved under the weapon's key, even when the weapon takes no user data and so shows no change.
  saved->SetCharm(weapon->WeaponData->Key, charm);
  if (auto* personal = dynamic_cast<IWeaponUserData*>(weapon)) personal->ApplyWeaponUserData({.CharmKey = charm});
}

void Dev_CharmSelector::Describe(Type<Dev_CharmSelector>& type) {
  type.Field("DropDown", &Dev_CharmSelector::DropDown);
}
