#pragma once

#include "Common.h"

// Tells whether the device has a way to the network.
class NetworkWatchdog : public Component {
 public:
  int WatchDelay = 4;  // seconds between two looks; 0 and less: every frame

  static bool IsConnected() { return _isConnected; }
  static Event<bool> StateChangedEvent;
  static bool GetConnected();  // just now

  static void Describe(Type<NetworkWatchdog>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override { StopRoutine(_watch); }

 private:
  Routine WatchIE();

  static bool _isConnected;
  RoutineHandle _watch;
};
