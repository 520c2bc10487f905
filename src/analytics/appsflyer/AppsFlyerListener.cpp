/*
 * Ties the listener to the SDK's events when it starts, lets go of its subscribers when it is
 * destroyed, and builds it on a scene object of its own.
 */
#include "analytics/appsflyer/AppsFlyerListener.h"

void AppsFlyerListener::OnStart() {
  IAppsFlyerSdk& sdk = IAppsFlyerSdk::DefaultInstance();
  sdk.RequestResponse.Add(this, &AppsFlyerListener::OnRequestResponse);
  sdk.DeepLinkReceived.Add(this, &AppsFlyerListener::OnDeepLink);
}

// Its own subscriptions end with it.
void AppsFlyerListener::OnDestroy() {
  // These five share one event type and fit in one loop; DeepLinkReceived carries another type and
  // is cleared by itself.
  for (auto* event : {&InviteLinkGenerated, &InviteLinkGeneratedFailure, &CrossPromoLinkGenerated,
                      &ConversionDataSuccess, &ConversionDataFail})
    event->Clear();
  DeepLinkReceived.Clear();
  // From here on SceneComponent gives null, so a component that is going away isn't handed out.
  _isDestroyed = true;
}

void AppsFlyerListener::OnRequestResponse(int statusCode, const std::string& errorDescription) {
  RequestResponseReceived.Raise({"AppsFlyer", "Start", statusCode, errorDescription});
}

// The listener belongs to the scene object, so the caller gets a plain pointer and must not delete
// it.
IAppsFlyerListener* AppsFlyerListenerFactory::CreateListener() {
  Object* object = Object::Create("AppsFlyerListener");
  auto* listener = object->Add<AppsFlyerListener>();
  IAppsFlyerSdk::DefaultInstance().AddOwnComponent(*object);
  object->KeepAcrossScenes();
  return listener;
}
