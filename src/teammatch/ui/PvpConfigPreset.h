#pragma once

#include "Common.h"

struct PvpPlayerProfile;

// What made-up players are put together from.
struct PvpPlayerProfilesPreset {
  std::vector<Ref<Texture>> Avatars;  // the first is the player's own
  std::vector<std::string> NicknamePrefixes, NicknameSuffixes;

  static void Describe(Type<PvpPlayerProfilesPreset>& type);
};

// How a search for a match goes. Times are in seconds.
class PvpConfigPreset : public DataAsset {
 public:
  int MinFindTime = 4, MaxFindTime = 10;  // twice as long as the wait for a server
  float ConnectingDuration = 1;
  float PlayerPreviewDuration = 0.25f;  // of each of the faces that pass before a player is found
  float FoundPlayerDuration = 1;
  std::string GameSceneName = "PVP_Scene";
  PvpPlayerProfilesPreset PlayerProfiles;

  static void Describe(Type<PvpConfigPreset>& type);
};

// Makes up players. Two may well come out alike.
class PvpPlayerProfileGenerator {
 public:
  explicit PvpPlayerProfileGenerator(PvpPlayerProfilesPreset preset = {}) : _preset(std::move(preset)) {}

  PvpPlayerProfile Generate() const;  // what the preset has none of is left out

 private:
  PvpPlayerProfilesPreset _preset;
};
