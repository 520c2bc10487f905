/*
 * Plays the menus and the base for a long time and checks that nothing is paid twice, lost or left
 * blocked. Regular sets up the clock, a local time server and a way to win missions without
 * fighting them; Month adds the steps of a daily visit and keeps its own books of money, gold,
 * cases and pass points, fed by the wallet's event and by what the steps count. At the end these
 * books are compared with the save and with the balance sheet. The other test taps at random and
 * watches that a way out of the screen always comes back.
 */
#include <map>
#include <sstream>

#include "core/attention/AppNotifications.h"
#include "core/attention/AttentionController.h"
#include "core/network/NetworkTime.h"
#include "core/startup/AppContext.h"
#include "devtools/practice/ExpectedPlayerSO.h"
#include "devtools/practice/Quartermaster.h"
#include "items/ownership/PurchasesManager.h"
#include "items/rewards/RewardDataApplyer.h"
#include "progression/achievements/AchievementDataSO.h"
#include "progression/achievements/AchievementsSystem.h"
#include "progression/battlepass/BattlePassItemView.h"
#include "progression/battlepass/BattlePassManager.h"
#include "progression/cases/CasesManager.h"
#include "progression/chains/RewardSequence.h"
#include "progression/daily/DailyMissionViews.h"
#include "progression/daily/DailyMissionsManager.h"
#include "tests/core/network/TimeServer.h"
#include "tests/progression/Adverts.h"
#include "tests/shop/RandomFinger.h"

namespace {

constexpr int Hour = 3600, Day = 24 * Hour;

// A player who meets all that the menu and the base have for him, with a time server that answers.
class Regular : public RandomFinger {
 protected:
  void SetUp() override {
    // Set before the base class starts anything, so that the first question for the time already
    // goes to the local server and finds the clock at Noon.
    NetworkTime::ServersList = {"127.0.0.1"};
    NetworkTime::NtpPort = Server.Port;
    Clock::SetUtc(Noon);
    RandomFinger::SetUp();
    // From here a frame is a tenth of a second, so Frame::Run(5) plays half a second.
    Clock::SetStep(0.1);
  }

  static const std::vector<ExpectedPlayerSO::Shopping>& Missions() {
    return Assets::Load<ExpectedPlayerSO>("campaign/expected-player")->Visits;
  }
  // Without playing it: what it pays, and what its fight would count for.
  static void Win(const LevelInfoSO& level) {
    for (const auto& pay : level.GetRewardItems())
      GameRewards::RewardDataApplyer::ApplyReward(pay.GetReward(), "mission");
    LocationSO* location = nullptr;
    MissionSO* mission = nullptr;
    // A level that belongs to no location completes nothing there, but it still pays and moves the
    // global index on.
    if (LocationsService::GetLevelBySceneName(level.SceneName, location, mission))
      LocationsService::CompleteAndNextLevel(location, mission);
    LocationsService::IncrementGlobalLevelIndex();
    AchievementsSystem::AddStatG("KillEnemy", 25), AchievementsSystem::AddStatG("Headshots", 5);
    // 1000 on each task's key finishes it at once, so that a single win makes the whole day's list
    // claimable, as ClaimTasks expects.
    for (const auto& task : DailyMissionsManager::OfPlayer()->GetMissions())
      DailyMissionsManager::OfPlayer()->AddProgress(task->ProgressKey(), 1000);
  }
  static bool There(const std::string& path) { return Scenes::FindObject(path) && Shows(path); }
  static bool Lit(std::string_view badge) { return AppNotifications::Instance->IsActive(badge); }

