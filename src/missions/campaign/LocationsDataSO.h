#pragma once

#include "missions/campaign/LevelInfoSO.h"

// The campaign: locations in their order, each with missions, each with levels. Progress is stored under the keys.

class MissionSO : public DataAsset {
 public:
  std::string Key = "Stack 1";
  bool IsMain = false;
  std::vector<Ref<LevelInfoSO>> Levels;

  static void Describe(Type<MissionSO>& type);
};

class LocationSO : public DataAsset {
 public:
  struct MissionEntry {
    Ref<MissionSO> Mission;

    static void Describe(Type<MissionEntry>& type);
  };

  std::string Name, Key;
  bool AlwaysLocked = false;  // never opens, and doesn't keep those behind it closed
  std::vector<MissionEntry> Missions;

  static void Describe(Type<LocationSO>& type);
};

class LocationsDataSO : public DataAsset {
 public:
  struct LocationEntry {
    Ref<LocationSO> Location;

    static void Describe(Type<LocationEntry>& type);
  };

  std::vector<LocationEntry> Items;

  static void Describe(Type<LocationsDataSO>& type);
};
