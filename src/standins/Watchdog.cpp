/*
 * Measures the age of the running frame from a second thread and reports one that has lasted too
 * long. The main thread stamps _frameBegan when a frame begins and clears it at its end, on a
 * pause and in stop(); Watch only reads it. The frame's hooks are joined once and go through
 * _current, so they don't depend on one watchdog's life. The thread begins in the first watched
 * frame after start(), if the answer allows it, and must be joined before the object goes. A
 * confirmed stall goes to a file, which the next run reads and removes.
 */
#include "standins/Watchdog.h"

#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/device/Device.h"
#include "engine/scene/Frame.h"
#include "standins/Standins.h"

using namespace std::chrono;
using engine::Frame;
using engine::Step;
using engine::Value;
namespace fs = std::filesystem;

namespace {

// Report takes a name by the step's number, so the order must be that of engine::Step. The
// assertion below notices only a changed count.
constexpr const char* StepNames[] = {"Input", "Starts",      "Fixed",  "Navigation", "Frame", "Routines", "Animation",
                                     "Late",  "Destruction", "Layout", "BeforeDraw", "Draw",  "FrameEnd"};
static_assert(std::size(StepNames) == size_t(Step::Count));

fs::path StallFile() {
  // Without a folder the path stays empty: then nothing is read and Keep writes nothing.
  const fs::path folder = engine::Preferences::Folder();
  return folder.empty() ? folder : folder / "stall.json";
}

Value Call(std::string function, std::string file) {
  return Value::Members{{"func", std::move(function)}, {"file", std::move(file)}, {"line", 0}};
}

Value Thread(const char* name, const char* state, bool supervised, Value::List stack) {
  return Value::Members{{"name", name}, {"state", state}, {"supervised", supervised}, {"stack", std::move(stack)}};
}

}  // namespace

std::unique_ptr<INativeAnrChecker> INativeAnrChecker::Create(int checkInterval, int checkTimeout,
                                                             int healthCheckTimeout, int logLevel,
                                                             bool /*useAutoKilling*/, bool /*useAutoRestart*/,
                                                             bool logAllThreads, int maxStackLines,
                                                             ICallback onPossibleAnr, ICallback onFalseAnr) {
  // At least one millisecond. A time-out of 0 would leave Watch no time even between frames, and
  // it would report stalls without end.
  auto time = [](int count) { return milliseconds(std::max(count, 1)); };
  auto watchdog =
      std::make_unique<Watchdog>(Watchdog::Times{time(checkInterval), time(checkTimeout), time(healthCheckTimeout)},
                                 logLevel == 0, std::move(onPossibleAnr), std::move(onFalseAnr));
  watchdog->setLogAllThreads(logAllThreads);
  watchdog->setStackTraceMaxLinesNumber(maxStackLines);
  return watchdog;
}

// A desktop has no activity, and any thread may call it.
INativeAnrChecker::Activity INativeAnrChecker::CurrentActivity() { return nullptr; }
void INativeAnrChecker::AttachCurrentThread() {}
void INativeAnrChecker::DetachCurrentThread() {}

// --- on the main thread ---
Watchdog::Watchdog(Times times, bool verbose, ICallback onPossibleAnr, ICallback onFalseAnr)
    : _times(times), _verbose(verbose), _onPossibleAnr(std::move(onPossibleAnr)), _onFalseAnr(std::move(onFalseAnr)) {
  _current = this;
  // Once for the whole program, or a second watchdog would add every hook again.
  static std::once_flag joined;
  std::call_once(joined, &JoinTheFrame);
}

Watchdog::~Watchdog() {
  EndThread();
  // A newer watchdog may have taken the place already, and must keep it.
  if (_current == this) _current = nullptr;
}

void Watchdog::JoinTheFrame() {
  constexpr int First = -1'000'000, Last = 1'000'000;
  auto began = [] {
    if (_current) _current->OnFrameBegan();
  };
  auto ended = [] {
    if (_current) _current->_frameBegan = NoFrame;
  };
  Frame::At(Step::Input, began, First);
  Frame::At(Step::FrameEnd, ended, Last);
  Frame::AppPaused.Add(nullptr, [](bool paused) {
    if (_current) _current->OnAppPaused(paused);
  });
  Scenes::Loaded.Add(nullptr, [](engine::Scene* scene) {
    if (_current) _current->OnSceneLoaded(scene->Name);
  });
  std::atexit([] {  // before what the thread uses is gone
    if (_current) _current->EndThread();
  });
}

void Watchdog::OnFrameBegan() {
  if (!_started || Clock::Stepped()) return;
  // Not in start(): that comes before the program has read which answers to give.
  if (!std::exchange(_asked, true)) {
    // Asked once in a watchdog's life: a stop() and a new start() neither ask again nor begin a
    // second thread.
    const Value answer = Standins::Ask("AnrChecker.start");
    if (answer["watches"].Bool() && answer["fails"].IsNull()) BeginThread();
  }
  // A skipped frame gets no stamp, so the thread sees no frame at all. After a load sets 30, the
  // next 30 frames count down to 0 and the 31st is the first to be stamped.
  if (_framesToSkip > 0) --_framesToSkip;
  else if (!_inBackground) _frameBegan = steady_clock::now();
}

void Watchdog::OnAppPaused(bool paused) {
  _inBackground = paused;
  _frameBegan = NoFrame;
}

void Watchdog::OnSceneLoaded(const std::string& name) {
  _framesToSkip = FramesOfALoad;
  // Report reads the name on the other thread; the counter above belongs to the main thread and
  // needs no lock.
  std::lock_guard lock(_mutex);
  _scene = name;
}

