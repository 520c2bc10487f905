/*
 * Turns the consent platform's cached values into permissions: first whether consent applies at
 * all, then the decoded purposes. Each early return hands back the values set so far.
 */
#include "sdk/consent/StoredConsent.h"

#include "sdk/consent/TcfDecoder.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"
#include "sdk/platform/AppUtility.h"

StoredConsent StoredConsent::Read() {
  StoredConsent consent;
  const auto* app = Tessaro::ServiceLocator().Resolve<AppUtility>();
  const int gdprApplies = app ? app->GetCachedIntValue("IABTCF_gdprApplies") : 0;
  // Also the way out when there is no AppUtility, so app can be used below.
  if (gdprApplies == 0) return consent;
  consent.AnalyticsStorage = gdprApplies != 1;
  const std::string tcString = app->GetCachedStringValue("IABTCF_TCString");
  if (tcString.empty()) return consent;
  try {
    // Decoding happens here, before a permission is assigned, so a string that throws leaves them
    // as they were.
    auto allows = [purposes = TcfDecoder::PurposeConsents(tcString)](size_t purpose) { return purposes[purpose - 1]; };
    // Consent to purposes 1, 3 and 4 but not 7 gives AdStorage and AdPersonalization without
    // AnalyticsStorage and AdUserData.
    consent.AnalyticsStorage = consent.AdUserData = allows(1) && allows(7);
    consent.AdStorage = allows(1);
    consent.AdPersonalization = allows(3) && allows(4);
    consent.IsAnswer = true;
  } catch (const std::runtime_error& error) {
    Tessaro::Logger().LogError(format("Failed to parse tcf string: {}", error.what()));
  }
  return consent;
}
