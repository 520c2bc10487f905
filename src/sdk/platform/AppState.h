#pragma once

#include "Common.h"

class IAppEventsDispatcher;

// How long the program has been in front of the player.
class AppState {
 public:
  static Event<> OnForeground, OnBackground;

  static void Initialize(IAppEventsDispatcher& dispatcher);  // once; until the dispatcher ends
  static double RealtimeSinceStartupWithoutBackground();     // seconds

 private:
  static void OnAppPaused(bool paused);

  static int _listener;
  static std::optional<double> _backgroundSince;
  static double _backgroundTime;
};
