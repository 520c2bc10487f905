#pragma once

#include "Common.h"

// A chain of rewards that are taken one after the other, with a pause after each, and that starts anew every so many
// hours. All times are Unix seconds of the device's clock.
struct RewardSequenceConfig {
  std::string SequenceKey;    // names its stored record
  int64_t TakeTimeout = 180;  // seconds of pause after a take
  int ResetEveryHours = 24;   // from its start, finished or not
  int ItemsCount = 5;
  std::string NotifyKey;  // the path of its badge

  static void Describe(Type<RewardSequenceConfig>& type);
};

class RewardSequenceConfigSO : public DataAsset {
 public:
  RewardSequenceConfig Data;

  static void Describe(Type<RewardSequenceConfigSO>& type) { type.Field("Data", &RewardSequenceConfigSO::Data); }
};

// How far the player has come in a chain.
struct RewardSequenceData {
  int64_t StartTime = -1;     // -1: never
  int64_t LastTakeTime = -1;  // -1: none since the start
  int TakeCount = 0;

  bool IsTaken(int itemIndex) const { return itemIndex < TakeCount; }
  void TakeNext() { TakeCount = AddCapped(TakeCount, 1); }
  bool MendTimes(int64_t now);  // see TimeManager::MendStart

  static void Describe(Type<RewardSequenceData>& type);
};

// The rules of chains, and their records. Whoever asks for the same key shares one record; any record may be none.
class RewardSequence {
 public:
  using Record = std::shared_ptr<RewardSequenceData>;

  static std::string GetDataKey(std::string_view sequenceKey);  // in the preferences
  static Record CreateDefaultData() { return std::make_shared<RewardSequenceData>(); }

  // Both give a default record, and false, when none is stored or it is damaged. The first always reads the store.
  static bool TryLoadData(std::string_view sequenceKey, Record& data);
  static bool TryGetData(std::string_view sequenceKey, Record& data);
  static Record GetDataOrDefault(std::string_view sequenceKey);
  static void SetData(std::string_view sequenceKey, Record data);  // stored at once
  static void ReloadData(std::string_view sequenceKey);
  static void ClearCache(std::string_view sequenceKey);
  static void ClearAllCache();

  static bool IsTakeTimeout(const Record& data, int64_t now, int64_t takeTimeout);
  static bool IsSequenceComplete(const Record& data, int itemsCount) { return data && data->TakeCount >= itemsCount; }
  static bool IsNeedReset(const Record& data, int64_t now, int resetEveryHours);
  static std::string GetTimeoutTimeString(const Record& data, int64_t now, int64_t takeTimeout);  // "" after the pause
  static std::string GetResetTimeleftString(const Record& data, int64_t now, int resetEveryHours);
  static int GetTakeIndex(const Record& data) { return data ? data->TakeCount : 0; }
  static void TakeNext(const Record& data, int64_t now);
  static void Reset(const Record& data, int64_t now);
};

// A store of such records under keys of its own, without sharing. The game's chains don't go through it.
class RewardSequenceStorage {
 public:
  RewardSequenceData Load(std::string_view sequenceKey) const;  // a default one when it is absent or damaged
  void Save(std::string_view sequenceKey, const RewardSequenceData& data) const;
  void Delete(std::string_view sequenceKey) const;
};
