#pragma once

#include "sdk/ads/providers/AdSourceEvents.h"

class IRoutineRunner;

// Of several sources that have an advert, the lowest shows it.
enum class AdvertisingPriority {
  TopPriority = 0,
  MediationRegular = 1,
  MediationLower = 2,
  CrossPromoFirstShow = 3,
  DefaultPriority = 4,
  CrossPromoRegular = 5,
  MediationMalfunction = 6,
  MediationMalfunctionLower = 7,
  LowestPriority = 8
};

// Loads an advert as soon as the settings allow its type to.
class AdsLoader {
 public:
  virtual ~AdsLoader() = default;
  virtual ::AdType AdType() const = 0;
  void LoadAd();  // nothing while one waits for that already

 protected:
  virtual bool IsAdCanBeLoaded() const;
  virtual void StartLoadingAd();  // sources ask their service, after the base's own
  std::string SourceName() const;
  static IRoutineRunner& Runner();

 private:
  Routine LoadWhenAllowed();
  RoutineHandle _allowanceWait;
};

// Where adverts of one type come from. A mediation adapter derives its own from the three classes below.
class AdvertisingSourceBase : public AdsLoader {
 public:
  AdSourceEvents Events;
  Event<AdvertisingPriority> PriorityChanged;

  virtual std::string ServiceName() const = 0;
  virtual bool IsAdAvailable() const = 0;  // one is loaded and ready
  AdvertisingPriority Priority() const { return _priority; }

 protected:
  void SetPriority(AdvertisingPriority priority);
  virtual void SetDefaultAdvertisingPriority() { SetPriority(AdvertisingPriority::DefaultPriority); }
  AdActionParams BuildParams(AdActionResultType result = AdActionResultType::Success) const;  // what all notices share
  void RememberShow(const AdShowParameters& parameters);  // the first step of every show

 private:
  AdvertisingPriority _priority = AdvertisingPriority::DefaultPriority;
};

class AbstractRewardedSource : public virtual AdvertisingSourceBase {
 public:
  ::AdType AdType() const final { return ::AdType::RewardedVideo; }
  virtual void ShowRewardedVideo(const AdShowParameters& parameters) = 0;
};

class AbstractInterstitialSource : public virtual AdvertisingSourceBase {
 public:
  ::AdType AdType() const final { return ::AdType::Interstitial; }
  virtual void ShowInterstitial(const AdShowParameters& parameters) = 0;
};

class AbstractBannerSource : public virtual AdvertisingSourceBase {
 public:
  ::AdType AdType() const final { return ::AdType::Banner; }
  virtual bool IsBannerReadyToShow() const = 0;
  virtual void ShowBanner(const AdShowParameters& parameters) = 0;  // as soon as it is ready
  virtual void HideBanner() = 0;
  virtual void DestroyBanner() = 0;
};

// A source that can throw its loaded advert away; it then loads another.
class IDestroyableSource {
 public:
  virtual ~IDestroyableSource() = default;
  virtual void DestroyLoadedAd() = 0;
};

// A service that brings sources. It is an IInitializable as well; they are taken when that has answered.
class IAdvertisingMediator {
 public:
  virtual ~IAdvertisingMediator() = default;
  virtual std::string MediationName() const = 0;
  virtual std::string MediationVersion() const = 0;
  virtual bool IsSupportedOnCurrentPlatform() const { return true; }
  virtual AdType SupportedAdTypes() const = 0;
  virtual std::vector<AdvertisingSourceBase*> SupportedAdsModules() = 0;
  virtual void ValidateIntegration() = 0;
};
