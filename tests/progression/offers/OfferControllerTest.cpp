/*
 * Takes offers from the call that triggers them to the dialog, the answer and the records that
 * stay in Preferences. Some tests use the Yard and Depot offers of the season's menu, others build
 * a small scene with a single offer through Open. A caller asks its controller, which waits for
 * its turn at the AttentionController before its dialog shows, so most steps need frames to run
 * before the result can be read. What was shown or timed is stored under keys made from OfferKey,
 * and it outlives a reopened scene.
 */
#include "core/attention/AttentionController.h"
#include "core/save/PlayerPrefsEx.h"
#include "core/time/TimeManager.h"
#include "menus/map/LocationsController.h"
#include "menus/map/OfferLevelMapPoint.h"
#include "missions/adverts/RewardedVideoController.h"
#include "missions/campaign/LocationsService.h"
#include "progression/offers/OfferCallers.h"
#include "progression/offers/OfferController.h"
#include "tests/progression/Season.h"

namespace {

class Offers : public Season {
 protected:
  // A scene with one offer, "A", of these components.
  static OfferController& Open(std::string_view components) {
    Scenes::Open(
        format(R"({{ "objects": [ {{ "name": "Attention", "components": [ {{ "type": "AttentionController" }} ] }},
        {{ "name": "Popups", "components": [ {{ "type": "Canvas" }}, {{ "type": "PopupContainer" }} ] }},
        {{ "name": "Offer", "components": [ {} ] }} ] }})",
               components));
    OfferController& offer = Part<OfferController>("/Offer");
    // The key is set before the first frames run, so that whatever is stored from then on goes
    // under SpecialOffer_A.
    offer.OfferKey = "A";
    // A test that names its own popup keeps it.
    if (offer.PopupReference.Key.empty()) offer.PopupReference.Key = "offers/random-charm";
    RunFor(1.5f);
    return offer;
  }
  static SpecialOfferDialog& Dialog() { return *Ref(At("/Popups")->GetInChildren<SpecialOfferDialog>()); }
  static OfferController_Timed& Yard() { return Part<OfferController_Timed>("/Offers/Yard"); }
  static void Pass(double seconds) { Clock::SetUtc(Clock::Utc() + seconds), Frame::Run(); }

  const std::string Button = "/Menu/Safe/Pages/Missions/Offers/Yard", Window = "/Popups/yard(Clone)/View/Window/";
};

TEST_F(Offers, AFinalesOfferComesOnceByItselfAndIsSoldOnce) {
  // Forgets that this caller has asked before, so that the finished mission can bring the offer up
  // at the next return.
  Part<OfferCaller_MissionComplete>("/Offers/Yard").ResetCall();
  ComeBack();
  EXPECT_EQ(Yard().TriggerName(), "mission_complete");
  EXPECT_TRUE(Yard().IsShowed() && Words(Window + "Time").starts_with("47:59:5"));
  CloseDialogs();
  ComeBack();
  EXPECT_EQ(Dialogs(), 0u);
  EXPECT_FALSE(Part<OfferController>("/Offers/Depot").IsAvailable());

  // Five gold don't cover the price of six, so the first try must end in a shortage and leave the
  // offer open to buy.
  SetPurse(450, 5);
  Touch(Button);
  Touch(Window + "Offer/Buy");
  EXPECT_EQ(Shortages, 1);
  CloseDialogs();
  SetPurse(450, 40);
  Touch(Button);
  ClaimAtOnce(
      Window + "Offer/Buy", [] { return StoredPreferences()["SpecialOffer_Yard_Taken"].Int64() == 1; },
      [] { return StoredMoney() == 1350; });
  // One charge in all: the failed try took nothing. The money rises by 900, from 450 to 1350.
  EXPECT_EQ(Charges, "6 gold for offer_yard at special_offer; ");
  EXPECT_NEAR(double(PlayerPrefsEx::GetLong("SpecialOffer_Yard_LastShowTime")), Clock::Utc(), 2);
  ComeBack();
  EXPECT_FALSE(Shows(Button));
}

TEST_F(Offers, OfTwoAtOnceEachHasItsButton) {
  // Yard is already running from the season, so this start makes two offers at once. Each button
  // has to open its own.
  Part<OfferController_Timed>("/Offers/Depot").Run();
  RunFor(0.5f);
  for (const char* offer : {"Yard", "Depot"}) {
    Touch(format("/Menu/Safe/Pages/Missions/Offers/{}", offer));
    EXPECT_TRUE(Part<OfferController>(format("/Offers/{}", offer)).IsShowed()) << offer;
    CloseDialogs();
  }
}

