#pragma once

#include "engine/data/Value.h"
#include "sdk/consent/IUserMessagingPlatform.h"
#include "standins/StandinWindow.h"

// The consent platform. It keeps the player's answer from run to run. What the script may say:
//   Ump.Update                       "region": "asks" for consent, "free" of that, or as the "device"'s time zone
//                                    suggests; with any other the status stays unknown
//   Ump.ShowForm, Ump.ShowOptions    "choice": "accept", "reject", or "ask" the player on a ConsentFormWindow;
//                                    "additionalConsents"; "untold": true, and nobody hears that the form has closed
// Without a connection only the stored answer is known. It can be changed all the same: the form is the game's own.
class UserMessagingPlatform : public IUserMessagingPlatform {
 public:
  void RaiseEventsOnMainThread() override;
  void UpdateConsentInformation(bool tagForUnderAgeOfConsent, Callback callback) override;
  ConsentStatus Status() const override;
  PrivacyOptionsRequirementStatus PrivacyOptionsRequirement() const override;
  bool IsConsentFormAvailable() const override;
  void Reset() override;

  void LoadConsentForm(Callback callback) override;
  void ShowConsentForm(Callback onClosed) override { Show("Ump.ShowForm", std::move(onClosed)); }
  void ShowPrivacyOptionsForm(Callback onClosed) override { Show("Ump.ShowOptions", std::move(onClosed)); }

 private:
  void Show(const std::string& call, Callback onClosed);
  void Store(bool accepted, const engine::Value& answer);
  void Publish() const;  // into the system's preferences

  std::optional<bool> _regionAsks;
  Ref<class ConsentFormWindow> _window;
};

// Its form: a question with two answers of equal weight.
class ConsentFormWindow : public StandinWindow {
 public:
  Ref<Object> WasAccepted, WasRejected;  // tell the answer so far, if there is one
  Event<bool> Answered;

  void Answer(bool accepted);

  static void Describe(Type<ConsentFormWindow>& type);
};
