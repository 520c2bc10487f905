/*
 * Each frame this casts a sphere around the player and offers what it strikes: hit i belongs to
 * button i and to entry i of _nearbyWeapons. OnCreate ties each button to its index once, so a tap
 * takes whatever weapon the latest scan put there. With scanning off or no player, the weapon
 * buttons keep their last state.
 */
#include "player/controls/NearbyWeaponsScanner.h"

#include "characters/combat/HumanoidEquipController.h"
#include "characters/humanoid/Humanoid.h"
#include "engine/physics/Physics.h"
#include "engine/ui/Text.h"
#include "engine/ui/widgets/Button.h"
#include "items/carried/Inventory.h"
#include "player/controls/PlayerControllsUI.h"
#include "weapons/grenades/Weapon_Grenade.h"

void NearbyWeaponsScanner::OnCreate() {
  for (size_t i = 0; i < Buttons.size(); ++i) {
    Buttons[i]->Self()->SetActive(false);
    Buttons[i]->Click.Add(this, [this, i] { PickUp(i); });
  }
  if (GrenadeButton) GrenadeButton->Self()->SetActive(false);
}

void NearbyWeaponsScanner::OnFrame() {
  if (GrenadeButton) GrenadeButton->Self()->SetActive(false);
  const Humanoid* player = PlayerControlls->Player();
  if (!ScanAllWeapons || !player) return;

  engine::RayHit hits[MostHits];
  const size_t count =
      size_t(engine::Physics::SphereCastAll(player->Self()->Position(), Radius, Vec3::Up, hits, Radius, Layers));
  for (size_t i = 0; i < Buttons.size(); ++i) {
    // The collider may sit below the weapon, hence the search through its parents. With two hits
    // and four buttons, buttons 2 and 3 get null and are hidden.
    Weapon* weapon = i < count ? hits[i].Self()->GetInParents<Weapon>() : nullptr;
    const bool offered = CanTake(weapon);
    Object* button = Buttons[i]->Self();
    button->SetActive(offered);
    if (!offered) continue;
    _nearbyWeapons[i] = weapon;
    if (auto* label = button->GetInChildren<engine::Text>()) label->SetText(weapon->Self()->Name);
  }
}

// Needs a player, which OnFrame has checked; a null weapon is simply refused.
bool NearbyWeaponsScanner::CanTake(const Weapon* weapon) const {
  const Humanoid& player = *PlayerControlls->Player();
  return weapon && weapon != player.EquipController->SelectedWeapon() &&
         player.Inventory->ContainsInInventory(weapon) < 0 && !dynamic_cast<const Weapon_Grenade*>(weapon);
}

void NearbyWeaponsScanner::PickUp(size_t index) {
  // A button beyond the fourth has no entry in the array.
  if (index < MostHits && _nearbyWeapons[index])
    PlayerControlls->Player()->EquipController->ForceSelectWeapon(_nearbyWeapons[index].Get());
}

void NearbyWeaponsScanner::Describe(Type<NearbyWeaponsScanner>& type) {
  using Me = NearbyWeaponsScanner;
  type.Field("PlayerControlls", &Me::PlayerControlls);
  type.Field("Layers", &Me::Layers);
  type.Field("Radius", &Me::Radius);
  type.Field("Buttons", &Me::Buttons);
  type.Field("GrenadeButton", &Me::GrenadeButton);
  type.Field("GrenadeButtonProgress", &Me::GrenadeButtonProgress);
  type.Field("ScanAllWeapons", &Me::ScanAllWeapons);
}
