#pragma once

#include <functional>

// Opens the publisher's legal pages; nothing without a service for them.
class TessaroPrivacyPolicy {
 public:
  static inline std::function<void()> OpenPrivacyPolicyLink, OpenTermsOfUseLink;  // of the bound service

  static void ShowPrivacyPolicy() { if (OpenPrivacyPolicyLink) OpenPrivacyPolicyLink(); }
  static void ShowTermsOfUse() { if (OpenTermsOfUseLink) OpenTermsOfUseLink(); }
};
