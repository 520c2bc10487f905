/*
 * Answers what the player has reached in the campaign and records what they win. The campaign's
 * assets give the structure, and the stored progress is matched to them by key. Reads cope with
 * missing or outdated records and change nothing. Changes to a mission go through EditMission,
 * which finds or adds its record, fits it to the mission's present levels and has it saved, and
 * only then are listeners told. Init has to come first: without storage, reads give defaults and
 * edits do nothing.
 */
#include "missions/campaign/LocationsService.h"

Ref<LocationsDataSO> LocationsService::_locationsData;
Ref<AppDataStorage> LocationsService::_storage;

void LocationsService::Init(LocationsDataSO* locationsData, Ref<AppDataStorage> storage) {
  _locationsData = locationsData;
  _storage = storage;
  // Progress that exists already is left as it is; only a player without any gets a fresh record.
  if (!storage || storage->Data().LocationsProgress) return;
  storage->Edit([](AppData& data) { data.LocationsProgress.emplace(); });
  storage->Save();
}

LocationsDataSO* LocationsService::GetLocationsData() { return _locationsData.Get(); }

// Points into the stored data. An edit may add records and so move the others in memory, so don't
// keep this pointer, or one to a record in it, across an edit.
const LocationsProgressData* LocationsService::GetProgressData() {
  return _storage && _storage->Data().LocationsProgress ? &*_storage->Data().LocationsProgress : nullptr;
}

// Each call saves, so changes that belong together should share one mutator. The mutator can count
// on progress being there.
void LocationsService::EditStorage(const std::function<void(LocationsProgressData&)>& mutator) {
  if (!_storage) return;
  _storage->Edit([&](AppData& data) {
    if (!data.LocationsProgress) data.LocationsProgress.emplace();
    mutator(*data.LocationsProgress);
  });
  _storage->Save();
}

int LocationsService::GetGlobalLevelIndex() {
  const LocationsProgressData* progress = GetProgressData();
  return std::max(progress ? progress->GlobalLevelIndex : 0, StartGlobalLevelIndex);
}

void LocationsService::SetGlobalLevelIndex(int value) {
  if (!_storage) return;
  // Raised to the start first, so that the stored value and the one sent to listeners are the
  // same.
  value = std::max(value, StartGlobalLevelIndex);
  EditStorage([value](LocationsProgressData& progress) { progress.GlobalLevelIndex = value; });
  GlobalLevelChangedEvent.Raise(value);
}

void LocationsService::ResetGlobalLevelIndex() {
  // The mark of a lost level goes too, in the same edit, so it doesn't carry over into the new
  // start.
  EditStorage([](LocationsProgressData& progress) {
    progress.GlobalLevelIndex = StartGlobalLevelIndex;
    progress.LastLevelAttempt = {};
  });
  GlobalLevelChangedEvent.Raise(StartGlobalLevelIndex);
}

bool LocationsService::GetPreviousLevelDefeated() {
  return GetProgressData() && GetProgressData()->LastLevelAttempt.PreviousLevelDefeated;
}

void LocationsService::SetPreviousLevelDefeated(bool defeated) {
  EditStorage([=](LocationsProgressData& progress) { progress.LastLevelAttempt.PreviousLevelDefeated = defeated; });
}

// --- locations -------------------------------------------------------------------------------------------------------
bool LocationsService::IsLocationUnlocked(int locationIndex) {
  // An index below 0 counts as open, and one past the end as closed.
  if (locationIndex < 0) return true;
  if (!_locationsData || locationIndex >= int(_locationsData->Items.size())) return false;
  // Every location before the asked one has to be complete, apart from those that are
  // AlwaysLocked. If 0 is complete and 1 is AlwaysLocked, 2 is open while 1 itself is not.
  for (int i = 0; i <= locationIndex; ++i) {
    const LocationSO* location = _locationsData->Items[size_t(i)].Location.Get();
    if (!location) return false;
    if (i == locationIndex) return !location->AlwaysLocked;
    if (!location->AlwaysLocked && !IsLocationComplete(location)) return false;
  }
  return false;
}

bool LocationsService::IsLocationComplete(const LocationSO* location) {
  // A location without missions doesn't count as complete, because all_of would be true for an
  // empty list. An entry without a mission holds nothing up, since IsMissionComplete accepts null.
  if (!location || location->Missions.empty()) return false;
  return std::all_of(location->Missions.begin(), location->Missions.end(),
                     [](const LocationSO::MissionEntry& entry) { return IsMissionComplete(entry.Mission.Get()); });
}

int LocationsService::GetLastOpenedLocationIndex() {
  int index = 0;
  // The check of 0 also makes sure that there is a campaign with a first item, and the check of
  // index + 1 does the same for the next step. Without them the access to Items could run past its
  // end.
  if (IsLocationUnlocked(0))
    while (IsLocationComplete(_locationsData->Items[size_t(index)].Location.Get()) && IsLocationUnlocked(index + 1))
      ++index;
  return index;
}

bool LocationsService::GetLocationCompletionHandled(const LocationSO* location) {
  const LocationProgressData* progress = nullptr;
  return location && TryGetLocationProgress(location->Key, progress) && progress->CompletionHandled;
}

