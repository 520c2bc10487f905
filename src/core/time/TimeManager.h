#pragma once

#include <chrono>

#include "Common.h"

class NetworkClock;

// The device's clock, in Unix time, and the scene's network clock.
class TimeManager {
 public:
  static int64_t TimeUtc() { return int64_t(std::floor(Clock::Utc())); }
  static int64_t TimeUtcMillis() { return int64_t(std::floor(Clock::Utc() * 1000)); }
  static int64_t TimeLocal() { return TimeUtc(); }  // local time taken with its offset is the same moment

  // For the stored moment at which something began. More than a week ahead, a clock that was wrong has written it: it
  // becomes now, so that nothing waits as long as that was ahead. True when it did, and is to be stored.
  static bool MendStart(int64_t& start, int64_t now);

  static NetworkClock* GetNetworkClock();  // null when the scene has none
  static bool IsOnlineTimeExist();         // a server has confirmed it

  static std::string GetTimeLeftString(int64_t currentTime, int64_t timeEnd);  // "2 day, 05:07:09"
};

class TimeUtils {
 public:
  static std::chrono::sys_seconds UnixTimeToDateTime(int64_t unixTime) {
    return std::chrono::sys_seconds(std::chrono::seconds(unixTime));
  }
  static void GetTimeParts(int64_t seconds, int64_t& hours, int& minutes, int& secs);  // below 0 counts as 0
  static std::string SecondsToClockString(int64_t seconds);                            // "09", "07:09", "05:07:09"
  static std::string SecondsToStringTime(int64_t seconds);                             // "9s", "7m 09s", "5h 07m 09s"
};
