/*
 * Copies the cached TCF consent strings from AppUtility and notes the time passed since _created.
 */
#include "sdk/CmpInfo.h"

#include "sdk/AppUtility.h"
#include "sdk/Tessaro.h"

void CmpInfo::Update() {
  auto* app = Tessaro::ServiceLocator().Resolve<AppUtility>();
  TcfString = app->GetCachedStringValue("IABTCF_TCString");
  AdditionalConsents = app->GetCachedStringValue("IABTCF_AddtlConsent");
  Time = float(Clock::Live() - _created);
}
