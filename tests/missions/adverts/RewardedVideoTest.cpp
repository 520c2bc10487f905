/*
 * Follows a rewarded video from the offer's button to the reward. The fixture opens a screen with
 * one offer, whose controller plays a scripted card of three seconds, and writes down the
 * controller's events as words in the order they come. Load reports a video as ready, Show or a
 * tap starts it, and the tests compare the words, the pause and the saved counters at chosen
 * moments of those three seconds.
 */
#include "core/time/GameTime.h"
#include "core/time/TimeManager.h"
#include "engine/data/Preferences.h"
#include "engine/device/Device.h"
#include "engine/ui/widgets/Button.h"
#include "missions/adverts/RewardedVideoController.h"
#include "missions/adverts/SummaryReward.h"
#include "missions/loading/SceneLoaderController.h"
#include "sdk/ads/TessaroAdvertising.h"
#include "tests/sdk/Finger.h"
#include "tests/sdk/Sdk.h"

namespace {

// An offer of two videos, over the card that a player sees.
struct RewardedVideoTest : testing::Test {
  void SetUp() override {
    // Scripted before the SDK starts; a test that needs another course scripts it anew before its
    // Show.
    Script("Max.ShowRewardedAd", R"({ "card": 3 })");
    StartSdk();
    Scenes::Open(R"({ "objects": [ { "name": "Screen", "components": [ { "type": "Canvas" } ], "objects": [
        { "name": "Offer", "components": [ { "type": "Image" },
            { "type": "Button", "Click": [ { "target": ".", "call": "Show" } ] },
            { "type": "RewardedVideoButton", "NormalState": "Play", "LoadingState": "Wait" },
            { "type": "RewardedVideoController", "Placement": "Offer", "RewardButton": ".",
              "EndVideoComplete": [ { "target": ".", "call": "OnReward" } ] },
            { "type": "SummaryReward", "RewardKey": "Duck", "AutoResetProgress": true } ],
          "objects": [ { "name": "Play" }, { "name": "Wait" } ] } ] } ] })");
    Video = Scenes::FindFirst<RewardedVideoController>();
    Video->StartVideoEvent.Add(nullptr, [this] { Heard += "start "; });
    Video->EndVideoComplete.Add(nullptr, [this] { Heard += "complete "; });
    Video->EndVideoFailed.Add(nullptr, [this] { Heard += "failed "; });
    RewardedVideoController::GlobalRewardedEvent.Add(nullptr, [this] { Heard += "global "; });
  }
  static void Load() {
    TessaroAdvertising::SetAdLoadingStatus(AdType::RewardedVideo, true);
    // Gives the controller and its button time to notice the new status.
    RunReal(0.2f);
  }

  Ref<RewardedVideoController> Video;
  std::string Heard;
};

TEST_F(RewardedVideoTest, ItsButtonWaitsUntilThereIsOne) {
  auto offered = [this] {
    // Exactly one of the two faces may be seen at a time, whatever the state.
    EXPECT_NE(Shows("/Screen/Offer/Play"), Shows("/Screen/Offer/Wait"));
    return Shows("/Screen/Offer/Play") && Video->Get<Button>()->Interactable;
  };
  RunReal(1);
  // With nothing loaded, Show has to pass without a word, not even a failure.
  Video->Show();
  EXPECT_FALSE(offered());
  EXPECT_EQ(Heard, "");
  Load();
  EXPECT_TRUE(offered());
  Device::SetReach(NetworkReach::None);
  Frame::Run(2);
  EXPECT_FALSE(offered());
}

TEST_F(RewardedVideoTest, ItsSceneIsLeftOnlyOnceItHasPaid) {
  Load();
  Script("Max.ShowRewardedAd", R"({ "after": 2, "card": 3 })");
  Video->Show();
  Object::Create("Loader")->Add<SceneLoaderController>()->LoadDirect("Boot");
  // The card comes after 2 seconds and stays for 3, so the video ends at 5. The scene must still
  // be there at 4 and be gone at 6, with the view counted in between.
  RunReal(4);
  EXPECT_TRUE(Video);
  RunReal(2);
  EXPECT_FALSE(Video);
  EXPECT_EQ(SummaryReward::GetViewsCount("Duck"), 1);
}

