#pragma once

#include "missions/campaign/LocationsService.h"

// What the next level scene plays. Written before that scene is loaded; none of the three in test scenes.
class MissionContext {
 public:
  static inline Ref<LocationSO> Location;
  static inline Ref<MissionSO> Mission;
  static inline Ref<LevelInfoSO> Level;

  static void Select(LocationSO* location, MissionSO* mission, LevelInfoSO* level) {
    Location = location;
    Mission = mission;
    Level = level;
  }
};
