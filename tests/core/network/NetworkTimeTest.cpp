/*
 * Checks the time client against small servers on the local machine, then the scene components
 * that use its answers, and at last the texts for spans of time. Requests are answered from a
 * worker, so Ask and RunUntil keep frames running until an answer has come or 20 real seconds are
 * over. Nothing is asked before NetworkTime::Run. For NetworkClock the answer passes through
 * UTDispatcher, and NetworkWatchdog watches the device's connection. Sleep plays a device that
 * slept for eight hours between two frames.
 */
#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <thread>

#include "core/events/UTDispatcher.h"
#include "core/network/NetworkClock.h"
#include "core/network/NetworkWatchdog.h"
#include "core/time/TimeManager.h"
#include "engine/device/Device.h"
#include "tests/World.h"
#include "tests/core/network/TimeServer.h"

namespace {

using namespace std::chrono_literals;

// The only server that the game knows.
struct OwnServer : TimeServer {
  // The base is built first, so its Port is known when the client is pointed at it.
  explicit OwnServer(TimeAnswer answer = {}) : TimeServer("127.0.0.1", answer) {
    NetworkTime::ServersList = {"127.0.0.1"};
    NetworkTime::NtpPort = Port;
  }
};

constexpr int Night = 8 * 3600;

// Written by the worker and read by the test, hence the atomics; -1 means that no answer has come.
struct Told {
  std::atomic<int> Type = -1;
  std::atomic<int64_t> Time = -1;
};

// Frames follow the device's clock, since the servers do.
template <class Condition>
void RunUntil(Condition condition) {
  for (auto end = std::chrono::steady_clock::now() + 20s; !condition() && std::chrono::steady_clock::now() < end;) {
    Frame::Run();
    // Gives the threads of the server and the client time to work between frames.
    std::this_thread::sleep_for(1ms);
  }
}

Told& Ask() {
  // A deque doesn't move its elements when it grows at the end, so earlier answers keep their
  // address while a late callback may still write to them.
  static std::deque<Told> all;  // the worker may answer after a test has given up
  Told* told = &all.emplace_back();
  NetworkTime::Request([told](NetworkTime::TimeType type, int64_t time) {
    // Type is written last because the wait below looks at it: whoever sees the type also sees the
    // time.
    told->Time = time;
    told->Type = int(type);
  });
  RunUntil([told] { return told->Type >= 0; });
  return *told;
}

void Sleep() {
  // One frame of 28800 seconds moves the clock, and then the usual step returns.
  Clock::SetStep(Night);
  Clock::BeginFrame();
  Clock::SetStep(0.02);
}

TEST(NetworkTime, OnlyARealAnswerIsOne) {
  NetworkTime::NtpTimeoutMs = 100;
  OwnServer server;
  struct Case {
    const char* Name;
    TimeAnswer Says;
    int64_t Time;
  };
  // An NTP packet has at least 48 bytes, so 47 is cut short. Stratum 0 marks a refusal, 16 a
  // server that isn't synchronised, and mode 3 a client. The 32 bits for seconds since 1900
  // overflow in 2036: 2'100'000'000 + 2'208'988'800 leaves 14'021'504 after the wrap and must
  // still be read as the later date. In the last case the clock jumps while the answer is on its
  // way, so its age can't be told.
  for (const Case& each : {Case{"good", {}, Noon},
                           {"after 2036", {.Time = 2'100'000'000}, 2'100'000'000},
                           {"silence", {.Length = 0}, 0},
                           {"cut short", {.Length = 47}, 0},
                           {"a refusal", {.Time = 0, .Stratum = 0}, 0},
                           {"without the time itself", {.Stratum = 16}, 0},
                           {"another client", {.Mode = 3}, 0},
                           {"no time", {.Time = 0}, 0},
                           {"from before a night's sleep", {.Meanwhile = Sleep}, 0}}) {
    SCOPED_TRACE(each.Name);
    server.Say(each.Says);
    if (each.Time) EXPECT_EQ(NetworkTime::GetTimeFromServer("127.0.0.1"), each.Time);
    else EXPECT_THROW(NetworkTime::GetTimeFromServer("127.0.0.1"), std::runtime_error);
  }
  EXPECT_THROW(NetworkTime::GetTimeFromServer("127.0.0.99"), std::runtime_error);  // nobody there
}

TEST(NetworkTime, AsksOneServerAfterTheOtherAndReusesTheAnswer) {
  Clock::SetStep(0);
  Clock::SetUtc(1000);  // the device's clock is wrong
  NetworkTime::NtpTimeoutMs = 100;
  // The client uses one port for all servers, so the second server takes the port that the first
  // one got, on another address.
  TimeServer mute("127.0.0.1", {.Length = 0}), good("127.0.0.2", {}, mute.Port);
  NetworkTime::NtpPort = mute.Port;
  NetworkTime::ServersList = {"127.0.0.1", "127.0.0.2"};
  NetworkTime::Run();
  Told& first = Ask();
  EXPECT_EQ(first.Type, int(NetworkTime::TimeType::OnlineTime));
  EXPECT_EQ(first.Time, Noon);
  // A different time makes a second question visible. The answer must still be Noon, from the
  // buffer, and each server has been asked once.
  good.Say({.Time = Noon + 50});
  Told& second = Ask();
  EXPECT_EQ(second.Type, int(NetworkTime::TimeType::OnlineTimeBuffered));
  EXPECT_EQ(second.Time, Noon);
  EXPECT_EQ(mute.Asked, 1);
  EXPECT_EQ(good.Asked, 1);
}

TEST(NetworkTime, AnOldAnswerIsNoneWhenTheServersFail) {
  OwnServer server;
  NetworkTime::Run();
  EXPECT_EQ(Ask().Time, Noon);
  server.Say({.Stratum = 0});
  // Long enough for the buffered answer to be too old to be used again.
  RunFor(5.1f);
  // The failure must not change anything for the next request: it ends offline with 0 as well.
  for (int i = 0; i < 2; ++i) {
    Told& told = Ask();
    EXPECT_EQ(told.Type, int(NetworkTime::TimeType::OfflineTime));
    EXPECT_EQ(told.Time, 0);
  }
}

TEST(NetworkTime, StoppingAnswersWhoWaits) {
  OwnServer server;
  std::atomic<int> online = 0, offline = 0;
  auto ask = [&] {
    NetworkTime::Request([&](NetworkTime::TimeType type, int64_t time) {
      // An offline answer counts as such just when its time is 0; whatever else comes is counted
      // as online and breaks the sums below.
      ++(type == NetworkTime::TimeType::OfflineTime && !time ? offline : online);
    });
  };
  // The client doesn't run yet, so the three requests wait without an answer.
  for (int i = 0; i < 3; ++i) ask();
  Frame::Run(3);
  EXPECT_EQ(online + offline, 0);
  NetworkTime::Run();
  // Stopping answers the two that still wait with offline at once. The first is already with the
  // server and gets its real answer later.
  NetworkTime::Stop();
  EXPECT_EQ(offline, 2);  // the first one is with a server
  // A request made while the client is stopped isn't refused; it waits for the next Run. In the
  // end two of the four are online and two offline.
  ask();
  Frame::Run(3);
  EXPECT_EQ(online, 1);
  EXPECT_EQ(offline, 2);
  NetworkTime::Run();
  Frame::Run(3);
  EXPECT_EQ(online, 2);
}

// --- the scene's clock -----------------------------------------------------------------------------------------------
NetworkClock* StartClock() {
  Scenes::Open(
      R"({ "objects": [ { "name": "Network", "components": [ { "type": "UTDispatcher" }, { "type": "NetworkWatchdog", "WatchDelay": 1 } ] },
                                 { "name": "Clock", "components": [ { "type": "NetworkClock" } ] } ] })");
  // The watchdog in this scene looks once a second, so a lost connection shows up within a short
  // run.
  return Scenes::FindFirst<NetworkClock>();
}

