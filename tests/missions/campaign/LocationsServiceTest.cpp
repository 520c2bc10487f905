#include <gtest/gtest.h>

#include "core/save/PlayerPrefsDataStorage.h"
#include "missions/campaign/LocationsService.h"
#include "missions/campaign/MissionContext.h"
#include "missions/level/LevelManager.h"
#include "missions/loading/SceneLoaderController.h"
#include "tests/World.h"

namespace {

template <class T>
T* Make(std::string_view json) {
  auto* asset = static_cast<T*>(Types::Of<T>().Make());
  FromJson(json, *asset);
  return asset;
}

// Three locations: the first with a side mission of two levels and a main one of three, the second closed for good.
struct Campaign {
  Campaign() {
    auto level = [](std::string_view scene) { return Make<LevelInfoSO>(format(R"({{"SceneName":"{}"}})", scene)); };
    Side->Levels = {level("Side1"), level("Side2")};
    Main->Levels = {level("Main1"), level("Main2"), level("Main3")};
    First->Missions = {{Side}, {nullptr}, {Main}};
    Last->Missions = {{Make<MissionSO>(R"({"Key":"M_last"})")}};
    Data->Items = {{First}, {Closed}, {Last}};
    Storage.Load();
    LocationsService::Init(Data, &Storage);
  }
  void Win(MissionSO* mission, int levels) {
    Storage.Edit([&](AppData& data) {
      auto& progress = LocationsService::FindOrAdd(
          LocationsService::FindOrAdd(data.LocationsProgress->Locations, "L1").Missions, mission->Key);
      progress.LevelCounter = levels;
      LocationsService::NormalizeMission(progress, *mission);
    });
  }

