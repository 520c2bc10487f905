/*
 * Tests what a player owns and earns: purchases, money, daily missions, experience and energy, and
 * also the cipher for text. Most tests load the catalogue, build a Profile, act through one of its
 * managers and then read the result from the manager, from its events or from the stored data.
 * Restart shows what was really saved. Where time matters the clock is set by hand, so elapsed
 * seconds are exact.
 */
#include "engine/data/Preferences.h"
#include "items/profile/TextCr.h"
#include "items/rewards/RewardDataApplyer.h"
#include "tests/items/Profile.h"

namespace {

using GamePurchases::CurrencyTypes;
using GamePurchases::TransactionData;
using namespace Vask::PurchasesSystem;

TEST(Purchases, AreRecordedOnceAndTold) {
  LogCatcher log;
  Scenes::Open("{}");
  // This manager is never initialised, so both calls on it must only log, which makes the count 2.
  auto* early = Object::Create("Registry")->Add<PurchasesManager>();
  EXPECT_FALSE(early->IsPurchased("A"));
  early->Buy("A");
  EXPECT_EQ(log.Count("[PurchasesManager] not initialized"), 2);

  LoadCatalogue();
  Profile profile;
  std::string told;
  IPurchasesManager::PurchaseEvent.Add(
      nullptr, [&](std::string key, PurchaseActionTypes action) { told += format("{}{} ", key, int(action)); });
  PurchasesManager& registry = *profile.Purchases;
  // The number after each key tells what happened: 0 for a first purchase, 1 for a key already
  // owned, whether by Buy or Restore, 3 for a restored key that was missing, and 2 for a removal,
  // even of B, which nobody owned. Keys are told apart by case, so "a" is new although "A" is
  // there.
  registry.Buy("A"), registry.Buy("A"), registry.Restore("A"), registry.Restore("a"), registry.Remove("B");
  EXPECT_EQ(told, "A0 A1 A1 a3 B2 ");
  registry.Buy(""), registry.Restore("");
  EXPECT_TRUE(log.Has("[PurchasesManager] Buy: Key is null") && log.Has("[PurchasesManager] Restore: Key is null"));
  profile.Restart();
  EXPECT_EQ(profile.Data().Purchases->Items, (std::vector<std::string>{"A", "a"}));
  // The event must still name "A", although "a" moves to its place in the list.
  profile.Purchases->Remove(profile.Data().Purchases->Items[0]);  // by the very text that goes
  EXPECT_TRUE(told.ends_with("A2 "));
}

TEST(Wallet, StaysBetweenZeroAndTheLargestNumber) {
  LoadCatalogue();
  Profile profile;
  GamePurchases::WalletManager& wallet = *profile.Wallet;
  TransactionData last;
  wallet.UpdateEvent.Add(nullptr, [&](TransactionData record) { last = record; });
  struct Case {
    const char* What;
    int Before, Value, After;
  };
  // Results are held between 0 and INT32_MAX. Spending INT32_MIN is the hardest case: its negation
  // doesn't fit an int, yet 5 minus it has to end at the upper limit and not wrap around.
  for (const Case& each : std::initializer_list<Case>{{"earn", 30, 20, 50},
                                                      {"earn", 30, -50, 0},
                                                      {"earn", INT32_MAX - 5, 10, INT32_MAX},
                                                      {"earn", 0, INT32_MIN, 0},
                                                      {"spend", 30, 20, 10},
                                                      {"spend", 30, 50, 0},
                                                      {"spend", 5, INT32_MIN, INT32_MAX},
                                                      {"add", INT32_MAX, INT32_MAX, INT32_MAX}}) {
    wallet.SetSystem("money", each.Before);
    std::string_view what = each.What;
    if (what == "earn") wallet.Earn(each.Value, TransactionData::CreateEarn(CurrencyTypes::Money, ""));
    else if (what == "spend")
      wallet.Spend(each.Value,
                   TransactionData::CreateSpend("money", "Thing", TransactionData::SpendActions::unlock_now, "store"));
    else wallet.AddSystem("money", each.Value);
    // The currency is found whatever the case of its name.
    EXPECT_EQ(wallet.GetCount("MONEY"), each.After) << what << " " << each.Value;
    // The record holds the count before the change and the amount asked for, not the part that
    // took effect: earning -50 from 30 reports 30 and -50.
    EXPECT_EQ(last.CurrentValue, each.Before);
    EXPECT_EQ(last.Value, each.Value);
  }
  EXPECT_EQ(
      ToJson(last),
      R"({"CurrencyType":"money","TransactionType":0,"Source":"system","Product":"none","Action":"add_direct","CurrentValue":2147483647,"Value":2147483647})");
  // An empty source is written as "unknown". Both numbers are 0 because this record never went
  // through a wallet.
  EXPECT_EQ(
      ToJson(TransactionData::CreateSpend(CurrencyTypes::Gold, "Thing", TransactionData::SpendActions::unlock_now, "")),
      R"({"CurrencyType":"gold","TransactionType":1,"Source":"unknown","Product":"Thing","Action":"unlock_now","CurrentValue":0,"Value":0})");
}

TEST(Wallet, RefusesWhatIsTooDear) {
  LoadCatalogue();
  Profile profile;
  std::string told;
  profile.Wallet->NotEnoughEvent.Add(
      nullptr, [&](int need, int have, std::string id) { told += format("{} of {} {}", have, need, id); });
  TransactionData record = TransactionData::CreateSpend("gold", "Thing", TransactionData::SpendActions::buy, "store");
  // The last argument decides whether a refusal is announced. The refusal itself is the same
  // either way.
  EXPECT_FALSE(profile.Wallet->TrySpend(11, record, false));
  EXPECT_EQ(told, "");
  EXPECT_FALSE(profile.Wallet->TrySpend(11, record, true));
  EXPECT_EQ(told, "10 of 11 gold");
  // Having exactly the price is enough: 10 of 10 leaves 0.
  EXPECT_TRUE(profile.Wallet->TrySpend(10, record, true));
  EXPECT_EQ(profile.Wallet->GetCount("gold"), 0);
}

TEST(Wallet, GivesStartMoneyToNewGamesOnly) {
  LoadCatalogue();
  Profile profile;
  // Gold is the last currency in the list. A stored game without it must read 0 after the restart
  // and not be given the starting 10 again.
  profile.Storage->Edit([](AppData& data) { data.Wallet->Currencies.pop_back(); });
  profile.Storage->Save();
  profile.Restart();
  EXPECT_EQ(profile.Wallet->GetCount("gold"), 0);
  EXPECT_EQ(profile.Wallet->GetCount("money"), 500);
  // A new game that begins in the running program has all that a new player has.
  profile.Equipment->SetItemToSlot("Weapon_Carbine", EquipmentSlotTypes::Main);
  profile.Storage->Import("", nullptr);
  EXPECT_EQ(profile.Wallet->GetCount("gold"), 10);
  EXPECT_EQ(profile.Equipment->GetItemFromSlot(EquipmentSlotTypes::Main), "Weapon_Rifle");
  EXPECT_EQ(profile.Equipment->GetItemCount("Weapon_Grenade"), 3);
  EXPECT_EQ(profile.BattlePass->ActiveBattlePass->GetData().Key, "Season_1");
}

// Start-up must get through with whatever the scene leaves out.
TEST(UserData, StartsWithoutAuthoredTables) {
  LoadCatalogue();
  Profile profile;
  // A player put together by hand, whose parts have none of their authored tables set.
  Object* root = Object::Create("Bare");
  auto& bare = *root->Add<UserData>();
  bare.Stats = root->Add<UserStats>();
  bare.Wallet = root->Add<GamePurchases::WalletManager>();
  bare.Equipment = root->Add<PlayerEquipment>();
  bare.Achievements = root->Add<AchievementsSystem>();
  bare.GetBattlePassManager = root->Add<BattlePassModule::BattlePassManager>();
  bare.GetDailyMissionsManager = root->Add<DailyMissionsManager>();
  // The reward at the end is given no player, so the bare one has to be in place here before it is
  // applied.
  AppContext::Instance->UserDataModule = &bare;
  Preferences::DeleteAll();
  profile.Storage->Load();
  EXPECT_NO_THROW(bare.Init(profile.Storage.get()));
  bare.Equipment->SetItemToSlot("Weapon_Rifle", EquipmentSlotTypes::Main);
  EXPECT_EQ(bare.Equipment->GetItemFromSlot(EquipmentSlotTypes::Main), "Weapon_Rifle");
  bare.Stats->AddExpirience(10);
  // Without a table of levels, experience is still accepted but the level stays 0.
  EXPECT_EQ(bare.Stats->Level(), 0);
  auto points = Authored<GameRewards::RewardData>(R"({ "ItemType": "Progress", "ProgressType": "BattlePassPoint" })");
  EXPECT_NO_THROW(GameRewards::RewardDataApplyer::ApplyReward(points, "case"));
}

TEST(DailyMissions, AreDrawnOnceAndKept) {
  LoadCatalogue();
  // Set before the profile is built, since the missions drawn then take this as their StartTime.
  Clock::SetUtc(5000);
  Profile profile;
  auto missions = [] { return ToJson(AppContext::Instance->UserDataModule->GetDailyMissionsManager->GetData()); };
  const std::string task = R"({"ReferenceKey":"Day_Kill","ProgressKey":"dm_kill","Progress":)";
  EXPECT_EQ(missions(), R"({"StartTime":5000,"Missions":[)" + task + R"(0,"IsTaken":false}]})");
  // A stored draw is kept and not made anew: the start stays 77 although the clock says 5000. The
  // mission that is no longer known drops out, and the missing ProgressKey is filled in again.
  Preferences::SetText(
      "daily_missions_data",
      R"({"StartTime":77,"Missions":[{"ReferenceKey":"Gone"},{"ReferenceKey":"Day_Kill","Progress":4}]})");
  Preferences::Flush();
  profile.Restart();
  EXPECT_EQ(missions(), R"({"StartTime":77,"Missions":[)" + task + R"(4,"IsTaken":false}]})");
}

TEST(Stats, LevelsFollowTheTable) {
  LoadCatalogue();
  Profile profile;
  UserStats& stats = *profile.Stats;
  // Levels begin at 100 and 300, and a value on the border already belongs to the higher level.
  // Past the end of the table the level stays 2.
  for (auto [exp, level] : {std::pair{0, 0}, {99, 0}, {100, 1}, {299, 1}, {300, 2}, {600, 2}, {5000, 2}})
    EXPECT_EQ(stats.CalculateLevelOfExp(exp), level) << exp;
  for (auto [level, exp] : {std::pair{0, 0}, {1, 100}, {2, 300}, {10, 600}})
    EXPECT_EQ(stats.GetExpOfLevel(level), exp) << level;
  int ups = 0;
  stats.LevelUpEvent.Add(nullptr, [&] { ++ups; });
  stats.AddExpirience(150);
  EXPECT_EQ(ups, 1);
  // With 150 points the player is 50 into level 1, which runs from 100 to 300 and so has a size of
  // 200.
  EXPECT_EQ(stats.GetLevelExp(), 50);
  EXPECT_EQ(stats.GetLevelExpMin(), 100);
  EXPECT_EQ(stats.GetLevelExpMax(), 300);
  EXPECT_EQ(stats.GetLevelExpSize(), 200);
  // Falling back to 50 points means level 0 again, and the event fires for that change too.
  stats.AddExpirience(-100);
  EXPECT_EQ(ups, 2);
  // The sum wouldn't fit an int, and the table ends at 600, so that is where it stops.
  stats.AddExpirience(INT32_MAX);
  EXPECT_EQ(stats.Expirience(), 600);
  EXPECT_EQ(ReadJson(Preferences::GetText("user_data"))["Stats"]["Expirience"].Int(), 0);  // waits for the next save
  // Any saved change takes the whole data along, so a wallet edit also stores the waiting
  // experience.
  profile.Wallet->SetSystem("gold", 1);
  EXPECT_EQ(ReadJson(Preferences::GetText("user_data"))["Stats"]["Expirience"].Int(), 600);
  stats.LevelsData = nullptr;
  stats.AddExpirience(INT32_MAX);
  EXPECT_EQ(stats.Expirience(), INT32_MAX);
  EXPECT_EQ(stats.Level(), 0);
}

TEST(Energy, ComesBackWithTime) {
  LoadCatalogue();
  Clock::SetUtc(1000000);
  // Ago is how many seconds back the last unit was collected, Seconds the time one unit takes, and
  // Moved how far LastCollectTime must advance.
  struct Case {
    int Count, Ago, Seconds, After, Moved;
    Brakkel::Energy::EnergySystem::EnergyStates State;
  };
  using States = Brakkel::Energy::EnergySystem::EnergyStates;
  // After 1900 seconds three units of 600 are due, so 2 becomes 5 and the time moves by 1800; the
  // other 100 aren't lost. From 4 only one unit fits, so the time moves by 600 however long ago it
  // was. A count above the maximum isn't cut, zero seconds per unit restores nothing, and neither
  // does a time that lies ahead.
  for (const Case& each : std::initializer_list<Case>{{2, 1900, 600, 5, 1800, States::Full},
                                                      {0, 700, 600, 1, 600, States::Restoring},
                                                      {4, 90000, 600, 5, 600, States::Full},
                                                      {15, 90000, 600, 15, 0, States::Full},
                                                      {2, 90000, 0, 2, 0, States::Restoring},
                                                      {2, -500, 600, 2, 0, States::Restoring}}) {
    Profile profile;
    int64_t last = int64_t(Clock::Utc()) - each.Ago;
    profile.Storage->Edit([&](AppData& data) { data.Energy = {last, each.Count}; });
    profile.Energy->SetConfig({5, each.Seconds});
    Frame::Run();
    EXPECT_EQ(profile.Energy->EnergyState, States::Inactive);  // nobody has started it yet
    profile.Energy->Init(profile.Storage.get());
    Frame::Run(2);
    EXPECT_EQ(profile.Energy->GetCount(), each.After);
    EXPECT_EQ(profile.Data().Energy->LastCollectTime - last, each.Moved);
    EXPECT_EQ(profile.Energy->EnergyState, each.State);
  }
}

TEST(Energy, CanBeTakenAndGivenAtAnyTime) {
  LoadCatalogue();
  Profile profile;
  Clock::SetUtc(5000);
  auto record = [] { return TransactionData::CreateEarn("energy", "test"); };
  EXPECT_EQ(profile.Energy->GetCount(), 0);  // not initialised: rewards may come all the same
  GameRewards::RewardDataApplyer::ApplyReward(
      Authored<GameRewards::RewardData>(R"({ "Count": 4, "ItemType": "Progress", "ProgressType": "Energy" })"), "case");
  EXPECT_EQ(profile.Energy->GetCount(), 4);
  EXPECT_EQ(profile.Data().Energy->LastCollectTime, 5000);  // not fifty years of regeneration later
  profile.Energy->Init(profile.Storage.get());
  profile.Energy->SetConfig({5, 600});
  Clock::SetUtc(6000);
  // 4 and 3 make 7, above the maximum of 5, so asking for 8 is refused. Taking 2 leaves 5, which
  // is still full. Only the next one brings it below the maximum, and from then on the time
  // counts.
  profile.Energy->Add(3, record());
  EXPECT_FALSE(profile.Energy->Remove(8, record()));
  EXPECT_TRUE(profile.Energy->Remove(2, record()));
  EXPECT_EQ(profile.Data().Energy->LastCollectTime, 5000);  // still full
  EXPECT_TRUE(profile.Energy->Remove(1, record()));
  EXPECT_EQ(profile.Data().Energy->LastCollectTime, 6000);
  profile.Energy->Add(INT32_MAX, record());
  EXPECT_EQ(profile.Energy->GetCount(), INT32_MAX);
  profile.Storage->Import("", nullptr);  // a new game doesn't count from 1970 either
  Frame::Run(2);
  EXPECT_EQ(profile.Energy->GetCount(), 0);
}

TEST(TextCipher, ReadsWhatOthersWroteAndNothingElse) {
  // Made with openssl: salt 00..0f, start value 10..1f.
  constexpr std::string_view Known =
      "AAECAwQFBgcICQoLDA0ODxAREhMUFRYXGBkaGxwdHh+4exVZLKzW7p6CSPEzFlBjnmGmpj7laPidWAPlromFzw==";
  EXPECT_EQ(TextCr::DecryptFromBase64(Known, "secret"), "{\"Revision\":7} \xC3\xA4");
  // Each call picks its own salt and start value, so equal input gives different lines. 64
  // characters are 48 bytes: 16 for the salt, 16 for the start value and one full block of padding
  // for the empty text.
  std::string a = TextCr::EncryptToBase64("", "p"), b = TextCr::EncryptToBase64("", "p");
  EXPECT_EQ(a.size(), 64u);
  EXPECT_NE(a, b);
  EXPECT_EQ(TextCr::DecryptFromBase64(a, "p"), "");
  // An empty line gives empty text even without a password; with real data an empty password is an
  // error.
  EXPECT_EQ(TextCr::DecryptFromBase64("", ""), "");
  auto fails = [](std::string_view line, std::string_view password) -> std::string {
    try {
      return "gave " + TextCr::DecryptFromBase64(line, password);
    } catch (const std::exception& error) {
      return error.what();
    }
  };
  EXPECT_EQ(fails(Known, ""), "Password is empty");
  // 40 characters decode to 30 bytes, fewer than the 32 that the salt and the start value take.
  EXPECT_EQ(fails(std::string(40, 'A'), "p"), "Data too short.");
  // A wrong password can end in an error or in garbled text, so the test only asks that the true
  // text doesn't come out.
  EXPECT_NE(fails(Known, "Secret"), "gave {\"Revision\":7} \xC3\xA4");
  EXPECT_THROW(TextCr::EncryptToBase64("text", ""), std::invalid_argument);
}

}  // namespace