TEST(NetworkClock, TicksOnAndKeepsItsTimeOffline) {
  OwnServer server;
  NetworkClock* clock = StartClock();
  int ticks = 0;
  std::string actual;
  clock->TickEvent.Add(nullptr, [&](int64_t) { ++ticks; });
  clock->ActualEvent.Add(nullptr, [&](bool now) { actual += now ? "+" : "-"; });
  RunFor(1);
  EXPECT_FALSE(TimeManager::IsOnlineTimeExist());  // the client doesn't run
  EXPECT_EQ(clock->CurrentTime(), -1);
  NetworkTime::Run();
  RunFor(0.2f);
  EXPECT_TRUE(TimeManager::IsOnlineTimeExist());
  EXPECT_EQ(clock->CurrentTime(), Noon);
  // The clock counts on from the server's answer by the time that has passed, so changing the
  // device's time must not move it: five seconds later it shows Noon + 5.
  Clock::SetUtc(1e9);  // the player turns the device's clock back
  RunFor(5);
  EXPECT_EQ(clock->CurrentTime(), Noon + 5);
  // One tick when the time arrives and one for each of the five seconds after it.
  EXPECT_EQ(ticks, 6);
  Device::SetReach(NetworkReach::None);
  // Without a connection the time stops being actual, which is told once as "-"; with the
  // connection back, "+" follows.
  RunFor(12);
  EXPECT_FALSE(TimeManager::IsOnlineTimeExist());
  EXPECT_EQ(actual, "+-");
  Device::SetReach(NetworkReach::LocalNetwork);
  RunFor(2);
  EXPECT_EQ(actual, "+-+");
}

