/*
 * Drives the item repository, upgrade parameters, outfits, weapons and the availability service
 * with small authored content, and checks what they return, log and announce. Lookups go through
 * static repository state, so most tests call LoadCatalogue first and create a Profile after it
 * when they need what the player owns or has upgraded. The two loading tests write their own lists
 * instead and step frames by hand, because Init works across frames and answers through a
 * callback.
 */
#include <thread>

#include "core/damage/DamageData.h"
#include "engine/data/Preferences.h"
#include "items/catalogue/ItemRarityConfigSO.h"
#include "items/catalogue/VariableType.h"
#include "missions/campaign/LocationsService.h"
#include "tests/items/Profile.h"
#include "weapons/base/WeaponDataSO.h"

namespace {

TEST(Catalogue, HoldsEachKeyOnceAndAnswersByKeyAndClass) {
  LogCatcher log;
  LoadCatalogue();
  // The catcher must exist before LoadCatalogue, as a repeated key is reported during loading. The
  // key is still held once, so it doesn't swell the counts below.
  EXPECT_TRUE(log.Has("Double item key=Weapon_Rifle index=10"));
  Ref<WeaponDataSO> weapon;
  EXPECT_TRUE(ItemsRepository::GetFromKey("Weapon_Rifle", weapon));
  EXPECT_EQ(weapon->ShopData.GetRarityColor(), (Color{0, 1, 0, 128 / 255.f}));
  // The key exists but belongs to an outfit, so a typed lookup fails. It also empties the
  // reference, which still held the rifle from the lookup above; a caller can't go on with a stale
  // item by mistake.
  EXPECT_FALSE(ItemsRepository::GetFromKey("Outfit_Mask", weapon));
  EXPECT_FALSE(weapon);
  EXPECT_FALSE(ItemsRepository::IsExist("weapon_rifle"));
  EXPECT_EQ(ItemsRepository::GetAllFromType<WeaponDataSO>().size(), 4u);
  EXPECT_EQ(ItemsRepository::GetAllFromType<OutfitDataSO>().front()->Key, "Outfit_Mask");
  // The second argument makes the filter ignore case: "weapon_" then matches all four "Weapon_"
  // keys, and none without it. IsExist above has no such choice and compares exactly.
  EXPECT_EQ(ItemsRepository::GetAllFromFilter("weapon_", true).size(), 4u);
  EXPECT_EQ(ItemsRepository::GetAllFromFilter("weapon_", false).size(), 0u);

  ItemRarityConfigSO* rarities = ItemsRepository::GetRarityConfig();
  EXPECT_EQ(rarities->GetColor(ItemRarityTypes::COMMON), (Color{1, 0, 0, 1}));
  // Rarities without a colour of their own fall back to white instead of failing.
  for (ItemRarityTypes odd : {ItemRarityTypes::NONE, ItemRarityTypes::ELITE, ItemRarityTypes::EPIC})
    EXPECT_EQ(rarities->GetColor(odd), Color::White);
}

TEST(Catalogue, TellsEachCallerOnceWhetherItIsThere) {
  Scenes::Open("{}");
  auto* runner = Object::Create("Loader")->Add<VariableType>();
  std::string told;
  auto tell = [&](const char* who) { return [&told, who](bool loaded) { told += format("{}{} ", who, loaded); }; };
  LogCatcher log;
  WriteContent("other", R"({ "type": "ItemsListSO" })");
  // Nothing has been written for the default list yet, so this load fails. The state must return
  // to None afterwards, or the Init calls below could not start a new load.
  ItemsRepository::InitDefault(runner, tell("missing "));
  Frame::Run(10);
  EXPECT_EQ(told, "missing false ");
  EXPECT_TRUE(log.Has("SourceList not loaded"));
  EXPECT_EQ(ItemsRepository::State, ItemsRepository::States::None);

  // The second call arrives while the first is still loading, and its callback is not called at
  // all: "early" is absent from the expected text. The missing rarity config is logged but doesn't
  // turn the result into a failure.
  ItemsRepository::Init(runner, "other", "none", 0, tell("first "));
  ItemsRepository::Init(runner, "other", "none", 0, tell("early "));
  Frame::Run(10);
  EXPECT_TRUE(log.Has("RarityConfig not loaded"));
  // Once loading is done a further call answers at once, with no frame run between it and the
  // check.
  ItemsRepository::InitDefault(runner, tell("late "));
  EXPECT_EQ(told, "missing false first true late true ");
}

TEST(Catalogue, TakesNoMoreOfAFrameThanItsBudget) {
  // The first "a" is taken; the other three repeat its key and log a double. The empty entries log
  // nothing the hook counts, and "late" fails to parse, so a first load records four moments.
  WriteContent("slow", R"({ "type": "ItemsListSO", "Items": [ "a", "a", "", "", "a", "a", "late" ] })");
  WriteContent("a", R"({ "type": "ItemDataSO", "Key": "A" })");
  WriteContent("late", "not read before its turn");
  Scenes::Open("{}");
  Clock::SetStep(0);
  std::vector<int64_t> frames;  // in which an item took 2 ms, or was found damaged
  // The hook runs inside the log call, so its sleep counts as time spent on the item being read,
  // and the frame number is the one in which that item was handled.
  int hook = Log::AddHook([&](const LogMessage& message) {
    if (!message.Text.starts_with("Double item") && message.Text.find("late.json") == std::string::npos) return;
    frames.push_back(Clock::Frame());
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
  });
  auto load = [&](int budget) {
    frames.clear();
    // One unreadable item makes the whole load report false, though the readable ones stay
    // available, as the check for "A" at the end shows.
    ItemsRepository::Init(Object::Create("Loader")->Add<VariableType>(), "slow", "none", budget,
                          [](bool whole) { EXPECT_FALSE(whole); });
    while (ItemsRepository::State == ItemsRepository::States::Loading) Frame::Run();
    // The first frame is copied before the loop, because the loop turns that very element into 0.
    // Frames 12, 13, 14 become 0, 1, 2. With nothing recorded, at(0) throws instead of reading
    // past the end.
    for (int64_t first = frames.at(0); int64_t & frame : frames) frame -= first;
  };
  // With no budget, loading yields after each slow item, so the three doubles and the damaged file
  // fall into four successive frames. With the large budget below, the recorded items share one
  // frame.
  load(0);
  EXPECT_EQ(frames, (std::vector<int64_t>{0, 1, 2, 3}));
  load(60'000);
  EXPECT_EQ(frames, (std::vector<int64_t>{0, 0, 0}));
  EXPECT_TRUE(ItemsRepository::IsExist("A"));
  // The hook refers to the local vector, so it has to go before the test returns.
  Log::RemoveHook(hook);
}

TEST(Parameters, AreReadAtALevelAndInTheirType) {
  LoadCatalogue();
  Profile profile;
  ItemDataSO *rifle = Item("Weapon_Rifle"), *medkit = Item("UsageItem_AIDKit"), *flamer = Item("Weapon_Flamer");
  const ItemUpgradeData& upgrades = rifle->Upgrades;
  // Levels outside the table are clamped: 9 reads the last value, 40, and -1 the first, 25. The
  // parameter name is matched without regard to case, as "damage" here and "Damage" below find the
  // same row.
  for (auto [level, damage] : {std::pair{0, 25}, {1, 30}, {2, 40}, {9, 40}, {-1, 25}})
    EXPECT_EQ(upgrades.GetParameterI(rifle, "damage", 0, level), damage) << level;
  // Without an explicit level, reads use the level stored for the player. At the last level the
  // next index stays at 2, so callers must ask CanNextUpgrade rather than compare indices.
  upgrades.SetUpgradeLevel(rifle, 2);
  EXPECT_EQ(upgrades.GetParameterI(rifle, "Damage"), 40);
  EXPECT_EQ(upgrades.GetUpgradeIndexNext(rifle), 2);
  EXPECT_EQ(upgrades.GetUpgradeIndexPrev(rifle), 1);
  EXPECT_FALSE(upgrades.CanNextUpgrade(rifle));
  EXPECT_EQ(upgrades.GetUpgradeStage(rifle).GetPrice(GamePurchases::CurrencyTypes::Money).Value, 250);
  // A currency the stage has no price in counts as 0, and a stage beyond the table comes back
  // without prices.
  EXPECT_EQ(upgrades.GetUpgradeStage(1).GetPrice(GamePurchases::CurrencyTypes::Gold).Value, 0);
  EXPECT_TRUE(upgrades.GetUpgradeStage(7).Prices.empty());
  EXPECT_EQ(flamer->Upgrades.GetParameterF(flamer, "FireIntensity", 0, 1), 4.5f);
  EXPECT_EQ(flamer->Upgrades.GetParameterS(flamer, "Note"), "hot");

  LogCatcher log;
  EXPECT_EQ(medkit->Upgrades.GetParameterI(medkit, "Damage", 7), 7);  // no table: nothing to complain about
  EXPECT_TRUE(log.Messages.empty());
  // Here a table exists but lacks the row, so the default is returned and the gap is logged.
  EXPECT_EQ(upgrades.GetParameterI(rifle, "Spread", 7), 7);
  EXPECT_TRUE(log.Has("<color=cyan>Parameter Spread not found Weapon_Rifle</color>"));
  EXPECT_FALSE(medkit->Upgrades.CanNextUpgrade(medkit));
  EXPECT_TRUE(log.Has("UpgradeTable is null"));

  // Returns the exception's text, or "nothing" when the read goes through, so a missing exception
  // shows up as a plain mismatch.
  auto thrown = [](auto read) -> std::string {
    try {
      read();
      return "nothing";
    } catch (const std::exception& error) {
      return error.what();
    }
  };
  EXPECT_EQ(thrown([&] { upgrades.GetParameterF(rifle, "Damage"); }), "Type is not float");
  EXPECT_EQ(thrown([&] { flamer->Upgrades.GetParameterI(flamer, "Note"); }), "Note Type is not int");
  // Static parameters differ from the upgrade table: their keys are matched exactly, and an
  // unknown key gives null without a default.
  const StaticParameter* heal = medkit->GetStaticParameter("Heal");
  EXPECT_EQ(heal->GetValue<int>(), 50);
  EXPECT_EQ(medkit->GetStaticParameter("Speed")->GetValue<float>(), 0.5f);
  EXPECT_EQ(medkit->GetStaticParameter("heal"), nullptr);
  EXPECT_EQ(thrown([&] { heal->GetValue<float>(); }), "Incorrect type, get Float when type is Int");
  EXPECT_EQ(thrown([&] { heal->GetValue<bool>(); }), "Unsupported type bool");
}

TEST(Outfit, AbsorbsItsKindsOfDamage) {
  LoadCatalogue();
  auto* mask = dynamic_cast<OutfitDataSO*>(Item("Outfit_Mask"));
  auto* vest = dynamic_cast<OutfitDataSO*>(Item("Outfit_Vest"));
  EXPECT_TRUE(mask->GasFilter());
  EXPECT_FALSE(vest->GasFilter());
  DamageData damage;
  damage.Value = 40;
  for (auto [kind, left] : {std::pair{DamageTypes::Fire, 30.f}, {DamageTypes::Gas, 0}, {DamageTypes::Heavy, 40}}) {
    // The same damage object is passed to both outfits and in every round, so DamageAbsorb must
    // return a changed copy and leave its argument at 40.
    damage.Type = kind;
    EXPECT_EQ(mask->DamageAbsorb(damage).Value, left) << kind.Key;
    EXPECT_EQ(vest->DamageAbsorb(damage).Value, 40);
  }
}

TEST(Weapon, ShowsItsStrength) {
  LoadCatalogue();
  Profile profile;
  auto* rifle = dynamic_cast<WeaponDataSO*>(Item("Weapon_Rifle"));
  auto* flamer = dynamic_cast<WeaponDataSO*>(Item("Weapon_Flamer"));
  // The rifle deals 25 a hit, so 250 a second means ten hits. Total damage is 25 * 30 * 5 = 3750
  // at level 0, and 40 * 30 * 5 = 6000 at level 2.
  EXPECT_EQ(rifle->GetDPS(), 250);
  EXPECT_EQ(rifle->GetTotalDamage(), 25 * 30 * 5);
  EXPECT_EQ(rifle->GetTotalDamage(2), 40 * 30 * 5);
  EXPECT_EQ(flamer->GetDPS(), 30);  // every tenth of a second unless the table says otherwise
  // Adds a FireInterval row by copying an existing one, then sets it to zero. A zero interval must
  // fall back to the default tenth of a second, not be divided by.
  auto& interval = flamer->Upgrades.UpgradeTable->Parameters.emplace_back(flamer->Upgrades.UpgradeTable->Parameters[0]);
  interval.PPKey = "FireInterval";
  interval.Items[0].ValueF = 0;
  EXPECT_EQ(flamer->GetDPS(), 30);
  EXPECT_EQ(flamer->GetTotalDamage(), 15);   // endless magazines count as one
  EXPECT_EQ(flamer->GetTotalDamage(1), 22);  // 22.5: halves go to the even neighbour
  LogCatcher log;
  EXPECT_EQ(dynamic_cast<WeaponDataSO*>(Item("Weapon_Grenade"))->GetTotalDamage(), 0);
  EXPECT_TRUE(log.Has("grenade: Not upgradeable"));
}

// What the player has of an item, by its authored flags and what is stored.
TEST(Availability, FollowsFlagsLocationAndOwnership) {
  // The campaign lists the same place twice, which gives two location indices from one set of
  // files. Index 0 is open at the start and 1 is not; -1 ties an item to no location.
  WriteContent("place", R"({ "type": "LocationSO", "Key": "Place", "Missions": [ { "Mission": "mission" } ] })");
  WriteContent("mission", R"({ "type": "MissionSO", "Key": "Mission", "Levels": [ "level" ] })");
  WriteContent("level", R"({ "type": "LevelInfoSO" })");
  WriteContent("campaign",
               R"({ "type": "LocationsDataSO", "Items": [ { "Location": "place" }, { "Location": "place" } ] })");
  LoadCatalogue();
  Profile profile;
  LocationsService::Init(Assets::Load<LocationsDataSO>("campaign"), profile.Storage.get());
  using Flags = ItemShopStateFlags;
  // Folds the flags together as integers, starting from 0, and casts the result back to the enum.
  auto flags = [](auto... each) { return Flags((0 | ... | int(each))); };
  struct Case {
    Flags States;
    int Location;
    bool StoredOpen, Owned;
    bool Purchased, Unlocked, Visible;
  };
  int number = 0;
  // Read as precedence rules. A stored unlock opens CanBeLocked but not AlwaysLocked, and doesn't
  // help while the item's location is closed, as in the last row. Ownership outweighs both: the
  // AlwaysLocked item at closed location 1 counts as unlocked once bought.
  for (const Case& each : std::initializer_list<Case>{
           {Flags::None, -1, false, false, false, true, true},
           {Flags::AlwaysPurchased, 1, false, false, true, true, true},
           {Flags::CanBeLocked, -1, false, false, false, false, true},
           {Flags::CanBeLocked, -1, true, false, false, true, true},
           {flags(Flags::CanBeLocked, Flags::AlwaysUnlocked), -1, false, false, false, true, true},
           {Flags::AlwaysLocked, -1, true, false, false, false, true},
           {Flags::AlwaysLocked, 1, false, true, true, true, true},
           {Flags::CanBeHidden, 0, false, false, false, true, false},
           {Flags::CanBeHidden, 1, true, false, false, false, true}}) {
    ItemDataSO item;
    // All cases share one profile, so each needs a key of its own; otherwise what one case stores
    // would leak into the next.
    item.Key = format("Item_{}", number++);
    item.ShopData.States = each.States;
    item.ShopData.UnlockLocationIndex = each.Location;
    ItemAvailabilityService& availability = *ItemsRepository::Availability;
    if (each.StoredOpen) availability.SetUnlocked(&item, true), availability.SetVisible(&item, true);
    if (each.Owned) availability.Buy(&item);
    EXPECT_EQ(availability.IsPurchased(&item), each.Purchased) << item.Key;
    EXPECT_EQ(availability.IsUnlocked(&item), each.Unlocked) << item.Key;
    EXPECT_EQ(availability.IsVisible(&item), each.Visible) << item.Key;
  }
}

TEST(Availability, TellsEveryChangeOnceItIsSaved) {
  LoadCatalogue();
  Profile profile;
  std::string told;
  using Service = ItemAvailabilityService;
  Service::ItemChanged.Add(nullptr, [&](ItemDataSO* item) { told += "changed " + item->Key + ", "; });
  Service::BuyEvent.Add(nullptr, [&](ItemDataSO* item) {
    // At the moment of the event the stored text must already list the item, so a listener that
    // reads the save, or a crash right after, finds the purchase there.
    EXPECT_NE(Preferences::GetText("user_data").find(format(R"("Items":["{}")", item->Key)), std::string::npos) << told;
    told += "bought, ";
  });
  Service::SellEvent.Add(nullptr, [&](ItemDataSO*) { told += "sold, "; });
  Service::LockUpdateEvent.Add(nullptr, [&](ItemDataSO*, bool locked) { told += format("locked {}, ", locked); });
  Service::HideUpdateEvent.Add(nullptr, [&](ItemDataSO*, bool visible) { told += format("visible {}, ", visible); });
  Service::UpgradeLevelUpdateEvent.Add(nullptr, [&](ItemDataSO*, int level) { told += format("level {}, ", level); });
  auto expect = [&](std::string_view what) {
    EXPECT_EQ(told, what);
    told.clear();
  };
  ItemDataSO* charm = Item("Charm_Bear");
  Ref<Service> availability = ItemsRepository::Availability;
  // The general event comes before the specific one. Buying an owned item still raises the general
  // one, but no second purchase is announced.
  availability->Buy(charm), expect("changed Charm_Bear, bought, ");
  availability->Buy(charm), expect("changed Charm_Bear, ");
  availability->Sell(charm), expect("changed Charm_Bear, sold, ");
  // The lock event carries the opposite of the argument: SetUnlocked with false announces locked
  // true. The visibility event passes its value on unchanged.
  availability->SetUnlocked(charm, false), expect("changed Charm_Bear, locked true, ");
  availability->SetVisible(charm, true), expect("changed Charm_Bear, visible true, ");
  // The event repeats the raw -3, while reading the level back gives 0.
  availability->SetUpgradeLevel(charm, -3), expect("changed Charm_Bear, level -3, ");
  EXPECT_EQ(availability->GetUpgradeLevel(charm), 0);
  // Purchases of keys the catalogue doesn't know pass without item events, as there is no item to
  // hand to the listeners.
  profile.Purchases->Buy("Not_In_The_Catalogue"), profile.Purchases->Remove("Not_In_The_Catalogue"), expect("");
  ItemsRepository::InitAvailability(profile.Storage.get(),
                                    profile.Purchases.Get());  // the old service hears nothing any more
  // Were the replaced service still listening, the text would hold the same pair of events twice.
  profile.Purchases->Buy("Charm_Bear"), expect("changed Charm_Bear, bought, ");
}

}  // namespace
