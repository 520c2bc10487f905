#include "missions/level/LevelManager.h"

Ref<LevelManager> LevelManager::Current;

void LevelManager::OnCreate() {
  if (Current && Current != this) throw std::logic_error("Only one level manager can be active.");
  Current = this;
}

void LevelManager::OnDestroy() {
  if (Current == this) Current = nullptr;
}
