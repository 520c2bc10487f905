/*
 * Fills, merges and supplies the texts of the privacy window. FillTexts replaces every text and
 * logs an error for a blank one, except for the last, which has a fallback; Override keeps the
 * present text where the new one is blank. So a full set, such as the one from Default, can have a
 * partly filled set laid over it. Blank means that nothing is left after Trim, but what is stored
 * is the untrimmed text.
 */
#include "sdk/consent/PrivacyPolicyTexts.h"

#include "sdk/data/ValueUtility.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

namespace {

// Override and Describe both walk this table, so a text without a row here would be neither
// overridden nor described. FillTexts doesn't use it and has to be extended by hand.
constexpr std::pair<const char*, std::string PrivacyPolicyTexts::*> EachText[] = {
    {"Header", &PrivacyPolicyTexts::Header},
    {"DefaultDescription", &PrivacyPolicyTexts::DefaultDescription},
    {"TcfDescription", &PrivacyPolicyTexts::TcfDescription},
    {"DefaultToTcfDescription", &PrivacyPolicyTexts::DefaultToTcfDescription},
    {"PrivacyPolicyLinkText", &PrivacyPolicyTexts::PrivacyPolicyLinkText},
    {"TermsOfUseLinkText", &PrivacyPolicyTexts::TermsOfUseLinkText},
    {"AcceptButton", &PrivacyPolicyTexts::AcceptButton}};

}  // namespace

PrivacyPolicyTexts::PrivacyPolicyTexts(std::string header, std::string defaultDescription, std::string tcfDescription,
                                       std::string privacyPolicyLinkText, std::string termsOfUseLinkText,
                                       std::string acceptButton, std::string defaultToTcfDescription) {
  FillTexts(std::move(header), std::move(defaultDescription), std::move(tcfDescription),
            std::move(privacyPolicyLinkText), std::move(termsOfUseLinkText), std::move(acceptButton),
            std::move(defaultToTcfDescription));
}

void PrivacyPolicyTexts::FillTexts(const PrivacyPolicyTexts& from) {
  // The other overload takes its parameters by value, so from keeps its texts and may even be this
  // object.
  FillTexts(from.Header, from.DefaultDescription, from.TcfDescription, from.PrivacyPolicyLinkText,
            from.TermsOfUseLinkText, from.AcceptButton, from.DefaultToTcfDescription);
}

void PrivacyPolicyTexts::FillTexts(std::string header, std::string defaultDescription, std::string tcfDescription,
                                   std::string privacyPolicyLinkText, std::string termsOfUseLinkText,
                                   std::string acceptButton, std::string defaultToTcfDescription) {
  // A blank text is reported but stored all the same, so the field then holds exactly what was
  // passed. The argument's name serves only the log.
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
  // Has to come after TcfDescription is taken: the fallback reads the field, since the parameter
  // has been moved from by then. With "A" as tcfDescription and an empty last text, both fields
  // end as "A".
  DefaultToTcfDescription =
      ValueUtility::Trim(defaultToTcfDescription).empty() ? TcfDescription : std::move(defaultToTcfDescription);
}

void PrivacyPolicyTexts::Override(const PrivacyPolicyTexts& from) {
  for (const auto& [name, text] : EachText)
    if (!ValueUtility::Trim(from.*text).empty()) this->*text = from.*text;
}

void PrivacyPolicyTexts::Describe(Type<PrivacyPolicyTexts>& type) {
  for (const auto& [name, text] : EachText) type.Field(name, text);
}

PrivacyPolicyTexts PrivacyPolicyTexts::Default() {
  // Continues a sentence, so each use puts its own opening before it. The two line breaks at its
  // end start the next paragraph.
  const std::string documents =
      "our Terms of Use, which sets out the terms of use of this game, and our Privacy Policy, which explains what "
      "information of yours we process, how we process your information, the privacy rights available to you, and "
      "instructions on exercising such privacy rights.\n\n";
  const std::string confirmation = "you confirm that you acknowledge and accept our Terms of Use and Privacy Policy.";
  const std::string choices =
      "Tap the “Continue” button to select your privacy choices before you start the game. You can change your "
      "selection later in the Privacy Settings section in the game settings menu.\n\n"
      "By tapping the “Continue” button and setting up your privacy choices, " +
      confirmation;
  // The order is that of the constructor's parameters, where the text for defaultToTcfDescription
  // comes last, and not that of the fields, where it is fourth.
  return {"Thanks for choosing this game",
          "Please read " + documents + "By tapping the “Continue” button, " + confirmation,
          "Please read " + documents + choices,
          "Privacy Policy",
          "Terms of Use",
          "Continue",
          "To be consistent with data protection laws in the EU, we are asking you to take a moment to review " +
              documents + choices};
}
