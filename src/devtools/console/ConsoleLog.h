#pragma once

#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "Common.h"

// The last messages of the log, ready to be shown.
class ConsoleLog {
 public:
  // Colours stand in messages as <color=yellow> or <color=#ffb02e> ... </color>.
  struct Part {
    std::string Text;
    std::optional<engine::Color> Color;
  };
  struct Entry {
    engine::LogLevel Level;
    std::string Text;         // without colour tags; with its context
    std::vector<Part> Parts;  // the same text
    int Count = 1;            // it came that often in a row
    float Height = 0;         // as it was last shown
  };
  static constexpr size_t Most = 500;

  static void Start();  // keeps messages from now on
  // For what must stay on the device, such as the player's save: to the console and the error stream, past all hooks.
  static void PrintLocal(std::string_view text);
  static std::deque<Entry>& Entries();  // takes over what came since the last call; for the main thread
  static void Clear();
  static int Warnings();  // since the last Clear
  static int Errors();    // exceptions too
  static std::vector<Part> Split(std::string_view text);
};
