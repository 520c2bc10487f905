/*
 * Checks which level ends, watched adverts and clicks become AppsFlyer and Firebase events, and
 * with what fields. Each test starts the SDK first and makes its Handed after that, so the calls
 * of the start itself stay out of the expected lines. Settings are changed on their Android side,
 * the one that takes effect in these tests.
 */
#include "analytics/appsflyer/AppsFlyerSettings.h"
#include "analytics/gameevents/CommonEvents.h"
#include "engine/device/Device.h"
#include "engine/device/Platform.h"
#include "tests/analytics/ads/AdNotices.h"
#include "tests/analytics/appsflyer/Attribution.h"

namespace {

void EndLevel(int number, bool won) { CommonEvents::NotifyLevelCompleted(LevelAnalyticsParams(number), won); }

// The expected events follow the lifetime number put into each notice, not how often this is
// called.
void Watch(AdType type, std::initializer_list<int> counts) {
  AdActionParams ad = Notice(type);
  for (int count : counts) {
    ad.ShowInLifetimeCount = count;
    Service<IMediationAnalyticsService>().SendAdFullyWatched(ad);
  }
}

TEST(Milestones, ALevelIsAchievedOnlyWhenItIsWonAndAMilestoneOnlyOnce) {
  StartQuietly();
  Handed appsFlyer("AppsFlyer"), firebase("Firebase");
  // A lost level goes to AppsFlyer alone, with its numbers as text.
  EndLevel(5, false);
  EXPECT_EQ(appsFlyer.Take(), Lines{R"(game_fail_level {"level_number":"5","level_id":"5","af_level":"5"})"});
  EXPECT_EQ(firebase.Take(), Lines{});
  // Each win gives the plain event, and 5 and 20 give their milestone before it. The second 5 has
  // no milestone left to reach, and 6 and 25 are none.
  for (int level : {5, 5, 6, 20, 25}) EndLevel(level, true);
  const char* const any = "af_level_achieved";
  EXPECT_EQ(appsFlyer.TakeNames(), (Lines{"af_level_achieved5", any, any, any, "af_level_achieved20", any, any}));
  EXPECT_EQ(firebase.Take(), (Lines{R"(af_level_achieved5 {"level_number":5,"level_id":"5"})",
                                    R"(af_level_achieved20 {"level_number":20,"level_id":"20"})"}));
}

TEST(Milestones, AdvertsCountAtTheirChosenNumbersAndVideosOnlyWhereTheyAreSwitchedOn) {
  StartQuietly();
  Handed appsFlyer("AppsFlyer"), firebase("Firebase");
  // Of these only 5 and 15 are chosen numbers. The video at 5 stays silent while its switch is
  // off.
  Watch(AdType::Interstitial, {4, 5, 15, 20});
  Watch(AdType::RewardedVideo, {5});
  for (Handed* service : {&appsFlyer, &firebase})
    EXPECT_EQ(service->Take(), (Lines{"af_ad_interstitial5", "af_ad_interstitial15"}));

  AnalyticsSettings::Instance().SendRewardEventsToFirebaseAndAppsflyer.Android = true;
  // AppsFlyer gets a counted event for both numbers, but only 5 has a milestone. Firebase gets the
  // milestone alone.
  Watch(AdType::RewardedVideo, {5, 15});
  EXPECT_EQ(appsFlyer.Take(), (Lines{"af_ad_reward5", R"(af_ad_reward {"af_rewarded_count":"5"})",
                                     R"(af_ad_reward {"af_rewarded_count":"15"})"}));
  EXPECT_EQ(firebase.Take(), Lines{"af_ad_reward5"});

  auto& own = AppsFlyerAnalyticsOverridesSettings::Instance().NewRewardEventSettings.Android;
  own.IsCustomized = true;
  own.LogicType = ESequenceType::List;
  // The list replaces the default numbers: a count of 1 gives nothing, 2 gives the event.
  own.Sequence = {2};
  Watch(AdType::RewardedVideo, {1, 2});
  EXPECT_EQ(appsFlyer.Take(), Lines{R"(af_ad_reward {"af_rewarded_count":"2"})"});
}

TEST(AdRevenue, EveryImpressionIsLoggedOnce) {
  StartQuietly();
  Handed service("AppsFlyer");
  LogCatcher log;
  const std::tuple<AdType, const char*, const char*> cases[] = {{AdType::RewardedVideo, "AppLovin", "ApplovinMax"},
                                                                {AdType::Banner, "Editor", "Custom"},
                                                                {AdType::Interstitial, "Other", "Custom"}};
  // Only the first name maps to a mediation of its own. The other two become Custom, yet just one
  // warning is logged for all three.
  for (const auto& [type, mediation, named] : cases) {
    AdActionParams ad = Notice(type);
    ad.MediationName = mediation;
    Service<IMediationAnalyticsService>().SendAdImpressionReceived(ad);
    EXPECT_EQ(
        service.Take(),
        Lines{format(R"(.LogAdRevenue {{"network":"N","mediation":"{}","currency":"USD","revenue":0.25}})", named)});
  }
  EXPECT_EQ(log.Count("Not supported mediation"), 1);
}

TEST(CrossPromotion, IsRecordedAndAClickOpensTheStoreAndOfflineTheBrowserToo) {
  StartQuietly();
  LogEverything();
  LogCatcher log;
  Handed service("AppsFlyer");
  AdActionParams ad = Notice(AdType::Banner);
  ad.CrossPromo = {"a&b", "spring", "../id?"};
  auto& adverts = Service<ICrossPromoAnalyticsService>();
  adverts.SendAdImpressionReceived(ad);
  adverts.SendAdClicked(ad);
  const std::string start =
      R"({"appId":"../id?","campaign":"spring","parameters":{"af_adset":"banner","af_ad":"a&b","af_ad_id":"C",)";
  EXPECT_EQ(service.Take(), (Lines{".RecordImpression " + start + R"("af_siteid":"Sector 27"}})",
                                   ".OpenStore " + start + R"("af_campaign":"spring","af_siteid":"Sector 27"}})"}));
  // While online, a second click logs its link again but opens no browser.
  adverts.SendAdClicked(ad);
  Frame::Run(2);
  EXPECT_EQ(log.Count("CrossPromo link: https://"), 2);
  EXPECT_EQ(Platform::Current().OpenedUrls, Lines{});

  Device::SetReach(NetworkReach::None);
  adverts.SendAdClicked(ad);
  // All three clicks reach the store call. The last, made offline, also opens the browser, with
  // each part escaped: a&b becomes a%26b.
  EXPECT_EQ(Standins::Count("AppsFlyer.OpenStore"), 3);
  EXPECT_EQ(Platform::Current().OpenedUrls,
            Lines{"https://promo.sector27.example/"
                  "..%2Fid%3F?af_adset=banner&af_ad=a%26b&af_ad_id=C&af_campaign=spring&af_siteid=Sector%2027"});
}

}  // namespace
