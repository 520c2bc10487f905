/*
 * Plays a random but repeatable run of purchases, upgrades, rewards and uses, and checks the
 * profile against independent books after each step. The wallet's UpdateEvent brings every record
 * it raises to Books::Enter, while counts that change without a payment are entered by the loop
 * itself. Now and then the profile is restarted from its storage but the books are kept, so
 * whatever was not saved shows up as a difference.
 */
#include <map>
#include <set>

#include "engine/data/Preferences.h"
#include "items/RewardDataApplyer.h"
#include "tests/items/Profile.h"

namespace {

using namespace GameRewards;
using GamePurchases::TransactionData;
using Actions = TransactionData::SpendActions;

// Keeps the player's books by the transaction records alone.
struct Books {
  // These must agree with the StartValues in Profile::Start and the StartedItems of the equipment
  // config.
  std::map<std::string, int64_t> Money{{"money", 500}, {"gold", 10}};
  std::map<std::string, int> Counts{{"Weapon_Grenade", 3}, {"UsageItem_AIDKit", 2}};
  std::map<std::string, int> Levels;
  std::set<std::string> Owned;

  // A record holds the balance from before its change: after 500 - 300 = 200, the next record in
  // that currency must say 200.
  void Enter(const TransactionData& record) {
    int64_t& balance = Money[record.CurrencyType];
    EXPECT_EQ(record.CurrentValue, balance) << record.Source << " " << record.Product;
    if (record.TransactionType == TransactionData::TransactionTypes::earn) balance += record.Value;
    if (record.TransactionType != TransactionData::TransactionTypes::spend) return;
    balance -= record.Value;
    EXPECT_GE(balance, 0) << record.Product;
    // Upgrades come first, as their product may also be a key that is bought. A counted thing may
    // be paid for repeatedly, any other only once.
    if (record.Action == "upgrade") ++Levels[record.Product];
    else if (Counts.contains(record.Product)) ++Counts[record.Product];
    else EXPECT_TRUE(Owned.insert(record.Product).second) << record.Product << " was paid twice";
  }

  void Compare(const Profile& profile) const {
    for (const auto& [id, balance] : Money) EXPECT_EQ(profile.Wallet->GetCount(id), balance) << id;
    for (const auto& [key, count] : Counts) EXPECT_EQ(profile.Equipment->GetItemCount(key), count) << key;
    // Goes through the whole catalogue and not just Levels, so a level that nobody paid for is
    // found as well.
    for (ItemDataSO* item : ItemsRepository::GetAllFromType<ItemDataSO>()) {
      auto level = Levels.find(item->Key);
      EXPECT_EQ(ItemsRepository::Availability->GetUpgradeLevel(item), level == Levels.end() ? 0 : level->second)
          << item->Key;
    }
    const std::vector<std::string>& saved = profile.Data().Purchases->Items;
    EXPECT_EQ(std::set<std::string>(saved.begin(), saved.end()), Owned);
    // The sets hide duplicates; the sizes bring them out.
    EXPECT_EQ(saved.size(), Owned.size());
  }
};

// The shop's own order of calls: the money first, then what it bought.
void Buy(Profile& profile, ItemDataSO* item) {
  const GamePurchases::PriceItem& price = item->ShopData.Price;
  // The same keys as in Books::Counts: these can be bought again and again, the rest only while
  // not yet owned.
  bool countable = item->Key == "Weapon_Grenade" || item->Key == "UsageItem_AIDKit";
  if (!countable && ItemsRepository::Availability->IsPurchased(item)) return;
  // If the money doesn't suffice, nothing is handed out.
  if (!profile.Wallet->TrySpend(price.Value, TransactionData::CreateSpend(price.Type, item->Key, Actions::buy, "store"),
                                true))
    return;
  if (countable) profile.Equipment->AddItemCount(item->Key, 1, true);
  else ItemsRepository::Availability->Buy(item);
}

void Upgrade(Profile& profile, ItemDataSO* item) {
  if (!item->Upgrades.IsUpgradeable() || !item->Upgrades.CanNextUpgrade(item)) return;
  int next = item->Upgrades.GetUpgradeIndexNext(item);
  // The price is that of the stage to be reached: the rifle's stage 1 costs 100 and stage 2 costs
  // 250, its gold price being passed over.
  int price = item->Upgrades.GetUpgradeStage(next).GetPrice(GamePurchases::CurrencyTypes::Money).Value;
  if (profile.Wallet->TrySpend(price, TransactionData::CreateSpend("money", item->Key, Actions::upgrade, "store"),
                               true))
    item->Upgrades.SetUpgradeLevel(item, next);
}

// A new player shops, upgrades, is rewarded and uses things up, and the program dies between any two of these.
TEST(Ledger, AddsUpWhateverThePlayerDoes) {
  LoadCatalogue();
  for (uint64_t seed = 1; seed <= 3; ++seed) {
    SCOPED_TRACE(format("seed {}", seed));
    Random::Seed(seed);
    // Must come before the Profile, which would otherwise load the save of the previous seed.
    Preferences::DeleteAll();
    Profile profile;
    Books books;
    // A restart makes a new wallet without listeners, so this is called again after each one. It
    // looks up profile.Wallet at the time of the call.
    auto listen = [&] {
      profile.Wallet->UpdateEvent.Add(nullptr, [&](TransactionData record) { books.Enter(record); });
    };
    listen();
    std::vector<ItemDataSO*> items = ItemsRepository::GetAllFromType<ItemDataSO>();
    // Commands without effect, such as a purchase that is too dear, don't count towards the 100.
    // The first failure ends the run, as later comparisons would only repeat it.
    for (int done = 0; done < 100 && !testing::Test::HasFailure();) {  // commands that changed something
      ItemDataSO* item = items[size_t(Random::Range(0, int(items.size())))];
      int64_t before = profile.Data().Revision;
      // The upper bound is excluded, so this gives 0 to 5, and buying is twice as likely as any
      // other command.
      switch (Random::Range(0, 6)) {
        case 0:
        case 1: Buy(profile, item); break;
        case 2: Upgrade(profile, item); break;
        case 3: {
          RewardData reward = Authored<RewardData>(R"({ "ItemType": "Currency", "CurrencyType": "Gold" })");
          // Two rewards in three are money. The count below may be 0, which must not upset the
          // books either.
          if (Random::Range(0, 3)) reward.CurrencyType = GamePurchases::CurrencyTypes::Money;
          reward.Count = Random::Range(0, 90);
          RewardDataApplyer::ApplyReward(reward, "win_screen");
          break;
        }
        case 4: {
          if (!books.Counts.contains(item->Key)) break;
          RewardData reward = Authored<RewardData>(R"({ "ItemType": "Item", "ItemAction": "AddCount" })");
          reward.ItemRef = item;
          reward.Count = Random::Range(1, 4);
          RewardDataApplyer::ApplyReward(reward, "case");
          // A gift of items isn't paid for, so no spending record would add it.
          books.Counts[item->Key] += reward.Count;
          break;
        }
        case 5:
          // Takes off what TryUseItem returns, so a refused use leaves the count as it is.
          if (books.Counts.contains(item->Key)) books.Counts[item->Key] -= profile.Equipment->TryUseItem(item->Key, 1);
          break;
      }
      done += profile.Data().Revision != before;
      // Compares the running profile first, then after a restart the stored one, which tells a
      // wrong change from one that wasn't saved.
      books.Compare(profile);
      if (Random::Range(0, 2)) {
        profile.Restart();
        listen();
        books.Compare(profile);
      }
    }
  }
}

}  // namespace
