#pragma once

#include "items/equipment/PlayerEquipmentData.h"
#include "weapons/base/AmmoEntry.h"

class Humanoid;
class Inventory;
class ItemDataSO;

// Fills a soldier's inventory from the player's saved loadout, or with what a level lends him, and gives each weapon
// its charm and its spare ammunition. What is missing from the save or the catalogue leaves its slot empty.
class PlayerEquipmentLoader : public Component {
 public:
  enum class LoadSources { None = 0, UserData = 1, ItemData = 2, Prefab = 3 };

  struct SlotConfigData {
    bool Enabled = true;
    EquipmentSlotTypes SlotType = EquipmentSlotTypes::None;  // of the saved loadout
    bool InfiniteReserve = false;
    LoadSources Source = LoadSources::None;
    Ref<ItemDataSO> OverrideItem;    // for ItemData
    Ref<Object> OverridePrefab;      // for Prefab. Its weapon stays as it is authored, and never runs dry
    bool InstantiatePrefab = false;  // a copy of it, in place of that object of the scene; a template is always copied

    static void Describe(Type<SlotConfigData>& type);
  };
  std::vector<SlotConfigData> SlotsConfig;   // one for each slot of the inventory, in their order
  std::vector<ItemCountEntry> Bag;           // filled anew at each Load; in place of what he owns of these
  float SidearmMainDamageMultiplier = 0.5f;  // a sidearm's damage, as a share of the main weapon's; 0: its own

  void Init(Humanoid* humanoid);
  void Load(bool infiniteWeaponReserve);  // once, until Clear. The flag is for magazines, not for grenades
  void Clear();                           // destroys all that he carries
  void Reload() { Reload(_infiniteWeaponReserve); }
  void Reload(bool infiniteWeaponReserve);

  // Single slots; each does nothing for one that isn't enabled.
  void LoadFromUserData(int slotIndex, EquipmentSlotTypes slotType, bool infiniteReserve);
  void LoadFromItemData(int slotIndex, ItemDataSO* itemData, bool infiniteReserve);
  void LoadFromPrefab(int slotIndex, Object* prefab, bool needInstantiate);

  void ClearSlot(int slotIndex);  // destroys what is there, also out of his hands

  int GetSlotIndex(EquipmentSlotTypes slotType) const;  // the first of that type, or -1

  static void Describe(Type<PlayerEquipmentLoader>& type);

 protected:
  void OnDestroy() override;

 private:
  bool IsSlotEnabled(int slotIndex) const;
  void PutIntoSlot(int slotIndex, Object* object);
  void ConfigurateWeapon(Weapon* weapon, const ItemDataSO& item, bool infiniteReserve);
  int SidearmDamage() const;
  std::shared_ptr<AmmoEntry> MagazinesOf(Weapon* weapon, const ItemDataSO& item, bool infiniteReserve);

  AmmoRuntime _ammo;
  bool _infiniteWeaponReserve = false, _isLoaded = false;
  Ref<Humanoid> _humanoid;
  Ref<Inventory> _inventory;
};
constexpr auto EnumNames(PlayerEquipmentLoader::LoadSources) {
  return std::to_array<EnumName>({{"None", 0}, {"UserData", 1}, {"ItemData", 2}, {"Prefab", 3}});
}
