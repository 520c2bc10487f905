/*
 * Keeps a displayed time that servers correct and the local clock advances. Each frame reports
 * changes of connection, asks for a correction when one is due, and adds the time passed. One
 * request is open at a time, and its answer returns through UTDispatcher, because NetworkTime may
 * call back from a worker.
 */
#include "core/network/NetworkClock.h"

#include "core/events/UTDispatcher.h"
#include "core/network/NetworkWatchdog.h"

void NetworkClock::Describe(Type<NetworkClock>& type) {
  type.Field("TimeBetweenCorrection", &NetworkClock::TimeBetweenCorrection);
  type.Field("RetryDelay", &NetworkClock::RetryDelay);
  type.Field("InternetStatusChanged", &NetworkClock::InternetStatusChanged);
  type.Field("TickEvent", &NetworkClock::TickEvent);
  type.Field("CorrectionEvent", &NetworkClock::CorrectionEvent);
  type.Field("ActualEvent", &NetworkClock::ActualEvent);
}

void NetworkClock::OnFrame() {
  if (NetworkWatchdog::IsConnected() != _isConnected) {
    _isConnected = !_isConnected;
    InternetStatusChanged.Raise(_isConnected);
  }
  if (!NetworkTime::IsRunning()) return;
  ClockUpdate();
  SubtickUpdate();
}

void NetworkClock::OnAppPause(bool paused) {
  if (!paused) return;
  _forceCorrection = true;
  Log::Info("Time force correction");
}

void NetworkClock::ClockUpdate() {
  if (Clock::Live() < _nextCorrectionTime && !_forceCorrection) return;
  // Leaves _forceCorrection set, so a forced request goes out once the device is connected again.
  if (!_isConnected) return SetActual(false);
  if (_requesting || !UTDispatcher::Exists()) return;
  _requesting = true;
  _forceCorrection = false;
  NetworkTime::Request([clock = Ref<NetworkClock>(this)](NetworkTime::TimeType type, int64_t time) {
    // The time of the answer is taken before queuing, so that OnTimeUpdate can notice a long wait
    // in the queue.
    UTDispatcher::Enqueue([clock, type, time, told = Clock::Live()] {
      if (clock) clock->OnTimeUpdate(type, time, told);
    });
  });
}

void NetworkClock::OnTimeUpdate(NetworkTime::TimeType type, int64_t time, double told) {
  _requesting = false;
  if (NetworkTime::IsLate(told)) return;  // it is asked for anew
  bool answered = type != NetworkTime::TimeType::OfflineTime;
  _nextCorrectionTime = Clock::Live() + (answered ? TimeBetweenCorrection : RetryDelay);
  // Without an answer only the retry is scheduled; the shown time ticks on.
  if (!answered) return;
  _remoteTime = _currentTime = time;
  _subtick = 0;
  _subtickLastTickTime = Clock::Live();
  SetActual(true);
  CorrectionEvent.Raise(true, _remoteTime);
  TickEvent.Raise(_currentTime);
}

void NetworkClock::SubtickUpdate() {
  if (_currentTime <= 0) return;
  double now = Clock::Live();
  // The fraction is carried over, so ticks don't drift. With 0.7 held and 1.6 seconds passed, the
  // sum is 2.3: the time moves by 2 in a single TickEvent, and 0.3 remains.
  _subtick += now - std::exchange(_subtickLastTickTime, now);
  if (_subtick < 1) return;
  auto whole = int64_t(_subtick);
  _subtick -= double(whole);
  _currentTime += whole;
  TickEvent.Raise(_currentTime);
}

void NetworkClock::SetActual(bool actual) {
  if (std::exchange(_isActual, actual) != actual) ActualEvent.Raise(actual);
}
