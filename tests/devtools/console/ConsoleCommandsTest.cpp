/*
 * Plays the real game and runs console lines against it, then checks the answers, the profile, the
 * level and the stored save. The fixture permits calls, sets the export password and starts from
 * MainMenu. Its tests send lines through Run, which demands success, and compare Shown, the
 * console's newest entry, or Stored, the saved text, with the live profile. Tests that expect a
 * refusal call DebugConsole::Run directly. Two tests stand outside the fixture, as one needs calls
 * forbidden at the start and the other needs a level.
 */
#include "characters/combat/HumanoidWeaponsController.h"
#include "characters/humanoid/Humanoid.h"
#include "devtools/console/AdminPanel.h"
#include "devtools/console/ConsoleCommands.h"
#include "devtools/console/ConsoleLog.h"
#include "devtools/console/DebugConsole.h"
#include "items/carried/Inventory.h"
#include "items/profile/TextCr.h"
#include "missions/campaign/LocationsService.h"
#include "missions/level/LevelManager.h"
#include "player/character/PlayerHealth.h"
#include "player/character/PlayerHumanoid.h"
#include "tests/StartUp.h"
#include "tests/items/Profile.h"

namespace {

constexpr const char* Password = "test_key_01";

// CanCall and the password are static and outlive a test, so SetUp sets both anew; one test below
// clears the password on purpose.
class ConsoleCommandsTest : public testing::Test {
 protected:
  void SetUp() override {
    ConsoleCommands::ExportPassword = Password;
    DebugConsole::CanCall = true;
    Play("MainMenu");
    User = AppContext::Instance->UserDataModule;
  }
  static void Run(std::string_view line) { EXPECT_TRUE(DebugConsole::Run(line)) << line; }
  static std::string Shown() { return ConsoleLog::Entries().back().Text; }
  // Opens the preferences anew from their folder before reading, so the comparison is with what
  // was stored and not only with the profile in memory.
  static std::string Stored() {
    Preferences::Open(Preferences::Folder());
    return Preferences::GetText("user_data");
  }

