/*
 * Tests remote config from the reading of one text value up to the filters, records and A/B tests
 * that the values fill. A fixture test first scripts the publisher with Answer, then calls Start,
 * then lets time pass with RunFor before it looks at Remotes(). That order matters, because
 * starting the SDK is what sets off the fetch. What the SDK reports meanwhile lands in one shared
 * recorder, which the fixture binds in place of the real analytics.
 */
#include <gtest/gtest.h>

#include "analytics/framework/AnalyticsModule.h"
#include "engine/device/Device.h"
#include "sdk/abtests/AbTestData.h"
#include "sdk/abtests/AbTests.h"
#include "sdk/abtests/EventFilter.h"
#include "sdk/abtests/FilterData.h"
#include "sdk/ads/AdvertisingSettings.h"
#include "sdk/remoteconfig/RemoteConfigDefaults.h"
#include "sdk/remoteconfig/TessaroRemoteConfig.h"
#include "standins/FirebaseRemoteConfig.h"
#include "standins/Standins.h"
#include "tests/sdk/Sdk.h"

namespace {

using Texts = std::map<std::string, std::string>;

// One object stands behind three interfaces, so a test finds what the SDK told its analytics in
// one place. Sent is a running log in the order of the calls. SetAbProperties adds the bare
// service name without a separator, so the A/B test searches the log instead of comparing it
// whole.
struct Analytics : IRemoteConfigAnalyticsService, IAbTestsAnalyticsService, IAnalyticsFilter {
  void SendRemotesRequested(const std::string& service) override { Sent += "asked " + service + "; "; }
  void SendRemotesResponse(const std::string&, const Values&) override { Sent += "answer; "; }
  void SendRemotesResponseError(const std::string&, const std::string& message) override {
    Sent += "error " + message + "; ";
  }
  void SendRemotesUpdate(const std::string&, const Values& values) override { Updated = values; }
  void SetAbProperties(const std::string& service, const Texts& properties) override {
    Sent += service;
    Groups = properties;
  }
  void RemoveAbProperties() override {}
  // A later call replaces the pointer, with null too, so these fields show the filter that was set
  // last. The filter test relies on this to see one taken away.
  void SetVelotraceFilter(std::shared_ptr<IEventFilter> filter) override { Velotrace = filter; }
  void SetAppMetricaAnalyticsFilter(std::shared_ptr<IEventFilter> filter) override { AppMetrica = filter; }
  void SetFirebaseAnalyticsFilter(std::shared_ptr<IEventFilter> filter) override { Firebase = filter; }
  void SetAppsFlyerAnalyticsFilter(std::shared_ptr<IEventFilter>) override {}
  void SetGameAnalyticsFilter(std::shared_ptr<IEventFilter>) override {}
  void SetFacebookAnalyticsFilter(std::shared_ptr<IEventFilter>) override {}
  const IEventFilter* GetFilterForAnalytics(const IAnalytics&) const override { return nullptr; }

