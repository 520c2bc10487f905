/*
 * Polls the device's reach in a routine and turns it into an event that is raised only when the
 * answer differs from the last look.
 */
#include "core/network/NetworkWatchdog.h"

#include "engine/device/Device.h"

bool NetworkWatchdog::_isConnected = false;
Event<bool> NetworkWatchdog::StateChangedEvent;

void NetworkWatchdog::Describe(Type<NetworkWatchdog>& type) { type.Field("WatchDelay", &NetworkWatchdog::WatchDelay); }

bool NetworkWatchdog::GetConnected() { return engine::Device::Reach() != engine::NetworkReach::None; }

void NetworkWatchdog::OnEnable() { _watch = StartRoutine(WatchIE()); }

Routine NetworkWatchdog::WatchIE() {
  while (true) {
    // _isConnected starts false, so a first look that finds a network raises the event and one
    // that finds none stays silent.
    if (bool connected = GetConnected(); connected != _isConnected) {
      _isConnected = connected;
      StateChangedEvent.Raise(connected);
      Log::Info(connected ? "Network: enabled" : "Network: disabled");
    }
    if (WatchDelay > 0) co_await RealSeconds(float(WatchDelay));
    else co_await NextFrame();
  }
}