  AppDataStorage Storage{std::make_unique<PlayerPrefsDataStorage<AppData>>("user_data")};
  LocationsDataSO* Data = Make<LocationsDataSO>("{}");
  LocationSO *First = Make<LocationSO>(R"({"Key":"L1"})"),
             *Closed = Make<LocationSO>(R"({"Key":"L2","AlwaysLocked":true})"),
             *Last = Make<LocationSO>(R"({"Key":"L3"})");
  MissionSO *Side = Make<MissionSO>(R"({"Key":"M_side"})"),
            *Main = Make<MissionSO>(R"({"Key":"M_main","IsMain":true})");
};

TEST(LocationsService, FindsItsWayThroughTheCampaign) {
  LocationSO* location = nullptr;
  MissionSO* mission = nullptr;
  EXPECT_EQ(LocationsService::GetGlobalLevelIndex(), 1);
  EXPECT_EQ(LocationsService::GetDefaultMission(location), nullptr);
  EXPECT_EQ(LocationsService::GetLevelBySceneName("Main2", location, mission), nullptr);
  Campaign campaign;
  EXPECT_TRUE(
      Preferences::GetText("user_data")
          .find(
              R"("GlobalLevelIndex":1,"LastLevelAttempt":{"LastStartedLevelIndex":0,"PreviousLevelDefeated":false},"Locations":[])") !=
      std::string::npos);
  EXPECT_EQ(LocationsService::GetDefaultMission(location), campaign.Main);
  EXPECT_EQ(location, campaign.First);
  EXPECT_EQ(LocationsService::GetCurrentLevel(campaign.Main)->SceneName, "Main1");
  EXPECT_EQ(LocationsService::GetLevelBySceneName("Main2", location, mission), campaign.Main->Levels[1].Get());
  EXPECT_EQ(mission, campaign.Main);
  EXPECT_EQ(LocationsService::GetLevelBySceneName("main2", location, mission), nullptr);
  EXPECT_EQ(location, nullptr);
  campaign.Main->IsMain = false;
  EXPECT_EQ(LocationsService::GetDefaultMission(location), campaign.Side);
}

TEST(LocationsService, LocationsOpenInTheirOrder) {
  Campaign campaign;
  auto open = [] {
    std::string text;
    for (int i = -1; i < 4; ++i) text += LocationsService::IsLocationUnlocked(i) ? '+' : '-';
    return text;
  };
  EXPECT_EQ(open(), "++---");
  campaign.Win(campaign.Side, 2);
  campaign.Win(campaign.Main, 2);
  EXPECT_EQ(open(), "++---");
  campaign.Win(campaign.Main, 4);
  EXPECT_EQ(open(), "++-+-");  // what is closed for good keeps nothing else closed
}

TEST(LocationsService, KeepsMissionRecordsInLineWithTheirLevels) {
  Campaign campaign;
  EXPECT_EQ(LocationsService::GetMissionLevelCounter(campaign.Main), 0);
  LocationsService::SetMissionLevelCounter(campaign.First, campaign.Main, 2);
  LocationsService::SetMissionLevelCounter(campaign.Last, campaign.Main, -5);  // found where it is filed
  EXPECT_EQ(LocationsService::GetMissionLevelCounter(campaign.Main), 0);
  const LocationsProgressData& progress = *campaign.Storage.Data().LocationsProgress;
  ASSERT_EQ(progress.Locations.size(), 1u);
  EXPECT_EQ(progress.Locations[0].Missions[0].CompletedLevels, (std::vector{true, true, false}));

  struct Case {
    MissionProgressData Before;
    int Levels;
    MissionProgressData After;
  };
  for (Case each : {Case{{"", 9, 7, {}}, 3, {"M_main", 2, 7, {true, true, true}}},
                    {{"k", -1, -1, {false, true, true, true}}, 3, {"k", 0, 0, {false, true, true}}},
                    {{"k", 4, 4, {true}}, 0, {"k", 0, 0, {}}}}) {
    campaign.Main->Levels.resize(size_t(each.Levels));
    LocationsService::NormalizeMission(each.Before, *campaign.Main);
    EXPECT_EQ(ToJson(each.Before), ToJson(each.After));
  }
}

// --- scenes ----------------------------------------------------------------------------------------------------------
struct Level : LevelManager {
  Component* PlayerActor() const override { return Player.Get(); }
  Ref<Component> Player;
  static void Describe(Type<Level>& type) { type.Base<LevelManager>(); }
};

TEST(LevelManager, ThereIsOneInAScene) {
  Types::Add<Level>();
  Scenes::Open("{}");
  auto* level = Object::Create("Level")->Add<Level>();
  LogCatcher log;
  Object::Create("Second")->Add<Level>();
  EXPECT_TRUE(log.Has("Only one level manager can be active."));
  EXPECT_EQ(LevelManager::Current, level);
  auto message = [](auto get) -> std::string {
    try {
      get();
      return "";
    } catch (const std::exception& error) {
      return error.what();
    }
  };
  EXPECT_EQ(message([&] { level->GetPlayer<SceneLoaderController>(); }), "Level manager player is not assigned.");
  level->Player = level;
  EXPECT_EQ(message([&] { level->GetPlayer<SceneLoaderController>(); }),
            "Player component SceneLoaderController is not assigned.");
  auto* part = level->Self()->Add<SceneLoaderController>();
  EXPECT_EQ(level->GetPlayer<SceneLoaderController>(), part);
  Scenes::Open("{}");
  EXPECT_FALSE(LevelManager::Current);
}

TEST(SceneLoaderController, TakesOneRequest) {
  Scenes::Open("{}");
  auto* loader = Object::Create("Loader")->Add<SceneLoaderController>();
  int prepared = 0;
  loader->PrepareLoadEvent.Add(nullptr, [&] { ++prepared; });
  LogCatcher log;
  loader->LoadDirect("Nowhere");
  EXPECT_TRUE(log.Has("There is no scene \"Nowhere\""));
  std::string opened;
  Scenes::Loaded.Add(nullptr, [&](Scene* scene) { opened += scene->Name + " "; });
  loader->LoadDirect("Boot");
  loader->LoadDirect("AppLoad");
  EXPECT_EQ(prepared, 2);
  EXPECT_EQ(SceneLoaderContext::NextSceneName, "Boot");
  Frame::Run(3);
  EXPECT_TRUE(opened.starts_with("Boot")) << opened;
}

}  // namespace
