/*
 * Plays the daily supply run, the prize wheel and the bare spinning disc under a clock that the
 * tests move at will. Chains opens the real menu at a fixed time; its tests raise the video events
 * by hand, then read the tiles, the wallet and the chain record from the saved preferences. Many
 * of them set the clock back or far ahead, since a reward must be paid once whatever the clock
 * does. Disc needs no menu: it builds a wheel from weights and checks the draw and the resting
 * position.
 */
#include "core/attention/AppNotifications.h"
#include "engine/device/Device.h"
#include "missions/adverts/RewardedVideoController.h"
#include "progression/chains/PrizeWheel.h"
#include "progression/chains/RewardSequenceHandler.h"
#include "progression/chains/VipStoreSequenceView.h"
#include "tests/shop/Outfitting.h"

namespace {

// Morning is 20:26:40 UTC, so a chain that resets 24 hours after its start can be told from one
// that resets at midnight.
constexpr int64_t Morning = 1'780'000'000, Day = 86400;

// The real menu, with the supply run and the wheel open.
class Chains : public Outfitting {
 protected:
  void SetUp() override {
    // Level and clock are set before ComeBack loads the menu, so that the chains start from them:
    // the stored StartTime is exactly Morning.
    Outfitting::SetUp();
    LocationsService::SetGlobalLevelIndex(10);
    Clock::SetUtc(Morning);
    ComeBack();
  }
  static void ComeBack() {
    // With the cache emptied before the scene loads, the chains have to come from their saved
    // records, as after a restart.
    RewardSequence::ClearAllCache();
    Scenes::Load("MainMenu"), Frame::Run(2);
    for (const char* popups : {"/Tutorials", "/RateUs"}) Object::Destroy(At(popups));
    RunFor(1);
  }
  static void Jump(double seconds) { Clock::SetUtc(Clock::Utc() + seconds), Frame::Run(3); }
  static bool Badge(std::string_view path) { return AppNotifications::Instance->IsActive(path); }
  // The record is JSON kept as text inside the preferences' own JSON, hence the two parses. Finish
  // comes first so that the file holds the latest writes.
  static Value StoredChain(std::string_view key) {
    Preferences::Finish();
    return ReadJson(
        ReadJson(ReadFile(Preferences::Folder() / "preferences.json"))[format("RewardSequence_{}", key)].Text());
  }
  // One letter for each tile: x is taken, - is locked and o is next in turn. " ready" follows when
  // the watch button shows, so "xo---" means that the second reward is still in its pause.
  std::string Tiles() const {
    std::string states;
    for (auto& tile : Part<VipStoreSequenceView>(Run).Items)
      states += tile->TakenView->Active() ? 'x' : tile->LockedView->Active() ? '-' : 'o';
    return states + (Shows(Run + "/Panel/Watch") ? " ready" : "");
  }
  void Watch() const { Part<RewardedVideoController>(Run).EndVideoComplete.Raise(), Frame::Run(); }

