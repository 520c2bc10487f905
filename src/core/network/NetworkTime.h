#pragma once

#include <atomic>
#include <deque>
#include <functional>

#include "Common.h"

// The time servers that are asked, content/data/network-time.json.
class NetworkTimeSO : public DataAsset {
 public:
  std::vector<std::string> ServersList;  // in this order, until one answers
  int NtpPort = 123;

  static void Describe(Type<NetworkTimeSO>& type);
};

// Asks public servers for the time (SNTP), on a worker: the player can't change it as the device's clock. An answer
// serves for five seconds. With set clocks, as --step has them, a frame waits for the worker: then only servers on this
// machine (127.x.x.x) are asked. It is run, stopped and asked on the main thread.
class NetworkTime {
 public:
  enum class TimeType {
    OnlineTime = 0,          // from a server, just now
    OfflineTime = 1,         // none answered; the time is 0
    OnlineTimeBuffered = 2,  // the last server's answer once more
  };
  using Result = std::function<void(TimeType type, int64_t unixSeconds)>;

  static void Run();   // requests are answered from now on
  static void Stop();  // those that wait are answered with OfflineTime at once
  static bool IsRunning() { return _running; }

  // The answer comes on the worker's thread: hand it on with UTDispatcher::Enqueue. While it is stopped, requests wait.
  static void Request(Result result);  // it may be none

  // Waits for one server's answer, Unix seconds. Throws when there is none, or one that is none: cut short, a refusal,
  // or from a server that doesn't know the time itself.
  static int64_t GetTimeFromServer(const std::string& server);

  // More than a time-out has passed since then: the device has slept, and the answer tells the time before that.
  static bool IsLate(double since) { return Clock::Live() - since > NtpTimeoutMs / 1000.0; }

  static void Log(std::string_view message) { engine::Log::Info(message); }

  static std::vector<std::string> ServersList;  // taken from the asset when empty
  static int NtpPort;
  static int NtpTimeoutMs;  // for the look-up of a name, and for each answer

 private:
  static constexpr double ReuseTime = 5;  // seconds

  static void ServeNext();
  static void RequestTime(const Result& result);
  static bool AskServers();  // one after the other; false when none gives the time

  static bool _running, _serving;
  static std::deque<Result> _requests;
  static int64_t _lastNetworkTime;
  static double _lastAnswerTime;  // when the server was asked for it
};
