/*
 * Hands JSON reports to the ANR checker and checks the events and texts that come out, damaged
 * input, the report left by the last run, and what reaches the analytics.
 * GenerateFalsePositiveEvents takes the place of a real stall: it queues a report, and a later
 * frame raises it to the listeners. To act out a new run, a test unbinds the checker and calls the
 * initializer again.
 */
#include "sdk/watchdog/AnrChecker.h"

#include <random>

#include "analytics/performance/ApplicationHealthAnalytics.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "tests/sdk/Sdk.h"

// What the SDK makes of the watchdog's reports. The watching itself takes real time: see tests/threads.
namespace {

// Gaps are left on purpose: "unknown" is a key to be ignored, "sound" doesn't say whether it is
// supervised, and "Wait" has neither file nor line. In the expected text they show as False and
// ":0".
const std::string TwoThreads = R"({ "device": "Pebble 3", "unknown": 1, "callstacks": [
  { "name": "main", "state": "BLOCKED", "supervised": true,
    "stack": [ { "func": "Load", "file": "Level.cpp", "line": 12 }, { "func": "Run", "file": "Main.cpp", "line": 7 } ] },
  { "name": "sound", "state": "WAITING", "stack": [ { "func": "Mix", "file": "Audio.cpp", "line": 3 }, { "func": "Wait" } ] } ] })";

TEST(AnrChecker, RaisesAReportInTheNextFrameWithOneLineAThread) {
  IAnrChecker& checker = Service<IAnrChecker>();
  std::vector<std::string> heard;
  checker.OnPossibleAnrDetected.Add(nullptr, [&](const IAnrCheckerData& data) {
    heard.push_back(data.GetTitle() + " on " + data.GetDevice());
    // Asking twice must give the same text, so building it may not use up the report.
    EXPECT_EQ(data.GetStackTrace(), data.GetStackTrace());
  });
  checker.OnFalseAnrDetected.Add(nullptr, [&](const IAnrCheckerData& data) { heard.push_back(data.GetStackTrace()); });
  checker.GenerateFalsePositiveEvents(TwoThreads);
  // The call itself raises nothing. Both events come in the frames below, once each although three
  // frames run.
  EXPECT_TRUE(heard.empty());
  Frame::Run(3);
  EXPECT_EQ(heard, (std::vector<std::string>{
                       "main on Pebble 3",
                       "main:BLOCKED; isSupervised:True; StackTrace: Load Level.cpp:12; Run Main.cpp:7; \n"
                       "sound:WAITING; isSupervised:False; StackTrace: Mix Audio.cpp:3; Wait :0; \n"}));
}

