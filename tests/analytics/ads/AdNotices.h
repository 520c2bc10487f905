#pragma once

#include "analytics/ads/IMediationAnalyticsService.h"

// A notice in which every field says something else.
inline AdActionParams Notice(AdType type) {
  return {.AdType = type, .ErrorCode = 7, .ErrorMessage = "E", .MediationName = "M", .AdNetworkName = "N", .Placement = "P",
          .CreativeId = "C", .RetryCount = 1, .ShowInSessionCount = 3, .ShowInLifetimeCount = 9,
          .Mediation = MediationAdActionParams{.AdUnitId = "U", .Revenue = 0.25, .ImpressionParameters = {{"country", "US"}}}};
}

inline void TellEveryStep(IMediationAdsAnalytics& family, const AdActionParams& ad) {
  using I = IMediationAdsAnalytics;
  for (auto step : {&I::SendAdRequested, &I::SendAdLoaded, &I::SendAdLoadFailed, &I::SendAdTryShow, &I::SendAdShow,
                    &I::SendAdShowFailed, &I::SendAdFullyWatched, &I::SendAdClosed, &I::SendAdClicked,
                    &I::SendAdImpressionReceived, &I::SendAdTryDestroy, &I::SendAdDestroy, &I::SendAdDestroyFailed})
    (family.*step)(ad);
}