  std::string Sent;
  Texts Groups, Updated;
  std::shared_ptr<IEventFilter> Velotrace, AppMetrica, Firebase;
};

// The whole SDK starts as in the game; the publisher's values come from the stand-in's script.
struct RemoteConfigTest : testing::Test {
  static void Answer(const std::string& json) { Standins::SetAnswer("FirebaseRemoteConfig.Fetch", ReadJson(json)); }
  // Initialization doesn't wait for the fetch: in the Silent case no answer comes, and Start still
  // returns. With an "after" in the script a test can therefore look at the defaults first.
  static void Start() {
    Scenes::Open(R"({ "objects": [ { "name": "SDK", "components": [ { "type": "TessaroBootstrap" } ] } ] })");
    ServiceLocator& locator = Tessaro::ServiceLocator();
    // The exchange is made between opening the scene and the frames that RunUntil lets pass, so
    // the services that start in those frames find the recorder.
    locator.RemoveInstaller<AnalyticsModuleInstaller>();  // the test listens in its place
    locator.Bind<IRemoteConfigAnalyticsService>(&_analytics);
    locator.Bind<IAbTestsAnalyticsService>(&_analytics);
    locator.Bind<IAnalyticsFilter>(&_analytics);
    RunUntil(Tessaro::IsInitialized);
  }
  // Static, so that a lambda without captures, such as the one of the Silent case, can call it
  // without a fixture object.
  static IRemoteConfig& Remotes() { return *Tessaro::ServiceLocator().Resolve<IRemoteConfig>(); }
  static inline Analytics _analytics;
};

TEST(ConfigValue, ReadsWhatATextCanMean) {
  struct Case {
    const char* Text;
    bool Bool;
    int Int;
    double Double;
  };
  // Numbers are read whole or not at all: "1.5" gives the int 0, not 1, while "2e3" gives 2000.
  // "3000000000" is above the int limit of 2147483647, so the int is 0 though the double holds it.
  // A decimal comma counts as a point, and "1" is a number but not a true bool.
  for (Case each : {Case{"True", true, 0, 0},
                    {"1", false, 1, 1},
                    {" 12 ", false, 12, 12},
                    {"1.5", false, 0, 1.5},
                    {"1,5", false, 0, 1.5},
                    {"2e3", false, 2000, 2000},
                    {"3000000000", false, 0, 3e9},
                    {"-7", false, -7, -7},
                    {"+7", false, 7, 7},
                    {"", false, 0, 0},
                    {"x", false, 0, 0}}) {
    ConfigValue value(each.Text);
    EXPECT_EQ(value.BoolValue(), each.Bool) << each.Text;
    EXPECT_EQ(value.IntValue(), each.Int) << each.Text;
    EXPECT_DOUBLE_EQ(value.DoubleValue(), each.Double) << each.Text;
  }
  EXPECT_EQ(ConfigValue("3000000000").LongValue(), 3000000000);
  EXPECT_EQ(ConfigValue("AQI=").BytesValue(), (std::vector<uint8_t>{1, 2}));
  // Enum names are compared with their case: "Cached" is found and "cached" gives an empty result.
  EXPECT_EQ(ConfigValue("Cached").GetEnum<RemoteConfigStatus>(), RemoteConfigStatus::Cached);
  EXPECT_FALSE(ConfigValue("cached").GetEnum(EnumNames(RemoteConfigStatus{})));
  // The catcher has to be there before the call whose message it should hold.
  LogCatcher log;
  EXPECT_TRUE(ConfigValue("no!").BytesValue().empty());
  EXPECT_TRUE(log.Has("\"no!\" cannot be parsed to BytesArray, returning empty array"));
}

TEST_F(RemoteConfigTest, ServesDefaultsUntilThePublisherAnswers) {
  Answer(R"({ "after": 0.5, "values": { "AbDifficultyTest": "2", "New": "0,5" } })");
  Start();
  std::string statuses;
  // Added after Start, so earlier changes aren't in the string. The "2" expected below means
  // exactly one change, to the status whose number is 2.
  Remotes().StatusChanged.Add(nullptr, [&](RemoteConfigStatus status) { statuses += std::to_string(int(status)); });
  EXPECT_EQ(Remotes().Status(), RemoteConfigStatus::Defaults);
  EXPECT_EQ(Remotes().GetInt("AbDifficultyTest"), 0);
  EXPECT_EQ(Remotes().GetFloat("New"), 0);
  EXPECT_TRUE(Remotes().GetBool("RvIntSwap"));
  // The scripted answer is due after 0.5 seconds, so one second takes in its arrival.
  RunFor(1);
  EXPECT_EQ(statuses, "2");
  EXPECT_EQ(Remotes().GetInt("AbDifficultyTest"), 2);
  EXPECT_EQ(Remotes().GetValue<float>("New"), 0.5f);
  EXPECT_TRUE(Remotes().GetBool("RvIntSwap")) << "a default that the publisher says nothing about";
  // A type that the config can't read is an error of the caller and throws, unlike a text that
  // can't be read, which gives zero.
  EXPECT_THROW(Remotes().GetValue<char>("New"), std::runtime_error);
  EXPECT_EQ(_analytics.Sent, "asked FBS; answer; ");

  // Fetched values are as good as new for half a day.
  Remotes().CheckForUpdates();
  // The count stays at 1 although CheckForUpdates was called again, because the first answer is
  // still fresh.
  RunFor(4);
  EXPECT_EQ(Standins::Count("FirebaseRemoteConfig.Fetch"), 1);
  // 50000 seconds are nearly 14 hours, more than the 43200 of half a day, so the next check has to
  // fetch again.
  Clock::SetUtc(Clock::Utc() + 50000);
  Remotes().CheckForUpdates();
  RunFor(1);
  EXPECT_EQ(Standins::Count("FirebaseRemoteConfig.Fetch"), 2);
}

// One way for a fetch to go wrong. Name becomes part of the test's name, so it may hold letters
// and digits but no spaces. Message is what the error report must say.
struct Failure {
  const char* Name;
  const char* Answer;
  const char* Message;
  // Called once the SDK has started and before time passes, so it strikes while the answer is
  // outstanding. It is a plain function pointer, so its lambdas can't capture.
  void (*Meanwhile)();
};
struct RemoteConfigFailures : RemoteConfigTest, testing::WithParamInterface<Failure> {};
INSTANTIATE_TEST_SUITE_P(When, RemoteConfigFailures,
                         testing::Values(Failure{"Refused", R"({ "fails": "away" })",
                                                 "Fetch was not completed, last failure reason: Error", [] {}},
                                         Failure{"Offline", R"({ "after": 0.5 })",
                                                 "Fetch was not completed, last failure reason: Error",
                                                 [] { Device::SetReach(NetworkReach::None); }},
                                         Failure{"Silent", R"({ "never": true })", "Fetch was manually cancelled;",
                                                 [] { RemoteConfigTest::Remotes().StopFetch(); }}),
                         [](const auto& info) { return info.param.Name; });

TEST_P(RemoteConfigFailures, LeaveTheDefaultsInPlace) {
  Answer(GetParam().Answer);
  Start();
  int ready = 0;
  // Whoever waits for the config must be told even when the fetch fails, and told once.
  Remotes().InvokeOnFullyInitialized([&](RemoteConfigStatus) { ++ready; });
  GetParam().Meanwhile();
  RunFor(1);
  // The Silent message has a semicolon of its own, so its log ends in two of them.
  EXPECT_EQ(_analytics.Sent, std::string("asked FBS; error ") + GetParam().Message + "; ");
  EXPECT_EQ(Remotes().Status(), RemoteConfigStatus::Defaults);
  EXPECT_TRUE(Remotes().GetBool("RvIntSwap"));
  EXPECT_EQ(ready, 1);
}

TEST_F(RemoteConfigTest, TakesChangesWhileTheGameRunsUnlessItIsLocked) {
  Answer(R"({ "values": { "Level": "1" } })");
  Start();
  RunFor(1);
  auto& publisher = static_cast<FirebaseRemoteConfig&>(IFirebaseRemoteConfig::DefaultInstance());
  publisher.Publish({{"Level", "2"}});
  RunFor(0.2f);
  EXPECT_EQ(Remotes().GetInt("Level"), 2);
  EXPECT_EQ(_analytics.Updated["Level"], "2");
  // From here on a published change is ignored: the publisher says 3 and the config stays at 2.
  Remotes().LockStatus();
  publisher.Publish({{"Level", "3"}});
  RunFor(0.2f);
  EXPECT_EQ(Remotes().GetInt("Level"), 2);
}

// --- records that the values fill ---
TEST_F(RemoteConfigTest, FiltersKeepTheirDefaultsWhereThePublisherIsSilent) {
  Answer(
      R"({ "after": 0.5, "values": { "FBSEventsFilter": "no json", "AMEventsFilter": "{\"BlockedEvents\":[\"shot\"]}" } })");
  Start();
  EXPECT_EQ(_analytics.Velotrace->GetBlockedEvents().size(), 23u);
  EXPECT_TRUE(_analytics.Firebase->CanSendEvent("shot"));
  LogCatcher log;
  RunFor(1);
  EXPECT_FALSE(_analytics.Velotrace->CanSendEvent("screen_show"));
  // Event names are compared with their case, so the capital letter gets past the block on
  // "screen_show".
  EXPECT_TRUE(_analytics.Velotrace->CanSendEvent("Screen_show"));
  EXPECT_FALSE(_analytics.AppMetrica->CanSendEvent("shot"));
  // It was set before the answer and could be asked about "shot". A text that can't be parsed
  // leaves this service with no filter, and the log tells why.
  EXPECT_EQ(_analytics.Firebase, nullptr);
  EXPECT_TRUE(log.Has("Error during no json parsing. Please check filter's json format."));
}