TEST(AnrChecker, RaisesOrDropsEveryDamagedReport) {
  IAnrChecker& checker = Service<IAnrChecker>();
  int raised = 0;
  checker.OnPossibleAnrDetected.Add(nullptr, [&](const IAnrCheckerData& data) {
    ++raised;
    EXPECT_TRUE(data.GetStackTrace().starts_with(data.GetTitle()));
  });
  Log::SetLeast(LogLevel::Exception);
  LogCatcher log;
  // These fixed samples come first: empty, valid but of the wrong shape, and nested 100000 deep,
  // which would exhaust the stack of a parser that recurses without a limit.
  std::vector<std::string> samples = {
      "", "null", "[]", "{}", R"({ "callstacks": [ 1, null, { "stack": [ [] ] } ] })", std::string(100'000, '[')};
  // Among the pieces are half a surrogate pair, numbers out of range, a byte that isn't UTF-8 and
  // a zero byte. The last is in braces because a literal "\0" would become an empty string.
  const std::string pieces[] = {"null", "[", "{", "}", "\"", "\\u", "\\ud800", "1e999", "99999999999", "\xFF", {'\0'}};
  // The seed is fixed, so a sample that fails comes again in the next run.
  std::mt19937 random(27);
  while (samples.size() < 4000) {
    std::string text = TwoThreads;
    // One to three wounds, each of which cuts out up to 11 characters and puts a piece there. The
    // report is far longer than the 33 they can remove, so the size in the modulus doesn't reach
    // zero.
    for (size_t wounds = 1 + random() % 3; wounds > 0; --wounds) {
      const size_t at = random() % text.size(), length = random() % 12;
      text.replace(at, length, pieces[random() % std::size(pieces)]);
    }
    // About one sample in ten is also cut short at a random place.
    samples.push_back(random() % 10 ? text : text.substr(0, random() % text.size()));
  }
  for (const std::string& sample : samples) checker.GenerateFalsePositiveEvents(sample);
  Frame::Run();
  // The text occurs twice for each dropped report, hence the half. Raised and dropped together
  // must make up the number of samples, so no report may vanish silently.
  const int dropped = log.Count("Error parsing received ANR: ") / 2;
  EXPECT_GT(raised, 20);
  EXPECT_EQ(raised + dropped, int(samples.size()));
  for (const LogMessage& message : log.Messages) EXPECT_NE(message.Level, LogLevel::Exception) << message.Text;
}

TEST(AnrChecker, TellsTheLastRunsStallToOneRunAndAsksOnce) {
  // The second run writes no file and expects no stall, which shows that the first run has used up
  // its report. The third finds a file that breaks off in the middle.
  const struct {
    std::optional<std::string> File;
    bool Stalled;
  } runs[] = {{TwoThreads, true}, {std::nullopt, false}, {"{ \"device\": ", false}};
  int asked = 0;
  for (const auto& [file, stalled] : runs) {
    if (file) ReplaceFile(Preferences::Folder() / "stall.json", *file);
    Tessaro::ServiceLocator().UnBind<IAnrChecker>();
    AnrCheckerInitializer::BeforeSceneLoaded();
    for (int again = 0; again < 2; ++again) {
      std::shared_ptr<IAnrCheckerData> data;
      EXPECT_EQ(Service<IAnrChecker>().WasAnrInPreviousSession(data), stalled);
      EXPECT_EQ(data ? data->GetDevice() : "none", stalled ? "Pebble 3" : "none");
    }
    EXPECT_EQ(Standins::Count("AnrChecker.getCashedStackTrace"), ++asked);
  }
}

TEST(AnrChecker, TheLastRunsStallReachesTheAnalyticsAndThisRunsOnlyWhenAllAreWanted) {
  // Written before StartSdk, so the starting SDK finds it as the last run's stall.
  ReplaceFile(Preferences::Folder() / "stall.json", TwoThreads);
  Script("FirebaseRemoteConfig.Fetch", R"({ "values": { "VeloEventsFilter": "{\"BlockedEvents\":[\"none\"]}" } })");
  StartSdk();
  RunReal(2);
  Service<IAnrChecker>().GenerateFalsePositiveEvents(TwoThreads);
  RunReal(2);
  auto sent = [](std::string_view event) {
    return std::ranges::any_of(Standins::Calls(), [&](const Standins::Call& call) {
      return WriteJson(call.Arguments).find(event) != std::string::npos;
    });
  };
  EXPECT_TRUE(sent("anr_previous_session_error"));
  EXPECT_FALSE(sent("anr_detected") || sent("anr_false_positive_detected"));

  Service<IApplicationHealthAnalyticsService>().SetAnrCheckerEventVerbosityLevel(
      AnrCheckerAnalyticsVerbosityLevel::All);
  Service<IAnrChecker>().GenerateFalsePositiveEvents(TwoThreads);
  RunReal(2);
  EXPECT_TRUE(sent("anr_detected") && sent("anr_false_positive_detected"));
}

TEST(AnrChecker, ASecondOneDoesNothingAndOneThatIsSwitchedOffIsNotBound) {
  LogCatcher log;
  for (int count = 1; count <= 2; ++count) {  // its end doesn't free the first one's place
    // While another checker holds the place, this one only logs. Its listener would fail the test
    // if a report got through.
    AnrChecker second({});
    EXPECT_EQ(log.Count("[Anr Checker] One Anr Checker is already active"), count);
    second.OnPossibleAnrDetected.Add(nullptr, [](const IAnrCheckerData&) { ADD_FAILURE(); });
    second.StartChecking();
    second.GenerateFalsePositiveEvents(TwoThreads);
    Frame::Run();
  }

  Service<IAnrChecker>().OnPossibleAnrDetected.Add(nullptr, [](const IAnrCheckerData&) { ADD_FAILURE(); });
  Service<IAnrChecker>().GenerateFalsePositiveEvents(TwoThreads);  // still on its way
  // The report is queued but no frame has run, so it must die with the checker and not reach the
  // listener.
  Tessaro::ServiceLocator().UnBind<IAnrChecker>();
  AnrCheckerSettings::Instance().IsEnabled = false;
  AnrCheckerInitializer::BeforeSceneLoaded();
  EXPECT_EQ(Tessaro::ServiceLocator().Resolve<IAnrChecker>(), nullptr);
  // The SDK has to start without a checker bound, and the frames of its start would bring a late
  // report to light.
  StartSdk();
}

}  // namespace
