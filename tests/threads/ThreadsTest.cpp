#include <gtest/gtest.h>

#include <thread>

#include "analytics/user/UserAnalyticsInfo.h"
#include "engine/data/Preferences.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"
#include "sdk/remoteconfig/IFirebaseRemoteConfig.h"
#include "sdk/watchdog/AnrChecker.h"
#include "standins/Standins.h"
#include "standins/UserDataPlugin.h"
#include "standins/Watchdog.h"
#include "tests/World.h"

// What other threads hand to the main one, by the device's clock; ./test threads runs it under the thread sanitizer.
// The game isn't registered here, so that little of it must be built for that. A busy machine can make any frame slow:
// so these tests wait for what they expect, and expect silence only where no frame at all is watched.
namespace {

using namespace std::chrono_literals;

std::function<void()> inNextFrame;
// Atomic because the log hook raises them on that thread while the main one reads them.
std::atomic<int> stallsSeen = 0, falseAlarmsSeen = 0;  // on the watchdog's thread

class Threads : public testing::Test {
 protected:
  Threads() {
    Types::Add<StandinScript, LoggingSettings>();
    Clock::SetStep(0);
    Frame::At(Step::Late, [] {
      // Emptied before the call, so the work runs once, even if it should run a frame itself.
      if (inNextFrame) std::exchange(inNextFrame, nullptr)();
    });
  }

  static void RunFrameWith(std::function<void()> work) {
    inNextFrame = std::move(work);
    Frame::Run();
  }
  // Calls `meanwhile` until it holds, for a minute at most.
  static void Await(
      const std::function<bool()>& holds, void (*meanwhile)() = [] {}) {
    // The deadline uses the steady clock, which goes on while no frame runs. A failed ASSERT
    // leaves only this function; the caller carries on after it.
    for (auto end = std::chrono::steady_clock::now() + 60s; !holds() && std::chrono::steady_clock::now() < end;) {
      meanwhile();
      std::this_thread::sleep_for(1ms);
    }
    ASSERT_TRUE(holds());
  }
  static void RunUntil(const std::function<bool()>& holds) {
    // Frames must run here, since what waits for the main thread is handed over in them; a bare
    // Await inside a frame keeps that frame blocked.
    Await(holds, [] { Frame::Run(); });
  }
  bool OnMainThread() const { return std::this_thread::get_id() == _main; }

  // A short healthCheckTimeout lets a blocked frame be confirmed as a stall; a long one leaves it
  // time to go on and be a false alarm.
  void StartWatchdog(int healthCheckTimeout, const char* services = "player") {
    Standins::Use(services);
    Tessaro::Logger().SetLogLevel(TessaroSDK::LogLevel::Info);
    Log::AddHook([](const LogMessage& message) {
      stallsSeen += message.Text.find("[Anr Checker] PossibleAnrDetected. StackTrace: {") != std::string::npos;
      falseAlarmsSeen += message.Text.find("[Anr Checker] FalseAnrDetected. StackTrace: {") != std::string::npos;
    });
    Checker.emplace(CheckerSettings{.CheckInterval = 10,
                                    .CheckTimeout = 60,
                                    .HealthCheckTimeout = healthCheckTimeout,
                                    .MaxLinesNumberForStackTraceCache = 1});
    // Called on the main thread, so Stalls and FalseAlarms need no lock.
    Checker->OnPossibleAnrDetected.Add(nullptr, [this](const IAnrCheckerData& data) {
      EXPECT_TRUE(OnMainThread());
      Stalls.push_back(data.GetStackTrace());
    });
    Checker->OnFalseAnrDetected.Add(nullptr, [this](const IAnrCheckerData&) {
      EXPECT_TRUE(OnMainThread());
      ++FalseAlarms;
    });
    Checker->StartChecking();
  }
  // Frames in which it can't find anything new.
  void Deliver() {
    // Stopped first, so the two frames only bring what was already found.
    Checker->StopChecking();
    Frame::Run(2);
  }
  static bool StallIsKept() { return std::filesystem::exists(Preferences::Folder() / "stall.json"); }

  std::vector<std::string> Stalls;
  int FalseAlarms = 0;
  // Optional, so that a test can replace it with a fresh one, as a new run of the game would.
  std::optional<AnrChecker> Checker;

