/*
 * Takes the match menu from the Find button to the loading of the arena and checks the order of
 * its states, their pace in real seconds and the ways out of a search. SetUp opens the menu with a
 * network watcher and a scene loader beside it. The tests tap buttons, let Await run frames until
 * something holds, and read the screen and its cards. A finished search leaves its roster in
 * PVPConfigStorage.
 */
#include <algorithm>

#include "core/network/NetworkWatchdog.h"
#include "engine/device/Device.h"
#include "engine/render/resources/Texture.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/widgets/Button.h"
#include "missions/loading/SceneLoaderController.h"
#include "teammatch/ui/PvpPlayerSearchView.h"
#include "teammatch/ui/PvpScreen.h"
#include "tests/engine/ui/UiTest.h"

// The search of the match menu, with its own content, and a network that a test can cut.
struct MatchSearch : UiTest {
  using States = PvpScreen::States;

  void SetUp() override {
    UiTest::SetUp();
    // Set before anything opens, so that the watcher doesn't begin with the reach that an earlier
    // test left.
    Device::SetReach(NetworkReach::LocalNetwork);
    Open(R"({ "name": "Network", "components": [ { "type": "NetworkWatchdog", "WatchDelay": 0 } ] },
            { "name": "Search", "template": "match/menu/quick", "active": true, "set": { ":PvpScreen": { "SceneLoader": "/Loader" } } } ] },
            { "name": "Loader", "components": [ { "type": "SceneLoaderController" } ], "objects": [)");
    Screen = At("Search")->Get<PvpScreen>();
    Frame::Run();
  }

  // Runs frames, whatever the game's time does, and says how many real seconds that took.
  template <class Condition>
  static double Await(Condition condition) {
    // Gives up after 40 real seconds, so a condition that never comes true fails the test instead
    // of hanging it.
    const double begin = Clock::Real();
    while (!condition() && Clock::Real() < begin + 40) Frame::Run();
    EXPECT_TRUE(condition());
    return Clock::Real() - begin;
  }
  double Await(States state) const {
    return Await([&] { return Screen->State() == state; });
  }
  bool Shows(std::string_view name) const { return At(name)->Active(); }
  std::vector<Ref<PvpPlayerSearchView>> Others() const {
    // Teammates come before enemies, the same order in which the stored roster is put together
    // below.
    std::vector<Ref<PvpPlayerSearchView>> all = Screen->TeammatePlayerViews;
    all.insert(all.end(), Screen->EnemyPlayerViews.begin(), Screen->EnemyPlayerViews.end());
    return all;
  }
  int Found() const {
    return int(std::ranges::count_if(Others(), [](auto& view) { return view->Self()->Active(); }));
  }

  Ref<PvpScreen> Screen;
};

TEST_F(MatchSearch, FindsOneAfterTheOtherWhileTheGamesTimeStandsStill) {
  const PvpPlayerProfilesPreset& preset = Screen->Config->PlayerProfiles;
  ASSERT_EQ(Screen->State(), States::None);
  // Anything in the search that waited for game time would now stand still until Await gives up.
  Clock::SetScale(0);
  Tap("Find");
  EXPECT_EQ(Screen->State(), States::Find);
  EXPECT_EQ(Screen->MatchStatusText->Value, "SEARCHING FOR SERVER");
  EXPECT_FALSE(Shows("Players"));

  const double server = Await([&] { return Screen->MatchStatusText->Value == "SEARCHING FOR PLAYERS"; });
  EXPECT_TRUE(server > 0.9 && server < 2.1) << server;
  EXPECT_EQ(Screen->LocalPlayerView->Avatar->Texture, preset.Avatars.front());
  for (int found = 1; found <= 7; ++found) {
    const double next = Await([&] { return Found() == found; });
    EXPECT_TRUE(found == 1 || (next > 0.38 && next < 0.75)) << next;  // four to six faces pass before it
  }
  // The seventh card is already visible, yet one more interval of the same length passes before
  // the search is done.
  const double last = Await(States::PlayerFound);
  EXPECT_TRUE(last > 0.38 && last < 0.75) << last;
  EXPECT_FALSE(Shows("Cancel"));

  std::vector<std::string> names;
  for (const Ref<PvpPlayerSearchView>& view : Others()) names.push_back(view->Nickname->Value);
  // Each name is copied, because its digits are cut off here while `names` is compared whole with
  // the roster later.
  for (std::string name : names) {
    // The last two characters are a number from 10 to 99. What is left must be one of the prefixes
    // followed by exactly one of the suffixes.
    EXPECT_TRUE(std::isdigit(name.back()) && std::isdigit(name[name.size() - 2]) && name[name.size() - 2] != '0');
    name.resize(name.size() - 2);
    EXPECT_TRUE(std::ranges::any_of(preset.NicknamePrefixes, [&](const std::string& prefix) {
      return name.starts_with(prefix) && std::ranges::count(preset.NicknameSuffixes, name.substr(prefix.size()));
    })) << name;
  }
  EXPECT_NEAR(Await(States::Connecting), 0.8, 0.05);
  // Nothing is stored yet when Connecting begins; the roster is there once the loader runs.
  EXPECT_FALSE(PVPConfigStorage::Config()->HasMatchmakingRoster());
  EXPECT_NEAR(Await([&] { return Screen->SceneLoader->IsLoading(); }), 0.5, 0.05);

  EXPECT_EQ(SceneLoaderContext::NextSceneName, "PVP_Scene");
  std::vector<std::string> roster;
  for (const auto* side : {&PVPConfigStorage::Config()->Teammates, &PVPConfigStorage::Config()->Enemies})
    for (const PvpPlayerProfile& profile : *side) roster.push_back(profile.Nickname);
  EXPECT_EQ(roster, names);
  // Seven were found, so the other four are enemies. The player himself isn't in either list.
  EXPECT_EQ(PVPConfigStorage::Config()->Teammates.size(), 3u);
}

