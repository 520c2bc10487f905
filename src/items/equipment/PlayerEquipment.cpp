/*
 * Reads and changes the loadout kept in AppDataStorage; the lent counts live beside it in memory.
 * Init must come first, since it sets the _storage that reads and writes go through. It completes
 * the save from Config, and does so again whenever the storage raises Loaded. Changes to the
 * selected character go through EditSelected, which edits and saves; the setter then raises its
 * own event and after it EquipChangedEvent. Counts are looked up among the lent ones first, then
 * in the save.
 */
#include "items/equipment/PlayerEquipment.h"

#include "items/catalogue/ItemsRepository.h"
#include "items/profile/SubRecord.h"
#include "weapons/base/WeaponDataSO.h"

namespace {

// The outfit types CharacterData has a field for. The health sum and RemoveItemFromEquip walk this
// list, so a type added to OutfitField belongs here too.
constexpr OutfitTypes StoredOutfits[] = {OutfitTypes::Headgear, OutfitTypes::BodyArmor, OutfitTypes::Pants,
                                         OutfitTypes::Boots};
// None is left out because GetItemFromSlot logs an error for it.
constexpr EquipmentSlotTypes WeaponSlots[] = {EquipmentSlotTypes::Sidearm,    EquipmentSlotTypes::Main,
                                              EquipmentSlotTypes::Sniper,     EquipmentSlotTypes::Special,
                                              EquipmentSlotTypes::Throwable1, EquipmentSlotTypes::Throwable2,
                                              EquipmentSlotTypes::Utility1,   EquipmentSlotTypes::Utility2};

// An empty key counts as a gap, so a slot the player emptied gets the standard item back the next
// time the save is prepared.
void Fill(std::string& key, const ItemDataSO* standard) {
  // With a catalogue that failed to load every key looks stale: only what is surely gone may be replaced.
  bool gone = ItemsRepository::State == ItemsRepository::States::Ready && !ItemsRepository::IsExist(key);
  if (key.empty() || gone) key = standard ? standard->Key : "";
}

void FillFrom(const CharacterDefinition& definition, CharacterData& character) {
  Fill(character.SlotSidearm, definition.SlotSidearm.Get());
  Fill(character.SlotMain, definition.SlotMain.Get());
  Fill(character.SlotSniper, definition.SlotSniper.Get());
  Fill(character.SlotSpecial, definition.SlotSpecial.Get());
  Fill(character.SlotThrowable1, definition.SlotThrowable1.Get());
  Fill(character.SlotThrowable2, definition.SlotThrowable2.Get());
  Fill(character.SlotUtility1, definition.SlotUtility1.Get());
  Fill(character.SlotUtility2, definition.SlotUtility2.Get());
  Fill(character.EquipHead, definition.EquipHead.Get());
  Fill(character.EquipBody, definition.EquipBody.Get());
  Fill(character.EquipPants, definition.EquipPants.Get());
  Fill(character.EquipBoots, definition.EquipBoots.Get());
  Fill(character.Skin, definition.Skin.Get());
}

}  // namespace

void PlayerEquipment::Init(Ref<AppDataStorage> storage) {
  _storage = storage;
  // A save that is taken in later may be a new game as well.
  _storage->Loaded.Add(this, [this](const AppData&) { PrepareSave(); });
  PrepareSave();
}

// The order matters: SetStartedItems reads Equipment straight through its pointer, without
// ReadPart, and relies on EnsureCharactersData having gone through OwnPart before.
void PlayerEquipment::PrepareSave() {
  EnsureCharactersData();
  SetStartedItems(false);
}

void PlayerEquipment::NormalizeCharacterData() {
  EnsureCharactersData();
  Save();
}

void PlayerEquipment::Save() { _storage->Save(); }

void PlayerEquipment::EnsureCharactersData() {
  static const std::vector<CharacterDefinition> none;
  if (!Config) Log::Error("PlayerEquipment config is null", this);
  const std::vector<CharacterDefinition>& definitions = Config ? Config->CharacterDefinitions : none;
  _storage->Edit([&](AppData& data) {
    PlayerEquipmentData& equipment = OwnPart(data.Equipment);
    // Grows the list and never shrinks it: with 3 definitions a save of 1 character gets 2 blank
    // records, filled by the loop below, while a save of 5 keeps all 5.
    if (equipment.Characters.size() < definitions.size()) equipment.Characters.resize(definitions.size());
    // With 3 definitions a selection of 3 or -1 becomes 0. Without definitions there is no upper
    // bound to check against, so 3 would stay.
    if (equipment.SelectedCharacter < 0 ||
        (!definitions.empty() && equipment.SelectedCharacter >= int(definitions.size())))
      equipment.SelectedCharacter = 0;
    for (size_t i = 0; i < definitions.size(); ++i) FillFrom(definitions[i], equipment.Characters[i]);
  });
}

