#include "missions/campaign/LocationsDataSO.h"

void LevelUpgradeRecommendationData::Describe(Type<LevelUpgradeRecommendationData>& type) {
  type.Field("Weapons", &LevelUpgradeRecommendationData::Weapons);
  type.Field("Outfits", &LevelUpgradeRecommendationData::Outfits);
}

void LevelInfoSO::Describe(Type<LevelInfoSO>& type) {
  type.Base<DataAsset>();
  type.Field("Name", &LevelInfoSO::Name);
  type.Field("SceneName", &LevelInfoSO::SceneName);
  type.Field("UpgradeRecommendation", &LevelInfoSO::UpgradeRecommendation);
}

void MissionSO::Describe(Type<MissionSO>& type) {
  type.Base<DataAsset>();
  type.Field("Key", &MissionSO::Key);
  type.Field("IsMain", &MissionSO::IsMain);
  type.Field("Levels", &MissionSO::Levels);
}

void LocationSO::MissionEntry::Describe(Type<MissionEntry>& type) { type.Field("Mission", &MissionEntry::Mission); }

void LocationSO::Describe(Type<LocationSO>& type) {
  type.Base<DataAsset>();
  type.Field("Name", &LocationSO::Name);
  type.Field("Key", &LocationSO::Key);
  type.Field("AlwaysLocked", &LocationSO::AlwaysLocked);
  type.Field("Missions", &LocationSO::Missions);
}

void LocationsDataSO::LocationEntry::Describe(Type<LocationEntry>& type) {
  type.Field("Location", &LocationEntry::Location);
}

void LocationsDataSO::Describe(Type<LocationsDataSO>& type) {
  type.Base<DataAsset>();
  type.Field("Items", &LocationsDataSO::Items);
}
