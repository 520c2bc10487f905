/*
 * Plays the real start and a bare level, then checks which analytics services hear of each action
 * and with which fields. Game code or AnalyticsHub raises the event, the listeners word it for
 * each service, and the Handed recorders return the lines. Take empties a recorder, so each
 * comparison covers what happened since the previous one. The tests share the fixture's level,
 * whose numbers come from the global level index, the mission and the player's health.
 */
#include "analytics/AnalyticsHub.h"
#include "analytics/appsflyer/IAppsFlyerAnalytics.h"
#include "analytics/game/AnalyticsListeners.h"
#include "analytics/game/GameplayLevelAnalytics.h"
#include "analytics/gameevents/GameEventsAnalytics.h"
#include "core/events/GameEvents.h"
#include "core/startup/AppContext.h"
#include "core/startup/AppLoader.h"
#include "items/catalogue/ItemDataSO.h"
#include "items/ownership/PurchasesManager.h"
#include "items/profile/UserData.h"
#include "items/wallet/WalletManager.h"
#include "missions/campaign/MissionContext.h"
#include "missions/level/SingleLevelManager.h"
#include "missions/loading/SceneLoaderController.h"
#include "player/character/PlayerHealth.h"
#include "tests/StartUp.h"
#include "tests/analytics/Providers.h"

namespace {

using GamePurchases::TransactionData;

// The game as it starts, and a level that is its shell alone.
struct GameAnalytics : testing::Test {
  void SetUp() override {
    Script("Max", R"({ "never": true })");
    Vask::AppBootSystem::AppBootstrap::SetEntryScene("MainMenu");
    Play("MainMenu");
    RunReal(1);
    // Keeps the names heard during the start and empties both recorders, so that the tests see
    // only what they cause themselves.
    Began = Velotrace.TakeNames();
    AppMetrica.Take();
  }
  void BeginLevel() {
    // Selects the fixture's own objects by address, so filling them in afterwards still takes
    // effect, and they have to outlive the level. Gate is the first level of Main, hence the
    // level_number 1 in events named after the mission.
    MissionContext::Select(&_location, &_mission, &_level);
    _mission.Key = "Main";
    _mission.Levels = {&_level};
    _level.Name = "Gate";
    OpenShell();
  }
  void OpenShell() {
    // AutoStart is off so that the level begins at the explicit StartLevel below, after two frames
    // in which the scene's objects can set themselves up.
    Scenes::Open(
        R"({ "objects": [ { "name": "Level", "template": "level/shell", "set": { ":LevelInitializer": { "AutoStart": false } } },
        { "components": [ { "type": "NavSurface" } ], "objects": [ { "template": "props/ground" } ] } ] })");
    Frame::Run(2);
    Level().StartLevel();
  }
  static SingleLevelManager& Level() { return *SingleLevelManager::Instance(); }
  static PlayerHealth& Health() { return *Level().GetPlayer<PlayerHealth>(); }

  // As members these exist before SetUp runs, which is why they also hear the start of the game.
  Handed Velotrace{"Velotrace"}, AppMetrica{"AppMetrica"};
  Lines Began;  // what Velotrace heard until the menu was there

 private:
  LocationSO _location;
  MissionSO _mission;
  LevelInfoSO _level;
};

TEST_F(GameAnalytics, TheGameIsReadyOnceAndNotBeforeAnUpdateThatBeginsItAnew) {
  EXPECT_EQ(std::ranges::count(Began, "game_ready"), 1);
  // Begins analytics anew, so that game_ready may be sent a second time when the menu is played
  // again.
  AppContext::Instance->Analytics->Initialize();
  SceneLoaderContext::Set("");
  std::string readyIn;
  Scenes::Loaded.Add(nullptr, [&](Scene* scene) {
    // TakeNames empties the recorder at each loaded scene, so a name is added just for the scene
    // by whose loading the event has arrived. The exact match below rules out an earlier scene and
    // a repeated event.
    if (std::ranges::count(Velotrace.TakeNames(), "game_ready")) readyIn += scene->Name;
  });
  Play("MainMenu");
  EXPECT_EQ(readyIn, "MainMenu");
}

