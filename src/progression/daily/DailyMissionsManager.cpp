#include "progression/daily/DailyMissionsManager.h"

#include "core/time/TimeManager.h"
#include "engine/data/Preferences.h"
#include "engine/data/Records.h"

namespace {
constexpr std::string_view SaveKey = "daily_missions_data";
}  // namespace

void DailyMissionsManager::Init() {
  if (!MissionsReferenceCollection) return;
  _references.clear();
  for (const DailyMissionsCollectionSO::Group& group : MissionsReferenceCollection->Groups)
    for (const Ref<DailyMissionRefSO>& mission : group.Missions)
      if (mission) _references.try_emplace(mission->ReferenceKey, mission);
  if (!Load()) Refresh();
}

bool DailyMissionsManager::Load() {
  std::string json = engine::Preferences::GetText(SaveKey);
  DailyMissionsData saved;
  try {
    if (json.empty()) return false;
    engine::FromJson(json, saved);
  } catch (const std::exception&) {
    return false;
  }
  std::erase_if(saved.Missions, [this](DailyMissionEntry& entry) {
    auto reference = _references.find(entry.ReferenceKey);
    if (reference == _references.end()) {
      Log::Error(format("Reference for {} not found", entry.ReferenceKey));
      return true;
    }
    entry.ProgressKey = reference->second->ProgressKey;  // the asset's may have changed since
    return false;
  });
  _data = std::move(saved);
  return true;
}

void DailyMissionsManager::Refresh() {
  Log::Info("Build new daily missions");
  _data = {.StartTime = TimeManager::TimeUtc(), .Missions = {}};
  const std::vector<DailyMissionsCollectionSO::Group>& groups = MissionsReferenceCollection->Groups;
  for (int i = 0; i < MissionsReferenceCollection->MaxMissionsCount && i < int(groups.size()); ++i) {
    const std::vector<Ref<DailyMissionRefSO>>& missions = groups[size_t(i)].Missions;
    if (missions.empty()) continue;
    Ref<DailyMissionRefSO> drawn = missions[size_t(Random::Range(0, int(missions.size())))];
    if (drawn) _data.Missions.push_back({drawn->ReferenceKey, drawn->ProgressKey});
  }
  RefreshEvent.Raise();
  UpdateEvent.Raise();
  Save();
}

void DailyMissionsManager::Save() {
  engine::Preferences::SetText(SaveKey, engine::ToJson(_data, {.Indent = 4}));
  engine::Preferences::Flush();
}

void DailyMissionEntry::Describe(Type<DailyMissionEntry>& type) {
  type.Field("ReferenceKey", &DailyMissionEntry::ReferenceKey);
  type.Field("ProgressKey", &DailyMissionEntry::ProgressKey);
  type.Field("Progress", &DailyMissionEntry::Progress);
  type.Field("IsTaken", &DailyMissionEntry::IsTaken);
}

void DailyMissionsData::Describe(Type<DailyMissionsData>& type) {
  type.Field("StartTime", &DailyMissionsData::StartTime);
  type.Field("Missions", &DailyMissionsData::Missions);
}

void DailyMissionsManager::Describe(Type<DailyMissionsManager>& type) {
  type.Field("MissionsReferenceCollection", &DailyMissionsManager::MissionsReferenceCollection);
  type.Field("RefreshEvent", &DailyMissionsManager::RefreshEvent);
  type.Field("UpdateEvent", &DailyMissionsManager::UpdateEvent);
}
