/*
 * Plays the campaign in the real program and checks the money and progress that it has stored.
 * Play runs the program to its end and then reads the saved data, so a test sees what survives a
 * close, not what was in memory. Runs within a test share one player folder unless it is removed
 * between them.
 */
#include <set>

#include "core/save/AppData.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/data/Records.h"
#include "tests/app/Program.h"

namespace {

class CampaignFlow : public ProgramTest {
 protected:
  // Uses EXPECT because ASSERT cannot return from a function that yields a value. After a failed
  // run it therefore still reads whatever is stored.
  AppData Play(const std::string& options) {
    EXPECT_EQ(Run("--offscreen 540x1200 --no-drawing --step 0.05 --seed 1 " + options), 0) << Output;
    EXPECT_FALSE(Count("error: ")) << Output;
    engine::Preferences::Open(Folder / "player");
    AppData data;
    engine::FromJson(engine::Preferences::GetText("user_data"), data);
    return data;
  }
};

TEST_F(CampaignFlow, ANewPlayerGoesThroughBothLevelsAndIsPaidOnceForEach) {
  AppData data = Play("--script tests/scripts/campaign.txt");
  // The 500 that a new player starts with and the plain pay of each level, 1150 in all.
  EXPECT_EQ(data.Wallet.value().Get("money"), 500 + 300 + 350);
  EXPECT_EQ(data.LocationsProgress.value().GlobalLevelIndex, 3);
  EXPECT_EQ(Count("fight: won"), 2) << Output;
}

TEST_F(CampaignFlow, WhoBuysByTapsWhatIsExpectedBecomesThePlayerThatLevelsAreBalancedFor) {
  // Gathers money, purchases, upgrades and equipment into a set, so that the order in which they
  // were bought does not matter.
  auto means = [](const AppData& data) {  // without grenades and kits, which the fights use up
    std::set<std::string> all{engine::ToJson(data.Equipment.value().Characters.at(0))};
    for (const char* id : {"money", "gold"}) all.insert(engine::format("{} {}", data.Wallet.value().Get(id), id));
    for (const std::string& key : data.Purchases.value().Items) all.insert(key);
    for (const ItemState& item : data.ItemsState.value().Items)
      if (item.UpgradeLevel) all.insert(engine::format("{} +{}", item.Key, item.UpgradeLevel));
    return all;
  };
  const AppData played = Play("--script tests/scripts/campaign/yard.txt");
  // Moves the open preferences to another folder before theirs is deleted; the next Play opens
  // them there again.
  engine::Preferences::Open(Folder);
  fs::remove_all(Folder / "player");
  EXPECT_EQ(means(played), means(Play("--scene '6 Sidings' --frames 60")));
}

// New players, who close the program ever later. The last finds himself where the one before has left him.
TEST_F(CampaignFlow, ClosingAtAnyMomentStoresPayAndProgressTogetherOrNeither) {
  // Completes the level by calling its last gate once the first lesson shows, which spares the
  // script the fight.
  const std::string won = "until /Lessons/Basics/Hold visible\n/Level/Stops/Gate:Module.CallComplete\n",
                    offer = "/Level/Results/Win/Safe/Controls/Free", offered = won + "until " + offer + " tappable\n";
  struct Case {
    std::string Script;
    int Money, Level;
  };
  for (const Case& each : {Case{"until /Lessons/Basics/Hold visible\npress 75% 30%", 500, 1},
                           {won + "wait 0.3", 500, 1},                    // in the slow motion
                           {offered + "press " + offer, 500 + 300, 2},    // the plain pay
                           {offered + "tap " + offer, 500 + 2 * 300, 2},  // in the claim's own frame
                           {"until /Menu/Safe/Pages/Missions/Info/Card/Play visible", 500 + 2 * 300, 2}}) {
    std::ofstream(Folder / "script") << each.Script;
    // The first four scripts begin this way and get a new player. The fifth keeps the folder, so
    // it must find the 1100 and level 2 that the claim has left, without being paid again.
    if (each.Script.starts_with("until /Lessons")) {
      engine::Preferences::Open(Folder);
      fs::remove_all(Folder / "player");
    }
    AppData data = Play("--script " + (Folder / "script").string());
    EXPECT_EQ(data.Wallet.value().Get("money"), each.Money) << each.Script;
    EXPECT_EQ(data.LocationsProgress.value().GlobalLevelIndex, each.Level) << each.Script;
  }
}

TEST_F(CampaignFlow, ALevelThatIsOpenedDirectlyGetsItsExpectedPlayerOnce) {
  // The second run finds the player of the first. Had he been outfitted again, his money would no
  // longer be 100.
  for (int run = 0; run < 2; ++run) {
    AppData data = Play("--scene '2 Fuel Dump' --frames 60");
    EXPECT_EQ(data.LocationsProgress.value().GlobalLevelIndex, 2);
    EXPECT_EQ(data.Wallet.value().Get("money"), 100);  // he has bought the Swift
  }
  // Sends the default data folder into the test's own, where a run with an empty player name must
  // leave nothing.
  setenv("XDG_DATA_HOME", Folder.c_str(), true);
  Play("--scene '2 Fuel Dump' --frames 60 --player ''");
  EXPECT_FALSE(fs::exists(Folder / "sector-27"));
}

TEST_F(CampaignFlow, TheCheckFindsALevelWithoutItsScene) {
  // The line break in this text puts SceneName on its second line, which is where the ":2:" in the
  // expected message comes from.
  EXPECT_EQ(RunWith("data/campaign/levels/tutorial.json", "{ \"type\": \"LevelInfoSO\",\n\"SceneName\": \"Gone\" }",
                    "--check"),
            1);
  EXPECT_EQ(Count("content/data/campaign/levels/tutorial.json:2: there is no scene \"Gone\""), 1) << Output;
}

}  // namespace
