/*
 * Turns service calls into lines of JSON and appends them to a file on a separate thread. Write
 * builds the line on the caller's thread, Writer queues it, and LogFile puts it on the disk and
 * changes files at the size limit. The queue, its byte count and the ending flag are shared under
 * one mutex, while the LogFile belongs to the thread alone. Write masks nothing itself: the caller
 * passes its arguments through WithoutSecrets first.
 */
#include "standins/EventLog.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <fstream>
#include <set>
#include <thread>

#include "engine/data/Preferences.h"

using engine::Value;
namespace fs = std::filesystem;

namespace {

constexpr std::string_view Mask = "***";

std::set<std::string> secrets;

bool NamesASecret(std::string_view name) {
  constexpr std::string_view Endings[] = {"apikey", "devkey", "sdkkey",        "gamekey", "secretkey", "secret",
                                          "token",  "userid", "advertisingid", "idfa",    "gaid",      "oaid"};
  // Only the letters count, in lower case: "advertising_id" becomes "advertisingid" and matches.
  // "tokenCount" doesn't, as "token" isn't at its end.
  std::string letters;
  for (unsigned char letter : name)
    if (std::isalpha(letter)) letters += char(std::tolower(letter));
  return std::ranges::any_of(Endings, [&](std::string_view ending) { return letters.ends_with(ending); });
}

void Hide(Value& value) {
  if (value.IsText() && !secrets.empty()) {
    std::string text = value.Text();
    // The search goes on behind the mask; otherwise a secret such as "*" would be found in the
    // mask again and again.
    for (const std::string& secret : secrets)
      for (size_t at = 0; (at = text.find(secret, at)) != text.npos; at += Mask.size())
        text.replace(at, secret.size(), Mask);
    value = std::move(text);
  } else if (value.IsList()) {
    for (Value& item : value.MakeList()) Hide(item);
  } else if (value.IsObject()) {
    for (auto& [name, member] : value.MakeObject())
      if (NamesASecret(name)) member = Mask;
      else Hide(member);
  }
}

// Stays open. Where it can't be written, the game goes on without it.
class LogFile {
 public:
  void Append(const fs::path& folder, const std::string& line) {
    std::error_code ignored;
    // The first line opens the file too, because _folder starts out empty and Write lets no empty
    // folder through.
    if (folder != _folder) Open(folder, std::ios::app);
    if (_size + line.size() > EventLog::MostBytes) {
      // Closed first, since some systems don't rename an open file. If the renaming fails, the
      // truncation below still keeps the file within its limit.
      _stream.close();
      fs::rename(folder / "events.log", folder / "events.old.log", ignored);
      Open(folder, std::ios::trunc);
    }
    _stream << line << std::flush;
    _size += line.size();
  }

 private:
  void Open(const fs::path& folder, std::ios::openmode mode) {
    _folder = folder;
    _stream = std::ofstream(folder / "events.log", mode);
    std::error_code error;
    // What earlier runs left in the file counts towards the limit.
    _size = size_t(fs::file_size(folder / "events.log", error));
    if (error) _size = 0;
  }

  fs::path _folder;
  std::ofstream _stream;
  size_t _size = 0;
};

// Takes lines to the file, in their order. While the disk hangs it keeps a file's worth of them and drops the rest.
class Writer {
 public:
  ~Writer() {
    {
      std::lock_guard lock(_mutex);
      _ending = true;
    }
    _changed.notify_all();
    // Run returns only once the queue is empty, so this waits for the remaining lines.
    _thread.join();
  }

  void Add(fs::path folder, std::string line, bool wait) {
    std::unique_lock lock(_mutex);
    // _unwritten includes the line that is being written, so the limit also holds while the disk
    // hangs.
    if (_unwritten + line.size() > EventLog::MostBytes) return;
    _unwritten += line.size();
    _lines.emplace_back(std::move(folder), std::move(line));
    // Writer and waiting callers share one condition, so waking just one could wake the wrong one.
    _changed.notify_all();
    if (wait) _changed.wait(lock, [this] { return _unwritten == 0; });
  }

 private:
  void Run() {
    LogFile file;
    std::unique_lock lock(_mutex);
    while (true) {
      _changed.wait(lock, [this] { return _ending || !_lines.empty(); });
      if (_lines.empty()) return;
      const auto [folder, line] = std::move(_lines.front());
      _lines.pop_front();
      // Unlocked during the writing, so that Add never waits for the disk unless it was asked to.
      lock.unlock();
      file.Append(folder, line);
      lock.lock();
      _unwritten -= line.size();
      _changed.notify_all();
    }
  }

  std::mutex _mutex;
  std::condition_variable _changed;
  std::deque<std::pair<fs::path, std::string>> _lines;
  size_t _unwritten = 0;  // bytes
  bool _ending = false;
  // Must stay the last member: the thread starts at once and uses those above, which have to exist
  // by then.
  std::thread _thread{&Writer::Run, this};
};

}  // namespace

void EventLog::KeepSecret(const std::string& text) {
  // An empty text would be found at every position, and the loop in Hide would never end.
  if (!text.empty()) secrets.insert(text);
}

Value EventLog::WithoutSecrets(const Value& value) {
  Value copy = value;
  Hide(copy);
  return copy;
}

void EventLog::Write(std::string_view call, const Value& arguments) {
  const fs::path folder = engine::Preferences::Folder();
  if (folder.empty()) return;
  constexpr engine::JsonStyle Style{.AsciiOnly = true, .PointZero = true};
  Value entry = Value::Members{{"utc", int64_t(Clock::Utc())}, {"frame", Clock::Frame()}, {"call", call}};
  if (!arguments.IsNull()) entry.Set("with", arguments);
  std::string line = WriteJson(entry, Style);
  if (line.size() > LongestLine) {
    // The size given is that of the full line, not of the arguments alone.
    entry.Set("with", format("({} bytes)", line.size()));
    line = WriteJson(entry, Style);
  }
  static Writer writer;
  writer.Add(folder, line + '\n', Clock::Stepped());
}
