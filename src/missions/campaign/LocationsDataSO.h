#pragma once

#include "missions/campaign/LevelInfoSO.h"

class LocationView;

// The campaign: locations in their order, each with missions, each with levels. Progress is stored under the keys.

class MissionSO : public DataAsset {
 public:
  std::string Key = "Stack 1";
  bool IsMain = false;
  std::vector<Ref<LevelInfoSO>> Levels;
  int StartLoopOffset = 0;  // the level that it goes on from after its last one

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
  Ref<Texture> MapTexture;
  Ref<LocationView> ScreenView;  // the template of its map
  std::vector<MissionEntry> Missions;

  static void Describe(Type<LocationSO>& type);
};

class LocationsDataSO : public DataAsset {
 public:
  struct LocationEntry {
    Ref<LocationSO> Location;
    bool IsUnlockedRuntime = true;  // the map sets it

    bool IsAvailable() const { return Location && !Location->AlwaysLocked && IsUnlockedRuntime; }
    float GetProgress() const;  // the mean of its missions', 0 to 1; 0 unless it is available
    int GetProgressP() const { return engine::RoundToInt(GetProgress() * 100); }
    bool IsProgressComplete() const { return GetProgressP() == 100; }

    static void Describe(Type<LocationEntry>& type);
  };

  std::vector<LocationEntry> Items;

  static void Describe(Type<LocationsDataSO>& type);
};
