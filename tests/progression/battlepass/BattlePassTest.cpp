/*
 * Checks the season pass from the arithmetic of its bar to its screen in the real menu. TrackScale
 * turns points into a share of the bar and back; the other tests add points directly, open the
 * pass from the missions page and read rows, purse and disk. What he saw last is kept in the
 * preference bps_state, apart from the saved points, and decides where the bar starts at the next
 * opening.
 */
#include "core/attention/AttentionController.h"
#include "core/startup/AppContext.h"
#include "engine/ui/Image.h"
#include "progression/battlepass/BattlePassItemView.h"
#include "progression/battlepass/BattlePassRewardsScreen.h"
#include "tests/progression/Season.h"

namespace {

using namespace BattlePassModule;

TEST(TrackScale, PointsLieEvenlyBetweenTheRows) {
  // Points grow evenly between neighbouring rows: 75 is halfway from 50 at 0.1 to 100 at 0.4, so
  // 0.25. Below the last row the rest of the bar takes as many points as the gap before it, 200
  // here, so 400 lies at 0.9 and 500 at 1.
  const TrackScale scale{.Top = 0, .Bottom = -1000, .Rows = {{-100, 50}, {-400, 100}, {-800, 300}}};
  for (auto [points, fill] :
       {std::pair{0.f, 0.f}, {25, 0.05f}, {50, 0.1f}, {75, 0.25f}, {300, 0.8f}, {400, 0.9f}, {500, 1}}) {
    EXPECT_NEAR(scale.PointsToFill(points), fill, 1e-5) << points;
    EXPECT_NEAR(scale.FillToPoints(fill), points, 1e-3) << points;
  }
  EXPECT_EQ(scale.PointsToFill(-20), 0);
  EXPECT_EQ(scale.PointsToFill(9000), 1);
  EXPECT_EQ(TrackScale{}.PointsToFill(5), 0);
  // With a single row that gap is counted from 0 points: 10 more fill the lower half, so 15 gives
  // 0.75.
  EXPECT_NEAR((TrackScale{0, -100, {{-50, 10}}}.PointsToFill(15)), 0.75f, 1e-5);
}

class SeasonPass : public Season {
 protected:
  void OpenTrack() { Touch(Extras + "Pass"); }
  BattlePassRewardsScreen& Screen() const { return Part<BattlePassRewardsScreen>(Window + "Track"); }
  BattlePassItemView& Row(size_t index) const { return *At(Rows)->GetAllInChildren<BattlePassItemView>()[index]; }

