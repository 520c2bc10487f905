// ./test match [WORD...] [COUNT] [from SEED]: plays quick matches and custom ones as a player comes to them, through
// the menu, several at once and each in a process of its own. Says of each case how its matches went; `short` marks
// what misses its aim. A case is an arena, a save and a hand:
//
//   yard    by a search               new   the first mission is won              good   plays as in the missions
//   harbour by one's own settings     late  the last mission is next              poor   sees and drags late, misses
//
// Words leave only the cases that hold them: `./test match yard late 20`. With `idle` the player does nothing: he has
// to lose or to be sought out, and else only the ends and the faults are judged. Choose seeds that nobody has tuned
// for. A match's folder, build/match/CASE/SEED, tells in track.csv where everybody was, and in scores.csv who with
// which gun killed and died how often.
//
// With CALLERS=1 in the environment, callers.txt there says who called operator new in frames in which nothing was
// made. With PICTURES=1 the folder holds what the player saw in each second.
#include <cstdio>
#include <fstream>
#include <mutex>
#include <set>

#include "app/Program.h"
#include "bench/Callers.h"
#include "bench/SideBySide.h"
#include "bench/match/Watch.h"
#include "engine/data/Files.h"
#include "engine/data/Records.h"

namespace fs = std::filesystem;

namespace {

const fs::path Folder = "build/match";
constexpr int Sample = 20;  // matches of a case; of fewer, only the ends and the faults are judged

struct Word {
  std::string_view Name, Does;
};
constexpr Word Arenas[]{{"yard",
                         "tap /Menu/Safe/Quick/Card/Find in 5\n"
                         "until scene PVP_Scene in 40\n"},
                        {"harbour",
                         "tap /Menu/Safe/Tabs/Own in 5\n"
                         "wait 0.3\n"
                         "tap /Menu/Safe/Own/Card/Size/More\n"
                         "tap /Menu/Safe/Own/Card/Size/More\n"
                         "tap /Menu/Safe/Own/Card/Size/More\n"
                         "tap /Menu/Safe/Own/Card/Arena in 2\n"
                         "wait 0.3\n"
                         "tap 50% 22%\n"
                         "tap /Menu/Safe/Own/Card/Start in 2\n"
                         "until scene PVP_Harbour in 20\n"}};
constexpr Word Saves[]{{"new", "2 Fuel Dump"}, {"late", "20 Flare"}};  // the levels that come next
constexpr Word Hands[]{{"good", "fight\n"}, {"poor", "fight clumsy\n"}};

struct Case {
  Word Arena, Save, Hand;

