/*
 * Exercises what the player wears, carries and is given: equipment slots, ammo, rewards, grant
 * components and badges. Tests load the sample catalogue before creating a Profile where they need
 * both, then change state through one object and read it through another, such as a reward read
 * back from the wallet. Profile::Restart stands for leaving and starting again, which separates
 * what was saved from what was merely held in memory.
 */
#include "core/attention/AppNotifications.h"
#include "items/equipment/PlayerEquipmentSetter.h"
#include "items/ownership/BuyCaller.h"
#include "items/ownership/BuyItemCaller.h"
#include "items/ownership/ItemNotificationHandler.h"
#include "items/rewards/CurrencyRewardComponent.h"
#include "items/rewards/RewardDataApplyer.h"
#include "items/rewards/RewardItemView.h"
#include "menus/map/LocationsController.h"
#include "missions/difficulty/UpgradeRecommendationService.h"
#include "tests/items/Profile.h"
#include "weapons/base/AmmoDataSO.h"
#include "weapons/base/AmmoEntry.h"
#include "weapons/guns/Weapon_Rifle.h"

namespace {

using Slots = PlayerEquipment::SlotTypes;

TEST(Equipment, FillsGapsAndStaleKeysAtStart) {
  LoadCatalogue();
  Profile profile;
  // The index 5 used below is out of range because there are two characters; with another count
  // the test would prove something else.
  ASSERT_EQ(profile.Data().Equipment->Characters.size(), 2u);
  // The word "NONE" is taken as an empty slot, not stored as a key.
  profile.Equipment->SetOutfit("NONE", OutfitTypes::BodyArmor);
  EXPECT_EQ(profile.Equipment->GetOutfit(OutfitTypes::BodyArmor), "");
  profile.Equipment->SetItemToSlot("Weapon_Carbine", Slots::Special);
  // The same unknown key goes into two slots to show both outcomes after a restart: Main is
  // refilled with the default rifle, while Sniper ends up empty. The carbine is a known item and
  // is left alone.
  profile.Equipment->SetItemToSlot("Weapon_FromAnOldVersion", Slots::Main);
  profile.Equipment->SetItemToSlot("Weapon_FromAnOldVersion", Slots::Sniper);
  profile.Equipment->SetItemCount("Weapon_Grenade", 0, true);
  profile.Storage->Edit([](AppData& data) { data.Equipment->SelectedCharacter = 5; });
  profile.Storage->Save();
  EXPECT_EQ(profile.Equipment->GetItemFromSlot(Slots::Main), "");  // no such character: nothing is worn
  profile.Restart();
  EXPECT_EQ(profile.Equipment->SelectedCharacterIndex(), 0);
  EXPECT_EQ(profile.Equipment->GetOutfit(OutfitTypes::BodyArmor), "Outfit_Vest");
  EXPECT_EQ(profile.Equipment->GetItemFromSlot(Slots::Special), "Weapon_Carbine");
  EXPECT_EQ(profile.Equipment->GetItemFromSlot(Slots::Main), "Weapon_Rifle");
  EXPECT_EQ(profile.Equipment->GetItemFromSlot(Slots::Sniper), "");
  EXPECT_EQ(profile.Equipment->GetItemCount("Weapon_Grenade"), 0);  // used up is used up
}

// Once the loadout was gone for good when the list of items couldn't be read.
TEST(Equipment, SurvivesAStartWithoutCatalogue) {
  // The files are written but not loaded yet, so the profile starts without knowing a single item.
  WriteCatalogue();
  Profile profile;
  profile.Equipment->SetItemToSlot("Weapon_Carbine", Slots::Main);
  profile.Equipment->SetOutfit("Outfit_Mask", OutfitTypes::Headgear);
  std::string before = ToJson(*profile.Data().Equipment);
  // Without a catalogue every key looks stale. The start must then leave the equipment untouched
  // down to the last character instead of replacing or clearing it, so that a later start with the
  // catalogue finds the same loadout.
  profile.Restart();
  EXPECT_EQ(ToJson(*profile.Data().Equipment), before);
  LoadCatalogue();
  profile.Restart();
  EXPECT_EQ(ToJson(*profile.Data().Equipment), before);
}

TEST(Equipment, CountsAndCharmsFollowTheItem) {
  LoadCatalogue();
  Profile profile;
  PlayerEquipment& equipment = *profile.Equipment;
  std::string told;
  // The listeners write into one string, so the checks below cover the order of events as well as
  // their number: the specific event comes first, then the general one.
  equipment.SlotChangedEvent.Add(
      nullptr, [&](int character, Slots slot) { told += format("slot {} {}, ", character, int(slot)); });
  equipment.OutfitChangedEvent.Add(nullptr, [&](int, OutfitTypes type) { told += format("outfit {}, ", int(type)); });
  equipment.SkinChangedEvent.Add(nullptr, [&](int) { told += "skin, "; });
  equipment.EquipChangedEvent.Add(nullptr, [&] { told += "equip, "; });
  auto expect = [&](std::string_view what) {
    EXPECT_EQ(told, what);
    told.clear();
  };
  equipment.SetCharm(Slots::Main, "Charm_Bear"), expect("slot 0 1, equip, ");
  // The rifle is now in two slots. Its charm is stored by item and not by slot, so it still shows
  // in Special after Main is emptied.
  equipment.SetItemToSlot("Weapon_Rifle", Slots::Special), expect("slot 0 3, equip, ");
  equipment.SetItemToSlot("", Slots::Main), expect("slot 0 1, equip, ");
  EXPECT_EQ(equipment.GetCharm(Slots::Special), "Charm_Bear");
  // With no item in the slot there is nothing to attach the charm to: events are raised, but no
  // record is added beside the rifle's.
  equipment.SetCharm(Slots::Main, "Charm_Bear"), expect("slot 0 1, equip, ");
  EXPECT_EQ(profile.Data().Equipment->EquippedCharmByItem.size(), 1u);
  equipment.SetOutfit("Outfit_Mask", OutfitTypes::Gloves), expect("outfit 6, equip, ");
  equipment.SetSkin("Skin_Green"), expect("skin, equip, ");

  EXPECT_EQ(equipment.GetItemCount(Slots::Throwable1), 3);
  // The three grenades can be used up exactly; the next use is refused and takes nothing.
  EXPECT_TRUE(equipment.TryUseItem("Weapon_Grenade", 3));
  EXPECT_FALSE(equipment.TryUseItem("Weapon_Grenade", 1));
  // Adding a negative amount isn't stopped at zero, unlike TryUseItem, so a count can be below
  // zero and readers must expect that.
  equipment.AddItemCount("Weapon_Grenade", -2, true);
  EXPECT_EQ(equipment.GetItemCount("Weapon_Grenade"), -2);
  equipment.SetItemCount("Weapon_Grenade", INT32_MAX, true);
  // The sum stops at the largest integer instead of wrapping round to a negative count.
  equipment.AddItemCount("Weapon_Grenade", 5, true);
  EXPECT_EQ(equipment.GetItemCount("Weapon_Grenade"), INT32_MAX);
  told.clear();
  equipment.AddItemCount("Weapon_Grenade", 0, true), expect("");

  // The rifle is still in Special from above, so removing it has to clear two slots, each with its
  // own pair of events.
  equipment.SetItemToSlot("Weapon_Rifle", Slots::Main);
  told.clear();
  equipment.RemoveItemFromEquip(Item("Weapon_Rifle")), expect("slot 0 1, equip, slot 0 3, equip, ");
  LogCatcher log;
  EXPECT_EQ(equipment.GetItemFromSlot(Slots::None), "");
  EXPECT_TRUE(log.Has("None not processed"));
}

TEST(Equipment, TellsHealthAndFirepower) {
  LoadCatalogue();
  Profile profile;
  profile.Equipment->SetOutfit("Outfit_Mask", OutfitTypes::Headgear);
  profile.Equipment->SetItemToSlot("Weapon_Flamer", Slots::Special);
  Item("Outfit_Mask")->Upgrades.SetUpgradeLevel(Item("Outfit_Mask"), 1);
  // Health is summed over what is worn: the mask at its stored level 1 and the vest the profile
  // starts with.
  EXPECT_EQ(profile.Equipment->GetTotalPlayerHealth(), 10 + 25);
  // The rifle gives 25 * 30 * 5 = 3750; the flamer in the special slot adds 15, for 3765 in all.
  EXPECT_EQ(profile.Equipment->GetMainTotalDamage(), 3750);
  EXPECT_EQ(profile.Equipment->GetTotalDamage(), 3765);
}

TEST(Recommendation, IsTheWeakestThatHelps) {
  LoadCatalogue();
  Profile profile;
  auto make = [](int damage, Slots slot) {
    auto* table = new UpgradeTableSO;
    // Ammo and reserve are both 1, so total damage equals the damage passed in and can be compared
    // directly with the rifle's 3750.
    for (auto [key, value] : {std::pair{"Damage", damage}, {"Ammo", 1}, {"AmmoReserve", 1}})
      table->Parameters.push_back({key, "", {}, {{value, 0, ""}}});
    auto* weapon = new WeaponDataSO;
    weapon->Upgrades.UpgradeTable = table;
    weapon->AllowedSlot = slot;
    return Ref<WeaponDataSO>(weapon);
  };
  Ref<WeaponDataSO> worn(dynamic_cast<WeaponDataSO*>(Item("Weapon_Rifle")));
  Ref<WeaponDataSO> equal = make(3750, Slots::Main), better = make(4000, Slots::Main), best = make(9000, Slots::Main),
                    pistol = make(3800, Slots::Sidearm), special = make(3900, Slots::Special);
  auto advise = [&](std::vector<Ref<WeaponDataSO>> offered) {
    return UpgradeRecommendationService().GetRecommendation(LevelDifficultyConfigSO::DifficultyTypes::Offense,
                                                            {offered, {}}, profile.Equipment.Get());
  };
  // The answer must be the smallest gain over 3750, here 4000 and not 9000. Null entries,
  // duplicates, the worn rifle and one of equal strength are passed over. So is the sidearm,
  // though its 3800 would be the nearer step.
  UpgradeRecommendationResult result = advise({best, nullptr, pistol, better, equal, worn, better});
  EXPECT_EQ(result.SuggestedWeapon(), better);
  EXPECT_EQ(result.SuggestedSlot, UpgradeRecommendationSlot::MainWeapon);
  EXPECT_EQ(result.Current.MainWeapon, worn);
  EXPECT_EQ(result.AfterUpgrade.MainWeapon, better);
  // The special weapon's 3900 lies below 4000, so it wins as soon as both are offered.
  EXPECT_EQ(advise({better, special}).SuggestedSlot, UpgradeRecommendationSlot::SpecialWeapon);
  for (const auto& none : {std::vector<Ref<WeaponDataSO>>{}, {worn}, {equal}, {pistol}})
    EXPECT_FALSE(advise(none).HasRecommendation());

  Ref<OutfitDataSO> mask(dynamic_cast<OutfitDataSO*>(Item("Outfit_Mask"))),
      vest(dynamic_cast<OutfitDataSO*>(Item("Outfit_Vest")));
  // For defence the strong weapon in the offer is ignored. The vest is already worn, which leaves
  // the mask.
  result = UpgradeRecommendationService().GetRecommendation(LevelDifficultyConfigSO::DifficultyTypes::Defense,
                                                            {{best}, {vest, mask}}, profile.Equipment.Get());
  EXPECT_EQ(result.SuggestedOutfit(), mask);
  EXPECT_EQ(result.SuggestedSlot, UpgradeRecommendationSlot::HeadItem);
}

TEST(Ammo, IsTakenAsFarAsItGoes) {
  AmmoEntry entry;
  int told = 0;
  entry.Changed.Add(nullptr, [&] { ++told; });
  entry.Set(4);
  EXPECT_EQ(entry.Take(10), 4);
  EXPECT_EQ(entry.Take(10), 0);
  EXPECT_FALSE(entry.HasAmmo());
  // A negative amount is treated as zero and the reserve is empty already, so none of these calls
  // changes or announces anything. The two notices are from the first Set and the first Take.
  entry.Set(-5), entry.Add(0), entry.Add(-3);
  EXPECT_EQ(told, 2);
  // Switching to the same state twice is announced once. While ammo is endless, Take gives the
  // full amount asked for, the reserve reads 0 and no further notice comes.
  entry.SetInfinity(true), entry.SetInfinity(true);
  entry.Add(5);
  EXPECT_EQ(entry.Take(10), 10);
  EXPECT_EQ(entry.Reserve(), 0);
  EXPECT_EQ(told, 3);
  entry.SetInfinity(false);
  entry.Set(INT32_MAX), entry.Add(7);
  EXPECT_EQ(entry.Reserve(), INT32_MAX);

  AmmoDataSO ammo;
  // The impulse is checked against a range of a tenth either way, fifty times, as one value could
  // pass by luck. It is 100 at no distance and about 36.8, or 100 divided by e, at distance 100.
  for (auto [distance, low, high] : {std::tuple{0.f, 90.f, 110.f}, {100, 33.1f, 40.5f}})
    for (int i = 0; i < 50; ++i) {
      float impulse = ammo.GetFadedImpulse(distance);
      EXPECT_TRUE(impulse >= low && impulse <= high) << impulse;
    }
}

TEST(Ammo, IsKeptForEachWeaponByItself) {
  Scenes::Open("{}");
  Ref<Weapon> rifle = Object::Create("Rifle")->Add<Weapon_Rifle>(),
              other = Object::Create("Other")->Add<Weapon_Rifle>();
  AmmoRuntime reserves;
  reserves.GetOrCreate(rifle)->Set(60);
  EXPECT_EQ(reserves.GetOrCreate(rifle)->Reserve(), 60);
  // Both rifles are of one class, yet asking for the second gives a fresh, empty entry: reserves
  // belong to the instance, not to the kind of weapon.
  EXPECT_FALSE(reserves.GetOrCreate(other)->HasAmmo());
  reserves.Remove(rifle);
  std::shared_ptr<AmmoEntry> entry;
  // TryGet doesn't create an entry, so the removed one stays gone, while the other exists because
  // GetOrCreate was called for it above.
  EXPECT_FALSE(reserves.TryGet(rifle, entry));
  EXPECT_TRUE(reserves.TryGet(other, entry));
}

TEST(Ammo, BoughtByThePieceIsSavedAtOnce) {
  LoadCatalogue();
  Profile profile;
  UserDataAmmoEntry grenades(profile.Equipment.Get(), "Weapon_Grenade");
  EXPECT_EQ(grenades.Take(1), 1);
  // No explicit save comes between Take and the restart, so Take has to store the new count
  // itself: 3 - 1 = 2.
  profile.Restart();
  UserDataAmmoEntry again(profile.Equipment.Get(), "Weapon_Grenade");
  EXPECT_EQ(again.Reserve(), 2);
  again.SetInfinity(true);
  // While ammo is endless, none of these writes may reach the stored count. The reserve reads 1
  // for the time being and is back at the untouched 2 once the mode is off.
  again.Set(9), again.Add(9), again.SetReserve(9);
  EXPECT_EQ(again.Take(5), 5);
  EXPECT_EQ(again.Reserve(), 1);
  again.SetInfinity(false);
  EXPECT_EQ(again.Reserve(), 2);
  again.Add(5);
  EXPECT_EQ(profile.Equipment->GetItemCount("Weapon_Grenade"), 7);
  // The stored count may be negative, but the entry shows 0 and gives out nothing.
  profile.Equipment->SetItemCount("Weapon_Grenade", -2, true);
  EXPECT_EQ(again.Reserve(), 0);
  EXPECT_EQ(again.Take(1), 0);
  // Without equipment behind it the entry holds nothing: Set has no effect and Take returns 0.
  UserDataAmmoEntry loose(nullptr, "Weapon_Grenade");
  loose.Set(4);
  EXPECT_EQ(loose.Take(1), 0);
}

TEST(Reward, GivesWhatItsFlagsSay) {
  LoadCatalogue();
  Profile profile;
  using namespace GameRewards;
  auto give = [](std::string_view json, std::string_view placement = "case") {
    RewardDataApplyer::ApplyReward(Authored<RewardData>(json), placement);
  };
  WriteContent(
      "reward",
      R"({ "type": "RewardItemSO", "Data": { "Purpose": "shared", "Count": 1, "ItemType": "Item", "ItemKey": "Weapon_Flamer",
      "ItemAction": "Unhide|Unlock|Buy|AddCount" } })");
  // The entry refers to a shared reward and overrides parts of it: purpose and count are its own,
  // while item and actions come from the file. Hence 3 pieces below, not 1.
  RewardData reward = Authored<RewardItem>(R"({ "Reference": "reward", "Purpose": "own", "Count": 3 })").GetReward();
  EXPECT_EQ(reward.Purpose, "own");
  RewardDataApplyer::ApplyReward(reward, "case");
  ItemDataSO* flamer = Item("Weapon_Flamer");
  EXPECT_TRUE(ItemsRepository::Availability->IsVisible(flamer) &&
              ItemsRepository::Availability->IsUnlockedByState(flamer));
  EXPECT_TRUE(ItemsRepository::Availability->IsPurchased(flamer));
  EXPECT_EQ(profile.Equipment->GetItemCount("Weapon_Flamer"), 3);

  GamePurchases::TransactionData last;
  profile.Wallet->UpdateEvent.Add(nullptr, [&](GamePurchases::TransactionData record) { last = record; });
  // An empty placement is recorded as "unknown", so the transaction still has a source. The gold
  // goes from 10 to 17.
  give(R"({ "Count": 7, "ItemType": "Currency", "CurrencyType": "Gold" })", "");
  EXPECT_EQ(last.Source, "unknown");
  EXPECT_EQ(profile.Wallet->GetCount("gold"), 17);
  give(R"({ "Count": 40, "ItemType": "Progress", "ProgressType": "UserExp" })");
  profile.Restart();
  EXPECT_EQ(profile.Stats->Expirience(), 40);
  int tiers = 0;
  profile.BattlePass->OpenRewardEvent.Add(nullptr, [&](std::string) { ++tiers; });
  // Three gifts of 6 make 18 points, and one tier opens along the way. The points must add up
  // across gifts, and the tier must not be announced again by a later one.
  for (int i = 0; i < 3; ++i) give(R"({ "Count": 6, "ItemType": "Progress", "ProgressType": "BattlePassPoint" })");
  EXPECT_EQ(tiers, 1);
  profile.Restart();
  EXPECT_EQ(profile.BattlePass->ActiveBattlePass->ExistsPoints(), 18);

  LogCatcher log;
  give(R"({ "Count": 5 })");
  give(R"({ "Count": 5, "ItemType": "Item", "ItemKey": "Gone", "ItemAction": "AddCount" })");
  // Taking the context away comes last, because the gifts before it need it. A currency reward
  // then logs an error and gives nothing.
  AppContext::Instance = nullptr;
  give(R"({ "Count": 5, "ItemType": "Currency" })");
  EXPECT_TRUE(log.Has("NoneType can't apply") && log.Has("Item not found") && log.Has("UserData not init"));
  EXPECT_EQ(profile.Equipment->GetItemCount("Gone"), 0);
}

