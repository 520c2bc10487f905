#include "Game.h"
#include "missions/campaign/LocationsDataSO.h"
#include "missions/difficulty/AbHooks.h"
#include "missions/difficulty/LevelDifficultyConfigSO.h"
#include "missions/level/LevelManager.h"
#include "missions/loading/SceneLoaderController.h"

void RegisterMissions() {
  Types::Add<LocationsDataSO, LocationSO, MissionSO, LevelInfoSO, LevelDifficultyConfigSO>();
  Types::Add<LevelManager, SceneLoaderController>();
  Types::Add<AbAnalytics, AbSideMissionView>();
}
