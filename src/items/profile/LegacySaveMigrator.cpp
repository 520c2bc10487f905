/*
 * Carries values that old saves kept as separate preferences over into parts of the app data.
 * Whole numbers go through MoveInt, which deletes each entry after use, so a second run finds
 * nothing left to move. Purchase marks and the unlocked and hidden flags are only read, and their
 * entries stay. Two entries hold JSON text and are deleted after their content is taken over.
 * Where a function both saves and flushes, it saves first, so the new values are stored before the
 * deletions are flushed.
 */
#include "items/profile/LegacySaveMigrator.h"

#include "core/save/PlayerPrefsEx.h"
#include "core/startup/AppContext.h"
#include "engine/data/Records.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/equipment/PlayerEquipment.h"
#include "items/ownership/PurchasesManager.h"
#include "items/profile/SubRecord.h"
#include "items/profile/UserData.h"
#include "missions/campaign/LocationsService.h"
#include "progression/battlepass/BattlePassManager.h"

using engine::Preferences;

namespace {

// The names of the old entries.
constexpr std::string_view LegacyEquipKey = "PlayerEquipmentData", CurrencyPrefix = "currency_",
                           BattlePassLegacyKey = "battlepass_data", ItemCountPostfix = "_count",
                           ItemUnlockedPostfix = "_unlocked", ItemHiddenPostfix = "_hidden",
                           ItemUpgradeLevelPostfix = "_upgrades_level", GlobalLevelIndexKey = "LevelIndex",
                           LocationCompletePrefix = "Location_IsComplete_", MissionCounterPostfix = "_counter",
                           MissionActivePostfix = "_active", MissionLevelCompletePostfix = "_complete",
                           AchievementsStatKey = "AchievementsStat_", AchievementsRewardKey = "AchievementsReward_";
// These names are joined to the prefixes above to find the old entries, as in
// "AchievementsStat_Headshots", and serve without the prefix as keys in the new data.
constexpr std::string_view AchievementsStatKeys[] = {"BuyItems", "Headshots", "KillEnemy", "KillBoss", "ScoreGoal"};
constexpr std::string_view AchievementsRewardLegacyKeys[] = {
    "Buy3Items",    "Headshots25",  "Headshots50",  "Headshots100",  "Headshots250", "Headshots350", "Kill50Enemy",
    "Kill150Enemy", "Kill250Enemy", "Kill500Enemy", "Kill1000Enemy", "KillTheBoss",  "ScoreGoal"};

std::string Join(std::string_view a, std::string_view b) { return std::string(a) + std::string(b); }

// Hands on the entry's value and deletes the entry; nothing when there is none.
template <class Use>
void MoveInt(const std::string& key, Use use) {
  // Tells a missing entry from one that holds 0; without this check a missing one would overwrite
  // the new data.
  if (!Preferences::Has(key)) return;
  use(Preferences::GetInt(key));
  // Deleted whatever the callback did with the value, so a value it ignores is gone as well. If
  // the callback throws, the entry remains.
  Preferences::Delete(key);
}

// Old entries can't be listed by item, so the keys come from the catalogue. Without a source list
// nothing is visited, and entries of items outside it stay untouched.
template <class Visit>
void EachItemKey(Visit visit) {
  if (const ItemsListSO* list = ItemsRepository::GetSourceList())
    for (const ItemDataSO* item : list->GetItemsOfType<ItemDataSO>()) visit(item->Key);
}

void Require(const Ref<AppDataStorage>& storage) {
  if (!storage) throw std::invalid_argument("Moving an old save needs a storage");
}

// The old writer named what stands behind a property "<PrimarySlot>k__BackingField".
std::string Slot(const engine::Value& character, std::string_view property) {
  // For "MainSlot" this looks for "<MainSlot>k__BackingField" first and falls back to plain
  // "MainSlot".
  const engine::Value* value = character.Find(format("<{}>k__BackingField", property));
  return value ? value->Text() : character[property].Text();
}

// Several slots changed their names: PrimarySlot becomes the sidearm, ShotgunSlot the special
// slot, the UsageSlots the utility slots and ClothSkin the skin.
CharacterData ReadCharacter(const engine::Value& old) {
  CharacterData character;
  character.Key = old["Name"].Text();
  character.SlotSidearm = Slot(old, "PrimarySlot");
  character.SlotMain = Slot(old, "MainSlot");
  character.SlotSniper = Slot(old, "SniperSlot");
  character.SlotSpecial = Slot(old, "ShotgunSlot");
  character.SlotThrowable1 = Slot(old, "ThrowingSlot1");
  character.SlotThrowable2 = Slot(old, "ThrowingSlot2");
  character.SlotUtility1 = Slot(old, "UsageSlot1");
  character.SlotUtility2 = Slot(old, "UsageSlot2");
  character.EquipHead = Slot(old, "EquipHead");
  character.EquipBody = Slot(old, "EquipBody");
  character.EquipPants = Slot(old, "EquipPants");
  character.EquipBoots = Slot(old, "EquipBoots");
  character.Skin = Slot(old, "ClothSkin");
  return character;
}

}  // namespace

