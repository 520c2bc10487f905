/*
 * Runs the game from the command line to the exit code. RunProgram reads the options, takes hold
 * of a player's folder, starts the engine and hands over to Check or Play, then stops the engine
 * even if an exception ended that. Play opens the devices, loads a scene and runs frame after
 * frame until the frame count, the script, a signal, the window or BrokenScenes ends it. Exit code
 * 2 stands for wrong options, 1 for another failure and 0 for success.
 */
#include "app/Program.h"

#include <malloc.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <thread>

#include "Game.h"
#include "app/Options.h"
#include "app/Profile.h"
#include "app/ScriptPlayer.h"
#include "core/network/NetworkTime.h"
#include "core/startup/AppLoader.h"
#include "core/time/GameTime.h"
#include "devtools/console/AdminPanel.h"
#include "engine/Engine.h"
#include "engine/audio/Audio.h"
#include "engine/audio/Recording.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Pictures.h"
#include "engine/base/Random.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/device/Platform.h"
#include "engine/device/Screen.h"
#include "engine/render/Window.h"
#include "engine/scene/ContentCheck.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneFile.h"
#include "items/catalogue/CatalogueCheck.h"
#include "missions/level/LevelCheck.h"
#include "missions/loading/BrokenScenes.h"
#include "standins/Standins.h"
#include "teammatch/manager/ArenaCheck.h"

using namespace engine;
namespace fs = std::filesystem;

namespace {

// The signal handler does no more than set this, and Play looks at it once a frame. So Ctrl+C
// still leads through the pause that saves progress and through StopEngine.
volatile std::sig_atomic_t interrupted = 0;

// Where this person's saves live unless --player says otherwise.
fs::path OwnFolder() {
  // An empty variable counts as unset. With HOME=/home/me and no XDG_DATA_HOME this gives
  // /home/me/.local/share/sector-27.
  const char *data = std::getenv("XDG_DATA_HOME"), *home = std::getenv("HOME");
  return (data && *data ? fs::path(data) : fs::path(home && *home ? home : ".") / ".local/share") / "sector-27";
}

// The same; saves from before the game had its name move there.
fs::path PlayerFolder() {
  const fs::path folder = OwnFolder(), former = folder.parent_path() / "game";
  std::error_code error;
  if (fs::exists(folder / "preferences.json", error)) return folder;
  // preferences.json goes last: once it is in the new folder, the check above ends the move for
  // good. Were it first and the program cut off between the two, the other file would stay behind.
  for (const char* file : {"preferences.last.json", "preferences.json"})
    if (fs::exists(former / file, error)) {
      fs::create_directories(folder);
      fs::rename(former / file, folder / file);
    }
  return folder;
}

// Who closes the game and opens it again at once meets the one that is still closing.
bool HoldOnceFree(const fs::path& folder) {
  for (int waits = 0; !HoldFolder(folder); ++waits) {
    // Thirty waits of 0.1 seconds: it gives up after about 3 seconds and 31 tries.
    if (waits == 30) return false;
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
  }
  return true;
}

// A player's folder for one run.
class ThrowAwayFolder {
 public:
  ~ThrowAwayFolder() {
    // With an error code remove_all reports a failure there instead of throwing out of a
    // destructor.
    std::error_code error;
    if (!_path.empty()) fs::remove_all(_path, error);
  }
  const fs::path& Make() {
    std::string name = (fs::temp_directory_path() / "sector-27-XXXXXX").string();
    if (!mkdtemp(name.data())) throw std::runtime_error(format("The folder {} can't be made", name));
    return _path = name;
  }

