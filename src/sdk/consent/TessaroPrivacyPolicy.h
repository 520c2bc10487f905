#pragma once

#include <functional>

#include "sdk/consent/IConsentManager.h"
#include "sdk/kernel/Tessaro.h"

// Opens the publisher's legal pages and the form on which the player changes his consent; nothing without services for
// them.
class TessaroPrivacyPolicy {
 public:
  static inline std::function<void()> OpenPrivacyPolicyLink, OpenTermsOfUseLink;  // of the bound service

  static void ShowPrivacyPolicy() {
    if (OpenPrivacyPolicyLink) OpenPrivacyPolicyLink();
  }
  static void ShowTermsOfUse() {
    if (OpenTermsOfUseLink) OpenTermsOfUseLink();
  }

  static bool IsConsentFormAvailable() {
    IConsentManager* manager = Tessaro::ServiceLocator().Resolve<IConsentManager>();
    return manager && manager->IsPrivacySettingsAvailable();
  }
  static void ShowUpdateConsentForm() {
    if (IConsentManager* manager = Tessaro::ServiceLocator().Resolve<IConsentManager>())
      manager->TryShowUpdateConsentForm();
  }
};