// A record filled from remote values by field name. Its own values differ from the ones in the
// answer, so the test can tell a field that was filled from one that was left alone.
struct Tuning : AbstractRemoteData<Tuning> {
  std::string Name = "own";
  int Count = 1;
  bool On = false;
  float Speed = 1;
  RemoteConfigStatus Status = RemoteConfigStatus::NotInitialized;
  std::vector<int> List{1};

  // The names given here are the keys that the answer uses.
  static void Describe(Type<Tuning>& type) {
    type.Field("Name", &Tuning::Name);
    type.Field("Count", &Tuning::Count);
    type.Field("On", &Tuning::On);
    type.Field("Speed", &Tuning::Speed);
    type.Field("Status", &Tuning::Status);
    type.Field("List", &Tuning::List);
  }
};

TEST_F(RemoteConfigTest, PermanentRecordsTakeTheFirstAnswerOnly) {
  Answer(R"({ "values": { "Count": "5", "On": "true", "Speed": "2,5", "Status": "Cached", "List": "7" } })");
  // Registered before Start, so the record is in place when the first answer comes.
  Tuning::RegisterInstance();
  Start();
  RunFor(1);
  auto& tuning = *Tessaro::ServiceLocator().Resolve<Tuning>();
  // Run twice with the same expectations, after the first answer and after a change. Name stays
  // "own" because the answer leaves it out, and List stays {1} because the text "7" doesn't make a
  // list.
  auto check = [&] {
    EXPECT_EQ(tuning.Name, "own");
    EXPECT_EQ(tuning.Count, 5);
    EXPECT_TRUE(tuning.On);
    EXPECT_EQ(tuning.Speed, 2.5f);
    EXPECT_EQ(tuning.Status, RemoteConfigStatus::Cached);
    EXPECT_EQ(tuning.List, std::vector{1});
  };
  check();
  static_cast<FirebaseRemoteConfig&>(IFirebaseRemoteConfig::DefaultInstance())
      .Publish({{"Count", "6"}, {"Name", "new"}});
  RunFor(0.2f);
  // The config itself has taken the change to 6, while the record still holds the 5 of the first
  // answer.
  EXPECT_EQ(Remotes().GetInt("Count"), 6);
  check();
}

