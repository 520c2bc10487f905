/*
 * A small store of typed values, kept as one JSON object with a member for each type and the keys
 * inside that. The typed getters and setters all go through Read and Write, which take the lock.
 * The constructor only notes the path, so Load must be called to get the stored values.
 */
#pragma once

#include <filesystem>
#include <mutex>

#include "Common.h"

// Values by type and key in a file of their own, for any thread.
class AppPrefs {
 public:
  explicit AppPrefs(std::filesystem::path filePath = {}) : _filePath(std::move(filePath)) {}

  void Load();  // keeps what is there when the file is missing or damaged
  void Save() const;

  // The type is part of the address: SetInt("a", 1) and SetBool("a", true) keep two values, and
  // neither getter sees the other's.
  int GetInt(std::string_view key, int fallback) const { return Read("_dataInt", key, fallback).Int(); }
  float GetFloat(std::string_view key, float fallback) const { return Read("_dataFloat", key, fallback).Float(); }
  int64_t GetLong(std::string_view key, int64_t fallback) const { return Read("_dataLong", key, fallback).Int64(); }
  bool GetBool(std::string_view key, bool fallback) const { return Read("_dataBool", key, fallback).Bool(); }
  std::string GetString(std::string_view key, std::string_view fallback) const {
    return Read("_dataString", key, fallback).Text();
  }
  void SetInt(std::string_view key, int value) { Write("_dataInt", key, value); }
  void SetFloat(std::string_view key, float value) { Write("_dataFloat", key, value); }
  void SetLong(std::string_view key, int64_t value) { Write("_dataLong", key, value); }
  void SetBool(std::string_view key, bool value) { Write("_dataBool", key, value); }
  void SetString(std::string_view key, std::string_view value) { Write("_dataString", key, value); }

 private:
  // Returns a copy, so nothing points into _data once the lock is released.
  engine::Value Read(std::string_view kind, std::string_view key, engine::Value fallback) const;
  void Write(std::string_view kind, std::string_view key, engine::Value value);

  std::filesystem::path _filePath;
  // Mutable, as the const getters and Save lock it too.
  mutable std::mutex _mutex;
  engine::Value _data{engine::Value::Members()};
};
