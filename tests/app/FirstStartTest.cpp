/*
 * Runs the real program for a player whose region asks for consent, and checks when advertising
 * services are first called, which adverts appear and what a win pays. Each run takes its service
 * answers from a file and its input from a script, and leaves an event log and preferences to be
 * read afterwards. Scripts for a new player must first answer the privacy and consent windows, or
 * the windows stay in the way.
 */
#include "core/save/AppData.h"
#include "engine/data/Files.h"
#include "engine/data/Records.h"
#include "engine/data/Value.h"
#include "tests/app/Program.h"

namespace {

constexpr const char* WhereConsentIsAsked =
    R"({ "Profile": "player", "Answers": { "Ump.Update": { "region": "asks" } } })";

TEST_F(ProgramTest, AsksForPrivacyOnceAndBeforeAnyAdvertisingService) {
  std::ofstream(Folder / "services.json") << WhereConsentIsAsked;
  const std::string options = engine::format(
      "--offscreen 540x960 --no-drawing --step 0.1 --scene MainMenu --services {}/services.json", Folder.string());
  ASSERT_EQ(Run(options + " --script tests/scripts/first-start.txt"), 0) << Output;

  // The script leaves the consent form open for 50 frames.
  std::ifstream events(Folder / "player/events.log");
  // Stays empty until the form is logged, so an advertising call before it fails the check as
  // well.
  std::optional<int> formShown;
  int others = 0;
  for (std::string line; std::getline(events, line);) {
    const engine::Value entry = engine::ReadJson(line);
    const std::string& call = entry["call"].Text();
    if (call == "Ump.ShowForm") formShown = entry["frame"].Int();
    if (!call.starts_with("Max") && !call.starts_with("Amazon") && !call.starts_with("Facebook")) continue;
    ++others;
    // With the form shown at frame 120, the earliest frame that passes is 171, when the script has
    // already answered.
    EXPECT_TRUE(formShown && entry["frame"].Int() > *formShown + 50) << line;
  }
  // Without this the test would also pass if no such service were ever called.
  EXPECT_GT(others, 0);

  // The same player starts again with a script that taps nothing. He reaches the menu only if he
  // is not asked a second time.
  std::ofstream(Folder / "again.txt") << "until scene MainMenu in 5\n";
  EXPECT_EQ(Run(options + " --script " + (Folder / "again.txt").string()), 0) << Output;
}

class Adverts : public ProgramTest {
 protected:
  AppData Play(const fs::path& script, std::string_view more = "") {
    std::ofstream(Folder / "services.json") << WhereConsentIsAsked;
    EXPECT_EQ(Run(engine::format("--offscreen 540x960 --no-drawing --step 0.05 --seed 1 --services {} --script {} {}",
                                 (Folder / "services.json").string(), script.string(), more)),
              0)
        << Output;
    // A run may end with 0 and still have printed errors, so the output is searched too.
    EXPECT_FALSE(Count("error: ")) << Output;
    AppData data;
    engine::FromJson(engine::ReadJson(engine::ReadFile(Folder / "player/preferences.json"))["user_data"].Text(), data);
    return data;
  }
  // A script that goes on where he has answered what a first start asks.
  fs::path AfterTheQuestions(std::string_view script) {
    // Writes the answers and then the given script into one file. A second call overwrites it, so
    // a path from an earlier call then leads to the new script.
    std::ofstream(Folder / "player.txt") << R"(
    until /Privacy/Safe/Wide/Accept tappable
    tap /Privacy/Safe/Wide/Accept
    until /Consent/Window/Reject tappable
    tap /Consent/Window/Reject
)" << script;
    return Folder / "player.txt";
  }
};

TEST_F(Adverts, ANewPlayerDoublesHisPayTwiceAndMeetsAnInterstitialAtLevelSeven) {
  AppData data = Play("tests/scripts/adverts.txt");
  // The first two pays count double, 600 and 700, and the sum is 3700.
  EXPECT_EQ(data.Wallet.value().Get("money"), 500 + 2 * 300 + 2 * 350 + 400 + 450 + 700 + 350);
  EXPECT_EQ(data.LocationsProgress.value().GlobalLevelIndex, 7);

  std::string shown;
  std::ifstream events(Folder / "player/events.log");
  for (std::string line; std::getline(events, line);)
    if (const engine::Value entry = engine::ReadJson(line); entry["call"].Text().starts_with("Max.Show"))
      shown += engine::format("{} {}; ", entry["call"].Text(), entry["with"]["placement"].Text());
  // Two pays were doubled but one rewarded video was shown, so the other doubling came without
  // one.
  EXPECT_EQ(shown, "Max.ShowRewardedAd WinDouble; Max.ShowInterstitial AfterLevel; ");
}

// One is due here, as the level's number and the time go.
TEST_F(Adverts, NoneFollowsAGift) {
  // The long wait lets enough time pass for an interstitial. The win is then left by the free
  // button, and the log must show none.
  const fs::path script = AfterTheQuestions(R"(
    until scene "8 Crossing"
    wait 700
    /Level:SingleLevelManager.LevelEnd true
    until /Level/Results/Win/Safe/Controls/Free tappable
    tap /Level/Results/Win/Safe/Controls/Free
    until scene MainMenu in 5)");
  Play(script, "--scene \"8 Crossing\"");
  EXPECT_EQ(engine::ReadFile(Folder / "player/events.log").find("Max.ShowInterstitial"), std::string::npos);
}

TEST_F(Adverts, AWinIsPaidAndCountedAlsoWhenHeLeavesUnderItsVideo) {
  // Starts the claim, leaves for the menu while the video still covers the screen, and lets the
  // video end there. The doubled pay and the progress must be stored all the same: 500 + 600 and
  // level 2.
  const fs::path script = AfterTheQuestions(R"(
    until /Level/Stops/Range/Wave1 visible
    /Level:SingleLevelManager.LevelEnd true
    until /Level/Results/Win/Safe/Controls/Claim tappable
    /Level/Results/Win:WinScreen.StartClaimRewarded
    until /Advert visible in 1
    /Level:SingleLevelManager.ExitToMenu
    until /Advert hidden in 5
    until scene MainMenu in 2
    wait 0.2)");
  AppData data = Play(script);
  EXPECT_EQ(data.Wallet.value().Get("money"), 500 + 2 * 300);
  EXPECT_EQ(data.LocationsProgress.value().GlobalLevelIndex, 2);
}

}  // namespace
