/*
 * Ties a scene's saved state to one component: the first to be created claims the static Instance
 * and loads under the scene's name, and later saves and deletes go through only for that claimant.
 */
#include "missions/scenesave/SceneSaveManager.h"

#include "missions/scenesave/EntitySerializer.h"

void SceneSaveManager::OnCreate() {
  // A second one keeps an empty LevelName, which is why Save and Delete check for the Instance.
  if (Instance) return;
  LevelName = Self()->Scene()->Name;
  Instance = this;
  EntitySerializer::Instance->Load(LevelName);
}

void SceneSaveManager::OnAppPause(bool paused) {
  if (paused && SaveOnQuit) Save();
}

void SceneSaveManager::Save() {
  if (Instance.Get() == this) EntitySerializer::Instance->Save(LevelName);
}

void SceneSaveManager::Delete() {
  if (Instance.Get() == this) EntitySerializer::Instance->Delete(LevelName);
}

bool SceneSaveManager::LevelIsFirstLoaded() const { return EntitySerializer::LevelIsFirstLoaded(LevelName); }

void SceneSaveManager::Describe(Type<SceneSaveManager>& type) {
  using Me = SceneSaveManager;
  type.Field("SaveOnQuit", &Me::SaveOnQuit);
  type.Operation("Save", &Me::Save);
  type.Operation("Delete", &Me::Delete);
  type.Operation("EnableQuitSave", &Me::EnableQuitSave);
  type.Operation("DisableQuitSave", &Me::DisableQuitSave);
}
