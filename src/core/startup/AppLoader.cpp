/*
 * Takes the player from the loader scene to the first real one. LoadIE starts the application
 * root, waits until it is ready, and lets AppResolver repair the save before LoadStartupScene
 * picks a scene. A scene asked for through AppBootstrap comes first, then TestScene, then the
 * current level while the menu is still locked, and otherwise the menu. The choice reads
 * GameConfig and LocationsService, so it must not be made before the root is ready.
 */
#include "core/startup/AppLoader.h"

#include "core/startup/AppContext.h"
#include "core/startup/AppVersionResolver.h"
#include "core/startup/GameConfig.h"
#include "devtools/practice/ExpectedPlayerSO.h"
#include "items/catalogue/ItemsRepository.h"
#include "missions/adverts/AdsController.h"
#include "missions/campaign/LocationsService.h"
#include "missions/campaign/MissionContext.h"
#include "missions/loading/SceneLoaderController.h"

namespace Vask::AppBootSystem {

std::string AppBootstrap::_entryScene;

bool AppBootstrap::TryConsumeEntryScene(std::string& sceneName) {
  // The exchange empties the request, so a second pass through the loader after a restart takes
  // the normal way. The caller's string is overwritten even when the answer is false.
  sceneName = std::exchange(_entryScene, {});
  return !sceneName.empty();
}

void AppLoader::Describe(Type<AppLoader>& type) {
  type.Field("SceneLoader", &AppLoader::SceneLoader);
  type.Field("MenuScene", &AppLoader::MenuScene);
  type.Field("TestScene", &AppLoader::TestScene);
  type.Field("AppResolver", &AppLoader::AppResolver);
  type.Field("AppRoot", &AppLoader::AppRoot);
}

void AppLoader::OnStart() { StartRoutine(LoadIE()); }

Routine AppLoader::LoadIE() {
  // Two stopwatches with the same mark, because one can time just one step at a time and the
  // root's step lies inside the whole.
  AppStopwatch whole = AppStopwatch::Create("#AppLoader"), root = whole;
  whole.Start("AppLoader");
  root.Start("AppRoot Init");
  AppRoot->Init();  // after a restart this one is about to go, and the first one is ready
  co_await Until([] { return Vask::AppBootSystem::AppRoot::Ready(); });
  root.Stop();
  // The steps look items up: without the catalogue they would leave them behind for good.
  if (ItemsRepository::State != ItemsRepository::States::Ready)
    Log::Error("The item catalogue isn't there: what this version has to repair in the save waits for the next start");
  else if (AppResolver->Resolve()) co_return;  // the program begins anew
  co_await NextFrame();
  whole.Stop();
  co_await NextFrame();
  LoadStartupScene();
}

void AppLoader::LoadStartupScene() {
#ifdef NDEBUG
  TestScene.clear();  // forgotten in the scene, it would keep players from their game
#endif
  std::string scene;
  if (!AppBootstrap::TryConsumeEntryScene(scene)) scene = TestScene;
  GameConfig& config = *AppContext::Instance->GameConfigModule;
  if (!scene.empty()) {
    LocationSO* location = nullptr;
    MissionSO* mission = nullptr;
    LevelInfoSO* level = LocationsService::GetLevelBySceneName(scene, location, mission);
    // The flag is read first and is thereby used up even when the scene turns out not to be a
    // level.
    if (AppBootstrap::TryConsumeExpectedPlayer() && level)
      Ref(engine::Assets::Load<ExpectedPlayerSO>("campaign/expected-player"))->PlayUpTo(*level);
    MissionContext::Select(location, mission, level);
    config.Ads->RewardAds->SetCanLoad(true);
    return SceneLoader->LoadDirect(scene);
  }
  // With the default LevelCountForUnlockMenu of 2, a player at global level index 0 or 1 goes
  // straight into the current level, and from 2 on into the menu. When no current level is found,
  // the menu opens all the same.
  if (!config.IsMenuUnlocked()) {
    LocationSO* location = nullptr;
    MissionSO* mission = LocationsService::GetDefaultMission(location);
    if (LevelInfoSO* level = LocationsService::GetCurrentLevel(mission)) {
      MissionContext::Select(location, mission, level);
      return SceneLoader->LoadDirect(level->SceneName);
    }
  }
  SceneLoader->LoadDirect(MenuScene);
}

}  // namespace Vask::AppBootSystem
