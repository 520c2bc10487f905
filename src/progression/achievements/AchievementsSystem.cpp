#include "progression/achievements/AchievementsSystem.h"

Ref<AchievementsSystem> AchievementsSystem::Instance;
bool AchievementsSystem::Initialized = false;

void AchievementsSystem::OnCreate() {
  if (!Instance) Instance = this;
}

void AchievementsSystem::Init(Ref<AppDataStorage> storage) {
  if (std::exchange(Initialized, true)) return;
  _storage = storage;
  if (!_storage->Data().Achievements) _storage->Edit([](AppData& data) { data.Achievements.emplace(); });
}
