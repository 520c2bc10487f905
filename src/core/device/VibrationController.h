#pragma once

#include "core/save/PlayerPrefsEx.h"

// The option to vibrate. It can be chosen, but the game never vibrates.
class VibrationController : public Component {
 public:
  static bool IsEnabled() { return false; }
  void SetEnabled(bool isEnabled) { PlayerPrefsEx::SetBool("vibration_enabled", isEnabled); }
  void Success() {}
  void Fail() {}

  static void Describe(Type<VibrationController>& type) {
    type.Operation("SetEnabled", &VibrationController::SetEnabled);
  }
};
