/*
 * Gathers the call stacks of one frame and files them by their callers if the frame turns out to
 * have made nothing. Watch has operator new call Note, which writes into a fixed array; BeginFrame
 * empties it, and EndFrame judges the frame and moves the stacks into places, which Report prints
 * with names from addr2line. Without Watch, EndFrame still judges but has no stacks to file.
 */
#include "bench/Callers.h"

#include <dlfcn.h>
#include <execinfo.h>
#include <unistd.h>

#include <array>
#include <atomic>
#include <map>
#include <set>
#include <vector>

#include "Common.h"
#include "bench/Bench.h"
#include "engine/scene/Lifecycle.h"

namespace {

constexpr int Depth = 28, Skipped = 2;  // the listener and operator new

struct Call {
  std::array<void*, Depth> Stack;
  int Length;
};
// Fixed in size, because Note must not allocate; of a frame with 600 calls the first 512 are kept.
std::array<Call, 512> calls;  // of this frame
std::atomic<int> count = 0;

std::map<std::vector<void*>, std::set<double>> places;  // by the callers: the times of the frames, in seconds

struct {
  long Allocations = 0;
  int64_t Births = 0;
  uint32_t LastId = 0;
} atStart;  // of this frame

void Note() {
  static thread_local bool busy = false;  // the first backtrace loads a library
  if (std::exchange(busy, true)) return;
  // The atomic step gives each thread a slot of its own. The count runs on past the array's end,
  // so EndFrame clamps it.
  const int at = count++;
  if (at < std::ssize(calls)) calls[size_t(at)].Length = backtrace(calls[size_t(at)].Stack.data(), Depth);
  busy = false;
}

// What addr2line says of each address: function and line, and those that it is inlined in.
std::map<void*, std::string> NamesOf(const std::set<void*>& addresses) {
  std::map<std::string, std::vector<std::pair<void*, std::string>>> files;  // addresses there, and their offsets
  for (void* address : addresses) {
    Dl_info in{};
    if (!dladdr(address, &in)) continue;
    // A stack holds return addresses; one byte back lies inside the call, so that its own line is
    // named. Base 0x1000 and address 0x1235 give 0x234.
    const auto offset = static_cast<char*>(address) - static_cast<char*>(in.dli_fbase) - 1;
    files[in.dli_fname].push_back({address, format("{:#x}", offset)});
  }
  std::map<void*, std::string> names;
  for (const auto& [file, places] : files) {
    std::string command = format("addr2line -aCfpi -e '{}'", file);
    for (const auto& place : places) command += " " + place.second;
    FILE* answer = popen(command.c_str(), "r");
    if (!answer) continue;
    char line[4096];
    const std::string unknown = file + "\n";
    // A line with an address moves on to the next place; those after it are inlined there and join
    // the same text.
    for (int i = -1; fgets(line, sizeof line, answer);) {
      std::string_view text = line;
      if (text.starts_with("0x")) ++i, text.remove_prefix(text.find(' ') + 1);
      if (text.starts_with("??")) text = unknown;
      if (text.find("/c++/1") == text.npos) names[places[size_t(i)].first] += format("  {}", text);
    }
    pclose(answer);
  }
  return names;
}

}  // namespace

void Callers::Watch() { SetAllocationListener(&Note); }

void Callers::BeginFrame() {
  count = 0;
  atStart = {Allocations(), engine::Lifecycle::Births(), engine::Referable().Id()};
}

bool Callers::EndFrame(bool counts) {
  const int seen = std::min(count.load(), int(calls.size()));
  // Each new Referable takes the next id: after 7 at the start, 8 here means that none was made
  // between.
  if (Allocations() == atStart.Allocations || engine::Lifecycle::Births() != atStart.Births ||
      engine::Referable().Id() != atStart.LastId + 1)
    return false;
  if (!counts) return true;
  for (const Call& call : std::span(calls).first(size_t(seen)))
    places[{call.Stack.begin() + std::min(Skipped, call.Length), call.Stack.begin() + call.Length}].insert(
        Clock::Real());
  return true;
}

std::string Callers::Report() {
  // Comes first, since building the text allocates too.
  SetAllocationListener(nullptr);
  std::vector<std::pair<std::vector<void*>, std::set<double>>> sorted(places.begin(), places.end());
  std::ranges::stable_sort(sorted, std::ranges::greater(), [](const auto& entry) { return entry.second.size(); });
  std::set<void*> addresses;
  for (const auto& entry : sorted) addresses.insert(entry.first.begin(), entry.first.end());
  const std::map<void*, std::string> names = NamesOf(addresses);
  std::string text;
  for (const auto& [stack, times] : sorted) {
    text += format("--- {} frames, at", times.size());
    for (double time : times) text += format(" {:.2f}", time);
    text += '\n';
    for (void* address : stack)
      if (names.contains(address)) text += names.at(address);
  }
  return text;
}
