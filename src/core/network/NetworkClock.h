#pragma once

#include "core/network/NetworkTime.h"

// Shows the network's time: asks for it every few seconds while the device is online, and ticks on by itself between.
class NetworkClock : public Component {
 public:
  int TimeBetweenCorrection = 10, RetryDelay = 5;  // seconds
  SceneEvent<bool> InternetStatusChanged;
  SceneEvent<int64_t> TickEvent;              // with the new CurrentTime
  SceneEvent<bool, int64_t> CorrectionEvent;  // a server has answered (always true) with RemoteTime
  SceneEvent<bool> ActualEvent;               // IsActual changed

  int64_t CurrentTime() const { return _currentTime; }  // Unix seconds; -1 before the first answer
  int64_t RemoteTime() const { return _remoteTime; }    // as it was last answered
  double Subtick() const { return _subtick; }           // seconds since CurrentTime last moved
  bool IsConnected() const { return _isConnected; }
  bool IsActual() const { return _isActual; }  // confirmed by a server: ask before using CurrentTime

  static void Describe(Type<NetworkClock>& type);

 protected:
  void OnEnable() override { _forceCorrection = true; }
  void OnDisable() override { SetActual(false); }
  void OnFrame() override;
  void OnAppPause(bool paused) override;

 private:
  void ClockUpdate();
  void OnTimeUpdate(NetworkTime::TimeType type, int64_t time, double told);
  void SubtickUpdate();
  void SetActual(bool actual);

  int64_t _currentTime = -1, _remoteTime = -1;
  double _subtick = 0,
         _subtickLastTickTime = 0;  // the latter of Clock::Live, as the next one: nobody can set that back
  double _nextCorrectionTime = 0;
  bool _isConnected = false, _isActual = false, _requesting = false, _forceCorrection = false;
};
