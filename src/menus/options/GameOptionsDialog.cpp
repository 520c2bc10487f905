/*
 * Binds the settings toggles to the stored game configuration, and the legal buttons to the
 * privacy SDK. On creation the toggles are first set from the configuration and only then get
 * their handlers, so that showing a setting doesn't write it. From there on a change goes straight
 * to the graphics or vibration controller; there is no step to confirm or undo it. The legal pages
 * keep no state here.
 */
#include "menus/options/GameOptionsDialog.h"

#include "core/device/GraphicsController.h"
#include "core/device/VibrationController.h"
#include "core/startup/AppContext.h"
#include "core/startup/GameConfig.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Toggle.h"
#include "sdk/consent/TessaroPrivacyPolicy.h"

void GameOptionsDialog::Describe(Type<GameOptionsDialog>& type) {
  type.Field("GraphicsHighToggle", &GameOptionsDialog::GraphicsHighToggle);
  type.Field("GraphicsLowToggle", &GameOptionsDialog::GraphicsLowToggle);
  type.Field("HighFrameRateToggle", &GameOptionsDialog::HighFrameRateToggle);
  type.Field("VibrationToggle", &GameOptionsDialog::VibrationToggle);
  type.Field("LinksRoot", &GameOptionsDialog::LinksRoot);
  type.Field("PrivacyPolicyButton", &GameOptionsDialog::PrivacyPolicyButton);
  type.Field("TermsOfUseButton", &GameOptionsDialog::TermsOfUseButton);
  type.Field("ConsentFormButton", &GameOptionsDialog::ConsentFormButton);
  type.Field("DefaultTargetFrameRateIndex", &GameOptionsDialog::DefaultTargetFrameRateIndex);
  type.Field("HighTargetFrameRateIndex", &GameOptionsDialog::HighTargetFrameRateIndex);
  type.Operation("OpenPrivacyPolicy", &GameOptionsDialog::OpenPrivacyPolicy);
  type.Operation("OpenTermsOfUse", &GameOptionsDialog::OpenTermsOfUse);
  type.Operation("OpenConsentForm", &GameOptionsDialog::OpenConsentForm);
}

void GameOptionsDialog::OnCreate() {
  GameConfig& config = *AppContext::Instance->GameConfigModule;
  // Index 0 is low and every other index counts as high, so a stored 2 lights the high toggle as
  // well.
  bool high = config.Graphics->SelectedQualityIndex() != 0;  // also when none was ever chosen
  GraphicsHighToggle->SetIsOn(high);
  GraphicsLowToggle->SetIsOn(!high);
  HighFrameRateToggle->SetIsOnWithoutNotify(config.Graphics->SelectedTargetFrameRateIndex() == 1);
  VibrationToggle->SetIsOnWithoutNotify(config.Vibration->IsEnabled());

  // Has to come after the states are set: SetIsOn, unlike SetIsOnWithoutNotify, may report a
  // change, and OnGraphicsHigh would then store a quality that the player never picked.
  GraphicsHighToggle->Changed.Add(this, &GameOptionsDialog::OnGraphicsHigh);
  GraphicsLowToggle->Changed.Add(this, &GameOptionsDialog::OnGraphicsLow);
  HighFrameRateToggle->Changed.Add(this, &GameOptionsDialog::OnHighFrameRate);
  VibrationToggle->Changed.Add(this, &GameOptionsDialog::OnVibration);

  // The consent button is switched while its root is off, so the root comes back with its final
  // set of buttons. Availability is asked for here once and isn't followed afterwards.
  LinksRoot->SetActive(false);
  ConsentFormButton->Self()->SetActive(TessaroPrivacyPolicy::IsConsentFormAvailable());
  LinksRoot->SetActive(true);
}

// The toggle that goes off is ignored; its partner going on does the writing, so a swap from low
// to high calls SetHigh and not SetLow.
void GameOptionsDialog::OnGraphicsHigh(bool on) {
  if (on) AppContext::Instance->GameConfigModule->Graphics->SetHigh();
}

void GameOptionsDialog::OnGraphicsLow(bool on) {
  if (on) AppContext::Instance->GameConfigModule->Graphics->SetLow();
}

void GameOptionsDialog::OnHighFrameRate(bool on) {
  // These must stay the indices that OnCreate compares with, or the toggle would come up in the
  // wrong state next time.
  AppContext::Instance->GameConfigModule->Graphics->SetTargetFrameRateIndex(on ? 1 : 0);
}

void GameOptionsDialog::OnVibration(bool on) { AppContext::Instance->GameConfigModule->Vibration->SetEnabled(on); }

void GameOptionsDialog::OpenPrivacyPolicy() { TessaroPrivacyPolicy::ShowPrivacyPolicy(); }
void GameOptionsDialog::OpenTermsOfUse() { TessaroPrivacyPolicy::ShowTermsOfUse(); }
void GameOptionsDialog::OpenConsentForm() { TessaroPrivacyPolicy::ShowUpdateConsentForm(); }
