/*
 * Keeps the one manager that the scene reaches through Current, and the parts that its subclasses
 * share. Creation publishes it before OnAwake runs, CompleteInitialization later tells listeners
 * that it can be used, and destruction withdraws it before OnDestroyed. Reward modules are kept in
 * the order of their registration.
 */
#include "missions/level/LevelManager.h"

#include "characters/humanoid/Humanoid.h"
#include "missions/level/IDynamicRewardModule.h"

Ref<LevelManager> LevelManager::Current;

void LevelManager::Describe(Type<LevelManager>& type) {
  type.Operation("StartLevel", &LevelManager::StartLevel);
  type.Operation("RestartLevel", &LevelManager::RestartLevel);
  type.Operation("ApplyLevelCompletion", &LevelManager::ApplyLevelCompletion);
  type.Operation("ExitCompletedLevel", &LevelManager::ExitCompletedLevel);
  type.Operation("LeaveLevel", &LevelManager::LeaveLevel);
  type.Operation("StopLevelTimer", &LevelManager::StopLevelTimer);
  type.Operation("StartLevelTimer", &LevelManager::StartLevelTimer);
}

void LevelManager::OnCreate() {
  if (Current && Current != this) throw std::logic_error("Only one level manager can be active.");
  Current = this;
  OnAwake();
}

void LevelManager::OnDestroy() {
  // A manager that isn't Current leaves the entry to the one that holds it.
  if (Current == this) Current = nullptr;
  OnDestroyed();
}

void LevelManager::CompleteInitialization() {
  // The flag is set before the event, so a listener that asks IsInitialized gets true.
  if (std::exchange(_isInitialized, true)) throw std::logic_error("Level manager is already initialized.");
  InitializedEvent.Raise(this);
}

void LevelManager::RegisterRewardModule(IDynamicRewardModule* module) {
  if (module && std::find(_rewardModules.begin(), _rewardModules.end(), module) == _rewardModules.end())
    _rewardModules.push_back(module);
}

void LevelManager::UnregisterRewardModule(IDynamicRewardModule* module) {
  if (module) std::erase(_rewardModules, module);
}

Object& LevelManager::PlayerObject() const {
  Humanoid* actor = PlayerActor();
  if (!actor) throw std::logic_error("Level manager player is not assigned.");
  return *actor->Self();
}

std::function<void()> LevelManager::LateCompletion() {
  // Holds a Ref and tests it at the call, so a manager that is gone by then isn't touched.
  return [manager = Ref<LevelManager>(this)] {
    if (manager) manager->ApplyLevelCompletion();
  };
}
