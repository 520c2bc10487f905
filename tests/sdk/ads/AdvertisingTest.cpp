#include "analytics/ads/MediationAnalyticsService.h"
#include "engine/device/Device.h"
#include "sdk/abtests/AbTests.h"
#include "sdk/ads/AdvertisingSettings.h"
#include "sdk/ads/TessaroAdvertising.h"
#include "sdk/ads/manager/AdvertisingBlockerManager.h"
#include "sdk/ads/manager/IAdvertisingManager.h"
#include "sdk/ads/mediation/AppLovinHelper.h"
#include "sdk/ads/providers/AdvertisingProvider.h"
#include "sdk/consent/TessaroPrivacyPolicy.h"
#include "sdk/data/UserIdStorage.h"
#include "standins/AppBridge.h"
#include "tests/sdk/Finger.h"
#include "tests/sdk/Sdk.h"

namespace {

using Ads = TessaroAdvertising;
using enum AdActionResultType;
using Results = std::vector<AdActionResultType>;
constexpr AdType Video = AdType::RewardedVideo, Inter = AdType::Interstitial, Banner = AdType::Banner;

// Stands in for the analytics service and records instead of sending. The words of a string are
// parted by a trailing blank, which the expected strings in the tests have to contain too.
struct Reports : MediationAnalyticsService {
  using Ad = const AdActionParams&;
  using Bid = const CustomAdapterRequestAdData&;
  void SendAdRequested(Ad ad) override { Note(ad, "request"); }
  void SendAdLoaded(Ad ad) override { Note(ad, "loaded"); }
  void SendAdLoadFailed(Ad ad) override { Note(ad, "nofill"); }
  void SendAdTryShow(Ad ad) override { Note(ad, "try"); }
  void SendAdShow(Ad ad) override { Note(ad, "show"); }
  void SendAdShowFailed(Ad ad) override { Note(ad, "failed"); }
  void SendAdFullyWatched(Ad ad) override { Note(ad, "full"); }
  void SendAdClosed(Ad ad) override { Note(ad, "close"); }
  void SendAdClicked(Ad ad) override { Note(ad, "click"); }
  void SendAdImpressionReceived(Ad ad) override { Note(ad, "paid"); }
  void SendAdTryDestroy(Ad ad) override { Note(ad, "trydestroy"); }
  void SendAdDestroy(Ad ad) override { Note(ad, "destroyed"); }
  void SendAdDestroyFailed(Ad ad) override { Note(ad, "kept"); }
  void SendAdReplaced(const AdReplacementData& data) override { Replaced.push_back(data); }
  void SendMediationInit(const std::string&, const std::string&) override { Start += "init "; }
  void SendMediationInitSuccess(const std::string&, const std::string&) override { Start += "up "; }
  void SendMediationInitFail(const std::string&, const std::string&) override { Start += "down "; }
  // Bid events carry no show number, just the ad type as key. A map that is still empty therefore
  // proves that no bid was even asked for.
  void SendCustomAdapterAdRequestStart(Bid bid) override { Bids[bid.AdType] += "ask "; }
  void SendCustomAdapterAdRequestSuccess(Bid bid) override { Bids[bid.AdType] += "bid "; }
  void SendCustomAdapterAdRequestFail(Bid bid) override { Bids[bid.AdType] += "error "; }
  void SendCustomAdapterAdRequestTimeout(Bid bid) override { Bids[bid.AdType] += "timeout "; }

