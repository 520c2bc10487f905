/*
 * Builds one notice with telling values and sends it through the steps of an advert's life, so a
 * test can see which field lands where.
 */
#pragma once

#include "analytics/ads/IMediationAnalyticsService.h"

// A notice in which every field says something else.
inline AdActionParams Notice(AdType type) {
  // 7, 1, 3 and 9 all differ, so a count or code put in the wrong field shows.
  return {type,
          AdActionResultType::Success,
          7,
          "E",
          "M",
          "N",
          "P",
          "C",
          1,
          3,
          9,
          nullptr,
          MediationAdActionParams{"U", "F", "US", 0.25, {{"country", "US"}}},
          {}};
}

inline void TellEveryStep(IMediationAdsAnalytics& family, const AdActionParams& ad) {
  using I = IMediationAdsAnalytics;
  // The lines that tests expect follow this order.
  for (auto step : {&I::SendAdRequested, &I::SendAdLoaded, &I::SendAdLoadFailed, &I::SendAdTryShow, &I::SendAdShow,
                    &I::SendAdShowFailed, &I::SendAdFullyWatched, &I::SendAdClosed, &I::SendAdClicked,
                    &I::SendAdImpressionReceived, &I::SendAdTryDestroy, &I::SendAdDestroy, &I::SendAdDestroyFailed})
    (family.*step)(ad);
}
