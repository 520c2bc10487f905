#include <fstream>

#include "analytics/families/ServicesAnalytics.h"
#include "analytics/firebase/FirebaseAnalyticsService.h"
#include "analytics/gameevents/CommonEvents.h"
#include "analytics/providers/AppMetricaAnalyticsService.h"
#include "analytics/providers/FacebookAnalyticsService.h"
#include "analytics/providers/GAAnalyticsService.h"
#include "engine/data/Preferences.h"
#include "engine/device/Screen.h"
#include "sdk/consent/AttModule.h"
#include "sdk/consent/IConsentManager.h"
#include "tests/analytics/Providers.h"
#include "tests/analytics/ads/AdNotices.h"
#include "tests/sdk/Finger.h"

namespace {

// Reads the whole log anew at each call, one JSON object a line. The order is kept, so an earlier
// size can serve as a mark between before and after.
std::vector<Value> ReadEventLog() {
  std::vector<Value> lines;
  std::ifstream file(Preferences::Folder() / "events.log");
  for (std::string line; std::getline(file, line);) lines.push_back(ReadJson(line));
  return lines;
}

TEST(AnalyticsProviders, HearNothingBeforeThePlayerHasAnsweredOnHisPrivacy) {
  Standins::Use("player");
  Script("Ump.Update", R"({ "region": "asks" })");
  Screen::SetSize(480, 960);
  BeginSdk();
  CommonEvents::NotifyLevelStart(LevelAnalyticsParams(1));  // as if something were too early
  RunReal(10);
  TapOn("/Privacy/Safe/Narrow/Accept");
  RunReal(10);
  // Lines below this index were written before the consent window was answered, though after the
  // privacy window was.
  const size_t before = ReadEventLog().size();
  TapOn("/Consent/Window/Accept");
  RunUntil(Tessaro::IsInitialized);

  const std::vector<Value> log = ReadEventLog();
  std::set<std::string> early, later;
  for (size_t i = 0; i < log.size(); ++i) {
    // "Ump.Update" gives the service "Ump". A call with an event is entered a second time with its
    // name, such as "Velotrace game_start_level".
    const std::string &call = log[i]["call"].Text(), service = call.substr(0, call.find('.'));
    (i < before ? early : later).insert(service);
    if (const Value* event = log[i]["with"].Find("event"))
      (i < before ? early : later).insert(service + " " + event->Text());
  }
  EXPECT_TRUE(early.contains("Ump"));
  for (const char* late : {"Velotrace", "AppMetrica", "GameAnalytics", "Facebook", "Velotrace game_start_level",
                           "AppMetrica game_start_level", "Velotrace ts_sdk_init"}) {
    EXPECT_FALSE(early.contains(late)) << late;
    EXPECT_TRUE(later.contains(late)) << late;
  }
  // Only entries for events contain a space, so this says that no service was sent any event
  // early, whatever its name.
  for (const std::string& heard : early) EXPECT_EQ(heard.find(' '), heard.npos) << heard;
}

TEST(AppMetrica, SendsLevelsAndTwoStepsOfAdvertsAtOnceAndTheRestInItsOwnTime) {
  StartQuietly();
  Handed service("AppMetrica");
  CommonEvents::NotifyGameReady();
  CommonEvents::SendScreenShow("shop");
  CommonEvents::NotifyLevelContinue(LevelAnalyticsParams(4));
  CommonEvents::NotifyLevelLeave(LevelAnalyticsParams(4));
  CommonEvents::NotifyRateUs("menu", 5);
  for (AdType type : {AdType::Banner, AdType::Interstitial})
    TellEveryStep(Service<IMediationAnalyticsService>(), Notice(type));
  const char* const flush = ".SendEventsBuffer";
  // A flush follows the level events and the two steps of the interstitial, but not rate_us. The
  // banner, the ready event and the screen leave no trace here.
  EXPECT_EQ(service.TakeNames(), (Lines{"game_continue_level", flush, "game_leave_level", flush, "rate_us",
                                        "ad_inter_try_show", flush, "ad_inter_ilrd", flush}));

  Service<AppMetricaAnalyticsService>().SendEvent("bare", Value::Members{}, false);
  EXPECT_EQ(service.Take(), Lines{"bare"});
}

TEST(AnalyticsProviders, EachGetsItsOwnCopyOfTheAttributionServicesDeepLinksOnly) {
  StartQuietly();
  Service<IAnalyticsManager>().SetGlobalEventParameter("player_level", 2, AnalyticsServicesMask::Minimal);
  Handed velotrace("Velotrace"), appMetrica("AppMetrica");
  LogCatcher log;
  // Only the second source is passed on. The match ignores case, while the value in "to" keeps its
  // capitals; the first is dropped without a message, as the empty log shows.
  for (const char* source : {"firebase", "APPSFLYER"})
    Service<IDeepLinkAnalyticsService>().SendDeepLinkReceived(source, Value::Members{{"to", source}});
  for (Handed* service : {&velotrace, &appMetrica})
    EXPECT_EQ(service->Take(), Lines{R"(appsflyer_deeplink_received {"to":"APPSFLYER","player_level":2})"});
  EXPECT_TRUE(log.Messages.empty());
}

TEST(Facebook, StartsOnceWithLimitedUseAndTracksOnlyWhereThatIsAllowed) {
  struct : AttService {
    bool IsTrackingEnabled() const override { return false; }
  } refused;
  // Binds the refusing service again after each module, so that it replaces whatever the start
  // itself has bound by then.
  Tessaro::ModuleInitialized().Add(nullptr, [&](ModuleType) { Tessaro::ServiceLocator().Bind<IAttService>(&refused); });
  // The answer to Init arrives twice, yet the list below holds one start.
  Script("Facebook.Init", R"({ "twice": true })");
  Handed service("Facebook");
  StartQuietly();
  EXPECT_EQ(service.Take(),
            (Lines{".Init", R"(.SetDataProcessingOptions {"options":["LDU"],"country":0,"state":0})",
                   ".SetAdvertiserTrackingEnabled false", ".SetAdvertiserIdCollectionEnabled false", ".ActivateApp"}));
}

struct WhereNobodyWasAsked : testing::TestWithParam<bool> {};
TEST_P(WhereNobodyWasAsked, FacebookTracksOnlyIfItIsKnownThatNobodyMustBe) {
  const bool isKnown = GetParam();
  // Either the service says that no consent is needed here, or its answer never comes. Tracking is
  // switched on in the first case and off in the second, so an unknown region counts as a refusal.
  Script("Ump.Update", isKnown ? R"({ "region": "free" })" : R"({ "never": true })");
  Handed service("Facebook");
  StartQuietly();
  EXPECT_EQ(std::ranges::count(service.Take(), format(".SetAdvertiserTrackingEnabled {}", isKnown)), 1);
}
INSTANTIATE_TEST_SUITE_P(, WhereNobodyWasAsked, testing::Bool());

TEST(Facebook, TracksNobodyWhoHasRefusedIt) {
  const std::string tracking = ".SetAdvertiserTrackingEnabled ", ids = ".SetAdvertiserIdCollectionEnabled ";
  Script("Ump.Update", R"({ "region": "asks" })");
  Script("Ump.ShowForm", R"({ "choice": "reject" })");
  // The options form gives these answers in turn, one for each pass of the loop below; the form at
  // the start has its own answer above.
  Script("Ump.ShowOptions", R"([ { "choice": "accept" }, { "choice": "reject" } ])");
  Handed service("Facebook");
  StartQuietly();
  const Lines start = service.Take();
  EXPECT_TRUE(std::ranges::count(start, tracking + "false") && std::ranges::count(start, ids + "false"));
  for (const char* allowed : {"true", "false"}) {
    Service<IConsentManager>().TryShowUpdateConsentForm();
    RunReal(1);
    EXPECT_EQ(service.Take(), (Lines{tracking + allowed, ids + allowed}));
  }
}

TEST(AnalyticsProviders, OneThatIsLateHoldsUpNobodyAndGetsItsEventsWhenItComes) {
  Script("Firebase.CheckDependencies", R"({ "after": 20, "status": 0 })");
  Script("Max", R"({ "never": true })");
  Handed velotrace("Velotrace"), firebase("Firebase");
  // Max never answers and Firebase needs 20 seconds, so this bound shows that the start waits for
  // neither to finish.
  EXPECT_LT(StartSdk(), 10);
  CommonEvents::NotifyLevelCompleted(LevelAnalyticsParams(5), true);
  RunReal(1);
  EXPECT_EQ(std::ranges::count(velotrace.TakeNames(), "application_start"), 1);
  EXPECT_EQ(firebase.TakeNames(), Lines{".CheckDependencies"});

  RunReal(20);
  // The level was completed while Firebase was still checking its dependencies, so the event was
  // kept for it. Velotrace, which had its events long ago, is not told of the start a second time.
  EXPECT_EQ(std::ranges::count(firebase.TakeNames(), "af_level_achieved5"), 1);
  EXPECT_EQ(std::ranges::count(velotrace.TakeNames(), "application_start"), 0);
  EXPECT_TRUE(Service<IAnalyticsManager>().GetService<FirebaseAnalyticsService>());
}

TEST(AnalyticsProviders, OneThatFailsIsLeftOutAndTwoTakeNoEvents) {
  Script("Facebook.Init", R"({ "fails": "away" })");
  LogCatcher log;
  StartQuietly();
  EXPECT_TRUE(log.Has("Facebook SDK is not initialized"));
  EXPECT_EQ(Standins::Count("Facebook.ActivateApp"), 0);
  EXPECT_FALSE(Service<IAnalyticsManager>().GetService<FacebookAnalyticsService>());
  ASSERT_TRUE(Service<IAnalyticsManager>().GetService<GAAnalyticsService>());

  log.Messages.clear();
  // The adapter can still be looked up directly although the manager no longer lists it. It
  // answers an event with a message instead of sending it.
  Service<FacebookAnalyticsService>().SendEvent("update_weapon", {}, false);
  Service<GAAnalyticsService>().SendEvent("update_weapon", {}, false);
  EXPECT_TRUE(log.Has("Facebook Analytics event sending not supported"));
  EXPECT_TRUE(log.Has("GameAnalytics event sending not supported"));
  EXPECT_EQ(log.Messages.size(), 2u);
}

}  // namespace
