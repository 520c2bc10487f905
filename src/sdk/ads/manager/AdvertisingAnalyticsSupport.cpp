/*
 * Turns the events of the advert manager into calls on the analytics services. The events of an
 * advert end in Send, which copies the counters of that advert's type into its parameters and then
 * calls one reporting method through a member pointer. The handlers for responses, full watches,
 * closes and destroys also move those counters. Whether they do so before or after Send decides
 * which numbers the report carries.
 */
#include "sdk/ads/manager/AdvertisingAnalyticsSupport.h"

#include "analytics/ads/IMediationAnalyticsService.h"
#include "sdk/ads/providers/AdvertisingSource.h"
#include "sdk/kernel/ServicesInitializer.h"
#include "sdk/kernel/Tessaro.h"

namespace {
IMediationAnalyticsService* Analytics() { return Tessaro::ServiceLocator().Resolve<IMediationAnalyticsService>(); }
}  // namespace

void AdvertisingAnalyticsSupport::Initialize(IAdvertisingManagerEvents& events) {
  // The lambdas hold this object by pointer and are not removed here, so it has to live as long as
  // the events can be raised.
  auto forward = [this](AdEvent& event, Report report) {
    event.Add(nullptr, [this, report](AdActionParams& ad) { Send(ad, report); });
  };
  forward(events.AdRequested, &IMediationAdsAnalytics::SendAdRequested);
  forward(events.AdTryShow, &IMediationAdsAnalytics::SendAdTryShow);
  forward(events.AdClicked, &IMediationAdsAnalytics::SendAdClicked);
  forward(events.ImpressionDataReceived, &IMediationAdsAnalytics::SendAdImpressionReceived);
  forward(events.OnAdTryDestroy, &IMediationAdsAnalytics::SendAdTryDestroy);
  forward(events.OnAdDestroyFailed, &IMediationAdsAnalytics::SendAdDestroyFailed);
  events.AdRespond.Add(this, &AdvertisingAnalyticsSupport::OnRespond);
  events.AdOpened.Add(this, &AdvertisingAnalyticsSupport::OnOpened);
  events.AdFullyWatched.Add(this, &AdvertisingAnalyticsSupport::OnFullyWatched);
  events.AdClosed.Add(this, &AdvertisingAnalyticsSupport::OnClosed);
  events.OnAdDestroy.Add(this, &AdvertisingAnalyticsSupport::OnDestroyed);

  events.MediationInitializationStarted.Add(nullptr, [](IAdvertisingMediator& mediator) {
    if (auto* analytics = Analytics())
      analytics->SendMediationInit(mediator.MediationName(), mediator.MediationVersion());
  });
  events.MediationInitialized.Add(nullptr, [](IAdvertisingMediator& mediator, InitializationStatus status) {
    auto* analytics = Analytics();
    if (!analytics) return;
    // Any status other than Success is reported as a failed start.
    if (status == InitializationStatus::Success)
      analytics->SendMediationInitSuccess(mediator.MediationName(), mediator.MediationVersion());
    else analytics->SendMediationInitFail(mediator.MediationName(), mediator.MediationVersion());
  });
}

AdvertisingShowCounter& AdvertisingAnalyticsSupport::CounterOf(const AdActionParams& ad) {
  // The type is passed twice: once as the key, once for the counter's constructor. That
  // constructor reads the stored lifetime count, and it runs just once per type; later calls get
  // the same counter back.
  return _counters.try_emplace(ad.AdType, ad.AdType).first->second;
}

void AdvertisingAnalyticsSupport::Send(AdActionParams& ad, Report report) {
  const AdvertisingShowCounter& counter = CounterOf(ad);
  // The counts are written into the caller's object, so whoever handles the same parameters
  // afterwards can read them too.
  ad.RetryCount = counter.RetryCounter.Count;
  ad.ShowInSessionCount = counter.ShowInSessionCounter.Count;
  ad.ShowInLifetimeCount = counter.ShowInLifetimeCounter.Count;
  IMediationAdsAnalytics* analytics = Analytics();
  // Cross promotion has a service of its own. If that one is absent the notice is dropped, not
  // sent to the mediation analytics instead.
  if (ad.MediationName == "CrossPromo") analytics = Tessaro::ServiceLocator().Resolve<ICrossPromoAnalyticsService>();
  if (analytics) (analytics->*report)(ad);
}

void AdvertisingAnalyticsSupport::OnRespond(AdActionParams& ad) {
  if (ad.ActionResultType == AdActionResultType::Success) {
    Send(ad, &IMediationAdsAnalytics::SendAdLoaded);
    // Counted after the report: the first banner loaded is sent as number 1, then the counter
    // moves to 2 and the retries go back to 0.
    if (ad.AdType == AdType::Banner) CounterOf(ad).AdSuccessfullyShown();  // a new one takes the old one's place
  } else if (ad.ActionResultType == AdActionResultType::Error) {
    // Counted before the report, so the first failure in a row is sent with RetryCount 1 and the
    // second with 2.
    CounterOf(ad).AdLoadFailed();
    Send(ad, &IMediationAdsAnalytics::SendAdLoadFailed);
  }
}

void AdvertisingAnalyticsSupport::OnOpened(AdActionParams& ad) {
  bool shown = ad.ActionResultType == AdActionResultType::Success;
  Send(ad, shown ? &IMediationAdsAnalytics::SendAdShow : &IMediationAdsAnalytics::SendAdShowFailed);
}

void AdvertisingAnalyticsSupport::OnFullyWatched(AdActionParams& ad) {
  CounterOf(ad).AdFullyWatched();  // first: the fifth says five
  Send(ad, &IMediationAdsAnalytics::SendAdFullyWatched);
}

void AdvertisingAnalyticsSupport::OnClosed(AdActionParams& ad) {
  // Sent before counting, so the close of the first advert still says 1, as its request did; the
  // next request says 2.
  Send(ad, &IMediationAdsAnalytics::SendAdClosed);
  CounterOf(ad).AdSuccessfullyShown();
}

void AdvertisingAnalyticsSupport::OnDestroyed(AdActionParams& ad) {
  // The retries are cleared first, so this report carries RetryCount 0. The number of the session
  // stays as it is.
  CounterOf(ad).AdDestroyed();
  Send(ad, &IMediationAdsAnalytics::SendAdDestroy);
}