  const std::string Run = "/Menu/Safe/Pages/Store/List/Content/SupplyRun",
                    Wheel = "/Menu/Safe/Pages/Missions/Extras/Wheel";
};

TEST_F(Chains, TheSupplyRunPaysEachRewardOnceADayWithPausesBetween) {
  std::string source;
  Till::Wallet().UpdateEvent.Add(nullptr, [&](TransactionData record) { source = record.Source; });
  EXPECT_TRUE(Badge("supply_run"));
  Touch(Tabs + "Store"), Touch(Tabs + "Missions");
  EXPECT_FALSE(Badge("supply_run"));
  Touch(Tabs + "Store");
  EXPECT_EQ(Tiles(), "o---- ready");
  // Sets the clock without Jump, whose three frames would move the time on: the record below
  // expects the take at exactly 100 seconds after the start.
  Clock::SetUtc(Morning + 100), Watch();
  EXPECT_EQ(WriteJson(StoredChain("supply_run")),
            R"({"StartTime":1780000000,"LastTakeTime":1780000100,"TakeCount":1})");
  EXPECT_EQ(OnDisk().Wallet->Get("money"), 550);
  EXPECT_EQ(source, "vipstore/supply_run");
  EXPECT_EQ(Words(Run + "/*Countdown"), "00:03:00");

  // The clock now stands before the last take. The reward must stay taken and the next one must
  // wait, even after a reload.
  Jump(-Day), ComeBack(), Touch(Tabs + "Store");
  EXPECT_EQ(Tiles(), "xo---");
  EXPECT_FALSE(Badge("supply_run"));
  // Makes up for the day and adds the pause of 180 seconds that the countdown showed.
  Jump(Day + 180);
  EXPECT_TRUE(Badge("supply_run"));
  for (const char* tiles : {"xo--- ready", "xxo-- ready", "xxxo- ready", "xxxxo ready"}) {
    EXPECT_EQ(Tiles(), tiles);
    Watch(), Rest(), CloseDialogs(), Jump(180);
  }
  EXPECT_EQ(Tiles(), "xxxxx");
  // About 100 + 180 + 4 * 180 = 1000 seconds have passed since the start, which leaves some 23:43
  // of the 24 hours.
  EXPECT_TRUE(Words(Run + "/*Reset").starts_with("RESETS IN: 23:4"));
  EXPECT_EQ(Till::Equipment().GetItemCount("Case_Yard"), 1);
  Touch(Tabs + "Missions"), Jump(Day);
  Touch(Tabs + "Store");
  EXPECT_EQ(Tiles(), "o---- ready");

  Device::SetReach(NetworkReach::None), Frame::Run(2);
  EXPECT_TRUE(Shows(Run + "/*Notice") && !Ui::CenterOf(At(Run + "/Panel/Watch")).Tappable);
}

TEST_F(Chains, TheSupplyRunPaysForAVideoThatBeginsAfterHeLeftThePage) {
  Touch(Tabs + "Store"), Touch(Tabs + "Missions");
  // The store page is closed by now, so the view is looked up with inactive objects included.
  Scenes::FindFirst<VipStoreSequenceView>(true)->RewardedVideo->EndVideoComplete.Raise();
  EXPECT_EQ(StoredChain("supply_run")["TakeCount"].Int(), 1);
  EXPECT_EQ(OnDisk().Wallet->Get("money"), 550);
}

TEST_F(Chains, ADamagedRecordStartsAnew) {
  for (const char* text : {"{}", "null", "{\"Start", "[]", "7"}) {
    Preferences::SetText("RewardSequence_wheel", text);
    RewardSequence::ReloadData("wheel"), Part<RewardSequenceHandler>("/Chains/Wheel").LoadData(), Frame::Run();
    // The default of -1 makes a record without TakeCount fail, where 0 would let it pass.
    EXPECT_EQ(StoredChain("wheel")["TakeCount"].Int(-1), 0) << text;
    EXPECT_NEAR(StoredChain("wheel")["StartTime"].Double(), Morning, 10) << text;
  }
  // Counts the warnings and removes them in one go; two of the five texts are replaced without
  // one.
  EXPECT_EQ(std::erase_if(Logged.Messages, [](const LogMessage& said) { return said.Level == LogLevel::Warning; }), 3u);
}

TEST_F(Chains, AClockThatWasFarAheadStopsTheSupplyRunForItsPauseAndNoLonger) {
  Touch(Tabs + "Store");
  // The take is stamped 400 days ahead, so once the clock is back a plain difference would hold
  // the next reward for over a year. The pause must shrink to its usual length instead.
  Jump(400 * Day), Watch(), CloseDialogs();
  Jump(-400 * Day);
  EXPECT_EQ(Tiles(), "xo---");
  ComeBack(), Touch(Tabs + "Store");
  EXPECT_TRUE(Words(Run + "/*Countdown").starts_with("00:0")) << Words(Run + "/*Countdown");
  Jump(180);
  EXPECT_EQ(Tiles(), "xo--- ready");
  Jump(Day);
  EXPECT_EQ(Tiles(), "o---- ready");
}

TEST_F(Chains, AVideoPaysWhatItWasWatchedForAlsoWhenTheDayEndsMeanwhile) {
  Touch(Tabs + "Store");
  Watch(), CloseDialogs(), Jump(180);
  const int before = OnDisk().Wallet->Get("money");
  // The video starts while the second reward is on offer, and the chain begins anew before it
  // ends. The second reward is due, which brings a dialog but no money, and the new day's first
  // tile stays open.
  Part<RewardedVideoController>(Run).StartVideoEvent.Raise();
  Jump(Day);
  Watch(), Rest();
  EXPECT_EQ(OnDisk().Wallet->Get("money"), before) << "the first reward's money";
  EXPECT_EQ(Dialogs(), 1u);
  CloseDialogs();
  EXPECT_EQ(Tiles(), "o---- ready");
}

TEST_F(Chains, AClockThatIsCorrectedDuringAVideoPaysItsRewardOnce) {
  Touch(Tabs + "Store"), Jump(400 * Day);
  Part<RewardedVideoController>(Run).StartVideoEvent.Raise();
  Jump(-400 * Day);
  Watch();
  EXPECT_EQ(Tiles(), "xo---");
}

TEST_F(Chains, TheWheelPaysAsItStartsAndOnceADay) {
  for (int day = 1; day <= 2; ++day) {
    EXPECT_EQ(Badge("wheel"), day == 1) << "once in a run";
    Touch(Wheel);
    PrizeWheel& wheel = Part<PrizeWheel>("/Popups/*View");
    // With the same reward on each prize, the amount paid doesn't depend on the draw.
    for (PrizeWheel::Prize& prize : wheel.Prizes) prize.Reward = wheel.Prizes[0].Reward;
    // The direct second call to Spin must neither pay nor count, and the money has to be on disk
    // while the wheel still turns.
    Tap("/Popups/*Spin"), wheel.Spin();
    EXPECT_EQ(OnDisk().Wallet->Get("money"), 500 + 50 * day);
    EXPECT_EQ(StoredChain("wheel")["TakeCount"].Int(), 1);

    Jump(-Day), ComeBack(), Touch(Wheel);  // in the middle of the spin
    EXPECT_FALSE(Badge("wheel") || Shows("/Popups/*Spin"));
    // One day undoes the step back, the other brings the next spin.
    CloseDialogs(), Jump(2 * Day);
  }
}

struct Disc : UiTest {
  SpinWheel& Build(std::initializer_list<float> weights, bool clockwise = true) {
    Open(R"({ "name": "Disc", "template": "chains/disc" })");
    Part<SpinWheelView>("Turning").Clockwise = clockwise;
    // A wheel without segments refuses to spin, so SetSegments has to come first.
    EXPECT_THROW(Part<SpinWheel>("Disc").Spin(1, nullptr), std::logic_error);
    std::vector<SpinWheel::SegmentData> segments;
    for (float weight : weights) segments.push_back({nullptr, "", weight});
    Part<SpinWheel>("Disc").SetSegments(segments);
    return Part<SpinWheel>("Disc");
  }
};

TEST_F(Disc, TheDrawFollowsTheWeights) {
  // The weights add up to 4, so index 1 wins a quarter of the draws and index 4 half; a weight of
  // 0 never wins. When all are 0 the draw falls back to index 0.
  SpinWheel& wheel = Build({0, 1, 1, 0, 2});
  int wins[5] = {};
  for (int i = 0; i < 100'000; ++i) ++wins[wheel.GetRandomIndex()];
  EXPECT_EQ(wins[0] + wins[3], 0);
  EXPECT_NEAR(wins[1], 25'000, 500);
  EXPECT_NEAR(wins[4], 50'000, 500);
  EXPECT_EQ(Build({0, 0, 0}).GetRandomIndex(), 0);
}

TEST_F(Disc, TheWinnerStopsAtTheTopAlsoWhenTheNextSpinCutsItShort) {
  for (bool clockwise : {true, false}) {
    SpinWheel& wheel = Build({1, 1, 1, 1, 1, 1, 1}, clockwise);
    int winner = -1, ends = 0;
    auto landed = [&] {
      ++ends;
      EXPECT_NEAR(At("Turning")->Children()[size_t(winner)]->Up().y, 1, 0.001) << winner;
    };
    // A new Spin first ends the running one, and landed is called before winner is assigned, so it
    // still checks the old winner. Five spins of 2 seconds, begun 0.5 apart, give four early ends;
    // the last has run 1.9 seconds after the wait below and lands within the next 0.2.
    for (int i = 0; i < 5; ++i) winner = wheel.Spin(2, landed), RunFor(0.5f);
    RunFor(1.4f);
    EXPECT_EQ(ends, 4);
    RunFor(0.2f);
    EXPECT_EQ(ends, 5);
  }
}

}  // namespace
