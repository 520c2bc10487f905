#pragma once

#include "menus/guides/MenuTutorial.h"

// The tutorials that lead into the equipment. What they name are the menu's real controls.

// Has the player take up a weapon that he was given. Six taps: the equipment's tab, the slot, the tile, EQUIP, back,
// the missions' tab. It waits for a menu in which he owns it, and is done as soon as he carries it. Who skips it gets
// the weapon into its slot, if that is empty.
class BuyWeaponTutorial : public MenuTutorial {
 public:
  std::string TargetWeapon = "Weapon_MP5";
  Ref<engine::RectTransform> EquipButtonOrigin, SlotOrigin, MissionButton;

  void Skip() override;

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

// Shows a weapon that he can buy now and that beats his own; he needn't buy it. Two taps: the equipment's tab, the
// tile. It waits for a menu in which that is so, and keeps its turn until he leaves the shop.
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
