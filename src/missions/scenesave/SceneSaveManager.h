#pragma once

#include "Common.h"

// Restores its scene's entities when it is created, and saves them when it is told to or the program goes to the
// background. Let it stand before them, so that they wake with their saved state:
//
//   { "name": "Store", "components": [ { "type": "EntitySerializer" } ] },
//   { "name": "Save", "components": [ { "type": "SceneSaveManager" } ] },
//
// Only the first one of a scene does anything.
class SceneSaveManager : public Component {
 public:
  static inline Ref<SceneSaveManager> Instance;
  bool SaveOnQuit = true;
  std::string LevelName;  // its scene's, once it is the Instance

  void Save();
  void Delete();
  void EnableQuitSave() { SaveOnQuit = true; }
  void DisableQuitSave() { SaveOnQuit = false; }
  bool LevelIsFirstLoaded() const;

  static void Describe(Type<SceneSaveManager>& type);

 protected:
  void OnCreate() override;
  void OnAppPause(bool paused) override;
};
