#include "engine/data/Preferences.h"

#include <map>
#include <optional>
#include <stdexcept>
#include <utility>

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Value.h"

namespace engine {

namespace {

struct Store {
  std::filesystem::path Folder;
  std::map<std::string, Value, std::less<>> Values;
  bool Changed = false;
  bool Failing = false;  // said so already

  std::filesystem::path File() const { return Folder / "preferences.json"; }
  std::filesystem::path Earlier() const { return Folder / "preferences.last.json"; }
};

Store& TheStore() {
  static auto* store = new Store;
  return *store;
}

const Value* Find(std::string_view key) {
  auto found = TheStore().Values.find(key);
  return found == TheStore().Values.end() ? nullptr : &found->second;
}

void Set(std::string_view key, Value value) {
  Store& store = TheStore();
  auto found = store.Values.find(key);
  if (found == store.Values.end()) store.Values.emplace(key, std::move(value));
  else if (found->second == value && found->second.IsInteger() == value.IsInteger()) return;
  else found->second = std::move(value);
  store.Changed = true;
}

// Nothing when there is no file; throws when it is damaged.
std::optional<Value> Read(const std::filesystem::path& file) {
  std::error_code error;
  if (!std::filesystem::exists(file, error)) return {};
  Value value = ReadJson(ReadFile(file));
  if (!value.IsObject()) throw std::runtime_error("it holds no object");
  return value;
}

std::filesystem::path SetAside(const std::filesystem::path& file) {
  std::error_code error;
  for (int number = 1;; ++number) {
    std::filesystem::path aside = file.parent_path() / format("{}.damaged-{}", file.filename().string(), number);
    if (std::filesystem::exists(aside, error)) continue;
    std::filesystem::rename(file, aside, error);
    return aside;
  }
}

}  // namespace

void Preferences::Open(std::filesystem::path folder) {
  Store& store = TheStore();
  store = {};
  store.Folder = std::move(folder);
  std::error_code error;
  std::filesystem::create_directories(store.Folder, error);
  if (error)
    Log::Error(format("The player's folder {} can't be made ({}): nothing will be saved. Choose another with --player",
                      store.Folder.string(), error.message()));
  std::optional<Value> read;
  for (const std::filesystem::path& file : {store.File(), store.Earlier()}) {
    if (read) break;
    try {
      read = Read(file);
    } catch (const std::exception& problem) {
      std::filesystem::path aside = SetAside(file);
      Log::Error(format("{} is damaged ({}). It is kept as {}, and {}", file.string(), problem.what(),
                        aside.filename().string(),
                        std::filesystem::exists(store.Earlier(), error) ? "the last good one takes its place"
                                                                        : "the game starts anew"));
    }
  }
  if (read)
    for (const auto& [key, value] : read->Fields()) store.Values.emplace(key, value);
}

std::filesystem::path Preferences::Folder() { return TheStore().Folder; }

bool Preferences::Flush() {
  Store& store = TheStore();
  if (!store.Changed || store.Folder.empty()) return true;
  Value all{Value::Members()};
  for (const auto& [key, value] : store.Values) all.MakeObject().emplace_back(key, value);
  try {
    // The old file becomes the last good one by a second name, so that there is a whole one at every moment.
    std::error_code error;
    std::filesystem::path link = store.Earlier();
    link += ".new";
    std::filesystem::remove(link, error);
    std::filesystem::create_hard_link(store.File(), link, error);
    if (!error) std::filesystem::rename(link, store.Earlier(), error);
    ReplaceFile(store.File(), WriteJson(all, {.Indent = 1, .PointZero = true}));
  } catch (const std::exception& problem) {
    if (!std::exchange(store.Failing, true))
      Log::Error(format("Saving failed: {}. Nothing is lost while the game runs; it tries again at the next save",
                        problem.what()));
    return false;
  }
  store.Changed = false;
  if (std::exchange(store.Failing, false)) Log::Info("Saving works again");
  return true;
}

int Preferences::GetInt(std::string_view key, int fallback) {
  const Value* value = Find(key);
  return value && value->IsInteger() ? value->Int() : fallback;
}

float Preferences::GetFloat(std::string_view key, float fallback) {
  const Value* value = Find(key);
  return value && value->IsNumber() && !value->IsInteger() ? value->Float() : fallback;
}

std::string Preferences::GetText(std::string_view key, std::string_view fallback) {
  const Value* value = Find(key);
  return value && value->IsText() ? value->Text() : std::string(fallback);
}

void Preferences::SetInt(std::string_view key, int value) { Set(key, value); }
void Preferences::SetFloat(std::string_view key, float value) { Set(key, value); }
void Preferences::SetText(std::string_view key, std::string_view value) { Set(key, value); }
bool Preferences::Has(std::string_view key) { return Find(key); }

void Preferences::Delete(std::string_view key) {
  Store& store = TheStore();
  if (auto found = store.Values.find(key); found != store.Values.end()) {
    store.Values.erase(found);
    store.Changed = true;
  }
}

void Preferences::DeleteAll() {
  TheStore().Values.clear();
  TheStore().Changed = true;
}

}  // namespace engine
