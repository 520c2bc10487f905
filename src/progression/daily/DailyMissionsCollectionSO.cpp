/*
 * Registers the fields of the mission assets and of their grouped collection by name.
 */
#include "progression/daily/DailyMissionsCollectionSO.h"

void DailyMissionRefSO::Describe(Type<DailyMissionRefSO>& type) {
  type.Base<DataAsset>();
  type.Field("ReferenceKey", &DailyMissionRefSO::ReferenceKey);
  type.Field("Info", &DailyMissionRefSO::Info);
  type.Field("ProgressKey", &DailyMissionRefSO::ProgressKey);
  type.Field("Required", &DailyMissionRefSO::Required);
  type.Field("Reward", &DailyMissionRefSO::Reward);
}

void DailyMissionsCollectionSO::Group::Describe(Type<Group>& type) { type.Field("Missions", &Group::Missions); }

void DailyMissionsCollectionSO::Describe(Type<DailyMissionsCollectionSO>& type) {
  type.Base<DataAsset>();
  // Limits the groups that are drawn from: with 6 and eight groups, the last two give nothing.
  type.Field("MaxMissionsCount", &DailyMissionsCollectionSO::MaxMissionsCount);
  // Added to the start at each reading, so a new value also moves the end of a set that is already
  // running.
  type.Field("ExpireTime", &DailyMissionsCollectionSO::ExpireTime);
  type.Field("Groups", &DailyMissionsCollectionSO::Groups);
}
