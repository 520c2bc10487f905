#pragma once

#include <map>

#include "items/rewards/RewardData.h"
#include "progression/daily/DailyMissionRuntime.h"

// The tasks of the day, kept under a preference of their own.
struct DailyMissionsData {
  int64_t StartTime = 0;  // Unix seconds when they were drawn
  std::vector<DailyMissionEntry> Missions;

  static void Describe(Type<DailyMissionsData>& type);
};

// Draws a few tasks, remembers how far the player is with them, and pays for them. A set lives for a day from its draw,
// by the device's clock; what wasn't claimed goes with it. Every change is saved at once, and none is made before Init.
class DailyMissionsManager : public Component {
 public:
  using Missions = std::vector<std::shared_ptr<DailyMissionRuntime>>;

  std::string Placement = "daily_missions";                    // where its rewards are said to come from
  Ref<DailyMissionsCollectionSO> MissionsReferenceCollection;  // without it there are none
  GameRewards::RewardItem ReferenceReward;                     // what each pays, in the amount that it names
  AssetReference RewardsDialogAsset;

  SceneEvent<std::string> CompleteMissionEvent, TakeRewardEvent;  // with the mission's key
  SceneEvent<> RefreshEvent;                                      // new ones were drawn
  SceneEvent<> UpdateEvent;                                       // after each of those

  static Ref<DailyMissionsManager> OfPlayer();  // none until his profile is there

  void Init();     // takes the saved ones; draws new ones when there are none
  void Refresh();  // draws new ones
  void AddProgress(std::string_view progressKey, int value);  // to all that follow that counter
  void ResetProgress(std::string_view progressKey);           // and their claims
  void ResetAllProgress();
  void TakeReward(std::string_view missionKey);  // the caller sees to it that it is complete and unclaimed

  const Missions& GetMissions() const { return _missions; }
  int GetMissionsCount() const { return int(_missions.size()); }
  DailyMissionRuntime* GetMissionByIndex(int index) const;  // this and the next: null when there is none
  DailyMissionRuntime* GetMissionByKey(std::string_view missionKey) const;
  DailyMissionsData GetData() const;
  int64_t GetTimeUntilReset() const;  // seconds; more than a day when the clock was set back
  bool IsExplit() const;              // the set has outlived its time

  static void Describe(Type<DailyMissionsManager>& type);

 protected:
  void OnFrame() override;

 private:
  bool Load();
  void Adopt(const DailyMissionsData& data);
  void MendStart();
  void Save() const;
  void OnChanged();
  int64_t EndTime() const { return _startTime + MissionsReferenceCollection->ExpireTime; }

  std::map<std::string, Ref<DailyMissionRefSO>, std::less<>> _references;  // by ReferenceKey
  Missions _missions;
  int64_t _startTime = 0;
  bool _loaded = false;
};
