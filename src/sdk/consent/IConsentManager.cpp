/*
 * Answers from the bound manager's state; a status not yet known implies no consent.
 */
#include "sdk/consent/IConsentManager.h"

#include "sdk/kernel/Tessaro.h"

bool IConsentManager::IsConsentImplied() {
  auto* manager = Tessaro::ServiceLocator().Resolve<IConsentManager>();
  return !manager || (manager->IsUserConsentKnown() && !manager->IsUserConsentMutable());
}
