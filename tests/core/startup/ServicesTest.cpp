/*
 * Checks small services one at a time, mostly in an empty scene that holds just the component
 * under test. Stored preferences, the frame rate target and the answers set for the review service
 * outlast a single step, so the order of lines within a test matters. Frame::Run drives whatever
 * is deferred, and LogCatcher shows the failures that are reported in the log instead of thrown.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <thread>

#include "core/control/PooledObject.h"
#include "core/device/GraphicsController.h"
#include "core/device/VibrationController.h"
#include "core/events/UTDispatcher.h"
#include "core/save/AppPrefs.h"
#include "core/save/PlayerPrefsEx.h"
#include "core/screens/DialogPopupBuilder.h"
#include "core/startup/AppVersionResolver.h"
#include "core/time/FrameRate.h"
#include "core/time/Stopwatch.h"
#include "engine/data/Records.h"
#include "engine/device/Device.h"
#include "engine/device/Platform.h"
#include "engine/input/Input.h"
#include "engine/render/Graphics.h"
#include "menus/options/ReviewController.h"
#include "sdk/review/RateUsPopup.h"
#include "standins/Standins.h"
#include "tests/World.h"
#include "tests/missions/Campaign.h"
#include "tests/sdk/Finger.h"

namespace {

template <class T>
T* Make(std::string_view name = "Thing") {
  return Object::Create(name)->Add<T>();
}

// --- UTDispatcher ----------------------------------------------------------------------------------------------------
TEST(UTDispatcher, RunsWhatOtherThreadsQueueInOrder) {
  // Queueing throws while there is no dispatcher, so the component has to exist before the thread
  // below starts.
  EXPECT_THROW(UTDispatcher::Enqueue([] {}), std::runtime_error);
  Scenes::Open("{}");
  Make<UTDispatcher>();
  Scenes::Open("{}");  // it stays
  Frame::Run();
  std::string done;
  LogCatcher log;
  // The join comes before the next frame, so the queue is full while done is still empty. That
  // proves that nothing runs on the queueing thread, and it keeps two threads from touching done
  // at once.
  std::thread([&done] {
    for (int i = 0; i < 5; ++i) UTDispatcher::Enqueue([&done, i] { done += std::to_string(i); });
    UTDispatcher::Enqueue([] { throw std::runtime_error("it went wrong"); });
    UTDispatcher::Enqueue([&done] { UTDispatcher::Enqueue([&done] { done += "nested"; }); });
    UTDispatcher::Enqueue([] { return 7; }, [&done](int value) { done += std::to_string(value); });
    // The captures of a coroutine lambda live in the lambda object, so that object must outlive
    // the wait: done is used after it.
    UTDispatcher::Enqueue([&done]() -> Routine {
      co_await NextFrame();
      done += "later";
    });
  }).join();
  EXPECT_EQ(done, "");
  Frame::Run();
  // The loop gives 01234, the throwing item leaves only a log line, and 7 goes from the first
  // function to its callback. The nested item joins the end of the queue and still runs in this
  // frame, while the coroutine waits for the next one.
  EXPECT_EQ(done, "012347nested");
  Frame::Run();
  EXPECT_EQ(done, "012347nestedlater");
  EXPECT_EQ(log.Count("it went wrong"), 1);
}

// --- AppVersionResolver ----------------------------------------------------------------------------------------------
struct Step : IAppVersionResolverModule {
  Step(std::string version, ResolveTypes type) : Version(std::move(version)), Type(type) {}
  std::string ResolveVersion() const override { return Version; }
  ResolveTypes ResolveType() const override { return Type; }
  void Resolve() override {}
  std::string Version;
  ResolveTypes Type;
};

TEST(AppVersionResolver, ChoosesStepsByVersion) {
  using enum IAppVersionResolverModule::ResolveTypes;
  struct Case {
    const char *Stored, *Running, *Version;
    IAppVersionResolverModule::ResolveTypes Type;
    bool Runs;
  };
  // A Below step runs when its version is above the stored one and not above the running one:
  // going from 4.5.0 to 5.3.0 takes 4.6.0 and 5.3.0, but neither 4.5.0 nor 5.4.0. Parts compare as
  // numbers, so 3.10 comes after 3.9. Equal is strict about form: 4.5 doesn't match 4.5.0. A
  // stored 0 skips its step, while an empty stored version runs it.
  for (const Case& each : {Case{"0", "5.3.0", "4.0.0", Below, false},
                           {"4.5.0", "5.3.0", "4.6.0", Below, true},
                           {"4.5.0", "5.3.0", "5.3.0", Below, true},
                           {"4.5.0", "5.3.0", "4.5.0", Below, false},
                           {"4.5.0", "5.3.0", "5.4.0", Below, false},
                           {"4.5.0", "5.3.0", "4.5.0", Equal, true},
                           {"4.5.0", "5.3.0", "4.5", Equal, false},
                           {"4.5.0", "5.3.0", "4.5.0", BelowAndEqual, true},
                           {"4.5.0", "5.3.0", "5.0", BelowAndEqual, true},
                           {"5.3.0", "5.3.0", "5.3.0", Below, false},
                           {"5.3.0", "5.3.0", "5.3.0", Equal, true},
                           {"3.9", "5.3.0", "3.10", Below, true},
                           {"1.2", "5.3.0", "1.2.0", Below, false},
                           {"4.0.0", "5.3.0", "0", Below, false},
                           {"5.2.0-dev", "5.3.0-rc1", "5.3.0", Below, true},
                           {"", "5.3.0", "5.3.0", Below, true},
                           {"99999999999.x", "5.3.0", "5.3.0", Equal, false}})
    EXPECT_EQ(AppVersionResolver::NeedResolve(each.Stored, each.Running, Step(each.Version, each.Type)), each.Runs)
        << each.Stored << " " << each.Running << " " << each.Version << " " << int(each.Type);
}

// --- GraphicsController ----------------------------------------------------------------------------------------------
TEST(GraphicsController, ChoosesByDeviceAndKeepsThePlayersChoice) {
  GraphicsSettings& settings = Graphics::Settings();
  settings.Levels.resize(3);
  settings.Levels[0].Name = "Low";
  Scenes::Open("{}");
  auto* graphics = Make<GraphicsController>();
  auto* profiles = static_cast<GraphicsControllerDataSO*>(Types::Of<GraphicsControllerDataSO>().Make());
  graphics->Config = profiles;
  // One megabyte more than the device has rules the second profile out, so Init settles on level 0
  // and its 30 frames. With exactly the device's memory the profile qualifies.
  profiles->QualityProfiles[1].MinRamMB = Device::Facts().MemoryMb + 1;
  graphics->Init();
  EXPECT_EQ(Graphics::Level(), 0);
  EXPECT_EQ(FrameRate::Target, 30);
  profiles->QualityProfiles[1].MinRamMB = Device::Facts().MemoryMb;
  EXPECT_EQ(graphics->GetRecommendedQualityIndex(), 1);
  Device::SetGpu("Fancy (TM) 3000", "", "");
  // A match by GPU name beats memory, which alone would still recommend 1.
  profiles->QualityProfiles[0].TargetGpuNames = {" ", "fancy (tm)"};
  EXPECT_EQ(graphics->GetRecommendedQualityIndex(), 0);

  graphics->ApplyQuality(1);
  EXPECT_EQ(FrameRate::Target, 60);
  graphics->SetTargetFrameRateIndex(1);
  EXPECT_EQ(FrameRate::Target, 90);
  LogCatcher log;
  graphics->SetTargetFrameRateIndex(2);
  EXPECT_TRUE(log.Has("Target frame rate index 2 is not configured for quality index 1."));
  graphics->SetHigh();  // the third level has no profile
  EXPECT_TRUE(log.Has("Graphics quality index 2 is not configured."));
  EXPECT_EQ(Preferences::GetInt("graphics_quality"), 1);
  EXPECT_EQ(Preferences::GetInt("target_frame_rate_index"), 1);
  // Init now takes the stored level 1, though the device would be recommended 0. The two refused
  // choices above left the stored values as they were.
  graphics->Init();
  EXPECT_EQ(Graphics::Level(), 1);
}

TEST(VibrationController, StoresTheOptionAndReadsAsOff) {
  Scenes::Open("{}");
  Make<VibrationController>()->SetEnabled(true);
  EXPECT_EQ(Preferences::GetInt("vibration_enabled"), 1);
  EXPECT_FALSE(VibrationController::IsEnabled());
}

// --- ReviewController ------------------------------------------------------------------------------------------------
TEST(ReviewController, OpensTheStoreWhereItsServiceFails) {
  // The answers are used in order: the first request fails, the next one succeeds.
  Standins::SetAnswer("Review.RequestFlow", ReadJson(R"([ { "fails": "PlayStoreNotFound" }, {} ])"));
  Scenes::Open("{}");
  auto* review = Make<ReviewController>();
  review->StorePage = "https://example.com/game";
  review->Call();
  // This call comes before the first one has its answer, and still the store page opens only once.
  review->Call();
  Frame::Run(5);
  EXPECT_EQ(Platform::Current().OpenedUrls, std::vector<std::string>{"https://example.com/game"});
  review->ShowReview();
  Frame::Run(5);
  EXPECT_EQ(Standins::Count("Review.LaunchFlow"), 1);
  EXPECT_EQ(Platform::Current().OpenedUrls.size(), 1u);
}

TEST(ReviewControllerTS, AsksFromItsLevelOnOnceNobodyElseDoesAndUntilItIsAnswered) {
  Campaign missions;
  // One visit to the menu. An open dialog holds the popup back first, then a finger on the screen
  // does; only when both are gone and some time has passed may it appear.
  const auto open = [] {
    Scenes::Open(R"({ "objects": [ { "name": "Attention", "components": [ { "type": "AttentionController" } ] },
        { "name": "Popups", "components": [ { "type": "Canvas" }, { "type": "PopupContainer" } ] },
        { "name": "Review", "template": "sdk/rate-us" } ] })");
    Vask::UISystem::DialogPopup* dialog = nullptr;
    // ASSERT_TRUE returns from the function it stands in, so a failure here leaves this lambda but
    // not the test.
    ASSERT_TRUE(Vask::UISystem::DialogPopupBuilder::TryBuild("dialogs/question", dialog));
    dialog->Show();
    RunFor(2);
    EXPECT_FALSE(Shows("/Review/Popup"));
    dialog->Hide();
    engine::Input::Press(1, {5, 5}), RunFor(2);
    EXPECT_FALSE(Shows("/Review/Popup")) << "he would touch it before he has seen it";
    engine::Input::Release(1), RunFor(1.2f);
  };
  // Index 4 is still too low for the question, and 5 is enough.
  LocationsService::SetGlobalLevelIndex(4);
  open();
  EXPECT_FALSE(Shows("/Review/Popup"));
  LocationsService::SetGlobalLevelIndex(5);
  for (const char* answer : {"/Review/Popup/Window/Close", "/Review/Popup/Window/Stars/2"}) {
    // The popup has to come back on the second visit, as the first one ended without an answer.
    // After either answer the next visit stays quiet, and ShowReset lets the second answer start
    // from the same point.
    for (int start = 0; start < 2; ++start) open();
    ASSERT_TRUE(Shows("/Review/Popup")) << "he hasn't answered yet";
    TapOn(answer), RunFor(1);
    open();
    EXPECT_FALSE(Shows("/Review/Popup"));
    Scenes::FindFirst<ReviewControllerTS>()->ShowReset();
  }
}

// --- small tools -----------------------------------------------------------------------------------------------------
TEST(Stopwatch, CountsRealTimeBetweenPlayAndStop) {
  Scenes::Open("{}");
  auto* watch = Make<Stopwatch>();
  EXPECT_EQ(watch->GetState(), Stopwatch::States::Stopped);
  watch->Play();
  // With game time stopped only real time can count. The second Play doesn't start over, so twenty
  // frames of 0.02 seconds make 0.4, and the ten frames after Stop add nothing.
  Clock::SetScale(0);
  Frame::Run(10);
  watch->Play();
  Frame::Run(10);
  watch->Stop();
  Frame::Run(10);
  EXPECT_NEAR(watch->GetTime(), 0.4f, 1e-4f);
  // After a Stop, Play begins again from zero.
  watch->Play();
  EXPECT_EQ(watch->GetTime(), 0);
}

TEST(FrameRateLimiter, WaitsForTheRestOfTheFrame) {
  // A frame at 30 per second lasts 33.3 ms; 20 ms are gone, so 13 whole ones remain. A frame that
  // is already late waits 0, and so does one with a time of 0, instead of a full 16 ms.
  EXPECT_EQ(FrameRateLimiter::GetDelay(30, 0.02f), 13);
  EXPECT_EQ(FrameRateLimiter::GetDelay(30, 0.05f), 0);
  EXPECT_EQ(FrameRateLimiter::GetDelay(60, 0), 0);
}

TEST(PlayerPrefsEx, ReadsWhatIsNoneAsTheDefault) {
  // This is 2^53 + 1, which a double can't hold: on a way through one it would come back as
  // 9007199254740992.
  PlayerPrefsEx::SetLong("long", 9007199254740993);
  EXPECT_EQ(PlayerPrefsEx::GetLong("long"), 9007199254740993);
  // The text starts with a number but isn't one as a whole, so the default is returned and not 12.
  Preferences::SetText("long", "12 apples");
  EXPECT_EQ(PlayerPrefsEx::GetLong("long", 5), 5);
  // A stored 2 reads as false, and not as the default, which is true here.
  Preferences::SetInt("bool", 2);
  EXPECT_FALSE(PlayerPrefsEx::GetBool("bool", true));
}

TEST(AppPrefs, KeepsWhatItHasWhenItsFileIsDamaged) {
  std::filesystem::path file = Preferences::Folder() / "app.json";
  AppPrefs prefs(file);
  prefs.Load();
  prefs.SetLong("big", 9007199254740993);
  prefs.SetString("name", "Olá");
  prefs.Save();
  AppPrefs read(file);
  read.Load();
  // The stream is a temporary that closes at the end of this statement, so the broken text is in
  // the file before Load reads it.
  std::ofstream(file) << "{";
  LogCatcher log;
  read.Load();
  EXPECT_TRUE(log.Has("load error: "));
  EXPECT_EQ(read.GetLong("big", 0), 9007199254740993);
  EXPECT_EQ(read.GetString("name", ""), "Olá");
  EXPECT_EQ(read.GetInt("name", 4), 4);
}

TEST(ObjectPool, UsesThingsAgain) {
  Scenes::Open("{}");
  int made = 0;
  // The comma operator counts each creation and then hands on the new watch.
  ObjectPool<Stopwatch> pool({.Create = [&] { return ++made, Make<Stopwatch>(); },
                              .Return = [](Stopwatch& watch) { watch.Self()->SetActive(false); }},
                             1, 1);
  Stopwatch *a = pool.Get(), *b = pool.Get();
  pool.Release(a);
  // The second release of the same watch has no effect; otherwise the pool could end it as surplus
  // or hand it out twice.
  pool.Release(a);
  pool.Release(b);  // one too many: it ends
  Frame::Run();
  // A returned watch is inactive, so the search must include inactive objects to find a. b is gone
  // by now.
  EXPECT_EQ(Scenes::FindAll<Stopwatch>(true).size(), 1u);
  EXPECT_EQ(pool.Get(), a);
  EXPECT_EQ(made, 2);
  pool.Release(a);
  Scenes::Open("{}");
  EXPECT_NE(pool.Get(), nullptr);  // what ended with its scene isn't handed out
}

}  // namespace
