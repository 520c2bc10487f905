#pragma once

#include "core/save/AppDataStorage.h"
#include "missions/campaign/LocationsDataSO.h"

// The player's way through the campaign. Every change is saved at once. Without a record, or for a missing location or
// mission, questions have the answer of a new player.
class LocationsService {
 public:
  static void Init(LocationsDataSO* locationsData, Ref<AppDataStorage> storage);
  static LocationsDataSO* GetLocationsData();  // null when there is no campaign

  static int GetGlobalLevelIndex();                   // the number of the next level, from 1
  static bool IsLocationUnlocked(int locationIndex);  // true below 0
  static bool IsLocationComplete(const LocationSO* location);

  // The first main mission with its location, else the first one at all; null when the campaign has none.
  static MissionSO* GetDefaultMission(LocationSO*& location);
  static bool IsMissionComplete(const MissionSO* mission);  // true for none
  static int GetMissionLevelIndex(const MissionSO* mission);
  static int GetMissionLevelCounter(const MissionSO* mission);
  static void SetMissionLevelCounter(const LocationSO* location, const MissionSO* mission, int value);

  static LevelInfoSO* GetCurrentLevel(const MissionSO* mission);
  static LevelInfoSO* GetLevelBySceneName(std::string_view sceneName, LocationSO*& location, MissionSO*& mission);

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

  static Ref<LocationsDataSO> _locationsData;
  static Ref<AppDataStorage> _storage;
};