  const std::string Window = "/Popups/pass(Clone)/View/Window/", Rows = Window + "Track/List/Rows",
                    First = Rows + "/row(Clone)/";
};

TEST_F(SeasonPass, HasTwentyRisingTiersWithKeysOfTheirOwnAndNothingThatIsSold) {
  std::set<std::string> keys;
  int points = 0;
  for (Ref<BattlePassItemSO> tier : Pass().Config->Items) {
    EXPECT_TRUE(!tier->Key.empty() && keys.insert(tier->Key).second) << tier->Key;
    // The exchange hands back the points of the tier before, or 0 at the start, so the first tier
    // too has to ask for more than nothing.
    EXPECT_LT(std::exchange(points, tier->RequiredPoints), tier->RequiredPoints);
    for (const auto& reward : {tier->FreeReward, tier->PremReward}) {
      const Ref<ItemDataSO> item = reward.GetReward().ItemRef;
      // Items with these two prefixes pass at any price; others must have a price of 0, since he
      // may have bought what the shop sells before he reaches the tier.
      EXPECT_TRUE(!item || item->Key.starts_with("UsageItem_") || item->Key.starts_with("Weapon_Grenade_") ||
                  item->ShopData.Price.Value == 0)
          << tier->Key << " may be his already";
    }
  }
  EXPECT_GE(keys.size(), 20u);
}

TEST_F(SeasonPass, ARewardIsPaidOnceAndOnlyWhenItIsHis) {
  OpenTrack();
  Touch(First + "Free");
  EXPECT_EQ(Purse().first, 450);
  Pass().AddPoints(50);
  EXPECT_TRUE(Lit("battlepass"));
  RunFor(1.5f);
  Touch(First + "Premium");
  EXPECT_EQ(Purse().first, 450);
  ClaimAtOnce(
      First + "Free", [] { return !OnDisk().BattlePass->ClaimedRewards.empty(); }, [] { return StoredMoney() == 550; });
  Touch("/Popups/rewards(Clone)/*Claim");
  EXPECT_FALSE(Lit("battlepass"));

  // Premium costs 30 of the 40 gold. The bracket in the searched text makes it match the season's
  // key as the last entry of a list, not the pass's own Key.
  ClaimAtOnce(
      Window + "Track/Premium/Offer/Buy", [] { return ToJson(OnDisk()).find(R"("Season1"])") != std::string::npos; },
      [] { return Purse().second == 10; });
  Touch(First + "Premium");
  Pass().TakeReward("Season1_1", RewardIndexs::Prem, "again");
  EXPECT_EQ(Purse(), std::pair(850, 10));
  EXPECT_FALSE(Lit("battlepass"));
  // A claim is stored as the tier's key and the reward's index, 0 for free and 1 for premium.
  EXPECT_EQ(ToJson(*OnDisk().BattlePass),
            R"({"Key":"Season1","ExistsPoints":50,"ClaimedRewards":["Season1_1_0","Season1_1_1"]})");
}

TEST_F(SeasonPass, AWeaponGoesIntoItsSlotAndAnUnknownTierPaysNothing) {
  for (bool equips : {false, true}) {
    // false and true serve as the indexes 0 and 1, so the two rounds take different tiers and
    // neither claim bars the other.
    BattlePassItemSO& tier = *Pass().Config->Items[equips];
    tier.PremReward.Reference = Assets::Load<GameRewards::RewardItemSO>("items/rewards/porter");
    tier.PremAutoEquip = equips;
    Pass().TakeReward(tier.Key, RewardIndexs::Prem, "test");
    EXPECT_TRUE(Owns("Weapon_Porter"));
    EXPECT_EQ(Till::Equipment().GetItemFromSlot(EquipmentSlotTypes::Special) == "Weapon_Porter", equips);
  }
  Pass().TakeReward("Gone", RewardIndexs::Free, "test");
  EXPECT_TRUE(Logged.Has("Item Gone not found in config"));
  EXPECT_EQ(Dialogs(), 2u);
  Logged.Messages.clear();
}

TEST_F(SeasonPass, WhoCannotPayForPremiumIsLedToTheStoreAndThePassIsClosed) {
  // One gold short of the price of 30.
  SetPurse(0, 29);
  OpenTrack();
  const std::string buy = Window + "Track/Premium/Offer/Buy";
  Touch(buy), GoBack(), Rest();
  EXPECT_TRUE(Shows(buy)) << "he was only told";
  Touch(buy), Touch("/Popups/shortage(Clone)/*Store");
  EXPECT_TRUE(Shows("/Menu/Safe/Pages/Store") && !Dialogs());
  EXPECT_EQ(Shortages, 2);
  EXPECT_FALSE(Pass().IsPurchased());

  Touch(Tabs + "Missions");
  EXPECT_EQ(Dialogs(), 0u);
}

TEST_F(SeasonPass, TheBarRunsOnlyOverWhatIsNewSinceHeLooked) {
  // A record that can't be read counts as nothing seen, so the bar has to run from 0 to the whole
  // 600 points.
  Preferences::SetText("bps_state", "{ damaged");
  Pass().AddPoints(600);
  OpenTrack();
  EXPECT_LT(Screen().ProgressView->FillAmount, 0.01f);
  RunFor(3.5f);
  EXPECT_EQ(Row(0).State, ItemStates::Normal);
  // After 3.5 seconds the bar has passed the first row but not yet reached the twelfth, where 600
  // points lead.
  EXPECT_EQ(Row(11).State, ItemStates::Locked);
  EXPECT_EQ(AttentionController::Current.Get(), At("/Popups/pass(Clone)")->Get<IAttentionRequest>());
  CloseDialogs();
  EXPECT_FALSE(AttentionController::IsBusy);
  EXPECT_TRUE(Preferences::GetText("bps_state").starts_with(R"({"BPKey":"Season1","Points":600,"AnimatedPoints":)"))
      << Preferences::GetText("bps_state");

  auto expectHandleOn = [this](size_t row) {
    const Rect place = RectTransform::Of(Row(row).Self())->ScreenRect();
    const float handle = Screen().ProgressHandle->Self()->Position().y;
    EXPECT_NEAR(handle, place.y + place.height / 2, 1);
    EXPECT_EQ(Row(row).State, ItemStates::Normal);
    EXPECT_EQ(Row(row + 1).State, ItemStates::Locked);
  };
  OpenTrack();
  expectHandleOn(11);
  // This leaves 100 points, which is the second row; the bar and the list follow while the screen
  // is open.
  Pass().AddPoints(-500);
  Frame::Run();
  expectHandleOn(1);
  EXPECT_TRUE(Ui::CenterOf(Row(1).FreeItemView->Self()).Tappable);
}

TEST_F(SeasonPass, ItOpensScrolledToWhereHeStands) {
  Pass().AddPoints(600);
  OpenTrack();
  RunFor(1);
  CloseDialogs();  // long before the bar has arrived
  OpenTrack();
  EXPECT_TRUE(Ui::CenterOf(Row(11).FreeItemView->Self()).Tappable);
}

TEST_F(SeasonPass, ANewSeasonBeginsFromNothingButNotForAKeyThatCantBeRead) {
  Pass().AddPoints(100);
  AppContext::Instance->UserStorage->Edit([](AppData& data) { data.BattlePass->Key = ""; });
  BattlePassManager::OfPlayer()->ReloadFromStorage(true);
  EXPECT_EQ(ToJson(*OnDisk().BattlePass), R"({"Key":"Season1","ExistsPoints":100,"ClaimedRewards":[]})");

  OpenTrack();
  CloseDialogs();
  // The points added below are 100 once more, so the bar can start from 0 only if what he last saw
  // is bound to the season's key.
  Pass().Config->DefaultData.Key = "Season2";
  BattlePassManager::OfPlayer()->ReloadFromStorage(true);
  EXPECT_FALSE(Lit("battlepass"));
  Pass().AddPoints(100);
  OpenTrack();
  EXPECT_LT(Screen().ProgressView->FillAmount, 0.01f);
}

TEST_F(SeasonPass, ButtonsComeOneAfterTheOther) {
  for (int level = 4; level <= 8; ++level) {
    LocationsService::SetGlobalLevelIndex(level);
    Scenes::Load("MainMenu"), RunFor(0.2f);
    EXPECT_EQ(Shows(Extras + "Pass"), BattlePassManager::OfPlayer()->IsUnlocked(level));
    EXPECT_EQ(Shows(Extras + "Daily"), Shows(Extras + "Pass"));  // which pay in its points
    // The awards come last, at level 8.
    EXPECT_EQ(Shows(Extras + "Awards"), level > 7);
  }
}

}  // namespace
