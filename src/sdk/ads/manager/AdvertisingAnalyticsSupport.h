#pragma once

#include <map>

#include "sdk/ads/manager/AdvertisingShowCounter.h"
#include "sdk/ads/manager/IAdvertisingManagerEvents.h"

class IMediationAdsAnalytics;

// Counts the adverts of each type, writes the counts into every notice and hands it to the analytics, if there are
// some. All notices of one advert, from its request to its close, carry the same number of the session.
class AdvertisingAnalyticsSupport {
 public:
  void Initialize(IAdvertisingManagerEvents& events);  // before anyone else listens to them

 private:
  using Report = void (IMediationAdsAnalytics::*)(const AdActionParams&);

  AdvertisingShowCounter& CounterOf(const AdActionParams& ad);
  void Send(AdActionParams& ad, Report report);
  void OnRespond(AdActionParams& ad);
  void OnOpened(AdActionParams& ad);
  void OnFullyWatched(AdActionParams& ad);
  void OnClosed(AdActionParams& ad);
  void OnDestroyed(AdActionParams& ad);

  std::map<AdType, AdvertisingShowCounter> _counters;
};
