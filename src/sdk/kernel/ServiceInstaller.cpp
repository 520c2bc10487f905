/*
 * Gives the locator being installed into, or the global one before Install.
 */
#include "sdk/kernel/ServiceInstaller.h"

#include "sdk/kernel/Tessaro.h"

::ServiceLocator& AbstractServiceInstaller::ServiceLocator() const {
  return _locator ? *_locator : Tessaro::ServiceLocator();
}
