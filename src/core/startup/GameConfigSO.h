#pragma once

#include "Common.h"

class LocationsDataSO;

class GameConfigSO : public DataAsset {
 public:
  Ref<LocationsDataSO> LocationsData;
  int LevelCountForUnlockMenu = 2;    // global level number from which the game starts in the menu
  int LevelCountForReturnToMenu = 4;  // and from which levels offer the way back to it

  static void Describe(Type<GameConfigSO>& type);
};
