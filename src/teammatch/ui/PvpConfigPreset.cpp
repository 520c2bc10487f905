/*
 * Puts together random player profiles from the lists of a preset, and registers the fields of the
 * presets by name.
 */
#include "teammatch/ui/PvpConfigPreset.h"

#include "teammatch/manager/PVPConfig.h"

// An empty list gives a default value, such as an empty string. The index relies on Range leaving
// out its upper bound.
template <class T>
static T PickFrom(const std::vector<T>& list) {
  return list.empty() ? T() : list[size_t(Random::Range(0, int(list.size())))];
}

PvpPlayerProfile PvpPlayerProfileGenerator::Generate() const {
  PvpPlayerProfile profile;
  // The parts are drawn independently: "Fox", "Run" and 42 make "FoxRun42". With both lists empty
  // the number alone remains, so a nickname is never empty.
  profile.Nickname = PickFrom(_preset.NicknamePrefixes);
  profile.Nickname += PickFrom(_preset.NicknameSuffixes);
  profile.Nickname += std::to_string(Random::Range(10, 100));
  profile.Avatar = PickFrom(_preset.Avatars);
  return profile;
}

void PvpPlayerProfilesPreset::Describe(Type<PvpPlayerProfilesPreset>& type) {
  type.Field("Avatars", &PvpPlayerProfilesPreset::Avatars);
  type.Field("NicknamePrefixes", &PvpPlayerProfilesPreset::NicknamePrefixes);
  type.Field("NicknameSuffixes", &PvpPlayerProfilesPreset::NicknameSuffixes);
}

void PvpConfigPreset::Describe(Type<PvpConfigPreset>& type) {
  type.Field("MinFindTime", &PvpConfigPreset::MinFindTime);
  type.Field("MaxFindTime", &PvpConfigPreset::MaxFindTime);
  type.Field("ConnectingDuration", &PvpConfigPreset::ConnectingDuration);
  type.Field("PlayerPreviewDuration", &PvpConfigPreset::PlayerPreviewDuration);
  type.Field("FoundPlayerDuration", &PvpConfigPreset::FoundPlayerDuration);
  type.Field("GameSceneName", &PvpConfigPreset::GameSceneName);
  type.Field("PlayerProfiles", &PvpConfigPreset::PlayerProfiles);
}
