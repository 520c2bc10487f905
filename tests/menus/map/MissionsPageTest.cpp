/*
 * Plays the mission page in the real menu: levels are won through LocationsService, the menu is
 * loaded again, and the page is read back as a player would see it. Helpers turn the row of
 * locations, the card and the points of the map into short strings, so that one comparison covers
 * a whole state. Several cases change level, mission or location assets in place; the page takes
 * its figures from these, so a change has to come before the load or tap that reads it.
 */
#include "core/attention/AttentionController.h"
#include "core/events/GameEvents.h"
#include "core/screens/Map2DView.h"
#include "engine/render/renderers/MeshRenderer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Inspection.h"
#include "engine/ui/widgets/Button.h"
#include "menus/main/MainMenuController.h"
#include "menus/map/LevelInfoScreen.h"
#include "menus/map/LevelMapPoint.h"
#include "menus/map/LocationOpenNotifer.h"
#include "menus/map/LocationsController.h"
#include "menus/map/LocationsScreen.h"
#include "menus/selection/ScrollSelector.h"
#include "missions/campaign/MissionContext.h"
#include "shop/weapons/WeaponShop.h"
#include "tests/Allocations.h"
#include "tests/analytics/Providers.h"
#include "tests/shop/Outfitting.h"

namespace {

// The real menu. The depot's missions get levels of their own here: two for the main one, one for each other.
class MissionsPage : public Outfitting {
 protected:
  // The levels have to be in place before the base sets up, because the menu is already open when
  // that returns. Their number shows in the texts, as in "MISSION 1 OF 2".
  void SetUp() override {
    auto level = [](std::string_view name) { return Assets::Load<LevelInfoSO>(format("campaign/levels/{}", name)); };
    Mission("depot-main")->Levels = {level("barracks"), level("desert")};
    for (const char* name : {"depot-overwatch", "depot-sweep", "depot-finale"})
      Mission(name)->Levels = {level("fuel-dump")};
    Outfitting::SetUp();
  }
  static MissionSO* Mission(std::string_view name) { return Assets::Load<MissionSO>(format("campaign/{}", name)); }
  // Whatever doesn't begin with "yard" counts as the depot's. The menu is not loaded again here,
  // so callers add ComeBack where the page has to show the win.
  static void Win(std::string_view mission, int levels = 1) {
    auto* location = Assets::Load<LocationSO>(mission.starts_with("yard") ? "campaign/yard" : "campaign/depot");
    while (levels--) LocationsService::CompleteAndNextLevel(location, Mission(mission));
  }
  static void ComeBack() { Scenes::Load("MainMenu"), RunFor(1); }
  // Five wins finish the yard's main mission, which opens the depot. The dialogs that this brings
  // are closed, so a case begins with a free map.
  static void ReachTheDepot() { Win("yard-main", 5), ComeBack(), CloseAll(); }
  static void CloseAll() {  // an offer follows the notice
    for (int i = 0; i < 2; ++i) CloseDialogs(), RunFor(1);
  }
  // Goes in two moves, like a finger on its way, then waits for the glide to end. A negative
  // distance leads to the next location, a positive one back.
  static void Swipe(float by) {
    Press({540, 1690}), Move({540 + by / 2, 1690}), Move({540 + by, 1690}), Release(), RunFor(0.8f);
  }

  std::string Row() const {
    std::string row;
    for (Object* toggle : At(Page + "Places/Row")->Children()) row += toggle->Find("Info")->Get<Text>()->Value + "; ";
    return row;
  }
  std::string Offer() const { return Shows(Card) ? Words(Card + "/Kind") + ": " + Words(Card + "/Name") : "none"; }
  std::string Count(std::string_view point) const { return Words(format("{}{}/Progress/Count", Depot, point)); }
  // The names are joined without a gap, so two points selected at once would fail a comparison
  // with one name.
  std::string Selected() const {
    std::string names;
    for (LevelMapPoint* point : At(Page + "Maps")->GetAllInChildren<LevelMapPoint>())
      if (point->IsSelected()) names += point->Self()->Name;
    return names;
  }
  // The level that comes next asks for that much.
  void Demand(int enemyHealth, int health) const {
    // Changes the level asset itself. The tap afterwards makes the card show this level with its
    // new figures.
    LevelInfoSO& level = *LocationsService::GetCurrentLevel(Mission("yard-main"));
    level.TotalEnemyHealth = enemyHealth, level.RecommendHealth = health, level.MainLevelRealization = 0.55f;
    Touch(Page + "Maps/Yard/Picture/Main");
  }

