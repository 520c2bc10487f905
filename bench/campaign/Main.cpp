// ./test campaign [NAME] [--once | --fights] [--seed N]: the hand plays every level (or those whose names hold NAME)
// with five seeds, and a line says how it went and what it cost; `short` marks what misses its aim. The first play is
// drawn, and leaves pictures of the stops in build/campaign. A hand that never drags plays as often, for comparison.
// With --once there is no other, and only a loss or a fault counts: that is for CI. With --fights it only plays, ten
// times faster, and tells of each stop: that is for who writes a fight, and the seeds from N on tell him whether it is
// good by chance.
//
// With CALLERS=1 in the environment, build/campaign/LEVEL.txt says who called operator new in the frames that count.
// With FILM=1, build/campaign/run/LEVEL keeps twelve frames a second.
//
// Each play is a run of the game in a process of its own: this program again, called with --watch. Several levels are
// played at once, each in its folder build/campaign/run/LEVEL; who then seems slow plays once more alone.
#include <stb/stb_image.h>
#include <stb/stb_image_write.h>

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <map>
#include <mutex>
#include <numeric>
#include <shared_mutex>

#include "Game.h"
#include "app/Program.h"
#include "bench/Callers.h"
#include "bench/SideBySide.h"
#include "bench/campaign/Watch.h"
#include "engine/Engine.h"
#include "engine/data/Files.h"
#include "engine/data/Records.h"
#include "missions/campaign/LevelInfoSO.h"
#include "missions/campaign/LocationsDataSO.h"

namespace fs = std::filesystem;