TEST_F(RewardedVideoTest, PausesTheGameAndRewardsAtItsEnd) {
  Load();
  Frame::AppPaused.Add(nullptr, [this](bool paused) { Heard += paused ? "away " : "back "; });
  Video->Show();
  // The second call falls into the running video and must not start another, so there is one start
  // among the words.
  Video->Show();
  RunReal(0.1f);
  const double gameTime = Clock::Game();
  // That makes 2.9 of the card's 3 seconds: the last look before it ends.
  RunReal(2.8f);
  EXPECT_EQ(Clock::Game(), gameTime);
  EXPECT_FALSE(Ui::CenterOf(Video->Self()).Tappable);
  EXPECT_EQ(Heard, "start away ");
  RunReal(0.3f);
  // The game comes back to the foreground before the reward is given, and the offer's own event
  // precedes the global one.
  EXPECT_EQ(Heard, "start away back complete global ");
  EXPECT_GT(Clock::Game(), gameTime);
  EXPECT_EQ(Preferences::GetInt("GlobalRewardCounter"), 1);
  EXPECT_NEAR(double(RewardedVideoController::LastShowTime()), double(TimeManager::TimeUtc()), 1);
}

TEST_F(RewardedVideoTest, TheGameStaysInTheBackgroundThoughTheWindowComesBack) {
  Load();
  Video->Show();
  RunReal(1);
  // The system sends the game away and back while the card is up. The listener is added after
  // that, so what it hears next is the advert putting the game into the background again.
  Frame::PauseApp(true);
  Frame::PauseApp(false);
  bool away = false;
  Frame::AppPaused.Add(nullptr, [&](bool paused) { away = paused; });
  RunReal(0.1f);
  EXPECT_TRUE(away);
  RunReal(3);
  EXPECT_FALSE(away);
  EXPECT_EQ(Heard, "start complete global ");
}

TEST_F(RewardedVideoTest, ClosedEarlyItGivesNothing) {
  Load();
  TapOn("/Screen/Offer");
  RunReal(2.5f);
  TapOn("/Advert/Safe/Reward/Close");
  RunReal(1);
  TapOn("/Screen/Offer");
  // The second showing is given up with the back key in place of the close button. Had it run on,
  // the five seconds below would have brought a complete.
  Input::PressKey("Escape", true);
  Frame::Run();
  EXPECT_FALSE(Input::KeyDown("Escape"));  // the game beneath doesn't get it
  RunReal(5);
  EXPECT_EQ(Heard, "start failed start failed ");
  EXPECT_EQ(RewardedVideoController::GlobalRewardCounter(), 0);
  EXPECT_FALSE(GameTime::IsPaused());
}

TEST_F(RewardedVideoTest, TheRewardOutlastsItsScene) {
  Load();
  Video->ShowFor([this] { Heard += "granted "; });
  RunReal(1);
  // Opened directly, the new scene doesn't wait for the video as the scene loader does. The
  // callback given to ShowFor must still be called, and the pause lifted, after the offer is gone.
  Scenes::Open("{}");
  RunReal(1);
  EXPECT_TRUE(GameTime::IsPaused());
  RunReal(5);
  EXPECT_EQ(Heard, "start granted global ");
  EXPECT_EQ(RewardedVideoController::GlobalRewardCounter(), 1);
  EXPECT_FALSE(GameTime::IsPaused());
}

TEST_F(RewardedVideoTest, SeveralMakeOneReward) {
  Load();
  // Show now grants the reward without asking the SDK, so three views take no time.
  RewardedVideoController::SkipVideo = true;
  std::string steps;
  auto& summary = *Video->Get<SummaryReward>();
  summary.ProgressChangedEvent.Add(nullptr, [&](int count, int of) { steps += format("{}/{} ", count, of); });
  summary.RewardAppliedEvent.Add(nullptr, [&] { steps += "applied "; });
  summary.ProgressResetEvent.Add(nullptr, [&] { steps += "reset "; });
  for (int i = 0; i < 3; ++i) Video->Show();
  // The second view fills the count, applies the reward and resets the progress by itself; the
  // third begins a new round, which leaves 1 in the preferences.
  EXPECT_EQ(steps, "1/2 2/2 applied reset 1/2 ");
  EXPECT_EQ(Preferences::GetInt("SummaryReward_Duck"), 1);
  EXPECT_EQ(Standins::Count("Max.ShowRewardedAd"), 0);
}

}  // namespace
