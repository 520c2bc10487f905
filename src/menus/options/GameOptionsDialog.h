#pragma once

#include "Common.h"

namespace engine {
class Button;
class Toggle;
}  // namespace engine

// The settings: graphics, frame rate, vibration, and the legal pages. Stands on a dialog's view.
class GameOptionsDialog : public Component {
 public:
  Ref<engine::Toggle> GraphicsHighToggle, GraphicsLowToggle;  // one of them is on
  Ref<engine::Toggle> HighFrameRateToggle, VibrationToggle;
  Ref<Object> LinksRoot;  // holds the three buttons
  Ref<engine::Button> PrivacyPolicyButton, TermsOfUseButton, ConsentFormButton;
  int DefaultTargetFrameRateIndex = 0, HighTargetFrameRateIndex = 1;  // for authors: the switch always writes 0 and 1

  void OpenPrivacyPolicy();
  void OpenTermsOfUse();
  void OpenConsentForm();

  static void Describe(Type<GameOptionsDialog>& type);

 protected:
  void OnCreate() override;

 private:
  void OnGraphicsHigh(bool on);
  void OnGraphicsLow(bool on);
  void OnHighFrameRate(bool on);
  void OnVibration(bool on);
};
