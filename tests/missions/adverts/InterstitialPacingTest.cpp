#include "core/events/GameEvents.h"
#include "core/startup/AppContext.h"
#include "core/startup/AppLoader.h"
#include "core/startup/GameConfig.h"
#include "core/time/TimeManager.h"
#include "engine/data/Records.h"
#include "engine/device/Device.h"
#include "missions/adverts/AdsController.h"
#include "missions/adverts/InterstitialAdsController.h"
#include "missions/adverts/InterstitialAdsSceneLoaderJob.h"
#include "missions/adverts/RewardedVideoController.h"
#include "missions/campaign/LocationsService.h"
#include "missions/level/SingleLevelManager.h"
#include "missions/loading/SceneLoaderController.h"
#include "standins/FirebaseRemoteConfig.h"
#include "tests/StartUp.h"
#include "tests/sdk/Sdk.h"

namespace {

InterstitialAdsConfig* MakeConfig(std::string_view json) {
  // Make builds the object from its type record, so the cast is valid because the record asked for
  // is the one of the same type.
  auto* config = static_cast<InterstitialAdsConfig*>(Types::Of<InterstitialAdsConfig>().Make());
  FromJson(json, *config);
  return config;
}

TEST(InterstitialAdsConfig, AFactorTakesItsBracketsTime) {
  const InterstitialAdsConfig& config = *MakeConfig(R"({ "AdFactorTimeList": [
      { "Factor": 100, "Time": 1 }, { "Factor": 80, "Time": 2 }, { "Factor": 50, "Time": 3 } ] })");
  // A bracket reaches from its own factor down to just above the next: 90 still has the time of
  // 100, while 80 itself has its own. Above the first and below the last the nearest bracket
  // holds, so 120 gives 1 and 10 gives 3.
  for (auto [factor, time] : {std::pair{120, 1}, {100, 1}, {90, 1}, {80, 2}, {60, 2}, {50, 3}, {10, 3}})
    EXPECT_EQ(config.GetTimerValueOfAdFactor(float(factor)), time) << factor;
}

// The game as it starts, at level 7, with waits of 100 seconds above a factor of 95 and of 10 from there down.
struct InterstitialPacing : testing::Test {
  void SetUp() override {
    Vask::AppBootSystem::AppBootstrap::SetEntryScene("MainMenu");
    Play("MainMenu");
    Pacing = AppContext::Instance->GameConfigModule->Ads->InterstitialAds;
    Pacing->Configs[0] = MakeConfig(R"({ "MinimalFactor": 91,
        "AdFactorTimeList": [ { "Factor": 100, "Time": 100 }, { "Factor": 95, "Time": 10 } ] })");
    // Selected again after the replacement, so that the waits written above are the ones in force.
    Pacing->SelectConfig(0);
    RunReal(1);
    EXPECT_EQ(Standins::Count("Max.LoadInterstitial"), 0) << "a beginner's game doesn't even load one";
    LocationsService::SetGlobalLevelIndex(7);
    SingleLevelManager::ApplyCompleteLevelEvent.Raise(6);
    RunReal(0.2f);
  }
  static void Pass(int seconds) { Clock::SetUtc(double(TimeManager::TimeUtc() + seconds)); }

  // By way of the loader scene; gives the real seconds that it took.
  static double ChangeScene(bool requesting = true) {
    Scenes::Open(R"({ "objects": [ { "name": "Exit", "components": [ { "type": "SceneLoaderController" },
        { "type": "InterstitialAdsRequester", "Placement": "Exit" } ] } ] })");
    // The request has to come before Load, since it is this coming change that it asks an advert
    // for.
    if (requesting) Scenes::FindFirst<InterstitialAdsRequester>()->Call();
    Scenes::FindFirst<SceneLoaderController>()->Load("MainMenu");
    return RunUntil([] { return Scenes::Active()->Name == "MainMenu"; });
  }
  static int Shown() { return Standins::Count("Max.ShowInterstitial"); }

  Ref<InterstitialAdsController> Pacing;
};

