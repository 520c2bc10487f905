/*
 * Runs the SDK with GameAnalytics as its remote config source and scripts what that plugin
 * answers. Start sets up the scripted answer, starts the SDK and collects the source's events in
 * Heard; the tests then look at the values, the status and the test properties passed on to
 * analytics. The cases cover a normal answer, a late one, a cancelled fetch and damaged texts.
 */
#include <random>

#include "engine/device/Device.h"
#include "sdk/remoteconfig/GameAnalyticsRemoteConfigService.h"
#include "tests/sdk/Sdk.h"

namespace {

// The whole SDK starts with GameAnalytics as the source of its remote values.
struct GameAnalyticsRemotes : testing::Test {
  // The preferred service and the script must be set before BeginSdk, which picks the source and
  // sets it going. The listeners can only be added afterwards, but before the frames run, so that
  // no event is missed.
  void Start(std::string_view answer) {
    RemoteConfigSettings::Instance().PreferredRemoteConfigService = RemoteConfigServiceType::GameAnalytics;
    Script("GameAnalytics.Initialize", answer);
    BeginSdk();
    Source().Fetched.Add(nullptr, [this] { Heard += "fetched; "; });
    Source().FetchError.Add(nullptr, [this](const RemoteConfigError& error) { Heard += error.Log + "; "; });
    RunUntil(Tessaro::IsInitialized);
    RunReal(1);
  }
  static IRemoteConfigService& Source() { return Service<IRemoteConfigService>(); }
  static std::string Tests() { return WriteJson(Standins::LastArguments("Velotrace.setAbProperties")); }

  std::string Heard;
};

TEST_F(GameAnalyticsRemotes, AnswerWithThePublishersValuesElseTheDefaults) {
  Start(R"({ "after": 0.5, "values": { "Half": "0,5", "Count": 7, "RvIntSwap": "", "Blob": "AQI=", "Bad": "%" },
             "test": "0123456789abcdefghij", "variant": "2" })");
  EXPECT_EQ(Heard, "fetched; ");
  EXPECT_EQ(Source().Status(), RemoteConfigStatus::Remotes);
  EXPECT_EQ(Service<IRemoteConfig>().GetInt("Count"), 7);
  EXPECT_TRUE(Service<IRemoteConfig>().GetBool("RvSwapDestroy"));
  EXPECT_TRUE(Source().GetBool("RvIntSwap"));
  // A comma is no decimal point here, so "0,5" isn't read as a half.
  EXPECT_EQ(Source().GetFloat("Half"), 0);
  EXPECT_EQ(Source().GetBytes("Blob"), (std::vector<uint8_t>{1, 2}));
  EXPECT_TRUE(Source().GetBytes("Nothing").empty());
  // A missing key gives no bytes, but a text that isn't Base64 throws, so callers have to expect
  // both.
  EXPECT_ANY_THROW(Source().GetBytes("Bad"));
  // The test's name of 20 characters is cut to its first 16, and the variant "2" becomes "test 2".
  EXPECT_EQ(Tests(), R"({"GMA":{"0123456789abcdef":"test 2"}})");

  // Without a connection the earlier remote values are kept, and the status says that they are
  // Cached.
  Device::SetReach(NetworkReach::None);
  Source().Fetch();
  Frame::Run();
  EXPECT_EQ(Source().Status(), RemoteConfigStatus::Cached);
}

TEST_F(GameAnalyticsRemotes, TimeOutAndStillComeLater) {
  Start(R"({ "after": 7, "values": { "short": "Prices" }, "test": "short", "variant": "ctrl" })");
  // About six seconds have passed by now, less than the seven the answer takes, so only the
  // timeout is heard and the defaults hold. Two seconds more bring the late answer, which is still
  // accepted.
  RunReal(5);
  EXPECT_EQ(Heard, "Remotes were not ready within timeout; ");
  EXPECT_EQ(Source().Status(), RemoteConfigStatus::Defaults);
  RunReal(2);
  EXPECT_EQ(Heard, "Remotes were not ready within timeout; fetched; ");
  // The test's name "short" is also a key among the values, and its value "Prices" is reported in
  // its place.
  EXPECT_EQ(Tests(), R"({"GMA":{"Prices":"control"}})");
}

TEST_F(GameAnalyticsRemotes, AFetchThatIsCancelledEndsOnce) {
  Start(R"({ "never": true })");
  Source().Fetch();
  Source().CancelFetch();
  // Runs past the timeout, so a cancelled fetch that was still waiting would add a second error.
  RunReal(8);
  EXPECT_EQ(Heard, "Fetch was manually cancelled; ");
}

TEST_F(GameAnalyticsRemotes, ComeFromThePlainTextWhenTheJsonIsDamaged) {
  Start(R"({ "json": "{\"a\":", "values": { "a": "1:2", "b": "x,y", "c": "" } })");
  std::string values;
  for (const auto& [key, value] : Source().GetAllKeyValues()) values += format("{}={} ", key, value.StringValue);
  // With the JSON unreadable the values come from the plain text, where a colon or comma ends a
  // value: "1:2" gives "1" and "x,y" gives "x".
  EXPECT_EQ(values, "a=1 b=x c= ");
}

TEST_F(GameAnalyticsRemotes, SurviveDamagedTexts) {
  Start("{}");
  const std::string whole =
      R"({"InterConfigIndex":1,"RvIntSwap":"true","a":[1.5e3,{"b":null}],"AMEventsFilter":"{\"BlockedEvents\":[\"x\"]}"})";
  constexpr std::string_view Letters = "{}[]\":,\\e-9\xFF";
  // The default seed gives the same sequence in each run, so a failure can be repeated.
  std::minstd_rand random;
  LogCatcher log;
  for (int i = 0; i < 1000; ++i) {
    std::string text = whole;
    // Makes one to three changes, each replacing up to two characters. Every fiftieth round puts
    // in 3000 copies of a letter instead of one, which with a bracket means very deep nesting.
    for (int k = i % 3; k >= 0; --k)
      text.replace(random() % text.size(), random() % 3, i % 50 ? 1 : 3000, Letters[random() % Letters.size()]);
    // The damaged text serves as JSON, as key, as value and as the test's name, so each path that
    // reads it is tried.
    Standins::SetAnswer("GameAnalytics.Initialize",
                        Value::Members{{"json", text}, {"values", Value::Members{{text, text}}}, {"test", text}});
    Heard.clear();
    IGameAnalytics::DefaultInstance().Initialize("", "");
    Frame::Run(2);
    // Whatever the text, the fetch has to finish exactly once. ASSERT stops at the first failure
    // and prints the text that caused it.
    ASSERT_EQ(Heard, "fetched; ") << text;
  }
  for (const LogMessage& message : log.Messages) EXPECT_NE(message.Level, LogLevel::Exception) << message.Text;
}

}  // namespace
