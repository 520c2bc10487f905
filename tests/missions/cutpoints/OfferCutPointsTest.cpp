/*
 * Plays the stops that offer a reward, mostly for a watched video, and checks what is paid, what
 * is unlocked and how control returns to the player. The Offers helpers wait for the dialog, raise
 * its button events and read the payment from the level result. EachOffer runs the same three
 * tests over a table of stops, and the remaining tests cover single stops and failures of the
 * dialog or the video. Purchases, preferences and the answers set for ad calls outlive the scene,
 * so they are set before Open where the stop must start with them, and some loops depend on the
 * order of their turns.
 */
#include "characters/damage/IDamageable.h"
#include "core/screens/DialogPopup.h"
#include "core/screens/PopupContainer.h"
#include "core/startup/AppContext.h"
#include "engine/animation/AimSolver.h"
#include "engine/input/Input.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/TapGuard.h"
#include "items/ownership/PurchasesManager.h"
#include "menus/layout/Followers.h"
#include "menus/pause/GameMenu.h"
#include "missions/adverts/RewardedVideoController.h"
#include "missions/cutpoints/CutPoint_OpenCase.h"
#include "missions/cutpoints/DogCutPoints.h"
#include "missions/level/SingleLevelManager.h"
#include "player/character/PlayerHealth.h"
#include "progression/homebase/DogBot.h"
#include "standins/Standins.h"
#include "tests/missions/cutpoints/Stage.h"
#include "world/modules/ModulesController.h"