  const std::string Page = "/Menu/Safe/Pages/Missions/", Card = Page + "Info/Card",
                    Depot = Page + "Maps/Depot/Picture/";
};

TEST_F(MissionsPage, TheMapCoversATallScreen) {
  Screen::SetSize(1080, 2400), ComeBack();
  EXPECT_GE(Pixels(Page + "Maps/Yard/Picture").Top(), Pixels(Page + "Maps").Top() - 0.5f);
}

TEST_F(MissionsPage, AWeaponThatHeOwnsIsNoPay) {
  Win("yard-main", 3), ComeBack();
  EXPECT_TRUE(Shows(Card + "/Pay/2"));
  // The weapon stood second in the pay. Once it is his, that place goes and the first stays.
  ItemsRepository::Availability->Buy(Item("Weapon_Porter")), ComeBack();
  EXPECT_TRUE(Shows(Card + "/Pay/1"));
  EXPECT_FALSE(Shows(Card + "/Pay/2"));
}

TEST_F(MissionsPage, TheNextLevelIsMarkedWithItsPayAndStartsOnce) {
  Win("yard-main", 4), ComeBack();
  EXPECT_EQ(Row(), "1 TRAINING YARD: 80%; LOCATION 2; LOCATION 3; LOCATION 4; ");
  EXPECT_EQ(Offer(), "MISSION 5 OF 5: WATCHTOWER");
  EXPECT_EQ(Words(Card + "/Pay/1/Count") + " " + Words(Card + "/Pay/2/Count"), "700 5");
  EXPECT_FALSE(Shows(Card + "/Pay/3"));

  int started = 0;
  LocationsScreen::StartMissionEvent.Add(nullptr, [&](MissionSO*) { ++started; });
  auto& screen = Part<LocationsScreen>("/Menu/Safe/Pages/Missions");
  // Two starts without a frame between them, the second for another mission. It must neither raise
  // the event again nor replace the level that was chosen first.
  screen.PlayDefaultMission();
  screen.PlayMission(nullptr, Mission("depot-main"), Mission("depot-main")->Levels[0].Get());
  EXPECT_EQ(started, 1);
  EXPECT_EQ(MissionContext::Level->SceneName, "5 Watchtower");
}

TEST_F(MissionsPage, TheRowGlidesBackFromALockedLocation) {
  const float middle = Pixels(Page + "Places/Row/Yard").Center().x;
  // The row is first pulled away from its place, so that the tap on the locked location has
  // something to undo.
  Swipe(-500);
  Touch(Page + "Places/Row/Depot");
  EXPECT_EQ(LocationsController::SelectedLocationIndex(), 0);
  EXPECT_NEAR(Pixels(Page + "Places/Row/Yard").Center().x, middle, 1);
  EXPECT_TRUE(Shows(Page + "Maps/Yard") && Ui::CenterOf(At(Card + "/Play")).Tappable);
}

TEST_F(MissionsPage, WinningTheYardOpensTheDepotWithOneNotice) {
  Win("yard-main", 5), ComeBack();
  EXPECT_EQ(Words("/Popups/*Place"), "RAIL DEPOT");
  // The notice only presents these: they carry no mark for new ones and can't be pressed.
  for (const char* key : {"Famas", "Weapon_AKM"}) {
    Object* tile = At("/Popups/*Cards")->Find(key);
    ASSERT_TRUE(tile) << key;
    EXPECT_FALSE(tile->Find("New")->Active());
    EXPECT_FALSE(tile->Get<Button>()->Enabled());
  }
  EXPECT_FALSE(At("/Popups/*Cards")->Find("Weapon_MP5"));
  Touch("/Popups/*Go");
  EXPECT_EQ(Offer(), "MISSION 1 OF 2: BARRACKS");
  EXPECT_EQ(Part<MeshRenderer>("/Map").SharedMaterial()->GetTexture("_BaseMap"),
            Assets::Load<Texture>("ui/maps/depot"));

  // Back to the finished yard, whose card offers replays and whose count has become an endless
  // one. The count is compared by its end, as a size tag precedes the sign.
  Swipe(500);
  EXPECT_FALSE(Shows(Depot + "Main"));
  EXPECT_EQ(Offer(), "REPLAY 2 OF 5: FUEL DUMP");
  EXPECT_TRUE(Words(Page + "Maps/Yard/Picture/Main/Progress/Count").ends_with("px>∞</size>"));
  // The notice must not come twice, and the menu returns to the yard, where he was last, not to
  // the newest location.
  ComeBack();
  EXPECT_EQ(Dialogs(), 0u);
  EXPECT_TRUE(Shows(Page + "Maps/Yard"));
}

TEST_F(MissionsPage, NoticesComeOneAfterTheOtherAndAMissingOneHoldsNothingUp) {
  auto announce = [](int index) {
    LocationsController::LocationOpenedEvent.Raise(
        nullptr, LocationsService::GetLocationsData()->Items[2].Location.Get(), index);
  };
  announce(1), announce(17), announce(2);  // the second opens no item
  // Each round finds exactly one dialog, so the notice for 2 has waited for the first to be
  // closed, and 17 has left no gap in the queue.
  for (int notice = 0; notice < 2; ++notice) {
    Rest();
    EXPECT_EQ(Dialogs(), 1u);
    Touch("/Popups/*Go");
  }
  EXPECT_FALSE(Dialogs() || AttentionController::IsBusy);
  // With no dialog to open, the notice has to give the attention back, or whatever waits after it
  // would never get its turn.
  Part<LocationOpenNotifer>("/Locations").DialogAsset = {};
  announce(1), Rest();
  EXPECT_TRUE(Logged.Has("Location open popup asset is not assigned"));
  EXPECT_FALSE(AttentionController::IsBusy);
  Logged.Messages.clear();
}

TEST_F(MissionsPage, TheFinaleOpensAfterTheOtherThreeAndTheSelectionMovesOn) {
  Assets::Load<LocationSO>("campaign/harbour")->AlwaysLocked = true;  // the depot is the last that can be played
  ReachTheDepot();
  // The finale is still closed: the tap leaves Main selected, and its count shows dashes instead
  // of numbers.
  Tap(Depot + "Finale"), Rest();
  EXPECT_EQ(Selected() + " " + Count("Finale"), "Main -/-");
  Touch(Depot + "Sweep");
  EXPECT_EQ(Offer(), "SIDE MISSION: FUEL DUMP");
  ComeBack();
  EXPECT_EQ(Selected(), "Sweep");  // lost or left: the same again

  // Each pair is a win and the point selected after it. The main mission has two levels, so its
  // first win stays on Main and the second moves on. The win in Overwatch completes the three that
  // the finale waits for.
  const std::pair<const char*, const char*> steps[] = {
      {"depot-sweep", "Main"}, {"depot-main", "Main"}, {"depot-main", "Overwatch"}, {"depot-overwatch", "Finale"}};
  for (auto [won, next] : steps) {
    Win(won), ComeBack();
    EXPECT_EQ(Selected(), next) << won;
  }
  EXPECT_EQ(Offer() + ", " + Count("Sweep") + ", " + Count("Finale"), "FINALE: FUEL DUMP, 1/1, 0/1");
  Win("depot-finale"), ComeBack(), CloseDialogs();
  EXPECT_EQ(Row(), "1 TRAINING YARD: 100%; 2 RAIL DEPOT: 100%; in development; LOCATION 4; ");
  EXPECT_EQ(Selected(), "Finale");
}

TEST_F(MissionsPage, TheRecommendedSideMissionIsTheOneThatHasGotLeastFar) {
  ReachTheDepot();
  Touch(Tabs + "Store");
  Part<MainMenuController>("/Main").SelectRecommendedSideMission(), Rest();
  // Neither side mission has been won yet, and Overwatch is the one taken. After its win Sweep
  // lies behind and has to follow.
  EXPECT_EQ(Selected(), "Overwatch");
  Win("depot-overwatch");
  Part<MainMenuController>("/Main").SelectRecommendedSideMission();
  EXPECT_EQ(Selected(), "Sweep");
}

TEST_F(MissionsPage, OnlySideMissionsReportTheirTaps) {
  ReachTheDepot();
  RunFor(3);
  Handed appMetrica{"AppMetrica"};
  // Empties what the start of the menu has reported, so that the comparison below sees the two
  // taps alone.
  appMetrica.Take();
  Touch(Depot + "Main"), Touch(Depot + "Sweep");
  EXPECT_EQ(appMetrica.Take(),
            (Lines{R"(sidemission_click {"mission_key":"Depot_Sweep","level_name":"FUEL DUMP","player_level":1})"}));
}

// The Heron deals 3000, of which 0.55 hit; he has 100 health.
TEST_F(MissionsPage, TheCardRatesTheLevelForWhatHeCarriesNow) {
  struct Case {
    int EnemyHealth, Health;
    std::string Band;
    bool LacksFirepower = false, LacksHealth = false;
  };
  // Of 3000 damage 1650 count: about 2.4 times 700, 1.65 times 1000, 1.1 times 1500 and 0.66 of
  // 2500, with a harsher band at each step. The row with 130 has firepower to spare, so RISKY
  // comes from his health there, 100 of 130.
  for (const Case& each : {Case{700, 100, "EASY"},
                           {1000, 100, "FAIR"},
                           {1500, 100, "HARD", true, false},
                           {700, 130, "RISKY", false, true},
                           {2500, 100, "DEADLY", true, false}}) {
    Demand(each.EnemyHealth, each.Health);
    EXPECT_EQ(Words(Card + "/Hard/Band"), each.Band);
    EXPECT_EQ(Shows(Card + "/Firepower"), each.LacksFirepower);
    EXPECT_EQ(Shows(Card + "/Health"), each.LacksHealth);
  }
  // The level still asks for 2500, so the change from DEADLY is due to the weapon alone, and it
  // reaches the card without another tap on the map.
  Till::Equipment().SetItemToSlot("Weapon_MP5", EquipmentSlotTypes::Main);
  EXPECT_EQ(Words(Card + "/Hard/Band"), "RISKY");
  EXPECT_EQ(Part<Image>(Card + "/Hard/4").Color, Part<Text>(Card + "/Hard/Band").Color);
  EXPECT_NE(Part<Image>(Card + "/Hard/5").Color, Part<Text>(Card + "/Hard/Band").Color);
  Touch(Tabs + "Armoury");
  // The upgrade is written straight to the item, so the event is raised by hand. The card has to
  // follow even while the Armoury covers its page.
  Item("Weapon_MP5")->Upgrades.SetUpgradeLevel(Item("Weapon_MP5"), 1), GameEvents::RaiseItemUpgraded();
  EXPECT_EQ(Words(Card + "/Hard/Band"), "HARD");

  // Without entries no band fits, and the word stays empty rather than keeping the last one.
  Part<LevelInfoScreen>(Page + "Info").DifficultyConfig->Entries.clear();
  GameEvents::RaiseItemUpgraded();
  EXPECT_EQ(Words(Card + "/Hard/Band"), "");
}

TEST_F(MissionsPage, ARiskIsAskedAboutWithWhatWouldHelpOneTapAway) {
  // Gives for each side the cards, the figure and the band. The words are gathered before the
  // panel's visibility is asked, so a hidden panel must still exist in the dialog.
  auto shown = [&](std::string_view panel) {
    std::string words;
    for (const char* side : {"Now", "Then"}) {
      const std::string at = format("/Popups/*{}/{}/", panel, side);
      for (Object* card : At(at + "Card")->Children()) words += card->Name + " ";
      words += Words(at + "Figure/Value") + " " + Words(at + "Hard/Band") + ";";
    }
    return Shows(format("/Popups/*{}", panel)) ? words : "hidden";
  };
  Demand(2000, 100);
  // Asked twice at once, as by a double tap, it must still open a single dialog.
  Part<LevelInfoScreen>(Page + "Info").Play();
  Part<LevelInfoScreen>(Page + "Info").Play();
  Rest();
  EXPECT_EQ(Dialogs(), 1u);
  // At 0.55 the Heron brings 1650 against 2000, which is short, and the MP5 2376, which is enough
  // for the milder band.
  EXPECT_EQ(shown("Damage"), "Weapon_Heron 3000 RISKY;Weapon_MP5 4320 HARD;");
  Touch("/Popups/*Upgrade");
  EXPECT_EQ(Equipment().WeaponSection->SelectedItem(), Item("Weapon_MP5"));

  // No weapon would help, but a vest would; then nothing.
  LevelUpgradeRecommendationData& advice =
      LocationsService::GetCurrentLevel(Mission("yard-main"))->UpgradeRecommendation;
  advice.Weapons.clear();
  Part<MainMenuController>("/Main").ShowDefaultScreen(), Rest();
  // With no weapon to advise, the dialog turns to his health: 115 is more than the 100 he has.
  Demand(2000, 115), Touch(Card + "/Play");
  EXPECT_EQ(shown("Damage"), "hidden");
  EXPECT_TRUE(shown("Health").ends_with(" 65 EASY;") && shown("Health").find(" 40 HARD;") != std::string::npos)
      << shown("Health");
  CloseDialogs();
  advice.Outfits.clear();
  Touch(Card + "/Play");
  // With nothing left to advise, the second side has no card and a zero, but the question is still
  // asked, and the mission starts only after Risk.
  EXPECT_EQ(shown("Damage"), "Weapon_Heron 3000 RISKY;0 RISKY;");
  EXPECT_FALSE(MissionContext::Level);
  Touch("/Popups/*Risk");
  EXPECT_TRUE(MissionContext::Level);
}

TEST_F(MissionsPage, TheRiskThatHeTakesIsTheOneThatHeWasAskedAboutAlsoWhenAnotherFingerSwipesOn) {
  ReachTheDepot();
  LevelInfoSO& asked = *LocationsService::GetCurrentLevel(Mission("depot-main"));
  // 1650 against 5000 is far too little, so Play is sure to ask first.
  asked.TotalEnemyHealth = 5000, asked.RecommendHealth = 100, asked.MainLevelRealization = 0.55f;
  Touch(Depot + "Main");
  // The first finger has begun a swipe when the second taps Play, and it finishes the swipe while
  // the question is open. The page then stands at the yard, yet Risk has to start the depot's
  // level.
  Press({340, 1690}), Move({400, 1690});
  Press(Pixels(Card + "/Play").Center(), 1), Release(1);
  Move({740, 1690}), Release(), RunFor(0.8f);
  EXPECT_EQ(LocationsController::SelectedLocationIndex(), 0);
  Touch("/Popups/*Risk");
  EXPECT_EQ(MissionContext::Level, &asked);
}

TEST_F(MissionsPage, FaultsOfAMapAreLoggedAndSkipped) {
  auto& locations = LocationsService::GetLocationsData()->Items;
  // An empty entry, a mission that has no point on the yard's map, and a good one. The first two
  // are logged once each, and the third must still be offered.
  locations[0].Location->Missions = {{nullptr}, {Mission("depot-sweep")}, {Mission("yard-main")}};
  locations[1].Location->Missions.clear();
  std::swap(locations[1], locations[2]);  // one without a map stands before one with
  ComeBack();
  for (const char* text :
       {"Mission 0 in Yard is null", "Not found view for Depot_Sweep from Yard", "RAIL DEPOT has no missions"})
    EXPECT_EQ(Logged.Count(text), 1) << text;
  Logged.Messages.clear();
  EXPECT_EQ(Offer(), "MISSION 1 OF 5: FIRST CONTACT");
  // After the swap, 1 is the location without a map and 2 is the depot. Passing through the first
  // must not keep the map of the second from showing.
  Part<LocationsController>("/Locations").SelectLocation(1);
  Part<LocationsController>("/Locations").SelectLocation(2), Rest();
  EXPECT_TRUE(Shows(Page + "Maps/Depot"));
}

class MissionsPageOn : public MissionsPage, public testing::WithParamInterface<Int2> {};

TEST_P(MissionsPageOn, AllOfItIsFitForThumbAndEye) {
  const Int2 size = GetParam();
  // Besides the general inspection, the progress label of the selected point has to end at least
  // 10 pixels above the card. With y counting upwards, its lower edge is compared with the card's
  // top.
  auto inspect = [this](std::string_view what) {
    EXPECT_EQ(Inspection::Faults(), std::vector<std::string>()) << what;
    for (const LevelMapPoint* point : At(Page + "Maps")->GetAllInChildren<LevelMapPoint>())
      if (point->IsSelected() && Shows(Card)) {
        EXPECT_GE(Part<RectTransform>(point->Self()->Path() + "/Progress").ScreenRect().y, Pixels(Card).Top() + 10)
            << what << ": the card cuts how far " << point->Self()->Path() << " has got";
      }
  };
  Screen::SetSize(size.x, size.y);
  // Only the tall screen gets a notch: 60 pixels stay free below and 2400 - 60 - 2220 = 120 above.
  if (size.y == 2400) Screen::SetSafeArea({0, 60, 1080, 2220});
  // Looks before it wins, so each of the five offers is inspected once and the yard is finished
  // after the loop.
  for (int level = 0; level < 5; ++level) {
    ComeBack(), inspect(Offer());
    EXPECT_TRUE(Ui::CenterOf(At(Page + "Maps/Yard/Picture/Main")).Tappable) << level;
    Win("yard-main");
  }
  const std::string opens = "/Menu/Safe/Tabs/Base/When";  // says when the base opens, across the card
  At(opens)->SetActive(true), Frame::Run();
  EXPECT_NEAR(Pixels(opens).Center().x, Pixels(Card).Center().x, 1);
  ComeBack(), inspect("the notice");
  CloseAll();
  for (const char* point : {"Overwatch", "Sweep", "Main"}) Touch(Depot + point), inspect(point);
  // Far more than his weapon can deal, so Play brings up the question that is to be inspected.
  Mission("depot-main")->Levels[0]->TotalEnemyHealth = 9000;
  Touch(Depot + "Main"), Touch(Card + "/Play"), inspect("the risk");
  CloseDialogs();

  // All is won, and each finale has left its offer on the map.
  for (const auto& place : LocationsService::GetLocationsData()->Items)
    for (const auto& entry : place.Location->Missions)
      LocationsService::CompleteAllMissionLevels(place.Location.Get(), entry.Mission.Get());
  LocationsService::SetGlobalLevelIndex(30);
  ComeBack();
  // These lie above the page and would get in the way of inspecting the map.
  for (const char* above : {"/Popups", "/Tutorials", "/RateUs"}) At(above)->SetActive(false);
  for (const char* place : {"Yard", "Depot", "Harbour", "Refinery"}) {
    Part<ScrollSelectorItem>(format("{}Places/Row/{}", Page, place)).Select(), RunFor(1), inspect(place);
    EXPECT_TRUE(Shows(format("{}Maps/{}/Picture/Offer", Page, place))) << place;
  }
}

// Names each run after its size, such as 1080x1920, so that a failure tells the screen. GoogleTest
// wants these names unique and without spaces or dashes.
INSTANTIATE_TEST_SUITE_P(Screens, MissionsPageOn, testing::Values(Int2{1080, 1920}, Int2{1080, 2400}, Int2{1536, 2048}),
                         [](auto each) { return format("{}x{}", each.param.x, each.param.y); });

#ifdef COUNTS_ALLOCATIONS
TEST_F(MissionsPage, AllocatesNothingWhileItStandsStill) {
  ReachTheDepot();
  At("/Time/Network")->SetActive(false);  // it asks for the time again and again while no server answers
  // Lets loading and the closing of the dialogs run out, so that the 100 frames counted are those
  // of a page at rest.
  RunFor(3);
  const long before = allocations;
  Frame::Run(100);
  EXPECT_EQ(allocations, before);
}
#endif

}  // namespace
