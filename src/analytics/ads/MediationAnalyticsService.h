/*
 * Spreads advert, replacement and initialisation notices over lists of shared receivers. Advert
 * receivers are filed under an AdType, while those for replacements and for initialisation stand
 * in one plain list each. The private Forward overloads take the receiver's method as a member
 * pointer, so that one loop can serve every notice with the same parameters.
 */
#pragma once

#include <map>

#include "analytics/ads/IMediationAnalyticsService.h"

// The family of events on adverts. It hands each notice to the objects that were added for it, in the order of adding;
// adding one a second time does nothing.
class MediationAnalyticsService : public IMediationAnalyticsService {
 public:
  // A receiver is filed under one type per call, so one that wants two kinds of advert has to be
  // added twice, once for each.
  void AddAnalyticsAds(std::shared_ptr<IMediationAdsAnalytics> analytics, AdType adType) override;
  void AddAdReplaceAnalytics(std::shared_ptr<IAdReplaceAnalytics> analytics) override;
  void AddMediationInitializationAnalytics(std::shared_ptr<IMediationInitializationAnalytics> analytics) override;

  void SendAdRequested(const AdActionParams& ad) override;
  void SendAdLoaded(const AdActionParams& ad) override;
  void SendAdLoadFailed(const AdActionParams& ad) override;
  void SendAdTryShow(const AdActionParams& ad) override;
  void SendAdShow(const AdActionParams& ad) override;
  void SendAdShowFailed(const AdActionParams& ad) override;
  void SendAdFullyWatched(const AdActionParams& ad) override;
  void SendAdClosed(const AdActionParams& ad) override;
  void SendAdClicked(const AdActionParams& ad) override;
  void SendAdImpressionReceived(const AdActionParams& ad) override;
  void SendAdTryDestroy(const AdActionParams& ad) override;
  void SendAdDestroy(const AdActionParams& ad) override;
  void SendAdDestroyFailed(const AdActionParams& ad) override;
  void SendAdReplaced(const AdReplacementData& data) override;

  void SendMediationInit(const std::string& name, const std::string& version) override;
  void SendMediationInitSuccess(const std::string& name, const std::string& version) override;
  void SendMediationInitFail(const std::string& name, const std::string& version) override;

  void SendCustomAdapterAdRequestStart(const CustomAdapterRequestAdData& request) override;
  void SendCustomAdapterAdRequestSuccess(const CustomAdapterRequestAdData& request) override;
  void SendCustomAdapterAdRequestFail(const CustomAdapterRequestAdData& request) override;
  void SendCustomAdapterAdRequestTimeout(const CustomAdapterRequestAdData& request) override;

 private:
  // Each logs `operation`, if there is one, and passes the notice on.
  void Forward(const char* operation, void (IMediationAdsAnalytics::*notice)(const AdActionParams&),
               const AdActionParams& ad);
  void Forward(const char* operation,
               void (IMediationInitializationAnalytics::*notice)(const std::string&, const std::string&),
               const std::string& name, const std::string& version);
  // None of the lists below is declared with ICustomAdapterAnalytics, so unlike the other two
  // overloads this one has no list of its own receiver type to walk.
  void Forward(const char* operation, void (ICustomAdapterAnalytics::*notice)(const CustomAdapterRequestAdData&),
               const CustomAdapterRequestAdData& request);

  // The shared pointers keep a receiver alive while it is listed, even if the caller drops his
  // own. Looking up a type with operator[] adds an empty list for it, find does not.
  std::map<AdType, std::vector<std::shared_ptr<IMediationAdsAnalytics>>> _analyticsAdsByAdType;
  std::vector<std::shared_ptr<IAdReplaceAnalytics>> _analyticsAdReplace;
  std::vector<std::shared_ptr<IMediationInitializationAnalytics>> _analyticsAdMediations;
};
