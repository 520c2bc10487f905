#pragma once

#include "core/save/AppDataStorage.h"

class AchievementDataSO;
class AchievementsListSO;

// Keeps the player's statistics and which achievements were rewarded. Every change is saved at once and then told. An
// empty key is ignored; so is every change until there is a save, and questions then have a new player's answer.
class AchievementsSystem : public Component {
 public:
  static Ref<AchievementsSystem> Instance;  // the first one that woke
  static bool Initialized;

  Ref<AchievementsListSO> AchievementsList;
  SceneEvent<AchievementDataSO*> UpdateEvent;  // its statistic or its claim has changed
  SceneEvent<AchievementDataSO*> OpenEvent;    // after that, when it has just reached its value
  SceneEvent<AchievementDataSO*> RewardEvent;  // after that, when its claim was set or cleared

  void Init(Ref<AppDataStorage> storage);  // the first call of the run counts

  int GetStat(std::string_view key) const;
  void SetStat(std::string_view key, int value, bool setIsValueLess);  // without the last, it only rises
  void AddStat(std::string_view key, int value) { SetStat(key, AddCapped(GetStat(key), value), false); }
  bool CanTakeReward(const AchievementDataSO* achievement) const;   // it is open, and wasn't claimed
  void SetRewardTaken(AchievementDataSO* achievement, bool taken);  // the caller grants the rewards
  void ResetData();  // forgets the statistics and keeps the claims; stored with the next save

  // The same of Instance.
  static int GetStatG(std::string_view key) { return Instance ? Instance->GetStat(key) : 0; }
  static void SetStatG(std::string_view key, int value, bool setIsValueLess);
  static void AddStatG(std::string_view key, int value);
  static bool CanTakeRewardG(const AchievementDataSO* achievement);
  static void SetRewardTakenG(AchievementDataSO* achievement, bool taken);

  static void Describe(Type<AchievementsSystem>& type);

 protected:
  void OnCreate() override;

 private:
  const AchievementsData* Record() const;
  void Edit(const std::function<void(AchievementsData&)>& change);

  Ref<AppDataStorage> _storage;
};
