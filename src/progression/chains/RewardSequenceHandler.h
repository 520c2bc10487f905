#pragma once

#include "progression/chains/RewardSequence.h"

// Runs one chain in a scene: starts it anew when its time is up, and stores each take. Grant the reward on TakeEvent,
// and both are one write. It refuses no take: whoever offers one asks IsTakeTimeout and IsSequenceComplete first.
class RewardSequenceHandler : public Component {
 public:
  Ref<RewardSequenceConfigSO> Config;
  RewardSequence::Record Data;
  SceneEvent<int> TakeEvent;  // with the index of the reward
  SceneEvent<> UpdateEvent;   // after a take, and after a new start

  int64_t StartTime() const { return Data ? Data->StartTime : -1; }
  int64_t LastTakeTime() const { return Data ? Data->LastTakeTime : -1; }
  int TakeCount() const { return RewardSequence::GetTakeIndex(Data); }
  int ItemsCount() const { return Config->Data.ItemsCount; }
  bool IsTaken(int itemIndex) const { return Data && Data->IsTaken(itemIndex); }
  bool IsSequenceComplete(int itemsCount) const { return RewardSequence::IsSequenceComplete(Data, itemsCount); }
  bool IsTakeTimeout() const;
  std::string GetTimeoutTimeString() const;
  std::string GetResetTimeleftString() const;

  void LoadData() { Data = RewardSequence::GetDataOrDefault(Config->Data.SequenceKey); }
  void SaveData() { RewardSequence::SetData(Config->Data.SequenceKey, Data); }
  void ResetSequence();
  void TakeNext();

  static void Describe(Type<RewardSequenceHandler>& type);

 protected:
  void OnCreate() override { LoadData(); }
  void OnFrame() override;
};

// Lights a chain's badge: once in a run of the program when a reward is ready, and again whenever the pause after a
// take has ended. It never puts it out.
class Watchdog_RewardSequence : public Component {
 public:
  Ref<RewardSequenceConfigSO> Config;

  void ClearShowedInSession();  // the next reward that is ready counts as the first

  static void Describe(Type<Watchdog_RewardSequence>& type);

 protected:
  void OnCreate() override;
  void OnFrame() override;

 private:
  std::string _showedKey, _notifiedKey;  // in RuntimeData
};