// Without force an item is given just when it has no count entry; one used up to 0 still has its
// entry and isn't given again. The counts are set without saving, so that one Save at the end
// covers them.
void PlayerEquipment::SetStartedItems(bool force) {
  if (Config)
    for (size_t i = 0; i < Config->StartedItems.size(); ++i) {
      const PlayerEquipmentConfigSO::StartedItemData& started = Config->StartedItems[i];
      if (!started.Item) Log::Error(format("[{}]Item is null", i), this);
      else if (force || !_storage->Data().Equipment->FindItemCount(started.Item->Key))
        SetItemCount(started.Item->Key, started.Count, false);
    }
  Save();
}

int PlayerEquipment::SelectedCharacterIndex() const { return ReadPart(_storage->Data().Equipment).SelectedCharacter; }

const CharacterData& PlayerEquipment::SelectedCharacter() const {
  static const CharacterData none;
  const PlayerEquipmentData& equipment = ReadPart(_storage->Data().Equipment);
  // A negative index turns into a huge size_t, so the one comparison below catches it along with
  // an index past the end.
  size_t index = size_t(equipment.SelectedCharacter);
  return index < equipment.Characters.size() ? equipment.Characters[index] : none;
}

bool PlayerEquipment::IsEquipped(const ItemDataSO* item, SlotTypes slot) const {
  return GetItemFromSlot(slot) == item->Key;
}

// Replaces the former bag as a whole. Nothing is saved, so the loan does not outlive this
// component.
void PlayerEquipment::Lend(std::vector<ItemCountEntry> bag) {
  _lent = std::move(bag);
  EquipChangedEvent.Raise();
}

// A lent entry hides the player's own count even at 0: with 0 lent and 7 owned the answer is 0.
int PlayerEquipment::GetItemCount(std::string_view key) const {
  if (const auto lent = std::ranges::find(_lent, key, &ItemCountEntry::ItemKey); lent != _lent.end())
    return lent->Count;
  const ItemCountEntry* entry = ReadPart(_storage->Data().Equipment).FindItemCount(key);
  return entry ? entry->Count : 0;
}

std::string PlayerEquipment::GetCharm(std::string_view key) const {
  return ReadPart(_storage->Data().Equipment).GetCharm(key);
}

int PlayerEquipment::GetOutfitHealth(OutfitTypes type) const {
  Ref<OutfitDataSO> outfit;
  return ItemsRepository::GetFromKey(GetOutfit(type), outfit) ? outfit->GetHealth(-1) : 0;
}

int PlayerEquipment::GetOutfitHealthSummary() const {
  int sum = 0;
  for (OutfitTypes type : StoredOutfits) sum = AddCapped(sum, GetOutfitHealth(type));
  return sum;
}

int PlayerEquipment::GetSlotTotalDamage(SlotTypes slot) const {
  Ref<WeaponDataSO> weapon;
  return ItemsRepository::GetFromKey(GetItemFromSlot(slot), weapon) ? weapon->GetTotalDamage(-1) : 0;
}

void PlayerEquipment::EditSelected(const std::function<void(CharacterData&)>& change) {
  _storage->Edit([&](AppData& data) {
    PlayerEquipmentData& equipment = OwnPart(data.Equipment);
    size_t index = size_t(equipment.SelectedCharacter);
    // Selection 2 with 1 character moves to character 0, so the change lands in a record that
    // exists; an empty list gets a blank one first.
    if (index >= equipment.Characters.size()) {  // a save without characters
      index = 0;
      equipment.SelectedCharacter = 0;
      if (equipment.Characters.empty()) equipment.Characters.emplace_back();
    }
    change(equipment.Characters[index]);
  });
  Save();
}

