/*
 * Stores the SDK's values in the game's preferences and packs a DateTime into one 64-bit number
 * for it. Numbers and texts go straight through; a bool becomes an int and a date becomes decimal
 * text. Setters change the preferences at once but flush them only with forceSave.
 */
#include "sdk/data/DataSaver.h"

#include <ctime>

#include "engine/data/Preferences.h"

using engine::Preferences;

// --- DateTime ---
static constexpr int64_t TicksPerSecond = 10'000'000, TicksTo1970 = 621'355'968'000'000'000;
// The low 62 bits hold the ticks. Bit 62 marks UTC, the sign bit marks local time, and neither
// means unspecified.
static constexpr int64_t UtcBit = int64_t(1) << 62, TicksMask = UtcBit - 1;

int64_t DateTime::ToBinary() const {
  if (Kind == Kinds::Unspecified) return Ticks;
  if (Kind == Kinds::Utc) return Ticks | UtcBit;
  // Reads the local clock time as if it were UTC, only to split it into fields. mktime then takes
  // these fields as local time, so the difference is the shift to UTC: at two hours ahead, 12:00
  // becomes 10:00, a shift of -7200 s. Fractions of a second survive, as only whole seconds are
  // added.
  time_t shown = (Ticks - TicksTo1970) / TicksPerSecond;
  tm local{};
  gmtime_r(&shown, &local);
  local.tm_isdst = -1;
  // The mask keeps the shifted ticks out of the two flag bits before the sign bit is set.
  return ((Ticks + (mktime(&local) - shown) * TicksPerSecond) & TicksMask) | INT64_MIN;
}

DateTime DateTime::FromBinary(int64_t binary) {
  int64_t ticks = binary & TicksMask;
  if (binary >= 0) return {ticks, binary & UtcBit ? Kinds::Utc : Kinds::Unspecified};
  time_t utc = (ticks - TicksTo1970) / TicksPerSecond;
  tm local{};
  localtime_r(&utc, &local);
  // The offset is the one in force at that moment, so summer time is respected.
  return {ticks + local.tm_gmtoff * TicksPerSecond, Kinds::Local};
}

// --- PreferenceDataSaver ---
void PreferenceDataSaver::DeleteAll() { Preferences::DeleteAll(); }
void PreferenceDataSaver::DeleteKey(const std::string& key) { Preferences::Delete(key); }
void PreferenceDataSaver::Save() { Preferences::Flush(); }
bool PreferenceDataSaver::HasKey(const std::string& key) { return Preferences::Has(key); }

int PreferenceDataSaver::GetInt(const std::string& key, int noKeyValue) { return Preferences::GetInt(key, noKeyValue); }
float PreferenceDataSaver::GetFloat(const std::string& key, float noKeyValue) {
  return Preferences::GetFloat(key, noKeyValue);
}
bool PreferenceDataSaver::GetBool(const std::string& key, bool noKeyValue) {
  return Preferences::GetInt(key, noKeyValue) != 0;
}
std::string PreferenceDataSaver::GetString(const std::string& key, const std::string& noKeyValue) {
  return Preferences::GetText(key, noKeyValue);
}

DateTime PreferenceDataSaver::GetDate(const std::string& key, DateTime noKeyValue) {
  int64_t binary = 0;
  // Text that isn't a number gives noKeyValue too.
  return engine::ParseInt64(Preferences::GetText(key), binary) ? DateTime::FromBinary(binary) : noKeyValue;
}

void PreferenceDataSaver::SetInt(const std::string& key, int value, bool forceSave) {
  Preferences::SetInt(key, value);
  if (forceSave) Save();
}
void PreferenceDataSaver::SetFloat(const std::string& key, float value, bool forceSave) {
  Preferences::SetFloat(key, value);
  if (forceSave) Save();
}
void PreferenceDataSaver::SetString(const std::string& key, const std::string& value, bool forceSave) {
  Preferences::SetText(key, value);
  if (forceSave) Save();
}
void PreferenceDataSaver::SetBool(const std::string& key, bool value, bool forceSave) { SetInt(key, value, forceSave); }
void PreferenceDataSaver::SetDate(const std::string& key, DateTime value, bool forceSave) {
  // Kept as text because the number needs 64 bits, more than SetInt takes.
  SetString(key, std::to_string(value.ToBinary()), forceSave);
}
