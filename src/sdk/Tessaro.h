#pragma once

#include "sdk/ServiceLocator.h"

enum class RemoteConfigServiceType { Firebase = 0, GameAnalytics = 1 };

// The publisher's SDK. It starts before the game; whoever needs one of its services waits for it.
class Tessaro {
 public:
  static bool IsInitialized() { return _isInitialized; }
  static Event<> OnInitialized;              // once, on the main thread
  static Event<float> InitializationProgress;  // 0 to 1
  static ::ServiceLocator& ServiceLocator();

  struct Settings {
    RemoteConfigServiceType PreferredRemoteConfigService = RemoteConfigServiceType::Firebase;
  };
  static const Settings* GetSettings();

  static void Initialize();

 private:
  static bool _isInitialized;
};

// Starts it. Stands in the first scene.
class TessaroBootstrap : public Component {
 protected:
  void OnStart() override { Tessaro::Initialize(); }
};
