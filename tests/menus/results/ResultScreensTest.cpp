/*
 * Plays the ends of levels through the win and fail screens and checks when the wallet is paid,
 * how much and how often. End() hands a LevelResult to FinalScreenController, and the outcome is
 * read from three sides: Cards() is what the player sees, Earned() what the wallet gained, and
 * Asked() the order of events, with one "paid " for each payment. A win is paid when it is claimed
 * or when the game goes to the background, a loss at once. Within a test the wallet keeps its sum
 * from level to level, so later totals build on earlier ones.
 */
#include "core/save/RuntimeData.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/Text.h"
#include "items/profile/UserData.h"
#include "items/rewards/RewardItemView.h"
#include "items/wallet/WalletManager.h"
#include "menus/results/FailScreen.h"
#include "menus/results/FinalScreenController.h"
#include "menus/results/RewardsBlockView.h"
#include "menus/results/WinScreen.h"
#include "missions/adverts/RewardedVideoController.h"
#include "missions/level/LevelResult.h"
#include "sdk/ads/TessaroAdvertising.h"
#include "tests/menus/LevelScreensTest.h"
#include "tests/sdk/Sdk.h"

namespace {

using GameRewards::RewardData;

struct ResultScreensTest : LevelScreensTest {
  void SetUp() override {
    LevelScreensTest::SetUp();
    Level.RewardItems = {Item("money", 300), Item("gold", 5)};  // gold is never multiplied
    Wallet().UpdateEvent.Add(nullptr, [](GamePurchases::TransactionData) { Asked() += "paid "; });
  }
  static GameRewards::RewardItem Item(std::string_view key, int count) {
    return {Assets::Load<GameRewards::RewardItemSO>(format("items/rewards/{}", key)), {}, "PAY", count};
  }
  static GamePurchases::WalletManager& Wallet() { return *AppContext::Instance->UserDataModule->Wallet; }
  // Money and gold beyond the 500 and 10 that the wallet starts with.
  static std::pair<int, int> Earned() { return {Wallet().GetCount("money") - 500, Wallet().GetCount("gold") - 10}; }

  // Ends the level, and waits for the screen's buttons.
  static void End(LevelEndContext context, LevelInfoSO* level, std::vector<RewardData> rewards) {
    // This result is gone when End() returns, but the buttons are tapped later, so the screens
    // must have taken what they need by then.
    LevelResult result(context, level, std::move(rewards));
    Part<FinalScreenController>("/Results").Show(&result);
    RunFor(5);
  }
  void Win() { End({true, LevelEndReasons::LevelCompleted}, &Level, {Item("money", 40).GetReward()}); }
  static WinScreen& Screen() { return Part<WinScreen>("/Results/Win"); }
  static Object* Button(std::string_view name) { return At(format("/Results/Win/Safe/Controls/{}", name)); }
  static void TapButton(std::string_view name) { Tap(Button(name)->Path()); }
  // The cards' texts in order, each with its multiplier if that is shown: "40x2 5300x2 5 " is two
  // doubled rewards and a plain one.
  static std::string Cards(ResultScreen& screen) {
    std::string cards;
    for (Ref<GameRewards::RewardItemView> card : screen.RewardsBlock->Views())
      cards +=
          card->CountView->Value + (card->MultiplierView->Self()->Active() ? card->MultiplierView->Value : "") + " ";
    return cards;
  }

