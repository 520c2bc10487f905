#include <cstdio>
#include <filesystem>
#include <string>
#include <vector>

#include "bench/Bench.h"
#include "engine/base/Text.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"

namespace {

namespace fs = std::filesystem;

struct Step {
  std::string Name;
  double Seconds;
};

struct Start {
  std::vector<Step> Steps;
  double Seconds = 0;  // until the program has drawn the menu and ended
};

// One start of the real program for a new player, timed by the arrival of its log lines. A step lasts until the next
// one begins, so the frames between them count too; they follow at once, where a display of 60 Hz would add about 0.3 s
// of waiting. No steps when it failed.
Start Measure(const fs::path& folder) {
  fs::remove_all(folder);
  fs::create_directories(folder);
  engine::ReplaceFile(folder / "script.txt", "until scene MainMenu\n");
  const std::string command = engine::format(
      "'{0}' --offscreen 540x960 --step 0.02 --scene MainMenu --player '{1}' --script '{1}/script.txt' 2>&1", PROGRAM,
      folder.string());

  Start start{{{"the program, its first scene and the SDK", 0}}};
  const double begin = Now();
  double last = begin;
  auto endStep = [&] {
    double now = Now();
    start.Steps.back().Seconds = now - last;
    last = now;
  };
  FILE* output = popen(command.c_str(), "r");
  if (!output) return {};
  for (char buffer[1024]; std::fgets(buffer, sizeof buffer, output);) {
    constexpr std::string_view Mark = "[#AC] ";
    std::string line = buffer, next;
    if (size_t mark = line.find(Mark), end = line.find(" START"); mark != line.npos && end != line.npos)
      next = line.substr(mark + Mark.size(), end - mark - Mark.size());
    if (line.find("AppRoot Init END") != line.npos) next = "AppVersionResolver";
    if (line.find("AppLoader END") != line.npos) next = "loading the menu, its first picture, the end";
    if (next.empty()) continue;
    endStep();
    start.Steps.push_back({next, 0});
  }
  if (pclose(output) != 0) return {};
  endStep();
  start.Seconds = last - begin;
  return start;
}

}  // namespace

// Seconds from the program's start to its menu, the best of three; prints what each step took.
double StartingUp() {
  Start best{{}, 1e9};
  for (int run = 0; run < 3; ++run)
    if (Start start = Measure(engine::Preferences::Folder() / "new");
        !start.Steps.empty() && start.Seconds < best.Seconds)
      best = start;
  for (const Step& step : best.Steps) std::printf("  %-45s %6.3f s\n", step.Name.c_str(), step.Seconds);
  return best.Seconds;
}
