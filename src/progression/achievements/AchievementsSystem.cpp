/*
 * Changes the saved record of statistics and claims, and tells listeners about it. Init hands over
 * the storage; after that, reads go through Record and writes through Edit, which creates the
 * record if there is none. SetStat and SetRewardTaken edit, save and then raise their events, so a
 * listener that asks back gets the new state. The static methods ending in G forward to Instance.
 */
#include "progression/achievements/AchievementsSystem.h"

#include "progression/achievements/AchievementDataSO.h"

Ref<AchievementsSystem> AchievementsSystem::Instance;
bool AchievementsSystem::Initialized = false;

void AchievementsSystem::Describe(Type<AchievementsSystem>& type) {
  type.Field("AchievementsList", &AchievementsSystem::AchievementsList);
  type.Field("UpdateEvent", &AchievementsSystem::UpdateEvent);
  type.Field("OpenEvent", &AchievementsSystem::OpenEvent);
  type.Field("RewardEvent", &AchievementsSystem::RewardEvent);
  type.Operation("ResetData", &AchievementsSystem::ResetData);
}

void AchievementsSystem::OnCreate() {
  if (!Instance) Instance = this;
}

void AchievementsSystem::Init(Ref<AppDataStorage> storage) {
  // The flag is set and tested in one step. It is static, so a second system doesn't get a storage
  // from here either.
  if (std::exchange(Initialized, true)) return;
  _storage = storage;
  // The empty change is there for its side effect: Edit creates the missing record.
  if (!Record()) Edit([](AchievementsData&) {});
}

// The pointer leads into the storage's data, so callers ask for it anew instead of keeping it.
const AchievementsData* AchievementsSystem::Record() const {
  return _storage && _storage->Data().Achievements ? &*_storage->Data().Achievements : nullptr;
}

// Needs _storage to be set; the methods that change something test it first.
void AchievementsSystem::Edit(const std::function<void(AchievementsData&)>& change) {
  _storage->Edit([&](AppData& data) { change(data.Achievements ? *data.Achievements : data.Achievements.emplace()); });
}

int AchievementsSystem::GetStat(std::string_view key) const { return Record() ? Record()->GetStat(key) : 0; }

void AchievementsSystem::SetStat(std::string_view key, int value, bool setIsValueLess) {
  // Read before the edit, because the test for opening below compares the old value with the new
  // one.
  const int old = GetStat(key);
  // When the value may only rise, an equal one is dropped too, without a save or an event. With
  // setIsValueLess an equal value is still written and told.
  if (key.empty() || !_storage || (!setIsValueLess && old >= value)) return;
  Edit([&](AchievementsData& record) { record.SetStat(key, value); });
  _storage->Save();
  if (!AchievementsList) return;
  for (const Ref<AchievementDataSO>& achievement : AchievementsList->Items) {
    if (!achievement || achievement->StatKey != key) continue;
    UpdateEvent.Raise(achievement.Get());
    // Raised on crossing the threshold: with ValueForOpen at 10, going from 8 to 12 raises it and
    // from 12 to 13 doesn't. A statistic that was lowered below 10 raises it again on its way up.
    if (old < achievement->ValueForOpen && value >= achievement->ValueForOpen) OpenEvent.Raise(achievement.Get());
  }
}

bool AchievementsSystem::CanTakeReward(const AchievementDataSO* achievement) const {
  // IsOpened reads the statistic from Instance, whereas the claim comes from this object's own
  // record.
  return achievement && Record() && achievement->IsOpened() && !Record()->IsRewardTaken(achievement->ID);
}

void AchievementsSystem::SetRewardTaken(AchievementDataSO* achievement, bool taken) {
  if (!achievement || !_storage) return;
  // Whether the goal is open isn't tested here; claimers ask CanTakeReward first.
  Edit([&](AchievementsData& record) { record.SetRewardTaken(achievement->ID, taken); });
  _storage->Save();
  UpdateEvent.Raise(achievement);
  RewardEvent.Raise(achievement);
}

void AchievementsSystem::ResetData() {
  // No event is raised, so rows on display keep their numbers until something else redraws them.
  if (_storage) Edit([](AchievementsData& record) { record.Reset(); });
}

void AchievementsSystem::SetStatG(std::string_view key, int value, bool setIsValueLess) {
  if (Instance) Instance->SetStat(key, value, setIsValueLess);
}

void AchievementsSystem::AddStatG(std::string_view key, int value) {
  if (Instance) Instance->AddStat(key, value);
}

bool AchievementsSystem::CanTakeRewardG(const AchievementDataSO* achievement) {
  return Instance && Instance->CanTakeReward(achievement);
}

void AchievementsSystem::SetRewardTakenG(AchievementDataSO* achievement, bool taken) {
  if (Instance) Instance->SetRewardTaken(achievement, taken);
}
