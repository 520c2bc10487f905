#pragma once

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <filesystem>
#include <mutex>
#include <optional>
#include <thread>

#include "engine/data/Value.h"
#include "sdk/watchdog/INativeAnrChecker.h"

// Stands in for the phone's watchdog: a thread that sees how long the running frame has taken. Past the time-out it
// reports a possible stall. A frame that ends within the health check's time makes that a false alarm; one that doesn't
// is kept for the next run, as stall.json in the player's folder. In place of a stack it names the frame's step and the
// scene. It never ends the program: a debugger's stop would cost the player's progress.
//
// It doesn't watch with set clocks, in the background, between frames (where scenes change) and in a scene's first
// frames, and only where the answer to "AnrChecker.start" has `watches`. The answer to "AnrChecker.getCashedStackTrace"
// may give a `trace` in place of the file's.
class Watchdog : public INativeAnrChecker {
 public:
  static constexpr int FramesOfALoad = 30;
  struct Times {
    std::chrono::milliseconds Interval, Timeout, HealthCheck;
  };

  Watchdog(Times times, bool verbose, ICallback onPossibleAnr, ICallback onFalseAnr);
  ~Watchdog() override;

  void setContext(Activity) override {}
  void start() override { _started = true; }
  void stop() override;
  void generateTestAnr() override;
  std::string getCashedStackTrace() override;
  void setStackTraceMaxLinesNumber(int lines) override { _keptLines = std::max(lines, 0); }
  void setLogAllThreads(bool all) override { _allThreads = all; }

 private:
  using Time = std::chrono::steady_clock::time_point;
  static constexpr Time NoFrame{};

  // --- on the main thread ---
  static void JoinTheFrame();
  void OnFrameBegan();
  void OnAppPaused(bool paused);
  void OnSceneLoaded(const std::string& name);
  void BeginThread();
  void EndThread();
  const std::string& StallOfLastRun();

  // --- on its own ---
  void Watch();
  void OnStall(Time frame);
  bool Sleep(std::chrono::nanoseconds time);  // false when the thread is to end
  engine::Value Report();
  void Keep(engine::Value report);

  static inline Watchdog* _current = nullptr;
  const Times _times;
  const bool _verbose;
  const ICallback _onPossibleAnr, _onFalseAnr;

  // The main thread's.
  bool _started = false, _asked = false, _inBackground = false;
  int _framesToSkip = 0;
  std::optional<std::string> _stallOfLastRun;

  // Fixed before the thread begins.
  std::string _device;
  std::filesystem::path _file;

  // Shared.
  std::atomic<Time> _frameBegan = NoFrame;
  std::atomic<int> _keptLines = 3;
  std::atomic<bool> _allThreads = false;
  std::mutex _mutex;  // for what follows
  std::condition_variable _woken;
  std::string _scene;
  bool _ending = false;

  std::thread _thread;
};
