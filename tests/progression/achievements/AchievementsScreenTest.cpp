/*
 * Plays the achievements page of the real menu by taps and compares purse, saved game and badge
 * afterwards. The fixture opens the page on top of Season, so a test begins with 450 money and the
 * 25 kills in the first row, worth 150. The claim button pays that once, a video pays it double.
 * Rows are fetched anew for each look, because a claim reorders the list.
 */
#include "core/events/GameEvents.h"
#include "engine/ui/widgets/Button.h"
#include "items/rewards/RewardItemView.h"
#include "missions/adverts/RewardedVideoController.h"
#include "progression/achievements/AchievementView.h"
#include "progression/achievements/AchievementsSystem.h"
#include "tests/progression/Adverts.h"
#include "tests/progression/Season.h"

namespace {

// He has claimed his first kill; 25 kills and the yard wait.
class AchievementsPage : public Season {
 protected:
  void SetUp() override { Season::SetUp(), Touch(Extras + "Awards"); }
  std::vector<AchievementProgressView*> AllRows() const {
    return At(Rows)->GetAllInChildren<AchievementProgressView>();
  }

  const std::string Rows = "/Menu/Safe/Pages/Achievements/List/Rows", First = Rows + "/achievement(Clone)/";
};

TEST_F(AchievementsPage, AClaimPaysOnceAndALookPutsTheBadgeOut) {
  EXPECT_GE(AllRows().size(), 12u);
  EXPECT_EQ(Words(First + "Track/Count"), "25/25");
  ClaimAtOnce(
      First + "Claim", [] { return OnDisk().Achievements->IsRewardTaken("Kills_25"); },
      [] { return StoredMoney() == 600; });
  EXPECT_EQ(Dialogs(), 1u);
  GoBack(), Rest();
  EXPECT_TRUE(!Dialogs() && Shows(Rows)) << "Escape closes what he has got, not the page below";
  // The claimed row has moved from the top of the list to its end, hence back().
  EXPECT_EQ(AllRows().back()->NameView->Value, "Take out 25 raiders");
  EXPECT_TRUE(AllRows().back()->RewardTakenMark->Active() && Lit("Achievements"));
  // A second claim on a row already taken must add nothing: 450 + 150 stays 600.
  AllRows().back()->GetReawrds();
  EXPECT_EQ(Purse().first, 600);
  Touch("/Menu/Safe/Pages/Achievements/Head/Back");
  EXPECT_FALSE(Lit("Achievements"));
}

TEST_F(AchievementsPage, AVideoPaysTwiceAndOneThatFailsLeavesItToBeClaimed) {
  Part<RewardedVideoController>(First + "Double").OnRewardFailed();
  EXPECT_TRUE(Shows(First + "Claim"));
  OfferAdverts(0.5f);
  RunFor(1);
  Tap(First + "Double");
  RunFor(1.5f);
  EXPECT_EQ(Purse().first, 750);
  const auto cards = At("/Popups")->GetAllInChildren<GameRewards::RewardItemView>();
  // Doubling shows as two cards of 150, not as one of 300.
  ASSERT_EQ(cards.size(), 2u);
  for (const auto* card : cards) EXPECT_EQ(card->CountView->Value, "150");
}

TEST_F(AchievementsPage, AVideoPaysTwiceWhateverHeClaimsUntilItBegins) {
  OfferAdverts(2);
  for (const char* call : {"Max.ShowRewardedAd", "Max.ShowInterstitial"}) Script(call, R"({ "after": 3 })");
  RunFor(1);
  Tap(First + "Double");
  // The video has been asked for but hasn't begun, so the plain claim goes through first and the
  // video adds only the second 150: 450, 600, 750.
  Touch(First + "Claim"), CloseDialogs();
  EXPECT_EQ(Purse().first, 600);
  for (int frame = 0; frame < 300 && Purse().first == 600; ++frame) Frame::Run();
  EXPECT_EQ(Purse().first, 750);
  RunFor(0.5f);
  EXPECT_EQ(Dialogs(), 1u) << "what the video has paid";
}

TEST_F(AchievementsPage, RowsFollowTheirStatistics) {
  auto row = [this](std::string_view header) {
    const auto rows = AllRows();
    // The header has to name an existing row, since the iterator found is dereferenced at once.
    return *std::ranges::find_if(rows, [&](auto* each) { return each->HeaderView->Value == header; });
  };
  GameEvents::RaiseItemUpgraded();
  EXPECT_EQ(row("Gunsmith")->ValueView->Value, "1/10");
  EXPECT_EQ(row("Sector 27 Is Ours")->ValueView->Value, "5/20");
  AchievementsSystem::SetStatG("StoryLevels", 20, false);
  EXPECT_TRUE(row("Sector 27 Is Ours")->ButtonReward->Self()->Active());
  EXPECT_FALSE(row("Sector 27 Is Ours")->RewardXBlock->Self()->Active());
}

}  // namespace