namespace {

class Offers : public Stage {
 protected:
  static SpecialOfferDialog_VideoReward* Offer() { return Scenes::FindFirst<SpecialOfferDialog_VideoReward>(); }
  static bool IsOffered() {
    // The dialog counts as offered once its close button is active, which can be well before the
    // accept button is usable.
    return Within(12, [] { return Offer() && Offer()->CloseButton->Self()->Active(); });
  }
  static bool IsFree() { return Offer()->AcceptButton()->Self()->Name == "Free"; }
  static void Accept() {
    ASSERT_TRUE(IsOffered());
    // The click event is raised directly and not through a tap, so this wait is what ties
    // accepting to a usable button.
    ASSERT_TRUE(Within(5, [] { return Offer()->AcceptButton()->Interactable; }));
    Offer()->AcceptButton()->Click.Raise();
  }
  static void Decline() {
    ASSERT_TRUE(IsOffered());
    Offer()->CloseButton->Click.Raise();
  }
  static OfferCutPoint& Point() { return *It()->GetInChildren<OfferCutPoint>(true); }
  static auto& Owned() { return *AppContext::Instance->Purchases; }
  // Needs a finished level, because Result() is null before that. Progress entries are left out,
  // and the rest are joined in order, so two grenades read "2 GRENADES;" and a second entry would
  // show up as more text.
  static std::string Paid() {
    std::string paid;
    for (const GameRewards::RewardData& reward : Result()->Rewards)
      if (reward.ItemType != GameRewards::RewardData::RewardTypes::Progress)
        paid += format("{} {};", reward.Count, reward.Purpose);
    return paid;
  }
};

// Stop completes the template name, Pays is the exact text expected from Paid(), and Unlocks is a
// purchase key or null where the stop has nothing to unlock.
struct Kind {
  const char *Stop, *Placement, *Pays, *Unlocks;
};
// GoogleTest finds this by its name and signature and prints the stop in failure messages instead
// of raw bytes.
void PrintTo(const Kind& kind, std::ostream* out) { *out << kind.Stop; }

class EachOffer : public Offers, public testing::WithParamInterface<Kind> {
 protected:
  void SetUp() override {
    Offers::SetUp();
    // Cleared before the stop opens, so that the case asks for a video like the other stops and
    // does not give its first reward free.
    CutPoint_OpenCase::SetIsFirstRewardExists(false);
    Open(GetParam().Stop);
  }
  static bool IsUnlocked() { return GetParam().Unlocks && Owned().IsPurchased(GetParam().Unlocks); }
};

TEST_P(EachOffer, ForAVideoItIsHis) {
  ASSERT_TRUE(IsOffered());
  EXPECT_FALSE(HasControls());
  EXPECT_GT(Shown(), Groups::Base);
  EXPECT_EQ(Offer()->AcceptButton()->Get<RewardedVideoController>()->Placement, GetParam().Placement);
  Accept();
  ExpectHimToGoOn();
  EXPECT_EQ(RewardedVideoController::GlobalRewardCounter(), 1);
  EXPECT_EQ(Paid(), GetParam().Pays);
  EXPECT_EQ(IsUnlocked(), bool(GetParam().Unlocks));
}

TEST_P(EachOffer, DecliningGivesNothingAndHeGoesOn) {
  Decline();
  ExpectHimToGoOn();
  // Declining still completes the point; otherwise the soldier would be held at the stop.
  EXPECT_TRUE(Point().IsComplete());
  EXPECT_EQ(Paid(), "");
  EXPECT_FALSE(IsUnlocked());
}

TEST_P(EachOffer, DeathTakesTheOfferAwayAndKeepsItsOwnCamera) {
  ASSERT_TRUE(IsOffered());
  // The dialog has to survive the two frames after the death, since SendSuccess is called through
  // this Ref. Later the Ref turns null when the dialog is destroyed, and that is what the wait
  // below looks for.
  const Ref<SpecialOfferDialog> offer = Offer();
  Scenes::FindFirst<PlayerHealth>()->Kill();
  Frame::Run(2);
  offer->SendSuccess();  // too late
  ASSERT_TRUE(Within(3, [offer] { return !offer; }));
  EXPECT_FALSE(Point().IsComplete() || IsUnlocked() || Soldier().IsInCutScene());
  EXPECT_EQ(MainCameraSM::Instance->GetActiveLayerCamera()->Self()->Name, "DeathCamera");
}

INSTANTIATE_TEST_SUITE_P(Stops, EachOffer,
                         testing::Values(Kind{"case", "OpenCase", "2 GRENADES;", nullptr},
                                         Kind{"bag", "OpenBag", "200 MONEY;", nullptr},
                                         Kind{"vending", "OpenCapsule", "2 AID KITS;", nullptr},
                                         Kind{"charm", "TakeCharm", "1 DOG TAGS;", "Charm_Tags"},
                                         Kind{"cage", "DogFree", "", "DogFree"},
                                         Kind{"dog", "Offer_MetaDog", "", "MetaDog"}),
                         [](auto each) { return each.param.Stop; });

TEST_F(Offers, TheContainerPaysOnlyHimWhoAcceptsAndThenShootsItsLock) {
  for (auto [accepts, afterLock] : {std::pair{true, false}, {true, true}, {false, false}}) {
    SCOPED_TRACE(format("{} {}", accepts, afterLock));
    Open("container", format(R"(":CutPoint_SeaContainer": {{ "RewardDialogAfterLock": {} }})", afterLock));
    ASSERT_TRUE(IsOffered());
    // With the offer before the lock, the stop's own shot is on screen; with the offer after it,
    // another camera must be.
    EXPECT_EQ(MainCameraSM::Instance->GetActiveLayerCamera()->Self() == It("Shot"), !afterLock);
    EXPECT_FALSE(HasControls());
    // This hit must be ignored. In the accepting turns that shows further down, where Content
    // stays hidden for two seconds until the shoot button is pressed.
    It("Lock")->Get<IDamageable>()->OnDamage({});  // too early
    if (accepts) {
      Accept();
      ASSERT_TRUE(Within(10, HasControls));
      EXPECT_FALSE(Within(2, [] { return It("Content")->Active(); }));
      Scenes::FindFirst<PlayerControllsUI>()->DownShootButton();
      EXPECT_TRUE(Within(2, [] { return It("Content")->Active(); }));
    } else {
      Decline();
    }
    ExpectHimToGoOn();
    EXPECT_TRUE(Soldier().EquipController->CanSwapWeapon);
    EXPECT_EQ(Paid(), accepts ? "10 GOLD;" : "");
  }
}

TEST_F(Offers, WhatHeOwnsIsPassedWithoutAnOffer) {
  for (auto [stop, key] : {std::pair{"charm", "Charm_Tags"}, {"cage", "DogFree"}, {"dog", "MetaDog"}}) {
    SCOPED_TRACE(stop);
    Owned().Buy(key);
    Open(stop);
    ExpectHimToGoOn();
    EXPECT_FALSE(It()->GetInChildren<DogBot>());
    EXPECT_EQ(Paid(), "");
  }
}

TEST_F(Offers, ADeclinedCharmHangsWhereItHung) {
  Open("charm");
  const Object& charm = *It("Prop/Nail/Charm");
  // Taken before the offer appears, because by then the charm has moved more than 0.1 away.
  // Declining must bring it back to within 0.001 of this place.
  const Vec3 place = charm.Position();
  ASSERT_TRUE(IsOffered());
  EXPECT_GT(Distance(charm.Position(), place), 0.1f);
  Decline();
  ExpectHimToGoOn();
  EXPECT_TRUE(charm.Active());
  EXPECT_LT(Distance(charm.Position(), place), 0.001f);
}

TEST_F(Offers, OnlyTheFirstCaseThatHeTakesIsFree) {
  // The order matters, since the turns share one stored flag. Accepting a case with the free
  // reward switched off does not use it up, so the second turn is free. Declining there keeps it
  // for the third, accepting the third spends it, and the fourth asks for a video.
  struct {
    const char* Set;
    bool IsFree, Accepts;
  } const cases[] = {{R"(":CutPoint_OpenCase": { "FirstFreeRewardEnabled": false })", false, true},
                     {"", true, false},
                     {"", true, true},
                     {"", false, false}};
  for (auto [set, isFree, accepts] : cases) {
    Open("case", set);
    ASSERT_TRUE(IsOffered());
    EXPECT_EQ(IsFree(), isFree);
    accepts ? Accept() : Decline();
    ASSERT_TRUE(Within(3, [] { return !Offer(); }));
  }
  EXPECT_EQ(Preferences::GetInt("cutpoint_opencase_first"), 1);
}

TEST_F(Offers, ACaseLeavesOutWhatHeOwnsAndPaysNothingForALostLevel) {
  Owned().Buy("Charm_Star");
  // Of three configured items the owned star drops out, leaving the skin at index 0 and the gold,
  // with its count of 3, at index 1.
  auto* point = Open("case", R"(":CutPoint_OpenCase": { "RewardItems": [ { "Reference": "items/rewards/charm-star" },
      { "Reference": "items/rewards/skin-night" }, { "Reference": "items/rewards/gold", "Count": 3 } ] })")
                    ->Get<CutPoint_OpenCase>();
  std::vector<GameRewards::RewardData> rewards;
  // The first argument tells whether the level was won; a lost one yields no rewards.
  EXPECT_FALSE(point->TryGetRewards(false, rewards));
  EXPECT_TRUE(point->TryGetRewards(true, rewards));
  ASSERT_EQ(rewards.size(), 2u);
  EXPECT_EQ(rewards[0].Name, "NIGHT WATCH");
  EXPECT_EQ(rewards[1].Count, 3);
}

