#pragma once

#include "Common.h"

struct MissionProgressData {
  std::string MissionKey;
  int LevelIndex = 0;
  int LevelCounter = 0;               // levels won in it, replays included
  std::vector<bool> CompletedLevels;  // one entry a level

  static void Describe(Type<MissionProgressData>& type);
};

struct LocationProgressData {
  std::string LocationKey;
  bool CompletionHandled = false;
  std::vector<MissionProgressData> Missions;

  static void Describe(Type<LocationProgressData>& type);
};

struct LevelAttemptState {
  int LastStartedLevelIndex = 0;  // kept for older versions; nothing reads it
  bool PreviousLevelDefeated = false;

  static void Describe(Type<LevelAttemptState>& type);
};

struct LocationsProgressData {
  int GlobalLevelIndex = 1;  // one more with each level completed
  LevelAttemptState LastLevelAttempt;
  std::vector<LocationProgressData> Locations;

  static void Describe(Type<LocationsProgressData>& type);
};
