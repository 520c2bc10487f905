/*
 * Gives modules their shared behaviour: a log line on install, and a listener kept as a scene
 * component.
 */
#include "analytics/appsflyer/AppsFlyerModule.h"

#include "analytics/appsflyer/AppsFlyerListener.h"
#include "sdk/kernel/Logger.h"

// The type is taken from the object at run time, so a derived module logs its own name.
void AbstractAppsFlyerModule::Install() { Tessaro::Logger().LogInfo(NameOfType(typeid(*this)) + " install"); }

void AbstractAppsFlyerModule::SetAppsFlyerListener(IAppsFlyerListener* listener) {
  _listener = listener ? listener->SceneComponent() : nullptr;
}

IAppsFlyerListener* AbstractAppsFlyerModule::AppsFlyerListener() const {
  // Component and the interface are unrelated bases of the listener, so only a dynamic cast leads
  // across; it gives null when no component is held.
  return dynamic_cast<IAppsFlyerListener*>(_listener.Get());
}
