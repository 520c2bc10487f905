#pragma once

#include "sdk/ads/providers/AdvertisingSource.h"

class IAdvertisingBlocker;
class IAdvertisingEventsCollector;
class IInternetReachabilityService;

// Owns the sources of one type of advert, and shows through the best one.
class IAdvertisingProvider {
 public:
  virtual ~IAdvertisingProvider() = default;
  virtual bool IsAdShowing() const = 0;
  virtual ::AdType AdType() const = 0;
  virtual const std::string& Placement() const = 0;  // of the show that runs, or the last one

  virtual void Initialize(const std::vector<IAdvertisingMediator*>& mediators,
                          IAdvertisingEventsCollector& eventsCollector, IAdvertisingBlocker& blocker,
                          IInternetReachabilityService& reachability) = 0;
  virtual bool IsAdAvailable(const std::string& placement, bool ignoreAdvertisingBlocker) const = 0;
  // The best source that has an advert, blocked or not.
  virtual bool TryGetAvailableAdSource(const std::string& placement, AdvertisingSourceBase*& source) const = 0;
  virtual bool IsAdTypeEnabled() const = 0;
  virtual void ShowAd(const AdShowParameters& parameters) = 0;
  virtual void HideAd(AdResultCallback callback) = 0;
};

class AbstractAdvertisingProvider : public IAdvertisingProvider {
 public:
  bool IsAdShowing() const override { return _isAdShowing; }
  const std::string& Placement() const override { return _placement; }
  void Initialize(const std::vector<IAdvertisingMediator*>& mediators, IAdvertisingEventsCollector& eventsCollector,
                  IAdvertisingBlocker& blocker, IInternetReachabilityService& reachability) override;
  bool IsAdAvailable(const std::string& placement, bool ignoreAdvertisingBlocker) const override;
  bool TryGetAvailableAdSource(const std::string& placement, AdvertisingSourceBase*& source) const override;
  bool IsAdTypeEnabled() const override;

  void AddAdvertisingSource(AdvertisingSourceBase& source);  // of its own type; after Initialize

 protected:
  virtual void OnAdOpened(AdActionParams& ad) = 0;
  virtual void OnAdClosed(AdActionParams& ad) = 0;
  virtual void OnSourcesChanged() {}  // a mediator has brought one, or none

  bool IsOnline() const;
  bool IsBlocked() const;
  bool AwaitsSources() const { return !_awaitedMediators.empty(); }
  const std::vector<AdvertisingSourceBase*>& ShowOrder() const { return _showOrder; }
  void SetAdShowing(bool showing);
  void Finish(AdActionResultType result) { Answer(std::exchange(_callback, nullptr), result); }

  std::string _placement;
  AdResultCallback _callback;  // until it has its answer

 private:
  void OnMediatorInitialized(class IInitializable& service, InitializationStatus status);
  void OnPriorityChanged(AdvertisingPriority) { UpdateShowOrder(); }
  void UpdateShowOrder();

  IAdvertisingEventsCollector* _eventsCollector = nullptr;
  IAdvertisingBlocker* _blocker = nullptr;
  IInternetReachabilityService* _reachability = nullptr;
  std::vector<IAdvertisingMediator*> _awaitedMediators;
  std::vector<AdvertisingSourceBase*> _sources, _showOrder;
  bool _isAdShowing = false;
};

// Adverts that cover the screen. The answer comes when one has closed, or couldn't open.
class FullScreenAdProvider : public AbstractAdvertisingProvider {
 public:
  void ShowAd(const AdShowParameters& parameters) override;
  void HideAd(AdResultCallback callback) override;  // only the player can: answers Error

 protected:
  virtual void ShowThrough(AdvertisingSourceBase& source, const AdShowParameters& parameters) = 0;
  void OnAdOpened(AdActionParams& ad) override;
  void OnAdClosed(AdActionParams& ad) override;
};

class RewardedProvider : public FullScreenAdProvider {
 public:
  ::AdType AdType() const override { return ::AdType::RewardedVideo; }

 protected:
  void ShowThrough(AdvertisingSourceBase& source, const AdShowParameters& parameters) override;
};

class InterstitialProvider : public FullScreenAdProvider {
 public:
  ::AdType AdType() const override { return ::AdType::Interstitial; }

 protected:
  void ShowThrough(AdvertisingSourceBase& source, const AdShowParameters& parameters) override;
};

// A banner is wanted from ShowAd until HideAd, and shows whenever it is loaded and not blocked. The request is answered
// with Success when it first shows, and with NotAvailable when it has no source or is given up before.
class BannerProvider : public AbstractAdvertisingProvider {
 public:
  ::AdType AdType() const override { return ::AdType::Banner; }
  void Initialize(const std::vector<IAdvertisingMediator*>& mediators, IAdvertisingEventsCollector& eventsCollector,
                  IAdvertisingBlocker& blocker, IInternetReachabilityService& reachability) override;
  void ShowAd(const AdShowParameters& parameters) override;
  void HideAd(AdResultCallback callback) override { HideBanner(std::move(callback)); }
  void HideBanner(AdResultCallback callback);
  void DestroyBanner();

 protected:
  void OnAdOpened(AdActionParams& ad) override;
  void OnAdClosed(AdActionParams&) override { SetAdShowing(false); }
  void OnSourcesChanged() override { Update(); }

 private:
  void OnBlockChanged(::AdType) { Update(); }
  void Update();  // shows or hides it

  bool _isWanted = false;
  AbstractBannerSource* _activeSource = nullptr;  // told to show
};
