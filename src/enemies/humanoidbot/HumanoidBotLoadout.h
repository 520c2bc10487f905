#pragma once

#include "items/catalogue/OutfitTypes.h"

class BotOutfitController;
class HumanoidBot;
class OutfitDataSO;
class Weapon;
class Weapon_BotGrenade;
class WeaponDataSO;

// Puts weapons into a HumanoidBot's slots and outfits on his body.
class HumanoidBotLoadout : public Component {
 public:
  static constexpr int PrimarySlot = 0, GrenadeSlot = 1;

  Ref<Weapon> FirstWeapon;  // what those two slots hold
  Ref<Weapon_BotGrenade> GrenadeWeapon;
  Ref<BotOutfitController> OutfitController;  // none: he keeps what he wears

  void Init(HumanoidBot* bot);

  // For what is part of him already; none does nothing.
  void SetFirstWeapon(Weapon* weapon);
  void SetGrenadeWeapon(Weapon_BotGrenade* grenade);
  // What the slot held is destroyed; if he had it in his hands, he holds the new one at once. A template is copied.
  void SetWeapon(Weapon* weapon, int slotIndex);
  void SetWeapon(WeaponDataSO* weaponData, int slotIndex);
  void RemoveWeapon(int slotIndex);
  void ForceSelectWeapon(int slotIndex);

  void SetOutfit(OutfitDataSO* outfitData);  // headgear takes the place of his own helmet
  void RemoveOutfit(OutfitTypes outfitType);
  void SetHelmet(bool active);

  static void Describe(Type<HumanoidBotLoadout>& type);

 private:
  bool EmptySlot(int slotIndex);  // true when he was holding what it held
  void UpdateWeaponReference(int slotIndex, Weapon* weapon);

  Ref<HumanoidBot> _bot;
};
