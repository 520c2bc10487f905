// ./test match [SCENE] [COUNT] [idle]: plays matches by the hand, several at once and each in a process of its own, and
// says how they went; `short` marks what misses its aim. With `idle` the player does nothing. The last one's folder,
// build/match/COUNT, tells in track.csv where everybody was.
//
// With CALLERS=1 in the environment, callers.txt in each match's folder says who called operator new in frames in which
// nothing was made.
#include <cstdio>
#include <fstream>
#include <mutex>

#include "app/Program.h"
#include "bench/Callers.h"
#include "bench/SideBySide.h"
#include "bench/match/Watch.h"
#include "engine/data/Files.h"
#include "engine/data/Records.h"

namespace fs = std::filesystem;

namespace {

const fs::path Folder = "build/match";
constexpr int Sample = 50;  // matches; of fewer, only the ends and the faults are judged

MatchFigures Play(const std::string& scene, int seed, bool idle) {
  const fs::path run = Folder / std::to_string(seed);
  fs::remove_all(run);
  fs::create_directories(run);
  std::ofstream(run / "script.txt") << (idle ? std::string("wait 9999\n") : "fight\n");
  const std::string command = format(
      "timeout 900 '{0}' --watch {1} --scene '{2}' --seed {3} --offscreen 432x960 --no-drawing --step 0.0333333 "
      "--script {1}/script.txt >{1}/output.txt 2>&1",
      fs::read_symlink("/proc/self/exe").string(), run.string(), scene, seed);
  const bool ended = std::system(command.c_str()) == 0;
  MatchFigures figures;
  if (fs::exists(run / "figures.json")) engine::FromJson(engine::ReadFile(run / "figures.json"), figures);
  if (!ended) {
    std::string output = engine::ReadFile(run / "output.txt");
    output.erase(output.find_last_not_of('\n') + 1);
    figures.Faults.push_back("it ended with: " + output.substr(output.rfind('\n') + 1));
  }
  return figures;
}

// --watch FOLDER, then the game's own options.
int RunWatched(int count, char** arguments) {
  const fs::path run = arguments[2];
  MatchWatch::Begin(run);
  if (std::getenv("CALLERS")) Callers::Watch();
  const int result = RunProgram(count - 2, arguments + 2);
  if (std::getenv("CALLERS")) std::ofstream(run / "callers.txt") << Callers::Report();
  std::ofstream(run / "figures.json") << engine::ToJson(MatchWatch::Seen());
  return result;
}

}  // namespace

int main(int count, char** arguments) {
  if (count > 2 && arguments[1] == std::string_view("--watch")) return RunWatched(count, arguments);
  std::string scene = "PVP_Scene";
  int matches = 100;
  bool idle = false;
  for (std::string_view word : std::span(arguments + 1, size_t(count - 1))) {
    if (word == "idle") idle = true;
    else if (isdigit(word[0])) matches = std::atoi(word.data());
    else scene = word;
  }

  std::vector<MatchFigures> all(static_cast<size_t>(matches));
  std::mutex printing;
  SideBySide(matches, std::thread::hardware_concurrency(), [&](int match) {
    const MatchFigures one = all[size_t(match)] = Play(scene, match + 1, idle);
    std::lock_guard lock(printing);
    std::printf(
        "  %3d: %s in %.0f s, kills %d : %d, the player's %d, died %d, friendly fire %d, idle up to %.0f s, "
        "moving %.0f %%, firing %.0f %%, %.0f x real time, %.1f %% of frames allocate, %d draws\n",
        match + 1,
        !one.Ended ? "no end"
        : one.Won  ? "won"
                   : "lost",
        one.Seconds, one.Kills.empty() ? 0 : one.Kills[0], one.Kills.size() < 2 ? 0 : one.Kills[1], one.PlayerKills,
        one.PlayerDeaths, one.FriendlyKills, one.LongestIdle, one.Moving * 100, one.Firing * 100, one.Speed,
        one.Allocating * 100, one.Draws);
    for (const std::string& fault : one.Faults) std::printf("       fault: %s\n", fault.c_str());
    std::fflush(stdout);
  });

  int ended = 0, won = 0, inTime = 0, faulty = 0, draws = 0, triangles = 0;
  for (const MatchFigures& one : all) {
    ended += one.Ended;
    won += one.Won;
    inTime += one.Ended && one.Seconds >= 120 && one.Seconds <= 300;
    faulty += !one.Faults.empty();
    draws = std::max(draws, one.Draws);
    triangles = std::max(triangles, one.Triangles);
  }
  const bool few = matches < Sample;
  bool meetsAims = true;
  std::string line = scene + ":";
  auto say = [&](bool meets, const std::string& figure) {
    line += format(" {}{},", figure, meets ? "" : " short");
    meetsAims &= meets;
  };
  say(ended == matches, format("{} of {} ended", ended, matches));
  say(few || inTime * 2 > matches, format("{} within two to five minutes", inTime));
  say(few || idle || (won * 2 >= matches && won * 5 <= matches * 4), format("{} won", won));
  say(!faulty, format("{} with faults", faulty));
  say(draws <= 200, format("{} draws", draws));
  say(triangles <= 250'000, format("{} triangles", triangles));
  line.pop_back();
  std::printf("%s\nmatch: %d passed, %d failed\n", line.c_str(), matches - faulty, faulty);
  return !meetsAims;
}
