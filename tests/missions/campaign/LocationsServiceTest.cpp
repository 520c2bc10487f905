/*
 * Tests how the campaign's progress is looked up, counted, repaired and saved. A Campaign object
 * provides the locations, their missions and a save; the tests change progress through the static
 * calls of LocationsService and read it back from there, from the stored data or from the
 * listeners. Before a Campaign exists the service must answer with its defaults. Main has three
 * levels here and Side two, from which the numbers below follow.
 */
#include <gtest/gtest.h>

#include "tests/missions/Campaign.h"

namespace {

TEST(LocationsService, FindsItsWayThroughTheCampaign) {
  LocationSO* location = nullptr;
  MissionSO* mission = nullptr;
  // Without a save the level is 1 and lookups give null, so callers may ask before the game has
  // loaded.
  EXPECT_EQ(LocationsService::GetGlobalLevelIndex(), 1);
  EXPECT_EQ(LocationsService::GetDefaultMission(location), nullptr);
  EXPECT_EQ(LocationsService::GetLevelBySceneName("Main2", location, mission), nullptr);
  Campaign campaign;
  // Creating the campaign has already written a fresh record to the preferences.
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
  // Names are compared with their case, and a failed search clears the location left by the search
  // before.
  EXPECT_EQ(LocationsService::GetLevelBySceneName("main2", location, mission), nullptr);
  EXPECT_EQ(location, nullptr);
  campaign.Main->IsMain = false;
  EXPECT_EQ(LocationsService::GetDefaultMission(location), campaign.Side);
}

TEST(LocationsService, LocationsOpenInTheirOrder) {
  Campaign campaign;
  auto open = [] {
    std::string text;
    // Goes one past each end: an index of -1 counts as open, and 3, behind the last location, as
    // closed.
    for (int i = -1; i < 4; ++i) text += LocationsService::IsLocationUnlocked(i) ? '+' : '-';
    return text;
  };
  EXPECT_EQ(open(), "++---");
  campaign.Win(campaign.Side, 2);
  // Side is done, but two wins are one short of Main's three levels, so nothing opens yet.
  campaign.Win(campaign.Main, 2);
  EXPECT_EQ(open(), "++---");
  campaign.Win(campaign.Main, 4);
  EXPECT_EQ(open(), "++-+-");  // what is closed for good keeps nothing else closed
}

TEST(LocationsService, KeepsMissionRecordsInLineWithTheirLevels) {
  Campaign campaign;
  EXPECT_EQ(LocationsService::GetMissionLevelCounter(campaign.Main), 0);
  LocationsService::SetMissionLevelCounter(campaign.First, campaign.Main, 2);
  // The mission's record exists under First, so naming Last must neither move it nor make a second
  // one. The negative counter becomes 0, while the levels already marked as completed stay so.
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
  // In the first record the level index 9 is brought to the last level, 2, the counter 7 stays,
  // and as it covers all three levels the missing marks are filled in. The second loses its
  // negative numbers and its fourth mark but keeps the level that was not won. Without levels
  // nothing remains but the id.
  for (Case each : {Case{{"", 9, 7, {}}, 3, {"M_main", 2, 7, {true, true, true}}},
                    {{"k", -1, -1, {false, true, true, true}}, 3, {"k", 0, 0, {false, true, true}}},
                    {{"k", 4, 4, {true}}, 0, {"k", 0, 0, {}}}}) {
    campaign.Main->Levels.resize(size_t(each.Levels));
    LocationsService::NormalizeMission(each.Before, *campaign.Main);
    EXPECT_EQ(ToJson(each.Before), ToJson(each.After));
  }
}

TEST(LocationsService, AMissionGoesOnFromItsLoopStart) {
  Campaign campaign;
  std::string told;
  LocationsService::MissionLevelChangedEvent.Add(nullptr, [&](MissionSO*, int level) { told += format("{}", level); });
  LocationsService::MissionChangedEvent.Add(nullptr, [&](MissionSO*) { told += '.'; });
  // After the third win the mission goes back to its loop start: level 1 for an offset of 1, the
  // last level for 9, which is too high, and level 0 for -1. The f marks a level begun for the
  // first time, so it is absent from the loop.
  for (auto [offset, wanted] : {std::pair{1, "1f2f12"}, {9, "1f2f22"}, {-1, "1f2f01"}}) {
    campaign.Main->StartLoopOffset = offset;
    LocationsService::ResetMission(campaign.First, campaign.Main);
    EXPECT_EQ(LocationsService::GetMissionProgress(campaign.Main), 0);
    std::string next;
    told.clear();
    for (int win = 0; win < 4; ++win) {
      LocationsService::CompleteAndNextLevel(campaign.First, campaign.Main);
      next += format("{}{}", LocationsService::GetMissionLevelIndex(campaign.Main),
                     LocationsService::IsLevelFirstStart(campaign.Main) ? "f" : "");
    }
    EXPECT_EQ(next, wanted);
    // Each win announces the level just won and then the mission as a whole.
    EXPECT_TRUE(told.starts_with("0.1.2.")) << told;
    EXPECT_EQ(LocationsService::GetMissionLevelCounter(campaign.Main), 4);
    EXPECT_TRUE(LocationsService::IsMissionComplete(campaign.Main));
  }
  campaign.Main->Levels.push_back(campaign.Main->Levels[0]);  // an update brings another level
  EXPECT_FALSE(LocationsService::IsMissionComplete(campaign.Main));
  // Progress counts completed levels and not wins: three of now four are done, although the win
  // counter says 4.
  EXPECT_EQ(LocationsService::GetMissionProgress(campaign.Main), 0.75f);
}

TEST(LocationsService, ALocationsProgressIsTheMeanOfItsMissions) {
  Campaign campaign;
  LocationsService::SetMissionLevelComplete(campaign.First, campaign.Side, 1, true);
  LocationsService::SetMissionLevelComplete(campaign.First, campaign.Main, 0, true);
  LocationsService::SetMissionLevelComplete(campaign.First, campaign.Main, 3, true);  // it has no such level
  // Side has one of two levels and Main one of three, so the mean of 50 and 33.3 percent is 41.7,
  // rounded to 42.
  EXPECT_EQ(campaign.Data->Items[0].GetProgressP(), 42);
  EXPECT_EQ(LocationsService::GetLastOpenedLocationIndex(), 0);
  for (MissionSO* mission : {campaign.Side, campaign.Main})
    LocationsService::CompleteAllMissionLevels(campaign.First, mission);
  EXPECT_TRUE(campaign.Data->Items[0].IsProgressComplete());
  EXPECT_EQ(LocationsService::GetLastOpenedLocationIndex(), 0);  // the next one is closed
  campaign.Closed->AlwaysLocked = false;
  EXPECT_EQ(LocationsService::GetLastOpenedLocationIndex(), 1);
  // A location that isn't unlocked reports no progress, even with all its missions complete.
  campaign.Data->Items[0].IsUnlockedRuntime = false;
  EXPECT_EQ(campaign.Data->Items[0].GetProgress(), 0);
}

TEST(LocationsService, TheGlobalLevelIsSavedBeforeItIsAnnounced) {
  std::vector<int> told;
  LocationsService::GlobalLevelChangedEvent.Add(nullptr, [&](int level) {
    told.push_back(level);
    // Reads the stored text from within the event: a listener that leaves the scene or the game
    // must find the new level saved already.
    EXPECT_NE(Preferences::GetText("user_data").find(format("\"GlobalLevelIndex\":{},", level)), std::string::npos);
  });
  LocationsService::SetGlobalLevelIndex(7);  // there is no save yet
  Campaign campaign;
  LocationsService::IncrementGlobalLevelIndex();
  LocationsService::SetGlobalLevelIndex(0);
  LocationsService::SetGlobalLevelIndex(5);
  LocationsService::SetPreviousLevelDefeated(true);
  LocationsService::ResetGlobalLevelIndex();
  // The 7 is missing, since there was no save to hold it, and the 0 was raised to 1, the lowest
  // level. The reset also clears the defeat noted just before it.
  EXPECT_EQ(told, (std::vector{2, 1, 5, 1}));
  EXPECT_FALSE(LocationsService::GetPreviousLevelDefeated());
}

}  // namespace