  // Joins the step with the session count carried by the event: a show event with count 2 becomes
  // "show2 ". In "close1 request2" one can so see that the counter moved between the closing and
  // the next request.
  void Note(Ad ad, const std::string& step) {
    Steps[ad.AdType] += format("{}{} ", step, ad.ShowInSessionCount);
    // Keyed by step alone, so a later event of another ad type replaces the earlier one.
    Last[step] = ad;
  }
  std::map<AdType, std::string> Steps, Bids;
  std::map<std::string, AdActionParams> Last;
  std::vector<AdReplacementData> Replaced;
  std::string Start;
};

struct AdvertisingTest : testing::Test {
  void SetUp() override {
    Settings.SupportedAdModules = AllAdTypes;
    Settings.SetLoadingAdModules(AllAdTypes);
    Settings.IsRewardedInterstitialReplaceEnabled.Android = false;
    // No fetched configuration arrives during a test, so what SetUp and the test put into the
    // settings isn't overtaken by a late answer.
    Script("FirebaseRemoteConfig.Fetch", R"({ "never": true })");
    Listen<IMediationAnalyticsService>(Sent);
  }
  // The flag for replacing is written after StartSdk has returned, and before the short run in
  // which the first loads can finish.
  void Start(bool replacing = false) {
    StartSdk();
    Settings.IsRewardedInterstitialReplaceEnabled.Android = replacing;
    RunReal(0.2f);
  }
  // The callback appends rather than overwrites. An answer given twice makes two entries, so
  // comparing with a list of one result also checks that the caller was told just once.
  AdResultCallback Note() {
    return [this](AdActionResultType result) { Answers.push_back(result); };
  }
  // Asks for an advert, lets time pass and hands over the answers, leaving the list empty for the
  // next call. An empty result means that nobody answered within the given seconds.
  Results Show(AdType type, float seconds = 0.3f) {
    (type == Video ? Ads::ShowRewardVideo : Ads::ShowInterstitialVideo)("Here", Note());
    RunReal(seconds);
    return std::exchange(Answers, {});
  }
  static bool Available(AdType type) { return Ads::IsAdAvailable(type, "Here"); }

