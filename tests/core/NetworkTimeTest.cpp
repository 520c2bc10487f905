/*
 * Runs the time client against small UDP servers on this machine, then the scene's clock and the
 * network watchdog, and last the texts made from times. A server answers from its own thread, so
 * what it says is locked and what it counts is atomic, while the tests drive frames until a
 * callback has come. Port, timeout and list of servers are static settings that a test sets before
 * it asks, and queued requests wait until NetworkTime::Run.
 */
#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <mutex>
#include <thread>

#include "core/NetworkClock.h"
#include "core/NetworkWatchdog.h"
#include "core/TimeManager.h"
#include "core/UTDispatcher.h"
#include "engine/device/Device.h"
#include "tests/World.h"

namespace {

using namespace std::chrono_literals;

constexpr int64_t Noon = 1'780'000'000;  // what the servers here say, Unix seconds

// What a time server sends. Length 0 is silence.
struct Answer {
  int64_t Time = Noon;
  // In NTP, mode 4 is a server's reply, stratum 2 a server that follows a primary one, and 48
  // bytes the length of the basic packet.
  uint8_t Mode = 4, Stratum = 2;
  size_t Length = 48;
};

// A time server on this machine. Those with the same port stand at addresses of their own.
class Server {
 public:
  Server(const char* address, Answer answer, uint16_t port = 0)
      : _says(answer), _socket(socket(AF_INET, SOCK_DGRAM, 0)) {
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_port = htons(port);
    inet_pton(AF_INET, address, &place.sin_addr);
    socklen_t size = sizeof place;
    EXPECT_EQ(bind(_socket, reinterpret_cast<sockaddr*>(&place), size), 0);
    // With port 0 the system picks a free one, which is read back here so that a client or a
    // second server can use it.
    getsockname(_socket, reinterpret_cast<sockaddr*>(&place), &size);
    Port = ntohs(place.sin_port);
    // Receiving gives up after 20 ms, so that the loop gets to see _ends; otherwise the destructor
    // would wait for ever on a silent socket.
    timeval patience{0, 20000};
    setsockopt(_socket, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    _thread = std::thread([this] { Serve(); });
  }
  ~Server() {
    _ends = true;
    // The thread has to be finished before the socket it reads from is closed.
    _thread.join();
    close(_socket);
  }

  uint16_t Port;
  std::atomic<int> Asked = 0;

  void Say(Answer answer) {
    std::lock_guard lock(_mutex);
    _says = answer;
  }

 private:
  void Serve() {
    while (!_ends) {
      uint8_t request[64], reply[48] = {};
      sockaddr_in from{};
      socklen_t size = sizeof from;
      if (recvfrom(_socket, request, sizeof request, 0, reinterpret_cast<sockaddr*>(&from), &size) != 48) continue;
      // 27 is 3 << 3 | 3: protocol version 3, sent by a client.
      EXPECT_EQ(request[0], 27);
      ++Asked;
      std::unique_lock lock(_mutex);
      // Copied under the lock, so that Say can change the answer at any time without waiting for
      // the sending.
      Answer says = _says;
      lock.unlock();
      reply[0] = uint8_t(3 << 3 | says.Mode);
      reply[1] = says.Stratum;
      // NTP counts from 1900, Unix from 1970. Only the low 32 bits are sent: 2'100'000'000 becomes
      // 4'308'988'800, which wraps to 14'021'504, and the client has to undo that. Zero stays
      // zero, meaning no time.
      int64_t seconds = says.Time ? says.Time + 2'208'988'800 : 0;
      for (int i = 0; i < 4; ++i) reply[40 + i] = uint8_t(seconds >> (24 - 8 * i));
      // Half a second in the fraction, which must not round the answer up.
      reply[44] = 0x80;
      if (says.Length) sendto(_socket, reply, says.Length, 0, reinterpret_cast<sockaddr*>(&from), size);
    }
  }

  std::mutex _mutex;
  Answer _says;
  int _socket;
  std::atomic<bool> _ends = false;
  std::thread _thread;
};

struct Told {
  std::atomic<int> Type = -1;
  std::atomic<int64_t> Time = -1;
};

// Frames follow the device's clock, since the servers do.
template <class Condition>
void RunUntil(Condition condition) {
  // Gives up after 20 seconds, so an answer that never comes fails the test's checks and does not
  // hang it.
  for (auto end = std::chrono::steady_clock::now() + 20s; !condition() && std::chrono::steady_clock::now() < end;) {
    Frame::Run();
    std::this_thread::sleep_for(1ms);
  }
}

Told& Ask() {
  auto* told = new Told;
  NetworkTime::Request([told](NetworkTime::TimeType type, int64_t time) {
    // The time is stored before the type, because Ask takes a type of 0 or more as the sign that
    // both are there.
    told->Time = time;
    told->Type = int(type);
  });
  RunUntil([told] { return told->Type >= 0; });
  return *told;
}

TEST(NetworkTime, OnlyARealAnswerIsOne) {
  NetworkTime::NtpTimeoutMs = 100;
  Server server("127.0.0.1", {});
  NetworkTime::NtpPort = server.Port;
  struct Case { const char* Name; Answer Says; int64_t Time; };
  // An expected time of 0 stands for an exception. Stratum 0 is NTP's refusal and 16 a server that
  // is not synchronised itself.
  for (const Case& each : {Case{"good", {}, Noon},
                           {"after 2036", {.Time = 2'100'000'000}, 2'100'000'000},
                           {"silence", {.Length = 0}, 0},
                           {"cut short", {.Length = 47}, 0},
                           {"a refusal", {.Time = 0, .Stratum = 0}, 0},
                           {"without the time itself", {.Stratum = 16}, 0},
                           {"another client", {.Mode = 3}, 0},
                           {"no time", {.Time = 0}, 0}}) {
    SCOPED_TRACE(each.Name);
    server.Say(each.Says);
    if (each.Time)
      EXPECT_EQ(NetworkTime::GetTimeFromServer("127.0.0.1"), each.Time);
    else
      EXPECT_THROW(NetworkTime::GetTimeFromServer("127.0.0.1"), std::runtime_error);
  }
  EXPECT_THROW(NetworkTime::GetTimeFromServer("127.0.0.99"), std::runtime_error);  // nobody there
}

TEST(NetworkTime, AsksOneServerAfterTheOtherAndReusesTheAnswer) {
  Clock::SetStep(0);
  Clock::SetUtc(1000);  // the device's clock is wrong
  NetworkTime::NtpTimeoutMs = 100;
  // The mute server comes first in the list, so the good one is reached only after a timeout.
  Server mute("127.0.0.1", {.Length = 0}), good("127.0.0.2", {}, mute.Port);
  NetworkTime::NtpPort = mute.Port;
  NetworkTime::ServersList = {"127.0.0.1", "127.0.0.2"};
  NetworkTime::Run();
  Told& first = Ask();
  EXPECT_EQ(first.Type, int(NetworkTime::TimeType::OnlineTime));
  EXPECT_EQ(first.Time, Noon);
  // The server has moved on by 50 seconds, yet the second answer is still the stored one, and no
  // server is asked again.
  good.Say({.Time = Noon + 50});
  Told& second = Ask();
  EXPECT_EQ(second.Type, int(NetworkTime::TimeType::OnlineTimeBuffered));
  EXPECT_EQ(second.Time, Noon);
  EXPECT_EQ(mute.Asked, 1);
  EXPECT_EQ(good.Asked, 1);
}

TEST(NetworkTime, StoppingAnswersWhoWaits) {
  std::atomic<int> online = 0, offline = 0;
  auto ask = [&] {
    NetworkTime::Request([&](NetworkTime::TimeType type, int64_t time) {
      ++(type == NetworkTime::TimeType::OfflineTime && !time ? offline : online);
    });
  };
  // Asked before the client runs, so these three stay in the queue.
  for (int i = 0; i < 3; ++i) ask();
  Frame::Run(3);
  EXPECT_EQ(online + offline, 0);
  NetworkTime::Run();
  NetworkTime::Stop();
  EXPECT_EQ(offline, 2);  // the first one is with a server
  ask();
  Frame::Run(3);
  // The request that was under way still gets its online answer, while the fourth waits for the
  // next Run.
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
  return Scenes::FindFirst<NetworkClock>();
}

TEST(NetworkClock, TicksOnAndKeepsItsTimeOffline) {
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
  int64_t begin = clock->CurrentTime();
  EXPECT_NEAR(double(begin), Clock::Utc(), 1.1);
  Clock::SetUtc(1e9);  // the player turns the device's clock back
  RunFor(5);
  // The clock goes on from the time it was given, whatever the device says in between.
  EXPECT_EQ(clock->CurrentTime(), begin + 5);
  EXPECT_EQ(ticks, 6);
  Device::SetReach(NetworkReach::None);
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
  Server server("127.0.0.1", {.Length = 0});
  NetworkTime::NtpPort = server.Port;
  NetworkTime::ServersList = {"127.0.0.1"};
  NetworkClock* clock = StartClock();
  clock->RetryDelay = 1;
  NetworkTime::Run();
  // The first request has to go unanswered; the answer is changed after it, so the time can only
  // come from the retry a second later.
  RunUntil([&] { return server.Asked == 1; });
  EXPECT_FALSE(clock->IsActual());
  server.Say({});
  RunUntil([&] { return clock->IsActual(); });
  EXPECT_EQ(clock->RemoteTime(), Noon);
  EXPECT_EQ(server.Asked, 2);
}

TEST(NetworkWatchdog, TellsOnlyOfChanges) {
  Device::SetReach(NetworkReach::None);
  std::string told;
  NetworkWatchdog::StateChangedEvent.Add(nullptr, [&](bool connected) { told += connected ? "+" : "-"; });
  LogCatcher log;
  Scenes::Open(R"({ "objects": [ { "name": "Network", "components": [ { "type": "NetworkWatchdog" } ] } ] })");
  RunFor(1);
  Device::SetReach(NetworkReach::Carrier);
  RunFor(2);
  EXPECT_EQ(told, "");  // looks every four seconds
  RunFor(2);
  // Five seconds in, the look at four has seen the carrier. The next nine seconds hold two more
  // looks, which tell nothing new.
  EXPECT_EQ(told, "+");
  EXPECT_TRUE(NetworkWatchdog::IsConnected());
  RunFor(9);
  EXPECT_EQ(told, "+");
  EXPECT_EQ(log.Count("Network: enabled"), 1);
}

// --- texts -----------------------------------------------------------------------------------------------------------
TEST(TimeUtils, WritesSpansOfTime) {
  struct Case { int64_t Seconds; const char *Clock, *Text, *Left; };
  // Negative spans are written as zero. 90061 seconds are 25 hours, 1 minute and 1 second: the
  // first two forms let the hours pass 24, the third splits off a day.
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
