#include "engine/base/Log.h"

#include <atomic>
#include <cstdio>
#include <exception>
#include <map>
#include <memory>
#include <mutex>

#include "engine/base/Ref.h"

namespace engine {

// Says where a thing stands, for log lines; defined where objects are known.
void AppendPath(std::string& text, const Referable& thing);

namespace {

std::mutex mutex;
std::atomic<LogLevel> least = LogLevel::Info;

using HookMap = std::map<int, std::function<void(const LogMessage&)>>;
std::shared_ptr<const HookMap>& TheHooks() {
  static auto* hooks = new std::shared_ptr<const HookMap>(std::make_shared<HookMap>());
  return *hooks;
}

// Colour tags are for the console; a terminal would show them as they stand.
void EraseColors(std::string& text) {
  for (std::string_view tag : {"<color=", "</color"})
    for (size_t at = 0, end; (at = text.find(tag, at)) != text.npos && (end = text.find('>', at)) != text.npos;)
      text.erase(at, end + 1 - at);
}

// Guarded by the mutex. They keep their room, so that a line in the middle of a fight asks for no memory.
struct Room {
  LogMessage Message;
  std::string Line;
};
Room& TheRoom() {
  static auto* room = new Room{{LogLevel::Info, std::string(256, 0), std::string(256, 0)}, std::string(512, 0)};
  return *room;
}

}  // namespace

void Log::Write(LogLevel level, std::string_view text, const Referable* context) {
  std::unique_lock lock(mutex);
  LogMessage message = std::move(TheRoom().Message);  // borrowed: a hook or another thread may write meanwhile
  message.Level = level;
  message.Text = text;
  message.Context.clear();
  if (context) AppendPath(message.Context, *context);
  const std::shared_ptr<const HookMap> hooks = TheHooks();
  if (level >= least) {
    static constexpr const char* Names[] = {"", "warning: ", "error: ", "error: "};
    std::string& line = TheRoom().Line;
    EraseColors(line.assign(Names[int(level)]).append(text));
    if (!message.Context.empty()) line.append("  (").append(message.Context).append(")");
    line += '\n';
    std::fwrite(line.data(), 1, line.size(), stderr);
  }
  lock.unlock();
  for (const auto& [number, hook] : *hooks) hook(message);
  lock.lock();
  TheRoom().Message = std::move(message);
}

void Log::Caught(const Referable* context) {
  try {
    throw;
  } catch (const std::exception& error) {
    Write(LogLevel::Exception, error.what(), context);
  } catch (...) {
    Write(LogLevel::Exception, "An error without a text", context);
  }
}

int Log::AddHook(std::function<void(const LogMessage&)> hook) {
  static int last = 0;
  std::lock_guard lock(mutex);
  auto hooks = std::make_shared<HookMap>(*TheHooks());
  (*hooks)[++last] = std::move(hook);
  TheHooks() = hooks;
  return last;
}

void Log::RemoveHook(int number) {
  std::lock_guard lock(mutex);
  auto hooks = std::make_shared<HookMap>(*TheHooks());
  hooks->erase(number);
  TheHooks() = hooks;
}

void Log::SetLeast(LogLevel level) { least = level; }

}  // namespace engine
