/*
 * Adds up the time spent in the background, so that it can be taken off the running clock.
 * _backgroundSince holds a value exactly while the program is in the background.
 */
#include "sdk/platform/AppState.h"

#include "engine/scene/Frame.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"
#include "sdk/platform/AppEventsDispatcher.h"

Event<> AppState::OnForeground, AppState::OnBackground;
int AppState::_listener = 0;
std::optional<double> AppState::_backgroundSince;
double AppState::_backgroundTime = 0;

void AppState::Initialize(IAppEventsDispatcher& dispatcher) {
  // The listener's number also marks that this was done; it is not reset when the dispatcher ends.
  if (_listener) return;
  _listener = engine::Frame::AppPaused.Add(nullptr, &AppState::OnAppPaused);
  dispatcher.OnDispatcherDestroy.Add(nullptr, [] { engine::Frame::AppPaused.Remove(_listener); });
}

double AppState::RealtimeSinceStartupWithoutBackground() { return Clock::Live() - _backgroundTime; }

void AppState::OnAppPaused(bool paused) {
  if (paused == _backgroundSince.has_value()) return;  // the window may be hidden while an advert covers the game
  Tessaro::Logger().LogInfo(format("AppStateListenerAndroid: App state: {}", paused ? "Background" : "Foreground"));
  if (paused) {
    _backgroundSince = Clock::Live();  // not the date, which the player may change meanwhile
    OnBackground.Raise();
  } else {
    // Added before OnForeground. Away from 100 to 130 adds 30, so at 140 the time without
    // background is 110.
    _backgroundTime += Clock::Live() - *_backgroundSince;
    _backgroundSince.reset();
    OnForeground.Raise();
  }
}
