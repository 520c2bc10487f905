#include "analytics/gameevents/CommonEvents.h"
#include "analytics/user/UserAnalyticsService.h"
#include "analytics/user/UserInfo.h"
#include "analytics/velotrace/VelotraceService.h"
#include "engine/data/Preferences.h"
#include "sdk/data/SaveUtility.h"
#include "sdk/kernel/InitObserver.h"
#include "tests/analytics/Providers.h"
#include "tests/analytics/ads/AdNotices.h"

namespace {

using Members = Value::Members;

TEST(VelotraceClient, WritesPlainAsciiAndLogsOnlyWhenAskedAndNeverTheKey) {
  Velotrace client;
  Handed service("Velotrace");
  LogCatcher log;
  client.EnableLog(true);
  client.Init("open sesame");
  client.SendEvent("a", Members{{"text", "é\t/"}, {"float", 0.1f}, {"list", Value::List{true, Value()}}});
  EXPECT_TRUE(log.Has(R"(VELOTRACE sendEvent a with properties {"text":"\u00e9\t/","float":0.1,"list":[true,null]})"));
  EXPECT_FALSE(log.Has("sesame"));

  service.Take();
  log.Messages.clear();
  // Empty options cause no call at all: the list below begins with setDebug.
  client.SetTrackingOptions({});
  client.EnableLog(false);
  client.SendEvent("b", {});
  // A value that holds the key reaches neither the log nor the service; "***" goes out in its
  // place.
  client.SendEvent("c", Members{{"leak", "open sesame"}});
  EXPECT_EQ(service.Take(), (Lines{".setDebug false", "b {}", R"(c {"leak":"***"})"}));
  EXPECT_TRUE(log.Messages.empty());
}

TEST(Velotrace, KeepsWhatItIsToldBeforeItsStartInOrder) {
  Handed service("Velotrace");
  VelotraceService adapter;
  adapter.SetGameLevelNumber(3, 2);
  // The true asks for a forced send, which is kept with the event and follows it directly once the
  // adapter has started.
  adapter.SendEvent("early", {}, true);
  adapter.SetAbProperties("FBS", {{"shop", "B"}});
  EXPECT_EQ(service.Take(), Lines{});
  adapter.Initialize(true);
  // The settings come first, then init, and only after it the three kept calls in the order in
  // which they were made.
  EXPECT_EQ(service.Take(), (Lines{R"(.setLibraryName "velotrace-cpp")", ".setDebug false", R"(.setServer "EU1")",
                                   ".disableCoppaControl", ".getLibraryVersion", R"(.init "$default_instance")",
                                   ".enableForegroundTracking", R"(.setGameLevelNumber {"level":3,"stage":2})",
                                   "early {}", ".forceSendEvents", R"(.setAbProperties {"FBS":{"shop":"B"}})"}));
}

TEST(Velotrace, HearsOfTheStartOfRemoteValuesAndOfTests) {
  Script("Max", R"({ "never": true })");
  // The filter is itself JSON inside a string, hence the escaped quotes. It blocks nothing, so
  // remote_config_response gets through, while the request was judged before it arrived.
  Script("FirebaseRemoteConfig.Fetch", R"({ "after": 0.5, "values": { "VeloEventsFilter": "{\"BlockedEvents\":[]}",
      "AbTestName1": "shop", "AbTestGroup1": "B" } })");
  Handed service("Velotrace");
  StartSdk();
  RunReal(1);
  const Lines names = service.TakeNames();
  for (const char* once : {"application_start", "ts_sdk_init", "remote_config_response", ".setAbProperties"})
    EXPECT_EQ(std::ranges::count(names, once), 1) << once;
  EXPECT_EQ(std::ranges::count(names, "remote_config_request"), 0);  // the filter that came with the game held then
}

TEST(Velotrace, HearsOfAnIdOnceAndWhenItChanges) {
  // Stored as if this id had been reported before, so SetFirebaseID("known") below adds nothing to
  // the list.
  Preferences::SetInt("firebaseUserId", SaveUtility::HashOf("known"));  // from an older version
  // Keeps the start from supplying an id of its own, which would get in the way of the known one.
  Script("Firebase.GetInstanceId", R"({ "never": true })");
  StartQuietly();
  // Forgets any id that the start has reported, so that "one" counts as new and "two" as a change.
  Preferences::Delete("Tessaro.Analytics.Velotrace.AppsFlyerUserIdHash");
  Handed service("Velotrace");
  for (const char* id : {"one", "two"}) Service<UserInfo>().SetAppsFlyerID(id);
  Service<UserInfo>().SetFirebaseID("known");
  EXPECT_EQ(service.Take(), (Lines{R"(.setAppsFlyerId "one")", R"(sdk_appsflyer_id {"appsflyer_device_id":"one"})",
                                   ".forceSendEvents", R"(.setAppsFlyerId "two")",
                                   R"(sdk_appsflyer_id_changed {"appsflyer_device_id":"two"})", ".forceSendEvents"}));
}

