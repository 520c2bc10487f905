/*
 * Boots the program from scene 0 and checks which scene opens, what the log says and what ends up
 * in the preferences. Play drives the frames and is the common path of these tests; Become must
 * come before it, since it swaps the stored preferences that start-up then reads. Steps reduces a
 * captured log to its bare step lines, which the first two tests compare with FirstVisit. The
 * later tests take away the catalogue, ask for another scene, send the program to the background,
 * or bring saves of older forms. After Play has returned, the running services are reached through
 * AppContext::Instance.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "core/AppContext.h"
#include "core/AppLoader.h"
#include "core/AppNotifications.h"
#include "core/GameConfig.h"
#include "engine/data/Preferences.h"
#include "engine/data/Records.h"
#include "items/ItemAvailabilityService.h"
#include "items/ItemsRepository.h"
#include "items/PlayerEquipment.h"
#include "items/UserData.h"
#include "items/WalletManager.h"
#include "missions/LocationsService.h"
#include "missions/MissionContext.h"
#include "tests/World.h"

// These play the game's own first scenes with its own content.
namespace {

// From the first scene to the one that start-up opens.
void Play(std::string_view scene) {
  std::string opened;
  // The handler writes to a local by reference, so it has to be removed before Play returns;
  // otherwise a later scene load would write to a dead string.
  int listener = Scenes::Loaded.Add(nullptr, [&](Scene* loaded) { opened = loaded->Name; });
  Scenes::Load(0);
  // Boot and AppLoad are stations on the way and don't end the wait. The limit of 500 frames turns
  // a start-up that hangs into a failed comparison below, with the last scene's name or an empty
  // one in the message.
  for (int i = 0; i < 500 && (opened.empty() || opened == "Boot" || opened == "AppLoad"); ++i) Frame::Run();
  Scenes::Loaded.Remove(listener);
  EXPECT_EQ(opened, scene);
}

// Puts one of the canned players in the place of this test's empty one.
void Become(std::string_view player) {
  std::filesystem::copy(format("tests/saves/{}/preferences.json", player), Preferences::Folder(),
                        std::filesystem::copy_options::overwrite_existing);
  // Copying changes the file alone. Opening the same folder again makes the store take its values
  // from the new file in place of those it had.
  Preferences::Open(Preferences::Folder());
}

// The lines about steps, without colours and times.
std::vector<std::string> Steps(const LogCatcher& log) {
  std::vector<std::string> steps;
  for (const LogMessage& message : log.Messages) {
    std::string text;
    bool tag = false;
    for (char letter : message.Text) {
      // The flag is raised before a letter is kept and lowered after it, so both brackets are
      // dropped with what is between them. For example, "<b>[#AC] Assets Init END</b> | 5 ms"
      // becomes "[#AC] Assets Init END | 5 ms", and the cut at " |" below leaves "[#AC] Assets
      // Init END".
      tag |= letter == '<';
      if (!tag) text += letter;
      tag &= letter != '>';
    }
    // The test looks at the text without tags, because a colour tag in front would hide the
    // bracket. A line without " |" is kept whole, since substr takes npos as "to the end".
    if (text.starts_with('[') || text.starts_with("AppVersionResolver"))
      steps.push_back(text.substr(0, text.find(" |")));
  }
  return steps;
}

// The order is part of the check: each service ends before the next one starts, and the Tools step
// lies inside that of GameConfig. The list stops before the version lines, because from there on a
// new player and an old one go different ways.
const std::vector<std::string> FirstVisit = {
    "[#AppLoader] AppLoader START",  "[#AppLoader] AppRoot Init START", "[#AC] Tessaro Wait START",
    "[#AC] Tessaro Wait END",        "[#AC] Assets Init START",         "[#AC] Assets Init END",
    "[#AC] UserStorage Init START",  "[#AC] UserStorage Init END",      "[#AC] Purchases Init START",
    "[#AC] Purchases Init END",      "[#AC] ItemsDatabase Init START",  "[#AC] ItemsDatabase Init END",
    "[#AC] UserData Init START",     "[#AC] UserData Init END",         "[#AC] GameConfig Init START",
    "[GameConfig] Tools Init START", "[GameConfig] Tools Init END",     "[#AC] GameConfig Init END",
    "[#AppLoader] AppRoot Init END"};

TEST(StartUp, BringsANewPlayerToTheMenuStepByStep) {
  LogCatcher log;
  Play("MainMenu");
  std::vector<std::string> expected = FirstVisit;
  // A player without a stored version counts as coming from 0, and no migration line stands
  // between that and the end.
  expected.insert(expected.end(), {"AppVersionResolver: from 0 to 5.3.0", "[#AppLoader] AppLoader END"});
  EXPECT_EQ(Steps(log), expected);
  for (const LogMessage& message : log.Messages) EXPECT_LT(message.Level, LogLevel::Error) << message.Text;
  EXPECT_EQ(Preferences::GetText("AppVer"), "5.3.0");
  EXPECT_FALSE(Preferences::GetText("user_data").empty());
}

// An update can ask the program to begin anew: the services that run already serve on.
TEST(StartUp, BeginsAnewWithItsRootAlive) {
  Become("version-3.8");
  LogCatcher log;
  Play("MainMenu");
  std::vector<std::string> steps = Steps(log);
  // Must stop the test when it fails: the three-iterator form of std::equal and the erase below
  // both need at least as many steps as FirstVisit has.
  ASSERT_GT(steps.size(), FirstVisit.size());
  EXPECT_TRUE(std::equal(FirstVisit.begin(), FirstVisit.end(), steps.begin()));
  steps.erase(steps.begin(), steps.begin() + ptrdiff_t(FirstVisit.size()));
  std::string resolver = "AppVersionResolver: ", at = resolver + "resolve AppVersionResolver ";
  // The migrations run once, in this order, and then the program begins again. The second round
  // has no "[#AC]" lines, as the services aren't initialised a second time, and its resolver goes
  // from 5.3.0 to 5.3.0, which shows that the new version was stored before the restart.
  EXPECT_EQ(steps, (std::vector<std::string>{resolver + "from 3.8.3 to 5.3.0", at + "(MigrationTo_AppStorage):5.3.0",
                                             at + "(MigrationTo_3_8_3):3.8.3", at + "(MigrationTo_4_0_0):4.0.0",
                                             at + "(MigrationTo_4_6_0):4.6.0", at + "(MigrationToNew):5.3.0",
                                             resolver + "restart app", "[#AppLoader] AppLoader START",
                                             "[#AppLoader] AppRoot Init START", "[#AppLoader] AppRoot Init END",
                                             resolver + "from 5.3.0 to 5.3.0", "[#AppLoader] AppLoader END"}));
  // Beginning anew loads the first scenes again, so a second context could appear; the list may
  // hold nothing but the instance.
  EXPECT_EQ(Scenes::FindAll<AppContext>(true), std::vector<AppContext*>{AppContext::Instance.Get()});
  EXPECT_TRUE(AppContext::Instance->IsInitialized());
  for (const LogMessage& message : log.Messages) EXPECT_LT(message.Level, LogLevel::Error) << message.Text;
}

// The repairs look items up: without the catalogue they wait, and so does the version that says that they are done.
TEST(StartUp, GoesOnWithoutTheCatalogueAndRepairsNothing) {
  namespace fs = std::filesystem;
  // The content is copied to the test's own folder, so that deleting the catalogue leaves the
  // shared content whole for other tests. The root has to be switched before Play loads anything
  // from it.
  const fs::path content = Preferences::Folder() / "content";
  fs::copy(Assets::Root(), content, fs::copy_options::recursive);
  fs::remove(content / "data/ItemsDatabase.json");
  Assets::SetRoot(content);
  Become("version-4.5");
  // Read before start-up, as a resolver that ran would overwrite it and the comparison at the end
  // would prove nothing.
  const std::string version = Preferences::GetText("AppVer");
  LogCatcher log;
  Play("MainMenu");
  EXPECT_TRUE(log.Has("ItemsDatabase Load Error"));
  EXPECT_FALSE(log.Has("AppVersionResolver"));
  EXPECT_EQ(Preferences::GetText("AppVer"), version);
}

TEST(StartUp, OpensWhatItIsAskedFor) {
  Vask::AppBootSystem::AppBootstrap::SetEntryScene("Yard");
  Play("Yard");
  EXPECT_EQ(MissionContext::Level->SceneName, "Yard");
  EXPECT_EQ(MissionContext::Location->Key, "Yard");
  // Clears the choice of the first round, so the mission seen after the second Play can't be a
  // leftover.
  MissionContext::Select(nullptr, nullptr, nullptr);
  AppContext::Instance->GameConfigModule->Config->LevelCountForUnlockMenu =
      2;  // a new player begins with the first level
  Play("Yard");
  EXPECT_TRUE(MissionContext::Mission->IsMain);
}

TEST(StartUp, SavesWhenTheProgramGoesToTheBackground) {
  int closed = 0;
  Vask::AppBootSystem::AppRoot::AppCloseEvent.Add(nullptr, [&] { ++closed; });
  Scenes::Load(0);
  // Ten frames leave start-up unfinished, so going to the background now must not raise the close
  // event.
  Frame::Run(10);
  Frame::PauseApp(true);  // too early
  EXPECT_EQ(closed, 0);
  Play("MainMenu");
  AppContext::Instance->UserStorage->Edit([](AppData& data) { data.Persistent->SetBool("edited", true); });
  Preferences::SetInt("option", 1);
  Frame::PauseApp(true);
  // Coming back must not count as another close: the counter stays at 1.
  Frame::PauseApp(false);
  EXPECT_EQ(closed, 1);
  // Opening the folder again drops what is held in memory, so the two checks below see what the
  // pause has really written.
  Preferences::Open(Preferences::Folder());
  EXPECT_EQ(Preferences::GetInt("option"), 1);
  EXPECT_NE(Preferences::GetText("user_data").find("\"edited\""), std::string::npos);
}

// One player for each form that saves have had. Whatever the form, the same things are there.
class OldSaves : public testing::TestWithParam<const char*> {};
// The five saves describe the same player, which is why one set of expected numbers serves them
// all.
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
  Ref<ItemDataSO> grenade;
  // Stops the test on failure, because the availability checks below use the item that this call
  // fills in.
  ASSERT_TRUE(ItemsRepository::GetFromKey("Weapon_Grenade_FR1", grenade));
  EXPECT_TRUE(ItemsRepository::Availability->IsPurchased(grenade.Get()));
  EXPECT_EQ(ItemsRepository::Availability->GetUpgradeLevel(grenade.Get()), 1);

  const AppData& data = AppContext::Instance->UserStorage->Data();
  EXPECT_EQ(ToJson(*data.Achievements),
            R"({"Stats":[{"Key":"Headshots","Value":31}],"Achievements":[{"Key":"Headshots25","Taken":true}]})");
  EXPECT_EQ(LocationsService::GetGlobalLevelIndex(), 6);
  EXPECT_TRUE(LocationsService::IsLocationComplete(LocationsService::GetLocationsData()->Items[0].Location.Get()));
  EXPECT_EQ(data.LocationsProgress->Locations[0].Missions[0].LevelCounter, 5);
  // The stored text must equal the data as serialised now: the converted form was written back and
  // isn't just held in memory.
  EXPECT_EQ(Preferences::GetText("user_data"), ToJson(data));
  // The separate currency entry must be gone once its amount is in the wallet.
  EXPECT_FALSE(Preferences::Has("currency_Money"));
}

}  // namespace
