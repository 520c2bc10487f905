/*
 * Declares the entries and the record that holds them. The value getters and setters suit most
 * callers; the Find and GetOrCreate methods hand out the entry itself, for those who must tell a
 * missing value from a default one.
 */
#pragma once

#include "Common.h"

struct PersistentBoolEntry {
  std::string Key;
  bool Value = false;

  static void Describe(Type<PersistentBoolEntry>& type);
};

struct PersistentIntEntry {
  std::string Key;
  int Value = 0;

  static void Describe(Type<PersistentIntEntry>& type);
};

struct PersistentStringEntry {
  std::string Key, Value;

  static void Describe(Type<PersistentStringEntry>& type);
};

// The save's general key-value section. Keys compare exactly; an empty key reads as the default and is never written.
struct PersistentData {
  // The three lists are apart, so one key can have a value in each.
  std::vector<PersistentBoolEntry> Bools;
  std::vector<PersistentIntEntry> Ints;
  std::vector<PersistentStringEntry> Strings;

  bool GetBool(std::string_view key, bool fallback) const;
  int GetInt(std::string_view key, int fallback) const;
  std::string GetString(std::string_view key, std::string_view fallback) const;
  void SetBool(std::string_view key, bool value);
  void SetInt(std::string_view key, int value);
  void SetString(std::string_view key, std::string_view value);
  // Null for an empty key. The pointer goes into the vector, so it holds only until an entry is
  // added to that list or the list is replaced.
  PersistentBoolEntry* GetOrCreateBool(std::string_view key);
  PersistentIntEntry* GetOrCreateInt(std::string_view key);
  PersistentStringEntry* GetOrCreateString(std::string_view key);
  const PersistentBoolEntry* FindBool(std::string_view key) const;
  const PersistentIntEntry* FindInt(std::string_view key) const;
  const PersistentStringEntry* FindString(std::string_view key) const;

  static void Describe(Type<PersistentData>& type);
};