  std::string Name() const { return format("{} {} {}", Arena.Name, Save.Name, Hand.Name); }
  fs::path Run(int seed) const {
    return Folder / format("{}-{}-{}", Arena.Name, Save.Name, Hand.Name) / std::to_string(seed);
  }
};

std::string Ending(const fs::path& output) {
  std::string text = engine::ReadFile(output);
  text.erase(text.find_last_not_of('\n') + 1);
  return "it ended with: " + text.substr(text.rfind('\n') + 1);
}

// Plays that script in the run's folder, with the save that lies there.
bool Play(const fs::path& run, std::string_view scene, int seed, const std::string& script) {
  std::ofstream(run / "script.txt") << script;
  return std::system(format("timeout 900 '{0}' --watch {1} --scene '{2}' --seed {3} --offscreen 432x960 --no-drawing "
                            "--player {1}/player --step 0.0166667 --script {1}/script.txt >{1}/output.txt 2>&1",
                            fs::read_symlink("/proc/self/exe").string(), run.string(), scene, seed)
                         .c_str()) == 0;
}

fs::path Clean(const fs::path& run) {
  fs::remove_all(run);
  fs::create_directories(run);
  return run;
}

// Who opens a level's scene with an empty save gets that of the player who comes there.
void MakeSave(const Word& save) {
  const fs::path run = Clean(Folder / save.Name);
  if (!Play(run, save.Does, 1, format("until scene \"{}\"\nwait 0.1\n", save.Does)))
    throw std::runtime_error(Ending(run / "output.txt"));
}

MatchFigures PlayMatch(const Case& one, int seed) {
  const fs::path run = Clean(one.Run(seed));
  fs::copy(Folder / one.Save.Name / "player", run / "player");
  std::string script = format("until scene PvpMenu\n{}{}", one.Arena.Does, one.Hand.Does);
  const bool ended = Play(run, "PvpMenu", seed, script);
  auto figures = ReadFigures<MatchFigures>(run);
  if (!ended) figures.Faults.push_back(Ending(run / "output.txt"));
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

void Print(const std::string& name, int seed, const MatchFigures& one) {
  std::printf(
      "  %s %d: %s in %.0f s, kills %d : %d, the player's %d, died %d, at once %d, by one bullet %.0f %%, friendly "
      "fire %d, idle up to %.0f "
      "s, "
      "moving %.0f %%, firing %.0f %%, %.0f x real time, %.1f %% of frames allocate, %d draws\n",
      name.c_str(), seed,
      !one.Ended ? "no end"
      : one.Won  ? "won"
                 : "lost",
      one.Seconds, one.Kills.empty() ? 0 : one.Kills[0], one.Kills.size() < 2 ? 0 : one.Kills[1], one.PlayerKills,
      one.PlayerDeaths, one.SuddenDeaths, one.HardestBullet * 100, one.FriendlyKills, one.LongestIdle, one.Moving * 100,
      one.Firing * 100, one.Speed, one.Allocating * 100, one.Draws);
  for (const std::string& fault : one.Faults) std::printf("       fault: %s\n", fault.c_str());
  std::fflush(stdout);
}

// Whether all aims are met.
bool Judge(const Case& one, const std::vector<MatchFigures>& matches) {
  int ended = 0, won = 0, inTime = 0, faulty = 0, sudden = 0, spared = 0, draws = 0, triangles = 0, calls = 0;
  float hardest = 0;
  std::vector<float> lengths;
  for (const MatchFigures& match : matches) {
    ended += match.Ended;
    won += match.Won;
    inTime += match.Ended && match.Seconds >= 120 && match.Seconds <= 300;
    faulty += !match.Faults.empty();
    sudden += match.SuddenDeaths;
    spared += match.Won && !match.PlayerDeaths;
    hardest = std::max(hardest, match.HardestBullet);
    draws = std::max(draws, match.Draws);
    triangles = std::max(triangles, match.Triangles);
    calls = std::max(calls, match.Calls);
    lengths.push_back(match.Seconds);
  }
  std::ranges::sort(lengths);
  const int count = int(matches.size()), wins = 100 * won / count;
  const bool idle = one.Hand.Name == "idle", few = count < Sample || idle, good = one.Hand.Name == "good";
  bool meetsAims = true;
  std::string line = one.Name() + ":";
  auto say = [&](bool meets, const std::string& figure) {
    line += format(" {}{},", figure, meets ? "" : " short");
    meetsAims &= meets;
  };
  say(ended == count, format("{} of {} ended", ended, count));
  say(few || inTime * 100 >= count * 80, format("{} within two to five minutes", inTime));
  say(few || (good ? wins >= 50 && wins <= 90 : wins >= 20 && wins <= 60), format("{} % won", wins));
  say(!idle || count < 5 || spared * 10 <= count, format("{} won without his death", spared));
  say(!sudden, format("{} killed within a second of leaning out", sudden));
  say(hardest < 0.305f, format("{:.0f} % of his health by one bullet", hardest * 100));
  say(!faulty, format("{} with faults", faulty));
  say(draws <= 145, format("{} draws", draws));
  say(triangles <= 225'000, format("{} triangles", triangles));
  say(calls <= 500, format("{} state calls", calls));
  std::printf("%s half of them within %.0f s\n", line.c_str(), lengths[lengths.size() / 2]);
  return meetsAims;
}

}  // namespace

int main(int count, char** arguments) {
  if (count > 2 && arguments[1] == std::string_view("--watch")) return RunWatched(count, arguments);
  int matches = 100, first = 1;
  std::set<std::string_view> words;
  for (int i = 1; i < count; ++i) {
    const std::string_view word = arguments[i];
    if (word == "from" && i + 1 < count) first = std::atoi(arguments[++i]);
    else if (isdigit(word[0])) matches = std::atoi(word.data());
    else words.insert(word);
  }
  auto chosen = [&](std::span<const Word> all) {
    std::vector<Word> some;
    std::ranges::copy_if(all, std::back_inserter(some), [&](const Word& word) { return words.contains(word.Name); });
    return some.empty() ? std::vector<Word>(all.begin(), all.end()) : some;
  };
  std::vector<Case> cases;
  const std::vector<Word> saves = chosen(Saves);
  const std::vector<Word> hands = words.contains("idle") ? std::vector<Word>{{"idle", "wait 9999\n"}} : chosen(Hands);
  for (const Word& arena : chosen(Arenas))
    for (const Word& save : saves)
      for (const Word& hand : hands) cases.push_back({arena, save, hand});

  for (const Word& save : saves) MakeSave(save);
  std::vector<std::vector<MatchFigures>> all(cases.size(), std::vector<MatchFigures>(size_t(matches)));
  std::mutex printing;
  SideBySide(int(cases.size()) * matches, Cores(), [&](int index) {
    const size_t which = size_t(index) % cases.size(), match = size_t(index) / cases.size();
    const MatchFigures one = all[which][match] = PlayMatch(cases[which], first + int(match));
    std::lock_guard lock(printing);
    Print(cases[which].Name(), first + int(match), one);
  });

  int failed = 0;
  auto wins = [&](size_t which) { return std::ranges::count_if(all[which], &MatchFigures::Won); };
  for (size_t i = 0; i < cases.size(); ++i) {
    bool meetsAims = Judge(cases[i], all[i]);
    if (matches >= Sample && cases[i].Hand.Name == "good" && hands.size() > 1 && wins(i) <= wins(i + 1)) {
      std::printf("%s: the poor hand wins as often\n", cases[i].Name().c_str());
      meetsAims = false;
    }
    failed += !meetsAims;
  }
  std::printf("match: %d passed, %d failed\n", int(cases.size()) - failed, failed);
  return failed > 0;
}
