/*
 * Follows a won case from the offer through its slot, the wait and the opening to the loot, in the
 * real menu. A win raises an item count in the equipment; taking it moves the case into one of
 * four slots, which are kept in a preference, while money and gold sit in the saved game. Since
 * these are separate stores, Stored reads them together from disk, and some tests compare a whole
 * sequence of such readings. Waits run by the device's clock, or by the network's for cases that
 * aren't OfflineCase, so the tests move time by hand and then run frames.
 */
#include "core/attention/AttentionController.h"
#include "core/network/NetworkClock.h"
#include "core/screens/TabMenu.h"
#include "engine/ui/widgets/Button.h"
#include "engine/video/VideoClip.h"
#include "progression/cases/CaseSlotPopups.h"
#include "progression/cases/CaseSlotView.h"
#include "progression/cases/CaseStorageController.h"
#include "progression/cases/OpenLootboxScreen.h"
#include "progression/cases/RewardCardView.h"
#include "progression/cases/TakeCaseBlock.h"
#include "progression/offers/OfferController.h"
#include "tests/core/network/TimeServer.h"
#include "tests/progression/Adverts.h"
#include "tests/shop/Outfitting.h"

namespace {

using States = CaseData::States;
using Look = CaseSlotView::SlotState;

// The real menu after the third mission, with the lessons done. Every case holds 1000 money and two aid kits.
class Cases : public Outfitting {
 protected:
  void SetUp() override {
    Outfitting::SetUp();
    for (const char* lesson : {"OpenCase", "BuyWeapon", "UpgradeWeapon"})
      Preferences::SetInt(format("Tutorial_{}", lesson), 1);
    // Fixed loot makes money a count of opened cases, 1000 for each.
    for (LootboxDataSO* kind : ItemsRepository::GetAllFromType<LootboxDataSO>()) {
      kind->LootItems.assign(2, {});
      kind->LootItems[0].BaseVariant = Loot("money", 1000);
      kind->LootItems[1].BaseVariant = Loot("aid-kit", 2);
    }
    LocationsService::SetGlobalLevelIndex(4);
    Clock::SetUtc(Noon);
    // Comes last, so that the menu starts with the level, clock and loot set above.
    ComeBack();
  }
  static LootboxItem::RewardVariant Loot(std::string_view reward, int count) {
    LootboxItem::RewardVariant variant;
    variant.Count = count;
    variant.Reward.Reference = Assets::Load<GameRewards::RewardItemSO>(format("items/rewards/{}", reward));
    return variant;
  }
  static void ComeBack() { Scenes::Load("MainMenu"), RunFor(1.5f); }
  static LootboxDataSO& Kind(std::string_view name) {
    return static_cast<LootboxDataSO&>(*Item(format("Case_{}", name)));
  }
  static CasesManager& Manager() { return Part<CasesManager>("/Cases"); }
  static void Put(std::initializer_list<const char*> names) {
    for (const char* name : names) Manager().AddToFreeSlot(std::make_shared<CaseData>(&Kind(name)));
  }
  // The menu's cases object is removed first, so that the win raises only the item count, as it
  // would in a mission. Part of the menu is gone after this, and a test has to call ComeBack
  // before it goes on.
  static void Win(std::string_view name) {  // away from the menu
    Object::Destroy(At("/Cases")), Frame::Run();
    Till::Equipment().AddItemCount(Kind(name).Key, 1, true);
  }
  static void Enter() { Touch("/Menu/Safe/Pages/Missions/Extras/Cases"); }
  static std::string Slot(int index) { return format("/Menu/Safe/Pages/Cases/Slots/{}", index + 1); }
  static Look LookOf(int index) { return Part<CaseSlotView>(Slot(index)).GetState; }
  static void Jump(double seconds) { Clock::SetUtc(Clock::Utc() + seconds), Frame::Run(2); }
  // Removes the messages that contain the part and tells whether there were any, so an expected
  // error is checked and cleared in one step.
  bool TakeLogged(std::string_view part) {
    return std::erase_if(Logged.Messages,
                         [&](const LogMessage& said) { return said.Text.find(part) != said.Text.npos; });
  }

