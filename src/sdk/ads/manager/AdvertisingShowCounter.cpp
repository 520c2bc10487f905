/*
 * Keeps the three counts of one advert type: failed loads, shows in the session and shows watched
 * to the end. The last is read from the preferences at construction and written back after each
 * full watch.
 */
#include "sdk/ads/manager/AdvertisingShowCounter.h"

#include "engine/data/Preferences.h"
#include "sdk/data/EnumerationsUtility.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"

AdvertisingShowCounter::AdvertisingShowCounter(AdType type) : _adType(type) {
  // The interstitial has its own name in the key, Tessaro.InterstitialVideoCount. Changing how the
  // key is made would leave the stored counts unread.
  std::string name = type == AdType::Interstitial ? "InterstitialVideo" : EnumerationsUtility::GetName(type);
  _preferenceKey = format("Tessaro.{}Count", name);
  ShowInLifetimeCounter.Increment(engine::Preferences::GetInt(_preferenceKey));
}

void AdvertisingShowCounter::AdLoadFailed() {
  // Logged before the change, so the line shows the retries without this failure.
  LogAllCounters("AdLoadFailed");
  RetryCounter.Increment();
}

void AdvertisingShowCounter::AdSuccessfullyShown() {
  LogAllCounters("AdHidden");
  RetryCounter.Reset();
  ShowInSessionCounter.Increment();
}

void AdvertisingShowCounter::AdDestroyed() {
  LogAllCounters("AdDestroyed");
  RetryCounter.Reset();
}

void AdvertisingShowCounter::AdFullyWatched() {
  // Counted first, so with 4 stored, both the log and the preferences get 5.
  ShowInLifetimeCounter.Increment();
  LogAllCounters("AdFullyWatched");
  engine::Preferences::SetInt(_preferenceKey, ShowInLifetimeCounter.Count);
  engine::Preferences::Flush();
}

void AdvertisingShowCounter::LogAllCounters(std::string_view eventName) const {
  Tessaro::Logger().LogInfo([&] {
    return format("[AdvertisingShowCounter] {} {} Shows in session: {}; Shows in lifetime: {}; Retries: {}",
                  EnumerationsUtility::GetName(_adType), eventName, ShowInSessionCounter.Count,
                  ShowInLifetimeCounter.Count, RetryCounter.Count);
  });
}
