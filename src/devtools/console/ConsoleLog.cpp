/*
 * Gathers log messages in two steps, so that a thread that logs does little work. Receive, the
 * hook, appends the text to a shared buffer under the mutex; Entries later cuts that buffer up,
 * and Take turns each piece into an entry with coloured parts, merges repeats and counts it by
 * level. The counters and Clear go through Entries first, so they include what is still waiting.
 * Take runs with the mutex held and must not call Receive or Entries.
 */
#include "devtools/console/ConsoleLog.h"

#include <cstdio>
#include <mutex>
#include <optional>

using engine::LogLevel;
using engine::LogMessage;

namespace {

std::mutex mutex;
// What came from any thread since the console last looked, in one text that has its room from the start.
struct Arrival {
  LogLevel Level;
  // In bytes of arrivedText, where messages stand one behind the other without separators.
  size_t Length;
};
std::vector<Arrival> arrived;
std::string arrivedText;
std::deque<ConsoleLog::Entry> entries;
int counts[4];

std::optional<Color> ColorNamed(std::string_view name) {
  static constexpr std::pair<std::string_view, uint32_t> Names[] = {
      {"red", 0xff5a4d},    {"green", 0x6fd06f}, {"blue", 0x6fa8ff},    {"yellow", 0xffe066},
      {"orange", 0xffb02e}, {"cyan", 0x66e0ff},  {"magenta", 0xff7ad9}, {"purple", 0xb98cff},
      {"white", 0xffffff},  {"grey", 0xa0a0a0},  {"gray", 0xa0a0a0},    {"lime", 0xa6ff4d},
  };
  std::optional<uint32_t> rgb;
  for (auto [known, value] : Names)
    if (name == known) rgb = value;
  // #ffb02e is read as 0xffb02e, which gives 255, 176 and 46 of 255. What follows the sixth digit
  // is ignored.
  if (name.starts_with('#') && name.size() >= 7)
    rgb = uint32_t(std::strtoul(std::string(name.substr(1, 6)).c_str(), nullptr, 16));
  if (!rgb) return {};
  return Color{float(*rgb >> 16 & 255) / 255, float(*rgb >> 8 & 255) / 255, float(*rgb & 255) / 255, 1};
}

void Take(LogLevel level, std::string_view whole) {
  ++counts[int(level)];
  ConsoleLog::Entry entry{level, {}, ConsoleLog::Split(whole)};
  for (const ConsoleLog::Part& part : entry.Parts) entry.Text += part.Text;
  // Text has no colour tags, so a repeat in other colours counts too, and the first one's colours
  // stay.
  if (!entries.empty() && entries.back().Text == entry.Text && entries.back().Level == entry.Level) {
    ++entries.back().Count;
    return;
  }
  entries.push_back(std::move(entry));
  if (entries.size() > ConsoleLog::Most) entries.pop_front();
}

void Receive(const LogMessage& message) {
  std::lock_guard lock(mutex);
  // With 500 messages waiting the oldest 250 go, and these are never counted. Dropping half at
  // once spares moving the text again for each further message.
  if (arrived.size() >= ConsoleLog::Most) {
    size_t length = 0;
    for (size_t i = 0; i < ConsoleLog::Most / 2; ++i) length += arrived[i].Length;
    arrivedText.erase(0, length);
    arrived.erase(arrived.begin(), arrived.begin() + ConsoleLog::Most / 2);
  }
  const size_t start = arrivedText.size();
  arrivedText += message.Text;
  if (!message.Context.empty()) arrivedText.append("  (").append(message.Context).append(")");
  arrived.push_back({message.Level, arrivedText.size() - start});
}

}  // namespace

void ConsoleLog::Start() {
  arrived.reserve(Most);
  arrivedText.reserve(Most * 100);
  Log::AddHook(&Receive);
}

void ConsoleLog::PrintLocal(std::string_view text) {
  std::fprintf(stderr, "%.*s\n", int(text.size()), text.data());
  Receive({LogLevel::Info, std::string(text), ""});
}

std::deque<ConsoleLog::Entry>& ConsoleLog::Entries() {
  std::lock_guard lock(mutex);
  size_t start = 0;
  for (auto [level, length] : arrived) {
    Take(level, std::string_view(arrivedText).substr(start, length));
    start += length;
  }
  arrived.clear();
  arrivedText.clear();
  return entries;
}

void ConsoleLog::Clear() {
  // Entries takes over what is waiting, so that goes too. It also raises the counts, which is why
  // they are zeroed afterwards.
  Entries().clear();
  std::fill(std::begin(counts), std::end(counts), 0);
}

int ConsoleLog::Warnings() { return Entries(), counts[int(LogLevel::Warning)]; }
int ConsoleLog::Errors() { return Entries(), counts[int(LogLevel::Error)] + counts[int(LogLevel::Exception)]; }

std::vector<ConsoleLog::Part> ConsoleLog::Split(std::string_view text) {
  std::vector<Part> parts;
  // The bottom element means no colour and is never popped, so back() is valid even after a stray
  // closing tag.
  std::vector<std::optional<Color>> colors{std::nullopt};
  auto add = [&](std::string_view piece) {
    if (!piece.empty()) parts.push_back({std::string(piece), colors.back()});
  };
  size_t begin = 0;
  for (size_t at = 0; (at = text.find('<', at)) != text.npos; ++at) {
    size_t end = text.find('>', at);
    if (end == text.npos) break;
    std::string_view tag = text.substr(at + 1, end - at - 1);
    std::optional<Color> color = tag.starts_with("color=") ? ColorNamed(tag.substr(6)) : std::nullopt;
    bool closes = tag == "/color" && colors.size() > 1;
    // Such a tag stays in the text, since begin isn't moved past it.
    if (!color && !closes) continue;
    add(text.substr(begin, at - begin));
    if (color) colors.push_back(color);
    else colors.pop_back();
    begin = end + 1;
    at = end;
  }
  add(text.substr(begin));
  return parts;
}