  Ref<UserData> User;
};

TEST(ConsoleCommands, AreThereOnlyOnceTheHiddenButtonHasBeenPressedOften) {
  DebugConsole::CanCall = false;  // as in the players' build
  Play("MainMenu");
  const Object* console = Scenes::FindObject("/AppRoot/GameConfig/AdminTools/Console");
  EXPECT_FALSE(DebugConsole::Run("user.add_money 5"));
  int unlocked = 0;
  ConsoleActivator::ActivateEvent.Add(nullptr, [&] { ++unlocked; });
  auto* button = Object::Create("Hidden")->Add<ConsoleActivator>();
  // Runs to one press short of twice the needed number. The console must appear exactly at the
  // threshold and stay active through the presses after it.
  for (int press = 1; press < 2 * ConsoleActivator::ActivationPresses; ++press) {
    button->TryActivateConsole();
    Frame::Run();
    EXPECT_EQ(console->Active(), press >= ConsoleActivator::ActivationPresses && ConsoleActivator::IsInThisBuild);
  }
  // The bool counts as 1 or 0 here: one event in a build that has the activator, however many
  // presses follow, and none in a build without it.
  EXPECT_EQ(unlocked, ConsoleActivator::IsInThisBuild);
  EXPECT_EQ(DebugConsole::Run("user.add_money 5"), ConsoleActivator::IsInThisBuild);
}

// The profile starts with 500 money and 10 gold. Adding 250 gives 750, while taking 50 gold stops
// at 0 instead of going negative. Level 2 begins at 300 experience, so 40 more make 340.
TEST_F(ConsoleCommandsTest, ChangeTheProfileAndShowIt) {
  for (const char* line :
       {"user.add_money 250", "user.add_gold -50", "user.set_level 2", "user.add_exp 40", "user.info"})
    Run(line);
  EXPECT_EQ(Shown(),
            "----UserInfo----\n  #Game\nGlobalLevelIndex = 1\n  #Currency\nmoney = 750\ngold = 0\n\n"
            "  #Stats\nExpirience = 340\nLevel = 2\n-----End-----");
  // A level beyond the table is no error: the experience ends at the table's maximum.
  Run("user.set_level 99");
  EXPECT_EQ(User->Stats->Expirience(), User->Stats->LevelsData->MaxExp());

  // The price of 700 leaves 50 of the 750 money. Deleting the items afterwards takes the weapon
  // away but pays nothing back, and it spares purchases that are no items, such as Season1.
  Run("Quartermaster.Buy Weapon_MP5");
  AppContext::Instance->Purchases->Buy("Season1");  // no item
  Run("purchases.delete_items");
  EXPECT_EQ(AppContext::Instance->UserStorage->Data().Purchases->Items, std::vector<std::string>{"Season1"});
  EXPECT_EQ(User->Wallet->GetCount("money"), 50);
}

TEST_F(ConsoleCommandsTest, OpenAndCloseLocations) {
  const LocationsDataSO& locations = *LocationsService::GetLocationsData();
  // Draws the campaign as one character for each location, X for complete, so that a change to a
  // wrong neighbour shows up too.
  auto complete = [&] {
    std::string list;
    for (const auto& entry : locations.Items)
      list += LocationsService::IsLocationComplete(entry.Location.Get()) ? 'X' : '.';
    return list;
  };
  const std::string none(locations.Items.size(), '.');
  EXPECT_EQ(complete(), none);
  // Indices count from zero, so 1 marks the second location and leaves the first as it was.
  Run("locations.set_open 1 on");
  EXPECT_EQ(complete(), ".X" + none.substr(2));
  Run("locations.open_all");
  EXPECT_EQ(LocationsService::GetLastOpenedLocationIndex(), int(none.size()) - 1);
  Run("locations.close_all");
  EXPECT_EQ(complete(), none);
  // Numbers beyond either end must be refused, and the check after the loop proves that no
  // location changed on the way.
  for (const char* line : {"locations.set_open 99 on", "locations.set_open -1 on", "app.load 999", "app.load -1"})
    EXPECT_FALSE(DebugConsole::Run(line)) << line;
  EXPECT_EQ(complete(), none);
}

TEST(ConsoleCommands, StrengthenThePlayerAndEndTheLevel) {
  DebugConsole::CanCall = true;
  Play("1 Tutorial");
  const Ref<LevelManager> level = LevelManager::Current;
  // The commands act on a player in a running level, so this waits for that state. The limit of
  // 200 frames keeps a level that never starts from hanging the test.
  for (int i = 0; i < 200 && level->State() != LevelManager::States::Run; ++i) Frame::Run();
  for (const char* line : {"game.overheal", "game.superweapon"}) EXPECT_TRUE(DebugConsole::Run(line));
  const auto* player = level->GetPlayer<PlayerHumanoid>();
  EXPECT_EQ(player->HealthController->Health(), 10000);
  // The superweapon command changes the weapon that the player already carries in his first slot:
  // its damage and its ammunition entry are checked separately.
  const auto* rifle = player->Controlled->Inventory->Slots[0].Item->Get<Weapon_Rifle>();
  EXPECT_EQ(rifle->Damage, 1000);
  EXPECT_TRUE(player->Controlled->WeaponController->GetAmmoEntry(rifle)->Infinity());
  EXPECT_TRUE(DebugConsole::Run("game.end off"));
  EXPECT_EQ(level->State(), LevelManager::States::End);
}

// The listener reads the count while the event is raised, so the amount must already be the new
// one: 0 + 7 = 7, then 7 - 3 = 4, then 0. Removing 8 from 7 changes nothing and raises no event,
// though the line itself succeeds; hence three records for four commands.
TEST_F(ConsoleCommandsTest, GiveAndTakeEnergy) {
  std::string told;
  User->Energy->AmountChanged.Add(nullptr, [&](GamePurchases::TransactionData record) {
    told += format("{} {} {} {}: {}, ", record.CurrencyType, record.Source, record.Product, record.Action,
                   User->Energy->GetCount());
  });
  for (const char* line : {"energy.add 7", "energy.remove 8", "energy.remove 3", "energy.reset"}) Run(line);
  EXPECT_EQ(told, "energy admin none none: 7, energy admin remove buy: 4, energy system system system: 0, ");
}

TEST_F(ConsoleCommandsTest, CarryASaveAsOneLine) {
  Run("Quartermaster.Buy Outfit_YardVest");
  const std::string save = Stored();
  LogCatcher collectors;
  Run("user.getdata");
  // The dump holds the save twice, as JSON and as one encrypted line. Checking head and foot first
  // makes the cut below exact, since the line is whatever lies between them.
  const std::string dump = Shown(), head = "----UserSave----\n #JSON\n" + save + "\n #BIN\n", foot = "\n-----End-----";
  ASSERT_TRUE(dump.starts_with(head) && dump.ends_with(foot)) << dump;
  const std::string line = dump.substr(head.size(), dump.size() - head.size() - foot.size());
  EXPECT_EQ(TextCr::DecryptFromBase64(line, Password), save);

  Run(R"(user.setdata "")");  // a new game
  // The new profile is looked at only after a few frames, which give the game time to start again.
  Frame::Run(5);
  EXPECT_EQ(User->Wallet->GetCount("money"), 500);
  EXPECT_FALSE(AppContext::Instance->Purchases->IsPurchased("Outfit_YardVest"));

  // Counts the loads of the menu, as taking in a save must restart the game once and not
  // repeatedly.
  int menus = 0;
  Scenes::Loaded.Add(nullptr, [&](Scene* scene) { menus += scene->Name == "MainMenu"; });
  Run("user.setdata " + line);
  Frame::Run(5);
  EXPECT_EQ(menus, 1);
  // The vest had cost 450 of the 500 money, so 50 shows that the old wallet is back in place of
  // the new game's.
  EXPECT_EQ(User->Wallet->GetCount("money"), 50);
  EXPECT_NE(Stored().find(R"("Purchases":{"Items":["Outfit_YardVest"]})"), std::string::npos);
  // The dump reached the console's entries, but neither the save's text nor the password may pass
  // through the log that the catcher hears.
  EXPECT_FALSE(collectors.Has("SchemaVersion") || collectors.Has(Password));

  // Here currencies are numbered, 1 being gold, and all other sections are absent. Those must be
  // filled with defaults, as the health of 100 shows.
  Run("user.setdata " + TextCr::EncryptToBase64(R"({"Wallet":{"Currencies":[{"Type":1,"Value":17}]}})", Password));
  EXPECT_EQ(User->Wallet->GetCount("gold"), 17);  // the oldest form
  EXPECT_EQ(User->Equipment->GetTotalPlayerHealth(), 100);
}

TEST_F(ConsoleCommandsTest, TakeInNothingButASave) {
  const std::string before = Stored();
  // A refusal must give its reason and leave both copies of the profile untouched, the stored one
  // and the one in memory. The line is cut to 80 characters in the failure message because one of
  // them is two million long.
  auto refused = [&](const std::string& line, std::string_view reason) {
    LogCatcher log;
    EXPECT_FALSE(DebugConsole::Run(line)) << line.substr(0, 80);
    EXPECT_TRUE(log.Has(reason)) << reason;
    EXPECT_EQ(Stored(), before);
    EXPECT_EQ(ToJson(AppContext::Instance->UserStorage->Data()), before);
  };
  refused("user.setdata ?!", "user.setdata");
  // Forty characters of valid Base64 are only 30 bytes, so this gets past the decoding and fails
  // on its length.
  refused("user.setdata " + std::string(40, 'A'), "Data too short.");
  refused("user.setdata " + std::string(2'000'000, 'A'), "too long");
  refused("user.setdata " + TextCr::EncryptToBase64("{}", "other_pw_02"), "user.setdata");
  // These are encrypted with the right password, so the text itself has to be refused: no JSON, a
  // list instead of an object, a cut-off object, a byte that is not UTF-8, and nesting deep enough
  // to exhaust the stack of a careless recursive parser.
  for (const std::string& text :
       std::vector<std::string>{"nonsense", "[]", "{\"Wallet\":", "{\"a\":\"\xff\"}", std::string(50'000, '[')})
    refused("user.setdata " + TextCr::EncryptToBase64(text, Password), "user.setdata");
  // Without a password neither direction works, not even the empty text that would otherwise begin
  // a new game.
  ConsoleCommands::ExportPassword.clear();
  refused("user.getdata", "Password is empty");
  refused(R"(user.setdata "")", "Password is empty");
}

TEST_F(ConsoleCommandsTest, TheQuartermasterKeepsTheShopsRules) {
  struct Case {
    const char *Line, *Said;
  };
  // The order matters, as each line builds on the profile left by the ones before. 500 money is
  // too little for 700; the reward of 450 makes 950; buying leaves 250, which the upgrade uses up.
  // CurrentValue in a record is the amount before the transaction.
  for (Case each : std::initializer_list<Case>{
           {"Quartermaster.Buy Weapon_MP5", "that takes 700 money, and there is only 500"},
           {"Quartermaster.Upgrade Weapon_MP5", "Weapon_MP5 isn't owned"},
           {"Quartermaster.Reward items/rewards/money 450", R"("CurrentValue":500,"Value":450})"},
           {"Quartermaster.Buy Weapon_MP5", R"("Product":"Weapon_MP5","Action":"buy","CurrentValue":950,"Value":700})"},
           {"Quartermaster.Buy Weapon_MP5", "Weapon_MP5 is owned"},
           {"Quartermaster.Upgrade Weapon_MP5", R"("Action":"upgrade","CurrentValue":250,"Value":250})"},
           {"Quartermaster.List weapon_mp", "Weapon_MP5 (SWIFT SMG): owned, level 1"},
           {"Quartermaster.Buy Weapon_Ox", "Weapon_Ox is locked"},
           {"Quartermaster.Buy Charm_Star", "Charm_Star is hidden"},
           {"Quartermaster.Upgrade Skin_Sand", "Skin_Sand has no higher level"},
           {"Quartermaster.Buy Tank", "there is no item Tank"},
           {R"(Wallet.TrySpend 4 {"CurrencyType":"gold","TransactionType":"spend"} on)",
            R"("CurrentValue":10,"Value":4})"}}) {
    // Calls the console directly and ignores the result, because refusals and successes are mixed
    // here and only the answer is compared.
    DebugConsole::Run(each.Line);
    EXPECT_NE(Shown().find(each.Said), std::string::npos) << each.Line << ": " << Shown();
  }
  Run("UserData/Equipment.SetItemToSlot Weapon_MP5 Main");
  // The charm is given to a slot but looked up by weapon, so the weapon has to be in that slot
  // first.
  Run("UserData/Equipment.SetCharm Main Charm_Duck");
  EXPECT_EQ(User->Equipment->GetCharm("Weapon_MP5"), "Charm_Duck");
}

}  // namespace
