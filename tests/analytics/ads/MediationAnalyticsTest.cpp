/*
 * Checks the wording of advert events by sending made-up notices through the mediation and
 * cross-promotion families and comparing what a Recorder took down. A notice goes in at the
 * family, the set registered for its type turns it into a named event, and Take empties the record
 * for the next comparison. A step for which a type has no event leaves no line, so the expected
 * lists also prove silence.
 */
#include "analytics/ads/CrossPromoAnalytics.h"
#include "analytics/ads/MediationAdsAnalytics.h"
#include "tests/analytics/Recorder.h"
#include "tests/analytics/ads/AdNotices.h"

namespace {

struct MediationAnalytics : FamiliesTest {
  void SetUp() override {
    // The base runs the installers first; the family is resolved from the locator after that.
    FamiliesTest::SetUp();
    auto interstitials = std::make_shared<AbstractMediationInterstitialAdsAnalyticsWithCounters>(Service);
    Family().AddAnalyticsAds(interstitials, AdType::Interstitial);
    // A repeat of the same set must change nothing: the tests expect each interstitial event once.
    Family().AddAnalyticsAds(interstitials, AdType::Interstitial);
    Family().AddAnalyticsAds(std::make_shared<AbstractMediationRewardedAdsAnalyticsWithCounters>(Service),
                             AdType::RewardedVideo);
    Family().AddAnalyticsAds(std::make_shared<AbstractMediationBannerAdsAnalyticsWithCounters>(Service),
                             AdType::Banner);
    Family().AddMediationInitializationAnalytics(std::make_shared<AbstractMediationInitializationAnalytics>(Service));
  }
  static IMediationAnalyticsService& Family() { return Get<IMediationAnalyticsService>(); }