TEST(Velotrace, HearsHowLongTheStartTookWithoutThePlayer) {
  StartQuietly();
  Handed service("Velotrace");
  TessaroInitInfo info{0.5f, 9.5f, {}};
  Service<IUserAnalyticsService>().SendTessaroSdkInitialized(info);
  info.ModuleInfos[ModuleType::Core] = {"Core", 0.25f, {}};
  // The flag marks a step that waited for the player. Its 8 seconds are taken off both times: 8.5
  // becomes 0.5 for the module and 9.5 becomes 1.5 for the whole start. Without module infos, as
  // in the first call, the event has no such figures.
  info.ModuleInfos[ModuleType::PrivacyPolicy] = {"Privacy", 8.5f, {{true, "read", 8}, {false, "load", 0.125f}}};
  Service<IUserAnalyticsService>().SendTessaroSdkInitialized(info);
  EXPECT_EQ(
      service.Take(),
      (Lines{
          R"(ts_sdk_init {"time_since_startup":0.5,"sdk_init_time":9.5})", ".forceSendEvents",
          R"(ts_sdk_init {"time_since_startup":0.5,"sdk_init_time":9.5,"modules_info":{"Core":{"init_time":0.25},)"
          R"("Privacy":{"read":8,"load":0.125,"init_time":8.5,"init_time_no_user":0.5}},"sdk_init_time_no_user":1.5})",
          ".forceSendEvents"}));
}

TEST(Velotrace, HearsOfAdvertsButNotWhatThePlayerDoesWithThem) {
  StartQuietly();
  Handed service("Velotrace");
  auto& family = Service<IMediationAnalyticsService>();
  family.SendMediationInit("M", "1");
  TellEveryStep(family, Notice(AdType::Banner));
  TellEveryStep(family, Notice(AdType::RewardedVideo));
  // The same steps are told for both types, but a banner is reported for three of them and a
  // rewarded video for nine.
  EXPECT_EQ(service.TakeNames(),
            (Lines{"ad_banner_request", "ad_banner_response_error", "ad_banner_ilrd", "ad_reward_request",
                   "ad_reward_response", "ad_reward_response_error", "ad_reward_try_show", "ad_reward_show_error",
                   "ad_reward_ilrd", "ad_reward_try_destroy", "ad_reward_destroy", "ad_reward_destroy_error"}));

  AdActionParams standIn = Notice(AdType::Interstitial);
  AdReplacementData data{"P", AdType::RewardedVideo, AdType::Interstitial, AdReplacementType::NoFill, {}, standIn};
  family.SendAdReplaced(data);
  data.ReplacementType = AdReplacementType::Revenue;
  // Until now the original advert had no parameters and the event had only revenue_inter; from
  // here on revenue_rewarded is added.
  data.OriginalAdParams.emplace().Mediation.emplace().Revenue = 0.125;
  family.SendAdReplaced(data);
  standIn.AdReplacementData = std::make_shared<AdReplacementData>(data);
  family.SendAdDestroyFailed(standIn);
  // Now a rewarded video stands in for an interstitial. That direction is not reported, so the
  // list below has three lines for four calls.
  std::swap(data.OriginalAdType, data.ReplacementAdType);
  family.SendAdReplaced(data);
  const std::string replaced =
      R"(ad_reward_replaced_with_inter {"ad_network":"N","placement":"P","replacement_reason":)";
  EXPECT_EQ(service.Take(),
            (Lines{replaced + R"("no_fill","revenue_inter":0.25})",
                   replaced + R"("higher_ecpm","revenue_inter":0.25,"revenue_rewarded":0.125})",
                   R"(ad_inter_destroy_error {"med":"M","ad_network":"N","replacement_reason":"higher_ecpm","num":3,)"
                   R"("adUnitId":"U","creative_id":"C","revenue":0.25,"errcode":7,"errtext":"E"})"}));
}

TEST(Velotrace, HearsOfTheFrameRateOnceTheGameIsReady) {
  Script("Max", R"({ "never": true })");
  Script("FirebaseRemoteConfig.Fetch", R"({ "values": { "FPSAnalyticsOn": "true" } })");
  StartSdk();
  RunReal(1);
  // Looks at the latest event alone, so each check must directly follow the call that it is about.
  auto said = [] { return Standins::LastArguments("Velotrace.logEvent")["properties"]; };
  CommonEvents::NotifyGameReady();
  EXPECT_EQ(said()["fps_drop_threshold"], 30);
  EXPECT_EQ(said().Size(), 2u);
  Frame::Run(120);
  CommonEvents::NotifyLevelStart(LevelAnalyticsParams(4));
  // The frames since the ready event are attached to the next event, here the start of a level.
  // They fill two counted seconds, both under "59".
  EXPECT_EQ(said()["frames_count"], 120);
  EXPECT_EQ(said()["fps_range_counters"]["59"], 2);

  LogCatcher log;
  CommonEvents::SendScreenShow("shop");
  CommonEvents::SendScreenShow("win", 4);
  // The win screen needs a level. The shop does without, and the show above passes 4, so this call
  // alone is warned about.
  CommonEvents::SendScreenAction("win", "next");
  EXPECT_EQ(log.Count("Please pass"), 1);
  EXPECT_TRUE(log.Has("SendScreenAction: Please pass level argument for win screen!"));
}

}  // namespace
