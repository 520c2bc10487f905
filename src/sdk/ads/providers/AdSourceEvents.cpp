/*
 * Keeps a source's data in step with its notices: the methods settle Data first and raise their
 * event last, so a listener finds the new state.
 */
#include "sdk/ads/providers/AdSourceEvents.h"

void AdSourceEvents::Invoke_OnAdRespond(AdActionParams ad) {
  Data.AdReplacementData = nullptr;
  Data.LastLoadedAdParams = ad;
  OnAdRespond.Raise(ad);
}

void AdSourceEvents::Invoke_OnAdDataRefreshed(AdActionParams ad) {
  Data.LastLoadedAdParams = ad;
  OnAdDataRefreshed.Raise(ad);
}

void AdSourceEvents::Invoke_OnAdTryShow(AdActionParams ad) {
  // The creative is known from the load, so it is copied from there; without an earlier answer the
  // caller's value stays.
  if (Data.LastLoadedAdParams) ad.CreativeId = Data.LastLoadedAdParams->CreativeId;
  ad.Placement = Data.CachedPlacement;
  ad.AdReplacementData = Data.AdReplacementData;
  OnAdTryShow.Raise(ad);
}

void AdSourceEvents::Invoke_OnAdShow(AdActionParams ad) {
  Data.IsFullyWatched = false;
  OnAdOpened.Raise(ad);
}

void AdSourceEvents::Invoke_OnAdFullyWatch(AdActionParams ad) {
  ad.AdReplacementData = Data.AdReplacementData;
  Data.IsFullyWatched = true;
  OnAdFullyWatch.Raise(ad);
}

void AdSourceEvents::Invoke_OnAdHide(AdActionParams ad) {
  bool watched = std::exchange(Data.IsFullyWatched, false);  // cleared first: a listener may begin the next show
  ad.AdReplacementData = std::exchange(Data.AdReplacementData, nullptr);
  // Replaces the result the caller passed. A rewarded video closed without Invoke_OnAdFullyWatch
  // gives Skip, an interstitial gives Success either way.
  ad.ActionResultType =
      ad.AdType == AdType::RewardedVideo && !watched ? AdActionResultType::Skip : AdActionResultType::Success;
  OnAdClosed.Raise(ad);
}
