#pragma once

#include "core/save/AppDataStorage.h"
#include "items/equipment/PlayerEquipmentConfigSO.h"

// The player's loadout: who is selected, what each character carries and wears, how many of each countable item there
// are and which charm hangs on which weapon. Items are named by their keys; an empty key is an empty slot. Reading and
// changing mean the selected character. Every change is saved at once and then told, unless it says otherwise.
class PlayerEquipment : public Component {
 public:
  using SlotTypes = EquipmentSlotTypes;

  Ref<PlayerEquipmentConfigSO> Config;

  SceneEvent<int, SlotTypes> SlotChangedEvent;  // with the character's index
  SceneEvent<int, OutfitTypes> OutfitChangedEvent;
  SceneEvent<int> SkinChangedEvent;
  SceneEvent<> EquipChangedEvent;  // after each of those, and when a count changed

  void Init(Ref<AppDataStorage> storage);  // the catalogue must be loaded
  void NormalizeCharacterData();           // gives every character a record and fills its gaps
  void Save();

  const CharacterData& SelectedCharacter() const;  // for this moment
  int SelectedCharacterIndex() const;
  const std::string& GetItemFromSlot(SlotTypes slot) const { return SelectedCharacter().GetItemFromSlot(slot); }
  std::string GetOutfit(OutfitTypes type) const { return SelectedCharacter().GetOutfit(type); }
  std::string GetSkin() const { return SelectedCharacter().Skin; }
  bool IsEquipped(const ItemDataSO* item, SlotTypes slot) const;
  int GetItemCount(std::string_view key) const;  // 0 when it was never set
  int GetItemCount(SlotTypes slot) const { return GetItemCount(GetItemFromSlot(slot)); }
  std::string GetCharm(std::string_view key) const;
  std::string GetCharm(SlotTypes slot) const { return GetCharm(GetItemFromSlot(slot)); }

  // What the menus call health and firepower, at the items' current levels.
  int GetOutfitHealth(OutfitTypes type) const;
  int GetOutfitHealthSummary() const;
  int GetTotalPlayerHealth() const { return GetOutfitHealthSummary(); }
  int GetMainTotalDamage() const { return GetSlotTotalDamage(SlotTypes::Main); }
  int GetSpecialTotalDamage() const { return GetSlotTotalDamage(SlotTypes::Special); }
  int GetTotalDamage() const { return AddCapped(GetMainTotalDamage(), GetSpecialTotalDamage()); }

  void SetItemToSlot(std::string_view key, SlotTypes slot);
  void SetOutfit(std::string_view key, OutfitTypes type);  // "NONE" takes it off
  void SetSkin(std::string_view key);
  void SetItemCount(std::string_view key, int value, bool autoSave);
  void AddItemCount(std::string_view key, int value, bool autoSave);
  // From now on he has so many of these, whatever he owns, and uses them up without touching that. Empty: his own
  // again.
  void Lend(std::vector<ItemCountEntry> bag);
  bool TryUseItem(std::string_view key, int useCount);             // false, and nothing changes, when there are fewer
  void SetCharm(std::string_view key, std::string_view charmKey);  // raises no event
  void SetCharm(SlotTypes slot, std::string_view charmKey);
  void RemoveItemFromEquip(const ItemDataSO* item);  // from every slot that holds it

  static void Describe(Type<PlayerEquipment>& type);

 private:
  void PrepareSave();
  void EnsureCharactersData();
  void SetStartedItems(bool force);
  int GetSlotTotalDamage(SlotTypes slot) const;
  void EditSelected(const std::function<void(CharacterData&)>& change);

  Ref<AppDataStorage> _storage;
  std::vector<ItemCountEntry> _lent;
};
