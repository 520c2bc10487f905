/*
 * Moves old preference entries into the stored data one step at a time, without starting the game.
 * OldPlayer lays down a campaign of one location, one mission and three levels. The first two
 * tests fill Preferences, run the steps in Migrate, then check both the new data and which old
 * keys are gone. The other two put records of an earlier shape into storage, call Resolve on a
 * migration object themselves and look at what was corrected.
 */
#include "engine/data/Preferences.h"
#include "items/profile/LegacySaveMigrator.h"
#include "items/profile/Migrations.h"
#include "missions/campaign/LocationsService.h"
#include "tests/items/Profile.h"

// Whole players of old versions start the game in OldSavesTest.cpp; here are the entries one by one.
namespace {

// Both lists in the campaign end in an empty entry, so code that walks them also meets one that
// names no asset.
struct OldPlayer : Profile {
  OldPlayer() {
    WriteContent("campaign", R"({ "type": "LocationsDataSO", "Items": [ { "Location": "city" }, {} ] })");
    WriteContent("city", R"({ "type": "LocationSO", "Key": "City", "Missions": [ { "Mission": "street" }, {} ] })");
    WriteContent("street", R"({ "type": "MissionSO", "Key": "Stack 1", "Levels": [ "a", "b", "c" ] })");
    for (std::string_view level : {"a", "b", "c"})
      WriteContent(level, format(R"({{ "type": "LevelInfoSO", "SceneName": "{}" }})", level));
    // Loaded only after the assets above are written, and kept because MigrateLocations needs the
    // campaign as well as the storage.
    Campaign = Assets::Load<LocationsDataSO>("campaign");
    LocationsService::Init(Campaign, Storage.get());
  }
  void Migrate() {
    LegacySaveMigrator::MigrateEquipmentFromJson(Storage.get());
    LegacySaveMigrator::MigrateItemCounts(Storage.get());
    LegacySaveMigrator::MigrateCurrency(Storage.get());
    LegacySaveMigrator::MigratePurchases(Storage.get());
    LegacySaveMigrator::MigrateItemsState(Storage.get());
    LegacySaveMigrator::MigrateBattlePass(Storage.get());
    LegacySaveMigrator::MigrateAchievements(Storage.get());
    LegacySaveMigrator::MigrateLocations(Storage.get(), Campaign);
  }
  LocationsDataSO* Campaign;
};

TEST(LegacySaveMigrator, MovesEachEntryOnce) {
  LoadCatalogue();
  OldPlayer player;
  // The damaged equipment entry below must change nothing, so the untouched equipment is noted
  // here for comparison.
  std::string before = ToJson(*player.Data().Equipment);
  // Only a value of 1 counts as a purchase: Outfit_Mask arrives, Charm_Bear with 2 doesn't. The
  // upgrade level of -2 has to end up as 0.
  for (auto [key, value] : {std::pair{"currency_Money", 250},
                            {"Purchase_Outfit_Mask", 1},
                            {"Purchase_Charm_Bear", 2},
                            {"Weapon_Flamer_hidden", 0},
                            {"Weapon_Carbine_hidden", 1},
                            {"Weapon_Rifle_upgrades_level", -2},
                            {"LevelIndex", 0},
                            {"Stack 1", 1},
                            {"Stack 1_counter", 2},
                            {"Stack 1_a_complete", 1},
                            {"Stack 1_b_complete", 0},
                            {"Stack 1_c_complete", 1},
                            {"AchievementsStat_KillEnemy", 7}})
    Preferences::SetInt(key, value);
  Preferences::SetText("PlayerEquipmentData", "{ damaged");
  Preferences::SetText("battlepass_data", R"({"Key":"Season_1","ExistsPoints":12,"ClaimedRewards":["Tier_1_0"]})");
  player.Migrate();
  const AppData& data = player.Data();
  EXPECT_EQ(ToJson(*data.Equipment), before);
  EXPECT_TRUE(Preferences::Has("PlayerEquipmentData"));  // not read, so not deleted
  EXPECT_EQ(player.Wallet->GetCount("money"), 250);
  // No gold entry was written, so the 10 that a new player starts with stays.
  EXPECT_EQ(player.Wallet->GetCount("gold"), 10);
  EXPECT_EQ(data.Purchases->Items, std::vector<std::string>{"Outfit_Mask"});
  // The old entries say hidden and the new ones visible, so 0 turns into true and 1 into false.
  // Each second argument differs from the expected result, so merely handing it back would fail.
  EXPECT_TRUE(data.ItemsState->GetVisible("Weapon_Flamer", false));
  EXPECT_FALSE(data.ItemsState->GetVisible("Weapon_Carbine", true));
  EXPECT_EQ(data.ItemsState->GetUpgradeLevel("Weapon_Rifle", 9), 0);
  EXPECT_EQ(player.BattlePass->ActiveBattlePass->GetData().ExistsPoints, 12);
  EXPECT_EQ(data.LocationsProgress->GlobalLevelIndex, 1);
  // The flags follow the order of the mission's levels a, b, c: stored 1, 0, 1 gives true, false,
  // true.
  EXPECT_EQ(ToJson(data.LocationsProgress->Locations[0].Missions[0]),
            R"({"MissionKey":"Stack 1","LevelIndex":1,"LevelCounter":2,"CompletedLevels":[true,false,true]})");
  for (const char* key : {"currency_Money", "LevelIndex", "Stack 1", "battlepass_data", "Stack 1_a_complete"})
    EXPECT_FALSE(Preferences::Has(key)) << key;

  AppData after = data;
  player.Migrate();  // as when the program ended before it had noted the version
  // A second run may raise the revision, which is no loss; everything else has to stay equal.
  after.Revision = data.Revision;
  EXPECT_EQ(ToJson(data), ToJson(after));
}

TEST(LegacySaveMigrator, ReadsSlotsUnderBothNames) {
  LoadCatalogue();
  OldPlayer player;
  // The first character has its slots under the long field names, the second under the plain one,
  // and both must be understood. ShotgunSlot ends up in SlotSpecial.
  Preferences::SetText(
      "PlayerEquipmentData",
      R"({"SelectedCharacter":1,"Characters":[{"Name":"Soldier","<MainSlot>k__BackingField":"Weapon_Carbine","<ShotgunSlot>k__BackingField":"Weapon_Flamer",)"
      R"("<EquipHead>k__BackingField":"Outfit_Mask"},{"Name":"Guard","MainSlot":"Weapon_Rifle"}]})");
  player.Migrate();
  const std::vector<CharacterData>& characters = player.Data().Equipment->Characters;
  EXPECT_EQ(player.Data().Equipment->SelectedCharacter, 1);
  EXPECT_EQ(characters[0].SlotMain, "Weapon_Carbine");
  EXPECT_EQ(characters[0].SlotSpecial, "Weapon_Flamer");
  EXPECT_EQ(characters[0].EquipHead, "Outfit_Mask");
  EXPECT_EQ(characters[0].EquipBody, "Outfit_Vest");  // a gap that the character's definition fills
  EXPECT_EQ(characters[1].SlotMain, "Weapon_Rifle");
}

TEST(Migrations, KeepTheLargerNumberOfGrenades) {
  LoadCatalogue();
  OldPlayer player;
  struct Case {
    int Old, New, After;
  };
  // The larger count wins and the two aren't added: 3 and 5 give 5, not 8.
  for (Case each : {Case{3, 5, 5}, {4, 2, 4}}) {
    player.Equipment->SetItemCount("Weapon_Grenade", each.Old, true);
    player.Equipment->SetItemCount("Weapon_Grenade_FR1", each.New, true);
    // Resolve has to clear this unrelated entry, while the gold set next must outlive the clearing
    // and the restart.
    Preferences::SetInt("anything", 1);
    player.Wallet->SetSystem("gold", 33);
    player.Wallet->Self()->Add<MigrationTo_3_8_3>()->Resolve();
    EXPECT_EQ(player.Equipment->GetItemCount("Weapon_Grenade_FR1"), each.After);
    EXPECT_FALSE(Preferences::Has("anything"));
    player.Restart();
    EXPECT_EQ(player.Equipment->GetItemCount("Weapon_Grenade_FR1"), each.After);
    EXPECT_EQ(player.Wallet->GetCount("gold"), 33);
  }
}

TEST(Migrations, BringMissionsInLineWithTheirLevels) {
  LoadCatalogue();
  OldPlayer player;
  struct Case {
    const char *Before, *After;
  };
  // With three levels the index is held within 0 to 2, so 9 becomes 2 and -1 becomes 0. A negative
  // counter becomes 0, and five flags are cut to the first three. With the index past the end, the
  // empty list becomes all true.
  for (Case each : {Case{R"("LevelIndex":9,"LevelCounter":7,"CompletedLevels":[])",
                         R"("LevelIndex":2,"LevelCounter":7,"CompletedLevels":[true,true,true])"},
                    {R"("LevelIndex":-1,"LevelCounter":-4,"CompletedLevels":[false,true,false,true,true])",
                     R"("LevelIndex":0,"LevelCounter":0,"CompletedLevels":[false,true,false])"}}) {
    // Builds both the input and the expected text, so the record for Gone must come through
    // unchanged, even its index 8 and counter -1.
    auto city = [](std::string_view street) {  // with a mission that the campaign no longer has
      return format(R"({{"LocationKey":"City","CompletionHandled":false,"Missions":[)"
                    R"({{"MissionKey":"Gone","LevelIndex":8,"LevelCounter":-1,"CompletedLevels":[]}},)"
                    R"({{"MissionKey":"Stack 1",{}}}]}})",
                    street);
    };
    player.Storage->Edit(
        [&](AppData& data) { FromJson(city(each.Before), (data.LocationsProgress->Locations = {{}})[0]); });
    player.Wallet->Self()->Add<MigrationToNew>()->Resolve();
    EXPECT_NE(Preferences::GetText("user_data").find(city(each.After)), std::string::npos)
        << Preferences::GetText("user_data");
  }
}

}  // namespace
