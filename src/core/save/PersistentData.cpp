/*
 * Keeps small named values in three plain lists, one for each type, that are saved as lists of Key
 * and Value. Getters go through Find and setters through GetOrCreate, so both follow the same
 * rules for keys. Lookups walk the list from the front, which makes their cost grow with the
 * number of entries.
 */
#include "core/save/PersistentData.h"

void PersistentBoolEntry::Describe(Type<PersistentBoolEntry>& type) {
  type.Field("Key", &PersistentBoolEntry::Key);
  type.Field("Value", &PersistentBoolEntry::Value);
}

void PersistentIntEntry::Describe(Type<PersistentIntEntry>& type) {
  type.Field("Key", &PersistentIntEntry::Key);
  type.Field("Value", &PersistentIntEntry::Value);
}

void PersistentStringEntry::Describe(Type<PersistentStringEntry>& type) {
  type.Field("Key", &PersistentStringEntry::Key);
  type.Field("Value", &PersistentStringEntry::Value);
}

void PersistentData::Describe(Type<PersistentData>& type) {
  type.Field("Bools", &PersistentData::Bools);
  type.Field("Ints", &PersistentData::Ints);
  type.Field("Strings", &PersistentData::Strings);
}

namespace {

template <class Entry>
const Entry* Find(const std::vector<Entry>& list, std::string_view key) {
  // An empty key finds nothing, even if a loaded list holds an entry with one.
  if (key.empty()) return nullptr;
  // Should a loaded list hold a key twice, the first entry counts, for reading as for writing.
  for (const Entry& entry : list)
    if (entry.Key == key) return &entry;
  return nullptr;
}

template <class Entry>
Entry* GetOrCreate(std::vector<Entry>& list, std::string_view key) {
  if (key.empty()) return nullptr;
  // The cast only takes off the const that Find added; the list itself is not const here.
  if (const Entry* found = Find(list, key)) return const_cast<Entry*>(found);
  // The new entry has its type's default value until the caller sets one.
  list.emplace_back().Key = key;
  return &list.back();
}

}  // namespace

const PersistentBoolEntry* PersistentData::FindBool(std::string_view key) const { return Find(Bools, key); }
const PersistentIntEntry* PersistentData::FindInt(std::string_view key) const { return Find(Ints, key); }
const PersistentStringEntry* PersistentData::FindString(std::string_view key) const { return Find(Strings, key); }
// Creating is enough to end the fallback: after GetOrCreateInt("x") alone, GetInt("x", 5) gives 0
// and no longer 5.
PersistentBoolEntry* PersistentData::GetOrCreateBool(std::string_view key) { return GetOrCreate(Bools, key); }
PersistentIntEntry* PersistentData::GetOrCreateInt(std::string_view key) { return GetOrCreate(Ints, key); }
PersistentStringEntry* PersistentData::GetOrCreateString(std::string_view key) { return GetOrCreate(Strings, key); }

bool PersistentData::GetBool(std::string_view key, bool fallback) const {
  const PersistentBoolEntry* entry = FindBool(key);
  // The fallback stands for a missing entry only; a stored false is returned as false.
  return entry ? entry->Value : fallback;
}

int PersistentData::GetInt(std::string_view key, int fallback) const {
  const PersistentIntEntry* entry = FindInt(key);
  return entry ? entry->Value : fallback;
}

std::string PersistentData::GetString(std::string_view key, std::string_view fallback) const {
  const PersistentStringEntry* entry = FindString(key);
  return entry ? entry->Value : std::string(fallback);
}

void PersistentData::SetBool(std::string_view key, bool value) {
  // Null means an empty key, and the call then changes nothing.
  if (PersistentBoolEntry* entry = GetOrCreateBool(key)) entry->Value = value;
}

void PersistentData::SetInt(std::string_view key, int value) {
  if (PersistentIntEntry* entry = GetOrCreateInt(key)) entry->Value = value;
}

void PersistentData::SetString(std::string_view key, std::string_view value) {
  if (PersistentStringEntry* entry = GetOrCreateString(key)) entry->Value = value;
}
