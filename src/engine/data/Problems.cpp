#include "engine/data/Problems.h"

#include "engine/base/Log.h"

namespace engine {

namespace {
std::vector<std::string>* collected = nullptr;
}

void Problems::CollectInto(std::vector<std::string>* list) { collected = list; }

void Problems::Add(int line, std::string_view text) {
  ++_count;
  std::string message = line > 0 ? format("{}:{}: {}", _file, line, text) : format("{}: {}", _file, text);
  if (collected) collected->push_back(std::move(message));
  else Log::Warning(message);
}

void Problems::AddUnknown(int line, std::string_view text, std::string_view given,
                          std::span<const std::string_view> candidates) {
  std::string_view near = Nearest(given, candidates.data(), candidates.data() + candidates.size());
  Add(line, near.empty() ? std::string(text) : format("{}; did you mean \"{}\"?", text, near));
}

void Problems::AddUnknown(int line, std::string_view text, std::string_view given,
                          const std::vector<std::string>& candidates) {
  const std::vector<std::string_view> views(candidates.begin(), candidates.end());
  AddUnknown(line, text, given, std::span(views));
}

}  // namespace engine
