/*
 * Tests the AppsFlyer part from the outside: services are scripted, the SDK is started, and the
 * calls, events and logs that come out are compared. Scripts go in before the start, because the
 * start already calls those services. Whether a Handed is made before or after the start decides
 * if the first calls are seen. Conversion data is handed in through the listener's callbacks, as
 * the real SDK would do it.
 */
#include <fstream>

#include "analytics/appsflyer/AppsFlyerAnalyticsService.h"
#include "analytics/appsflyer/AppsFlyerModule.h"
#include "analytics/appsflyer/AppsFlyerSettings.h"
#include "analytics/gameevents/CommonEvents.h"
#include "analytics/user/UserInfo.h"
#include "engine/data/Files.h"
#include "engine/device/Screen.h"
#include "sdk/consent/IConsentManager.h"
#include "sdk/data/SaveUtility.h"
#include "tests/analytics/Damage.h"
#include "tests/analytics/appsflyer/Attribution.h"
#include "tests/sdk/Finger.h"

namespace {

TEST(AppsFlyer, IsInitialisedEarlyButHearsNothingBeforeThePrivacyStepHasEnded) {
  // Notes the order of its calls, and in Init whether the listener exists by then. The public
  // notices add theirs in parentheses, each behind its step.
  struct : AbstractAppsFlyerModule {
    void Install() override { Steps += "install "; }
    void Init() override { Steps += AppsFlyerListener() ? "init " : "deaf "; }
    void Start() override { Steps += "start "; }
    std::string Steps;
  } module;
  Tessaro::ServiceLocator().Bind<IAppsFlyerModule>().AddInstance(&module);
  AppsFlyerEvents::SdkInitCalled.Add(nullptr, [&] { module.Steps += "(init) "; });
  AppsFlyerEvents::SdkStartCalled.Add(nullptr, [&] { module.Steps += "(start) "; });
  Standins::Use("player");
  Script("Ump.Update", R"({ "region": "free" })");
  Screen::SetSize(480, 960);
  Handed service("AppsFlyer"), firebase("Firebase"), crashes("Crashlytics");
  BeginSdk();
  CommonEvents::NotifyLevelCompleted(LevelAnalyticsParams(5), true);  // as if something were too early
  RunReal(10);
  // TakeNames also moves on past these calls, so the next check sees only what came after the tap.
  EXPECT_EQ(service.TakeNames(), (Lines{".SetDebug", ".Init", ".EnableTcfDataCollection"}));
  EXPECT_EQ(firebase.Take(), Lines{});
  EXPECT_EQ(crashes.Take(), Lines{});
  EXPECT_EQ(module.Steps, "install init (init) ");

  TapOn("/Privacy/Safe/Narrow/Accept");
  RunUntil(Tessaro::IsInitialized);
  // The level won too early was kept, and is sent right after the start, before the link and
  // conversion calls.
  EXPECT_EQ(service.TakeNames(),
            (Lines{".Start", "af_level_achieved5", "af_level_achieved", ".DeepLink", ".ConversionData"}));
  EXPECT_EQ(std::ranges::count(firebase.TakeNames(), "af_level_achieved5"), 1);
  EXPECT_EQ(module.Steps, "install init (init) start (start) ");
  EXPECT_TRUE(Scenes::FindObject("/Tessaro/AnalyticsManager/AppsFlyerListener"));
}

TEST(AppsFlyer, DoesWithoutAConsentManagerAndWithoutAFactory) {
  Scenes::Open("{}");
  Tessaro::ServiceLocator().UnBind<IAppsFlyerListenerFactory>();
  Tessaro::ServiceLocator().UnBind<IConsentManager>();
  LogCatcher log;
  StartQuietly();
  EXPECT_TRUE(log.Has("Default factory will be used."));
  // Without a manager gdpr is false and the three consents stay null, neither given nor refused.
  EXPECT_EQ(WriteJson(Standins::LastArguments("AppsFlyer.SetConsentData")),
            R"({"gdpr":false,"dataUsage":null,"personalization":null,"adStorage":null})");
  EXPECT_EQ(Standins::Count("AppsFlyer.EnableTcfDataCollection"), 0);
  EXPECT_TRUE(Preferences::Has("TessaroSDK.AppsFlyer.ConversionHash"));
}

// The parameter is the setting: with it on, one service_response is expected, with it off none.
class RefusedStart : public testing::TestWithParam<bool> {};
TEST_P(RefusedStart, IsReportedOnlyWhereTheSettingsSaySo) {
  AppsFlyerSettings::Instance().IsInitializationAnalyticsActive = GetParam();
  Script("AppsFlyer.Start", R"({ "fails": "bad key", "code": 400 })");
  Handed velotrace("Velotrace");
  StartQuietly();
  EXPECT_EQ(
      std::ranges::count(
          velotrace.Take(),
          R"(service_response {"service_name":"AppsFlyer","request_name":"Start","code":400,"message":"bad key"})"),
      int(GetParam()));
}
INSTANTIATE_TEST_SUITE_P(AppsFlyer, RefusedStart, testing::Bool());

TEST(AppsFlyer, TakesEveryValueAsATextAndItsLateIdWithinHalfAMinute) {
  // The id comes 10 s after Init, but StartQuietly runs for only 1 s, so it is still empty at the
  // first check and there after 30 more.
  Script("AppsFlyer.Init", R"({ "after": 10, "id": "late" })");
  StartQuietly();
  Handed service("AppsFlyer");
  Service<AppsFlyerAnalyticsService>().SendEvent(
      "e", Value::Members{{"i", 3}, {"f", 0.1f}, {"b", true}, {"none", {}}, {"map", Value::Members{{"a", 1}}}}, false);
  // Numbers and booleans become text, null becomes an empty text, and a map becomes its JSON in
  // one string.
  EXPECT_EQ(service.Take(), Lines{R"(e {"i":"3","f":"0.1","b":"True","none":"","map":"{\"a\":1}"})"});

  EXPECT_EQ(Service<UserInfo>().AppsFlyerID(), "");
  RunReal(30);
  EXPECT_EQ(Service<UserInfo>().AppsFlyerID(), "late");
}

TEST(AppsFlyerEvents, PassOnWhatTheFirstListenerHearsButNoBlankLinks) {
  StartUntold();
  std::string heard;
  char last = '0';
  // ++last runs once for each event, so the four are told apart as 1 to 4 in the order of this
  // list.
  for (auto* event : {&AppsFlyerEvents::InviteLinkGenerated, &AppsFlyerEvents::InviteLinkGeneratedFailure,
                      &AppsFlyerEvents::CrossPromoLinkGenerated, &AppsFlyerEvents::ConversionDataFail})
    event->Add(nullptr, [&, name = ++last](const std::string& text) { heard += name + text; });
  LogCatcher log;
  IAppsFlyerListener* second = AppsFlyerListenerFactory().CreateListener();
  // A listener is already set, so this one is ignored and its text must not reach heard.
  AppsFlyerEvents::SetAppsFlyerListener(second);
  second->InviteLinkGenerated.Raise("second");
  // The blank text raises neither link event but is logged for both, hence the count of 2 below.
  for (const char* text : {"a", " "}) {
    Callbacks().OnInviteLinkGenerated(text);
    Callbacks().OnOpenStoreLinkGenerated(text);
  }
  Callbacks().OnInviteLinkGeneratedFailure("b");
  Callbacks().OnConversionDataFail("c");
  EXPECT_EQ(heard, "1a3a2b4c");
  EXPECT_TRUE(log.Has("already set. Setting ignored"));
  EXPECT_EQ(log.Count("AppsFlyerEvents: Empty"), 2);
}

TEST(ConversionData, IsPassedOnOnceForEachContentWithoutAdvertisingIds) {
  // As an earlier start has left it.
  Preferences::SetInt("TessaroSDK.AppsFlyer.ConversionHash", SaveUtility::HashOf("[z, True][idfa, 1][a_b, ][ab, 2]"));
  StartUntold();
  Handed velotrace("Velotrace");
  const std::string passed = R"(conversion_info {"_service":"AppsFlyer","ab":2,"a_b":null,"z":true})";
  // The first equals what is stored, and the launch flag in the second doesn't alter the hash. The
  // third passes because idfa went from 1 to 2, though that field itself is not passed on. The
  // last repeats the third and stays silent, so the four between them must not have replaced the
  // remembered hash.
  const std::pair<const char*, bool> steps[] = {
      {R"({"z":true,"idfa":"1","a_b":null,"ab":2})", false},
      {R"({"z":true,"idfa":"1","a_b":null,"ab":2,"IS_FIRST_LAUNCH":false})", false},
      {R"({"z":true,"idfa":"2","a_b":null,"ab":2})", true},
      {R"({"IDFA":"3","advertising_id":"4"})", false},
      {"{}", false},
      {"[1]", false},
      {" ", false},
      {R"({"z":true,"idfa":"2","a_b":null,"ab":2})", false}};
  LogCatcher log;
  for (const auto& [json, isPassed] : steps) {
    TellConversion(json);
    const Lines sent = velotrace.Take();
    EXPECT_EQ(sent.empty() ? "" : sent[0], isPassed ? passed : "") << json;
  }
  EXPECT_TRUE(log.Messages.empty());
}

TEST(AppsFlyer, LeavesNoKeyAndNoAdvertisingIdInALogOrInTheStore) {
  // The key and the advertising ids all contain SECRET, so one search covers them.
  AppsFlyerSettings::Instance().DevKey.Android = "SECRET-KEY";
  const std::filesystem::path file = Preferences::Folder() / "services.json";
  std::ofstream(file) << R"({ "Answers": {
    "Links.Launch": { "link": "game://open" },
    "AppsFlyer.DeepLink": { "parameters": { "deep_link_value": "shop", "link": "game://open",
                                            "click_event": { "advertising_id": "SECRET" } } },
    "AppsFlyer.ConversionData": { "data": { "deep_link_value": "gift", "idfa": "SECRET" } } } })";
  Standins::Use(file.string());
  // With the levels lowered first, a missing text was really not logged, and not just filtered
  // out.
  LogEverything();
  LogCatcher log;
  StartQuietly();
  TellConversion(R"({"idfa":"SECRET)");
  EXPECT_TRUE(log.Has("Error while parsing ConversionData!"));
  EXPECT_TRUE(log.Has("Type: Startup, IsActivated: True"));
  EXPECT_FALSE(log.Has("SECRET"));
  for (const std::string& text :
       {ReadFile(Preferences::Folder() / "events.log"), Preferences::GetText("TSSDK_APPSFLYER_DEEPLINK_INSTALL")}) {
    // Finding gift proves that the link was written, so the next check can't pass on an empty
    // text.
    EXPECT_NE(text.find("gift"), text.npos);
    EXPECT_EQ(text.find("SECRET"), text.npos);
  }
}

TEST(ConversionData, SurvivesDamage) {
  StartUntold();
  int heard = 0;
  AppsFlyerEvents::ConversionDataSuccess.Add(nullptr, [&](const Value&) { ++heard; });
  TryDamaged(
      R"({"af_status":"Non-organic \u00e9","cost":1.5e38,"deep_link_value":"x","a":[{"idfa":null}],"n":99999999999})",
      3000, TellConversion);
  // Enough of the 3000 copies must still be readable, or the test would try little but refusals.
  EXPECT_GT(heard, 200);
}

}  // namespace
