#pragma once

#include "core/save/AppDataStorage.h"
#include "missions/campaign/LocationsDataSO.h"

// The player's way through the campaign. Every change is saved at once, and its events come after that. Without a
// record, or for a missing location or mission, questions have the answer of a new player and changes are dropped.
class LocationsService {
 public:
  static constexpr int StartGlobalLevelIndex = 1;

  static inline Event<MissionSO*> MissionChangedEvent;
  static inline Event<MissionSO*, int> MissionLevelChangedEvent;  // with that level's index; before the one above
  static inline Event<int> GlobalLevelChangedEvent;

  static void Init(LocationsDataSO* locationsData, Ref<AppDataStorage> storage);
  static LocationsDataSO* GetLocationsData();             // null when there is no campaign
  static const LocationsProgressData* GetProgressData();  // null without a save
  static void EditStorage(const std::function<void(LocationsProgressData&)>& mutator);

  // The number of the next level, from 1: one more with every win.
  static int GetGlobalLevelIndex();
  static void SetGlobalLevelIndex(int value);
  static void IncrementGlobalLevelIndex() { SetGlobalLevelIndex(AddCapped(GetGlobalLevelIndex(), 1)); }
  static void ResetGlobalLevelIndex();  // and forgets the last attempt
  static bool GetPreviousLevelDefeated();
  static void SetPreviousLevelDefeated(bool defeated);

  // --- locations ---
  static bool IsLocationUnlocked(int locationIndex);  // true below 0
  static bool IsLocationComplete(const LocationSO* location);
  static int GetLastOpenedLocationIndex();  // the first open one that is not complete, else the last open one
  static bool GetLocationCompletionHandled(const LocationSO* location);  // the next one's opening was announced
  static void SetLocationCompletionHandled(const LocationSO* location, bool handled);
  static bool TryGetLocationProgress(std::string_view locationKey, const LocationProgressData*& progress);

  // --- missions ---
  // The first main mission with its location, else the first one at all; null when the campaign has none.
  static MissionSO* GetDefaultMission(LocationSO*& location);
  static bool IsMissionComplete(const MissionSO* mission);  // true for none
  static bool IsMissionLevelComplete(const MissionSO* mission, int levelIndex);
  static int GetCompletedLevelCount(const MissionSO* mission);
  static float GetMissionProgress(const MissionSO* mission);    // 0 to 1
  static int GetMissionLevelIndex(const MissionSO* mission);    // of the level that comes next
  static int GetMissionLevelCounter(const MissionSO* mission);  // wins, replays included
  static bool IsLevelFirstStart(const MissionSO* mission);      // it has fewer wins than levels
  static bool TryGetMissionProgress(std::string_view missionKey, const MissionProgressData*& progress);

  static void SetMissionLevelIndex(const LocationSO* location, const MissionSO* mission, int value);
  static void SetMissionLevelCounter(const LocationSO* location, const MissionSO* mission, int value);
  static void SetMissionLevelComplete(const LocationSO* location, MissionSO* mission, int levelIndex, bool value);
  // Its current level was won. After its last one it goes on from its StartLoopOffset.
  static void CompleteAndNextLevel(const LocationSO* location, MissionSO* mission);
  static void CompleteAllMissionLevels(const LocationSO* location, MissionSO* mission);
  static void ResetMission(const LocationSO* location, MissionSO* mission);
  static void NotifyMissionChanged(MissionSO* mission) { MissionChangedEvent.Raise(mission); }
  static void NotifyMissionLevelChanged(MissionSO* mission, int levelIndex);

  // --- levels; null when there is none ---
  static LevelInfoSO* GetCurrentLevel(const MissionSO* mission);
  static LevelInfoSO* GetLevel(const MissionSO* mission, int index);
  static LevelInfoSO* GetLevelBySceneName(std::string_view sceneName, LocationSO*& location, MissionSO*& mission);

  // --- for migrations ---
  // Brings a mission's record in line with its levels: as many flags, an index among them, the first levels won
  // complete.
  static void NormalizeMission(MissionProgressData& progress, const MissionSO& mission);
  // The record under that key, appended when there is none.
  static LocationProgressData& FindOrAdd(std::vector<LocationProgressData>& locations, const std::string& key);
  static MissionProgressData& FindOrAdd(std::vector<MissionProgressData>& missions, const std::string& key);

 private:
  static const MissionProgressData* FindProgress(const MissionSO* mission);
  static void EditMission(const LocationSO* location, const MissionSO& mission,
                          const std::function<void(MissionProgressData&)>& change);
  static void SetWholeMission(const LocationSO* location, MissionSO* mission, bool complete);

  static Ref<LocationsDataSO> _locationsData;
  static Ref<AppDataStorage> _storage;
};