void LegacySaveMigrator::MigrateEquipmentFromJson(Ref<AppDataStorage> storage) {
  Require(storage);
  engine::Value old;
  try {
    old = engine::ReadJson(Preferences::GetText(LegacyEquipKey));
  } catch (const std::exception&) {
    // Text that can't be parsed leaves both the save and the old entry as they were.
    return;
  }
  if (!old.IsObject()) return;
  storage->Edit([&old](AppData& data) {
    PlayerEquipmentData& equipment = OwnPart(data.Equipment);
    equipment.SelectedCharacter = old["SelectedCharacter"].Int();
    // The selected character is taken over even when there is no list; the present characters are
    // then kept.
    if (!old["Characters"].IsList()) return;
    // The old list replaces the present one, so characters aren't doubled.
    equipment.Characters.clear();
    for (const engine::Value& character : old["Characters"].Items())
      equipment.Characters.push_back(ReadCharacter(character));
  });
  // Comes after the edit because it has to work on the characters just read.
  AppContext::Instance->UserDataModule->Equipment->NormalizeCharacterData();
  Preferences::Delete(LegacyEquipKey);
  Preferences::Flush();
}

// Moves entries such as "Weapon_Grenade_count". Each count is an edit of its own, but the save is
// written once, after the last item.
void LegacySaveMigrator::MigrateItemCounts(Ref<AppDataStorage> storage) {
  EachItemKey([&storage](const std::string& key) {
    MoveInt(Join(key, ItemCountPostfix), [&](int count) {
      storage->Edit([&](AppData& data) { OwnPart(data.Equipment).SetItemCount(key, count); });
    });
  });
  storage->Save();
  Preferences::Flush();
}

void LegacySaveMigrator::MigrateCurrency(Ref<AppDataStorage> storage) {
  for (std::string_view name : {"Money", "Gold"})
    MoveInt(Join(CurrencyPrefix, name), [&](int value) {
      // The name changes to lower case and a debt becomes nothing: "currency_Gold" with -5 is
      // stored as "gold" with 0.
      storage->Edit([&](AppData& data) { OwnPart(data.Wallet).Set(engine::ToLower(name), std::max(value, 0)); });
    });
  storage->Save();
  Preferences::Flush();
}

void LegacySaveMigrator::MigratePurchases(Ref<AppDataStorage> storage) {
  storage->Edit([](AppData& data) {
    std::vector<std::string>& owned = OwnPart(data.Purchases).Items;
    ItemsStateData& states = OwnPart(data.ItemsState);
    // The search in the owned list prevents duplicates on a repeated run. The two flags act here
    // only when they are true, and the hidden one is reversed into visibility; flags stored as
    // false are left to MigrateItemsState.
    EachItemKey([&](const std::string& key) {
      if (Vask::PurchasesSystem::PurchasesPlayerPrefsStorage().Exists(key) &&
          std::find(owned.begin(), owned.end(), key) == owned.end())
        owned.push_back(key);
      if (PlayerPrefsEx::GetBool(Join(key, ItemUnlockedPostfix))) states.SetUnlocked(key, true);
      if (PlayerPrefsEx::GetBool(Join(key, ItemHiddenPostfix))) states.SetVisible(key, false);
    });
  });
  storage->Save();
}

void LegacySaveMigrator::MigrateItemsState(Ref<AppDataStorage> storage) {
  storage->Edit([](AppData& data) {
    ItemsStateData& states = OwnPart(data.ItemsState);
    EachItemKey([&states](const std::string& key) {
      std::string unlocked = Join(key, ItemUnlockedPostfix), hidden = Join(key, ItemHiddenPostfix);
      // Here the presence of an entry counts, so a stored false is carried over too: a hidden flag
      // of false makes the item visible. An item without entries gets no state and keeps the
      // fallbacks.
      if (Preferences::Has(unlocked)) states.SetUnlocked(key, PlayerPrefsEx::GetBool(unlocked));
      if (Preferences::Has(hidden)) states.SetVisible(key, !PlayerPrefsEx::GetBool(hidden));
      // Unlike the two flags, the level is moved: its entry is deleted, and a negative level
      // becomes 0.
      MoveInt(Join(key, ItemUpgradeLevelPostfix), [&](int level) { states.SetUpgradeLevel(key, std::max(level, 0)); });
    });
  });
  storage->Save();
}

