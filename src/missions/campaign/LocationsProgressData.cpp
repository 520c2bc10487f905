/*
 * Names the fields of the player's campaign progress, which nests missions in locations and adds
 * the global level index and the last attempt.
 */
#include "missions/campaign/LocationsProgressData.h"

// The quoted names tie stored records to the fields, here and in the functions below. Renaming one
// would cut it off from progress that has already been saved.
void MissionProgressData::Describe(Type<MissionProgressData>& type) {
  type.Field("MissionKey", &MissionProgressData::MissionKey);
  type.Field("LevelIndex", &MissionProgressData::LevelIndex);
  type.Field("LevelCounter", &MissionProgressData::LevelCounter);
  type.Field("CompletedLevels", &MissionProgressData::CompletedLevels);
}

void LocationProgressData::Describe(Type<LocationProgressData>& type) {
  type.Field("LocationKey", &LocationProgressData::LocationKey);
  type.Field("CompletionHandled", &LocationProgressData::CompletionHandled);
  type.Field("Missions", &LocationProgressData::Missions);
}

void LevelAttemptState::Describe(Type<LevelAttemptState>& type) {
  type.Field("LastStartedLevelIndex", &LevelAttemptState::LastStartedLevelIndex);
  type.Field("PreviousLevelDefeated", &LevelAttemptState::PreviousLevelDefeated);
}

void LocationsProgressData::Describe(Type<LocationsProgressData>& type) {
  type.Field("GlobalLevelIndex", &LocationsProgressData::GlobalLevelIndex);
  type.Field("LastLevelAttempt", &LocationsProgressData::LastLevelAttempt);
  type.Field("Locations", &LocationsProgressData::Locations);
}
