/*
 * Gives a single advert type its short word; None and combinations such as RewardedVideo with
 * Interstitial, 3, end in the "Unsupported" text.
 */
#include "sdk/ads/AdActionParams.h"

#include "sdk/data/EnumerationsUtility.h"

std::string AdActionParams::AdTypeName() const {
  switch (AdType) {
    case ::AdType::RewardedVideo: return "video";
    case ::AdType::Interstitial: return "interstitial";
    case ::AdType::Banner: return "banner";
    default: return format("Unsupported AdType: {}", EnumerationsUtility::GetName(AdType));
  }
}
