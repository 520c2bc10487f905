#pragma once

#include "sdk/ads/manager/IAdvertisingManagerEvents.h"

// What one source knows of its advert.
struct AdSourceData {
  bool IsFullyWatched = false;
  std::string CachedPlacement;                                   // of the show that runs, or the last one
  std::optional<AdActionParams> LastLoadedAdParams;              // the last answer to a load
  std::shared_ptr<const ::AdReplacementData> AdReplacementData;  // while it stands in for another type
};

// One source's notices. The source calls the Invoke methods, which keep its data and complete the parameters.
class AdSourceEvents {
 public:
  AdSourceData Data;
  AdEvent OnAdRequested, OnAdRespond, OnAdDataRefreshed;
  AdEvent OnAdTryShow, OnAdOpened, OnAdClick, OnAdFullyWatch, OnAdClosed, OnImpressionDataReceived;
  AdEvent OnAdTryDestroy, OnAdDestroy, OnAdDestroyFailed;

  void Invoke_OnAdRequested(AdActionParams ad) { OnAdRequested.Raise(ad); }
  void Invoke_OnAdRespond(AdActionParams ad);
  void Invoke_OnAdDataRefreshed(AdActionParams ad);  // the loaded advert is another one now

  void Invoke_OnAdTryShow(AdActionParams ad);
  void Invoke_OnAdShow(AdActionParams ad);  // with Error when it couldn't open
  void Invoke_OnAdClick(AdActionParams ad) { OnAdClick.Raise(ad); }
  void Invoke_OnAdFullyWatch(AdActionParams ad);
  void Invoke_OnAdHide(AdActionParams ad);  // decides between Success and Skip
  void Invoke_OnImpressionDataReceive(AdActionParams ad) { OnImpressionDataReceived.Raise(ad); }

  void Invoke_OnTryAdDestroy(AdActionParams ad) { OnAdTryDestroy.Raise(ad); }
  void Invoke_OnAdDestroyed(AdActionParams ad) { OnAdDestroy.Raise(ad); }
  void Invoke_OnAdDestroyFailed(AdActionParams ad) { OnAdDestroyFailed.Raise(ad); }
};
