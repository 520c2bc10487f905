#include "Game.h"
#include "missions/LevelDifficultyConfigSO.h"
#include "missions/LevelManager.h"
#include "missions/LocationsDataSO.h"
#include "missions/SceneLoaderController.h"

void RegisterMissions() {
  Types::Add<LocationsDataSO, LocationSO, MissionSO, LevelInfoSO, LevelDifficultyConfigSO>();
  Types::Add<LevelManager, SceneLoaderController>();
}