void LocationsService::SetLocationCompletionHandled(const LocationSO* location, bool handled) {
  if (!location) return;
  EditStorage([&](LocationsProgressData& all) { FindOrAdd(all.Locations, location->Key).CompletionHandled = handled; });
}

// The first record with the key wins, and progress is null when there is none.
bool LocationsService::TryGetLocationProgress(std::string_view locationKey, const LocationProgressData*& progress) {
  progress = nullptr;
  if (const LocationsProgressData* all = GetProgressData())
    for (const LocationProgressData& location : all->Locations)
      if (!progress && location.LocationKey == locationKey) progress = &location;
  return progress;
}

// --- missions --------------------------------------------------------------------------------------------------------
namespace {

// No mission counts as no levels, which lets the functions below do without a null check of their
// own.
int LevelCount(const MissionSO* mission) { return mission ? int(mission->Levels.size()) : 0; }
// The max comes last so that a mission without levels gives 0 and not -1. With 5 levels, 7 becomes
// 4.
int ClampToLevels(int index, const MissionSO* mission) { return std::max(std::min(index, LevelCount(mission) - 1), 0); }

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

// Takes the first main mission, or the first one of all when none is main. The first one found is
// kept as a fallback while the search goes on. Both results are null in a campaign without
// missions.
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
  // A mission without a record isn't complete, even if it has no levels. With a record and no
  // levels it is, as 0 equals 0.
  return !mission || (FindProgress(mission) && GetCompletedLevelCount(mission) == LevelCount(mission));
}

// A record may hold more or fewer flags than its mission has levels by now: the next change fits it.
bool LocationsService::IsMissionLevelComplete(const MissionSO* mission, int levelIndex) {
  // With 3 stored flags and 5 levels, levels 3 and 4 read as not complete; flags beyond the last
  // level are ignored.
  const MissionProgressData* progress = FindProgress(mission);
  return progress && levelIndex >= 0 && levelIndex < LevelCount(mission) &&
         levelIndex < int(progress->CompletedLevels.size()) && progress->CompletedLevels[size_t(levelIndex)];
}

int LocationsService::GetCompletedLevelCount(const MissionSO* mission) {
  int count = 0;
  for (int i = 0; i < LevelCount(mission); ++i) count += IsMissionLevelComplete(mission, i);
  return count;
}

float LocationsService::GetMissionProgress(const MissionSO* mission) {
  // Converted before dividing, as whole numbers would give 0 for 3 of 5 instead of 0.6.
  return LevelCount(mission) ? float(GetCompletedLevelCount(mission)) / float(LevelCount(mission)) : 0;
}

int LocationsService::GetMissionLevelIndex(const MissionSO* mission) {
  const MissionProgressData* progress = FindProgress(mission);
  // Clamped on reading too, because the mission may have lost levels since the record was written.
  return progress ? ClampToLevels(progress->LevelIndex, mission) : 0;
}

int LocationsService::GetMissionLevelCounter(const MissionSO* mission) {
  const MissionProgressData* progress = FindProgress(mission);
  return progress ? progress->LevelCounter : 0;
}

bool LocationsService::IsLevelFirstStart(const MissionSO* mission) {
  // True during the first pass: with 3 levels, for counters 0 to 2. From 3 wins on the player is
  // replaying.
  return LevelCount(mission) && GetMissionLevelCounter(mission) < LevelCount(mission);
}

// Searches the records of all locations, so a mission's key has to be unique in the whole
// campaign; two missions with one key would share their progress.
bool LocationsService::TryGetMissionProgress(std::string_view missionKey, const MissionProgressData*& progress) {
  progress = nullptr;
  if (const LocationsProgressData* all = GetProgressData())
    for (const LocationProgressData& location : all->Locations)
      for (const MissionProgressData& mission : location.Missions)
        if (!progress && mission.MissionKey == missionKey) progress = &mission;
  return progress;
}

const MissionProgressData* LocationsService::FindProgress(const MissionSO* mission) {
  const MissionProgressData* progress = nullptr;
  if (mission) TryGetMissionProgress(mission->Key, progress);
  return progress;
}

void LocationsService::SetMissionLevelIndex(const LocationSO* location, const MissionSO* mission, int value) {
  if (!mission) return;
  // The location matters only when the record has yet to be added.
  EditMission(location, *mission,
              [&](MissionProgressData& progress) { progress.LevelIndex = ClampToLevels(value, mission); });
}

void LocationsService::SetMissionLevelCounter(const LocationSO* location, const MissionSO* mission, int value) {
  if (!mission) return;
  EditMission(location, *mission, [&](MissionProgressData& progress) { progress.LevelCounter = std::max(value, 0); });
}

void LocationsService::SetMissionLevelComplete(const LocationSO* location, MissionSO* mission, int levelIndex,
                                               bool value) {
  // This also turns away a null mission, which has no levels, before it is dereferenced below.
  if (levelIndex < 0 || levelIndex >= LevelCount(mission)) return;
  EditMission(location, *mission,
              [&](MissionProgressData& progress) { progress.CompletedLevels[size_t(levelIndex)] = value; });
  NotifyMissionLevelChanged(mission, levelIndex);
}

