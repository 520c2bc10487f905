/*
 * Copies the consent strings from the app's cached values and measures the time since
 * construction, anew at each Update.
 */
#include "sdk/consent/CmpInfo.h"

#include "sdk/kernel/Tessaro.h"
#include "sdk/platform/AppUtility.h"

void CmpInfo::Update() {
  auto* app = Tessaro::ServiceLocator().Resolve<AppUtility>();
  TcfString = app->GetCachedStringValue("IABTCF_TCString");
  AdditionalConsents = app->GetCachedStringValue("IABTCF_AddtlConsent");
  Time = float(Clock::Live() - _created);
}
