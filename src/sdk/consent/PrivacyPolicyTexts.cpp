#include "sdk/consent/PrivacyPolicyTexts.h"

#include "sdk/data/ValueUtility.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

PrivacyPolicyTexts::PrivacyPolicyTexts(std::string header, std::string defaultDescription, std::string tcfDescription,
                                       std::string privacyPolicyLinkText, std::string termsOfUseLinkText,
                                       std::string acceptButton, std::string defaultToTcfDescription) {
  FillTexts(std::move(header), std::move(defaultDescription), std::move(tcfDescription),
            std::move(privacyPolicyLinkText), std::move(termsOfUseLinkText), std::move(acceptButton),
            std::move(defaultToTcfDescription));
}

void PrivacyPolicyTexts::FillTexts(const PrivacyPolicyTexts& from) {
  FillTexts(from.Header, from.DefaultDescription, from.TcfDescription, from.PrivacyPolicyLinkText,
            from.TermsOfUseLinkText, from.AcceptButton, from.DefaultToTcfDescription);
}

void PrivacyPolicyTexts::FillTexts(std::string header, std::string defaultDescription, std::string tcfDescription,
                                   std::string privacyPolicyLinkText, std::string termsOfUseLinkText,
                                   std::string acceptButton, std::string defaultToTcfDescription) {
  auto take = [](std::string& to, std::string& text, const char* argument) {
    if (ValueUtility::Trim(text).empty())
      Tessaro::Logger().LogError(engine::format("Invalid text! Argument: {}", argument));
    to = std::move(text);
  };
  take(Header, header, "header");
  take(DefaultDescription, defaultDescription, "defaultDescription");
  take(TcfDescription, tcfDescription, "tcfDescription");
  take(PrivacyPolicyLinkText, privacyPolicyLinkText, "privacyPolicyLinkText");
  take(TermsOfUseLinkText, termsOfUseLinkText, "termsOfUseLinkText");
  take(AcceptButton, acceptButton, "acceptButton");
  DefaultToTcfDescription =
      ValueUtility::Trim(defaultToTcfDescription).empty() ? TcfDescription : std::move(defaultToTcfDescription);
}
