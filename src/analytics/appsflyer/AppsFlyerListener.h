/*
 * Declares the listener as a set of events and the scene component that raises them. Reports
 * arrive in two ways, as calls through IAppsFlyerCallbacks and as events of the SDK that are
 * subscribed to in OnStart. Either way their content is passed on without being parsed or checked,
 * which is left to the subscribers.
 */
#pragma once

#include "analytics/appsflyer/IAppsFlyerSdk.h"
#include "analytics/families/ServicesAnalytics.h"

// Turns what the attribution SDK tells into events. The game listens at AppsFlyerEvents.
class IAppsFlyerListener {
 public:
  virtual ~IAppsFlyerListener() = default;
  Event<const std::string&> InviteLinkGenerated, InviteLinkGeneratedFailure;
  // Success still carries raw JSON text here, unlike the event of the same name in
  // AppsFlyerEvents, which carries the parsed value.
  Event<const std::string&> ConversionDataSuccess, ConversionDataFail;
  Event<const std::string&> CrossPromoLinkGenerated;
  Event<const DeepLinkResult&> DeepLinkReceived;

  // The interface itself is no Component, so holders keep this one in a Ref and cast back to the
  // interface when they need it.
  virtual Component* SceneComponent() = 0;  // which the SDK calls back; null once it is destroyed
};

// Component gives it its life in the scene, and IAppsFlyerCallbacks is the side that the SDK
// calls.
class AppsFlyerListener : public Component,
                          public IAppsFlyerListener,
                          public IResponseHandler,
                          public IAppsFlyerCallbacks {
 public:
  Component* SceneComponent() override { return _isDestroyed ? nullptr : this; }

  void OnConversionDataSuccess(const std::string& json) override { ConversionDataSuccess.Raise(json); }
  void OnConversionDataFail(const std::string& error) override { ConversionDataFail.Raise(error); }
  void OnInviteLinkGenerated(const std::string& link) override { InviteLinkGenerated.Raise(link); }
  void OnInviteLinkGeneratedFailure(const std::string& error) override { InviteLinkGeneratedFailure.Raise(error); }
  // The name changes on the way: the SDK's open-store link is the cross-promotion link to the
  // game.
  void OnOpenStoreLinkGenerated(const std::string& link) override { CrossPromoLinkGenerated.Raise(link); }

  static void Describe(Type<AppsFlyerListener>& type) { type.Implements<IAppsFlyerListener>(); }

 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  void OnRequestResponse(int statusCode, const std::string& errorDescription);
  void OnDeepLink(const DeepLinkResult& result) { DeepLinkReceived.Raise(result); }

  // Set in OnDestroy and not reset after that.
  bool _isDestroyed = false;
};

class IAppsFlyerListenerFactory {
 public:
  virtual ~IAppsFlyerListenerFactory() = default;
  virtual IAppsFlyerListener* CreateListener() = 0;
};

// Puts one on an object of its own, which lives through changes of scene.
class AppsFlyerListenerFactory : public IAppsFlyerListenerFactory {
 public:
  IAppsFlyerListener* CreateListener() override;
};
