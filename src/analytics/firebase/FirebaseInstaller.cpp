/*
 * Words the events on adverts and levels for Firebase and enters the objects that do so. Configure
 * hands the installer to the locator; its hooks build one object for adverts and one for levels,
 * both sending through the bound service. For each impression the first sends one event without
 * condition and a second that depends on the network's name.
 */
#include "analytics/firebase/FirebaseInstaller.h"

#include "analytics/ads/AdMilestoneAnalytics.h"
#include "analytics/firebase/FirebaseSettings.h"
#include "analytics/gameevents/LevelMilestoneAnalytics.h"

namespace {

struct FirebaseGameEventsConstants : GameEventsConstants {
  static constexpr const char* LevelCompleteEventName = "af_level_achieved";
};
using FirebaseGameEventsAnalytics = LevelMilestoneAnalytics<FirebaseGameEventsConstants>;

class FirebaseMediationAdsAnalytics : public AdMilestoneAnalytics<FirebaseAnalyticsOverridesSettings> {
 public:
  // Reads the settings once, so a later change to them doesn't reach this object.
  explicit FirebaseMediationAdsAnalytics(IAnalytics& analytics)
      : AdMilestoneAnalytics(analytics, "FirebaseMediationAdsAnalytics") {
    const auto& filter = FirebaseRevenueFilterSettings::Instance();
    if (!filter.RevenueFilterEnabled()) return;
    for (const std::string& network : filter.NetworksToFilter) _networksToIgnore.insert(engine::ToLower(network));
  }

  void SendAdImpressionReceived(const AdActionParams& ad) override {
    const EventProperties impression =
        engine::Value::Members{{"ad_platform", ad.MediationName},
                               {"ad_source", ad.AdNetworkName},
                               {"ad_unit_name", ad.AdTypeName()},
                               {"ad_format", ad.Mediation ? ad.Mediation->AdFormatName : ""},
                               {"placement", ad.Placement},
                               {"currency", "USD"},
                               {"value", ad.Revenue()}};
    Send("custom_ad_impression", impression);
    // The listed name must be part of the network's, not the reverse: "AdMob" is kept as "admob",
    // and "Google AdMob" becomes "google admob", which contains it, so only "custom_ad_impression"
    // goes out.
    auto isPartOfName = [name = engine::ToLower(ad.AdNetworkName)](const std::string& network) {
      return name.find(network) != name.npos;
    };
    // With the filter off the set is empty, none_of is true, and both events are sent.
    if (std::ranges::none_of(_networksToIgnore, isPartOfName)) Send("ad_impression", impression);
  }

 private:
  std::set<std::string> _networksToIgnore;  // in small letters
};

}  // namespace

void FirebaseInstaller::InstallAnalyticsMediationAds(IMediationAnalyticsService&) {
  // One object serves every type, so all of them share one set of networks.
  auto ofEveryType = std::make_shared<FirebaseMediationAdsAnalytics>(*Service());
  for (AdType type : EachAdType) AddMediationAds(ofEveryType, type);
}

void FirebaseInstaller::InstallGameEventsAnalytics(IGameEventsAnalyticsService& family) {
  Enter<ICoreProgressionAnalytics>(std::make_shared<FirebaseGameEventsAnalytics>(
      family, *Service(), FirebaseAnalyticsOverridesSettings::Instance().CurrentGameEventSettings()));
}

void FirebaseAnalyticsConfiguration::Configure() {
  Tessaro::ServiceLocator().AddInstaller(std::make_unique<FirebaseInstaller>());
}
