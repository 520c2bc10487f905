/*
 * Declares the manager that joins mediators, providers and the replacement service behind one
 * interface. Its containers hold plain pointers to services that the locator supplies, and they
 * are filled by Initialize. Calls that look up a provider before that find none.
 */
#pragma once

#include "sdk/ads/manager/IAdvertisingManager.h"
#include "sdk/kernel/ServicesInitializer.h"

class IAdReplacementService;
class IAdvertisingMediator;

// Its services are the mediators.
class AdvertisingManager : public ServicesInitializer, public IAdvertisingManager {
 public:
  // Real seconds that the game's start waits for them. One that answers later brings its sources then.
  static constexpr float MediatorsTimeout = 3;

  bool IsFullScreenAdShowing() const override;
  const std::map<AdType, IAdvertisingProvider*>& AdvertisingProviders() const override { return _providers; }
  AdType FullScreenAdTypes() const override { return _fullScreenAdTypes; }

  Routine Initialize() override;
  bool IsAdTypeEnabled(AdType adType) const override;
  // Returns null for a type without a provider.
  IAdvertisingProvider* GetAdsProviderForAdType(AdType adType) const override;
  bool IsAdTypeAvailable(AdType adType, const std::string& placement) const override;
  std::string GetPlacementForAdType(AdType adType) const override;
  void ValidateIntegration() override;

  // The outcome arrives through the callback, which may report on the original advert after a
  // replacement failed.
  void TryShowAdByModule(AdType type, const std::string& placement, AdResultCallback callback) override;
  void TryHideAdByModule(AdType type, AdResultCallback callback) override;

  void LockAd(AdType adType, const std::string& reason) override;
  void LockAllAdTypes(const std::string& reason) override;
  void UnlockAd(AdType adType, const std::string& reason) override;
  void UnlockAllAdTypes(const std::string& reason) override;
  // Adds to the mask and takes nothing out, so adding a type twice changes nothing.
  void AddFullScreenAdType(AdType type) override { _fullScreenAdTypes = _fullScreenAdTypes | type; }

 private:
  // Null when the type is locked, has no replacement, or would be replaced by itself.
  IAdvertisingProvider* GetReplacementProvider(AdType adType) const;
  // True when the replacement has taken over the callback; on false the caller has to show the
  // original.
  bool TryShowReplacement(IAdvertisingProvider* original, AdType type, const std::string& placement,
                          const AdResultCallback& callback);

  std::vector<IAdvertisingMediator*> _mediators;
  // One provider for each type; the first one registered keeps the place.
  std::map<AdType, IAdvertisingProvider*> _providers;
  AdType _fullScreenAdTypes = AdType::RewardedVideo | AdType::Interstitial;
  IAdReplacementService* _replacementService = nullptr;
};
