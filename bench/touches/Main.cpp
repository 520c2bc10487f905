// ./test touches [MINUTES] [SEED]: fumbles (src/app/Fumbler.h) through the menu and every scene for so many minutes of
// game time, under the sanitizers. Three players do it at once, each on a save that lives on: their program is killed
// every few minutes and started again, as a player starts it or in the next scene. A line tells where each run was.
//
// Ends with 1 on a crash, a logged error, lost progress, or a screen without a way on. `./test touches again RUN`
// repeats a run; its output and last picture stand in build/touches/RUN.
#include <sys/wait.h>

#include <csignal>
#include <cstdio>
#include <fstream>
#include <mutex>

#include "Common.h"
#include "app/Program.h"
#include "bench/SideBySide.h"
#include "bench/touches/Watch.h"
#include "engine/Engine.h"
#include "engine/data/Files.h"
#include "tests/core/network/TimeServer.h"

namespace fs = std::filesystem;

namespace {

const fs::path Folder = "build/touches";
constexpr int Players = 3, Shortest = 60, Longest = 240;  // seconds of a run
// With which they begin: nothing, one location behind him, all of them.
const char* const Saves[Players] = {"", "tests/saves/depot", "tests/saves/schema-2"};
constexpr std::string_view FirstGift[Players] = {"", "", "locations.open_all"}, Gift = "user.add_money 1000";

std::vector<std::string> Places() {
  engine::StartEngine({});
  std::vector<std::string> places = Scenes::List();
  engine::StopEngine();
  std::erase_if(places, [](const std::string& name) {
    return name == "Boot" || name == "AppLoad" || name == "SceneLoader";  // they only lead to others
  });
  return places;
}

// The line that begins with it, or nothing.
std::string LineWith(std::string_view sign, std::string_view output) {
  const size_t at = output.find(sign);
  return at == output.npos ? "" : std::string(output.substr(at, output.find('\n', at) - at));
}

// What a run has done that it shouldn't; or nothing.
std::string Fault(int status, std::string_view output) {
  for (std::string_view sign : {"ERROR: AddressSanitizer", "runtime error: ", "error: "})
    if (std::string line = LineWith(sign, output); !line.empty()) return line;
  return WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL ? "" : "it ended by itself";
}

struct Run {
  int Seed, Seconds;
  std::string Scene;  // empty: as a player starts it
  std::string Gift;   // a line for the console, once the save is loaded

  fs::path Home() const { return Folder / std::to_string(Seed); }
};

// Goes on with the save that the run before it has left.
void Prepare(const Run& run, const fs::path& before) {
  const fs::path home = run.Home();
  fs::create_directories(home);
  fs::copy(before / "player", home / "before", fs::copy_options::recursive);
  std::ofstream(home / "script.txt") << "fumble 9999\n";
  std::ofstream(home / "options.txt") << format(
      "{} '{}' {} --seed {} --services {} --offscreen 432x960 --no-drawing --step {} --script {}/script.txt",
      run.Seconds, run.Gift, run.Scene.empty() ? "" : format("--scene '{}'", run.Scene), run.Seed,
      run.Seed % 2 ? "player" : "quiet", run.Seed % 5 ? 0.0333333 : 0.1, home.string());
}

// False on a fault.
bool Play(const std::string& seed) {
  const fs::path home = Folder / seed;
  fs::remove_all(home / "player");
  fs::copy(home / "before", home / "player", fs::copy_options::recursive);
  const TimeServer clock("127.0.0.1", {.Time = Noon + std::atol(seed.c_str()) * 3600});
  const int status = std::system(
      format("exec '{0}' --watch {1}/player {2} --player {1}/player --time 127.0.0.1:{3} >{1}/output.txt 2>&1",
             fs::read_symlink("/proc/self/exe").string(), home.string(), engine::ReadFile(home / "options.txt"),
             clock.Port)
          .c_str());
  const std::string output = engine::ReadFile(home / "output.txt"), fault = Fault(status, output);
  static std::mutex printing;
  std::lock_guard lock(printing);
  std::printf("  %3s: %s\n", seed.c_str(), LineWith("played ", output).c_str());
  if (!fault.empty()) std::printf("       fault: %s\n", fault.c_str());
  std::fflush(stdout);
  return fault.empty();
}

}  // namespace

int main(int count, char** arguments) {
  if (count > 4 && arguments[1] == std::string_view("--watch")) {
    TouchesWatch::Begin(arguments[2], float(std::atof(arguments[3])), arguments[4]);
    return RunProgram(count - 4, arguments + 4);
  }
  if (count > 2 && arguments[1] == std::string_view("again")) return !Play(arguments[2]);
  const int minutes = count > 1 ? std::atoi(arguments[1]) : 120, firstSeed = count > 2 ? std::atoi(arguments[2]) : 1;
  const std::vector<std::string> places = Places();
  fs::remove_all(Folder);
  std::atomic<int> faults = 0;
  auto play = [&](int player) {
    fs::path before = Folder / format("player-{}", player);
    fs::create_directories(before / "player");
    if (*Saves[player]) fs::copy(Saves[player], before / "player");
    engine::RandomSource chance(uint64_t(firstSeed + player));
    int left = minutes * 60 / Players;
    for (int number = 0, place = player; left > 0; ++number) {
      Run run{firstSeed + number * Players + player, std::min(chance.Range(Shortest, Longest), left), "",
              std::string(number ? Gift : FirstGift[player])};
      left -= run.Seconds;
      if (number % 3) run.Scene = places[size_t(std::exchange(place, place + Players)) % places.size()];
      Prepare(run, before);
      faults += !Play(std::to_string(run.Seed));
      before = run.Home();
    }
  };
  SideBySide(Players, Players, play);
  std::printf("touches: %d runs with a fault\n", faults.load());
  return faults > 0;
}
