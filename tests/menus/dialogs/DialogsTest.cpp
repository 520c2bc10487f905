/*
 * Raises dialogs over the running menu, most of them through the wallet's notice of a shortage and
 * the rest through the popup builder, and reads back their words, buttons and number. The tests
 * then tap or touch them and check which page is left showing. Rest or RunFor stands between the
 * steps, as dialogs need time to come and go and the double-tap tests depend on what happens
 * within that time.
 */
#include "core/screens/DialogPopupBuilder.h"
#include "engine/render/resources/Texture.h"
#include "engine/ui/Inspection.h"
#include "menus/dialogs/NotEnoughtMoneyPopup.h"
#include "menus/dialogs/RewardsDialog.h"
#include "tests/shop/Outfitting.h"

using GameRewards::RewardData;
using Vask::UISystem::DialogPopup;

namespace {

class MenuDialogs : public Outfitting {
 protected:
  // Joins the names of the active buttons in child order, so "PlayStore" means that both Play and
  // Store are offered.
  static std::string Ways() {
    std::string ways;
    for (Object* button : At("/Popups/*Ways")->Children())
      if (button->Active()) ways += button->Name;
    return ways;
  }
};

TEST_F(MenuDialogs, AShortageSaysHowMuchIsMissingAndOffersTheWaysToIt) {
  struct Case {
    std::string Id;
    bool CanBuy, CanPlay;
    std::string Title, Ways;
  };
  auto& controller = Part<NotEnoughtCurrencyDialogController>("/Shortage");
  for (const Case& each : {Case{"money", true, true, "NOT ENOUGH MONEY", "PlayStore"},
                           {"money", false, true, "NOT ENOUGH MONEY", "Play"},
                           {"gold", true, true, "NOT ENOUGH GOLD", "Store"},
                           {"gold", false, true, "NOT ENOUGH GOLD", "Ok"},
                           {"shells", true, true, "NOT ENOUGH SHELLS", "Ok"}}) {
    // Money offers Play and Store as the flags allow. Gold follows CanBuy alone: with that off the
    // case expects a plain Ok, though CanPlay is on. Shells get Ok with both flags on.
    controller.CanBuy = each.CanBuy, controller.CanPlay = each.CanPlay;
    // 700 are needed and 520 are there, which gives the NEED 180 expected below.
    Till::Wallet().NotEnoughNotify(700, 520, each.Id);
    Rest();
    EXPECT_EQ(Dialogs(), 1u);  // it takes the place of the one before
    EXPECT_EQ(Words("/Popups/*Title") + ", " + Words("/Popups/*Need") + ", " + Ways(),
              each.Title + ", NEED 180, " + each.Ways);
    EXPECT_EQ(Inspection::Faults(), std::vector<std::string>());
  }
  Till::Wallet().NotEnoughNotify(5, 2, "Energy", Assets::Load<Texture>("ui/icon-energy"));
  Rest();
  EXPECT_EQ(Words("/Popups/*Title") + Ways(), "NOT ENOUGH ENERGYOk");
  Touch("/Popups/*Ok");
  EXPECT_EQ(Dialogs(), 0u);
}

TEST_F(MenuDialogs, AShortageLeadsToTheStoreOrToTheMissions) {
  for (auto [way, page] : {std::pair("Store", "Store"), {"Play", "Missions"}}) {
    Till::Wallet().NotEnoughNotify(700, 500, "money");
    Rest();
    Touch(format("/Popups/*Ways/{}", way));
    EXPECT_TRUE(Shows(format("/Menu/Safe/Pages/{}", page)));
    EXPECT_EQ(Dialogs(), 0u);
  }
}

TEST_F(MenuDialogs, ADoubleTapThatOpensOneDoesntCloseItAgain) {
  // The pixel is taken once, so the later taps hit the same spot even when a dialog covers the
  // button.
  const Vec2 options = Ui::CenterOf(At("/Menu/Safe/Options")).Pixel;
  // The second tap comes 0.1 s after the first, while the dialog has only just been asked for, and
  // must not count as a tap beside it.
  Tap(options), RunFor(0.1f), Tap(options), Rest();
  EXPECT_EQ(Dialogs(), 1u);
  Tap(options), Rest();  // beside it
  EXPECT_EQ(Dialogs(), 0u);
}

TEST_F(MenuDialogs, ADoubleTapThatClosesOneDoesntReachWhatLiesBehind) {
  // Taken before the dialog opens, while the tab itself still lies at this point.
  const Vec2 store = Ui::CenterOf(At(Tabs + "Store")).Pixel;
  Till::Wallet().NotEnoughNotify(700, 500, "money"), Rest();
  // The first tap closes the dialog. The second follows at once and has to be swallowed, or the
  // Store page would open.
  Tap(store), Tap(store), Rest();
  EXPECT_EQ(Dialogs(), 0u);
  EXPECT_TRUE(Shows("/Menu/Safe/Pages/Missions"));
  Tap(store), Rest();
  EXPECT_TRUE(Shows("/Menu/Safe/Pages/Store"));
}

TEST_F(MenuDialogs, RewardsAppearInTheirOrderAfterAMomentAndStandUntilTheyAreClaimed) {
  std::vector<RewardData> rewards;
  // Gold comes twice on purpose: equal rewards keep their own cards and are not added up.
  for (const char* name : {"gold", "frag-grenade", "gold"})
    rewards.push_back(Assets::Load<GameRewards::RewardItemSO>(format("items/rewards/{}", name))->Data);
  std::string told;
  DialogPopup* popup = nullptr;
  ASSERT_TRUE(Vask::UISystem::DialogPopupBuilder::TryBuild("dialogs/rewards", popup,
                                                           [&](int reply) { told += std::to_string(reply); }));
  RewardsDialog& dialog = *popup->Get<RewardsDialog>();
  dialog.ClaimEvent.Add(nullptr, [&] { told += " claimed"; });
  dialog.Init(rewards);
  // An empty list must not wipe out the three rewards given before, as their cards are still
  // expected below.
  dialog.Init({});
  popup->Show();
  const Object& cards = *At("/Popups/*Cards");
  RunFor(0.14f);
  EXPECT_TRUE(cards.Children().empty());
  RunFor(10);
  std::string lines;
  for (Object* card : cards.Children())
    lines += card->Find("Face/Count")->Get<Text>()->Value + " " + card->Find("Face/Name")->Get<Text>()->Value + ",";
  EXPECT_EQ(lines, "1 GOLD,1 FRAG GRENADE,1 GOLD,");
  Touch("/Popups/*Claim", 2);
  // The order matters too: the popup's reply of 1 arrives before the claim event.
  EXPECT_EQ(told, "1 claimed");
  EXPECT_EQ(Dialogs(), 0u);
  EXPECT_EQ(Purse(), std::pair(500, 10));  // granting is the caller's
}

TEST_F(MenuDialogs, AreFitForThumbAndEyeOnEveryScreen) {
  std::vector<RewardData> rewards;
  for (const char* name : {"porter", "money", "frag-grenade", "charm-star", "gold"})
    rewards.push_back(Assets::Load<GameRewards::RewardItemSO>(format("items/rewards/{}", name))->Data);
  for (auto [width, height, notch] : {std::tuple{1080, 1920, 0.f}, {1080, 2400, 120.f}, {1536, 2048, 0.f}}) {
    SCOPED_TRACE(height);
    Screen::SetSize(width, height);
    // With a notch of 120 on 2400 the area starts at 60 and is 2220 high, so 120 are lost above
    // and 60 below. A notch of 0 leaves the whole screen.
    Screen::SetSafeArea({0, notch / 2, float(width), float(height) - notch * 1.5f});
    for (const char* currency : {"money", "gold"}) {
      Till::Wallet().NotEnoughNotify(128800, 0, currency);
      Rest();
      EXPECT_EQ(Inspection::Faults(), std::vector<std::string>());
      CloseDialogs();
    }
    // One card and all five are the narrowest and the widest row of this list.
    for (size_t count : {size_t(1), rewards.size()}) {
      DialogPopup* popup = nullptr;
      ASSERT_TRUE(Vask::UISystem::DialogPopupBuilder::TryBuild("dialogs/rewards", popup));
      popup->Get<RewardsDialog>()->Init(std::span(rewards).first(count));
      popup->Show();
      // The cards appear after a moment, so the inspection waits until there is something to
      // inspect.
      RunFor(1.5f);
      EXPECT_EQ(Inspection::Faults(), std::vector<std::string>());
      Touch("/Popups/*Claim");
    }
  }
}

}  // namespace