void Watchdog::stop() {
  // The thread lives on without a frame to measure, and start() gives it one again.
  _started = false;
  _frameBegan = NoFrame;
}

// Must be called within a watched frame. With a time-out of 5000 ms and a health check of 1000 it
// sleeps 7000: the stall is reported near 5000 and confirmed near 6000, with one health check to
// spare.
void Watchdog::generateTestAnr() { std::this_thread::sleep_for(_times.Timeout + 2 * _times.HealthCheck); }

std::string Watchdog::getCashedStackTrace() {
  const Value answer = Standins::Ask("AnrChecker.getCashedStackTrace");
  if (!answer["fails"].IsNull()) return "";
  return answer["trace"].Text().empty() ? StallOfLastRun() : answer["trace"].Text();
}

// The file is taken away, so that one stall is told to one run.
const std::string& Watchdog::StallOfLastRun() {
  if (_stallOfLastRun) return *_stallOfLastRun;
  // Set before the reading, so that a missing or unreadable file counts as an empty text and isn't
  // tried again. Later calls get the same text, though the file is gone.
  _stallOfLastRun.emplace();
  std::error_code ignored;
  if (const fs::path file = StallFile(); fs::exists(file, ignored)) {
    try {
      _stallOfLastRun = engine::ReadFile(file);
    } catch (const std::runtime_error& error) {
      Log::Warning(error.what());
    }
    fs::remove(file, ignored);
  }
  return *_stallOfLastRun;
}

void Watchdog::BeginThread() {
  StallOfLastRun();  // before one of this run can take its place
  const engine::DeviceFacts& facts = engine::Device::Facts();
  _device = facts.Model.value_or(facts.System);
  _file = StallFile();
  _thread = std::thread(&Watchdog::Watch, this);
}

void Watchdog::EndThread() {
  {
    // Under the lock, or the change could fall between Sleep's look at _ending and its wait, and
    // the wake-up would be lost.
    std::lock_guard lock(_mutex);
    _ending = true;
  }
  _woken.notify_all();
  // This waits for a callback that is still running, so the callbacks must not wait for the main
  // thread.
  if (_thread.joinable()) _thread.join();
}

// --- on its own ---
void Watchdog::Watch() {
  // `reported` keeps one long frame from being reported again and again. `runningSince` moves
  // forward when this thread itself was held up: with a time-out of 5000 ms and a wait of 1000,
  // when it wakes after more than 2250.
  Time reported = NoFrame, runningSince = steady_clock::now();
  while (true) {
    const Time now = steady_clock::now(), frame = _frameBegan;
    nanoseconds left = _times.Timeout;
    // For a frame that began 1200 ms ago and a time-out of 5000, 3800 are left. Without a frame,
    // or with one already reported, it stays at the full time-out.
    if (frame != NoFrame && frame != reported) left -= now - std::max(frame, runningSince);
    if (left <= 0ns) {
      OnStall(reported = frame);
      continue;
    }
    const nanoseconds wait = std::min<nanoseconds>(left, _times.Interval);
    if (!Sleep(wait)) return;
    // Where this thread stood still too, the whole program was stopped: that time isn't the frame's.
    if (const Time woken = steady_clock::now(); woken - now > wait + _times.Timeout / 4) runningSince = woken;
  }
}

void Watchdog::OnStall(Time frame) {
  Value report = Report();
  const std::string text = engine::WriteJson(report);
  _onPossibleAnr(text);
  if (!Sleep(_times.HealthCheck)) return;
  // The stamp serves as the frame's identity. Another one, or none after a pause or stop(), makes
  // it a false alarm, told with the same text as the first report.
  if (_frameBegan.load() == frame) Keep(std::move(report));
  else _onFalseAnr(text);
}

bool Watchdog::Sleep(nanoseconds time) {
  std::unique_lock lock(_mutex);
  // The condition is looked at before waiting too, so an end that was asked for earlier returns at
  // once.
  return !_woken.wait_for(lock, time, [this] { return _ending; });
}

Value Watchdog::Report() {
  std::lock_guard lock(_mutex);
  Value threads;
  // A stall among the routines of a scene "Lobby" reads "Step::Routines" in Frame.cpp, then
  // "Frame::Run" in scenes/Lobby.json.
  threads.Add(Thread("main", "BLOCKED", true,
                     {Call(format("Step::{}", StepNames[int(Frame::Current())]), "Frame.cpp"),
                      Call("Frame::Run", format("scenes/{}.json", _scene))}));
  if (_allThreads) threads.Add(Thread("watchdog", "RUNNABLE", false, {Call("Watchdog::Watch", "Watchdog.cpp")}));
  return Value::Members{{"device", _device}, {"callstacks", std::move(threads)}};
}

void Watchdog::Keep(Value report) {
  if (_file.empty()) return;
  Value threads = report["callstacks"];
  // Only the kept report is cut; the callbacks got the whole. A limit of 1 leaves just the step,
  // while the initial 3 leaves both of the main thread's entries.
  for (Value& thread : threads.MakeList()) {
    Value::List stack = thread["stack"].Items();
    stack.resize(std::min(stack.size(), size_t(_keptLines)));
    thread.Set("stack", std::move(stack));
  }
  report.Set("callstacks", std::move(threads));
  // An exception that left the thread would end the program, so a failed write becomes a warning.
  try {
    engine::ReplaceFile(_file, engine::WriteJson(report));
    if (_verbose) Log::Info(format("The stall is kept in {}", _file.string()));
  } catch (const std::runtime_error& error) {
    Log::Warning(error.what());
  }
}
