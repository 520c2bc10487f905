/*
 * Merges the events of many advert sources and mediators into one set, so that listeners subscribe
 * once, whatever the number of sources. Most events are passed on unchanged. Those for trying to
 * show, opening and closing also raise separate events for types that the manager counts as
 * full-screen.
 */
#include "sdk/ads/manager/AdvertisingManagerEvents.h"

#include "sdk/ads/manager/IAdvertisingManager.h"
#include "sdk/ads/providers/AdvertisingSource.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/ServicesInitializer.h"
#include "sdk/kernel/Tessaro.h"

void AdvertisingManagerEvents::AddAdvertisingEventsSource(AdSourceEvents& source) {
  // The target is a member of this object, captured by reference, so this object must outlive the
  // sources' events. The same parameters are passed on, not a copy, so what a listener writes into
  // them stays visible.
  auto forward = [](AdEvent& from, AdEvent& to) { from.Add(nullptr, [&to](AdActionParams& ad) { to.Raise(ad); }); };
  forward(source.OnAdRequested, AdRequested);
  forward(source.OnAdRespond, AdRespond);
  forward(source.OnAdDataRefreshed, AdDataRefreshed);
  forward(source.OnAdClick, AdClicked);
  forward(source.OnAdFullyWatch, AdFullyWatched);
  forward(source.OnImpressionDataReceived, ImpressionDataReceived);
  forward(source.OnAdTryDestroy, OnAdTryDestroy);
  forward(source.OnAdDestroy, OnAdDestroy);
  forward(source.OnAdDestroyFailed, OnAdDestroyFailed);
  source.OnAdTryShow.Add(this, &AdvertisingManagerEvents::OnTryShow);
  source.OnAdOpened.Add(this, &AdvertisingManagerEvents::OnOpened);
  source.OnAdClosed.Add(this, &AdvertisingManagerEvents::OnClosed);
}

void AdvertisingManagerEvents::AddInitializationEvent(IInitializable& service) {
  auto* mediator = dynamic_cast<IAdvertisingMediator*>(&service);
  // A service that is not a mediator is logged and gets no subscription.
  if (!mediator) return Tessaro::Logger().LogError("Incorrect value passed to AdvertisingManagerEvents");
  service.OnServiceInitializationStart.Add(
      nullptr, [this, mediator](IInitializable&) { MediationInitializationStarted.Raise(*mediator); });
  service.OnServiceInitialized.Add(nullptr, [this, mediator](IInitializable&, InitializationStatus status) {
    MediationInitialized.Raise(*mediator, status);
  });
}

bool AdvertisingManagerEvents::IsFullScreen(const AdActionParams& ad) const {
  return Includes(_manager.FullScreenAdTypes(), ad.AdType);
}

void AdvertisingManagerEvents::OnTryShow(AdActionParams& ad) {
  AdTryShow.Raise(ad);
  // Comes after AdTryShow, whose listeners include the blocker's lock.
  if (IsFullScreen(ad)) BeforeFullScreenAdOpened.Raise(ad);
}

void AdvertisingManagerEvents::OnOpened(AdActionParams& ad) {
  AdOpened.Raise(ad);
  // The result is not checked, so this follows a failed opening too.
  if (IsFullScreen(ad)) AfterFullScreenAdOpened.Raise(ad);
}

void AdvertisingManagerEvents::OnClosed(AdActionParams& ad) {
  AdClosed.Raise(ad);
  // A close with an error also raises AfterFullScreenAdOpened; a close with any other result
  // raises AdClosed alone.
  if (IsFullScreen(ad) && ad.ActionResultType == AdActionResultType::Error) AfterFullScreenAdOpened.Raise(ad);
}