  LevelInfoSO Level;
};

TEST_F(ResultScreensTest, AWinPaysWhenItIsClaimedAndOnlyOnce) {
  OpenLevel();
  // The listener claims again from inside the claim, which must not pay a second time.
  Screen().ClaimEvent.Add(nullptr, [] { Asked() += "claimed ", Screen().Claim(); });
  Win();
  // What was earned in the level comes first, then the level's own rewards. Nothing is paid while
  // they are only shown.
  EXPECT_EQ(Cards(Screen()), "40 300 5 ");
  EXPECT_EQ(Asked(), "");
  EXPECT_FALSE(Camera::Main());

  TapButton("Claim");
  TapButton("Claim");
  Screen().ClaimRewardedFree();
  Screen().ClaimRewarded();
  RunFor(4);
  // One "paid " for each of the three rewards, however many claims follow the first. The money is
  // 40 + 300.
  EXPECT_EQ(Asked(), "paid paid paid claimed complete exit ");
  EXPECT_EQ(Earned(), std::pair(340, 5));
  EXPECT_TRUE(WinScreen::IsFreeRewardExists());
}

TEST_F(ResultScreensTest, AWinIsStoredWhenTheGameGoesToTheBackgroundAndAClaimAddsOnlyWhatIsStillDue) {
  for (bool doubled : {false, true}) {
    OpenLevel();
    // The wallet is not reset between the two rounds, so the gain is measured from here.
    const auto before = Earned();
    Win();
    Frame::PauseApp(true);
    Frame::PauseApp(false);
    // The second trip to the background finds the win already stored and must add nothing.
    Frame::PauseApp(true);
    Frame::PauseApp(false);
    EXPECT_EQ(Asked(), "paid paid paid complete ");
    TapButton(doubled ? "Free" : "Claim");
    RunFor(4);
    // A plain claim has nothing left to pay. A doubled one pays the missing 340 money in two
    // payments, while the gold, never multiplied, gets none.
    EXPECT_EQ(Asked(),
              doubled ? "paid paid paid complete paid paid complete exit " : "paid paid paid complete complete exit ");
    EXPECT_EQ(Earned(), std::pair(before.first + (doubled ? 680 : 340), before.second + 5));
    // After the exit the background must not store the win once more.
    Frame::PauseApp(true);
    EXPECT_TRUE(Asked().ends_with("exit "));
  }
}

TEST_F(ResultScreensTest, SixRewardsAreAllOnTheScreen) {
  OpenLevel();
  RewardData widest = Item("aid-kit", 2).GetReward();
  // A long label, to see whether the name still fits on its card.
  widest.Purpose = "COMMON CASE";
  RewardData kills = Item("experience", 90).GetReward(), headshots = Item("experience", 35).GetReward();
  kills.Purpose = "18 KILL", headshots.Purpose = "7 HEADSHOT";
  End({true, LevelEndReasons::LevelCompleted}, &Level, {Item("pass-points", 20).GetReward(), kills, headshots, widest});
  EXPECT_EQ(Cards(Screen()), "20 90 35 2 300 5 ");
  const auto cards = Screen().RewardsBlock->Views();
  // The cards stand in one row, so the first and the last tell whether all are inside the screen.
  EXPECT_GE(cards.front()->Get<RectTransform>()->ScreenRect().x, 0);
  EXPECT_LE(cards.back()->Get<RectTransform>()->ScreenRect().Right(), float(Screen::Width()));
  for (const auto& card : cards) EXPECT_TRUE(card->NameView->Fits()) << card->NameView->Value;
}

TEST_F(ResultScreensTest, TheFirstDoublingIsFreeAndIsShownBeforeTheLevelIsLeft) {
  Level.RewardItems[0] = Item("money", 5300);
  OpenLevel();
  Screen().ClaimRewardedEvent.Add(nullptr, [] { Asked() += "doubled "; });
  Win();
  EXPECT_FALSE(Button("Video")->Active());
  TapButton("Free");
  // The doubled pay is in the wallet at once. Only the exit waits, so that the player can see the
  // multiplied cards.
  EXPECT_EQ(Asked(), "paid paid paid doubled complete ");
  Screen().Claim();
  RunFor(1.8f);
  EXPECT_EQ(Cards(Screen()), "40x2 5300x2 5 ");
  EXPECT_EQ(Asked(), "paid paid paid doubled complete ");
  RunFor(1);
  EXPECT_TRUE(Asked().ends_with("complete exit "));
  // (40 + 5300) * 2 = 10680, and the gold stays at 5.
  EXPECT_EQ(Earned(), std::pair(10680, 5));

  // The free doubling is used up, so the next win offers the video in its place.
  OpenLevel();
  Win();
  EXPECT_TRUE(Button("Video")->Active() && !Button("Free")->Active());
}

TEST_F(ResultScreensTest, AVideoDoublesThePayAndOneThatFailsLeavesItPlain) {
  // While a free doubling exists, the video's button is hidden and could not be tapped.
  WinScreen::SetIsFreeRewardExists(false);
  RewardedVideoController::SkipVideo = true;
  auto winWithVideo = [this](bool available) {
    OpenLevel();
    Screen().RewardedVideo->SetEnabled(false);  // no longer asks the advertising
    Screen().RewardedVideo->RewardedVideoAvailability = available;
    Win();
    TapButton("Video");
  };
  winWithVideo(true);
  EXPECT_EQ(Earned(), std::pair(680, 5));

  winWithVideo(false);
  // No video can be had, so neither the tap nor this call may pay or take the buttons away.
  Screen().StartClaimRewarded();
  EXPECT_TRUE(Button("Claim")->Active());
  EXPECT_EQ(Asked(), "");
  // A failed video claims the plain reward: 680 from the first win and 340 from this one.
  Screen().RewardedVideo->OnRewardFailed();
  EXPECT_EQ(Asked(), "paid paid paid complete exit ");
  EXPECT_EQ(Earned(), std::pair(680 + 340, 10));
}

TEST_F(ResultScreensTest, AVideoPaysOnceAlsoWhenTheSceneChangesUnderIt) {
  WinScreen::SetIsFreeRewardExists(false);
  Script("Max.ShowRewardedAd", R"({ "card": 3 })");
  Tessaro::InvokeAfterInitialize([] { TessaroAdvertising::SetAdLoadingStatus(AdType::RewardedVideo, true); });
  if (!Tessaro::IsInitialized()) Tessaro::Initialize();
  for (bool claimedMeanwhile : {false, true}) {
    OpenLevel();
    Win();
    // Two starts must lead to one payment.
    for (int taps = 0; taps < 2; ++taps) Screen().StartClaimRewarded();
    Frame::Run(2);
    if (claimedMeanwhile) Screen().Claim();
    // The screen is destroyed while the video is still on, so the payment can't depend on it.
    Scenes::Open("{}");
    RunReal(4);
    // The first win pays 680. In the second round the plain claim came first and pays 340, and the
    // video that ends later adds nothing to it.
    EXPECT_EQ(Earned().first, claimedMeanwhile ? 680 + 340 : 680);
  }
}

TEST_F(ResultScreensTest, AWinWithoutRewardsOffersNothingButGoesOn) {
  OpenLevel();
  // No level and no rewards: there is nothing to double, so both offers stay hidden, but the claim
  // must still lead out of the level.
  End({true, LevelEndReasons::LevelCompleted}, nullptr, {});
  EXPECT_FALSE(Button("Video")->Active() || Button("Free")->Active());
  LogCatcher log;
  TapButton("Claim");
  EXPECT_TRUE(log.Has("Without rewards"));
  EXPECT_EQ(Asked(), "complete exit ");
  EXPECT_THROW(Part<FinalScreenController>("/Results").Show(nullptr), std::invalid_argument);
}

TEST_F(ResultScreensTest, ALevelMaySkipItsWinScreen) {
  Level.SkipWinScreen = true;
  OpenLevel();
  Win();
  // Without the screen nobody can claim, so the win pays and leaves by itself.
  EXPECT_EQ(Asked(), "paid paid paid complete exit ");
  EXPECT_EQ(Earned(), std::pair(340, 5));
  EXPECT_FALSE(Button("Claim")->Active());
}

TEST_F(ResultScreensTest, ALossPaysAtOnceSaysWhyAndTakesOneChoice) {
  struct {
    LevelEndReasons Reason;
    bool MenuIsOpen;
    const char *Shown, *Hidden, *Choice, *Asked;
  } cases[] = {{LevelEndReasons::PlayerDead, false, "Dead", "OutOfAmmo", "Restart", "paid restart "},
               {LevelEndReasons::OutOfAmmo, true, "OutOfAmmo", "Dead", "Menu", "paid leave "}};
  for (auto c : cases) {
    OpenLevel(c.MenuIsOpen);
    End({false, c.Reason}, &Level, {Item("money", 20).GetReward()});
    auto& screen = Part<FailScreen>("/Results/Fail");
    // Only what was earned in the level: the level's own rewards are for a win.
    EXPECT_EQ(Cards(screen), "20 ");
    EXPECT_FALSE(Camera::Main());
    EXPECT_TRUE(screen.Self()->FindDeep(c.Shown)->Active() && !screen.Self()->FindDeep(c.Hidden)->Active());
    EXPECT_EQ(screen.Self()->FindDeep("Menu")->Active(), c.MenuIsOpen);
    Tap(screen.Self()->FindDeep(c.Choice)->Path());
    // The tap has already chosen, so neither of these calls may add a second choice.
    screen.PlayAgain();
    screen.ReturnToMenu();
    EXPECT_EQ(Asked(), c.Asked);
    // Only the way back to the menu leaves this mark; a restart does not.
    EXPECT_EQ(RuntimeData::Contains("mainmenu_open_equip"), c.MenuIsOpen);
  }
  EXPECT_EQ(Earned(), std::pair(40, 0));

  // The mark works once: the first visit to the menu opens the equipment page, the second no
  // longer does.
  for (bool onEquipment : {true, false}) {
    Scenes::Load("MainMenu");
    Frame::Run(40);
    EXPECT_EQ(At("/Menu/Safe/Pages/Equipment")->Active(), onEquipment);
  }
}

}  // namespace