// The index is read after the edit because EditSelected may have moved the selection to 0. The
// events come even when the slot already held this key.
void PlayerEquipment::SetItemToSlot(std::string_view key, SlotTypes slot) {
  EditSelected([&](CharacterData& character) { character.SetItemToSlot(key, slot); });
  SlotChangedEvent.Raise(SelectedCharacterIndex(), slot);
  EquipChangedEvent.Raise();
}

void PlayerEquipment::SetOutfit(std::string_view key, OutfitTypes type) {
  EditSelected([&](CharacterData& character) { character.SetOutfit(key, type); });
  OutfitChangedEvent.Raise(SelectedCharacterIndex(), type);
  EquipChangedEvent.Raise();
}

void PlayerEquipment::SetSkin(std::string_view key) {
  EditSelected([&](CharacterData& character) { character.Skin = std::string(key); });
  SkinChangedEvent.Raise(SelectedCharacterIndex());
  EquipChangedEvent.Raise();
}

// The value is the new total, not a difference. For a lent item just the bag changes and nothing
// is saved, whatever autoSave says.
void PlayerEquipment::SetItemCount(std::string_view key, int value, bool autoSave) {
  if (const auto lent = std::ranges::find(_lent, key, &ItemCountEntry::ItemKey); lent != _lent.end()) {
    lent->Count = value;
    return EquipChangedEvent.Raise();
  }
  _storage->Edit([&](AppData& data) { OwnPart(data.Equipment).SetItemCount(key, value); });
  if (autoSave) Save();
  EquipChangedEvent.Raise();
}

// Adding 0 neither saves nor raises an event. Adding -2 to 5 sets 3, in the bag if the item is
// lent.
void PlayerEquipment::AddItemCount(std::string_view key, int value, bool autoSave) {
  if (value != 0) SetItemCount(key, AddCapped(GetItemCount(key), value), autoSave);
}

bool PlayerEquipment::TryUseItem(std::string_view key, int useCount) {
  int count = GetItemCount(key);
  if (count < useCount) return false;
  // Widened before the minus, since negating the lowest int would overflow.
  SetItemCount(key, AddCapped(count, -int64_t(useCount)), true);
  return true;
}

void PlayerEquipment::SetCharm(std::string_view key, std::string_view charmKey) {
  if (key.empty()) return;
  _storage->Edit([&](AppData& data) { OwnPart(data.Equipment).SetCharm(key, charmKey); });
  Save();
}

// For an empty slot nothing is stored, and the two events are raised all the same.
void PlayerEquipment::SetCharm(SlotTypes slot, std::string_view charmKey) {
  SetCharm(GetItemFromSlot(slot), charmKey);
  SlotChangedEvent.Raise(SelectedCharacterIndex(), slot);
  EquipChangedEvent.Raise();
}

// Clears one place at a time, so each hit saves and raises its events on its own. The item's count
// and charm stay.
void PlayerEquipment::RemoveItemFromEquip(const ItemDataSO* item) {
  auto log = [item] { Log::Info("Remove item = " + item->Key); };
  for (OutfitTypes type : StoredOutfits)
    if (GetOutfit(type) == item->Key) log(), SetOutfit("", type);
  for (SlotTypes slot : WeaponSlots)
    if (IsEquipped(item, slot)) log(), SetItemToSlot("", slot);
}

void PlayerEquipment::Describe(Type<PlayerEquipment>& type) {
  type.Field("Config", &PlayerEquipment::Config);
  type.Field("SlotChangedEvent", &PlayerEquipment::SlotChangedEvent);
  type.Field("OutfitChangedEvent", &PlayerEquipment::OutfitChangedEvent);
  type.Field("SkinChangedEvent", &PlayerEquipment::SkinChangedEvent);
  type.Field("EquipChangedEvent", &PlayerEquipment::EquipChangedEvent);
  type.Operation("SetItemToSlot", &PlayerEquipment::SetItemToSlot);
  type.Operation("SetOutfit", &PlayerEquipment::SetOutfit);
  type.Operation("SetSkin", &PlayerEquipment::SetSkin);
  // Two overloads share the name; the cast picks the one by slot, which raises events.
  type.Operation("SetCharm",
                 static_cast<void (PlayerEquipment::*)(SlotTypes, std::string_view)>(&PlayerEquipment::SetCharm));
  type.Operation("AddItemCount", &PlayerEquipment::AddItemCount);
  type.Operation("TryUseItem", &PlayerEquipment::TryUseItem);
}