 private:
  fs::path _path;
};

// Without a window nothing else holds the frames back.
void Pace() {
  using namespace std::chrono;
  static steady_clock::time_point next;
  // After a frame of 5 ms this sleeps the other 11.7. After one of 40 ms it doesn't sleep and
  // counts on from now, so lost time is not made up by a rush of short frames.
  next = std::max(next + microseconds(16'667), steady_clock::now());
  std::this_thread::sleep_until(next);
}

int Check() {
  Log::SetLeast(LogLevel::Exception);  // warnings and errors are printed below
  SceneFile::Built.Add(nullptr, &CheckLevel);
  SceneFile::Built.Add(nullptr, &CheckArena);
  std::vector<std::string> problems = CheckContent();
  std::ranges::move(CheckCampaign(), std::back_inserter(problems));
  std::ranges::move(CheckCatalogue(), std::back_inserter(problems));
  for (const std::string& problem : problems) std::printf("%s\n", problem.c_str());
  if (problems.empty()) std::puts("All content is in order.");
  else std::printf("%zu problem%s in content/\n", problems.size(), problems.size() > 1 ? "s" : "");
  return problems.empty() ? 0 : 1;
}

// Every game begins with the first scene, which starts everything up and then opens the wanted one.
bool Begin(const std::string& scene) {
  const std::vector<std::string>& known = Scenes::List();
  // A name outside the list is loaded directly, without going through the first scene.
  if (!scene.empty() && std::find(known.begin(), known.end(), scene) == known.end())
    return Scenes::Load(scene) != nullptr;
  Vask::AppBootSystem::AppBootstrap::SetEntryScene(scene, !Preferences::Has("user_data"));
  return Scenes::Load(0) != nullptr;
}

// Only a person at a window gets sound, the browser and the clipboard. Off-screen the game plays even without a
// picture.
bool OpenDevices(const Options& options) {
  if (const Int2 offscreen = options.Offscreen; offscreen.x) {
    Screen::SetSize(offscreen.x, offscreen.y);
    Window::Open({.Size = offscreen, .Offscreen = true, .OnDemand = options.NoDrawing});
    return true;
  }
  if (!Window::Open({.Title = "Sector 27"})) return false;
  Platform::Use(Platform::Desktop());
  Audio::Open();
  return true;
}

int Play(Options options) {
  if (options.Profile) {
    if (!options.Offscreen.x) options.Offscreen = {540, 960};
    if (!options.Step) options.Step = Clock::FixedStep;
    // A script brings its own end; without one a profile needs some other, here 1000 frames.
    if (!options.Frames && options.Script.empty()) options.Frames = 1000;
  }
  const bool offscreen = options.Offscreen.x > 0;
  Standins::Use(!options.Services.empty() ? options.Services : offscreen ? "quiet" : "player");
  if (!OpenDevices(options)) return 1;
  std::optional<Recording> recording;
  if (!options.Sound.empty()) recording.emplace(options.Sound);
  if (options.Step) Clock::SetStep(options.Step);
  if (options.Speed != 1)
    Scenes::Loaded.Add(nullptr, [speed = options.Speed](Scene*) { GameTime::Instance()->BaseScale *= speed; });
  if (!options.TimeServer.empty()) {
    NetworkTime::ServersList = {options.TimeServer};
    NetworkTime::NtpPort = options.TimePort;
  }
  // Before Begin, so that what the start-up draws follows the seed too. Without a seed the clock
  // gives one.
  Random::Seed(options.Seed.value_or(uint64_t(Clock::Utc() * 1000)));

  std::optional<ScriptPlayer> script;
  if (!options.Script.empty()) {
    script.emplace(options.Script);
    std::error_code error;
    // RunProgram has put the folder in use into options.Player. equivalent compares the folders
    // themselves, so another spelling of the player's own folder, or a link to it, refuses the
    // console as well. On an error it gives false.
    script->RefusesConsole = !ConsoleActivator::IsInThisBuild && fs::equivalent(options.Player, OwnFolder(), error);
  }
  if (!Begin(options.Scene)) return 1;
  if (script) script->Start();

  Profile profile;
  bool drawn = true, last = false;
  BrokenScenes::Watch(options.Scene);
  for (int frame = 1; !last && Window::Pump(); ++frame) {
    Frame::Run(Pictures::BeginNext());
    profile.AddFrame();
    if (recording) recording->Add(Clock::RealStep());
    // Judged after the frame has run and before Show, so that the picture can be saved from this
    // last frame. Frames = 0 sets no limit, because frame starts at 1.
    last = frame == options.Frames || (script && script->Done()) || interrupted || BrokenScenes::NothingLeadsOn();
    if (last && !options.Picture.empty()) drawn = Window::SavePicture(options.Picture);
    Window::Show();
    // With a fixed step, frames off-screen follow one another without a wait.
    if (offscreen && !options.Step) Pace();
  }
  Frame::PauseApp(true);  // however it ends, progress is saved

  if (options.Profile) std::fputs(profile.Report().c_str(), stdout);
  if (script && !script->Error().empty()) {
    std::fprintf(stderr, "%s\n", script->Error().c_str());
    return 1;
  }
  return drawn && !BrokenScenes::NothingLeadsOn() ? 0 : 1;
}

}  // namespace

int RunProgram(int count, char** arguments) {
  Options options;
  try {
    options = Options::Read(count, arguments);
  } catch (const std::invalid_argument& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 2;
  }
  if (options.Help) {
    std::fputs(Options::HelpText().c_str(), stdout);
    return 0;
  }
  for (int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { interrupted = 1; });

#ifdef __GLIBC__
  // Large blocks go back to the system when they are freed. Left to itself, malloc keeps them for each worker.
  mallopt(M_MMAP_THRESHOLD, 128 * 1024);
#endif

  // Stays 1 when something in the try block throws.
  int result = 1;
  ThrowAwayFolder throwAway;  // who opens a scene directly is not playing his own game
  try {
    // A check holds no folder, even if one was named.
    fs::path player = options.Check ? fs::path() : options.Player;
    if (player.empty() && !options.Check) player = options.Scene.empty() ? PlayerFolder() : throwAway.Make();
    if (!player.empty() && !HoldOnceFree(player))
      throw std::runtime_error(
          format("Sector 27 is running already with the saves in {}. Close it, or choose another "
                 "folder with --player",
                 player.string()));
    options.Player = player;
    StartEngine({.PlayerFolder = player, .Content = {}});
    Preferences::KeepLastGood(true);  // until the start-up has read the save
    RegisterGame();
    result = options.Check ? Check() : Play(options);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
  }
  // Also reached when the exception came before StartEngine. throwAway is declared outside the try
  // block, so its folder is deleted after the engine has stopped, not while it may still write
  // there.
  StopEngine();
  Window::Close();
  return result;
}