TEST_F(GameAnalytics, ALevelThatIsWon) {
  LocationsService::SetGlobalLevelIndex(7);
  BeginLevel();
  const float full = Health().Health();
  // Healing doesn't reduce the damage counted: 40 + 30.5 is 70.5, reported as 70. The 2.7 seconds
  // below are reported as 3.
  for (float change : {-40.f, 20.f, -30.5f}) Health().AddHealth(change);
  // The medkit count comes from this event; the healing of 20 above doesn't raise it.
  GameEvents::RaiseHealthItemUsed(20);
  RunReal(2.7f);
  Level().LevelEnd(true);

  const std::string start = R"(game_start_level {"level_number":7,"level_id":"Gate","player_level":7})";
  const std::string end =
      format(R"(game_complete_level {{"level_number":7,"level_id":"Gate","time":3,"damage_taken":70,)"
             R"("player_hp_start":{},"medkit_used_count":1,"player_level":7}})",
             full);
  // Velotrace gets the level number ahead of both events. AppMetrica instead flushes its buffer
  // after each general event and then gets a second one named after the mission, with the place in
  // the mission (1) instead of the global 7.
  const char *number = R"(.setGameLevelNumber {"level":7})", *flush = ".SendEventsBuffer";
  EXPECT_EQ(Velotrace.Take(), (Lines{number, start, number, end}));
  EXPECT_EQ(AppMetrica.Take(), (Lines{start, flush, R"(game_start_level_Main {"level_number":1,"player_level":7})", end,
                                      flush, R"(game_complete_levelMain {"level_number":1,"player_level":7})"}));
}

TEST_F(GameAnalytics, AMilestoneReachesTheAttributionServiceAsTextsAndFirebaseWithItsWholeNumbers) {
  // 5 is a level that counts as a milestone, so its number becomes part of the event name.
  LocationsService::SetGlobalLevelIndex(5);
  Handed appsFlyer("AppsFlyer"), firebase("Firebase");
  BeginLevel();
  const float full = Health().Health();
  Level().LevelEnd(true);
  // For AppsFlyer the numbers are written as texts, and a general event with af_level follows the
  // numbered one.
  const std::string level = R"({"level_number":"5","level_id":"Gate","time":"0",)";
  const std::string cost = format(R"("damage_taken":"0","player_hp_start":"{}","medkit_used_count":"0"}})", full);
  EXPECT_EQ(appsFlyer.Take(),
            (Lines{"af_level_achieved5 " + level + cost, "af_level_achieved " + level + R"("af_level":"5",)" + cost}));
  // Firebase gets the numbered event alone. Health is a float, which the service sends as a text,
  // while the counts stay whole numbers.
  EXPECT_EQ(firebase.Take(),
            Lines{format(R"(af_level_achieved5 {{"level_number":5,"level_id":"Gate","time":0,"damage_taken":0,)"
                         R"("player_hp_start":"{}","medkit_used_count":0}})",
                         full)});
}

TEST_F(GameAnalytics, ALevelThatIsLostToAGrenadeAndLeft) {
  BeginLevel();
  // Drops the lines about the level's start, which another test covers.
  Velotrace.Take();
  AppMetrica.Take();
  const float full = Health().Health();
  DamageData blast;
  blast.Type = DamageTypes::Explosion;
  // Far more than the player has. The damage reported is still just the full health, which is why
  // the text below uses one value for both fields.
  blast.Value = 1e6;
  blast.ByGrenade = true;
  Health().OnDamage(blast);
  // Leaving after the loss adds a quit event for Velotrace, with level_name where the others have
  // level_id. AppMetrica hears nothing of leaving, but gets PlayerKilledGrenade because of
  // ByGrenade.
  Level().LeaveLevel();

  const std::string cost =
      format(R"("damage_taken":{0},"player_hp_start":{0},"medkit_used_count":0,"player_level":1}})", full);
  EXPECT_EQ(Velotrace.Take(), (Lines{R"(.setGameLevelNumber {"level":1})",
                                     R"(game_fail_level {"level_number":1,"level_id":"Gate","time":0,)" + cost,
                                     R"(game_quit_level {"level_number":1,"level_name":"Gate",)" + cost}));
  EXPECT_EQ(AppMetrica.TakeNames(),
            (Lines{"game_fail_level", ".SendEventsBuffer", "game_fail_levelMain", "PlayerKilledGrenade"}));
}