TEST_F(Offers, ItsTimeCountsFromItsFirstStartOnTheMapToo) {
  // The end is read before the return. Every time below is measured from it, so an offer that
  // started afresh on coming back would miss them all.
  const int64_t end = PlayerPrefsEx::GetLong("SpecialOffer_Yard_EndTime");
  ComeBack();
  Part<LocationsController>("/Locations").SelectLocation(0);
  RunFor(1);
  OfferLevelMapPoint& point = *At("/Menu")->GetInChildren<OfferLevelMapPoint>();
  EXPECT_FALSE(point.CanSelect);
  struct {
    int Left;
    // Hours run on past a day, so 90061 seconds are 25:01:01. The expired case stands in the
    // middle on purpose: the clock then goes back, and the button and the map point have to come
    // alive again.
    const char *Long, *Short;
  } const cases[] = {{90061, "25:01:01", "25:01"}, {0, "EXPIRED", "EXPIRED"}, {3725, "1:02:05", "1:02"}};
  for (const auto& each : cases) {
    Clock::SetUtc(double(end - each.Left));
    Frame::Run();
    EXPECT_EQ(Yard().GetTimeLeftString(), each.Long);
    EXPECT_EQ(Yard().GetTimeLeftShortString(end - each.Left, end), each.Short);
    EXPECT_EQ(Shows(Button), each.Left > 0);
    EXPECT_EQ(Ui::CenterOf(point.Self()).Tappable, each.Left > 0);
  }
  EXPECT_EQ(point.ProgressTextView->Value, "1:02:05");
  Tap(Ui::CenterOf(point.Self()).Pixel);
  EXPECT_EQ(Yard().TriggerName(), "user_click");

  // An empty key and an unknown one are told apart in the log.
  for (auto [key, logs] : {std::pair{"", "OfferKey is null"}, {"Moon", "OfferController Moon not found"}}) {
    point.OfferKey = key;
    point.Init(point.Location.Get(), point.Mission.Get());
    EXPECT_TRUE(Logged.Has(logs));
  }
  Logged.Messages.clear();
}

TEST_F(Offers, ATimedOneBeginsAnewOnlyWhenItsRecordIsGone) {
  // A record that can't be read as a number counts as none: it shows EXPIRED, yet Run may still
  // begin the full 30 seconds.
  Preferences::SetText("SpecialOffer_A_EndTime", "soon");
  auto& offer = static_cast<OfferController_Timed&>(Open(R"({ "type": "OfferController_Timed" })"));
  EXPECT_EQ(offer.GetTimeLeftString(), "EXPIRED");
  offer.Run();
  EXPECT_EQ(offer.GetTimeLeftSeconds(), 30);
  Pass(31);
  // Stopping keeps the stored end, so Run can't bring a finished offer back. Only after ResetAll
  // does it start anew.
  offer.Stop(), offer.Run();
  EXPECT_FALSE(offer.IsAvailable());
  offer.Stop(), offer.ResetAll(), offer.Run();
  EXPECT_TRUE(offer.IsAvailable());
  Pass(31);
  offer.IsTimed = false;
  EXPECT_TRUE(offer.IsAvailable());
  EXPECT_EQ(offer.GetTimeLeftString(), "INFINITY");

  // Such an end is cut down to the offer's own 30 seconds. The cut is stored too: 31 seconds later
  // a new scene finds it expired, where the old record would have given another 30.
  PlayerPrefsEx::SetLong("SpecialOffer_A_EndTime", int64_t(Clock::Utc()) + 400 * 86400);  // by a clock far ahead
  auto& later = static_cast<OfferController_Timed&>(Open(R"({ "type": "OfferController_Timed" })"));
  EXPECT_EQ(later.GetTimeLeftSeconds(), 30);
  Pass(31);
  auto& over = static_cast<OfferController_Timed&>(Open(R"({ "type": "OfferController_Timed" })"));
  EXPECT_EQ(over.GetTimeLeftString(), "EXPIRED");
}

TEST_F(Offers, TheTurnIsHandedOnWhateverBecomesOfTheDialog) {
  struct {
    // The first popup loads but holds no SpecialOfferDialog, the second isn't a dialog at all. In
    // both cases the turn has to be given back, or the offers after it would wait for good.
    const char *Offer, *Logs;
  } const cases[] = {
      {R"({ "type": "OfferController_Simple", "PopupReference": "dialogs/options" })",
       "SpecialOfferDialog not found options"},
      {R"({ "type": "OfferController_VideoReward", "PopupReference": "ui/button" })", "has no DialogPopup"}};
  for (const auto& each : cases) {
    OfferController& offer = Open(each.Offer);
    offer.ShowOffer("test");
    Rest();
    EXPECT_TRUE(Logged.Has(each.Logs));
    EXPECT_FALSE(offer.IsShowCalled() || AttentionController::IsBusy || Dialogs());
  }
  Logged.Messages.clear();

  OfferController& offer = Open(R"({ "type": "OfferController_ManualAvailable", "ShowEndOnFail": false })");
  // A second call while the first is waiting adds no second place in the queue.
  offer.ShowOffer("first"), offer.ShowOffer("second");
  EXPECT_EQ(AttentionController::GetQueueCount(), 1);
  while (!offer.IsShowed()) Frame::Run();
  // The cancel arrives after the turn was given but before the dialog is there. A dialog that
  // finishes loading later must not show.
  offer.CancelOffer();  // while its dialog loads
  Rest();
  EXPECT_EQ(Dialogs(), 0u);
  offer.ShowOffer("third");
  Rest();
  // With this set a failure leaves the dialog up, and the offer keeps its turn until the cancel.
  Dialog().DontHideAfterFail = true;
  Dialog().SendFailure();
  Rest();
  EXPECT_TRUE(offer.IsShowed());
  Dialog().SendCancel();
  Rest();
  EXPECT_FALSE(AttentionController::IsBusy);
}

