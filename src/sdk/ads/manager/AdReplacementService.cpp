/*
 * Decides whether an interstitial should serve a request for a rewarded video.
 * ChooseAdvertisingProvider compares what both providers have loaded and returns the one to show,
 * along with a record of the replacement if there is one. It also hands out the original's source,
 * which TryDestroyAd can take to throw away the video that lost on revenue. Whatever is in doubt,
 * the original stays.
 */
#include "sdk/ads/manager/AdReplacementService.h"

#include "sdk/ads/AdvertisingSettings.h"
#include "sdk/ads/providers/AdvertisingProvider.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

namespace {

// The source's loaded advert, if it came through a mediation service: only those tell what they pay.
const AdActionParams* MediatedAd(const AdvertisingSourceBase* source) {
  if (!source) return nullptr;
  const std::optional<AdActionParams>& loaded = source->Events.Data.LastLoadedAdParams;
  // Points into the source's own data, so the advert has to be copied if it is to be kept.
  return loaded && loaded->Mediation ? &*loaded : nullptr;
}

}  // namespace

void AdReplacementService::SetRevenueComparer(RevenueComparer comparer) {
  // An empty comparer brings back the default one, because calling an empty std::function would
  // throw.
  _comparer = comparer ? std::move(comparer) : DefaultRevenueComparer;
}

bool AdReplacementService::IsAdReplacementEnabled(AdType adType, AdType& replacementAdType) const {
  bool enabled = adType == AdType::RewardedVideo &&
                 AdvertisingSettings::Instance().IsRewardedInterstitialReplaceEnabled.CurrentPlatformValue();
  // Written in both cases: when replacement is off, the caller gets back the type it passed in.
  replacementAdType = enabled ? AdType::Interstitial : adType;
  return enabled;
}

IAdvertisingProvider* AdReplacementService::ChooseAdvertisingProvider(IAdvertisingProvider* original,
                                                                      IAdvertisingProvider* replacement,
                                                                      const std::string& placement,
                                                                      std::shared_ptr<const AdReplacementData>& data,
                                                                      AdvertisingSourceBase*& originalAdSource) const {
  // Cleared first, so that no early return leaves the caller with results of an earlier choice.
  data = nullptr;
  originalAdSource = nullptr;
  AdType replacementType;
  // The order matters: the pointers are checked before they are used, and IsAdReplacementEnabled
  // has to fill replacementType before the last test reads it.
  if (!original || !replacement || !IsAdReplacementEnabled(original->AdType(), replacementType) ||
      !replacement->IsAdAvailable(placement, true) || replacement->AdType() != replacementType)
    return original;

  AdvertisingSourceBase* replacementSource = nullptr;
  original->TryGetAvailableAdSource(placement, originalAdSource);
  replacement->TryGetAvailableAdSource(placement, replacementSource);
  const AdActionParams *originalAd = MediatedAd(originalAdSource), *replacementAd = MediatedAd(replacementSource);
  // Without a mediated advert the replacement's revenue is unknown, so it isn't used even when the
  // original has nothing loaded.
  if (!replacementAd) return original;

  // Begins as the case where the original has nothing to show, and becomes a Revenue replacement
  // below if it does have a source.
  AdReplacementData chosen{placement, original->AdType(), replacementType, AdReplacementType::NoFill,
                           {},        *replacementAd};
  if (originalAdSource) {
    // The original's revenue goes first: for 0.01 against 0.02 the call is _comparer(0.01, 0.02),
    // and true means replace. An original that didn't come through mediation has no revenue to
    // compare and is kept.
    if (!originalAd || !_comparer(originalAd->Mediation->Revenue, replacementAd->Mediation->Revenue)) return original;
    chosen.ReplacementType = AdReplacementType::Revenue;
    chosen.OriginalAdParams = *originalAd;
  }
  data = std::make_shared<AdReplacementData>(std::move(chosen));
  return replacement;
}

// Only a replacement for revenue leaves a loaded original behind; with None or NoFill there is
// nothing to throw away.
void AdReplacementService::TryDestroyAd(AdvertisingSourceBase* originalAdSource, AdType adType,
                                        AdReplacementType replacementType) {
  if (replacementType == AdReplacementType::None || replacementType == AdReplacementType::NoFill) return;
  if (replacementType != AdReplacementType::Revenue)
    return Tessaro::Logger().LogError(format("TryDestroyAd: Unknown ad replacement type: {}", int(replacementType)));
  // Gives null both for a null source and for one that can't destroy its advert, and then nothing
  // happens.
  auto* destroyable = dynamic_cast<IDestroyableSource*>(originalAdSource);
  if (destroyable && adType == AdType::RewardedVideo &&
      AdvertisingSettings::Instance().IsRewardedDestroyOnRevenueReplaceEnabled.CurrentPlatformValue())
    destroyable->DestroyLoadedAd();
}
