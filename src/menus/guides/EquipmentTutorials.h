#pragma once

#include "menus/guides/MenuTutorial.h"

// The tutorials that lead into the equipment. What they name are the menu's real controls.

// Has the player take up a weapon that he was given. Six taps: the equipment's tab, the slot, the tile, EQUIP, back,
// the missions' tab. Who carries it already needs none.
class BuyWeaponTutorial : public MenuTutorial {
 public:
  std::string TargetWeapon = "Weapon_MP5";
  Ref<engine::RectTransform> EquipButtonOrigin, SlotOrigin, MissionButton;

  static void Describe(Type<BuyWeaponTutorial>& type);

 protected:
  Routine Teach() override;
};

// Leads a player without body armour to its shop. Two taps: the equipment's tab, the slot.
class BuyEquipTutorial : public MenuTutorial {
 public:
  Ref<engine::RectTransform> EquipButtonOrigin, SlotOrigin;

  static void Describe(Type<BuyEquipTutorial>& type);

 protected:
  Routine Teach() override;
};

// Shows a weapon that he could buy. Two taps: the equipment's tab, the tile.
class UnlockWeaponTutorial : public MenuTutorial {
 public:
  std::string TargetWeaponKey = "Famas";
  Ref<engine::RectTransform> EquipButtonOrigin, EquipSlot;
  SceneEvent<> EndEvent;

  static void Describe(Type<UnlockWeaponTutorial>& type);

 protected:
  Routine Teach() override;
};

// Has the player buy a weapon's first upgrade. Four taps: the armoury's tab, UPGRADE, the figures, the
// price. It waits for a menu in which he has weapon and money, and is done as soon as the weapon has an upgrade.
class UpgradeWeaponTutorial : public MenuTutorial {
 public:
  std::string TargetWeapon = "Weapon_MP5";  // a main weapon, and one that he will keep for a while
  Ref<engine::RectTransform> WarehouseButton;

  static void Describe(Type<UpgradeWeaponTutorial>& type);

 protected:
  Routine Teach() override;
};