TEST_F(GameAnalytics, ASceneOutsideAnyMissionIsNotReported) {
  // With no mission selected, the death and the leaving below, which otherwise yield fail and quit
  // events, must stay silent in both services.
  MissionContext::Select(nullptr, nullptr, nullptr);
  OpenShell();
  Health().Kill();
  Level().LeaveLevel();
  EXPECT_EQ(Velotrace.Take(), Lines{});
  EXPECT_EQ(AppMetrica.Take(), Lines{});
}

// JSON doesn't tell 100 from 100.0, but other services do.
TEST_F(GameAnalytics, HealthIsAFloatAndCountsAreWholeAndAServiceThatThrowsCostsOnlyItsEvent) {
  struct : IAnalytics {
    std::string ServiceName() const override { return "Firebase"; }
    void SendEvent(const std::string&, EventProperties properties, const EventProperties&, bool) override {
      // Stored before the throw, so the types can be checked although the sending fails.
      Said = properties;
      throw std::runtime_error("out of order");
    }
    EventProperties Said;
  } service;
  CoreProgressionAnalytics progression(Service<IGameEventsAnalyticsService>(), service);
  // Adds a listener beside those already bound, so the others still get the event after this one
  // has thrown.
  Tessaro::ServiceLocator().Bind<ICoreProgressionAnalytics>().AddInstance(&progression);
  LogCatcher log;
  // The health is passed as the whole literal 100 and must nevertheless arrive as a float.
  AnalyticsHub::game_fail_level({7, 1, "Gate", "Main"}, {12, 70, 100, 1});
  EXPECT_TRUE(service.Said["player_hp_start"].IsFloat());
  for (const char* key : {"level_number", "time", "damage_taken", "medkit_used_count"})
    EXPECT_TRUE(service.Said[key].IsInteger()) << key;
  EXPECT_TRUE(log.Has("out of order"));
  EXPECT_EQ(AppMetrica.TakeNames().back(), "game_fail_levelMain");
}

TEST_F(GameAnalytics, TheWalletAndPurchasesAreReportedWithTheTestsThatHeIsIn) {
  auto& wallet = *AppContext::Instance->UserDataModule->Wallet;
  // Sets the balance without a report: the first line expected is the earning, with 30 + 5 = 35.
  wallet.SetSystem("gold", 30);
  wallet.Earn(5, TransactionData::CreateEarn("gold", "win"));
  // The test properties apply between this call and their removal, so of the events below just the
  // spending carries ab_properties.
  AnalyticsHub::SetAppMetricaAbProperties({{"FBS$shop", "B"}});
  // Costs more than the 35 at hand: the balance ends at 0, while the report still names the full
  // 50.
  wallet.Spend(50, TransactionData::CreateSpend("gold", "gun", TransactionData::SpendActions::upgrade, "store"));
  AnalyticsHub::RemoveAppMetricaAbProperties();
  // Buying the same item twice gives one Purchase line, and the restored Hat gives none.
  for (int i = 0; i < 2; ++i) AppContext::Instance->Purchases->Buy("Cap");
  AppContext::Instance->Purchases->Restore("Hat");
  AnalyticsHub::EnemyThrowedGrenade();

  EXPECT_EQ(Velotrace.Take(),
            (Lines{R"(virtual_currency_earn {"name":"gold","placement":"win","current_value":35,"value":5,)"
                   R"("level_number":1,"player_level":1})",
                   R"(virtual_currency_spend {"name":"gold","product":"gun","action":"upgrade","current_value":0,)"
                   R"("value":50,"level_number":1,"player_level":1})"}));
  EXPECT_EQ(AppMetrica.Take(),
            (Lines{R"(currency_earn {"placement":"win","currency":"gold","amount":5,"player_level":1})",
                   R"(currency_spend {"product":"gun","currency":"gold","amount":50,"ab_properties":{"FBS$shop":"B"},)"
                   R"("player_level":1})",
                   R"(Purchase {"placement":"Cap","player_level":1})", R"(EnemyThrowedGrenade {"player_level":1})"}));
}

