/*
 * Names the fields of the campaign's assets, from locations through missions to levels, and sums
 * up how far a location has come. The assets hold the structure, while the progress itself is
 * asked of LocationsService.
 */
#include "missions/campaign/LocationsDataSO.h"

#include "missions/campaign/LocationsService.h"

void MissionSO::Describe(Type<MissionSO>& type) {
  type.Base<DataAsset>();
  type.Field("Key", &MissionSO::Key);
  type.Field("IsMain", &MissionSO::IsMain);
  type.Field("Levels", &MissionSO::Levels);
  type.Field("StartLoopOffset", &MissionSO::StartLoopOffset);
}

void LocationSO::MissionEntry::Describe(Type<MissionEntry>& type) { type.Field("Mission", &MissionEntry::Mission); }

void LocationSO::Describe(Type<LocationSO>& type) {
  type.Base<DataAsset>();
  type.Field("Name", &LocationSO::Name);
  type.Field("Key", &LocationSO::Key);
  type.Field("AlwaysLocked", &LocationSO::AlwaysLocked);
  type.Field("MapTexture", &LocationSO::MapTexture);
  type.Field("ScreenView", &LocationSO::ScreenView);
  type.Field("Missions", &LocationSO::Missions);
}

void LocationsDataSO::LocationEntry::Describe(Type<LocationEntry>& type) {
  type.Field("Location", &LocationEntry::Location);
  type.Field("IsUnlockedRuntime", &LocationEntry::IsUnlockedRuntime);
}

float LocationsDataSO::LocationEntry::GetProgress() const {
  // A location that isn't available shows 0, even if some of its missions are done.
  if (!IsAvailable()) return 0;
  float sum = 0, count = 0;
  for (const LocationSO::MissionEntry& entry : Location->Missions) {
    // An empty entry doesn't count towards the mean. Missions weigh the same whatever their number
    // of levels: 1 and 0.5 give 0.75.
    if (!entry.Mission) continue;
    sum += LocationsService::GetMissionProgress(entry.Mission.Get());
    ++count;
  }
  return count > 0 ? sum / count : 0;
}

void LocationsDataSO::Describe(Type<LocationsDataSO>& type) {
  type.Base<DataAsset>();
  type.Field("Items", &LocationsDataSO::Items);
}
