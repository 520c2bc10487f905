/*
 * Shows the special offer dialogs and checks what they report for each answer, tap or video
 * result. Build makes a fresh dialog and writes its success, failure and result events into Told,
 * so one string proves both which events came and in what order. The dialog is not shown by Build,
 * which leaves room to set it up first. Later tests cover the taps and delays that decide when the
 * close button works, and the texts filled from shop data.
 */
#include "core/screens/DialogPopupBuilder.h"
#include "engine/input/Input.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widgets/Button.h"
#include "missions/adverts/RewardedVideoController.h"
#include "missions/adverts/SpecialOfferDialog.h"
#include "progression/offers/SpecialOfferViews.h"
#include "tests/StartUp.h"
#include "tests/progression/Adverts.h"
#include "weapons/base/WeaponDataSO.h"

namespace {

using Vask::UISystem::DialogPopup;

struct SpecialOfferTest : testing::Test {
  void SetUp() override {
    Play("MainMenu");
    Scenes::Open(
        R"({ "objects": [ { "name": "Popups", "components": [ { "type": "Canvas" }, { "type": "PopupContainer" } ] } ] })");
  }
  Ref<SpecialOfferDialog_VideoReward> Build() {
    DialogPopup* popup = nullptr;
    Vask::UISystem::DialogPopupBuilder::TryBuild("offers/case", popup);
    auto* offer = popup->Get<SpecialOfferDialog_VideoReward>();
    // Emptied for each dialog, so that an answer from an earlier one can't pass for this one's.
    Told.clear();
    offer->SuccessEvent.Add(nullptr, [this] { Told += "success "; });
    offer->FailureEvent.Add(nullptr, [this] { Told += "failure "; });
    offer->ResultEvent.Add(nullptr,
                           [this, offer](auto answer) { Told += format("{}/{}", int(answer), offer->SubResponse()); });
    return offer;
  }
  std::string Told;
};

TEST_F(SpecialOfferTest, AnAnswerIsToldAndClosesIt) {
  // Told ends with the answer and the sub-response. DontHideAfterFail holds the dialog open only
  // for 0: a success or a decline of -1 closes it all the same. An answer of 2 is unknown, so it
  // raises no event and closes nothing.
  struct {
    int Answer;
    bool DontHide, Stays;
    const char* Told;
  } const cases[] = {{1, true, false, "success 1/1"},
                     {-1, true, false, "failure -1/-1"},
                     {0, false, false, "failure 0/0"},
                     {0, true, true, "failure 0/0"},
                     {2, false, true, ""}};
  for (const auto& each : cases) {
    const auto offer = Build();
    offer->DontHideAfterFail = each.DontHide;
    offer->OwnerPopup->Show();
    RunFor(0.5f);
    offer->SendResponse(each.Answer);
    RunFor(1);
    EXPECT_EQ(Told, each.Told);
    // The Ref turns false once the dialog is destroyed, which is why a second is run first.
    EXPECT_EQ(bool(offer), each.Stays) << each.Told;
  }
}

TEST_F(SpecialOfferTest, AVideoThatIsBrokenOffIsAFailure) {
  const auto offer = Build();
  offer->SetFree();
  // The later call wins: the mark for a free offer has to vanish when a video becomes the price.
  offer->SetRewarded("Here");
  offer->OwnerPopup->Show();
  EXPECT_FALSE(offer->Self()->FindDeep("Free")->Active());
  offer->AcceptButton()->Get<RewardedVideoController>()->OnRewardFailed();
  EXPECT_EQ(Told, "failure 0/0");
}

// It lies where he reloaded a moment ago.
TEST_F(SpecialOfferTest, NoTapThatWasMeantForTheFightDeclinesIt) {
  const auto offer = Build();
  offer->OwnerPopup->Show();
  Frame::Run();
  const Vec2 at = Ui::CenterOf(offer->CloseButton->Self()).Pixel;
  auto tap = [at] { engine::Input::Press(1, at), Frame::Run(), engine::Input::Release(1), Frame::Run(); };
  // The taps go on for more than 0.8 seconds, longer than the 0.55 that are enough further down.
  // So the wait has to begin again with each tap and can't just count from when the dialog showed.
  for (int i = 0; i < 10; ++i) tap(), RunFor(0.08f);
  EXPECT_EQ(Told, "");
  RunFor(0.5f);
  tap();
  EXPECT_EQ(Told, "failure -1/-1");

  // Who hasn't touched anything for a while means the offer.
  RunFor(1);
  Build()->OwnerPopup->Show();
  RunFor(0.55f);
  tap();
  EXPECT_EQ(Told, "failure -1/-1");
}

TEST_F(SpecialOfferTest, HeCannotLeaveItOnceHeHasAskedForTheVideo) {
  OfferAdverts(2);
  // Both kinds of advert answer after three seconds, so the test holds whichever of them is
  // played.
  for (const char* call : {"Max.ShowRewardedAd", "Max.ShowInterstitial"}) Script(call, R"({ "after": 3 })");
  const auto offer = Build();
  offer->SetRewarded("Here");
  offer->OwnerPopup->Show();
  RunFor(1.5f);
  EXPECT_TRUE(offer->CloseButton->Self()->Active());
  offer->AcceptButton()->Invoke();
  RunFor(1);
  // Escape comes one second into the three, while the advert is still running. It must not count
  // as a decline, and the success has to arrive afterwards.
  engine::Input::PressKey("Escape", true), Frame::Run(), engine::Input::PressKey("Escape", false);
  EXPECT_EQ(Told, "");
  RunFor(4);
  EXPECT_EQ(Told, "success 1/1");
}

TEST_F(SpecialOfferTest, TheCloseButtonWaitsOnGameTimeAndOnlyTheFirstTime) {
  auto show = [this]() -> SpecialOfferCloseButtonController& {
    const auto offer = Build();
    // Inactive children are searched as well, since the button may be hidden before the dialog is
    // shown.
    auto* close = offer->Self()->GetInChildren<SpecialOfferCloseButtonController>(true);
    close->Loader = offer->Self()->FindDeep("Glow")->Get<engine::Image>();
    // Set before Show, because the delay begins when the dialog appears.
    close->ShowDelay = close->DelayOnlyFirstShow = true;
    close->ShowDelayTime = 1;
    offer->OwnerPopup->Show();
    return *close;
  };
  auto& first = show();
  RunFor(0.5f);
  // A hundred frames pass with game time at a standstill, and the ring has to stay near half. Then
  // 0.6 seconds more make 1.1, past the delay of 1.
  Clock::SetScale(0);
  Frame::Run(100);
  Clock::SetScale(1);
  EXPECT_NEAR(first.Loader->FillAmount, 0.5f, 0.05f);
  EXPECT_FALSE(first.CloseButton->Self()->Active());
  RunFor(0.6f);
  EXPECT_TRUE(first.CloseButton->Self()->Active() && !first.Loader->Self()->Active());
  EXPECT_EQ(Preferences::GetInt("case_dialog_firstShowed"), 1);
  EXPECT_TRUE(show().CloseButton->Self()->Active());
  // Forgetting the first show brings the delay back for the next dialog.
  first.ResetAll();
  EXPECT_FALSE(show().CloseButton->Self()->Active());

  LogCatcher log;
  // Without its root the controller can't tell whether this is the first show. It has to reveal
  // the button at once, or the player would be stuck in the dialog; switching it off and on runs
  // that check again.
  first.OfferDialogRoot = nullptr;
  first.SetEnabled(false);
  first.SetEnabled(true);
  EXPECT_TRUE(log.Has("OfferDialogRoot is null") && first.CloseButton->Self()->Active());
}

TEST_F(SpecialOfferTest, CharmsAndWeaponsAreShownByTheirShopData) {
  // Both components write into the same two texts. The weapon's are read first, because SetData
  // then replaces them with the charm's name and price.
  Scenes::Open(R"({ "objects": [ { "name": "It", "components": [ { "type": "Canvas" },
      { "type": "SpecialOfferRandomCharmDialog", "IconView": "Icon", "NameView": "A", "PriceView": "B" },
      { "type": "SpecialOfferWeaponItem", "WeaponData": "items/weapons/boar", "NameView": "A", "DamageView": "B" } ],
    "objects": [ { "name": "Icon", "components": [ { "type": "Image" } ] },
      { "name": "A", "components": [ { "type": "Text" } ] }, { "name": "B", "components": [ { "type": "Text" } ] } ] } ] })");
  auto* charm = Scenes::FindFirst<SpecialOfferRandomCharmDialog>();
  auto shown = [charm] { return charm->NameView->Value + " " + charm->PriceView->Value; };
  EXPECT_EQ(shown(), format("BOAR 7.62 {}", Assets::Load<WeaponDataSO>("items/weapons/boar")->GetTotalDamage()));
  charm->SetData(Assets::Load<ItemDataSO>("items/charms/charm-tags"));
  EXPECT_EQ(shown(), "CHARM: DOG TAGS 400");
  EXPECT_EQ(charm->IconView->Sprite, charm->Charm()->ShopData.Icon);
}

}  // namespace