TEST(NetworkClock, IsCorrectedByServersAndTriesAgainSoon) {
  Clock::SetStep(0);
  NetworkTime::NtpTimeoutMs = 50;
  OwnServer server({.Length = 0});
  NetworkClock* clock = StartClock();
  clock->RetryDelay = 1;
  NetworkTime::Run();
  // Waits for the first question before the server is allowed to speak, so the first try surely
  // fails and the answer comes from the retry, which makes two questions.
  RunUntil([&] { return server.Asked == 1; });
  EXPECT_FALSE(clock->IsActual());
  server.Say({});
  RunUntil([&] { return clock->IsActual(); });
  EXPECT_EQ(clock->RemoteTime(), Noon);
  EXPECT_EQ(server.Asked, 2);
}

TEST(NetworkClock, AnAnswerThatWaitedThroughTheNightIsNone) {
  OwnServer server;
  const NetworkClock* clock = StartClock();
  auto* dispatcher = Scenes::FindFirst<UTDispatcher>();
  // Holds back the worker's answer: it is there, but can't reach the clock until the dispatcher
  // runs again.
  dispatcher->SetEnabled(false);
  NetworkTime::Run();
  RunFor(1);
  // The night must fall after the question; otherwise the test would show an ordinary request.
  ASSERT_EQ(server.Asked, 1);
  Sleep();
  server.Say({.Time = Noon + Night});
  dispatcher->SetEnabled(true);
  Frame::Run();
  // The answer arrives eight hours late and is dropped. The clock then asks again and gets the
  // time of the morning.
  EXPECT_FALSE(clock->IsActual());
  RunFor(1);
  EXPECT_TRUE(clock->IsActual());
  EXPECT_EQ(clock->RemoteTime(), Noon + Night);
}

TEST(NetworkWatchdog, TellsOnlyOfChanges) {
  Device::SetReach(NetworkReach::None);
  std::string told;
  // Subscribed before the scene opens, so a report of the first state would be heard as well;
  // there must be none.
  NetworkWatchdog::StateChangedEvent.Add(nullptr, [&](bool connected) { told += connected ? "+" : "-"; });
  LogCatcher log;
  Scenes::Open(R"({ "objects": [ { "name": "Network", "components": [ { "type": "NetworkWatchdog" } ] } ] })");
  RunFor(1);
  Device::SetReach(NetworkReach::Carrier);
  // At 3 seconds the change hasn't been noticed yet, and at 5 it has. Nine more seconds of the
  // same state add neither an event nor a log line.
  RunFor(2);
  EXPECT_EQ(told, "");  // looks every four seconds
  RunFor(2);
  EXPECT_EQ(told, "+");
  EXPECT_TRUE(NetworkWatchdog::IsConnected());
  RunFor(9);
  EXPECT_EQ(told, "+");
  EXPECT_EQ(log.Count("Network: enabled"), 1);
}

// --- texts -----------------------------------------------------------------------------------------------------------
TEST(TimeUtils, WritesSpansOfTime) {
  struct Case {
    int64_t Seconds;
    const char *Clock, *Text, *Left;
  };
  // Negative spans count as 0. The first two forms let the hours run on, while the third splits
  // off days: 90061 = 86400 + 3600 + 60 + 1 is 25 hours there and "1 day, 01" here. In the text
  // form the leading unit isn't padded, as in "1m 01s".
  for (const Case& each : {Case{-5, "00", "0s", "00:00:00"},
                           {59, "59", "59s", "00:00:59"},
                           {61, "01:01", "1m 01s", "00:01:01"},
                           {3600, "01:00:00", "1h 00m 00s", "01:00:00"},
                           {90061, "25:01:01", "25h 01m 01s", "1 day, 01:01:01"}}) {
    EXPECT_EQ(TimeUtils::SecondsToClockString(each.Seconds), each.Clock);
    EXPECT_EQ(TimeUtils::SecondsToStringTime(each.Seconds), each.Text);
    EXPECT_EQ(TimeManager::GetTimeLeftString(1000, 1000 + each.Seconds), each.Left);
  }
}

}  // namespace
