/*
 * Draws the day's missions, restores them from the preferences, moves their progress and pays for
 * them. Init indexes the assets by key, then loads the saved set or draws one; both ways go
 * through Adopt, which builds the live missions from plain data. From then on OnFrame replaces the
 * set when its time is up. Progress, resets and claims are saved before UpdateEvent tells the
 * listeners.
 */
#include "progression/daily/DailyMissionsManager.h"

#include "core/startup/AppContext.h"
#include "core/time/TimeManager.h"
#include "engine/data/Preferences.h"
#include "engine/data/Records.h"
#include "items/profile/UserData.h"
#include "items/rewards/RewardDataApplyer.h"
#include "menus/dialogs/RewardsDialog.h"

namespace {
constexpr std::string_view SaveKey = "daily_missions_data";
}  // namespace

void DailyMissionsData::Describe(Type<DailyMissionsData>& type) {
  type.Field("StartTime", &DailyMissionsData::StartTime);
  type.Field("Missions", &DailyMissionsData::Missions);
}

void DailyMissionsManager::Describe(Type<DailyMissionsManager>& type) {
  using Me = DailyMissionsManager;
  type.Field("Placement", &Me::Placement);
  type.Field("MissionsReferenceCollection", &Me::MissionsReferenceCollection);
  type.Field("ReferenceReward", &Me::ReferenceReward);
  type.Field("RewardsDialogAsset", &Me::RewardsDialogAsset);
  type.Field("CompleteMissionEvent", &Me::CompleteMissionEvent);
  type.Field("TakeRewardEvent", &Me::TakeRewardEvent);
  type.Field("RefreshEvent", &Me::RefreshEvent);
  type.Field("UpdateEvent", &Me::UpdateEvent);
  type.Operation("Refresh", &Me::Refresh);
  type.Operation("AddProgress", &Me::AddProgress);
  type.Operation("ResetAllProgress", &Me::ResetAllProgress);
}

Ref<DailyMissionsManager> DailyMissionsManager::OfPlayer() {
  if (!AppContext::Instance || !AppContext::Instance->UserDataModule) return nullptr;
  return AppContext::Instance->UserDataModule->GetDailyMissionsManager;
}

// --- the set ---------------------------------------------------------------------------------------------------------
void DailyMissionsManager::Init() {
  if (!MissionsReferenceCollection) return;
  _references.clear();
  // When two assets share a key, the first one keeps it. Assets without a key are skipped, as no
  // save could name them.
  for (const DailyMissionsCollectionSO::Group& group : MissionsReferenceCollection->Groups)
    for (const Ref<DailyMissionRefSO>& mission : group.Missions)
      if (mission && !mission->ReferenceKey.empty()) _references.try_emplace(mission->ReferenceKey, mission);
  // Set before the next line, because Refresh and Save do nothing without it.
  _loaded = true;
  if (!Load()) Refresh();
}

bool DailyMissionsManager::Load() {
  std::string json = engine::Preferences::GetText(SaveKey);
  if (json.empty()) return false;
  DailyMissionsData saved;
  try {
    engine::FromJson(json, saved);
  } catch (const std::exception& error) {
    Log::Warning(format("The stored daily missions can't be read: {}", error.what()));
    // Counts as having no save: Init then draws a new set, which overwrites the unreadable one.
    return false;
  }
  Adopt(saved);
  // Has to follow Adopt, which puts the saved start into _startTime.
  MendStart();
  return true;
}

void DailyMissionsManager::Adopt(const DailyMissionsData& data) {
  _startTime = std::max<int64_t>(data.StartTime, 0);
  _missions.clear();
  for (const DailyMissionEntry& entry : data.Missions) {
    // A saved mission whose asset has left the collection is dropped and the others stay, so the
    // set may come out shorter than it was saved.
    auto reference = _references.find(entry.ReferenceKey);
    if (reference == _references.end()) {
      Log::Error(format("Reference for {} not found", entry.ReferenceKey));
      continue;
    }
    _missions.push_back(std::make_shared<DailyMissionRuntime>(reference->second.Get(), entry));
    // Passed on under the manager's own event, so listeners can stay subscribed there while the
    // missions are replaced.
    _missions.back()->CompleteEvent.Add(this, [this](std::string key) { CompleteMissionEvent.Raise(key); });
  }
}

