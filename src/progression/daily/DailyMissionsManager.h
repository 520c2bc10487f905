#pragma once

#include <map>

#include "progression/daily/DailyMissionsCollectionSO.h"

// One task of the day as it is saved.
struct DailyMissionEntry {
  std::string ReferenceKey, ProgressKey;
  int Progress = 0;
  bool IsTaken = false;  // its reward was claimed

  static void Describe(Type<DailyMissionEntry>& type);
};

// The tasks of the day, kept under a preference of their own.
struct DailyMissionsData {
  int64_t StartTime = 0;  // Unix seconds when they were drawn
  std::vector<DailyMissionEntry> Missions;

  static void Describe(Type<DailyMissionsData>& type);
};

// Draws a few tasks each day and remembers how far the player is with them.
class DailyMissionsManager : public Component {
 public:
  Ref<DailyMissionsCollectionSO> MissionsReferenceCollection;  // without it there are none

  SceneEvent<> RefreshEvent;  // new ones were drawn
  SceneEvent<> UpdateEvent;

  void Init();     // takes the saved ones; draws new ones when there are none
  void Refresh();  // draws new ones
  const DailyMissionsData& GetData() const { return _data; }

  static void Describe(Type<DailyMissionsManager>& type);

 private:
  bool Load();
  void Save();

  std::map<std::string, Ref<DailyMissionRefSO>, std::less<>> _references;  // by ReferenceKey
  DailyMissionsData _data;
};
