/*
 * Reads and writes the whole file at once, while single values are exchanged with the tree in
 * memory under the mutex. A value set is on disk only after Save.
 */
#include "core/save/AppPrefs.h"

#include "engine/data/Files.h"

void AppPrefs::Load() {
  std::error_code error;
  if (!std::filesystem::exists(_filePath, error)) return;
  try {
    engine::Value read = engine::ReadJson(engine::ReadFile(_filePath));
    if (!read.IsObject()) throw std::runtime_error("it holds no object");
    // Locked only for the swap: reading and parsing the file hold up no other thread.
    std::lock_guard lock(_mutex);
    _data = std::move(read);
  } catch (const std::exception& problem) {
    Log::Error(format("load error: {}: {}", _filePath.string(), problem.what()));
  }
}

void AppPrefs::Save() const {
  std::string text;
  {
    std::lock_guard lock(_mutex);
    // The text is a snapshot made under the lock; the slower file write follows outside it.
    text = engine::WriteJson(_data, {.Indent = 2});
  }
  engine::ReplaceFile(_filePath, text);
}

engine::Value AppPrefs::Read(std::string_view kind, std::string_view key, engine::Value fallback) const {
  std::lock_guard lock(_mutex);
  const engine::Value* found = _data[kind].Find(key);
  return found ? *found : fallback;
}

void AppPrefs::Write(std::string_view kind, std::string_view key, engine::Value value) {
  std::lock_guard lock(_mutex);
  engine::Value values = _data[kind];
  values.Set(key, std::move(value));
  _data.Set(kind, std::move(values));
}
