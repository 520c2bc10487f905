/*
 * Defines the store that modules use for small values, and its version on top of the preferences.
 * Modules call the interface; the typed getters and setters are left to the implementation, while
 * Get and SetObject build on HasKey, GetString and SetString and so work with any saver. A getter
 * reports a missing key only through the fallback passed to it, so HasKey is needed to tell a
 * stored value from an equal fallback.
 */
#pragma once

#include "engine/data/Records.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

// A moment in steps of 100 ns since the year 1.
struct DateTime {
  enum class Kinds { Unspecified, Utc, Local };
  // For Local this counts the local clock time, not UTC; ToBinary and FromBinary convert.
  int64_t Ticks = 0;
  Kinds Kind = Kinds::Unspecified;

  int64_t ToBinary() const;  // one number that keeps the kind; local times are kept in UTC
  static DateTime FromBinary(int64_t binary);
  // Compares the kind as well, so the same moment given as Utc and as Local is unequal.
  bool operator==(const DateTime&) const = default;
};

// Where the SDK's modules keep small values for the next start. A setter with forceSave writes them to the disk at
// once.
class IDataSaver {
 public:
  virtual ~IDataSaver() = default;
  virtual void DeleteAll() = 0;
  virtual void DeleteKey(const std::string& key) = 0;
  virtual void Save() = 0;
  virtual bool HasKey(const std::string& key) = 0;

  // Default arguments follow the static type of the caller's pointer or reference, not the
  // object's class. Overrides therefore have to repeat the same defaults, or a call would change
  // its meaning with the type it is made through.
  virtual int GetInt(const std::string& key, int noKeyValue = 0) = 0;
  virtual float GetFloat(const std::string& key, float noKeyValue = 0) = 0;
  virtual bool GetBool(const std::string& key, bool noKeyValue = false) = 0;
  virtual std::string GetString(const std::string& key, const std::string& noKeyValue = "") = 0;
  virtual DateTime GetDate(const std::string& key, DateTime noKeyValue = {}) = 0;
  virtual void SetInt(const std::string& key, int value, bool forceSave = false) = 0;
  virtual void SetFloat(const std::string& key, float value, bool forceSave = false) = 0;
  virtual void SetBool(const std::string& key, bool value, bool forceSave = false) = 0;
  virtual void SetString(const std::string& key, const std::string& value, bool forceSave = false) = 0;
  virtual void SetDate(const std::string& key, DateTime value, bool forceSave = false) = 0;

  // Records with a Describe, as JSON.
  template <class T>
  T Get(const std::string& key, T noKeyResult = {}) {
    // A missing key gives the fallback without parsing anything or logging an error.
    if (!HasKey(key)) return noKeyResult;
    try {
      // Read into a fresh record, so a failure halfway through doesn't leak partly read fields
      // into the result.
      T value;
      engine::FromJson(GetString(key), value);
      return value;
    } catch (const std::runtime_error& error) {
      Tessaro::Logger().LogError(format("The value of {} can't be read: {}", key, error.what()));
      return noKeyResult;
    }
  }
  template <class T>
  void SetObject(const std::string& key, const T& value, bool forceSave = false) {
    // Shares its keys with the plain strings: GetString on such a key gives the JSON.
    SetString(key, engine::ToJson(value), forceSave);
  }
};

// Keeps them among the game's preferences.
class PreferenceDataSaver : public IDataSaver {
 public:
  void DeleteAll() override;
  void DeleteKey(const std::string& key) override;
  void Save() override;
  bool HasKey(const std::string& key) override;
  int GetInt(const std::string& key, int noKeyValue = 0) override;
  float GetFloat(const std::string& key, float noKeyValue = 0) override;
  bool GetBool(const std::string& key, bool noKeyValue = false) override;
  std::string GetString(const std::string& key, const std::string& noKeyValue = "") override;
  DateTime GetDate(const std::string& key, DateTime noKeyValue = {}) override;
  void SetInt(const std::string& key, int value, bool forceSave = false) override;
  void SetFloat(const std::string& key, float value, bool forceSave = false) override;
  void SetBool(const std::string& key, bool value, bool forceSave = false) override;
  void SetString(const std::string& key, const std::string& value, bool forceSave = false) override;
  void SetDate(const std::string& key, DateTime value, bool forceSave = false) override;
};
