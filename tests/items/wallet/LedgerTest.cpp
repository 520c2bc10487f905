/*
 * Plays random purchases, upgrades, rewards and uses of items and keeps separate books beside the
 * game. Money reaches the books through the wallet's update event, while the test itself enters
 * the items that are rewarded or used up. After each command, and again after each restart, the
 * books are compared with the stored data, so a change that was missed, doubled or not saved shows
 * up at once.
 */
#include "engine/data/Preferences.h"
#include "items/rewards/RewardDataApplyer.h"
#include "tests/items/Books.h"
#include "tests/items/Profile.h"

namespace {

using namespace GameRewards;
using GamePurchases::TransactionData;
using Actions = TransactionData::SpendActions;

// The shop's own order of calls: the money first, then what it bought.
void Buy(Profile& profile, ItemDataSO* item) {
  const GamePurchases::PriceItem& price = item->ShopData.Price;
  // These two are bought by the piece, so owning one doesn't prevent the next purchase as it does
  // for other items.
  bool countable = item->Key == "Weapon_Grenade" || item->Key == "UsageItem_AIDKit";
  if (!countable && ItemsRepository::Availability->IsPurchased(item)) return;
  if (!profile.Wallet->TrySpend(price.Value, TransactionData::CreateSpend(price.Type, item->Key, Actions::buy, "store"),
                                true))
    return;
  ItemsRepository::Availability->Buy(item);
  if (countable) profile.Equipment->AddItemCount(item->Key, 1, true);
}

void Upgrade(Profile& profile, ItemDataSO* item) {
  // Asked first, because the next stage and its price are looked up without another check.
  if (!item->Upgrades.IsUpgradeable() || !item->Upgrades.CanNextUpgrade(item)) return;
  int next = item->Upgrades.GetUpgradeIndexNext(item);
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
    // Each seed begins with a new player, so this has to happen before the profile is built.
    Preferences::DeleteAll();
    Profile profile;
    // The opening counts are those a new player is given.
    Books books({{"Weapon_Grenade", 3}, {"UsageItem_AIDKit", 2}});
    auto listen = [&] {
      profile.Wallet->UpdateEvent.Add(nullptr, [&](TransactionData record) { books.Enter(record); });
    };
    listen();
    std::vector<ItemDataSO*> items = ItemsRepository::GetAllFromType<ItemDataSO>();
    // Refused commands leave the revision alone and don't count, so a run goes on until 100 have
    // had an effect. It also ends at the first failure, before later steps pile up more.
    for (int done = 0; done < 100 && !testing::Test::HasFailure();) {  // commands that changed something
      ItemDataSO* item = items[size_t(Random::Range(0, int(items.size())))];
      int64_t before = profile.Data().Revision;
      switch (Random::Range(0, 6)) {
        case 0:
        case 1: Buy(profile, item); break;
        case 2: Upgrade(profile, item); break;
        case 3: {
          RewardData reward = Authored<RewardData>(R"({ "ItemType": "Currency", "CurrencyType": "Gold" })");
          // The upper bound isn't included, so two out of three rewards are money and the rest
          // gold.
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
          books.Counts[item->Key] += reward.Count;
          break;
        }
        case 5:
          // The result is subtracted as a number: 1 if the item was used, 0 if there was none
          // left.
          if (books.Counts.contains(item->Key)) books.Counts[item->Key] -= profile.Equipment->TryUseItem(item->Key, 1);
          break;
      }
      done += profile.Data().Revision != before;
      books.Compare(profile.Data());
      if (Random::Range(0, 2)) {
        profile.Restart();
        // The restarted profile needs the listener again, or the books would miss all later
        // payments.
        listen();
        books.Compare(profile.Data());
      }
    }
  }
}

}  // namespace
