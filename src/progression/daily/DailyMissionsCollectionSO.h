#pragma once

#include "Common.h"

// A task that a day may bring.
class DailyMissionRefSO : public DataAsset {
 public:
  std::string ReferenceKey;  // by which saves name it
  std::string Info;          // shown to players
  std::string ProgressKey;   // the counter that it follows
  int Required = 0;          // how far
  int Reward = 0;

  static void Describe(Type<DailyMissionRefSO>& type);
};

// All of them, in groups: each day draws one from each of the first groups.
class DailyMissionsCollectionSO : public DataAsset {
 public:
  struct Group {
    std::vector<Ref<DailyMissionRefSO>> Missions;

    static void Describe(Type<Group>& type);
  };

  int MaxMissionsCount = 6;
  int64_t ExpireTime = 86400;  // seconds that a set lives
  std::vector<Group> Groups;

  static void Describe(Type<DailyMissionsCollectionSO>& type);
};
