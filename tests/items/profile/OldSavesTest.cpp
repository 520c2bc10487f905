/*
 * Starts the main menu as a player from each of five stored forms and expects the same belongings
 * every time. Become has to come before Play, since the old entries are converted during start-up.
 * The first test reads the result through the running game's own objects and compares the saved
 * text with the live data. The second breaks one item's file beforehand and expects the old
 * entries to be left as they were.
 */
#include "missions/campaign/LocationsService.h"
#include "tests/StartUp.h"
#include "tests/items/Profile.h"

namespace {

// One player for each form that saves have had. Whatever the form, the same things are there.
class OldSaves : public testing::TestWithParam<const char*> {};
INSTANTIATE_TEST_SUITE_P(Form, OldSaves,
                         testing::Values("schema-0", "schema-1", "schema-2", "version-4.5", "version-3.8"));

TEST_P(OldSaves, BringEverythingAlong) {
  Become(GetParam());
  Play("MainMenu");
  UserData& user = *AppContext::Instance->UserDataModule;
  EXPECT_EQ(user.Wallet->GetCount("money"), 1250);
  EXPECT_EQ(user.Wallet->GetCount("gold"), 17);
  EXPECT_EQ(user.Equipment->GetItemCount("Weapon_Grenade_FR1"), 9);
  EXPECT_EQ(user.Equipment->GetItemCount("UsageItem_AIDKit"), 4);
  EXPECT_EQ(user.Equipment->GetItemFromSlot(PlayerEquipment::SlotTypes::Throwable1), "Weapon_Grenade_FR1");
  EXPECT_EQ(user.Equipment->GetItemFromSlot(PlayerEquipment::SlotTypes::Utility1), "UsageItem_AIDKit");
  ItemDataSO* grenade = Item("Weapon_Grenade_FR1");
  EXPECT_TRUE(ItemsRepository::Availability->IsPurchased(grenade));
  EXPECT_EQ(ItemsRepository::Availability->GetUpgradeLevel(grenade), 1);
  EXPECT_EQ(ItemsRepository::Availability->GetUpgradeLevel(Item("Weapon_AKM")), 3);
  EXPECT_TRUE(ItemsRepository::Availability->IsVisible(Item("Skin_Night")));
  const CharacterData& soldier = user.Equipment->SelectedCharacter();
  const std::vector<std::string> bought = {"Weapon_AKM", "Weapon_StrikerShotgun", "Outfit_GhostMask", "Outfit_YardVest",
                                           "Skin_Night"};
  // The worn items are compared in the order of the list above, and the same list then shows that
  // each of them also counts as purchased.
  EXPECT_EQ((std::vector{soldier.SlotMain, soldier.SlotSpecial, soldier.EquipHead, soldier.EquipBody, soldier.Skin}),
            bought);
  for (const std::string& key : bought) EXPECT_TRUE(ItemsRepository::Availability->IsPurchased(Item(key))) << key;
  EXPECT_EQ(soldier.EquipBoots, "Outfit_YardBoots");  // he had none
  EXPECT_EQ(user.GetBattlePassManager->ActiveBattlePass->ExistsPoints(), 130);

  const AppData& data = AppContext::Instance->UserStorage->Data();
  const std::string achievements = ToJson(*data.Achievements);  // between the two the menu has counted his levels
  EXPECT_TRUE(achievements.starts_with(R"({"Stats":[{"Key":"Headshots","Value":31},)")) << achievements;
  EXPECT_TRUE(achievements.ends_with(R"("Achievements":[{"Key":"Headshots25","Taken":true}]})")) << achievements;
  EXPECT_EQ(LocationsService::GetGlobalLevelIndex(), 6);
  EXPECT_TRUE(LocationsService::IsMissionLevelComplete(Assets::Load<MissionSO>("campaign/yard-main"), 0));
  EXPECT_EQ(data.LocationsProgress->Locations[0].Missions[0].LevelCounter, 5);
  // Nothing may be left only in memory after start-up: the stored text equals the live data,
  // revision included.
  EXPECT_EQ(Preferences::GetText("user_data"), ToJson(data));
  EXPECT_FALSE(Preferences::Has("currency_Money"));
}

// What can't be looked up must not count as gone.
TEST_P(OldSaves, WaitWhileAnItemCantBeRead) {
  Become(GetParam());
  // Noted before Play, which could change them. The loadout is empty for forms that don't have
  // this entry, and the last check depends on that.
  const std::string version = Preferences::GetText("AppVer"), loadout = Preferences::GetText("PlayerEquipmentData");
  // Changes the loaded list in place, so the item keeps its entry but points to a file that can't
  // be found.
  for (ItemsListSO::Entry& entry : Assets::Load<ItemsListSO>("ItemsDatabase")->Items)
    if (entry.File == "items/weapons/boar") entry.File = "items/weapons/lost";
  LogCatcher log;
  Play("MainMenu");
  EXPECT_TRUE(log.Has("ItemsDatabase Load Error"));
  // Opened again from the folder, so that the checks see what was stored and not what the program
  // still held.
  Preferences::Open(Preferences::Folder());
  EXPECT_EQ(Preferences::GetText("AppVer"), version);
  EXPECT_EQ(Preferences::GetText("PlayerEquipmentData"), loadout);
  if (loadout.empty()) {
    EXPECT_EQ(AppContext::Instance->UserDataModule->Equipment->SelectedCharacter().SlotMain, "Weapon_AKM");
  }
}

}  // namespace
