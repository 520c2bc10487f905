/*
 * Sells one thing of each kind at each place that sells it and checks the purse to the last coin.
 * Every row of the table goes through the same steps: too little money, the exact price, then
 * another visit with twice the price. Approach finds the way to the button for a row, and Holds
 * reads what the player has afterwards.
 */
#include "core/startup/AppContext.h"
#include "engine/ui/widgets/ScrollView.h"
#include "items/ownership/PurchasesManager.h"
#include "tests/shop/Outfitting.h"

namespace {

struct Counter {
  const char* Shelf;
  const char* Key;
  // Zero stands for a thing that is owned once and for all. Any other number is how many pieces
  // one purchase adds.
  int Pieces = 0;  // of what is counted
  friend void PrintTo(const Counter& counter, std::ostream* out) { *out << counter.Key << " " << counter.Shelf; }
};

struct Counters : Outfitting, testing::WithParamInterface<Counter> {
  // Goes there as a player does, and returns the button that sells the thing.
  std::string Approach() {
    const std::string shelf = GetParam().Shelf, key = GetParam().Key;
    if (shelf == "Store") {
      Touch(Tabs + "Store");
      // Tiles in the store have names of their own, so the keys are translated. Whatever is not
      // named here ends at the drone, and a new store row needs its own case.
      const std::string tile = format("/Menu/Safe/Pages/Store/List/Content/{}", key == "Weapon_Longbow" ? "Longbow"
                                                                                : key == "Season1"      ? "Pass"
                                                                                                        : "Drone");
      Part<ScrollView>("/Menu/Safe/Pages/Store/List").ScrollTo(&Part<RectTransform>(tile));
      Frame::Run();
      return tile + "/Offer/Buy";
    }
    Equipment().ShowTab();
    if (shelf == "Supplies") Equipment().ShowAmmoWithItem(Item(key));
    else if (shelf == "Skins") Equipment().ShowCloth();
    else if (shelf == "Charms") Equipment().ShowCharms(EquipmentSlotTypes::Main);
    else Equipment().OpenShopItem(Item(key));
    Rest();
    // Skins and charms are opened without an item, so the card has to be tapped. The other ways
    // already select it.
    if (shelf == "Skins") Touch(Skins + "Panel/Pages/Skins/Content/" + key);
    if (shelf == "Charms") Touch(Sections + "Charms/Panel/Pages/List/Content/" + key);
    const bool gold = Item(key)->ShopData.Price.Type == GamePurchases::CurrencyTypes::Gold;
    return format("{}{}/Panel/Controls/Buy/{}", Sections, shelf == "Supplies" ? "Weapons" : shelf,
                  gold ? "Gold" : "Money");
  }
  // With two fingers.
  static void TapTwiceInAFrame(const std::string& button) {
    // Both fingers go down in one frame and up in the next, so the second tap arrives before the
    // first can have changed the screen.
    const Vec2 at = Ui::CenterOf(At(button)).Pixel;
    Input::Press(0, at), Input::Press(1, at), Frame::Run();
    Input::Release(0), Input::Release(1), Frame::Run();
  }
  static std::pair<bool, int> Holds() {
    return {AppContext::Instance->Purchases->IsPurchased(GetParam().Key),
            Till::Equipment().GetItemCount(GetParam().Key)};
  }
};

TEST_P(Counters, TakeTheExactPriceOnceAndNothingFromWhoIsShort) {
  const int pieces = GetParam().Pieces;
  // The season pass is not looked up as an item, so its price is written here.
  const GamePurchases::PriceItem each = GetParam().Key == std::string("Season1")
                                            ? GamePurchases::PriceItem{GamePurchases::CurrencyTypes::Gold, 30}
                                            : Item(GetParam().Key)->ShopData.Price;
  // The price is per piece: three drones cost three times the item's price, while a count of 0
  // still costs it once.
  const int price = each.Value * std::max(pieces, 1);
  // Fills only the currency of the price and empties the other, so a charge in the wrong one
  // cannot go through.
  auto fill = [&](int value) {
    const bool gold = each.Type == GamePurchases::CurrencyTypes::Gold;
    SetPurse(gold ? 0 : value, gold ? value : 0);
    return Purse();
  };
  OpenLocations(3);
  while (LocationsService::GetGlobalLevelIndex() < 7) LocationsService::IncrementGlobalLevelIndex();  // for the pass
  // An empty purse and one that lacks a single coin must both be refused, with one shortage each.
  // The exchange below sets the counter back for the next round.
  for (int purse : {0, price - 1}) {
    const auto before = fill(purse);
    Touch(Approach());
    EXPECT_EQ(Purse(), before);
    EXPECT_EQ(Holds(), std::pair(false, 0));
    EXPECT_EQ(std::exchange(Shortages, 0), 1);
    CloseDialogs();
  }
  fill(price);
  TapTwiceInAFrame(Approach());
  EXPECT_EQ(Purse(), std::pair(0, 0));
  EXPECT_EQ(Holds(), std::pair(true, pieces));
  EXPECT_EQ(Shortages, 0);
  CloseDialogs();

  // What is counted is sold again, but a double tap buys it once.
  fill(2 * price);
  Charges.clear();
  const std::string button = Approach();
  TapTwiceInAFrame(button);
  EXPECT_EQ(Holds(), std::pair(true, 2 * pieces));
  EXPECT_EQ(Charges == "", pieces == 0);
  if (!pieces) return;
  // After a pause the same button counts as a new wish. The pieces go from two purchases to three,
  // again one for two fingers.
  RunFor(0.2f), TapTwiceInAFrame(button);
  EXPECT_EQ(Holds(), std::pair(true, 3 * pieces)) << "he wants several";
}

// The names join key and shelf, as in Weapon_AKMInWeapons, because the test library wants them
// unique and without spaces or slashes.
INSTANTIATE_TEST_SUITE_P(Goods, Counters,
                         testing::Values(Counter{"Weapons", "Weapon_AKM"}, Counter{"Weapons", "Weapon_Salamander"},
                                         Counter{"Outfits", "Outfit_FilterMask"}, Counter{"Skins", "Skin_Pine"},
                                         Counter{"Charms", "Charm_Tags"},
                                         Counter{"Supplies", "Weapon_Grenade_Stick", 1},
                                         Counter{"Supplies", "UsageItem_FieldKit", 1},
                                         Counter{"Store", "Weapon_Longbow"}, Counter{"Store", "Weapon_Drone_Attack", 3},
                                         Counter{"Store", "Season1"}),
                         [](const auto& row) { return format("{}In{}", row.param.Key, row.param.Shelf); });

}  // namespace
