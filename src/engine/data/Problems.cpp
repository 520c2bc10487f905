/*
 * Puts the file's name and, when it is above zero, the line before each problem's text and hands
 * the result on: to the log, or to the one list that CollectInto has set.
 */
#include "engine/data/Problems.h"

#include "engine/base/Log.h"

namespace engine {

namespace {
// Not owned: the list must live until CollectInto gets null or another list.
std::vector<std::string>* collected = nullptr;
}

LineError::LineError(int line, const std::string& text)
    : std::runtime_error(format("line {}: {}", line, text)), Line(line), Text(text) {}

std::string FaultIn(std::string_view file, const std::exception& error) {
  auto* at = dynamic_cast<const LineError*>(&error);
  return at ? format("{}:{}: {}", file, at->Line, at->Text) : format("{}: {}", file, error.what());
}

void Problems::CollectInto(std::vector<std::string>* list) { collected = list; }

void Problems::Add(int line, std::string_view text) {
  ++_count;
  Report(line > 0 ? format("{}:{}: {}", _file, line, text) : format("{}: {}", _file, text));
}

void Problems::Report(std::string message) {
  if (collected) collected->push_back(std::move(message));
  else Log::Warning(message);
}

void Problems::AddUnknown(int line, std::string_view text, std::string_view given,
                          std::span<const std::string_view> candidates) {
  Add(line, std::string(text) + Suggest(given, candidates));
}

void Problems::AddUnknown(int line, std::string_view text, std::string_view given,
                          const std::vector<std::string>& candidates) {
  // The views point into candidates, which outlives this call, so no text is copied.
  const std::vector<std::string_view> views(candidates.begin(), candidates.end());
  AddUnknown(line, text, given, std::span(views));
}

}  // namespace engine
