#pragma once

#include <map>
#include <set>

#include "sdk/ads/AdActionParams.h"
#include "sdk/kernel/ServiceLocator.h"

// Keeps adverts away while something else covers the screen. A type is free when each reason that locked it has
// unlocked it.
class IAdvertisingBlocker {
 public:
  virtual ~IAdvertisingBlocker() = default;
  Event<AdType> AdTypeBlocked, AdTypeUnblocked;

  virtual bool IsAdAvailable(AdType adType) const = 0;  // nothing blocks it
  virtual void LockAd(AdType adType, const std::string& reason) = 0;
  virtual void LockAllAdTypes(const std::string& reason) = 0;
  virtual void UnlockAd(AdType adType, const std::string& reason) = 0;
  virtual void UnlockAllAdTypes(const std::string& reason) = 0;
};

// Locks all types by itself during a full-screen advert, the consent form and a web page.
class AdvertisingBlockerManager : public IAdvertisingBlocker, public IResolvable {
 public:
  void ResolveDependencies(ServiceLocator& locator) override;
  void Dispose();  // it stops listening

  bool IsAdAvailable(AdType adType) const override;
  void LockAd(AdType adType, const std::string& reason) override;
  void LockAllAdTypes(const std::string& reason) override;
  void UnlockAd(AdType adType, const std::string& reason) override;
  void UnlockAllAdTypes(const std::string& reason) override;

 private:
  template <class E, class F>
  void Listen(E& event, F listener);

  std::map<AdType, std::set<std::string>> _reasons;
  std::vector<std::function<void()>> _unsubscribers;
};