TEST_F(InterstitialPacing, WinsShortenTheWaitAndVideosLengthenIt) {
  auto expectWait = [this](int seconds) {
    Pass(seconds);
    EXPECT_FALSE(Pacing->CanShow()) << Pacing->GetInfo();
    // The wait must be exceeded, not just reached: after 100 seconds the answer is still no, after
    // 101 it is yes.
    Pass(1);
    EXPECT_TRUE(Pacing->CanShow()) << Pacing->GetInfo();
  };
  auto show = [this] {
    Pass(0);
    Pacing->ShowAd("Test", nullptr);
    RunReal(0.2f);
  };
  EXPECT_FALSE(Pacing->CanShow());  // the start counts as an advert
  GameEvents::RaiseWinLevel();
  EXPECT_EQ(Preferences::GetFloat("ADFactor"), 97.5f);
  show();
  expectWait(100);
  // Each win takes off 2.5, which would lead from 97.5 to 90, but MinimalFactor stops it at 91.
  // That lies in the bracket of 95, hence the wait of 10.
  for (int i = 0; i < 3; ++i) GameEvents::RaiseWinLevel();
  EXPECT_EQ(Pacing->AdFactor(), 91);
  show();
  expectWait(10);

  Pass(1000);
  RewardedVideoController::GlobalRewardedEvent.Raise();
  EXPECT_EQ(Pacing->AdFactor(), 111);
  // The last interstitial is more than 1000 seconds back, beyond even the wait of 100 that a
  // factor of 111 brings. The 60 seconds therefore count from the rewarded video.
  expectWait(60);
  LocationsService::SetGlobalLevelIndex(6);
  EXPECT_FALSE(Pacing->CanShow());
}

TEST_F(InterstitialPacing, ThePublisherChoosesTheProfile) {
  LogCatcher log;
  // The 1 between the two bad values makes the second fall back to 0 a real change. 4294967297 is
  // 2 to the 32nd plus 1, which would pass for 1 if it were cut to 32 bits.
  for (auto [value, profile] : {std::pair{"1", 1u}, {"2", 0u}, {"1", 1u}, {"4294967297", 0u}}) {
    dynamic_cast<FirebaseRemoteConfig&>(IFirebaseRemoteConfig::DefaultInstance())
        .Publish({{"InterConfigIndex", value}});
    RunReal(0.2f);
    EXPECT_EQ(&Pacing->Config(), Pacing->Configs[profile].Get()) << value;
  }
  EXPECT_TRUE(log.Has("InterConfigIndex Error: 2 Set 0"));
}

TEST_F(InterstitialPacing, ARequestServesOneChangeOfScene) {
  Script("Max.ShowInterstitial", R"({ "card": 3 })");
  const double plain = ChangeScene();  // too early
  Pass(101);
  // The wait is over by now, so an advert here would mean that the request refused in the first
  // change had been carried over.
  ChangeScene(false);
  EXPECT_EQ(Shown(), 0);
  EXPECT_NEAR(ChangeScene(), plain + 3, 0.2);
  EXPECT_EQ(Standins::LastArguments("Max.ShowInterstitial")["placement"].Text(), "Exit");
  ChangeScene();
  EXPECT_EQ(Shown(), 1);
}

TEST_F(InterstitialPacing, NoSceneWaitsForAnAdvertThatDoesNotCome) {
  Pass(101);
  const double plain = ChangeScene(false);
  // The troubles add up, as none is undone before the next. An advert that neither shows nor fails
  // may hold the scene for about two seconds, the others hardly at all.
  const std::pair<std::function<void()>, double> troubles[] = {
      {[] { Script("Max.ShowInterstitial", R"({ "fails": "black" })"); }, 0.1},
      {[] { Script("Max.ShowInterstitial", R"({ "never": true })"); }, 2.1},
      {[] { Device::SetReach(NetworkReach::None); }, 0.1},
      {[] { AppContext::Instance->GameConfigModule->Ads = nullptr; }, 0.1}};
  for (const auto& [cause, most] : troubles) {
    cause();
    RunReal(0.2f);
    EXPECT_LE(ChangeScene(), plain + most);
    EXPECT_TRUE(Pacing->CanShow());  // the next change tries again
  }
  // The first two troubles reach the SDK; without a network or without the adverts module it isn't
  // even asked.
  EXPECT_EQ(Shown(), 2);
}

}  // namespace
