#pragma once

#include <map>

#include "sdk/ads/mediation/IMaxSdk.h"

// Throws loaded adverts away, which the mediation service itself can't, and tells what becomes of those that can be.
class AppLovinHelper {
 public:
  Event<AdType, const MaxAdInfo&> AdLoaded, AdDestroyed;
  Event<AdType, const IMaxAdHelper::DestroyResult&> AdDestroyFailed;
  Event<AdType, const MaxAdInfo&> AdInfoReported;  // what is loaded now, as the native side sees it

  void Initialize(bool logging);  // once the mediation service runs; the helper must live on from then
  IMaxAdHelper::DestroyResult TryDestroyAd(AdType type, const std::string& adUnitId);

  // False for a text that doesn't tell of a rewarded video or an interstitial.
  static bool TryParseAdInfo(std::string_view json, AdType& type, MaxAdInfo& info);
};

// Tells the analytics in which of the mediation service's own tests each unit is. The first group that is heard holds.
class AppLovinAbTestHandler {
 public:
  void OnAdLoaded(const MaxAdInfo& info);

 private:
  std::map<std::string, std::string> _groups;  // by the unit's id
};
