/*
 * Keeps preferences in memory and writes them as one JSON file on a worker. Setters and deletions
 * mark the store as changed and Flush marks a write as due; EndFrame or Finish begins it only when
 * both hold. One write runs at a time, and AwaitWrite must collect it before BeginWrite starts the
 * next. The worker has its own copy of the values, so the store has no lock and its callers must
 * share one thread. A second file holds the last good state, which Open reads when the first is
 * missing or damaged.
 */
#include "engine/data/Preferences.h"

#include <cstdlib>
#include <future>
#include <map>
#include <optional>
#include <set>
#include <stdexcept>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Value.h"

namespace engine {

namespace {

struct Store {
  std::filesystem::path Folder;
  std::map<std::string, Value, std::less<>> Values;
  bool Changed = false, Due = false;        // since the last write began; a flush has asked for the next
  std::set<std::string, std::less<>> Gone;  // deleted keys that the last good file may still hold
  bool Keeping = false;
  bool Recovering = false;  // the last good file holds the only whole copy of something, until the next write is done
  std::future<void> Writing;
  bool Failing = false;  // said so already

  std::filesystem::path File() const { return Folder / "preferences.json"; }
  std::filesystem::path Earlier() const { return Folder / "preferences.last.json"; }
};

// Never destroyed, so that the handler at exit can still wait for a running write.
Store& TheStore() {
  static auto* store = new Store;
  return *store;
}

const Value* Find(std::string_view key) {
  auto found = TheStore().Values.find(key);
  return found == TheStore().Values.end() ? nullptr : &found->second;
}

// An equal value of the same kind isn't a change and causes no write. 2 and 2.0 differ in kind,
// because GetInt and GetFloat tell them apart.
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

// Takes the first free number, so that older damaged files stay: with .damaged-1 there, the next
// is .damaged-2.
std::filesystem::path SetAside(const std::filesystem::path& file) {
  std::error_code error;
  for (int number = 1;; ++number) {
    std::filesystem::path aside = file.parent_path() / format("{}.damaged-{}", file.filename().string(), number);
    if (std::filesystem::exists(aside, error)) continue;
    std::filesystem::rename(file, aside, error);
    return aside;
  }
}

// The file becomes the last good one by a second name, so that there is a whole one at every moment.
void MakeLastGood(const std::filesystem::path& file, const std::filesystem::path& earlier) {
  std::error_code error;
  std::filesystem::path link = earlier;
  link += ".new";
  // A name left over from an interrupted run would make the link fail.
  std::filesystem::remove(link, error);
  // ReplaceFile swaps in a new file instead of writing into the old one, so the old text lives on
  // under this second name. When there is no file yet, the link fails and the earlier one stays.
  std::filesystem::create_hard_link(file, link, error);
  if (!error) std::filesystem::rename(link, earlier, error);
}

void AwaitWrite() {
  Store& store = TheStore();
  if (!store.Writing.valid()) return;
  try {
    store.Writing.get();
    store.Recovering = false;
    if (std::exchange(store.Failing, false)) Log::Info("Saving works again");
  } catch (const std::exception& problem) {
    // The values count as unsaved again, but Due isn't set: a retry needs a Flush.
    store.Changed = true;
    if (!std::exchange(store.Failing, true))
      Log::Error(format("Saving failed: {}. Nothing is lost while the game runs; it tries again at the next save",
                        problem.what()));
  }
}

void BeginWrite() {
  Store& store = TheStore();
  // Due is spent even when nothing has changed, so a later change waits for its own Flush.
  if (!std::exchange(store.Due, false) || !store.Changed || store.Folder.empty()) return;
  [[maybe_unused]] static const int awaitedAtExit = std::atexit([] {
    if (TheStore().Writing.valid()) TheStore().Writing.wait();
  });
  // Cleared before the worker starts, so that a change made during the write is noticed and goes
  // into the next one.
  store.Changed = false;
  Value all{Value::Members(store.Values.begin(), store.Values.end())};
  // With keep, the last good file is left alone and Gone waits for a later write. Otherwise
  // deleted keys lead to forget, which puts the new text into both files, so that a deleted value
  // stays in neither.
  const bool keep = store.Keeping || (store.Recovering && store.Gone.empty()),
             forget = !keep && !std::exchange(store.Gone, {}).empty();
  auto write = [all = std::move(all), file = store.File(), earlier = store.Earlier(), keep, forget] {
    const std::string text = WriteJson(all, {.Indent = 1, .PointZero = true});
    if (forget) ReplaceFile(earlier, text);
    else if (!keep) MakeLastGood(file, earlier);
    ReplaceFile(file, text);
  };
  store.Writing = std::async(std::launch::async, std::move(write));
}

}  // namespace

void Preferences::Open(std::filesystem::path folder) {
  // Writes what is due to the old folder before the store is emptied.
  Finish();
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
      // The damaged file has been moved by now, so when it was the last good one itself, the
      // message says that the game starts anew.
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

void Preferences::Flush() { TheStore().Due = true; }

// Without a Flush before it, this begins no write. False as long as the latest write has failed.
bool Preferences::Finish() {
  AwaitWrite();
  BeginWrite();
  AwaitWrite();
  return !TheStore().Failing;
}

void Preferences::EndFrame() {
  if (Clock::Stepped()) return void(Finish());  // nothing may depend on how fast the disk is
  const std::future<void>& writing = TheStore().Writing;
  // Due stays set while a write runs, and a later frame looks again instead of waiting for the
  // disk.
  if (writing.valid() && writing.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
  AwaitWrite();
  BeginWrite();
}

std::string Preferences::LastGoodText(std::string_view key) {
  if (TheStore().Gone.contains(key)) return "";
  // Comes before the read, since the worker may be replacing that file, and before Recovering is
  // set, since a successful write clears it.
  AwaitWrite();
  try {
    const std::optional<Value> all = TheStore().Folder.empty() ? std::nullopt : Read(TheStore().Earlier());
    if (!all || !(*all)[key].IsText()) return "";
    TheStore().Recovering = true;
    return (*all)[key].Text();
  } catch (const std::exception&) {
    return "";
  }
}

void Preferences::KeepLastGood(bool keep) { TheStore().Keeping = keep; }

int Preferences::GetInt(std::string_view key, int fallback) {
  const Value* value = Find(key);
  return value && value->IsInteger() ? value->Int() : fallback;
}

// An integer gives the fallback, just as a float does in GetInt: a key must be read as the kind it
// was set.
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
    // From now on LastGoodText gives nothing for this key, though the file may still hold it.
    store.Gone.emplace(key);
    store.Values.erase(found);
    store.Changed = true;
  }
}

void Preferences::DeleteAll() {
  for (const auto& entry : TheStore().Values) TheStore().Gone.insert(entry.first);
  TheStore().Values.clear();
  TheStore().Changed = true;
}

}  // namespace engine