void LegacySaveMigrator::MigrateBattlePass(Ref<AppDataStorage> storage) {
  BattlePassModule::BattlePassData pass;
  try {
    engine::FromJson(Preferences::GetText(BattlePassLegacyKey), pass);
  } catch (const std::exception&) {
    return;
  }
  // A pass without a key counts as no pass, so it neither replaces the present data nor deletes
  // the entry.
  if (pass.Key.empty()) return;
  storage->Edit([&pass](AppData& data) { data.BattlePass = pass; });
  storage->Save();
  Preferences::Delete(BattlePassLegacyKey);
  Preferences::Flush();
  // Called last, when the app data already holds the moved pass, so that the manager takes that
  // one up.
  AppContext::Instance->UserDataModule->GetBattlePassManager->ReloadFromStorage(false);
}

void LegacySaveMigrator::MigrateAchievements(Ref<AppDataStorage> storage) {
  // A missing storage is passed over quietly here, while MigrateLocations and
  // MigrateEquipmentFromJson throw.
  if (!storage) return;
  storage->Edit([](AppData& data) {
    AchievementsData& achievements = OwnPart(data.Achievements);
    for (std::string_view key : AchievementsStatKeys)
      MoveInt(Join(AchievementsStatKey, key), [&](int value) { achievements.SetStat(key, value); });
    for (std::string_view key : AchievementsRewardLegacyKeys)
      MoveInt(Join(AchievementsRewardKey, key), [&](int taken) {
        // Only 1 marks a reward as taken. Another value changes nothing in the data, though its
        // entry is still deleted.
        if (taken == 1) achievements.SetRewardTaken(key, true);
      });
  });
  storage->Save();
  Preferences::Flush();
}

// Walks the campaign from locations to missions to levels and moves the entries of each into the
// record with the same key, adding records that are missing. Without a campaign it returns before
// an entry is deleted.
void LegacySaveMigrator::MigrateLocations(Ref<AppDataStorage> storage, const LocationsDataSO* locations) {
  Require(storage);
  if (!locations) return;
  storage->Edit([locations](AppData& data) {
    LocationsProgressData& progress = OwnPart(data.LocationsProgress);
    // The index is at least 1 afterwards, so an old 0 becomes 1.
    MoveInt(std::string(GlobalLevelIndexKey), [&](int index) { progress.GlobalLevelIndex = std::max(index, 1); });
    for (const auto& entry : locations->Items) {
      if (!entry.Location) continue;
      // The reference leads into a list that may move when another record is added, so it is used
      // only within its own round.
      LocationProgressData& location = LocationsService::FindOrAdd(progress.Locations, entry.Location->Key);
      MoveInt(Join(LocationCompletePrefix, entry.Location->Key),
              [&](int complete) { location.CompletionHandled = complete == 1; });
      for (const auto& missionEntry : entry.Location->Missions) {
        if (!missionEntry.Mission) continue;
        const MissionSO& mission = *missionEntry.Mission;
        MissionProgressData& done = LocationsService::FindOrAdd(location.Missions, mission.Key);
        // The bare mission key holds the level index. With key "M1", the counter is in
        // "M1_counter", while "M1_active" is deleted without being carried over.
        MoveInt(mission.Key, [&](int index) { done.LevelIndex = index; });
        MoveInt(Join(mission.Key, MissionCounterPostfix), [&](int counter) { done.LevelCounter = counter; });
        Preferences::Delete(Join(mission.Key, MissionActivePostfix));
        done.CompletedLevels.resize(mission.Levels.size());  // a second run finds no entries, and must keep the flags
        // Flags are stored by position but were named by scene: for mission "M1", a level with
        // scene "Dock" is read from "M1_Dock_complete" into the flag at its index. Levels without
        // a scene keep the flag they have.
        for (size_t i = 0; i < mission.Levels.size(); ++i)
          if (mission.Levels[i] && !mission.Levels[i]->SceneName.empty())
            MoveInt(format("{}_{}{}", mission.Key, mission.Levels[i]->SceneName, MissionLevelCompletePostfix),
                    [&](int complete) { done.CompletedLevels[i] = complete == 1; });
      }
    }
  });
  storage->Save();
  Preferences::Flush();
}