TEST(Reward, IsShownOnItsCard) {
  LoadCatalogue();
  GameRewards::RewardItemView& card = *Object::Create("Card")->Add<GameRewards::RewardItemView>();
  using GameRewards::RewardData;
  // The views are optional, so a card with none of them set must accept data without failing.
  card.SetData(RewardData());  // without any parts
  card.CountView = Object::Create("Count")->Add<engine::Text>();
  card.MultiplierView = Object::Create("Multiplier")->Add<engine::Text>();
  card.RarityFrameView = Object::Create("Frame")->Add<engine::Image>();
  SpritesListSO frames;
  // The frame list keeps raw pointers, so these textures have to outlive its use by the card.
  auto common = Texture::Create({1, 1}), rare = Texture::Create({1, 1});
  frames.Sprites = {common.get(), rare.get()};
  card.RarityFrames = &frames;
  // The reward names no rarity, so the frame follows that of the item it refers to, which here
  // selects the second sprite.
  card.SetData(Authored<RewardData>(R"({ "Count": 3, "RarityType": "NONE", "ItemType": "Item", "ItemRef": "rifle" })"));
  EXPECT_EQ(card.RarityFrameView->Sprite, rare.get());
  EXPECT_EQ(card.CountView->Value, "3");
  EXPECT_FALSE(card.MultiplierView->Self()->Active());
  card.SetMultiplier(2);
  EXPECT_EQ(card.MultiplierView->Value, "x2");
  EXPECT_TRUE(card.MultiplierView->Self()->Active());
  // With neither a rarity nor an item, or with a rarity that has no sprite in the list, the card
  // falls back to the first frame. A missing count leaves the text empty instead of showing a
  // zero.
  for (const char* odd : {R"({ "RarityType": "NONE" })", R"({ "RarityType": "EPIC" })"}) {
    card.SetData(Authored<RewardData>(odd));
    EXPECT_EQ(card.RarityFrameView->Sprite, common.get());
    EXPECT_EQ(card.CountView->Value, "");
  }
}

