#pragma once

#include "Common.h"

// Opens the publisher's legal pages and the form on which the player changes his consent; nothing without services for
// them.
class TessaroPrivacyPolicy {
 public:
  static inline Event<> OnConsentFormClosed;

  static void ShowPrivacyPolicy();
  static void ShowTermsOfUse();

  static bool IsConsentFormAvailable();  // only where the region asks for consent
  static void ShowUpdateConsentForm();
  static void ResetConsentFormStatus();  // for developers: the next start asks again

  static void Setup();  // once, before the SDK starts
};