TEST_F(RemoteConfigTest, TestsComeInPairsOfNameAndGroup) {
  // Number 7 is a full pair. Number 8 has no group, 9 has an empty one, and A repeats the name of
  // 7 with another group. One test is left: "shop" in group B.
  Answer(
      R"({ "values": { "AbTestName7": "shop", "AbTestGroup7": "B", "AbTestName8": "alone", "AbTestName9": "empty", "AbTestGroup9": "",
                          "AbTestNameA": "shop", "AbTestGroupA": "C" } })");
  Start();
  auto& data = *Tessaro::ServiceLocator().Resolve<AbTestData>();
  EXPECT_FALSE(data.ActiveABTestsExist());
  LogCatcher log;
  RunFor(1);
  ASSERT_EQ(data.ActiveABTestsCount(), 1) << "of two tests with one name the first counts";
  EXPECT_TRUE(log.Has("[RemoteConfig] [Firebase] Test group for id 9 is null or empty"));
  EXPECT_EQ(_analytics.Groups, (Texts{{"shop", "B"}}));
  EXPECT_NE(_analytics.Sent.find("FBS"), std::string::npos);
  int updates = 0;
  data.Updated.Add(nullptr, [&](const AbTestData&) { ++updates; });
  // A test without a group doesn't push out the ones that stand, so "shop" is still the first.
  // This call and the next raise Updated once between them.
  data.SetAbTestData({{"other", ""}});
  EXPECT_EQ(data.ABTests[0].Name, "shop");
  data.SetAbTestData({});
  EXPECT_EQ(updates, 1);
}

}  // namespace
