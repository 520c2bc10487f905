#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/base/Text.h"

namespace engine {

class Referable;

enum class LogLevel { Info, Warning, Error, Exception };

struct LogMessage {
  LogLevel Level;
  std::string Text;     // as given, colour tags included
  std::string Context;  // path of the object it is about, or empty
};

// The program's log: one line a message on the standard error stream, and to every hook. Any thread may write.
class Log {
 public:
  static void Info(std::string_view text, const Referable* context = nullptr) { Write(LogLevel::Info, text, context); }
  static void Warning(std::string_view text, const Referable* context = nullptr) {
    Write(LogLevel::Warning, text, context);
  }
  static void Error(std::string_view text, const Referable* context = nullptr) {
    Write(LogLevel::Error, text, context);
  }
  // The error in flight, inside a catch block.
  static void Caught(const Referable* context = nullptr);

  // Hooks see every message, on the thread that wrote it. The number removes the hook again.
  static int AddHook(std::function<void(const LogMessage&)> hook);
  static void RemoveHook(int number);
  static void SetLeast(LogLevel level);  // what goes to the stream; hooks see all

 private:
  static void Write(LogLevel level, std::string_view text, const Referable* context);
};

}  // namespace engine