TEST_F(Offers, AsTheLastStopItIsTakenOnceAndKeepsItsShotForTheWin) {
  auto* point = Open("case")->Get<CutPoint_OpenCase>();
  // Makes the opened stop the last playable module, so the level ends here and not at the fight
  // behind it.
  It("..")->Get<Brakkel::LevelGenerator::ModulesController>()->LastPlayableModuleIndex = 0;
  int taken = 0;
  point->TakeOfferEvent.Add(nullptr, [&] { ++taken; });
  Accept();
  // Takes the offer a second time with no frame in between; the event must still have been raised
  // just once.
  Offer()->OnFree();
  ASSERT_TRUE(Within(2, [point] { return point->KnifeObject->Active(); }));
  EXPECT_EQ(point->KnifeObject->Parent(), Soldier().Body->HandRight.Get());
  ASSERT_TRUE(Within(6, Result));
  // Another 0.8 seconds after the result, so a camera that falls back to the base group late would
  // be noticed.
  Frame::Run(20);
  EXPECT_EQ(taken, 1);
  EXPECT_LT(It("Prop/Lid")->Up().y, 0) << "thrown open";
  EXPECT_EQ(Shown(), Groups::Cinematic);
}

TEST_F(Offers, ItsOwnEndMayLetGoOfHim) {
  for (const char* stop : {"vending", "dog"}) {  // they count as met before and after that event
    SCOPED_TRACE(stop);
    Open(stop);
    bool hadControls = false;
    Point().EndEvent.Add(nullptr, [&] {
      Point().Release();
      // Read inside the handler, right after Release, so control has to be back at once and not
      // some frames later.
      hadControls = HasControls() && !Soldier().IsInCutScene();
    });
    Decline();
    ExpectHimToGoOn();
    EXPECT_TRUE(hadControls);
  }
}

TEST_F(Offers, NoneLiesOverTheResultOfALevel) {
  Open("vending");
  ASSERT_TRUE(IsOffered());
  Scenes::FindFirst<SingleLevelManager>()->LevelEnd(false);
  EXPECT_TRUE(Within(1, [] { return !Offer(); }));
}

TEST_F(Offers, ADialogThatCannotComeOrGoesWithoutAWordIsDeclined) {
  Open("vending");
  ASSERT_TRUE(IsOffered());
  // Closes the popup without accepting or declining, which must count as declining.
  Offer()->OwnerPopup->Hide();
  ExpectHimToGoOn();
  EXPECT_EQ(Paid(), "");

  // This popup is not the offer dialog the stop expects, and he must go on all the same.
  Open("vending", R"(":CutPoint_WendingMachine": { "TakePopup": "dialogs/question" })");
  ExpectHimToGoOn();

  Open("case");
  Object::DestroyNow(Scenes::FindFirst<PopupContainer>()->Self());
  ExpectHimToGoOn();
  // Losing the container logs exactly one error. Erasing it here both counts it and keeps TearDown
  // from failing the test over it.
  EXPECT_EQ(std::erase_if(Heard.Messages, [](auto& said) { return said.Level >= LogLevel::Error; }), 1u);
}