  // What a program that was killed now would find of its one yard case.
  static std::string Stored() {
    const AppData save = OnDisk();
    const Value file = ReadJson(ReadFile(Preferences::Folder() / "preferences.json"));
    int waiting = 0;
    for (const ItemCountEntry& entry : save.Equipment->ItemCounts)
      if (entry.ItemKey == "Case_Yard") waiting = entry.Count;
    // Only the first slot is read: -1 when it is empty, else 0 for locked, 1 for unlocking and 2
    // for unlocked.
    const auto item = CasesManagerData::FromJson(file["CasesManagerData"].Text()).Slots[0].Item;
    return format("{} waiting{}, slot {}, {} money, {} gold", waiting,
                  file["CasesManagerData_NeedOpen_Case_Yard"].Int() ? " and paid" : "", item ? int(item->State) : -1,
                  save.Wallet->Get("money"), save.Wallet->Get("gold"));
  }
  // Taps, and notes what is stored after each of the frames that follow.
  void TapAndWatch(const std::string& path, int frames = 30) {
    Tap(path);
    // Equal neighbours are skipped, so Writes holds only the changes, and a state that lasted a
    // single frame would still show as an entry of its own.
    for (; frames-- > 0; Frame::Run())
      if (Writes.empty() || Writes.back() != Stored()) Writes.push_back(Stored());
  }
  std::vector<std::string> Writes;
};

TEST_F(Cases, AtEveryMomentFromWinToLootTheCaseIsStoredOnce) {
  Win("Yard"), ComeBack();
  TapAndWatch("/Popups/*Take");
  Enter();
  for (const char* button : {"UnlockButton", "BuyButton"})
    TapAndWatch(Slot(0)), TapAndWatch(format("/Popups/*{}", button));
  TapAndWatch(Slot(0), 130);
  TapAndWatch("/Popups/*Skip"), TapAndWatch("/Popups/*Claim");
  // The first reading may still show the case as it was before the tap took effect. Whether it
  // does depends on timing, so it is dropped.
  if (Writes.front().starts_with("1 waiting, slot -1, 500")) Writes.erase(Writes.begin());
  // Unlocking costs nothing, opening early costs 2 gold, and the case leaves its slot in the same
  // reading in which its 1000 money arrive.
  EXPECT_EQ(Writes, (std::vector<std::string>{
                        "0 waiting, slot 0, 500 money, 10 gold", "0 waiting, slot 1, 500 money, 10 gold",
                        "0 waiting, slot 2, 500 money, 8 gold", "0 waiting, slot -1, 1500 money, 8 gold"}));
  EXPECT_FALSE(Dialogs() || AttentionController::IsBusy);
}

TEST_F(Cases, OneThatWasPaidForOpensWhateverComesBetween) {
  Win("Yard"), ComeBack();
  // With this key the opening dialog can't be built after the gold is taken, so the paid case has
  // to wait for the next menu.
  Scenes::FindFirst<TakeCaseBlock>()->OpenDialogAsset.Key = "cases/none";
  TapAndWatch("/Popups/*Buy"), TapAndWatch("/Popups/*Buy");
  EXPECT_TRUE(TakeLogged("Error build"));
  TakeLogged("cases/none");
  // The new menu goes on with the paid case by itself, and in the end there is one charge although
  // Buy was tapped twice.
  ComeBack(), RunFor(3);
  TapAndWatch("/Popups/*Skip"), TapAndWatch("/Popups/*Claim", 40);
  EXPECT_EQ(Writes, (std::vector<std::string>{"1 waiting and paid, slot -1, 500 money, 9 gold",
                                              "0 waiting, slot -1, 1500 money, 9 gold"}));
  EXPECT_EQ(Charges, "1 gold for Case_Yard at take_case_block; ");
  EXPECT_EQ(Dialogs(), 0u);
}

TEST_F(Cases, OneThatHeLeavesIsNotOfferedAgain) {
  Win("Yard"), ComeBack(), CloseDialogs();
  EXPECT_FALSE(AttentionController::IsBusy);
  ComeBack();
  EXPECT_FALSE(Dialogs());
  Enter(), Touch("/Menu/Safe/Pages/Cases/Waiting"), CloseDialogs();
  // He taps the second slot, but the case goes into the first free one, which is the slot that
  // Stored reads.
  Touch(Slot(1)), Touch("/Popups/*Take");
  EXPECT_EQ(Stored(), "0 waiting, slot 0, 500 money, 10 gold");
  Touch(Slot(1));
  EXPECT_FALSE(Dialogs()) << "he has to win another";
}

TEST_F(Cases, RandomTapsPayNoCaseTwiceAndLeaveHimBehindNoDialog) {
  constexpr int Won = 60;
  for (const char* key : {"Case_Yard", "Case_Field"}) Till::Equipment().AddItemCount(key, Won / 2, true);
  SetPurse(0, 40), Clock::SetStep(0.1);
  for (int taps = 0; taps < 1500; ++taps) {
    if (!Shows(Slot(0))) Part<Vask::TabMenu::TabContent>("/Menu/Safe/Pages/Cases").ShowTab();
    Tap({Random::Range(0.f, 1080.f), Random::Range(190.f, 1600.f)});
    // Now and then the clock jumps, by up to 3000 seconds back or 9000 ahead, so that waits are
    // both finished and set back.
    if (taps % 50 == 0) Jump(Random::Range(-3000, 9000));
  }
  for (int tries = 0; tries < 20 && Dialogs(); ++tries) {
    GoBack();
    Tap({540, 140}), RunFor(1);  // where an opening is skipped, and claimed
  }
  EXPECT_EQ(Dialogs(), 0u);
  int left = Till::Equipment().GetItemCount("Case_Yard") + Till::Equipment().GetItemCount("Case_Field");
  for (int slot = 0; slot < CasesManager::SlotCount; ++slot) left += !Manager().IsSlotFree(slot);
  // Keeps the next check from passing on a run in which hardly a case was opened.
  EXPECT_GT(Purse().first, 5000);
  // Money began at 0 and an opening gives 1000, so opened cases plus those waiting or in slots
  // can't exceed the 60 won. A larger sum means that one was paid twice.
  EXPECT_LE(Purse().first / 1000 + left, Won);  // less by those that he has replaced
}

TEST_F(Cases, TwoFingersGetOneCase) {
  for (bool buyFirst : {true, false}) {
    Win("Yard"), ComeBack();
    TakeCaseBlock& block = *Scenes::FindFirst<TakeCaseBlock>();
    if (buyFirst) block.Buy(), block.Buy(), block.TryTakeCase();
    else block.TryTakeCase(), block.Buy();
    Rest();
    // Money and gold are the same after both rounds: the first opens a case for 1 gold, the second
    // only puts one into a slot, because a Buy after the take charges nothing.
    EXPECT_EQ(Stored(), format("0 waiting, slot {}, 1500 money, 9 gold", buyFirst ? -1 : 0));
  }
}

TEST_F(Cases, WithFullSlotsAWonOneWaitsQuietlyOrTakesAnothersPlace) {
  Put({"Yard", "Yard", "Yard", "Yard"}), Manager().StartUnlock(0);
  // 6 gold are one less than the price of 7 read below, so Buy ends in a shortage.
  Win("Command"), SetPurse(0, 6), ComeBack();
  EXPECT_FALSE(Dialogs());
  Enter(), Touch("/Menu/Safe/Pages/Cases/Waiting");
  EXPECT_EQ(Words("/Popups/*Sum") + " for " + Words("/Popups/*Before"), "7 for 15");
  Touch("/Popups/*Buy");
  EXPECT_EQ(Shortages, 1);
  Touch("/Popups/shortage(Clone)/*Store");
  EXPECT_TRUE(Shows("/Menu/Safe/Pages/Store") && !Dialogs()) << "the store, and nothing before it";
  Touch(Tabs + "Missions"), Enter(), Touch("/Menu/Safe/Pages/Cases/Waiting");
  Touch("/Popups/*Replace"), Touch("/Popups/replace(Clone)/*Close");
  Touch("/Popups/*Later");
  EXPECT_EQ(Till::Equipment().GetItemCount("Case_Command"), 1);

  Touch("/Menu/Safe/Pages/Cases/Waiting"), Touch("/Popups/*Replace");
  EXPECT_FALSE(Shows("/Popups/replace(Clone)/*Replace"));
  Touch("/Popups/replace(Clone)/*Slots/1"), Touch("/Popups/replace(Clone)/*Slots/4");
  // The second choice has replaced the first. The dialog counts slots from 1, so its 4 is
  // GetFromSlot(3) below.
  EXPECT_TRUE(Shows("/Popups/replace(Clone)/*Slots/4/Lost") && !Shows("/Popups/replace(Clone)/*Slots/1/Lost"));
  Tap("/Popups/replace(Clone)/*Replace");
  // Clicks again in each frame until the block is destroyed and the Ref turns false; none of these
  // clicks may replace a second case.
  for (Ref block = Scenes::FindFirst<TakeCaseBlock>(); block; Frame::Run())
    block->StartReplaceClick();  // while it fades
  Rest();
  EXPECT_EQ(Manager().GetFromSlot(3)->LootDataKey(), "Case_Command");
  EXPECT_FALSE(Dialogs() || Shows("/Menu/Safe/Pages/Cases/Waiting"));
  EXPECT_EQ(Charges, "");
}

TEST_F(Cases, OneUnlocksAtATimeByTheDevicesClockWhereverThatJumps) {
  Put({"Field", "Yard"}), Enter();
  Touch(Slot(0)), Touch("/Popups/*UnlockButton");
  EXPECT_EQ(LookOf(1), Look::Blocked);
  Jump(-86400), ComeBack(), Enter();
  EXPECT_EQ(LookOf(0), Look::Unlocking);
  Jump(86400), Touch(Slot(0));
  // Three shifts of 1800 seconds take 5400 from a wait of three hours, and the seconds already run
  // bring the remaining 1h 30m down to 1h 29m.
  for (int i = 0; i < 3; ++i) Manager().ShiftTime(0, 1800);
  ComeBack(), Enter(), Touch(Slot(0));
  EXPECT_EQ(Manager().GetFromSlot(0)->TimeShiftCount, 3);
  EXPECT_TRUE(Words("/Popups/*Time").starts_with("1h 29m")) << Words("/Popups/*Time");

  const Ref<CasePopupUnlocking> popup = Scenes::FindFirst<CasePopupUnlocking>();
  // The wait ends under the open dialog, and the click that comes while it fades must cost
  // nothing.
  Jump(5400);
  popup->OpenNowClick();  // while it fades
  // Once unlocked, a case stays so even when the clock goes back a day.
  Rest(), Jump(-86400);
  EXPECT_TRUE(LookOf(0) == Look::Unlocked && LookOf(1) == Look::Locked && !Dialogs());
  EXPECT_EQ(Charges, "");
}

TEST_F(Cases, AVideoShortensTheWaitWhenItIsWatchedToItsEnd) {
  OfferAdverts(2);
  Put({"Field"}), Manager().StartUnlock(0), Enter(), Touch(Slot(0));
  auto shifted = [] {
    Manager().LoadData();
    // Reads the stored record, so a shift that wasn't saved wouldn't count. The unlock began
    // within a minute after Noon: if 10 seconds in, this gives 50 / 1800 = 0, and after one shift
    // 1850 / 1800 = 1.
    return (Noon + 60 - Manager().GetFromSlot(0)->StartUnlockTime) / 1800;
  };
  // Watch is tapped twice, yet a video seen to its end gives one shift, and one closed early gives
  // none.
  auto watch = [] { Tap("/Popups/*Watch"), Tap("/Popups/*Watch"), Frame::Run(30); };
  watch(), Tap("/Advert/Safe/Reward/Close"), Frame::Run(150);
  EXPECT_EQ(shifted(), 0);
  watch(), Frame::Run(150);
  EXPECT_EQ(shifted(), 1);

  watch(), Jump(3 * 3600), Frame::Run(150);  // it unlocks under the video
  EXPECT_TRUE(LookOf(0) == Look::Unlocked && !Dialogs());
}

TEST_F(Cases, AVideoShortensTheWaitAlsoWhenItBeginsAfterHeHasClosedTheDialog) {
  OfferAdverts(2);
  for (const char* call : {"Max.ShowRewardedAd", "Max.ShowInterstitial"}) Script(call, R"({ "after": 3 })");
  Put({"Field"}), Manager().StartUnlock(0), Enter(), Touch(Slot(0));
  Tap("/Popups/*Watch"), CloseDialogs();
  EXPECT_EQ(Manager().GetFromSlot(0)->TimeShiftCount, 0);
  RunFor(4);
  EXPECT_EQ(Manager().GetFromSlot(0)->TimeShiftCount, 1);

  Touch(Slot(0)), Tap("/Popups/*Watch"), CloseDialogs();
  // The empty scene has no cases object, so the shift must outlast the menu in which the video was
  // asked for.
  Scenes::Open("{}"), RunFor(6);  // he has left the menu
  ComeBack();
  EXPECT_EQ(Manager().GetFromSlot(0)->TimeShiftCount, 2);
}

TEST_F(Cases, OneOnTheNetworksClockSaysSoAndLosesNothingWithoutAServer) {
  Kind("Field").OfflineCase = false;
  Put({"Field"}), Enter(), Touch(Slot(0));
  EXPECT_TRUE(Shows("/Popups/*Offline") && !Part<Button>("/Popups/*UnlockButton").Interactable);
  // Calls the button directly although it is disabled, so that the refusal behind it is tested
  // too.
  Part<Button>("/Popups/*UnlockButton").Invoke(), Rest();
  EXPECT_TRUE(TakeLogged("Can't open when offline") && LookOf(0) == Look::Locked);

  // By the device's clock the three hours are over at Noon, and a day more after the jump, yet
  // without network time the case stays closed.
  Manager().GetFromSlot(0)->StartUnlock(Noon - 3 * 3600), Manager().SaveData();
  Jump(86400), ComeBack(), Enter(), Touch(Slot(0));
  EXPECT_EQ(Words(Slot(0) + "/Unlocking/Foot/Word") + Words("/Popups/*Time"), "offlineOFFLINE");
  EXPECT_TRUE(Shows(Slot(0) + "/Unlocking/Offline"));

  // The server first tells a time one minute before the wait ends, so after 12 seconds the case is
  // still unlocking. Once it says Noon, the three hours are complete.
  TimeServer server("127.0.0.1", {.Time = Noon - 60});
  NetworkTime::ServersList = {"127.0.0.1"};
  NetworkTime::NtpPort = server.Port;
  Clock::SetStep(0.1), RunFor(12);
  EXPECT_TRUE(Manager().IsOnline && LookOf(0) == Look::Unlocking && !Shows(Slot(0) + "/Unlocking/Offline"));
  server.Say({.Time = Noon}), RunFor(12);
  EXPECT_TRUE(LookOf(0) == Look::Unlocked && !Dialogs());
}

TEST_F(Cases, TheCardsComeOneByOneWithOrWithoutAFilm) {
  for (const char* film : {"case-opening", ""}) {
    Kind("Yard").OpenVideoClip = *film ? Assets::Load<VideoClip>(film) : nullptr;
    CaseOpener& opener = *At("/Cases")->Add<CaseOpener>();
    opener.OpenScreen.Key = "cases/opening";
    SetPurse(0, 0);
    // The second call comes while the first case is being opened and is dropped: there is one
    // dialog, and 1000 money at the end instead of 2000.
    opener.OpenCase(&Kind("Yard")), opener.OpenCase(&Kind("Field")), Rest();
    ASSERT_EQ(Dialogs(), 1u);
    EXPECT_EQ(Purse().first, 0);
    Touch("/Popups/*Start");
    EXPECT_EQ(bool(Scenes::FindFirst<RewardCardView>()), !*film);
    RunFor(2);
    for (const char* name : {"MONEY", "AID KIT"}) {
      EXPECT_EQ(Words("/Popups/*Cards/*Name"), name);
      Scenes::FindFirst<OpenLootboxScreen>()->OpenClick();
      Touch("/Popups/*Reward"), Rest();
    }
    EXPECT_EQ(At("/Popups/*Rewards/Cards")->Children().size(), 2u);
    Rest(), Touch("/Popups/*Claim");
    EXPECT_TRUE(Purse().first == 1000 && !Dialogs());
  }
}

TEST_F(Cases, TheStoredFormIsFixed) {
  Put({"Yard"});
  // The clock is set to Noon again, because frames have run since SetUp and the text below holds
  // the exact start.
  Clock::SetUtc(Noon), Manager().StartUnlock(0);
  const std::string text = Preferences::GetText("CasesManagerData"), free = R"({"Item":null,"IsContains":false})";
  EXPECT_TRUE(text.starts_with("{\n  \"Slots\""));
  // Reading and writing it again drops the indentation, so that names, order and values are
  // compared without it.
  EXPECT_EQ(
      WriteJson(ReadJson(text)),
      R"({"Slots":[{"Item":{"GUID":null,"State":1,"StartUnlockTime":1780056000,"TimeShiftCount":0,"UnlockType":0,)"
      R"("UnlockPrice":0,"IsUnlocking":true,"GetUnlockTime":900,"LootDataKey":"Case_Yard"},"IsContains":true},)" +
          free + "," + free + "," + free + "]}");
  EXPECT_THROW(Manager().Open(1), std::logic_error);
}

TEST_F(Cases, ADamagedOrNewerRecordIsLoggedAndTheGameGoesOn) {
  auto with = [](std::string_view members) {
    return format(R"({{"Slots":[{{"Item":{{{}}}}},{{}},{{}},{{}}],"Season":2}})", members);
  };
  // First is the state expected in the first slot, or nothing when that slot must be free. A state
  // of 7 and a start of -1 lock the case again, while the largest start time is accepted as it
  // stands.
  const struct {
    std::string Text, Says;
    std::optional<States> First;
  } cases[] = {
      {"{\"Slo", "is damaged", {}},
      {"null", "is damaged", {}},
      {R"({"Slots":[{},null,{},{}]})", "is damaged", {}},
      {R"({"Slots":[{},{},{},{},{}]})", "has 5 slots", {}},
      {with(R"("LootDataKey":"Case_Orbit")"), "Case with bad ass guid removed", {}},
      {with(R"("LootDataKey":"Case_Yard","State":3)"), "", {}},
      {with(R"("LootDataKey":"Case_Yard","State":2,"Stars":5)"), "", States::Unlocked},
      {with(R"("LootDataKey":"Case_Yard","State":7)"), "locked again", States::Locked},
      {with(R"("LootDataKey":"Case_Yard","State":1,"StartUnlockTime":-1)"), "locked again", States::Locked},
      {with(R"("LootDataKey":"Case_Yard","State":1,"StartUnlockTime":9223372036854775807)"), "", States::Unlocking}};
  Enter();
  for (const auto& [text, says, first] : cases) {
    Preferences::SetText("CasesManagerData", text);
    // The tab is open, so the two frames make the views show what was loaded, damaged records
    // included.
    Manager().LoadData(), Frame::Run(2);
    EXPECT_TRUE(says.empty() || TakeLogged(says)) << text;
    TakeLogged("Bad lootdata key");
    EXPECT_TRUE(Manager().ValidateData());
    EXPECT_EQ(Manager().IsSlotFree(0) ? std::nullopt : std::optional(Manager().GetFromSlot(0)->State), first) << text;
  }
}

}  // namespace
