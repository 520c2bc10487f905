#pragma once

#include <map>

#include "sdk/ads/AdTypes.h"

class IAdvertisingProvider;

// Keeps one provider for each type of advert and hands the requests to them. The game uses TessaroAdvertising.
class IAdvertisingManager {
 public:
  virtual ~IAdvertisingManager() = default;
  virtual bool IsFullScreenAdShowing() const = 0;
  virtual const std::map<AdType, IAdvertisingProvider*>& AdvertisingProviders() const = 0;
  virtual AdType FullScreenAdTypes() const = 0;  // those that cover the screen

  virtual Routine Initialize() = 0;
  virtual bool IsAdTypeEnabled(AdType adType) const = 0;
  virtual IAdvertisingProvider* GetAdsProviderForAdType(AdType adType) const = 0;  // null, with a message
  // Also true when another type can stand in for it.
  virtual bool IsAdTypeAvailable(AdType adType, const std::string& placement) const = 0;
  virtual std::string GetPlacementForAdType(AdType adType) const = 0;
  virtual void ValidateIntegration() = 0;

  virtual void TryShowAdByModule(AdType type, const std::string& placement, AdResultCallback callback) = 0;
  virtual void TryHideAdByModule(AdType type, AdResultCallback callback) = 0;

  virtual void LockAd(AdType adType, const std::string& reason) = 0;
  virtual void LockAllAdTypes(const std::string& reason) = 0;
  virtual void UnlockAd(AdType adType, const std::string& reason) = 0;
  virtual void UnlockAllAdTypes(const std::string& reason) = 0;
  virtual void AddFullScreenAdType(AdType type) = 0;
};
