#pragma once

#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Why a file can't be read, and in which line. Its what() begins with "line 3: ".
class LineError : public std::runtime_error {
 public:
  LineError(int line, const std::string& text);
  int Line;
  std::string Text;
};

// "content/scenes/Yard.json:3: a comma is missing", for an error that reading the file threw.
std::string FaultIn(std::string_view file, const std::exception& error);

// What was found wrong in one content file. While the game runs each problem is a warning in the log; the content check
// collects them.
class Problems {
 public:
  explicit Problems(std::string file) : _file(std::move(file)) {}

  void Add(int line, std::string_view text);
  // "... has no field LowerTme; did you mean LowerTime?" when a candidate is near.
  void AddUnknown(int line, std::string_view text, std::string_view given,
                  std::span<const std::string_view> candidates);
  void AddUnknown(int line, std::string_view text, std::string_view given, const std::vector<std::string>& candidates);
  int Count() const { return _count; }

  static void Report(std::string message);
  // From now on all problems go into this list instead of the log; null logs them again.
  static void CollectInto(std::vector<std::string>* list);

 private:
  std::string _file;
  int _count = 0;
};

}  // namespace engine
