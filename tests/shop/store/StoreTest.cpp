/*
 * Drives the store page by taps on its tiles and reads the result back from labels, purse,
 * equipment and the data on disk. Each test opens the store through its tab or shows it directly,
 * then addresses a tile by a path that also brings it into view. What a tap costs is read from
 * Charges, and a refusal for lack of funds from Shortages, so both are emptied or reset wherever a
 * later check starts from nothing. Purses are set to the exact price, or to one less, which makes
 * a wrong charge visible at once.
 */
#include "core/attention/AppNotifications.h"
#include "engine/ui/widgets/ScrollView.h"
#include "items/ownership/ItemNotificationHandler.h"
#include "missions/adverts/RewardedVideoController.h"
#include "progression/achievements/AchievementsSystem.h"
#include "shop/store/StoreScreen.h"
#include "shop/store/VipShopItemView_Purchase.h"
#include "tests/shop/Outfitting.h"
#include "weapons/guns/Weapon_Sniper.h"

namespace {

using Slot = EquipmentSlotTypes;

struct StoreTest : Outfitting {
  // The frame after the scroll lets the list move before a caller taps or measures. The returned
  // path ends in a slash, so a child's name is simply appended. Asking for another tile scrolls
  // again, so a position read earlier may no longer hold, while the path does.
  std::string Tile(const std::string& name) {  // scrolled into sight
    Part<ScrollView>(List).ScrollTo(&Part<RectTransform>(List + "/Content/" + name));
    Frame::Run();
    return List + "/Content/" + name + "/";
  }
  const std::string List = "/Menu/Safe/Pages/Store/List";
};

TEST_F(StoreTest, EachPackOfItemsIsSoldFromItsLocationOnAndReachesItsSlotInTheWriteOfItsCharge) {
  const struct {
    std::string Tile, Key;
    Slot Into;
    int Location, Money, Gold, Count;
  } packs[] = {{"Frag", "Weapon_Grenade_FR1", Slot::Throwable1, 0, 180, 0, 3},
               {"AidKit", "UsageItem_AIDKit", Slot::Utility1, 0, 160, 0, 2},
               {"Longbow", "Weapon_Longbow", Slot::Sniper, 1, 1300, 0, 0},
               {"Harrier", "Weapon_Harrier", Slot::Sniper, 2, 4200, 0, 0},
               {"Stick", "Weapon_Grenade_Stick", Slot::Throwable1, 2, 450, 0, 3},
               {"FieldKit", "UsageItem_FieldKit", Slot::Utility1, 2, 400, 0, 2},
               {"Anvil", "Weapon_Anvil", Slot::Sniper, 3, 0, 90, 0}};
  SetPurse(99999, 999);
  Touch(Tabs + "Store");
  // First pass, with everything beyond the start still locked. Rows with Location 0 have no lock
  // and are skipped. The label counts from one, so Location 1 reads "LOCATION 2". BuyClick is
  // called directly because a locked tile shows no offer to tap, and even then nothing may be
  // charged.
  for (const auto& pack : packs) {
    if (!pack.Location) continue;
    const std::string tile = Tile(pack.Tile);
    EXPECT_EQ(Words(tile + "Lock/Why"), format("UNLOCKS AT\nLOCATION {}", pack.Location + 1));
    EXPECT_FALSE(Shows(tile + "Offer") || Shows(tile + "Equip")) << tile;
    Part<VipShopItemView_Purchase>(List + "/Content/" + pack.Tile).BuyClick();
  }
  EXPECT_EQ(Charges, "");

  // The rows stand in rising order of Location, so OpenLocations only ever moves forward here. A
  // row inserted out of order would be tried with later locations already open.
  for (const auto& [name, key, slot, location, money, gold, count] : packs) {
    SCOPED_TRACE(name);
    OpenLocations(location);
    // The page is left and entered again, so the tile is judged as a visit after the opening shows
    // it.
    Touch(Tabs + "Missions"), Touch(Tabs + "Store");
    const std::string tile = Tile(name);
    const int stock = Till::Equipment().GetItemCount(key);
    // The purse holds exactly the price. One of the two currencies is 0 in each row, so a sum of 0
    // after the tap proves the payment in either: 1300 + 0 for the Longbow, 0 + 90 for the Anvil.
    SetPurse(money, gold);
    Charges.clear();
    Tap(tile + "Offer/Buy");
    // Read right after the tap, with no rest between, so the charge and the filled slot must
    // already be saved together.
    const AppData saved = OnDisk();
    EXPECT_EQ(saved.Wallet->Get("money") + saved.Wallet->Get("gold"), 0);
    EXPECT_EQ(saved.Equipment->Characters[0].GetItemFromSlot(slot), key);
    // Count is what one purchase adds: three for Frag, so a stock of 2 would become 5. Rifles have
    // 0, as they are owned and not counted.
    EXPECT_EQ(Till::Equipment().GetItemCount(key), stock + count);
    EXPECT_TRUE(Shows(tile + "Equipped") && Shows(tile + "Card/Bought"));
    // A rifle is sold once. The purse is filled again so that a second purchase could be paid for,
    // and the comparison of Charges below then fails if it was taken twice.
    if (!count) {
      SetPurse(money, gold);
      Part<VipShopItemView_Purchase>(List + "/Content/" + name).BuyClick();
      EXPECT_TRUE(Owns(key) && Shows(tile + "Owned") && !Shows(tile + "Offer"));
    }
    EXPECT_EQ(Charges, format("{} {} for {} at vipstore; ", money + gold, gold ? "gold" : "money", key));
  }
  // Seven rows, one purchase each. The locked attempts and the repeated rifle purchases must not
  // have been counted.
  EXPECT_EQ(AchievementsSystem::GetStatG("BuyItems"), 7);

  Charges.clear();
  // These three were pushed out of their slots by later rows: Frag by Stick, AidKit by FieldKit,
  // Longbow by Harrier and then Anvil. That is why their tiles offer Equip again, and why Stick
  // loses its Equipped mark once Frag returns.
  for (const auto& pack : {packs[0], packs[1], packs[2]}) {
    Touch(Tile(pack.Tile) + "Equip");
    EXPECT_EQ(Till::Equipment().GetItemFromSlot(pack.Into), pack.Key);
  }
  EXPECT_TRUE(Shows(Tile("Stick") + "Equip") && !Shows(Tile("Stick") + "Equipped"));
  EXPECT_EQ(Charges, "");
}

TEST_F(StoreTest, EverySniperRifleBeatsTheOneThatALookoutLendsForNothing) {
  const Weapon_Sniper& lent = *Assets::Load<Object>("stop/scope")->GetInChildren<Weapon_Sniper>(true);
  for (const char* kind : {"longbow", "harrier", "anvil"}) {
    const Weapon_Sniper& own = *Assets::Load<Object>(format("weapons/{}", kind))->Get<Weapon_Sniper>();
    // Being better in one of the two figures is enough, but it must be strictly better. A rifle
    // that only equals the lent one in both fails.
    EXPECT_TRUE(own.FireRate > lent.FireRate || own.Damage > lent.Damage) << kind;
  }
}

TEST_F(StoreTest, WhatHeWasGivenBeforeItIsSoldCanBeEquippedBesideItsLock) {
  // One piece is given while the Stick's location is still closed, so the tile has to show the
  // lock's words and the Equip button together.
  Till::Equipment().AddItemCount("Weapon_Grenade_Stick", 1, true);
  Touch(Tabs + "Store");
  const std::string tile = Tile("Stick");
  EXPECT_LE(Pixels(tile + "Lock/Why").Top(), Pixels(tile + "Equip").y);
  EXPECT_FALSE(Shows(tile + "Lock/Icon"));
  Touch(tile + "Equip");
  EXPECT_TRUE(Shows(tile + "Equipped") && Shows(tile + "Lock/Why") && !Shows(tile + "Lock/Icon"));
  // The Anvil was not given, so its lock keeps the icon. This shows that the missing icon above
  // comes from owning the item.
  EXPECT_TRUE(Shows(Tile("Anvil") + "Lock/Icon"));
}

TEST_F(StoreTest, CurrenciesAreChangedAsTheirTilesSayAndNoRoundTripPays) {
  Touch(Tabs + "Store");
  // Sums are grouped by spaces, and stoi stops at the first one: "6 000" would be read as 6. The
  // text is taken by value, so the erasing works on a copy.
  auto number = [](std::string text) { return std::erase(text, ' '), std::stoi(text); };
  // Both start at the far end of their range, so the first tile of each shelf replaces them.
  float mostForGold = 0, leastForGold = 1e9f;
  for (std::string shelf : {"Money/", "Gold/"})
    for (std::string size : {"Small", "Medium", "Large"}) {
      const std::string tile = Tile(shelf + size);
      const int price = number(Words(tile + "Foot/Buy/Row/Sum")), amount = number(Words(tile + "Card/Amount"));
      const bool gold = shelf == "Gold/";
      // Gold tiles are paid in money and money tiles in gold, and the purse holds one unit too
      // little of that currency. The tap must leave it untouched and report one shortage; exchange
      // puts the counter back to 0 for the next tile.
      SetPurse(gold ? price - 1 : 0, gold ? 0 : price - 1);
      const auto before = Purse();
      Touch(tile + "Foot/Buy");
      EXPECT_EQ(Purse(), before);
      EXPECT_EQ(std::exchange(Shortages, 0), 1);
      CloseDialogs();

      SetPurse(gold ? price : 0, gold ? 0 : price);
      Touch(tile + "Foot/Buy");
      EXPECT_EQ(Purse(), gold ? std::pair(0, amount) : std::pair(amount, 0)) << tile;
      // Both ratios are money per gold. If 10 gold fetched 1000 money and 10 gold cost 1200, they
      // would be 100 and 120, and a round trip would lose 200. Equal ratios fail too, since the
      // comparison below is strict.
      if (gold) leastForGold = std::min(leastForGold, float(price) / float(amount));
      else mostForGold = std::max(mostForGold, float(amount) / float(price));
    }
  EXPECT_LT(mostForGold, leastForGold);
  EXPECT_EQ(Words(Tile("Gold/Large") + "Foot/Buy/Row/Sum"), "6 000");
}

TEST_F(StoreTest, ItOpensAtTheCurrencyThatIsAskedFor) {
  using GamePurchases::CurrencyTypes;
  for (auto [currency, header] :
       {std::pair{CurrencyTypes::Gold, "GoldHeader"}, {CurrencyTypes::Money, "MoneyHeader"}}) {
    Part<StoreScreen>("/Menu/Safe/Pages/Store").ShowTab(currency);
    // The scroll has to settle before the header's edge is compared with the list's, within one
    // pixel.
    Rest();
    EXPECT_NEAR(Pixels(List + "/Content/" + header).Top(), Pixels(List).Top(), 1) << header;
  }
}

TEST_F(StoreTest, VideosFillGrenadesUpAndCountTowardsAKitAndGold) {
  Till::Equipment().SetItemCount("Weapon_Grenade_FR1", 2, true);
  Touch(Tabs + "Store");
  // Raises the event that ends a video, so the reward is given without one being played.
  auto watch = [&](const std::string& tile) {
    Part<RewardedVideoController>(List + "/Content/Free/" + tile).EndVideoComplete.Raise();
  };
  const std::string free = Tile("Free");
  EXPECT_TRUE(Shows(free + "Grenade/Foot/Watch"));
  watch("Grenade");
  EXPECT_EQ(Words(free + "Grenade/Card/Amount"), "HAVE: 3/3");
  Rest();
  EXPECT_FALSE(Shows(free + "Grenade/Foot/Watch"));
  // A stock above the limit of 3 is shown as it is and not cut down to 3/3.
  Till::Equipment().SetItemCount("Weapon_Grenade_FR1", 10, true);
  EXPECT_EQ(Words(free + "Grenade/Card/Amount"), "HAVE: 10/3");

  std::string seen;
  // The kit pays on every second video and the gold on every third, and the progress then starts
  // again at 0. So the kit's count goes from x2 to x3 at the second round, gold rises from 10 to
  // 12 at the third, and one video remains noted towards the next kit.
  for (int i = 0; i < 3; ++i) {
    watch("Kit"), watch("Gold");
    seen += format("{} {} {} {}; ", Words(free + "Kit/Foot/Watch/Label"), Words(free + "Kit/Card/Amount"),
                   Words(free + "Gold/Foot/Watch/Label"), Purse().second);
  }
  EXPECT_EQ(seen, "1/2 HAVE: x2 1/3 10; 0/2 HAVE: x3 2/3 10; 1/2 HAVE: x3 0/3 12; ");
  EXPECT_EQ(Preferences::GetInt("SummaryReward_ShopReward_AIDKit"), 1);
}

TEST_F(StoreTest, ANewRifleLightsTheStoresTabUntilHeHasSeenIt) {
  OpenLocations(1);
  ItemNotificationHandler::ShowItemNotification(Item("Weapon_Longbow"));
  EXPECT_TRUE(Shows(Tabs + "Store/New/Mark"));
  EXPECT_FALSE(Shows(Tabs + "Armoury/New/Mark"));
  Touch(Tabs + "Store");
  EXPECT_TRUE(Shows(Tile("Longbow") + "New/Mark"));
  // The mark is still there while the store is open. Only after the page is left must the
  // notification be gone.
  Touch(Tabs + "Missions");
  EXPECT_FALSE(AppNotifications::Instance->IsActive("new_weapon"));
}

}  // namespace
