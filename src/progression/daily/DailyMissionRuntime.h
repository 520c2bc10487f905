#pragma once

#include "progression/daily/DailyMissionsCollectionSO.h"

// One task of the day as it is saved.
struct DailyMissionEntry {
  std::string ReferenceKey, ProgressKey;
  int Progress = 0;
  bool IsTaken = false;  // its reward was claimed

  static void Describe(Type<DailyMissionEntry>& type);
};

// One task of the day, and how far the player is with it. DailyMissionsManager owns and changes it.
class DailyMissionRuntime : public engine::Referable {
 public:
  DailyMissionRuntime(DailyMissionRefSO* reference, DailyMissionEntry entry);  // the asset's keys replace the entry's

  Event<std::string> CompleteEvent;  // with its key, each time that it climbs to what is required

  const std::string& Key() const { return _entry.ReferenceKey; }
  const std::string& ProgressKey() const { return _entry.ProgressKey; }
  const std::string& Name() const { return _reference->Info; }
  int Progress() const { return _entry.Progress; }
  int Required() const { return _reference->Required; }
  float Ratio() const;  // 0 to 1; 1 where nothing is required
  int GetReward() const { return _reference->Reward; }
  bool IsComplete() const { return Progress() >= Required(); }
  bool IsTaken() const { return _entry.IsTaken; }
  DailyMissionEntry GetData() const { return _entry; }

  void AddProgress(int value);  // may be below 0; stays between 0 and what is required
  void SetTaken() { _entry.IsTaken = true; }
  void Reset() { _entry.Progress = 0, _entry.IsTaken = false; }

 private:
  Ref<DailyMissionRefSO> _reference;
  DailyMissionEntry _entry;
};
