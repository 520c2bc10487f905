/*
 * Checks stored moments against now, finds the scene's network clock and turns seconds into text.
 * The three text functions share GetTimeParts for the split and differ in which leading parts they
 * drop at zero.
 */
#include "core/time/TimeManager.h"

#include "core/network/NetworkClock.h"

bool TimeManager::MendStart(int64_t& start, int64_t now) {
  constexpr int64_t Week = 7 * 24 * 3600;
  // Exactly a week ahead still passes; 8 days ahead becomes now.
  if (start <= now + Week) return false;
  start = now;
  return true;
}

NetworkClock* TimeManager::GetNetworkClock() {
  static Ref<NetworkClock> clock;
  // Searches the scene again just while the reference is empty.
  if (!clock) clock = Scenes::FindFirst<NetworkClock>();
  return clock.Get();
}

bool TimeManager::IsOnlineTimeExist() {
  NetworkClock* clock = GetNetworkClock();
  return clock && clock->IsActual();
}

std::string TimeManager::GetTimeLeftString(int64_t currentTime, int64_t timeEnd) {
  // A moment gone by leaves 0. With 183909 s left, 2 days are taken off and 11109 s remain: "2
  // day, 03:05:09".
  int64_t left = std::max(timeEnd - currentTime, int64_t(0)), days = left / 86400, hours = 0;
  int minutes = 0, seconds = 0;
  TimeUtils::GetTimeParts(left % 86400, hours, minutes, seconds);
  std::string clock = format("{:02}:{:02}:{:02}", hours, minutes, seconds);
  return days ? format("{} day, {}", days, clock) : clock;
}

void TimeUtils::GetTimeParts(int64_t seconds, int64_t& hours, int& minutes, int& secs) {
  seconds = std::max(seconds, int64_t(0));
  hours = seconds / 3600;
  minutes = int(seconds % 3600 / 60);
  secs = int(seconds % 60);
}

std::string TimeUtils::SecondsToClockString(int64_t seconds) {
  int64_t hours = 0;
  int minutes = 0, secs = 0;
  GetTimeParts(seconds, hours, minutes, secs);
  // Hours don't wrap at 24: 90000 s gives "25:00:00".
  if (hours) return format("{:02}:{:02}:{:02}", hours, minutes, secs);
  return minutes ? format("{:02}:{:02}", minutes, secs) : format("{:02}", secs);
}

std::string TimeUtils::SecondsToStringTime(int64_t seconds) {
  int64_t hours = 0;
  int minutes = 0, secs = 0;
  GetTimeParts(seconds, hours, minutes, secs);
  if (hours) return format("{}h {:02}m {:02}s", hours, minutes, secs);
  return minutes ? format("{}m {:02}s", minutes, secs) : format("{}s", secs);
}