 private:
  const std::thread::id _main = std::this_thread::get_id();
};

TEST_F(Threads, ABlockedFrameIsReportedOnceAndKeptForTheNextRun) {
  StartWatchdog(20);
  Checker->SetLogAllThreads(true);
  RunFrameWith([] {
    // Holds the frame until the stall has been written to disk, then 300 ms more, in which a
    // second report would show up.
    Await(&StallIsKept);
    std::this_thread::sleep_for(300ms);
  });
  Deliver();
  ASSERT_EQ(Stalls.size(), 1u);
  EXPECT_TRUE(Stalls[0].starts_with("main:BLOCKED; isSupervised:True; StackTrace: Step::")) << Stalls[0];
  EXPECT_NE(Stalls[0].find("Frame::Run"), std::string::npos);
  EXPECT_EQ(FalseAlarms, 0);
  std::shared_ptr<IAnrCheckerData> kept;
  EXPECT_FALSE(Checker->WasAnrInPreviousSession(kept));  // it was in this one

  Checker.emplace(CheckerSettings{});
  ASSERT_TRUE(Checker->WasAnrInPreviousSession(kept));
  // The settings keep one line for each thread, so the deeper Frame::Run of the live report is
  // lost in the kept one.
  EXPECT_EQ(std::ranges::count(kept->GetStackTrace(), '\n'), 2);
  EXPECT_EQ(kept->GetStackTrace().find("Frame::Run"), std::string::npos);  // one line of each thread
}

TEST_F(Threads, AFrameThatGoesOnInTimeWasAFalseAlarm) {
  StartWatchdog(4000);
  // The frame ends as soon as the suspicion is logged, far within the 4000 allowed, so it is taken
  // back.
  RunFrameWith([] { Await([] { return stallsSeen > 0; }); });
  Checker->StopChecking();
  RunUntil([this] { return FalseAlarms > 0; });
  EXPECT_EQ(Stalls.size(), 1u);
  EXPECT_EQ(falseAlarmsSeen, 1);
  // A false alarm must leave nothing that the next run would take for a stall.
  EXPECT_FALSE(StallIsKept());
}

TEST_F(Threads, TheWatchdogExcusesWhatIsNoStall) {
  StartWatchdog(20);
  const struct {
    const char* Why;
    std::function<void()> Begin, End;
  } excuses[] = {{"background", [] { Frame::PauseApp(true); }, [] { Frame::PauseApp(false); }},
                 {"set clocks", [] { Clock::SetStep(0.02); }, [] { Clock::SetStep(0); }},
                 {"stopped", [this] { Checker->StopChecking(); }, [this] { Checker->StartChecking(); }},
                 {"a level loads", [] { Scenes::Open("{}"); }, [] { Frame::Run(Watchdog::FramesOfALoad - 1); }}};
  for (const auto& [why, begin, end] : excuses) {
    begin();
    RunFrameWith([] { std::this_thread::sleep_for(300ms); });
    // For the level load, the sleeping frame was the first of FramesOfALoad, so End runs the
    // remaining ones and the excuse is used up.
    end();
    std::this_thread::sleep_for(150ms);  // between frames
    EXPECT_EQ(stallsSeen, 0) << why;
  }
  RunFrameWith([] { Await([] { return stallsSeen > 0; }); });  // and it watches again
}

TEST_F(Threads, NobodyWatchesAQuietRun) {
  StartWatchdog(20, "quiet");
  // 300 ms would be a stall with the other services, as the tests above show.
  RunFrameWith([] { std::this_thread::sleep_for(300ms); });
  EXPECT_EQ(stallsSeen, 0);
}

TEST_F(Threads, AnswersOnOtherThreadsAllComeBackWhileCallsAreWrittenDown) {
  // Each answer comes twice, so 200 calls must give 400.
  Standins::SetAnswer("Weather.Fetch", ReadJson(R"({ "sky": "clear", "twice": true })"));
  int answers = 0;
  for (int i = 0; i < 200; ++i) {
    Standins::AskOnThread("Weather.Fetch", i, [&](const Value& answer) {
      EXPECT_FALSE(OnMainThread());
      // The text is copied into the capture because the answer is only lent to this callback. The
      // counter is changed in a frame on the main thread, so it can be a plain int.
      Frame::Later([&, sky = answer["sky"].Text()] { answers += sky == "clear"; });
    });
    // Running a frame at every tenth call mixes arriving answers with calls still being made.
    if (i % 10 == 0) Frame::Run();
  }
  RunUntil([&] { return answers == 400; });
}

TEST_F(Threads, ThePluginsFactsArriveWholeAndOnce) {
  Standins::SetAnswer("UserData.getAllData", ReadJson(R"({ "carrier": "Dune", "twice": true })"));
  UserDataPlugin plugin;
  Tessaro::ServiceLocator().Bind<IUserDataPlugin>(&plugin);
  // Sized once, since the callbacks keep references to its elements and growing it would move
  // them.
  std::vector<AndroidUserData> askers(20);
  int arrived = 0;
  for (AndroidUserData& asker : askers) {
    asker.DataAvailable.Add(nullptr, [&] {
      EXPECT_TRUE(OnMainThread());
      EXPECT_EQ(asker.Data().ConnectionCarrierName, "Dune");
      ++arrived;
    });
    asker.RequestNativeUserData();
  }
  RunUntil([&] { return arrived >= 20; });
  // Some fifty frames more, in which the second copy of the answer would raise the count above 20.
  RunUntil([end = Clock::Frame() + 50] { return Clock::Frame() > end; });
  EXPECT_EQ(arrived, 20);
}

// The routine holds the list by reference across its waits, so the caller's list must live until
// the last entry is in.
Routine FetchAgainAndAgain(std::vector<std::string>& errors) {
  IFirebaseRemoteConfig& service = IFirebaseRemoteConfig::DefaultInstance();
  for (int i = 0; i < 20; ++i) {
    std::shared_ptr<ServiceTask> fetch = service.FetchAsync(0);
    co_await fetch;
    std::shared_ptr<ServiceTask> activation = service.ActivateAsync();
    co_await activation;
    errors.push_back(fetch->Error() + activation->Error());
  }
}

TEST_F(Threads, TasksThatEndOnOtherThreadsBringTheirErrors) {
  // The first fetch succeeds and the last answer serves all later ones: one empty error, then 19
  // failures.
  Standins::SetAnswer("FirebaseRemoteConfig.Fetch", ReadJson(R"([
    { "values": { "Sky": "clear" }, "twice": true }, { "fails": "the service is out of order", "twice": true } ])"));
  std::vector<std::string> errors, expected(20, "the service is out of order");
  expected[0] = "";
  Routines::Start(nullptr, FetchAgainAndAgain(errors));
  RunUntil([&] { return errors.size() == expected.size(); });
  EXPECT_EQ(errors, expected);
  // The value from the one good fetch must outlast the failed ones.
  EXPECT_EQ(IFirebaseRemoteConfig::DefaultInstance().GetValue("Sky").StringValue, "clear");
}

}  // namespace
