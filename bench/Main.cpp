/*
 * Runs each row in a forked child, so that a crash or leftover state doesn't reach the next one.
 * The child starts the engine on a temporary player folder, calls the row's function, prints the
 * figure beside its aim and hands the result back as its exit code. The parent waits before it
 * forks again, so the children can use the same folder in turn, and it returns 1 if a chosen row
 * missed its aim.
 */
#include "Game.h"
#include "bench/Bench.h"

#include <sys/wait.h>
#include <unistd.h>

#include <cmath>
#include <cstdio>
#include <filesystem>
#include <string_view>

#include "engine/Engine.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/scene/Scene.h"

namespace {

struct Row {
  const char* Name;
  double (*Measure)();
  enum { AtMost, AtLeast } Side;
  double Aim;
  const char* Unit;
};

const Row Rows[] = {
    {"10,000 components with an OnFrame", &FrameOfComponents, Row::AtMost, 1.5, "x a loop of virtual calls"},
    {"10,000 waiting routines", &FrameOfRoutines, Row::AtMost, 3, "x resuming bare coroutines"},
    {"loading a scene of 5,000 objects", &LoadingAScene, Row::AtMost, 3, "x parsing its JSON"},
    {"a ray cast", &RayCasts, Row::AtMost, 1.2, "x the same on Bullet alone"},
    {"30 animated soldiers", &SoldiersAnimated, Row::AtLeast, 40, "x real time"},
    {"a fight of 30 soldiers", &SoldiersFighting, Row::AtLeast, 20, "x real time"},
    {"a frame in which nothing is created", &AllocationsAFrame, Row::AtMost, 0, "calls of operator new"},
    {"a match of 4 against 4", &MatchOfEight, Row::AtLeast, 25, "x real time"},
    {"a match of 10 against 10", &MatchOfTwenty, Row::AtLeast, 10, "x real time"},
    {"drawing: the post effects", &ShareOfPostEffects, Row::AtMost, 0.25, "of the highest quality's"},
    {"drawing: the lowest quality", &LowestQuality, Row::AtMost, 0.6, "x the highest"},
    {"opening a page of the menu", &OpeningAPage, Row::AtMost, 3, "x its still frame"},
    {"start-up to the menu", &StartingUp, Row::AtMost, 1, "seconds"},
};

// False when it falls short. Leaves this process with a game that has been played: the next row needs another.
bool Measure(const Row& row) {
  const auto player = std::filesystem::temp_directory_path() / "game-bench";
  engine::Log::SetLeast(engine::LogLevel::Warning);
  engine::StartEngine({.PlayerFolder = player, .Content = {}});
  RegisterGame();
  engine::Clock::SetStep(0.02);
  engine::Random::Seed(1);

  // 1.504 becomes 1.5 and meets an aim of at most 1.5; 1.506 becomes 1.51 and falls short.
  const double figure = std::round(row.Measure() * 100) / 100;  // as it is printed
  engine::StopEngine();
  std::filesystem::remove_all(player);
  const bool reached = row.Side == Row::AtMost ? figure <= row.Aim : figure >= row.Aim;
  std::printf("%-40s %6.2f   aim %s %-4g %-28s%s\n", row.Name, figure, row.Side == Row::AtMost ? "<=" : ">=", row.Aim,
              row.Unit, reached ? "" : "short");
  return reached;
}

}  // namespace

// bench [NAME]: measures every row, or those whose names hold NAME.
int main(int count, char** arguments) {
  bool allReached = true;
  // An empty text is found in each name, so without an argument all rows run.
  const std::string_view wanted = count > 1 ? arguments[1] : "";
  for (const Row& row : Rows) {
    if (std::string_view(row.Name).find(wanted) == std::string_view::npos) continue;
    const pid_t child = fork();
    if (child == 0) {
      const bool reached = Measure(row);
      // _Exit doesn't flush stdio, so a row still in the buffer would be lost.
      std::fflush(stdout);
      std::_Exit(reached ? 0 : 1);
    }
    int status = 0;
    waitpid(child, &status, 0);
    if (!WIFEXITED(status)) std::printf("%-40s crashed\n", row.Name);
    // Text still buffered at the next fork would be copied into the child and printed twice.
    std::fflush(stdout);
    // status is 0 only after a normal exit with code 0, so a crash counts as a miss.
    allReached &= status == 0;
  }
  return allReached ? 0 : 1;
}
