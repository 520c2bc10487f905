#pragma once

#include "sdk/ads/TessaroAdvertising.h"
#include "tests/sdk/Sdk.h"

// From now on there is always a video, which covers the screen for that many seconds as it does for a player.
inline void OfferAdverts(float seconds) {
  Script("Max.ShowRewardedAd", format(R"({{ "card": {} }})", seconds));
  Tessaro::InvokeAfterInitialize([] { TessaroAdvertising::SetAdLoadingStatus(AdType::RewardedVideo, true); });
  if (!Tessaro::IsInitialized()) Tessaro::Initialize();
}
