#pragma once

#include "sdk/ads/AdTypes.h"

class EventCounter {
 public:
  explicit EventCounter(int base = 0) : Count(base), _base(base) {}
  int Count;

  void Increment(int by = 1) { Count += by; }
  void Reset() { Count = _base; }
  std::string CountString() const { return std::to_string(Count); }

 private:
  int _base;
};

// How often adverts of one type were shown. Only the count of a lifetime is stored.
class AdvertisingShowCounter {
 public:
  explicit AdvertisingShowCounter(AdType type);

  EventCounter RetryCounter;             // loads that failed since the last success
  EventCounter ShowInSessionCounter{1};  // the number that the next show will carry
  EventCounter ShowInLifetimeCounter;    // watched to the end

  void AdLoadFailed();
  void AdSuccessfullyShown();  // it was closed
  void AdDestroyed();
  void AdFullyWatched();

 private:
  void LogAllCounters(std::string_view eventName) const;

  AdType _adType;
  std::string _preferenceKey;
};
