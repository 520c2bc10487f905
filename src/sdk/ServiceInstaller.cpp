#include "sdk/ServiceInstaller.h"

#include "sdk/Tessaro.h"

::ServiceLocator& AbstractServiceInstaller::ServiceLocator() const { return _locator ? *_locator : Tessaro::ServiceLocator(); }