TEST_F(GameAnalytics, AnUpgradeIsReportedWithTheLevelBeforeIt) {
  ItemDataSO* gun = Assets::Load<ItemDataSO>("items/weapons/heron");
  const ItemDataSO* vest = Assets::Load<ItemDataSO>("items/outfits/yard-vest");
  LocationsService::SetGlobalLevelIndex(4);
  // The level is raised before the report, which derives level_before as 2 - 1 = 1. The vest was
  // never upgraded, and its level_before stays 0 instead of falling below zero.
  gun->Upgrades.SetUpgradeLevel(gun, 2);
  AnalyticsHub::update_weapon(*gun, "upgrade", "buy", "weapon_dialog");
  AnalyticsHub::update_equipment(*vest, "upgrade", "buy", "outfit_dialog");
  // Names are taken from the loaded assets, so a changed key doesn't break the comparison.
  EXPECT_EQ(Velotrace.Take(), (Lines{R"(update_weapon {"name":")" + gun->Key +
                                         R"(","update":"upgrade","level":2,"level_before":1,"how":"buy",)"
                                         R"("source":"weapon_dialog","level_number":4,"player_level":4})",
                                     R"(update_equipment {"name":")" + vest->Key +
                                         R"(","update":"upgrade","level":0,"level_before":0,"how":"buy",)"
                                         R"("source":"outfit_dialog","level_number":4,"player_level":4})"}));
  EXPECT_EQ(AppMetrica.Take(), Lines{});
}

TEST_F(GameAnalytics, TapsRewardsAndAScenesOwnEventsGoToAppMetrica) {
  AnalyticsHub::sidemission_click("Sniper", "Tower");
  AnalyticsHub::AchievementReward("FirstBlood");
  // Bare has no EventPlacement, and its event must then lack the placement field instead of
  // carrying an empty one.
  Scenes::Open(R"({ "objects": [
      { "name": "Placed", "components": [ { "type": "SimpleAnalyticsEvent", "EventName": "Open", "EventPlacement": "map" } ] },
      { "name": "Bare", "components": [ { "type": "SimpleAnalyticsEvent", "EventName": "Open" } ] } ] })");
  for (const char* path : {"/Placed", "/Bare"}) Scenes::FindObject(path)->Get<SimpleAnalyticsEvent>()->SendEvent();
  EXPECT_EQ(AppMetrica.Take(),
            (Lines{R"(sidemission_click {"mission_key":"Sniper","level_name":"Tower","player_level":1})",
                   R"(AchievementReward {"placement":"FirstBlood","player_level":1})",
                   R"(Open {"placement":"map","player_level":1})", R"(Open {"player_level":1})"}));
  EXPECT_EQ(Velotrace.Take(), Lines{});
}

TEST(AnalyticsHub, TellsTheAttributionServiceOfEveryFifthLevelFrom25On) {
  // Stands in for both interfaces at once, as the hub finds the service through one and sends
  // events through the other. It notes just the names.
  struct : IAnalytics, IAppsFlyerAnalytics {
    std::string ServiceName() const override { return "AppsFlyer"; }
    std::string GetUserId() const override { return ""; }
    void SendAdRevenue(const AdRevenueData&, const std::map<std::string, std::string>&) override {}
    void SendEvent(const std::string& name, EventProperties, const EventProperties&, bool) override {
      Heard.push_back(name);
    }
    Lines Heard;
  } service;
  Tessaro::ServiceLocator().Bind<IAppsFlyerAnalytics>(&service);
  // The component has to exist before the levels are raised, since it carries them from the game's
  // event to the hub.
  Object::Create("Analytics")->Add<GameplayLevelAnalytics>();
  // 20 divides by 5 but lies below 25, and 24 and 26 don't divide by 5, which leaves 25 and 30.
  for (int level : {20, 24, 25, 26, 30}) SingleLevelManager::ApplyCompleteLevelEvent.Raise(level);
  EXPECT_EQ(service.Heard, (Lines{"af_level_achieved25", "af_level_achieved30"}));
}

}  // namespace