// What a level author binds to a button or a timeline.
TEST(GrantComponents, GiveWithoutPayment) {
  LoadCatalogue();
  Profile profile;
  Object* root = Object::Create("Grants");
  auto& item = *root->Add<BuyItemCaller>();
  int bought = 0;
  item.BuyEvent.Add(nullptr, [&] { ++bought; });
  item.Item = Item("Weapon_Flamer");
  // With SetBuy off, the call unlocks and reveals the item but doesn't make the player its owner,
  // and the buy event stays silent.
  item.SetBuy = false;
  item.SetUnlock = item.SetUnhide = true;
  item.Buy();
  EXPECT_TRUE(ItemsRepository::Availability->IsUnlocked(item.Item.Get()) &&
              ItemsRepository::Availability->IsVisible(item.Item.Get()));
  EXPECT_FALSE(profile.Purchases->IsPurchased("Weapon_Flamer"));
  EXPECT_EQ(bought, 0);
  // The overload with a number adds pieces and does raise the event.
  item.Buy(2);
  EXPECT_EQ(profile.Equipment->GetItemCount("Weapon_Flamer"), 2);
  EXPECT_EQ(bought, 1);

  auto& money = *root->Add<CurrencyRewardComponent>();
  money.Items = {{GamePurchases::CurrencyTypes::Money, 5}, {GamePurchases::CurrencyTypes::Gold, 1}};
  LogCatcher log;
  SceneEvent<int> pressed;
  pressed.Bind(&money, "Earn");
  auto& key = *root->Add<BuyCaller>();
  key.Key = "Weapon_Grenade";
  pressed.Bind(&key, "BuyCount");
  auto& setter = *root->Add<PlayerEquipmentSetter>();
  setter.Item = Item("Weapon_Carbine");
  setter.Slot = Slots::Special;
  pressed.Bind(&setter, "SetToSlot");
  // One press reaches three components. The currency amounts come from Items and not from the 4,
  // giving 505 and 11; BuyCount does use it, so 3 grenades become 7; the setter uses its own item
  // and slot.
  pressed.Raise(4);
  EXPECT_TRUE(log.Has("Placement is null"));
  EXPECT_EQ(profile.Wallet->GetCount("money"), 505);
  EXPECT_EQ(profile.Wallet->GetCount("gold"), 11);
  EXPECT_EQ(profile.Equipment->GetItemCount("Weapon_Grenade"), 7);
  EXPECT_EQ(profile.Equipment->GetItemFromSlot(Slots::Special), "Weapon_Carbine");
}