void DailyMissionsManager::Refresh() {
  if (!_loaded) return;
  Log::Info("Build new daily missions");
  DailyMissionsData data{.StartTime = TimeManager::TimeUtc(), .Missions = {}};
  const std::vector<DailyMissionsCollectionSO::Group>& groups = MissionsReferenceCollection->Groups;
  for (int i = 0; i < MissionsReferenceCollection->MaxMissionsCount && i < int(groups.size()); ++i) {
    const std::vector<Ref<DailyMissionRefSO>>& missions = groups[size_t(i)].Missions;
    // An empty group still uses up its turn: with 6 allowed and one of the first six empty, five
    // are drawn, even if there is a seventh group.
    if (missions.empty()) continue;
    Ref<DailyMissionRefSO> drawn = missions[size_t(Random::Range(0, int(missions.size())))];
    if (drawn) data.Missions.push_back({drawn->ReferenceKey, drawn->ProgressKey});
  }
  Adopt(data);
  // Adopt has already run, so listeners to either event find the new set in place.
  RefreshEvent.Raise();
  UpdateEvent.Raise();
  Save();
}

void DailyMissionsManager::OnFrame() {
  if (!_loaded) return;
  // The start is settled first, as the time left is worked out from it.
  MendStart();
  if (GetTimeUntilReset() <= 0) Refresh();
}

void DailyMissionsManager::MendStart() {
  // Writes on a true result alone, since OnFrame comes here every frame and Save flushes the
  // preferences.
  if (TimeManager::MendStart(_startTime, TimeManager::TimeUtc())) Save();
}

int64_t DailyMissionsManager::GetTimeUntilReset() const {
  // With a start of 1000 and a life of 86400, a clock at 80000 leaves 7400. EndTime reads the
  // collection, hence the check for _loaded.
  return _loaded ? std::max<int64_t>(0, EndTime() - TimeManager::TimeUtc()) : 0;
}

// At the very second of the end this is still false, though OnFrame already draws a new set then.
bool DailyMissionsManager::IsExplit() const { return _loaded && TimeManager::TimeUtc() > EndTime(); }

DailyMissionsData DailyMissionsManager::GetData() const {
  DailyMissionsData data{.StartTime = _startTime, .Missions = {}};
  for (const auto& mission : _missions) data.Missions.push_back(mission->GetData());
  return data;
}

void DailyMissionsManager::Save() const {
  // Until Init there is just an empty set, which would overwrite the stored one.
  if (!_loaded) return;
  engine::Preferences::SetText(SaveKey, engine::ToJson(GetData(), {.Indent = 4}));
  engine::Preferences::Flush();
}

// --- its missions ----------------------------------------------------------------------------------------------------
DailyMissionRuntime* DailyMissionsManager::GetMissionByIndex(int index) const {
  return index >= 0 && index < GetMissionsCount() ? _missions[size_t(index)].get() : nullptr;
}

DailyMissionRuntime* DailyMissionsManager::GetMissionByKey(std::string_view missionKey) const {
  for (const auto& mission : _missions)
    if (mission->Key() == missionKey) return mission.get();
  return nullptr;
}

void DailyMissionsManager::AddProgress(std::string_view progressKey, int value) {
  // The copy shares ownership, so the missions walked here live on even if Adopt clears _missions
  // meanwhile.
  for (const auto& mission : Missions(_missions))  // a listener may draw new ones
    if (mission->ProgressKey() == progressKey) mission->AddProgress(value);
  OnChanged();
}

void DailyMissionsManager::ResetProgress(std::string_view progressKey) {
  // Reset raises no event, so nothing can replace the list during this walk and it needs no copy.
  for (const auto& mission : _missions)
    if (mission->ProgressKey() == progressKey) mission->Reset();
  OnChanged();
}

void DailyMissionsManager::ResetAllProgress() {
  for (const auto& mission : _missions) mission->Reset();
  OnChanged();
}

void DailyMissionsManager::OnChanged() {
  Save();
  UpdateEvent.Raise();
}

void DailyMissionsManager::TakeReward(std::string_view missionKey) {
  DailyMissionRuntime* mission = GetMissionByKey(missionKey);
  if (!mission) return;
  // The argument may be a view of the mission's own key, as it is from DailyMissionsScreen; the
  // copy stays valid for the event below even if the set is replaced on the way.
  const std::string key = mission->Key();
  // Marked before the reward is applied, so whatever that sets off already finds the mission
  // claimed.
  mission->SetTaken();
  GameRewards::RewardData reward = ReferenceReward.GetReward();
  // The reference gives the kind of reward and the mission the amount: a mission with Reward 50
  // pays 50, whatever count the reference holds.
  reward.Count = mission->GetReward();
  GameRewards::RewardDataApplyer::ApplyReward(reward, Placement);
  Save();
  TakeRewardEvent.Raise(key);
  UpdateEvent.Raise();
  RewardsDialog::OpenAsync(RewardsDialogAsset, {reward});
}