namespace {

constexpr int Seeds = 5, PlaysInARow = 20;
constexpr float FrameLength = 1000 / 60.f;                              // milliseconds
constexpr float AllocatingShare = 0.02f;                                // of a level's frames
constexpr float LeastSpeed = 75, SlowestFrame = 2, LongestLoading = 1;  // a busy machine spoils these
const fs::path Folder = "build/campaign";

struct Options {
  std::string_view Name;
  bool Once = false, Fights = false;
  int Seed = 1;
} options;

struct Level {
  std::string Scene;
  float Longest;  // seconds
  bool IsMain, IsFinale, Teaches, IsFirstPlace;
  int RecommendHealth;
};

std::vector<Level> Levels() {
  engine::StartEngine({});
  RegisterGame();
  std::vector<Level> levels;
  const auto& locations = engine::Assets::Load<LocationsDataSO>("campaign/campaign")->Items;
  for (const auto& location : locations)
    for (const auto& entry : location.Location->Missions)
      for (const Ref<LevelInfoSO>& level : entry.Mission->Levels) {
        const bool first = &location == &locations[0],
                   finale = first ? level == entry.Mission->Levels.back()
                                  : entry.Mission->IsMain && entry.Mission->Levels.size() == 1;
        if (std::ranges::count(Scenes::List(), level->SceneName))
          levels.push_back({level->SceneName,
                            first    ? 70.f
                            : finale ? 120.f
                                     : 100.f,
                            entry.Mission->IsMain, finale, levels.size() < 2, first, level->RecommendHealth});
      }
  engine::StopEngine();
  return levels;
}

std::shared_mutex quiet;  // whoever owns it alone has the whole machine

fs::path RunOf(const Level& level, bool draws = true) { return Folder / (draws ? "run" : "run-undrawn") / level.Scene; }

Figures PlayNow(const Level& level, int seed, int plays, bool draws, std::string_view style = "") {
  const fs::path run = RunOf(level, draws);
  fs::remove_all(run);
  fs::create_directories(run);
  // Links, so that nobody else opens the files whose opening it watches.
  fs::copy("content", run / "content", fs::copy_options::recursive | fs::copy_options::create_hard_links);
  std::ofstream script(run / "script.txt");
  for (int i = 0; i < plays; ++i)
    script << (i ? "/Level:SingleLevelManager.RestartLevel\nuntil scene SceneLoader\n" : "") << "fight " << style
           << "\n";
  script.close();
  const std::string command = format(
      "'{0}' --watch '{1}' {2} --scene '{3}' --seed {4} --offscreen 432x960 --no-drawing --step 0.0166667 "
      "--script '{1}/script.txt' >'{1}/output.txt' 2>&1",
      fs::read_symlink("/proc/self/exe").string(), run.string(), int(draws), level.Scene, seed);
  const bool ended = std::system(command.c_str()) == 0;
  auto figures = ReadFigures<Figures>(run);
  if (!draws) {  // the first picture is a part of the loading, and reads ahead
    figures.Loading = INFINITY;
    figures.FilesRead.clear();
  }
  if (!ended) {
    std::string output = engine::ReadFile(run / "output.txt");
    output.erase(output.find_last_not_of('\n') + 1);
    figures.Faults.push_back(format("with seed {} it ended with: {}", seed, output.substr(output.rfind('\n') + 1)));
  }
  return figures;
}

Figures Play(const Level& level, int seed, int plays, bool draws, std::string_view style = "") {
  std::shared_lock beside(quiet);
  return PlayNow(level, seed, plays, draws, style);
}

// The pictures that the last play has left, side by side.
void SaveSheet(const fs::path& run, const fs::path& file) {
  std::vector<std::string> rows;
  int width = 0, height = 0;
  for (int stop = 0; stop < 100; ++stop) {
    const std::string name = (run / format("{}.png", stop)).string();
    stbi_uc* pixels = stbi_load(name.c_str(), &width, &height, nullptr, 3);
    if (!pixels) continue;
    rows.resize(size_t(height));
    for (int y = 0; y < height; ++y)
      rows[size_t(y)].append(reinterpret_cast<char*>(pixels) + y * width * 3, size_t(width) * 3);
    stbi_image_free(pixels);
  }
  if (rows.empty()) return;
  std::string sheet;
  for (const std::string& row : rows) sheet += row;
  stbi_write_png(file.c_str(), int(rows[0].size() / 3), int(rows.size()), 3, sheet.data(), 0);
}

// Times real time.
float Speed(const std::vector<float>& frames) {
  return float(frames.size()) * FrameLength / std::accumulate(frames.begin(), frames.end(), 0.f);
}

float Slowest(const std::vector<float>& frames) { return frames.empty() ? INFINITY : std::ranges::max(frames); }

// What the frames of a play cost on a machine that does nothing else: whatever disturbs one play spares the next, so
// the least counts, frame by frame.
std::vector<float> FramesAlone(const Level& level) {
  std::unique_lock alone(quiet);
  std::vector<float> least;
  for (int play = 0; play < 5 && (Speed(least) < LeastSpeed || Slowest(least) > SlowestFrame); ++play) {
    const std::vector<float> frames = PlayNow(level, options.Seed, 1, false).Frames;
    if (frames.size() != least.size()) least = frames;
    else std::ranges::transform(least, frames, least.begin(), [](float a, float b) { return std::min(a, b); });
  }
  return least;
}

// Of each figure the worst play counts; of the loading, which a busy machine spoils, the best.
Figures Together(Figures all, const Figures& more) {
  all.Wins += more.Wins;
  all.Seconds = std::max(all.Seconds, more.Seconds);
  all.AllSeconds += more.AllSeconds, all.HealthLost += more.HealthLost, all.Fighting += more.Fighting;
  all.ByStop.resize(std::max(all.ByStop.size(), more.ByStop.size()));
  for (size_t i = 0; i < more.ByStop.size(); ++i) {
    all.ByStop[i].Name = more.ByStop[i].Name;
    all.ByStop[i].Fighting += more.ByStop[i].Fighting, all.ByStop[i].HealthLost += more.ByStop[i].HealthLost;
    all.ByStop[i].Blasted += more.ByStop[i].Blasted, all.ByStop[i].Moved += more.ByStop[i].Moved;
    std::ranges::copy(more.ByStop[i].Silent, std::back_inserter(all.ByStop[i].Silent));
  }
  all.Dead += more.Dead, all.Silent += more.Silent, all.InHead += more.InHead;
  all.Stops += more.Stops, all.LivelyStops += more.LivelyStops;
  all.LowestHealth = std::min(all.LowestHealth, more.LowestHealth);
  if (more.AimedAstray > all.AimedAstray) all.AimedAstray = more.AimedAstray, all.AstrayAt = more.AstrayAt;
  if (more.NearestCamera < all.NearestCamera) all.NearestCamera = more.NearestCamera, all.NearestAt = more.NearestAt;
  all.Allocations = std::max(all.Allocations, more.Allocations);
  if (more.Draws > all.Draws) all.Draws = more.Draws, all.MostDrawnAt = more.MostDrawnAt;
  all.Triangles = std::max(all.Triangles, more.Triangles);
  all.Calls = std::max(all.Calls, more.Calls);
  all.Compiled = std::max(all.Compiled, more.Compiled);
  all.Loading = std::min(all.Loading, more.Loading);
  all.Memory.insert(all.Memory.end(), more.Memory.begin(), more.Memory.end());
  for (const std::string& path : more.InTheOpen) AddOnce(all.InTheOpen, path);
  for (const std::string& file : more.FilesRead) AddOnce(all.FilesRead, file);
  for (const std::string& fault : more.Faults) AddOnce(all.Faults, fault);
  return all;
}

// How the fights are: the hand's plays beside those of one that never drags.
struct Fights {
  Figures Fair, Lazy;
};

// The share of the raiders who die before they have fired, by a hand that doesn't aim.
float Silent(const Figures& lazy) { return float(lazy.Silent) / float(std::max(lazy.Dead, 1)); }

std::string Compare(const Figures& lazy, const Figures& fair) {
  const auto more = [](float than, float that) { return (than / std::max(that, 0.01f) - 1) * 100; };
  const auto heads = [](const Figures& all) { return float(all.InHead) / float(std::max(all.Dead, 1)) * 100; };
  return format(
      "{:+.0f} % time ({:+.0f} % of that with raiders about), {:+.0f} % health lost and {:.0f} % shot in the "
      "head instead of {:.0f} %",
      more(lazy.AllSeconds, fair.AllSeconds), more(lazy.Fighting, fair.Fighting),
      more(lazy.HealthLost, fair.HealthLost), heads(lazy), heads(fair));
}

// Where aiming pays, and where it doesn't: a line for each stop with raiders, of all seeds together.
std::string CompareStops(const Figures& lazy, const Figures& fair) {
  std::string lines;
  for (size_t i = 0; i < fair.ByStop.size() && i < lazy.ByStop.size(); ++i) {
    const StopFigures &with = fair.ByStop[i], &without = lazy.ByStop[i];
    const auto tell = [](const StopFigures& stop) {
      return format("{:.0f} s with raiders about, {:.0f} % health lost, {} dead in blasts, {} changed cover",
                    stop.Fighting, stop.HealthLost * 100, stop.Blasted, stop.Moved);
    };
    std::map<std::string, int> silent;
    for (const std::string& post : without.Silent) ++silent[post];
    std::string posts;
    for (const auto& [post, times] : silent)
      posts += format("{} {} {}", posts.empty() ? ", never fired:" : ",", post, times);
    if (with.Fighting > 0)
      lines += format("  {}: {}; without dragging {}{}\n", with.Name, tell(with), tell(without), posts);
  }
  return lines;
}

// With as many seeds as asked for. The first play may be drawn, and then leaves its pictures.
Figures PlayAll(const Level& level, bool draws, std::string_view style = "") {
  Figures all = Play(level, options.Seed, 1, draws, style);
  if (draws) SaveSheet(RunOf(level), Folder / (level.Scene + ".png"));
  if (const fs::path callers = RunOf(level) / "callers.txt"; draws && fs::exists(callers))
    fs::copy_file(callers, Folder / (level.Scene + ".txt"), fs::copy_options::overwrite_existing);
  for (int more = 1; more < (options.Once ? 1 : Seeds); ++more)
    all = Together(std::move(all), Play(level, options.Seed + more, 1, false, style));
  return all;
}

// Ends a level's line, and says whether there are none.
bool TellFaults(std::string line, const Figures& all) {
  line.back() = '\n';
  for (const std::string& path : all.InTheOpen) line += format("  out of thin air: {}\n", path);
  for (const std::string& file : all.FilesRead) line += format("  read: {}\n", file);
  for (const std::string& fault : all.Faults) line += format("  fault: {}\n", fault);
  std::fputs(line.c_str(), stdout);
  std::fflush(stdout);
  return all.Faults.empty();
}

bool Try(const Level& level, Fights& fights) {
  const bool once = options.Once || options.Fights;
  const int seeds = options.Once ? 1 : Seeds;
  Figures all = PlayAll(level, !options.Fights);
  const Figures lazy = PlayAll(level, false, "lazy");
  for (const std::string& path : lazy.InTheOpen) AddOnce(all.InTheOpen, path);
  fights = {all, lazy};
  if (!once && all.Loading >= LongestLoading) {
    std::unique_lock alone(quiet);
    all.Loading = std::min(all.Loading, PlayNow(level, options.Seed, 1, true).Loading);
  }
  const std::vector<float> frames = once ? all.Frames : FramesAlone(level);
  const Figures row = once ? Figures() : Play(level, 1, PlaysInARow, false);
  for (const std::string& fault : row.Faults) AddOnce(all.Faults, fault);
  const int memory = all.Memory.empty() ? 0 : std::ranges::max(all.Memory);

  bool meetsAims = true;
  std::string line = level.Scene + ":";
  auto say = [&](bool meets, const std::string& figure, const std::string& aim = "") {
    line += format(" {}{},", figure, meets ? "" : aim.empty() ? " short" : format(" short ({})", aim));
    meetsAims &= meets;
  };
  say(all.Wins == seeds, format("won {} of {}", all.Wins, seeds));
  say(all.Seconds <= level.Longest, format("{:.0f} s", all.Seconds), format("{:.0f} at most", level.Longest));
  // The automatic aim alone wins, but more slowly.
  say(once || !level.IsMain || lazy.Wins * 5 >= seeds * 3,
      format("won {} without dragging, with {}", lazy.Wins, Compare(lazy, all)), "3 of 5");
  const int mostSilent = level.Teaches ? 50 : 45;  // the first two men of the game are taken by surprise at their cards
  say(Silent(lazy) * 100 <= float(mostSilent),
      format("{:.0f} % of {} raiders never fired", Silent(lazy) * 100, lazy.Dead), format("{} at most", mostSilent));
  say(level.IsFirstPlace || all.LivelyStops * 10 >= all.Stops * 9,
      format("{} of {} stops with a change of cover", all.LivelyStops, all.Stops), "9 of 10");
  const Figures& astray = lazy.AimedAstray > all.AimedAstray ? lazy : all;
  say(astray.AimedAstray <= 2,
      format("aimed at a hidden raider for {:.1f} s ({})", astray.AimedAstray, astray.AstrayAt),
      "2 at most while another can be hit");
  say(all.InTheOpen.empty(), format("{} raiders out of thin air", all.InTheOpen.size()), "none");
  if (level.IsFinale && !once) {
    const bool won = Play(level, 1, 1, false, "reckless").Wins;
    say(true, won ? "won without hiding" : "lost without hiding");
  }
  const bool costsHalf = all.LowestHealth < 0.5f, saysEasy = float(level.RecommendHealth) <= all.MaxHealth;
  say(level.IsFinale ? costsHalf : !(costsHalf && saysEasy), format("lowest health {:.0f} %", all.LowestHealth * 100),
      level.IsFinale ? "a finale takes half of it" : "its card says EASY");
  if (options.Fights) {
    line.back() = '\n';
    return TellFaults(line + CompareStops(lazy, all), all) && all.Wins == seeds;
  }
  say(true, format("camera as near as {:.1f} m (at {:.0f} s)", all.NearestCamera, all.NearestAt));
  say(once || Speed(frames) >= LeastSpeed, format("{:.0f} x real time", Speed(frames)),
      format("{} at least", LeastSpeed));
  const auto slowestAt = float(std::ranges::max_element(frames) - frames.begin()) * FrameLength / 1000;
  say(once || Slowest(frames) <= SlowestFrame,
      format("slowest frame {:.1f} ms (at {:.1f} s)", Slowest(frames), slowestAt), format("{} at most", SlowestFrame));
  say(all.FilesRead.empty(), format("{} files read", all.FilesRead.size()));
  say(!all.Compiled, format("{} shaders compiled", all.Compiled));
  // What is left: each kill goes into the save, and scenery that is switched on into the physics. The rest is done
  // once: a shape meets its first falling body, a letter is first shown, a list finds its length.
  const float mayAllocate = AllocatingShare * 60 * all.Seconds;
  say(float(all.Allocations) <= mayAllocate, format("{} frames allocate", all.Allocations),
      format("{:.0f} at most", mayAllocate));
  say(all.Draws <= 145, format("{} draws (at {:.0f} s)", all.Draws, all.MostDrawnAt), "145 at most");
  say(all.Triangles <= 225'000, format("{} triangles", all.Triangles), "225000 at most");
  say(all.Calls <= 500, format("{} state calls", all.Calls), "500 at most");
  say(all.Loading < LongestLoading, format("loads in {:.2f} s", all.Loading), "under 1");
  say(memory < 400, format("{} MB", memory), "under 400");
  if (!once) {
    const float growth = row.Memory.size() == PlaysInARow ? float(row.Memory.back()) / float(row.Memory[1]) - 1 : NAN;
    say(growth <= 0.05f, format("{:+.1f} % after {} plays", growth * 100, PlaysInARow), "5 at most");
  }
  return TellFaults(line, all) && all.Wins == seeds && (meetsAims || once);
}

// Of all levels together, and whether they meet their aims; the first two, which teach, don't count in the comparison
// of the hands.
bool TellAll(const std::vector<Level>& levels, const std::vector<Fights>& fights) {
  Figures fair, lazy, fairMain, lazyMain;
  for (size_t i = 0; i < levels.size(); ++i) {
    fair = Together(std::move(fair), fights[i].Fair), lazy = Together(std::move(lazy), fights[i].Lazy);
    if (!levels[i].IsMain || levels[i].Teaches) continue;
    fairMain = Together(std::move(fairMain), fights[i].Fair), lazyMain = Together(std::move(lazyMain), fights[i].Lazy);
  }
  std::printf("%zu raiders out of thin air, %.0f %% of %d never fired; without dragging %s\n", fair.InTheOpen.size(),
              Silent(lazy) * 100, lazy.Dead, Compare(lazyMain, fairMain).c_str());
  if (lazyMain.AllSeconds < fairMain.AllSeconds * 1.18f || lazyMain.Fighting < fairMain.Fighting * 1.25f ||
      lazyMain.HealthLost < fairMain.HealthLost * 1.25f)
    std::puts(
        "not dragging costs little: 18 % more time, a quarter more with raiders about and a quarter more health "
        "are worth aiming for");
  const bool meetsAims = Silent(lazy) <= 0.35f;
  if (!meetsAims) std::puts("short: 35 % at most never fire");
  return meetsAims;
}

// --watch FOLDER DRAWS, then the game's own options.
int RunWatched(int count, char** arguments) {
  const fs::path run = arguments[2];
  engine::Assets::SetRoot(run / "content");
  Watch::Begin(arguments[3] == std::string_view("1") ? run : fs::path(), std::getenv("FILM"));
  if (std::getenv("CALLERS")) Callers::Watch();
  const int result = RunProgram(count - 3, arguments + 3);
  if (std::getenv("CALLERS")) std::ofstream(run / "callers.txt") << Callers::Report();
  std::ofstream(run / "figures.json") << engine::ToJson(Watch::Seen());
  return result;
}

}  // namespace

int main(int count, char** arguments) {
  if (count > 3 && arguments[1] == std::string_view("--watch")) return RunWatched(count, arguments);
  for (int i = 1; i < count; ++i) {
    const std::string_view word = arguments[i];
    if (word == "--once") options.Once = true;
    else if (word == "--fights") options.Fights = true;
    else if (word == "--seed" && i + 1 < count) options.Seed = std::atoi(arguments[++i]);
    else options.Name = word;
  }
  std::vector<Level> levels = Levels();
  std::erase_if(levels, [&](const Level& level) { return level.Scene.find(options.Name) == level.Scene.npos; });
  std::vector<Fights> fights(levels.size());
  std::atomic<int> passed = 0;
  // Drawing has threads of its own, and the figures want some quiet.
  SideBySide(int(levels.size()), Cores() / 2,
             [&](int level) { passed += Try(levels[size_t(level)], fights[size_t(level)]); });
  const int failed = int(levels.size()) - passed;
  const bool all = !options.Once && !options.Fights && options.Name.empty();
  const bool meetsAims = TellAll(levels, fights) || !all;
  std::printf("campaign: %d passed, %d failed\n", int(passed), failed);
  return failed || !passed || !meetsAims;
}