// Records a win of the mission's current level and moves on to the next. The global level index
// isn't touched here.
void LocationsService::CompleteAndNextLevel(const LocationSO* location, MissionSO* mission) {
  if (!mission) return;
  // Stays -1 for a mission without levels, which then only gets the general notice below. The
  // change sets it by reference, so the edit has to run before EditMission returns.
  int won = -1;
  EditMission(location, *mission, [&](MissionProgressData& progress) {
    if (mission->Levels.empty()) return;
    won = progress.LevelIndex;
    // A valid index, because EditMission has already fitted the flags and clamped LevelIndex.
    progress.CompletedLevels[size_t(won)] = true;
    // With 5 levels and an offset of 2, winning level 1 leads to 2, and winning the last, 4, leads
    // back to 2. An offset past the end is clamped to the last level.
    progress.LevelIndex = won + 1 < LevelCount(mission) ? won + 1 : ClampToLevels(mission->StartLoopOffset, mission);
    progress.LevelCounter = AddCapped(progress.LevelCounter, 1);
  });
  if (won >= 0) NotifyMissionLevelChanged(mission, won);
  else NotifyMissionChanged(mission);
}

void LocationsService::CompleteAllMissionLevels(const LocationSO* location, MissionSO* mission) {
  SetWholeMission(location, mission, true);
}

void LocationsService::ResetMission(const LocationSO* location, MissionSO* mission) {
  SetWholeMission(location, mission, false);
}

void LocationsService::SetWholeMission(const LocationSO* location, MissionSO* mission, bool complete) {
  if (!mission) return;
  EditMission(location, *mission, [&](MissionProgressData& progress) {
    // The flags and the counter have to change together: NormalizeMission sets flags again from
    // the counter, so a reset that left it alone would be undone by the next edit.
    progress.CompletedLevels.assign(mission->Levels.size(), complete);
    progress.LevelIndex = 0;
    progress.LevelCounter = complete ? LevelCount(mission) : 0;
  });
  NotifyMissionChanged(mission);
}

void LocationsService::NotifyMissionLevelChanged(MissionSO* mission, int levelIndex) {
  // The event for the level comes before the one for its mission, and both follow the save, so
  // listeners read the new progress.
  MissionLevelChangedEvent.Raise(mission, levelIndex);
  NotifyMissionChanged(mission);
}

void LocationsService::EditMission(const LocationSO* location, const MissionSO& mission,
                                   const std::function<void(MissionProgressData&)>& change) {
  EditStorage([&](LocationsProgressData& all) {
    // The lookup reads the stored progress, not `all`, so this relies on Edit handing out the
    // stored data itself and not a copy.
    auto* progress = const_cast<MissionProgressData*>(FindProgress(&mission));  // wherever it is filed
    // A new record goes under its location's key, or under an empty one when no location is given.
    if (!progress) progress = &FindOrAdd(FindOrAdd(all.Locations, location ? location->Key : "").Missions, mission.Key);
    // Done before the change, so that it can index CompletedLevels by any level of the mission.
    NormalizeMission(*progress, mission);
    change(*progress);
  });
}

namespace {

// Serves both kinds of record; keyField says which member holds the key. The reference holds until
// the vector grows again, so use it at once.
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

// Fits a record to the mission as it is now. The flags are resized first, since the last step
// writes into them.
void LocationsService::NormalizeMission(MissionProgressData& progress, const MissionSO& mission) {
  int count = int(mission.Levels.size());
  if (progress.MissionKey.empty()) progress.MissionKey = mission.Key;
  // Levels that were added start as not complete, and flags of removed ones are dropped.
  progress.CompletedLevels.resize(size_t(count));
  progress.LevelCounter = count ? std::max(progress.LevelCounter, 0) : 0;
  progress.LevelIndex = ClampToLevels(progress.LevelIndex, &mission);
  // The counter vouches for the first levels: 2 wins with 5 levels set flags 0 and 1, and 7 wins
  // set all five. Flags further on keep their value.
  std::fill_n(progress.CompletedLevels.begin(), std::min(progress.LevelCounter, count), true);
}

// --- levels ----------------------------------------------------------------------------------------------------------
LevelInfoSO* LocationsService::GetCurrentLevel(const MissionSO* mission) {
  // Without levels the index is 0, which GetLevel turns into null.
  return GetLevel(mission, GetMissionLevelIndex(mission));
}

LevelInfoSO* LocationsService::GetLevel(const MissionSO* mission, int index) {
  return index >= 0 && index < LevelCount(mission) ? mission->Levels[size_t(index)].Get() : nullptr;
}

LevelInfoSO* LocationsService::GetLevelBySceneName(std::string_view sceneName, LocationSO*& location,
                                                   MissionSO*& mission) {
  LevelInfoSO* found = nullptr;
  location = nullptr;
  mission = nullptr;
  EachMission(_locationsData.Get(), [&](LocationSO* atLocation, MissionSO* atMission) {
    // When several levels use the same scene, the first in the campaign's order is taken. Location
    // and mission stay null if none does.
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