  TimeServer Server{"127.0.0.1", {}};
};

class Month : public Regular {
 protected:
  void SetUp() override {
    Regular::SetUp();
    // The lessons are marked as seen so that they don't take over the menu, and flushed because
    // Restart reads everything back from the disk.
    for (const char* lesson :
         {"OpenCase", "BuyArmour", "BuyWeapon", "BuyShotgunTutorial", "UpgradeWeapon", "SelectMission", "UnlockWeapon"})
      Preferences::SetInt(format("Tutorial_{}", lesson), 1);
    Preferences::Flush();
    OfferAdverts(0.1f);
    Till::Wallet().UpdateEvent.Add(nullptr, [this](TransactionData record) {
      const bool spent = record.TransactionType == TransactionData::TransactionTypes::spend;
      // Binds references to the pair that is to grow. A spending record doesn't touch Earned,
      // which matters because looking up a source there would add a row, and the rows are counted
      // at the end.
      auto& [money, gold] = spent ? Spent : Earned[RowOf(record.Source)];
      (record.CurrencyType == "gold" ? gold : money) += record.Value;
    });
  }
  // Gives the name of the source's row in the balance sheet: all kinds of case share "cases" and
  // all offers share "offers", while other sources keep their own name.
  static std::string RowOf(const std::string& source) {
    return source.starts_with("Case_") ? "cases" : source.starts_with("offer_") ? "offers" : source;
  }
  // He goes on with nothing but what is on the disk.
  static void Restart() {
    // The old scene is emptied and a frame run first, so that none of its objects is alive to use
    // the storage while it is closed and reloaded. The caches in memory go last, or they would
    // hide what the disk holds.
    Scenes::Open("{}"), Frame::Run();
    Preferences::Finish(), Preferences::Open(Preferences::Folder());
    AppContext::Instance->UserStorage->Load();
    RewardSequence::ClearAllCache();
    DailyMissionsManager::OfPlayer()->Init();
  }

  // Wherever it is scrolled to.
  static bool Click(const std::string& path, int frames = 4) {
    if (!There(path) || !Part<Button>(path).Interactable) return false;
    Part<Button>(path).Invoke(), Frame::Run(frames);
    return true;
  }
  // He says yes to whatever is up, until nothing is.
  void Answer() {
    // An empty screen isn't enough to stop: the attention controller may be busy or have more in
    // its queue, and then a frame is run and the screen is looked at again.
    for (int tries = 0; Dialogs() || AttentionController::IsBusy || AttentionController::GetQueueCount();
         ++tries, Frame::Run()) {
      // A failed ASSERT leaves only this method, so the day goes on and the loop over the days
      // ends at its HasFailure check.
      ASSERT_LT(tries, 150) << (Dialogs() ? At("/Popups")->Children().back()->Name : "a turn isn't handed on");
      // The rating window lives outside of Popups and is therefore tried by its own path first.
      if (Click("/RateUs/Popup/Window/Close") || !Dialogs()) continue;
      // The last child is drawn on top, so it is the dialog that has to be answered first.
      const std::string name = At("/Popups")->Children().back()->Name, top = "/Popups/" + name + "/";
      if (name == "opening(Clone)") {
        if (Click(top + "*Claim")) ++Opened;
        else Click(top + "*Skip", 1) || Click(top + "*Wait", 1);
      } else if (name != "pass(Clone)" && Click(top + "View/Window/Offer/Buy"))
        Offers += name.substr(0, name.find('(')) + " ";
      else if (name != "offer(Clone)" || !Click(top + "*Take")) GoBack(), Frame::Run(2);
    }
  }

