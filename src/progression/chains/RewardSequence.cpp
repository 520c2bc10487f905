/*
 * Keeps the progress of reward chains as JSON text in the preferences, and works out from it when
 * a pause ends and when a chain is due to start anew. RewardSequence hands out records from a
 * cache, so a change made by one holder shows to the others before it is stored. Its TakeNext and
 * Reset change the record in memory, and the caller has to follow with SetData.
 * RewardSequenceStorage goes past the cache and works on the preferences directly.
 */
#include "progression/chains/RewardSequence.h"

#include <map>

#include "core/time/TimeManager.h"
#include "engine/data/Preferences.h"
#include "engine/data/Records.h"

using engine::Preferences;

namespace {

// By the bare sequence key, without the prefix that GetDataKey adds. The transparent std::less<>
// lets find take a string_view without building a string.
std::map<std::string, RewardSequence::Record, std::less<>> cache;

void Write(const std::string& key, const RewardSequenceData& data) {
  Preferences::SetText(key, engine::ToJson(data));
  Preferences::Flush();
}

// Reading can also write: times that had to be mended go back to the store. A negative count is
// raised to 0, but that alone causes no write.
std::optional<RewardSequenceData> Read(const std::string& key) {
  const std::string text = Preferences::GetText(key);
  if (text.empty() || text == "null") return std::nullopt;
  RewardSequenceData data;
  try {
    engine::FromJson(text, data);
  } catch (const std::exception& error) {
    Log::Warning(format("{} is damaged, and the chain starts anew: {}", key, error.what()));
    return std::nullopt;
  }
  data.TakeCount = std::max(data.TakeCount, 0);
  if (data.MendTimes(TimeManager::TimeUtc())) Write(key, data);
  return data;
}

// A start at 1000 with 24 hours gives 1000 + 86400 = 87400. The hours are widened first, so that
// the product isn't worked out in int.
int64_t ResetTime(const RewardSequenceData& data, int hours) { return data.StartTime + int64_t(hours) * 3600; }
std::string StorageKey(std::string_view sequenceKey) { return format("reward_sequence_{}", sequenceKey); }

}  // namespace

void RewardSequenceConfig::Describe(Type<RewardSequenceConfig>& type) {
  type.Field("SequenceKey", &RewardSequenceConfig::SequenceKey);
  type.Field("TakeTimeout", &RewardSequenceConfig::TakeTimeout);
  type.Field("ResetEveryHours", &RewardSequenceConfig::ResetEveryHours);
  type.Field("ItemsCount", &RewardSequenceConfig::ItemsCount);
  type.Field("NotifyKey", &RewardSequenceConfig::NotifyKey);
}

void RewardSequenceData::Describe(Type<RewardSequenceData>& type) {
  type.Field("StartTime", &RewardSequenceData::StartTime);
  type.Field("LastTakeTime", &RewardSequenceData::LastTakeTime);
  type.Field("TakeCount", &RewardSequenceData::TakeCount);
}

bool RewardSequenceData::MendTimes(int64_t now) {
  // Both are worked out before the ||, for within it the second time would stay unmended whenever
  // the first one needed mending.
  const bool start = TimeManager::MendStart(StartTime, now), take = TimeManager::MendStart(LastTakeTime, now);
  return start || take;
}

std::string RewardSequence::GetDataKey(std::string_view sequenceKey) {
  return format("RewardSequence_{}", sequenceKey);
}

bool RewardSequence::TryLoadData(std::string_view sequenceKey, Record& data) {
  const std::optional<RewardSequenceData> stored = Read(GetDataKey(sequenceKey));
  data = std::make_shared<RewardSequenceData>(stored.value_or(RewardSequenceData{}));
  return stored.has_value();
}

bool RewardSequence::TryGetData(std::string_view sequenceKey, Record& data) {
  if (auto found = cache.find(sequenceKey); found != cache.end()) {
    data = found->second;
    return true;
  }
  const bool loaded = TryLoadData(sequenceKey, data);
  // A default record is cached as well, so that later callers share it and a take by one of them
  // shows to the rest.
  cache.emplace(sequenceKey, data);
  return loaded;
}

RewardSequence::Record RewardSequence::GetDataOrDefault(std::string_view sequenceKey) {
  Record data;
  TryGetData(sequenceKey, data);
  return data;
}

void RewardSequence::SetData(std::string_view sequenceKey, Record data) {
  if (!data) data = CreateDefaultData();
  Write(GetDataKey(sequenceKey), *data);
  // The cache now holds the caller's own object, not a copy.
  cache.insert_or_assign(std::string(sequenceKey), std::move(data));
}

void RewardSequence::ReloadData(std::string_view sequenceKey) {
  // This puts a new object into the cache. Records handed out before keep their old values and are
  // no longer shared with later callers.
  TryLoadData(sequenceKey, cache[std::string(sequenceKey)]);
}
void RewardSequence::ClearCache(std::string_view sequenceKey) { cache.erase(std::string(sequenceKey)); }
void RewardSequence::ClearAllCache() { cache.clear(); }

bool RewardSequence::IsTakeTimeout(const Record& data, int64_t now, int64_t takeTimeout) {
  // With a take at 1000 and a timeout of 180, the pause still holds at 1179 and is over at 1180.
  return data && data->LastTakeTime >= 0 && now < data->LastTakeTime + takeTimeout;
}

bool RewardSequence::IsNeedReset(const Record& data, int64_t now, int resetEveryHours) {
  // A chain that has never started counts as due, which is how it gets its first start time.
  return !data || data->StartTime < 0 || now >= ResetTime(*data, resetEveryHours);
}

std::string RewardSequence::GetTimeoutTimeString(const Record& data, int64_t now, int64_t takeTimeout) {
  if (!IsTakeTimeout(data, now, takeTimeout)) return "";
  return TimeManager::GetTimeLeftString(now, data->LastTakeTime + takeTimeout);
}

std::string RewardSequence::GetResetTimeleftString(const Record& data, int64_t now, int resetEveryHours) {
  if (!data || data->StartTime < 0) return "";
  return TimeManager::GetTimeLeftString(now, ResetTime(*data, resetEveryHours));
}

void RewardSequence::TakeNext(const Record& data, int64_t now) {
  if (!data) return;
  data->LastTakeTime = now;
  data->TakeNext();
}

void RewardSequence::Reset(const Record& data, int64_t now) {
  // Assigns into the shared object instead of replacing it, so that its holders see the new start.
  // The fields not named here fall back to their defaults: no last take, and a count of 0.
  if (data) *data = {.StartTime = now};
}

RewardSequenceData RewardSequenceStorage::Load(std::string_view sequenceKey) const {
  return Read(StorageKey(sequenceKey)).value_or(RewardSequenceData{});
}

void RewardSequenceStorage::Save(std::string_view sequenceKey, const RewardSequenceData& data) const {
  Write(StorageKey(sequenceKey), data);
}

void RewardSequenceStorage::Delete(std::string_view sequenceKey) const {
  Preferences::Delete(StorageKey(sequenceKey));
  Preferences::Flush();
}
