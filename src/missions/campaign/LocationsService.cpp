#include "missions/campaign/LocationsService.h"

Ref<LocationsDataSO> LocationsService::_locationsData;
Ref<AppDataStorage> LocationsService::_storage;

void LocationsService::Init(LocationsDataSO* locationsData, Ref<AppDataStorage> storage) {
  _locationsData = locationsData;
  _storage = storage;
  if (!storage || storage->Data().LocationsProgress) return;
  storage->Edit([](AppData& data) { data.LocationsProgress.emplace(); });
  storage->Save();
}

LocationsDataSO* LocationsService::GetLocationsData() { return _locationsData.Get(); }

int LocationsService::GetGlobalLevelIndex() {
  return _storage && _storage->Data().LocationsProgress
             ? std::max(_storage->Data().LocationsProgress->GlobalLevelIndex, 1)
             : 1;
}

// --- locations -------------------------------------------------------------------------------------------------------
bool LocationsService::IsLocationUnlocked(int locationIndex) {
  if (locationIndex < 0) return true;
  if (!_locationsData || locationIndex >= int(_locationsData->Items.size())) return false;
  for (int i = 0; i <= locationIndex; ++i) {
    const LocationSO* location = _locationsData->Items[size_t(i)].Location.Get();
    if (!location) return false;
    if (i == locationIndex) return !location->AlwaysLocked;
    if (!location->AlwaysLocked && !IsLocationComplete(location)) return false;
  }
  return false;
}

bool LocationsService::IsLocationComplete(const LocationSO* location) {
  if (!location || location->Missions.empty()) return false;
  return std::all_of(location->Missions.begin(), location->Missions.end(),
                     [](const LocationSO::MissionEntry& entry) { return IsMissionComplete(entry.Mission.Get()); });
}

// --- missions --------------------------------------------------------------------------------------------------------
namespace {

// Calls visit(location, mission) for each in the campaign's order, until it returns true.
template <class Visit>
void EachMission(const LocationsDataSO* campaign, Visit visit) {
  if (!campaign) return;
  for (const auto& entry : campaign->Items)
    if (entry.Location)
      for (const auto& mission : entry.Location->Missions)
        if (mission.Mission && visit(entry.Location.Get(), mission.Mission.Get())) return;
}

}  // namespace

MissionSO* LocationsService::GetDefaultMission(LocationSO*& location) {
  MissionSO* found = nullptr;
  location = nullptr;
  EachMission(_locationsData.Get(), [&](LocationSO* at, MissionSO* mission) {
    if (!found || mission->IsMain) {
      found = mission;
      location = at;
    }
    return mission->IsMain;
  });
  return found;
}

bool LocationsService::IsMissionComplete(const MissionSO* mission) {
  if (!mission) return true;
  const MissionProgressData* progress = FindProgress(mission);
  if (!progress || progress->CompletedLevels.size() < mission->Levels.size()) return false;
  return std::all_of(progress->CompletedLevels.begin(),
                     progress->CompletedLevels.begin() + ptrdiff_t(mission->Levels.size()),
                     [](bool done) { return done; });
}

int LocationsService::GetMissionLevelIndex(const MissionSO* mission) {
  const MissionProgressData* progress = FindProgress(mission);
  return progress && !mission->Levels.empty() ? engine::Clamp(progress->LevelIndex, 0, int(mission->Levels.size()) - 1)
                                              : 0;
}

int LocationsService::GetMissionLevelCounter(const MissionSO* mission) {
  const MissionProgressData* progress = FindProgress(mission);
  return progress ? progress->LevelCounter : 0;
}

void LocationsService::SetMissionLevelCounter(const LocationSO* location, const MissionSO* mission, int value) {
  if (mission)
    EditMission(location, *mission,
                [value](MissionProgressData& progress) { progress.LevelCounter = std::max(value, 0); });
}

const MissionProgressData* LocationsService::FindProgress(const MissionSO* mission) {
  if (!mission || !_storage || !_storage->Data().LocationsProgress) return nullptr;
  for (const LocationProgressData& location : _storage->Data().LocationsProgress->Locations)
    for (const MissionProgressData& progress : location.Missions)
      if (progress.MissionKey == mission->Key) return &progress;
  return nullptr;
}

void LocationsService::EditMission(const LocationSO* location, const MissionSO& mission,
                                   const std::function<void(MissionProgressData&)>& change) {
  if (!_storage) return;
  _storage->Edit([&](AppData& data) {
    if (!data.LocationsProgress) data.LocationsProgress.emplace();
    auto* progress = const_cast<MissionProgressData*>(FindProgress(&mission));  // wherever it is filed
    if (!progress)
      progress =
          &FindOrAdd(FindOrAdd(data.LocationsProgress->Locations, location ? location->Key : "").Missions, mission.Key);
    NormalizeMission(*progress, mission);
    change(*progress);
  });
  _storage->Save();
}

namespace {

template <class Record>
Record& FindOrAddRecord(std::vector<Record>& records, std::string Record::*keyField, const std::string& key) {
  for (Record& record : records)
    if (record.*keyField == key) return record;
  records.emplace_back().*keyField = key;
  return records.back();
}

}  // namespace

LocationProgressData& LocationsService::FindOrAdd(std::vector<LocationProgressData>& locations,
                                                  const std::string& key) {
  return FindOrAddRecord(locations, &LocationProgressData::LocationKey, key);
}

MissionProgressData& LocationsService::FindOrAdd(std::vector<MissionProgressData>& missions, const std::string& key) {
  return FindOrAddRecord(missions, &MissionProgressData::MissionKey, key);
}

void LocationsService::NormalizeMission(MissionProgressData& progress, const MissionSO& mission) {
  int count = int(mission.Levels.size());
  if (progress.MissionKey.empty()) progress.MissionKey = mission.Key;
  progress.CompletedLevels.resize(size_t(count));
  progress.LevelCounter = count ? std::max(progress.LevelCounter, 0) : 0;
  progress.LevelIndex = engine::Clamp(progress.LevelIndex, 0, std::max(count - 1, 0));
  std::fill_n(progress.CompletedLevels.begin(), std::min(progress.LevelCounter, count), true);
}

// --- levels ----------------------------------------------------------------------------------------------------------
LevelInfoSO* LocationsService::GetCurrentLevel(const MissionSO* mission) {
  return mission && !mission->Levels.empty() ? mission->Levels[size_t(GetMissionLevelIndex(mission))].Get() : nullptr;
}

LevelInfoSO* LocationsService::GetLevelBySceneName(std::string_view sceneName, LocationSO*& location,
                                                   MissionSO*& mission) {
  LevelInfoSO* found = nullptr;
  location = nullptr;
  mission = nullptr;
  EachMission(_locationsData.Get(), [&](LocationSO* atLocation, MissionSO* atMission) {
    for (const Ref<LevelInfoSO>& level : atMission->Levels)
      if (level && level->SceneName == sceneName) {
        found = level.Get();
        location = atLocation;
        mission = atMission;
        return true;
      }
    return false;
  });
  return found;
}