  // Counts the cases that lie in the inventory. Those in the four-step path of the slots are held
  // by CasesManager and are added separately at the end.
  static int Waiting() {
    int count = 0;
    for (const LootboxDataSO* kind : ItemsRepository::GetAllFromType<LootboxDataSO>())
      count += Till::Equipment().GetItemCount(kind->Key);
    return count;
  }
  void TendCases() {
    if (!Click(Extras + "Cases")) return;
    const CasesManager& slots = Part<CasesManager>("/Cases");
    auto tapThose = [&](CaseData::States state, const std::function<void()>& then) {
      for (int slot = 0; slot < CasesManager::SlotCount; ++slot)
        if (!slots.IsSlotFree(slot) && slots.GetFromSlot(slot)->State == state && !slots.IsAnyUnlocking())
          Click(format("/Menu/Safe/Pages/Cases/Slots/{}", slot + 1)), then(), Answer();
    };
    // The order matters: opening the finished cases frees slots, the waiting ones fill them, and
    // then one can be started. As soon as it is unlocking, tapThose passes over the other slots.
    tapThose(CaseData::States::Unlocked, [] {});
    if (slots.FreeSlotExist() && Click("/Menu/Safe/Pages/Cases/Waiting")) Answer();
    tapThose(CaseData::States::Locked, [] { Click("/Popups/*UnlockButton"); });
    Click(Tabs + "Missions");
  }
  // These three tell whether the day had something new.
  bool ClaimTasks() {
    int claimed = 0;
    Click(Extras + "Daily");
    // A task's button is on only while its reward is due. The points are read before the claim and
    // must add up to the pass's total at the end.
    for (DailyMissionItemView* row : Scenes::FindAll<DailyMissionItemView>())
      if (row->ClaimButton->Self()->Active())
        Points += row->MissionReference->GetReward(), row->ClaimClick(), ++claimed;
    Frame::Run(2), Answer();
    return claimed == 6;
  }
  bool Spin() {
    Click(Extras + "Wheel");
    const int before = Waiting();
    const bool spun = Click("/Popups/*Spin");
    // The wheel doesn't have to pay a case, so what is booked is the change in the number waiting.
    Won += Waiting() - before;
    Answer();
    return spun;
  }
  bool RunSupplies() {
    int videos = 0;
    // The clock goes on by 200 seconds after each video so that the next one can be watched. The
    // fifth pays a case: 5 / 5 is 1, while 4 / 5 is 0.
    for (Click(Tabs + "Store"); Click("/Menu/Safe/Pages/Store/List/Content/SupplyRun/Panel/Watch", 6); ++videos)
      Answer(), Clock::SetUtc(Clock::Utc() + 200), Frame::Run(2);
    Click(Tabs + "Missions");
    Won += videos / 5;
    return videos == 5;
  }
  void ClaimTiers() {
    // Buys the premium pass once he has 60 gold, before the tiers are claimed, so that its rewards
    // can be claimed in the same visit.
    if (Purse().second >= 60 && Click(Extras + "Pass")) Click("/Popups/pass(Clone)/*Premium/Offer/Buy"), Answer();
    if (!Lit("battlepass") || !Click(Extras + "Pass")) return;
    // Clicks all tiles again and again until the badge goes out, for at most twenty rounds.
    for (int frames = 0; Lit("battlepass") && frames < 100; frames += 5) {
      for (auto* tile : Scenes::FindAll<BattlePassModule::RewardView>()) tile->OnClick();
      Frame::Run(5);
    }
    Answer();
  }
  void ClaimAwards() {
    if (!Lit("Achievements") || !Click(Extras + "Awards")) return;
    while (Click("/Menu/Safe/Pages/Achievements/List/Rows/achievement(Clone)/Claim")) Answer();
    Click(Tabs + "Missions");
  }
  static void Shop(const ExpectedPlayerSO::Shopping& list) {
    Ref shop = Scenes::FindFirst<Quartermaster>(true);
    for (const auto& item : list.Buys)
      if (item->ShopData.Price.Type == GamePurchases::CurrencyTypes::Money)
        shop->Buy(item->Key);  // gold goes on offers
    for (const auto& item : list.Upgrades) shop->Upgrade(item->Key);
  }
  void VisitBase(bool buysTank) {
    Scenes::Load("HomeBase"), RunFor(1.5f);
    if (buysTank && Click("/Hud/Safe/Tank/Restore")) Click("/Popups/*Yes");
    // The welcome may appear on the first visit only. exchange returns the old value and sets it
    // to true, so the first call expects the slides and later ones expect none.
    EXPECT_EQ(There("/Hud/Safe/Lessons/Welcome/Slides"), !std::exchange(Welcomed, true));
    const std::string lessons = "/Hud/Safe/Lessons/";
    // Buttons come up one after another, so the list is gone through fifteen times and those not
    // there are skipped. The two paths with ".." lead out of Lessons to its neighbours.
    for (int tries = 0; tries < 15; ++tries, Frame::Run(3))
      for (const char* button : {"Welcome/Slides/Home/Next", "Welcome/Slides/Tank/Next",
                                 "Research/Due/Slides/Take/Next", "../Tank/Open/Claim", "../Research/Open/Claim"})
        Click(lessons + button, 1);
  }