TEST(Badges, LightForWhatIsNew) {
  LoadCatalogue();
  Profile profile;
  Object::Create("Badges")->Add<AppNotifications>();
  Object::Create("Handler")->Add<ItemNotificationHandler>();
  // One frame passes between creating the two components and the first purchase.
  Frame::Run();
  auto lit = [](std::string_view path) { return AppNotifications::Instance->IsActive(path); };
  // The last key matches no item and must not upset the handler.
  for (std::string_view key : {"Weapon_Rifle", "Outfit_Mask", "Skin_Green", "Charm_Bear", "Unknown"})
    profile.Purchases->Buy(key);
  EXPECT_TRUE(lit("new_weapon/Main/Weapon_Rifle") && lit("new_outfit/Headgear/Outfit_Mask") &&
              lit("new_charm/Charm_Bear"));
  AppNotifications::Instance->ClearAllNodes();
  // Buying what is owned is no news. Location 2 has nothing to show either, so the empty path,
  // which stands for the whole tree, remains unlit.
  profile.Purchases->Buy("Weapon_Rifle");  // owned already
  LocationsController::LocationOpenedEvent.Raise(nullptr, nullptr, 2);
  EXPECT_FALSE(lit(""));
  // Opening location 1 lights the carbine, but not the rifle, whose badge was cleared above.
  LocationsController::LocationOpenedEvent.Raise(nullptr, nullptr, 1);
  EXPECT_TRUE(lit("new_weapon/Main/Weapon_Carbine"));
  EXPECT_FALSE(lit("new_weapon/Main/Weapon_Rifle"));
}

}  // namespace
