#pragma once

#include "core/startup/AppRoot.h"

class AppVersionResolver;
class SceneLoaderController;

namespace Vask::AppBootSystem {

// A scene that the command line asks to be opened first, in the place of the menu.
class AppBootstrap {
 public:
  // For a level, a new save can first be given what its player is expected to have (see ExpectedPlayerSO).
  static void SetEntryScene(std::string_view sceneName, bool asExpectedPlayer = false) {
    _entryScene = sceneName;
    _asExpectedPlayer = asExpectedPlayer;
  }
  static bool TryConsumeExpectedPlayer() { return std::exchange(_asExpectedPlayer, false); }
  static bool TryConsumeEntryScene(std::string& sceneName);  // once; false when none was asked for

 private:
  static std::string _entryScene;
  static inline bool _asExpectedPlayer = false;
};

// Stands in the loader scene: starts the application root, repairs what an update asks for, and opens the first real
// scene.
class AppLoader : public Component {
 public:
  Ref<SceneLoaderController> SceneLoader;
  std::string MenuScene = "MainMenu";
  std::string TestScene;  // opened instead of the menu or a mission, when set; not in release builds
  Ref<AppVersionResolver> AppResolver;
  Ref<Vask::AppBootSystem::AppRoot> AppRoot;

  static void Describe(Type<AppLoader>& type);

 protected:
  void OnStart() override;

 private:
  Routine LoadIE();
  void LoadStartupScene();
};

}  // namespace Vask::AppBootSystem