  Recorder Service;
};

// Thirteen steps give ten lines: the three about destroying a video have none.
TEST_F(MediationAnalytics, WordsEveryStepOfAVideo) {
  TellEveryStep(Family(), Notice(AdType::RewardedVideo));
  // Four steps share these fields: shown, watched in full, closed and clicked.
  const std::string placed = R"( {"med":"M","ad_network":"N","num":3,"placement":"P","creative_id":"C"})";
  EXPECT_EQ(Service.Take(),
            (Lines{R"(ad_reward_request {"med":"M","adUnitId":"U","num":3,"retry":1})",
                   R"(ad_reward_response {"med":"M","ad_network":"N","adUnitId":"U","num":3,"retry":1,"revenue":0.25,)"
                   R"("creative_id":"C"})",
                   R"(ad_reward_response_error {"med":"M","adUnitId":"U","num":3,"retry":1,"errcode":7,"errtext":"E"})",
                   R"(ad_reward_try_show {"med":"M","ad_network":"N","num":3,"placement":"P","creative_id":"C",)"
                   R"("volume_music_value":"1.00","volume_music_muted":false})",
                   "ad_reward_show" + placed,
                   R"(ad_reward_show_error {"med":"M","ad_network":"N","num":3,"placement":"P","errcode":7,)"
                   R"("errtext":"E","creative_id":"C"})",
                   "ad_reward_full" + placed, "ad_reward_close" + placed, "ad_reward_click" + placed,
                   R"(ad_reward_ilrd {"med":"M","country":"US","num":3,"creative_id":"C"})"}));
}

TEST_F(MediationAnalytics, TellsEachTypeOnceAndOnlyItsOwnSteps) {
  // No set is registered for None, so these steps leave nothing and the names below begin with the
  // interstitial's.
  TellEveryStep(Family(), Notice(AdType::None));
  TellEveryStep(Family(), Notice(AdType::Interstitial));
  Lines names = Service.Take();
  // Cuts the line off behind the name. This needs fields behind each name, as resize would throw
  // when find gives npos.
  for (std::string& name : names) name.resize(name.find(' '));
  EXPECT_EQ(names,
            (Lines{"ad_inter_request", "ad_inter_response", "ad_inter_response_error", "ad_inter_try_show",
                   "ad_inter_show", "ad_inter_show_error", "ad_inter_close", "ad_inter_click", "ad_inter_ilrd"}));

  // A banner has one visible event, with on or off in it, where the interstitial has show and
  // close.
  TellEveryStep(Family(), Notice(AdType::Banner));
  EXPECT_EQ(Service.Take(),
            (Lines{R"(ad_banner_request {"med":"M"})",
                   R"(ad_banner_response {"med":"M","ad_network":"N","num":3,"retry":1,"creative_id":"C"})",
                   R"(ad_banner_response_error {"med":"M","adUnitId":"U","num":3,"retry":1,"errcode":7,"errtext":"E"})",
                   R"(ad_banner_visible {"med":"M","visible":"on","placement":"P"})",
                   R"(ad_banner_visible {"med":"M","visible":"off","placement":"P"})",
                   R"(ad_banner_click {"med":"M","ad_network":"N","num":3,"placement":"P","creative_id":"C"})",
                   R"(ad_banner_ilrd {"med":"M","country":"US","num":3,"creative_id":"C"})"}));
}

TEST_F(MediationAnalytics, WordsStartsAndBids) {
  // The mark behind this name in the expected line means that the event was sent with force.
  Family().SendMediationInitFail("M", "1.2");
  Family().SendCustomAdapterAdRequestStart({"M", "A", AdType::Banner, "", 0, 0, "", {}});
  Family().SendCustomAdapterAdRequestTimeout({"M", "A", AdType::RewardedVideo, "U", 2.5f, 0, "", {}});
  // Here None is worded as unknown and not dropped, the time becomes text, and the extra slot
  // field lands before adUnitId.
  Family().SendCustomAdapterAdRequestFail({"M", "A", AdType::None, "U", 0.1f, 7, "E", {{"slot", 2}}});
  EXPECT_EQ(
      Service.Take(),
      (Lines{R"(med_sdk_init_error! {"med":"M","ver":"1.2"})", R"(custom_ad_banner_request {"med":"M","adapter":"A"})",
             R"(custom_ad_reward_response_timeout {"med":"M","adapter":"A","time":"2.5","adUnitId":"U"})",
             R"(custom_ad_unknown_response_error {"med":"M","adapter":"A","errcode":7,"errtext":"E","time":"0.1",)"
             R"("slot":2,"adUnitId":"U"})"}));
}

TEST_F(MediationAnalytics, CrossPromotionCountsEachEventForItselfAndLeadsOnAfterAClick) {
  struct : ICrossPromoClickProcessor {
    void OnClick(const AdActionParams&) override { ++Clicks; }
    int Clicks = 0;
  } processor;
  Tessaro::ServiceLocator().Bind<ICrossPromoClickProcessor>(&processor);
  auto& family = Get<ICrossPromoAnalyticsService>();
  family.AddAnalyticsAds(std::make_shared<AbstractCrossPromoBannerAdsAnalyticsWithCounters>(Service), AdType::Banner);
  // Only the banner set is added, so this interstitial leaves no line and takes no number.
  family.SendAdShow(Notice(AdType::Interstitial));
  family.SendAdShow(Notice(AdType::Banner));
  // This is the banner's second show, so it gets num 2, while the failed show, the hiding and the
  // click each get 1. The notice's own 3 is not used.
  TellEveryStep(family, Notice(AdType::Banner));
  EXPECT_EQ(Service.Take(),
            (Lines{R"(ad_banner_show_cp {"num":1,"creative_id":"C","source":"N"})",
                   R"(ad_banner_show_cp {"num":2,"creative_id":"C","source":"N"})",
                   R"(ad_banner_show_error_cp {"num":1,"creative_id":"C","source":"N","error":"E","retry":1})",
                   R"(ad_banner_hide_cp {"num":1,"creative_id":"C","source":"N"})",
                   R"(ad_banner_click {"med":"M","num":1,"placement":"P"})"}));
  // Of all the steps above, only the one click reaches the processor.
  EXPECT_EQ(processor.Clicks, 1);
}

}  // namespace
