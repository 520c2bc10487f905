#pragma once

#include "Common.h"

// What the SDK's own privacy window says.
class PrivacyPolicyTexts {
 public:
  PrivacyPolicyTexts() = default;
  PrivacyPolicyTexts(std::string header, std::string defaultDescription, std::string tcfDescription,
                     std::string privacyPolicyLinkText, std::string termsOfUseLinkText, std::string acceptButton,
                     std::string defaultToTcfDescription);

  std::string Header, DefaultDescription, TcfDescription, DefaultToTcfDescription;
  std::string PrivacyPolicyLinkText, TermsOfUseLinkText, AcceptButton;

  // Each text but the last must say something; an empty last one is the same as tcfDescription.
  void FillTexts(std::string header, std::string defaultDescription, std::string tcfDescription,
                 std::string privacyPolicyLinkText, std::string termsOfUseLinkText, std::string acceptButton,
                 std::string defaultToTcfDescription);
  void FillTexts(const PrivacyPolicyTexts& from);
  void Override(const PrivacyPolicyTexts& from);  // takes only those that say something

  static PrivacyPolicyTexts Default();
  static void Describe(Type<PrivacyPolicyTexts>& type);
};