TEST_F(Offers, OnlyAVideoThatWasSeenToItsEndPaysAndThatOnce) {
  // A reward reported twice pays once, while a skipped or failed video pays nothing. In all four
  // turns the dialog closes and the level is still won.
  const std::pair<const char*, const char*> cases[] = {{R"({ "card": 1 })", "2 AID KITS;"},
                                                       {R"({ "twice": true })", "2 AID KITS;"},
                                                       {R"({ "skips": true })", ""},
                                                       {R"({ "fails": "no output" })", ""}};
  for (auto [video, pays] : cases) {
    SCOPED_TRACE(video);
    Standins::SetAnswer("Max.ShowRewardedAd", ReadJson(video));
    Open("vending");
    Accept();
    ASSERT_TRUE(Within(5, [] { return !Offer(); }));
    ExpectHimToGoOn();
    EXPECT_EQ(Paid(), pays);
  }
}

TEST_F(Offers, WithoutAVideoHeCanStillLeaveAndTakesOneThatComesLate) {
  Standins::SetAnswer("Max.LoadRewardedAd", ReadJson(R"({ "fails": "no fill" })"));
  Open("vending");
  Accept();  // the last that was loaded
  ExpectHimToGoOn();

  Open("vending");
  ASSERT_TRUE(IsOffered());
  // With nothing loaded the accept button stays dead, but the close button has come, so he is not
  // trapped.
  EXPECT_FALSE(Within(2, [] { return Offer()->AcceptButton()->Interactable; }));
  Decline();
  ExpectHimToGoOn();
  EXPECT_EQ(Paid(), "");

  Open("vending");
  ASSERT_TRUE(IsOffered());
  // Changed while the dialog is open: a later load must enable the button of this same dialog,
  // hence the wait of up to 70 seconds.
  Standins::SetAnswer("Max.LoadRewardedAd", ReadJson("{}"));
  ASSERT_TRUE(Within(70, [] { return Offer()->AcceptButton()->Interactable; }));
  Accept();
  ExpectHimToGoOn();
  EXPECT_EQ(Paid(), "2 AID KITS;");
}

TEST_F(Offers, ThePauseButtonIsAwayWhileItCannotBeTappedAndComesBackOnlyWhereItWas) {
  for (bool hasButton : {true, false}) {
    Open("case");
    const Ref<Object> button = Scenes::FindFirst<GameMenu>()->HomeButton;
    // Sets the state that must be restored. A button that was hidden before the offer must not be
    // switched on when the offer goes.
    button->SetActive(hasButton);
    ASSERT_TRUE(IsOffered());
    EXPECT_FALSE(button->ActiveSelf());
    Decline();
    ASSERT_TRUE(Within(3, [] { return !Offer(); }));
    EXPECT_EQ(button->ActiveSelf(), hasButton);
  }
}

TEST_F(Offers, NothingOfHisLastAimStaysInHisBack) {
  Open("vending");
  const Object* waist = Soldier().Self()->FindDeep("waist");
  const Quat straight = waist->LocalRotation();
  ASSERT_TRUE(IsOffered());
  auto& aim = *Soldier().Body->IKController->Aim;
  aim.Target->SetPosition({-10, 1, 0});
  aim.Weight = 1;
  // Solving by hand bends the waist while the offer is open. The bend must exceed 10 degrees
  // first, or its fading to under 0.5 within a second would prove nothing.
  aim.Solve();
  ASSERT_GT(Angle(waist->LocalRotation(), straight), 10);
  RunFor(1);
  EXPECT_LT(Angle(waist->LocalRotation(), straight), 0.5f);
}

TEST_F(Offers, TheDrumTurnsOnlyWhileTheMachineWorksAndHeTakesTheCapsuleWhereItLies) {
  Open("vending");
  const Ref<Object> drum = It("Prop/Drum"), capsule = It("*Capsule");
  Accept();
  float turning = 0, jump = 0;
  // The limit on the game clock ends the loop if the stop never completes.
  while (!Point().IsComplete() && Clock::Game() < 60) {
    const Quat before = drum->LocalRotation();
    const Vec3 place = capsule->Position();
    Frame::Run();
    // Adds one step for a frame in which the drum moved, so the expected 2 seconds are about 50
    // frames, give or take two.
    turning += before == drum->LocalRotation() ? 0 : Step;
    // Keeps the largest move within one frame. The limit of 0.08 in 0.04 seconds means 2 units a
    // second, so a capsule that jumped to his hand would fail.
    jump = std::max(jump, Distance(place, capsule->Position()));
  }
  EXPECT_NEAR(turning, 2, 0.1f);
  EXPECT_LT(jump, 0.08f);
  EXPECT_EQ(capsule->Parent(), Soldier().Body->LeftItemSocket.Get());
}

}  // namespace
