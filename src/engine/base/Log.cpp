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
std::string PathOf(const Referable& thing);

namespace {

std::mutex mutex;
std::atomic<LogLevel> least = LogLevel::Info;

using HookMap = std::map<int, std::function<void(const LogMessage&)>>;
std::shared_ptr<const HookMap>& TheHooks() {
  static auto* hooks = new std::shared_ptr<const HookMap>(std::make_shared<HookMap>());
  return *hooks;
}

// Colour tags are for the console; a terminal would show them as they stand.
std::string WithoutColors(std::string text) {
  for (std::string_view tag : {"<color=", "</color"})
    for (size_t at = 0, end; (at = text.find(tag, at)) != text.npos && (end = text.find('>', at)) != text.npos;)
      text.erase(at, end + 1 - at);
  return text;
}

}  // namespace

void Log::Write(LogLevel level, std::string_view text, const Referable* context) {
  LogMessage message{level, std::string(text), context ? PathOf(*context) : std::string()};
  std::shared_ptr<const HookMap> hooks;
  {
    std::lock_guard lock(mutex);
    hooks = TheHooks();
    if (level >= least) {
      static constexpr const char* Names[] = {"", "warning: ", "error: ", "error: "};
      std::string line = Names[int(level)] + WithoutColors(message.Text);
      if (!message.Context.empty()) line += "  (" + message.Context + ")";
      line += '\n';
      std::fwrite(line.data(), 1, line.size(), stderr);
    }
  }
  for (const auto& [number, hook] : *hooks) hook(message);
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