  AdvertisingSettings& Settings = AdvertisingSettings::Instance();
  Reports Sent;
  Results Answers;
};

// There is no Start() here. A caller who is too early must still get his callback, with
// NotAvailable, instead of waiting for an answer that never comes.
TEST_F(AdvertisingTest, AnswersRequestsBeforeTheSdkHasStarted) {
  LogCatcher log;
  EXPECT_FALSE(Available(Video));
  EXPECT_EQ(Show(Inter), Results{NotAvailable});
  EXPECT_TRUE(log.Has("Advertising not initialised."));
}

// The rows run in one session, so their order matters: the numbers in a row depend on the shows
// before it. A show that ended moves the count on, a failed one doesn't. That is why "try4
// failed4" is followed by request4, and three video rows in turn begin with try4.
TEST_F(AdvertisingTest, EndsEveryShowOnceAndIsReadyForTheNext) {
  struct Case {
    AdType Type;
    const char* Answer;
    AdActionResultType Result;
    const char* Steps;
  };
  // A delay of 12 seconds is still a success for a video, while the interstitial has been given up
  // by then. Its advert turns up after the next one has loaded, and of that late show just the
  // payment is reported, as "paid2".
  const Case cases[] = {
      {Video, R"({ "clicks": true })", Success, "try1 show1 paid1 click1 full1 close1 request2 loaded2 "},
      {Video, R"({ "skips": true })", Skip, "try2 show2 paid2 close2 request3 loaded3 "},
      {Video, R"({ "twice": true })", Success, "try3 show3 paid3 full3 close3 request4 loaded4 "},
      {Video, R"({ "fails": "black", "twice": true })", Error, "try4 failed4 request4 loaded4 "},
      {Video, R"({ "never": true })", Error, "try4 failed4 request4 loaded4 "},
      {Video, R"({ "after": 12 })", Success, "try4 show4 paid4 full4 close4 request5 loaded5 "},
      {Video, R"({ "card": 12, "forgets": true })", Skip, "try5 show5 paid5 close5 request6 loaded6 "},
      {Inter, R"({ "skips": true })", Success, "try1 show1 paid1 full1 close1 request2 loaded2 "},
      {Inter, R"({ "after": 12 })", Error, "try2 failed2 request2 loaded2 paid2 "}};
  Start();
  int rewards = 0;
  Ads::OnRewardedVideoAdRewarded.Add(nullptr, [&] { ++rewards; });
  for (const Case& each : cases) {
    SCOPED_TRACE(each.Answer);
    Script(each.Type == Video ? "Max.ShowRewardedAd" : "Max.ShowInterstitial", each.Answer);
    Sent.Steps.clear();
    // The 21 seconds have to outlast the delays of 12 in the table and the time after which a
    // silent advert is given up. With less, the list of answers could still be empty.
    EXPECT_EQ(Show(each.Type, 21), Results{each.Result});
    EXPECT_EQ(Sent.Steps[each.Type], each.Steps);
    // The comparison yields 1 for a video watched to its end and 0 otherwise, so the row that
    // reports everything twice must not pay twice. The exchange sets the counter back for the next
    // row.
    EXPECT_EQ(std::exchange(rewards, 0), each.Type == Video && each.Result == Success);
    EXPECT_TRUE(Available(Video) && Available(Inter));
  }
  EXPECT_EQ(Sent.Last["full"].ShowInLifetimeCount, 1);  // the interstitial's, itself counted
  // The last payment is the late one from the final row. It still has to carry its full parameters
  // although its show had already been counted as failed.
  const Value impression = Sent.Last["paid"].Mediation->ImpressionParameters;
  EXPECT_EQ(impression, ReadJson(R"({ "adUnitId": "interstitial", "adFormat": "INTER", "networkName": "Catalogue",
      "placement": "Here", "revenue": 0.008, "countryCode": "US", "networkPlacement": "default" })"));
}

// The wait doubles after each failed load, from 2 up to 64 seconds, and then stays there. One
// success brings it back to 2.
TEST_F(AdvertisingTest, BacksOffAfterFailedLoadsUntilOneSucceeds) {
  Script("Max.LoadRewardedAd", R"({ "fails": "no fill" })");
  Start();
  // The count is taken when the inner lambda is made, so each call waits for a load later than
  // that moment and returns the seconds it took.
  auto nextLoad = [] {
    return RunUntil(
        [before = Standins::Count("Max.LoadRewardedAd")] { return Standins::Count("Max.LoadRewardedAd") > before; });
  };
  for (double wait : {2, 4, 8, 16, 32, 64, 64}) EXPECT_NEAR(nextLoad(), wait, 0.25);
  EXPECT_EQ(Sent.Last["nofill"].RetryCount, 7);
  EXPECT_EQ(Show(Video), Results{NotAvailable});

  // The first load succeeds and the next one fails, which puts a failure right after a success.
  Script("Max.LoadRewardedAd", R"([ {}, { "fails": "no fill" } ])");
  RunUntil([] { return Available(Video); });
  EXPECT_EQ(Show(Video), Results{Success});
  // The wider tolerance is needed because Show() has already run 0.3 seconds, and part of the wait
  // may lie in them.
  EXPECT_NEAR(nextLoad(), 2, 0.35);
}

// Taking the permission away stops further loads but doesn't throw away an advert that is already
// loaded. After that one is shown there is no next video.
TEST_F(AdvertisingTest, LoadsATypeOnlyOnceItIsAllowedTo) {
  Settings.SetLoadingAdModules(Video);
  Start();
  EXPECT_EQ(Standins::Count("Max.LoadInterstitial") + Standins::Count("Max.CreateBanner"), 0);
  Ads::SetAdLoadingStatus(Inter, true);
  Ads::SetAdLoadingStatus(Video, false);
  EXPECT_EQ(Show(Video), Results{Success});  // it was there already
  EXPECT_TRUE(Available(Inter));
  EXPECT_FALSE(Available(Video));
}

// Without a connection the start must not hang, and the caller hears NoInternet rather than
// NotAvailable. The first attempt ends with "down"; once a network is there, "up" follows without
// a second "init".
TEST_F(AdvertisingTest, StartsWithoutAConnectionAndCatchesUp) {
  Device::SetReach(NetworkReach::None);
  EXPECT_LT(StartSdk(), 0.2);
  EXPECT_EQ(Show(Video), Results{NoInternet});
  Device::SetReach(NetworkReach::Carrier);
  RunReal(0.2f);
  EXPECT_EQ(Sent.Start, "init down up ");
  EXPECT_EQ(Show(Video), Results{Success});
}

TEST_F(AdvertisingTest, DoesNotWaitLongForTheMediationOrABid) {
  // The mediation is ready only after 10 seconds and says so twice, while the start has to be over
  // within 3.2. The single "request1 loaded1 " below shows that the second report doesn't load
  // again.
  Script("Max.InitializeSdk", R"({ "after": 10, "twice": true })");
  Script("Amazon.RequestBid", R"({ "never": true })");
  EXPECT_LT(StartSdk(), 3.2);
  Ads::DisplayBanner("Foot", Note());  // waits for its source
  // Starts counting when StartSdk has returned, so 11 more seconds surely pass the tenth second of
  // the mediation. The banner asked for in between is kept until then and answered once.
  RunReal(11);
  EXPECT_EQ(Answers, Results{Success});
  EXPECT_EQ(Sent.Bids[Video], "ask timeout ");
  EXPECT_EQ(Sent.Steps[Video], "request1 loaded1 ");
}

// On API level 25 the bid is left out, but the video must load all the same.
TEST_F(AdvertisingTest, OldSystemsAreNotAskedForBids) {
  AppBridge::ApiLevel = 25;
  Start();
  EXPECT_TRUE(Available(Video));
  EXPECT_TRUE(Sent.Bids.empty());
}

TEST_F(AdvertisingTest, HandsOnTheUsersIdAndEachUnitsFirstTestGroup) {
  struct Tests : IAbTestsAnalyticsService {
    void SetAbProperties(const std::string& source, const std::map<std::string, std::string>& groups) override {
      // Groups from another source add an empty string, so just those of "AL" are heard.
      for (const auto& [key, group] : groups) Heard += source == "AL" ? format("{}={} ", key, group) : "";
    }
    void RemoveAbProperties() override {}
    std::string Heard;
  } tests;
  Listen<IAbTestsAnalyticsService>(tests);
  // One entry for each of three loads: at the start and after both shows. The repeated "floors"
  // changes nothing and isn't passed on again; "other" is refused with a message, because a unit
  // keeps its first group.
  Script("Max.LoadRewardedAd", R"([ { "test": "floors" }, { "test": "floors" }, { "test": "other" } ])");
  Service<IUserIdStorageSetter>().SetAdvertisingCustomId("first-id");
  LogCatcher log;
  Start();
  Show(Video);
  Show(Video);
  EXPECT_EQ(tests.Heard, "rewarded_TestName=floors ");
  EXPECT_EQ(log.Count("Trying to set a different value for AdUnitId: rewarded"), 1);
  Service<IUserIdStorageSetter>().SetAdvertisingCustomId("second-id");
  EXPECT_EQ(Standins::Count("Max.SetUserId"), 2);
}

// --- an interstitial in a video's place ---
TEST_F(AdvertisingTest, AnInterstitialStandsInWhereThereIsNoVideo) {
  // No video ever loads, so what answers the request for one is an interstitial. It gives the
  // reward a video would have given.
  Script("Max.LoadRewardedAd", R"({ "fails": "no fill" })");
  Start(true);
  int rewards = 0;
  Ads::OnRewardedVideoAdRewarded.Add(nullptr, [&] { ++rewards; });
  EXPECT_TRUE(Available(Video));
  EXPECT_EQ(Show(Video), Results{Success});
  ASSERT_EQ(Sent.Replaced.size(), 1u);
  EXPECT_EQ(Sent.Replaced[0].ReplacementType, AdReplacementType::NoFill);
  // There are no original parameters to report, since there was no video that got replaced.
  EXPECT_FALSE(Sent.Replaced[0].OriginalAdParams);
  EXPECT_EQ(Show(Inter), Results{Success});  // in its own place it earns nothing
  EXPECT_EQ(rewards, 1);
  Ads::LockAd(Video, "test");
  EXPECT_FALSE(Available(Video));
}

TEST_F(AdvertisingTest, AnInterstitialThatPaysMoreStandsInAndTheVideoIsThrownAway) {
  // The first interstitial pays as much as the video, the next one more. At equal pay the video is
  // shown; Show(Inter) then uses up the first interstitial, so that 0.03 stands against the video
  // from there on.
  Script("Max.LoadInterstitial", R"([ { "revenue": 0.02 }, { "revenue": 0.03 } ])");
  Start(true);
  auto videoSteps = [this] {
    Sent.Steps.clear();
    EXPECT_EQ(Show(Video), Results{Success});
    return Sent.Steps[Video];
  };
  EXPECT_TRUE(videoSteps().starts_with("try1 ")) << "equal pay";
  Show(Inter);
  EXPECT_EQ(videoSteps(), "trydestroy2 destroyed2 request2 loaded2 ");
  EXPECT_EQ(Sent.Replaced.at(0).ReplacementType, AdReplacementType::Revenue);

  // If the video can't be destroyed it is kept, and no new one is requested.
  Script("MaxAdHelper.TryDestroyRewardedAd", R"({ "fails": "busy" })");
  EXPECT_EQ(videoSteps(), "trydestroy2 kept2 ");

  Script("Max.ShowInterstitial", R"({ "fails": "black" })");
  Script("MaxAdHelper.AdInfo", R"({ "revenue": 0.5 })");  // of both that load next
  // The blank in "try2 " matters: "trydestroy2" wouldn't match. The video is thus not given up
  // before the interstitial has really shown, or there would be nothing to fall back on.
  EXPECT_TRUE(videoSteps().starts_with("try2 show2 ")) << "falls back on the video";
  Script("Max.ShowInterstitial", "{}");
  EXPECT_TRUE(videoSteps().starts_with("try3 ")) << "equal again, as the helper tells";
}

TEST(AppLovinHelper, SurvivesDamagedAdInfo) {
  const std::string whole = R"({"adUnitId":"r","revenue":0.25,"networkName":"\u00e9","custom_adType":"rewarded"})";
  AdType type;
  MaxAdInfo info;
  ASSERT_TRUE(AppLovinHelper::TryParseAdInfo(whole, type, info));
  EXPECT_EQ(info.Revenue, 0.25);
  // Without the closing brace no shorter piece is complete JSON, so parsing has to fail for each
  // length, zero included.
  for (size_t at = 0; at < whole.size(); ++at) {
    EXPECT_FALSE(AppLovinHelper::TryParseAdInfo(whole.substr(0, at), type, info));
    // The length is given because the last character is a zero byte, where the view would
    // otherwise end. A changed byte can still leave valid JSON, such as 0.29 for 0.25, so the test
    // asks only that nothing is thrown.
    for (char wrong : std::string_view("\"\\{}[],:e-9\xFF\0", 13))
      EXPECT_NO_THROW(AppLovinHelper::TryParseAdInfo(std::string(whole).replace(at, 1, 1, wrong), type, info));
  }
}

// --- sources ---
struct OwnSource : AbstractInterstitialSource {
  explicit OwnSource(AdvertisingPriority priority) { SetPriority(priority); }
  using AbstractInterstitialSource::SetPriority;
  std::string ServiceName() const override { return "CrossPromo"; }
  bool IsAdAvailable() const override { return true; }
  void ShowInterstitial(const AdShowParameters&) override {
    ++Shown;
    // Reports the closing from within the call itself, so the provider has to cope with a show
    // that is over before ShowInterstitial returns.
    Events.Invoke_OnAdHide(BuildParams());
  }
  int Shown = 0;
};

TEST_F(AdvertisingTest, TheSourceOfTheBestPriorityShows) {
  Start();
  OwnSource own(AdvertisingPriority::LowestPriority);
  auto& provider = dynamic_cast<InterstitialProvider&>(*Service<IAdvertisingManager>().GetAdsProviderForAdType(Inter));
  LogCatcher log;
  provider.AddAdvertisingSource(own);
  // The second call must be refused with a message, not enter the source twice.
  provider.AddAdvertisingSource(own);
  EXPECT_TRUE(log.Has("already has advertisingSource"));
  // A priority changed after the source was added counts at once. On a tie the provider logs it,
  // and the mediation's source goes on showing.
  own.SetPriority(AdvertisingPriority::DefaultPriority);
  EXPECT_TRUE(log.Has("have the same top priority"));
  Show(Inter);
  EXPECT_EQ(own.Shown, 0);
  own.SetPriority(AdvertisingPriority::TopPriority);
  Sent.Steps.clear();
  EXPECT_EQ(Show(Inter), Results{Success});
  EXPECT_EQ(own.Shown, 1);
  EXPECT_TRUE(Sent.Steps.empty());  // the publisher's own adverts are reported elsewhere
}

// --- blocking, and the banner ---
TEST_F(AdvertisingTest, WhateverCoversTheScreenKeepsAdvertsAway) {
  Script("Ump.Update", R"({ "region": "asks" })");
  Script("Ump.ShowOptions", R"({ "choice": "ask" })");
  Script("Max.ShowRewardedAd", R"({ "card": 3 })");
  // With replacing on, an unavailable video also means that no interstitial may stand in for it.
  Start(true);
  Ads::DisplayBanner("Foot", Note());
  const std::pair<std::function<void()>, const char*> covers[] = {
      {[] { Ads::ShowRewardVideo("Here", nullptr); }, "/Advert/Safe/Reward/Close"},
      {TessaroPrivacyPolicy::ShowUpdateConsentForm, "/Consent/Window/Reject"},
      {TessaroPrivacyPolicy::ShowTermsOfUse, "/WebPage/Frame/Done"}};
  for (const auto& [open, close] : covers) {
    // From the second round on this also checks that closing the cover before brought the banner
    // back.
    EXPECT_TRUE(Shows("/Banner"));
    open();
    RunReal(0.2f);
    EXPECT_FALSE(Shows("/Banner") || Available(Video) || Available(Inter)) << close;
    Ads::ShowInterstitialVideo("Here", [](AdActionResultType result) { EXPECT_EQ(result, NotAvailable); });
    TapOn(close);
    EXPECT_TRUE(Available(Inter));
  }
  EXPECT_EQ(Answers, Results{Success});  // the banner's, however often it came back
}

// Locks are kept by reason, not counted: "two" given twice is lifted by one unlock, and "three"
// was never set and changes nothing. That leaves "one", so the banner is loaded but not shown.
// Lifting it shows the banner and raises the event a single time.
TEST_F(AdvertisingTest, ABannerWaitsForEveryReasonAndReportsItsPayWhenItShows) {
  Start();
  int unblocked = 0;
  Service<IAdvertisingBlocker>().AdTypeUnblocked.Add(nullptr, [&](AdType) { ++unblocked; });
  for (const char* reason : {"one", "two", "two"}) Ads::LockAd(Banner, reason);
  Ads::DisplayBanner("Foot", Note());
  for (const char* reason : {"two", "three"}) Ads::UnlockAd(Banner, reason);
  EXPECT_EQ(Sent.Steps[Banner], "request1 loaded1 ");
  Ads::UnlockAd(Banner, "one");
  EXPECT_EQ(unblocked, 1);
  Ads::HideBanner(Note());
  Ads::HideBanner(Note());
  EXPECT_EQ(Sent.Steps[Banner], "request1 loaded1 try2 show2 paid2 close2 ");
  // In order: the display, the first hiding, and the second, which finds no banner left to hide.
  EXPECT_EQ(Answers, (Results{Success, Success, NotAvailable}));

  dynamic_cast<BannerProvider&>(*Service<IAdvertisingManager>().GetAdsProviderForAdType(Banner)).DestroyBanner();
  EXPECT_FALSE(Available(Banner));
  // A destroyed banner isn't the end: the next request creates another, hence the count of 2.
  Ads::DisplayBanner("Foot");
  RunReal(0.2f);
  EXPECT_TRUE(Shows("/Banner"));
  EXPECT_EQ(Standins::Count("Max.CreateBanner"), 2);
}

}  // namespace