TEST_F(MatchSearch, EndsWithTheNetworkAndWhenItIsCalledOff) {
  Tap("Find");
  Await([&] { return Found() == 2; });
  Device::SetReach(NetworkReach::None);
  Frame::Run();
  EXPECT_EQ(Screen->State(), States::Offline);
  EXPECT_TRUE(Shows("Offline") && !Shows("Players") && !Shows("Find") && !Shows("Cover"));
  // The button is hidden, so the click is made directly; offline it must start nothing.
  Screen->FindGameClick();
  RunFor(6);
  EXPECT_EQ(Screen->State(), States::Offline);
  Device::SetReach(NetworkReach::Carrier);
  Frame::Run();
  // The network's return brings back the start of the menu, not the search that was cut off.
  EXPECT_EQ(Screen->State(), States::None);

  Tap("Find");
  Await([&] { return Shows("Players"); });
  EXPECT_LE(Found(), 1);  // nobody is left of the first search
  Tap("Cancel");
  EXPECT_EQ(Screen->State(), States::None);
  Tap("Find");
  Screen->Self()->SetActive(false);
  Screen->Self()->SetActive(true);
  EXPECT_EQ(Screen->State(), States::None);
  // A whole search takes less than ten seconds, so one that had gone on unseen would have shown
  // itself by now.
  RunFor(25);
  EXPECT_EQ(Screen->State(), States::None);
  EXPECT_FALSE(PVPConfigStorage::Config()->HasMatchmakingRoster());
}

TEST_F(MatchSearch, GoesOnWithoutPicturesAndNames) {
  Screen->Config->PlayerProfiles = {};
  // The emptied profiles stay with the configuration when the scene closes, and a second SetUp
  // gives a screen that starts without them.
  Scenes::Close();
  SetUp();
  Tap("Find");
  Await(States::PlayerFound);
  EXPECT_EQ(Others().front()->Nickname->Value.size(), 2u);  // its number
  EXPECT_FALSE(Others().front()->Avatar->Texture);
}

// Whoever adds a name learns here whether a card has room for it.
TEST_F(MatchSearch, EveryNameFitsItsCard) {
  // The state is set by hand and the cards are switched on, so no search has to run before names
  // can be measured.
  Screen->SetState(States::PlayerFound);
  At("Players")->SetActive(true);
  for (const Ref<PvpPlayerSearchView>& view : {Screen->TeammatePlayerViews[0], Screen->EnemyPlayerViews[0]})
    for (const std::string& prefix : Screen->Config->PlayerProfiles.NicknamePrefixes)
      for (const std::string& suffix : Screen->Config->PlayerProfiles.NicknameSuffixes) {
        // The digits stand in for the number that a search puts after each name.
        view->Show({prefix + suffix + "88", nullptr});
        Frame::Run();
        EXPECT_TRUE(view->Nickname->Fits()) << view->Nickname->Value;
      }
}
