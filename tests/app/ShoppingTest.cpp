/*
 * Buys, upgrades and uses goods in the real program, kills it at awkward moments and compares the
 * save it leaves with independent accounts. Start opens a pipe to the program, and PlayOneLine
 * uses it to run one console line and collect the log. The first test enters the logged
 * transactions in Books and compares these after each restart; the second checks money against
 * goods after kills at growing delays. Both keep one player's folder through all their starts, so
 * the state adds up.
 */
#include <csignal>
#include <map>

#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/data/Records.h"
#include "items/catalogue/ItemsListSO.h"
#include "tests/World.h"
#include "tests/items/Books.h"

namespace {

// The real program in a scene. The first line of what it gives is the number of its process.
FILE* Start(const std::filesystem::path& script, const char* scene = "MainMenu") {
  // The shell prints its own process number, and exec then puts the program in its place under the
  // same number. That is what makes the first line fit for kill.
  return popen(format("echo $$; exec {} --player {}/player --offscreen 18x32 "
                      "--no-drawing --step 0.1 --scene {} --script {} 2>&1",
                      PROGRAM, Preferences::Folder().string(), scene, script.string())
                   .c_str(),
               "r");
}

// Starts the real program for one line of the console, and ends it with or without a farewell. Gives what it logged.
std::vector<std::string> PlayOneLine(const std::string& line, bool killed) {
  const std::filesystem::path script = Preferences::Folder() / "script.txt";
  // The line that user.info ends with shows that the console line before it went through. A
  // program that is to be killed then waits for an hour, so that it can't leave in the normal way
  // first.
  ReplaceFile(script, format("until scene Widgets\n{}\nwait 0.1\nuser.info\n{}", line, killed ? "wait 3600\n" : ""));
  FILE* output = Start(script, "Widgets");  // it loads in half the menu's time
  std::vector<std::string> said;
  for (char text[1000]; std::fgets(text, sizeof text, output);) {
    said.emplace_back(text);
    if (killed && said.back() == "-----End-----\n") kill(std::stoi(said.front()), SIGKILL);
  }
  // Waits until the process is gone, so the next start finds the folder free and the save at rest.
  pclose(output);
  return said;
}

template <class T>
const T& AnyOf(const std::vector<T>& all) {
  // The upper bound is exclusive, so the list must not be empty.
  return all[size_t(Random::Range(0, int(all.size())))];
}

TEST(Shopping, AddsUpOverAHundredDealsWithARestartAfterEach) {
  std::vector<ItemDataSO*> items = Assets::Load<ItemsListSO>("ItemsDatabase")->GetItemsOfType<ItemDataSO>();
  std::erase_if(items, [](const ItemDataSO* item) { return item->ShopData.UnlockLocationIndex > 0; });
  std::vector<std::string> sold, upgradeable;
  for (const ItemDataSO* item : items) {
    if (item->ShopData.Price.Value > 0) sold.push_back(item->Key);
    if (item->Upgrades.IsUpgradeable()) upgradeable.push_back(item->Key);
  }
  // The accounts open with 3 grenades and 2 kits, the stock a new player is expected to have.
  Books books({{"Weapon_Grenade_FR1", 3}, {"UsageItem_AIDKit", 2}});
  std::map<std::string, int> deals;  // by kind

  for (int done = 0, starts = 0; done < 100 && !testing::Test::HasFailure(); ++starts) {
    // Refused lines don't count as deals, so the starts need a limit of their own.
    ASSERT_LT(starts, 300) << "nearly everything is refused";
    const int roll = Random::Range(0, 20), count = Random::Range(1, 4);
    // Of 20 rolls, 0 to 5 buy, 6 to 11 upgrade, 12 to 15 give money, 16 gives gold, 17 grenades,
    // and 18 and 19 use kits.
    const std::string line = roll < 6    ? "Quartermaster.Buy " + AnyOf(sold)
                             : roll < 12 ? "Quartermaster.Upgrade " + AnyOf(upgradeable)
                             : roll < 16
                                 ? format("Quartermaster.Reward items/rewards/money {}", Random::Range(100, 900))
                             : roll < 17 ? format("Quartermaster.Reward items/rewards/gold {}", count)
                             : roll < 18 ? format("Quartermaster.Reward items/rewards/frag-grenade {}", count)
                                         : format("/AppRoot/UserData/Equipment.TryUseItem UsageItem_AIDKit {}", count);
    SCOPED_TRACE(format("start {}: {}", starts, line));
    bool went = false;
    for (const std::string& said : PlayOneLine(line, Random::Range(0, 2) == 0)) {
      // A refused line stops the script before user.info, so the end mark is missing and the start
      // counts as refused.
      went |= said == "-----End-----\n";
      if (said.starts_with("error: ")) {
        EXPECT_TRUE(said.starts_with("error: Quartermaster.")) << said;
      }
      if (!said.starts_with("Transaction ")) continue;
      GamePurchases::TransactionData record;
      FromJson(said.substr(said.find('{')), record);
      books.Enter(record);
    }
    // No money changes hands for these two, so that they have no record.
    if (roll == 17) books.Counts["Weapon_Grenade_FR1"] += count;
    // A use of more kits than there are changes nothing: with 1 left and a count of 3, the
    // accounts keep 1.
    if (int& kits = books.Counts["UsageItem_AIDKit"]; roll > 17 && kits >= count) kits -= count;

    AppData saved;
    // user_data is a text that itself holds JSON, so it is parsed a second time. Reading the file
    // shows what a restart would find.
    FromJson(ReadJson(ReadFile(Preferences::Folder() / "player" / "preferences.json"))["user_data"].Text(), saved);
    books.Compare(saved);
    done += went;
    deals[went ? line.substr(0, line.find(' ')) : "refused"] += 1;
  }
  for (const char* kind : {"Quartermaster.Buy", "Quartermaster.Upgrade", "Quartermaster.Reward", "refused"})
    EXPECT_GE(deals[kind], 10) << kind;
}

// The program reports a charge before it hands the goods over. From there on it is killed ever later.
TEST(Shopping, APurchaseByTapsIsWhollyMadeOrNotAtAllWheneverTheProgramIsKilled) {
  const std::filesystem::path folder = Preferences::Folder(), script = folder / "taps.txt";
  const std::string panel = "/Menu/Safe/Pages/Equipment/Sections/Weapons/Panel/";
  std::string taps;
  for (const std::string& button : {std::string("/Menu/Safe/Tabs/Armoury"), panel + "Tabs/Supplies"})
    taps += format("until {0} tappable\ntap {0}\nwait 0.6\n", button);
  // Far more taps than needed, so that the program is still buying when the kill comes.
  for (int i = 0; i < 200; ++i) taps += format("tap {}Controls/Buy/Money\n", panel);
  ReplaceFile(script, "until scene MainMenu\n" + taps);
  // Together with the 500 a new player has, this makes the 100000 that the sum below starts from.
  PlayOneLine("user.add_money 99500", false);
  const int price = Assets::Load<ItemDataSO>("items/supplies/frag-grenade")->ShopData.Price.Value;

  int bought = 0;
  for (int microseconds : {0, 200, 600, 1500, 4000, 10000, 40000, 1000000}) {
    FILE* output = Start(script);
    int process = 0;
    bool charged = false;
    // Reads up to the first charge; the very first line gives the process number.
    for (char text[1000]; !charged && std::fgets(text, sizeof text, output);) {
      if (!process) process = std::stoi(text);
      charged = std::string_view(text).starts_with("Transaction ");
    }
    usleep(useconds_t(microseconds));
    kill(process, SIGKILL);
    pclose(output);
    ASSERT_TRUE(charged);

    Preferences::Open(folder / "player");
    AppData saved;
    FromJson(Preferences::GetText("user_data"), saved);
    Preferences::Open(folder);  // lets go of the player's
    // Takes off the 3 grenades the player began with, which leaves those bought over all rounds so
    // far.
    const int now = saved.Equipment.value().FindItemCount("Weapon_Grenade_FR1")->Count - 3;
    // exchange stores the new number and hands back the former one, so purchases of earlier rounds
    // may not vanish.
    EXPECT_GE(now, std::exchange(bought, now));
    // After 2 purchases exactly two prices must be missing. A charge without goods, or goods
    // without a charge, breaks the equation.
    EXPECT_EQ(saved.Wallet.value().Get("money"), 100000 - now * price) << microseconds;
  }
  // If every round lost its purchase, the checks above would still hold, so at least one must have
  // come through.
  EXPECT_GT(bought, 0);
}

}  // namespace
