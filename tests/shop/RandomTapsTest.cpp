/*
 * Lets a random finger loose in the shops and checks after its moves that money and goods agree.
 * The test keeps its own balances from the wallet's events and compares them with the purse, then
 * compares the player's holdings before and after a move with the products paid for. At the end
 * the saved wallet must hold the same money.
 */
#include <map>

#include "items/catalogue/ItemsListSO.h"
#include "missions/adverts/RewardedVideoController.h"
#include "tests/shop/RandomFinger.h"

namespace {

struct Means {
  const char* Name;
  int Money, Gold;
  int LeastDeals, LeastShortages;  // or the finger has got stuck somewhere
  friend void PrintTo(const Means& means, std::ostream* out) { *out << means.Name; }
};

// In a menu where all shelves are open.
class RandomTaps : public RandomFinger, public testing::WithParamInterface<Means> {
 protected:
  using Holdings = std::map<std::string, int>;  // by item: whether he owns it, its level and its count, added up

  static Holdings Held() {
    Holdings held;
    // An upgrade raises the level and a purchase raises ownership or count, so the sum goes up
    // with either.
    for (const ItemDataSO* item : Assets::Load<ItemsListSO>("ItemsDatabase")->GetItemsOfType<ItemDataSO>())
      held[item->Key] = ItemsRepository::Availability->IsPurchased(item) +
                        ItemsRepository::Availability->GetUpgradeLevel(item) +
                        Till::Equipment().GetItemCount(item->Key);
    return held;
  }
  static bool InAShop() { return Shows("/Menu/Safe/Pages/Equipment") || Shows("/Menu/Safe/Pages/Store"); }
};

TEST_P(RandomTaps, TenMinutesOfThemKeepTheBooks) {
  OpenLocations(3);
  SetPurse(GetParam().Money, GetParam().Gold);
  Clock::SetStep(0.1);
  std::map<std::string, int> balances{{"money", GetParam().Money}, {"gold", GetParam().Gold}};
  std::set<std::string> paid, earnedBy;
  Till::Wallet().UpdateEvent.Add(nullptr, [&](TransactionData record) {
    const bool spent = record.TransactionType == TransactionData::TransactionTypes::spend;
    spent ? paid.insert(record.Product) : earnedBy.insert(record.Source);
    // The balance is brought up to date inside the check, so a purse that dips below zero between
    // two transactions is caught too.
    EXPECT_GE(balances[record.CurrencyType] += spent ? -record.Value : record.Value, 0) << record.Product;
  });

  bool watched = false;
  // Controllers are looked up again in each round, since a reloaded scene has new ones. The ids
  // keep one from being listened to twice.
  std::set<uint32_t> heard;
  auto hearOfVideos = [&] {
    for (RewardedVideoController* video : Scenes::FindAll<RewardedVideoController>(true))
      if (heard.insert(video->Id()).second) video->EndVideoComplete.Add(nullptr, [&] { watched = true; });
  };

  int deals = 0;
  for (const double end = Clock::Real() + 600; Clock::Real() < end && !HasFailure();) {
    if (Scenes::Active()->Name != "MainMenu") Scenes::Load("MainMenu"), Frame::Run(3);  // he left all the same
    hearOfVideos();                                                                     // or came back by himself
    const Holdings before = Held();
    const bool shopping = InAShop();
    paid.clear(), earnedBy.clear();
    DoSomething();
    EXPECT_EQ(Purse(), std::pair(balances["money"], balances["gold"]));
    // The exchange stands first, so the flag is reset even when the round is skipped for being
    // outside a shop.
    if (std::exchange(watched, false) || !shopping) continue;  // videos pay, and elsewhere there are gifts

    deals += int(paid.size());
    for (const auto& [key, held] : Held()) {
      EXPECT_GE(held, before.at(key)) << key;
      // An item must grow exactly when it was paid for. The erase answers that and also strikes
      // the item off, so that only products which aren't items remain for the last comparison.
      EXPECT_EQ(held > before.at(key), paid.erase(key) == 1) << key;
    }
    EXPECT_EQ(paid, earnedBy);  // what is left are the packs of money and gold
  }
  EXPECT_GE(deals, GetParam().LeastDeals);
  EXPECT_GE(Shortages, GetParam().LeastShortages);
  EXPECT_EQ(OnDisk().Wallet.value().Get("money"), balances["money"]);
}

// The full purse has to bring at least 20 deals, and the empty one has to be refused at least 10
// times.
INSTANTIATE_TEST_SUITE_P(Purses, RandomTaps,
                         testing::Values(Means{"Full", 900000, 9000, 20, 0}, Means{"Empty", 0, 0, 0, 10}),
                         [](auto each) { return each.param.Name; });

}  // namespace
