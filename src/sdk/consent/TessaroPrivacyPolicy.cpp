/*
 * Passes the game's calls on to the consent manager and the privacy policy service, and raises the
 * manager's closing event again as a static one. Both services are looked up anew at each call, so
 * a call made while one isn't registered does nothing.
 */
#include "sdk/consent/TessaroPrivacyPolicy.h"

#include "sdk/consent/IConsentManager.h"
#include "sdk/consent/PrivacyPolicyService.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

namespace {
IConsentManager* ConsentManager() { return Tessaro::ServiceLocator().Resolve<IConsentManager>(); }
IPrivacyPolicyService* Service() { return Tessaro::ServiceLocator().Resolve<IPrivacyPolicyService>(); }
}  // namespace

void TessaroPrivacyPolicy::Setup() {
  // The manager is looked up only when initialization starts, not during Setup. If there is none
  // at that moment, OnConsentFormClosed isn't raised from here later either.
  Tessaro::OnInitializationStarted.Add(nullptr, [] {
    if (IConsentManager* manager = ConsentManager())
      manager->OnConsentFormClosed.Add(nullptr, [] {
        Tessaro::Logger().LogInfo("CMP form closed.");
        OnConsentFormClosed.Raise();
      });
  });
}

void TessaroPrivacyPolicy::ShowPrivacyPolicy() {
  if (IPrivacyPolicyService* service = Service()) service->OpenPrivacyPolicyLink();
}

void TessaroPrivacyPolicy::ShowTermsOfUse() {
  if (IPrivacyPolicyService* service = Service()) service->OpenTermsOfUseLink();
}

bool TessaroPrivacyPolicy::IsConsentFormAvailable() {
  IConsentManager* manager = ConsentManager();
  return manager && manager->IsPrivacySettingsAvailable();
}

void TessaroPrivacyPolicy::ShowUpdateConsentForm() {
  if (IConsentManager* manager = ConsentManager()) manager->TryShowUpdateConsentForm();
}

void TessaroPrivacyPolicy::ResetConsentFormStatus() {
  if (IConsentManager* manager = ConsentManager()) manager->ResetConsentStatus();
}