TEST_F(Offers, CharmsAreOfferedUntilHeHasThemAll) {
  OfferController& offer = Open(R"({ "type": "OfferController_RandomCharm", "CharmsList": "shop/charms" })");
  int taken = 0;
  // The bound of 20 ends the loop if the offer never runs out. Each success gives him one charm,
  // and four are left to give.
  for (; offer.IsAvailable() && taken < 20; ++taken) {
    offer.ShowOffer("test");
    Rest();
    Dialog().SendSuccess();
    Rest();
  }
  EXPECT_EQ(taken, 4);
  offer.ShowOffer("too late");
  Rest();
  EXPECT_FALSE(offer.IsShowCalled() || Dialogs());
}

TEST_F(Offers, OneForAVideoWaitsAfterAnyVideo) {
  // The wait is counted from the last video anywhere, not from this offer's own.
  RewardedVideoController::SetLastShowTime(TimeManager::TimeUtc());
  OfferController& offer =
      Open(R"({ "type": "OfferController_VideoReward" }, { "type": "OfferCaller_StartSession", "Controller": "." })");
  EXPECT_FALSE(offer.IsShowCalled());
  // The session's request is held during the wait and not dropped, so the offer comes up without
  // being asked again.
  Pass(59);
  EXPECT_EQ(offer.TriggerName(), "start_session");
}

TEST_F(Offers, CallersAskOnTheirLevelsAndOnlyOnce) {
  struct {
    // Asks lists the levels at which the offer was called, in visiting order. From 2 in steps of 3
    // up to 7 gives 2 and 5, since 8 is past the end; a step of 0 means each level from the start
    // on. The session caller lets level 3 in by the lower limit but not by the upper one, so both
    // at 3 leave no level.
    const char *Caller, *Asks, *Key;
  } const cases[] = {
      {R"("OfferCaller_PerLevel", "StartIndex": 2, "Step": 3, "EndIndex": 7)", "2 5 ",
       "SpecialOffer_AOfferCaller_PerLevelLastShowedOnLevel"},
      {R"("OfferCaller_PerLevel", "StartIndex": 7, "Step": 0)", "7 8 ",
       "SpecialOffer_AOfferCaller_PerLevelLastShowedOnLevel"},
      {R"("OfferCaller_PerLevels", "ShowOnLevels": [4, 1])", "1 4 ",
       "SpecialOffer_AOfferCaller_PerLevelsLastShowedOnLevel"},
      {R"("OfferCaller_StartSession", "DontCallBeforeLevelIndex": 3, "DontCallAfterLevelIndex": 3)", "", nullptr},
      {R"("OfferCaller_StartSession", "DontCallBeforeLevelIndex": 3)", "3 ", nullptr},
      {R"("OfferCaller_MissionComplete", "Mission": "campaign/yard-main", "ID": 2)", "1 ",
       "SpecialOffer_A_OfferCaller_MissionComplete2"},
      {R"("OfferCaller_MissionComplete", "Mission": "campaign/depot-main")", "", nullptr}};
  for (const auto& each : cases) {
    std::string asks;
    // Halving 2 to 17 gives levels 1 to 8, each two visits long. A caller that forgot its last
    // level would ask twice and double the number in the list.
    for (int visit = 2; visit < 18; ++visit) {  // each level twice
      LocationsService::SetGlobalLevelIndex(visit / 2);
      if (Open(format(R"({{ "type": "OfferController_Simple" }}, {{ "type": {}, "Controller": "." }})", each.Caller))
              .IsShowCalled())
        asks += format("{} ", visit / 2);
    }
    EXPECT_EQ(asks, each.Asks) << each.Caller;
    // The session caller has no key here: it asks once without leaving a record that the test
    // could look for.
    EXPECT_TRUE(!each.Key || Preferences::Has(each.Key)) << each.Key;
  }
}

}  // namespace
