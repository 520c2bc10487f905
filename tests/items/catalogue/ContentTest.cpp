/*
 * Checks the shipped content itself instead of small samples: it starts the game at the main menu,
 * walks the loaded items and compares prices, strength and rewards with one another. The last test
 * replays the balance table as one long playthrough, row after row on the same wallet, equipment
 * and purchases, so a wrong number in one row also shifts the rows after it. Helpers reduce an
 * item to a price or a strength so that unlike items can be compared.
 */
#include <map>
#include <sstream>

#include "engine/data/Files.h"
#include "items/rewards/RewardDataApplyer.h"
#include "progression/cases/LootboxDataSO.h"
#include "tests/StartUp.h"
#include "tests/items/Profile.h"
#include "weapons/base/WeaponDataSO.h"

// The game's own catalogue: what a slip in its files would do to players.
namespace {

using GamePurchases::CurrencyTypes;
using Slots = PlayerEquipment::SlotTypes;

// Counts money alone: a stage priced in another currency gives 0 here, and so fails the check for
// rising prices.
int PriceOfLevel(const ItemDataSO* item, int level) {
  return item->Upgrades.GetUpgradeStage(level).GetPrice(CurrencyTypes::Money).Value;
}

// What the menus compare items by.
int Strength(const ItemDataSO* item, int level) {
  // Expects an outfit or a weapon; for anything else the weapon pointer below would be null. The
  // first test skips other items before it asks. Throwables are compared by the damage of one
  // piece instead of total damage.
  if (auto* outfit = dynamic_cast<const OutfitDataSO*>(item)) return outfit->GetHealth(level);
  auto* weapon = dynamic_cast<const WeaponDataSO*>(item);
  return weapon->AllowedSlot == Slots::Throwable1 ? int(weapon->GetDamage(level)) : weapon->GetTotalDamage(level);
}

TEST(GameCatalogue, HasNothingForFreeAndNoUpgradeInVain) {
  LogCatcher log;
  Play("MainMenu");
  const std::vector<ItemDataSO*> items = ItemsRepository::GetAllFromType<ItemDataSO>();
  for (const std::string& file : Assets::Keys(IdOf<DataAsset>()))
    if (auto* item = dynamic_cast<ItemDataSO*>(Assets::Load<DataAsset>(file))) {
      // What only a level hands out lies elsewhere.
      EXPECT_EQ(ItemsRepository::IsExist(item->Key), file.starts_with("items/")) << file;
    }
  // Items are visited in the order the repository returns them, and each has to beat the one
  // before it in its slot. Reordering the catalogue can therefore break this test without any
  // number changing.
  std::map<std::string, int> strongest;  // of each slot, so far
  for (const ItemDataSO* item : items) {
    SCOPED_TRACE(item->Key);
    const ItemShopData& shop = item->ShopData;
    if (!shop.IsActive) continue;
    EXPECT_TRUE(item->Icon && shop.Icon && !shop.Name.empty() && !shop.Description.empty());
    // An item that can be both hidden and locked is handed out by the game, so it must not carry a
    // price.
    bool given =
        HasFlag(shop.States, ItemShopStateFlags::CanBeHidden) && HasFlag(shop.States, ItemShopStateFlags::CanBeLocked);
    auto* weapon = dynamic_cast<const WeaponDataSO*>(item);
    // Things used up by the piece are sold again and again, so AlwaysPurchased doesn't make them
    // free.
    const bool counted = weapon ? weapon->IsThrown() : item->Key.starts_with("UsageItem_");
    bool sold = !given && (counted || !HasFlag(shop.States, ItemShopStateFlags::AlwaysPurchased)) &&
                !HasFlag(shop.States, ItemShopStateFlags::AlwaysLocked);
    // Holds both ways: a sold item must have a price, and an item that isn't sold must not.
    EXPECT_EQ(shop.Price.Value > 0, sold);
    if (item->Key.starts_with("UsageItem_")) {
      EXPECT_TRUE(item->GetStaticParameter("Health"));
    }
    if (auto* box = dynamic_cast<const LootboxDataSO*>(item)) {
      EXPECT_TRUE(box->UnlockTime > 0 && box->OpenNowPrice.Value > 0);
    }
    auto* outfit = dynamic_cast<const OutfitDataSO*>(item);
    if (!weapon && !outfit) continue;
    // Stops the test on failure, because the loop below goes through the upgrade table.
    ASSERT_TRUE(item->Upgrades.IsUpgradeable());
    int& before = strongest[weapon ? NameOf(weapon->AllowedSlot) : NameOf(outfit->OutfitType)];
    // The exchange stores this item's strength and returns the previous one. A new slot starts at
    // 0, so its first item needs a strength above 0.
    EXPECT_GT(Strength(item, 0), std::exchange(before, Strength(item, 0)));
    for (int level = 1; level <= item->Upgrades.UpgradeTable->GetMaxLevel(); ++level) {
      EXPECT_GT(PriceOfLevel(item, level), PriceOfLevel(item, level - 1)) << level;
      EXPECT_GT(Strength(item, level), Strength(item, level - 1)) << level;
    }
  }
  EXPECT_FALSE(log.Has(" not found ")) << "a table lacks a parameter";
}

// A card shows firepower; what he feels is damage a second.
TEST(GameCatalogue, MoreFirepowerIsFeltAndEachShelfHasAMainGunThatBeatsAllBefore) {
  Play("MainMenu");
  const std::vector<WeaponDataSO*> guns = ItemsRepository::GetAllFromType<WeaponDataSO>();
  // Keyed by unlock location in ascending order, which the comparison at the end relies on.
  std::map<int, std::pair<int, int>> shelves;  // of main guns for money: the best as bought, and once it is improved
  for (const WeaponDataSO* gun : guns) {
    // Relies on the numeric order of the slots: those after Special are left out, and so is
    // Sniper.
    if (gun->AllowedSlot > Slots::Special || gun->AllowedSlot == Slots::Sniper) continue;
    const int last = gun->Upgrades.UpgradeTable->GetMaxLevel();
    for (const WeaponDataSO* other : guns)
      for (int level = 0; other->AllowedSlot == gun->AllowedSlot && level <= last; ++level)
        for (int its = 0; its <= last; ++its)
          if (gun->GetTotalDamage(level) > other->GetTotalDamage(its)) {
            // A gun with more total damage may fall up to a tenth short in damage a second:
            // against 200 it needs more than 180. The pairs include the gun itself at its other
            // levels.
            EXPECT_GT(float(gun->GetDPS(level)), 0.9f * float(other->GetDPS(its)))
                << gun->Key << " at " << level << ", " << other->Key << " at " << its;
          }
    if (gun->AllowedSlot != Slots::Main || gun->ShopData.Price.Type != CurrencyTypes::Money) continue;
    auto& [bought, improved] = shelves[gun->ShopData.UnlockLocationIndex];
    bought = std::max(bought, gun->GetDPS(0)), improved = std::max(improved, gun->GetDPS(last));
  }
  int before = 0;
  // The best gun of a shelf, as bought, must beat the fully improved best of the shelf before. If
  // one shelf ends at 300, the next must start above 300, and its own improved value then becomes
  // the bar.
  for (auto [shelf, best] : shelves) EXPECT_GT(best.first, std::exchange(before, best.second)) << shelf;
}

TEST(GameCatalogue, WhatIsGivenByThePieceCanBeUpgraded) {
  Play("MainMenu");
  for (const std::string& file : Assets::Keys(IdOf<DataAsset>())) {
    auto* reward = dynamic_cast<GameRewards::RewardItemSO*>(Assets::Load<DataAsset>(file));
    // Rewards without an item, or with one that has no upgrades, have nothing to prove here. The
    // others must leave the item owned, not merely counted.
    if (!reward || !reward->Data.ItemRef || !reward->Data.ItemRef->Upgrades.IsUpgradeable()) continue;
    GameRewards::RewardDataApplyer::ApplyReward(reward->Data, "test");
    EXPECT_TRUE(ItemsRepository::Availability->IsPurchased(reward->Data.ItemRef.Get())) << file;
  }
}

std::vector<std::string> Cut(const std::string& text, char at) {
  std::vector<std::string> parts;
  std::istringstream stream(text);
  // Skipping white space before each part trims its start and drops blank lines when cutting at
  // line ends. An empty cell stays as an empty part, so columns don't shift: " 1 |  | 20 |" gives
  // "1", "" and "20".
  for (std::string part; std::getline(stream >> std::ws, part, at);)
    parts.push_back(part.substr(0, part.find_last_not_of(' ') + 1));
  return parts;
}

TEST(GameCatalogue, CostsWhatTheBalanceTableSays) {
  Play("MainMenu");
  UserData& user = *AppContext::Instance->UserDataModule;
  ItemAvailabilityService& has = *ItemsRepository::Availability;
  std::map<std::string, ItemDataSO*> byName;
  // The table names items by their shop name, not by key.
  for (ItemDataSO* item : ItemsRepository::GetAllFromType<ItemDataSO>()) byName[item->ShopData.Name] = item;
  auto pay = [&](GamePurchases::PriceItem price) {
    return user.Wallet->TrySpend(price.Value, GamePurchases::TransactionData::CreateSystem(price.Type), false);
  };

  int missions = 0;
  for (const std::string& line : Cut(ReadFile("content/data/items/BALANCE.md"), '\n')) {
    // Looks for the next mission number, so a row out of order is not counted and the final check
    // for 20 fails. Rows with " sides |" are replayed without being counted; other lines are
    // skipped.
    if (line.starts_with(format("| {} |", missions + 1))) ++missions;
    else if (line.find(" sides |") == std::string::npos) continue;
    SCOPED_TRACE(line);
    // The order must match the table's columns. The leading bar is cut off below so that Mission
    // is column 0.
    enum { Mission, Pays, Gold, Shelves, InReach, Buys, MoneyLeft, GoldLeft, Health, Damage };
    const std::vector<std::string> row = Cut(line.substr(1), '|');
    auto number = [&](size_t column) { return std::stoi(row.at(column)); };
    // Missions aren't played here, so the row's shelf count stands in for opened locations: with
    // 2, items at index 1 or lower are open.
    auto open = [&](const ItemDataSO* item) {
      return has.IsUnlockedByState(item) && item->ShopData.UnlockLocationIndex < number(Shelves);
    };
    user.Wallet->AddSystem("money", number(Pays));
    user.Wallet->AddSystem("gold", number(Gold));

    // The grenade is the answer when nothing dearer can be bought. Earnings are already added and
    // nothing is spent yet, so this is the player's choice on entering the shop.
    const ItemDataSO* dearest = byName.at("FRAG GRENADE");
    for (const auto& [name, item] : byName)
      if (const GamePurchases::PriceItem& price = item->ShopData.Price;
          open(item) && !has.IsPurchased(item) && price.Type == CurrencyTypes::Money &&
          user.Wallet->CanSpend("money", price.Value) && price.Value > dearest->ShopData.Price.Value)
        dearest = item;
    EXPECT_EQ(dearest->ShopData.Name, row[InReach]);

    // An entry is a plain name to buy, a name with " +1" for one upgrade, or a name with " given"
    // for a gift. The suffixes are 3 and 6 characters long, hence the numbers cut off below.
    for (const std::string& name : Cut(row[Buys], ',')) {
      if (name.ends_with(" +1")) {
        ItemDataSO* item = byName.at(name.substr(0, name.size() - 3));
        int next = has.GetUpgradeLevel(item) + 1;
        // Ownership is tested first, so an upgrade of an item the player lacks fails without
        // spending money.
        EXPECT_TRUE(has.IsPurchased(item) && pay({CurrencyTypes::Money, PriceOfLevel(item, next)})) << name;
        has.SetUpgradeLevel(item, next);
        continue;
      }
      const bool given = name.ends_with(" given");
      ItemDataSO* item = byName.at(name.substr(0, name.size() - (given ? 6 : 0)));
      EXPECT_TRUE(given || (open(item) && pay(item->ShopData.Price))) << name;
      // Purchases are worn at once, because health and damage below are measured on the current
      // loadout. If a row buys two items for one slot, the later one counts.
      has.Buy(item);
      if (auto* weapon = dynamic_cast<WeaponDataSO*>(item))
        user.Equipment->SetItemToSlot(item->Key, weapon->AllowedSlot);
      if (auto* outfit = dynamic_cast<OutfitDataSO*>(item)) user.Equipment->SetOutfit(item->Key, outfit->OutfitType);
    }
    EXPECT_EQ(user.Wallet->GetCount("money"), number(MoneyLeft));
    EXPECT_EQ(user.Wallet->GetCount("gold"), number(GoldLeft));
    EXPECT_EQ(user.Equipment->GetTotalPlayerHealth(), number(Health));
    EXPECT_EQ(dynamic_cast<WeaponDataSO*>(Item(user.Equipment->GetItemFromSlot(Slots::Main)))->GetDPS(),
              number(Damage));
  }
  EXPECT_EQ(missions, 20);
}

}  // namespace