  const std::string Extras = "/Menu/Safe/Pages/Missions/Extras/";
  std::map<std::string, std::pair<int, int>> Earned;  // money and gold, by their source
  std::pair<int, int> Spent;
  std::string Offers;
  int Won = 0, Opened = 0;  // cases
  int Points = 50;          // the pass introduces itself with these
  bool Welcomed = false;
};

// He comes an hour later each day, and stays away on four. His clock leaps five days ahead, and later three back.
TEST_F(Month, PaysEverythingOnceAndWhatTheBalanceSheetSays) {
  auto next = Missions().begin();
  int wrongBy = 0;
  for (int day = 1; day <= 30 && !HasFailure(); ++day) {
    SCOPED_TRACE(format("day {}", day));
    // The error of his clock in seconds: 5 days from day 12, and 2 from day 19 on. The server
    // keeps the true time throughout.
    wrongBy += day == 12 ? 5 * Day : day == 19 ? -3 * Day : 0;
    if (day == 4 || day == 14 || day == 15 || day == 26) continue;
    // On day 18 his clock is 5 days ahead and shows day 23. On day 19 it shows 21 and on day 21 it
    // is at 23 again, so day 22, shown as 24, is the first with new things.
    const bool newDay = day < 19 || day > 21;  // a clock that was set back must catch up first
    Restart();
    Server.Say({.Time = Noon + day * (Day + Hour)});
    Clock::SetUtc(double(Noon + day * (Day + Hour) + wrongBy));
    RunFor(6);  // the server's last answer is stale

    const int before = Waiting();
    Win(*next->After);
    Won += Waiting() - before;
    // Counts this visit's win, starting at 1. The daily tasks come with the sixth win, the wheel
    // with the eighth and the supply run with the ninth.
    const int wins = int(next - Missions().begin()) + 1;
    Scenes::Load("MainMenu"), RunFor(1.5f), Answer();
    TendCases();
    if (wins >= 6) {
      EXPECT_EQ(ClaimTasks(), newDay);
    }
    if (wins >= 8) {
      EXPECT_EQ(Spin(), newDay);
    }
    if (wins >= 9) {
      EXPECT_EQ(RunSupplies(), newDay);
      // Once more, because the supply run may just have paid a case.
      TendCases();
    }
    Shop(*next++);
    ClaimTiers(), ClaimAwards();
    // After all has been claimed, no badge may still call him.
    if (wins >= 9) {
      for (const char* badge : {"daily_missions", "battlepass", "Achievements", "wheel", "supply_run"})
        EXPECT_FALSE(Lit(badge)) << badge;
    }
    if (wins >= 5) VisitBase(wins >= 9);
  }
  // Thirty days less the four he stays away use up the plan of 26 visits exactly.
  EXPECT_TRUE(next == Missions().end());

  // One more restart, so that the final sums are taken from what was really stored.
  Restart(), Scenes::Load("MainMenu"), RunFor(1.5f), Answer();
  EXPECT_EQ(Offers, "yard depot harbour refinery ");
  EXPECT_EQ(OnDisk().BattlePass->ExistsPoints, Points);
  const CasesManagerData& cases = Part<CasesManager>("/Cases").GetData();
  // No case may vanish or double: those opened, those in slots and those waiting must make up all
  // that were won.
  EXPECT_EQ(Opened + std::ranges::count_if(cases.Slots, &CaseSlot::IsContains) + Waiting(), Won);
  EXPECT_GT(Opened, 20);

  const std::string sheet = ReadFile("content/data/items/BALANCE.md");
  std::pair purse{500 - Spent.first, 10 - Spent.second};
  for (const auto& [source, got] : Earned) {
    purse.first += got.first, purse.second += got.second;
    // The search starts at the heading of the month's table, so a row of the same name further up
    // isn't taken.
    const size_t row = sheet.find("| " + source + " |", sheet.find("| A month of"));
    ASSERT_NE(row, sheet.npos) << source;
    // Skips the name and the four characters around it, "| " before and " |" after. What follows
    // is read as money, bar, gold, bar, luck.
    std::istringstream cells(sheet.substr(row + source.size() + 4));
    int money = 0, gold = 0;
    std::string bar, luck;
    cells >> money >> bar >> gold >> bar >> luck;
    // The sheet lists what all achievements pay, so the money and gold of those still closed are
    // taken off. Rewards that are items don't count in either column.
    if (source == "achievements")  // less those that he hasn't reached
      for (Ref award : AchievementsSystem::Instance->AchievementsList->Items)
        for (const GameRewards::RewardItem& item : award->RewardItems)
          if (const auto pay = item.GetReward(); !award->IsOpened() && !pay.ItemRef)
            (pay.CurrencyType == GamePurchases::CurrencyTypes::Gold ? gold : money) -= pay.Count;
    // Rows that depend on luck are compared as one sum, with a gold piece worth 100 money. A
    // distance of 1.3 in log2 allows about 2.5 times too much or too little; the other rows must
    // match exactly.
    if (luck == "yes") EXPECT_NEAR(std::log2((got.first + 100. * got.second) / (money + 100 * gold)), 0, 1.3) << source;
    else EXPECT_EQ(got, std::pair(money, gold)) << source;
  }
  EXPECT_EQ(Earned.size(), 8u);
  EXPECT_EQ(Purse(), purse);
}

TEST_F(Regular, TenMinutesOfRandomTapsLeaveHimBehindNothing) {
  OfferAdverts(1);
  for (const auto& mission : Missions())
    if (&mission != &Missions().back()) Win(*mission.After);
  AppContext::Instance->Purchases->Buy("MetaDog");
  SetPurse(3000, 60);
  Scenes::Load("MainMenu"), Frame::Run(3);
  CasesManager& cases = Part<CasesManager>("/Cases");
  for (int slot = 0; slot < 3; ++slot)
    cases.SetToSlot(slot, std::make_shared<CaseData>(static_cast<LootboxDataSO*>(Item("Case_Field")))),
        cases.Unlock(slot, 0);

  std::set<std::string> seen;
  // The way out is the back button in the base and the options button elsewhere. It counts only if
  // it can be tapped, so a dialog or a blocker over it means there is none.
  auto wayOut = [] {
    const Object* way =
        Scenes::FindObject(Scenes::Active()->Name == "HomeBase" ? "/Hud/Safe/Back" : "/Menu/Safe/Options");
    return way && Ui::CenterOf(way).Tappable;
  };
  int64_t time = Noon;
  // Plays 600 seconds by the app's clock. "free" is the last moment at which the way out could be
  // tapped.
  for (double end = Clock::Real() + 600, free = Clock::Real(), nextHours = 0; Clock::Real() < end && !HasFailure();) {
    const std::string scene = Scenes::Active()->Name;
    // A random tap may have started a mission; he is brought back to the menu, since the test is
    // about the menus.
    if (scene != "MainMenu" && scene != "HomeBase" && scene != "SceneLoader") Scenes::Load("MainMenu"), Frame::Run(3);
    if (Clock::Real() > nextHours) {
      // Once a minute the server and his clock move on by five hours together, so that in ten
      // minutes several days pass and daily things come up anew.
      nextHours = Clock::Real() + 60;
      Server.Say({.Time = time += 5 * Hour}), Clock::SetUtc(double(time));
    }
    DoSomething();
    seen.insert(scene);
    if (const Object* popups = Scenes::FindObject("/Popups"))
      for (const Object* dialog : popups->Children()) seen.insert(dialog->Name);
    if (wayOut()) free = Clock::Real();
    // Dialogs and loading may cover the way out for a while, but 90 seconds without it mean that
    // he is stuck. The message names what lies in the middle of the screen.
    ASSERT_LT(Clock::Real() - free, 90) << "in " << scene << ", under " << Ui::At({540, 960})->Path();
  }
  // Twelve different scenes and dialogs, the base among them, show that the taps really got around
  // and didn't pass by staying in one place.
  EXPECT_TRUE(seen.contains("HomeBase") && seen.size() >= 12) << testing::PrintToString(seen);
}

}  // namespace
