/*
 * Follows the SDK's start from the bootstrap to the finished services. Test modules and services
 * write a trace into one shared string, so a single comparison covers which of them ran and in
 * what order. The module test swaps the real installers for its own, the service tests drive
 * ServicesInitializer and the init observer directly, and one test starts the real SDK. Time moves
 * only with the frames a test runs, about 0.02 seconds each in the observer's figures. The trace
 * isn't cleared here, so a test that reads it relies on finding it empty.
 */
#include <gtest/gtest.h>

#include "sdk/ads/manager/AdvertisingModule.h"
#include "sdk/consent/PrivacyPolicyService.h"
#include "sdk/kernel/InitObserver.h"
#include "sdk/kernel/Logger.h"
#include "sdk/kernel/Tessaro.h"
#include "sdk/remoteconfig/IRemoteConfig.h"
#include "sdk/remoteconfig/RemoteConfigModule.h"
#include "tests/sdk/Sdk.h"

namespace {

// --- modules ---
std::string history;

template <ModuleType Which>
struct TestModule : AbstractModuleInstaller {
  ModuleType Module() const override { return Which; }
  // Writes its number before it can fail, so a failed module still appears in the trace. The
  // others take one frame before they report themselves as initialized.
  Routine Initialize() override {
    history += std::to_string(int(Which)) + " ";
    if (Which == ModuleType::Att) throw std::runtime_error("No permission");
    co_await NextFrame();
    _isInitialized = true;
  }
  void PostInitialize() override { history += "post" + std::to_string(int(Which)) + " "; }
  void InstallModule() override {}
};
template <ModuleType Which>
void Add() {
  Tessaro::ServiceLocator().AddInstaller(std::make_unique<TestModule<Which>>());
}

TEST(Tessaro, StartsItsModulesInOrderAndTellsHowFarItIs) {
  Scenes::Open("{}");
  // The real modules must go before the start, otherwise their steps would mix into the progress
  // and the order checked below.
  Tessaro::ServiceLocator().RemoveInstaller<RemoteConfigModuleInitializer>();
  Tessaro::ServiceLocator().RemoveInstaller<PrivacyPolicyModuleInstaller>();
  Tessaro::ServiceLocator().RemoveInstaller<AdvertisingModuleInstaller>();
  Tessaro::ServiceLocator().RemoveInstaller<AnalyticsModuleInstaller>();
  Add<ModuleType::Advertising>();
  Add<ModuleType::PrivacyPolicy>();
  Add<ModuleType::Att>();  // fails: the others start all the same
  Add<ModuleType::Analytics>();
  // A module switched off is not initialized, yet it still counts as a step and still gets
  // PostInitialize.
  Tessaro::ModulesInitializer()->TrySetModuleActive(ModuleType::Analytics, false);
  std::vector<float> progress;
  Tessaro::InitializationProgress.Add(nullptr, [&](float now) { progress.push_back(now); });
  std::string modules;
  Tessaro::ModuleInitialized().Add(nullptr, [&](ModuleType module) { modules += std::to_string(int(module)); });
  int started = 0, ended = 0;
  Tessaro::OnInitializationStarted.Add(nullptr, [&] { ++started; });
  Tessaro::InvokeAfterInitialize([&] { ++ended; });

  LogCatcher log;
  Object::Create("Bootstrap")->Add<TessaroBootstrap>();
  Frame::Run();
  // The start is under way after one frame; a second call only logs and must not begin again,
  // which started == 1 confirms later.
  Tessaro::Initialize();
  EXPECT_TRUE(log.Has("Tessaro initialization has already begun"));
  EXPECT_FALSE(Tessaro::IsInitialized());
  Frame::Run(5);
  EXPECT_TRUE(Tessaro::IsInitialized());
  // Modules start by the number of their type, not in the order added. Number 4, the one switched
  // off, is missing from the first part but present among the posts, which follow once all have
  // had their turn.
  EXPECT_EQ(history, "2 3 6 post2 post3 post4 post6 ");
  // The failed module is reported as well, so listeners can't take this event as proof of success.
  EXPECT_EQ(modules, "236");
  ASSERT_EQ(progress.size(), 6u);
  // The start itself counts 0.1, and the remaining 0.9 is shared by four modules: 0.225 each gives
  // 0.325, 0.55, 0.775 and 1. The last 1 is told once more at the end.
  const float expected[] = {0.1f, 0.325f, 0.55f, 0.775f, 1, 1};
  for (size_t i = 0; i < 6; ++i) EXPECT_NEAR(progress[i], expected[i], 1e-5f);
  EXPECT_TRUE(log.Has("No permission"));

  Tessaro::Initialize();
  EXPECT_TRUE(log.Has("Tessaro already initialized"));
  // After the start is over the callback runs at once, which makes ended 2 without another frame.
  Tessaro::InvokeAfterInitialize([&] { ++ended; });
  EXPECT_EQ(started, 1);
  EXPECT_EQ(ended, 2);
  EXPECT_FALSE(Tessaro::ModulesInitializer()->AddInitializer(nullptr));
}

// What the game's own first scene brings up.
TEST(Tessaro, GivesTheGameItsServices) {
  EXPECT_LT(StartSdk(), 0.3);  // about a frame for each service
  EXPECT_NE(Tessaro::WebPresenter(), nullptr);
  EXPECT_NE(Tessaro::GetSettings(), nullptr);
  auto* remotes = Tessaro::ServiceLocator().Resolve<IRemoteConfig>();
  ASSERT_NE(remotes, nullptr);
  EXPECT_EQ(remotes->Status(), RemoteConfigStatus::Defaults);
  Scenes::Open("{}");
  RunFor(1);
  EXPECT_EQ(remotes->Status(), RemoteConfigStatus::Remotes) << "the SDK outlives its first scene";
}

// --- services ---
struct Service : AbstractInitializable {
  explicit Service(int priority = 0) : _priority(priority) {}
  int Priority() const override { return _priority; }
  void Initialize(bool isTrackingEnabled) override {
    AbstractInitializable::Initialize(isTrackingEnabled);
    // The name comes from the object's real type, so A, B and C are told apart. The number is the
    // count of frames since Start, which a test has to set before it begins.
    history += NameOfType(typeid(*this)) + std::to_string(Clock::Frame() - Start) + " ";
  }
  // Lets a test decide when and how a service answers, apart from its Initialize.
  void Answer(InitializationStatus status) { InvokeOnServiceInitialized(status); }
  int _priority;
  static inline int64_t Start = 0;
};
struct A : Service {
  using Service::Service;
};
struct B : Service {
  using Service::Service;
};
struct C : Service {
  using Service::Service;
};

TEST(ServicesInitializer, StartsOneAFrameAndSumsTheAnswersUp) {
  Scenes::Open("{}");
  B second(10);
  A first(10);
  C last(5);
  ServicesInitializer services;
  std::vector<InitializationStatus> results;
  services.OnInitialized.Add(nullptr, [&](InitializationStatus status) { results.push_back(status); });
  Service::Start = Clock::Frame();
  Routines::Start(nullptr, services.Initialize({&last, &second, &first}, true));
  Frame::Run(4);
  // One service starts per frame, the higher priority first: 10 before 5. Of the two with 10, A
  // goes before B although B was handed in earlier.
  EXPECT_EQ(history, "A0 B1 C2 ");
  first.Answer(InitializationStatus::Success);
  last.Answer(InitializationStatus::Failed);
  // None doesn't count as an answer, so the sum still waits for this service.
  second.Answer(InitializationStatus::None);
  EXPECT_TRUE(results.empty()) << "one hasn't answered";
  second.Answer(InitializationStatus::Success);
  // A single failure makes the sum Failed, but the services that succeeded stay available, listed
  // in the order they started.
  EXPECT_EQ(results, std::vector{InitializationStatus::Failed});
  EXPECT_EQ(services.AvailableServices(), (std::vector<IInitializable*>{&first, &second}));
  EXPECT_TRUE(first.IsInitialized());
  EXPECT_FALSE(last.IsInitialized());
}

TEST(InitObserver, MeasuresWhatTheStartUpWaitsFor) {
  Scenes::Open("{}");
  Tessaro::Instance();
  auto* observer = Tessaro::ServiceLocator().Resolve<IInitObserver>();
  A service;
  observer->SubscribeToInitializer(service, ModuleType::Analytics, "Reports");
  // These five frames lie before the service begins and must not count towards its time.
  Frame::Run(5);
  service.Initialize(true);
  float start = observer->CurrentTime();
  Frame::Run(10);
  service.Answer(InitializationStatus::Success);
  observer->SetModuleUnitInitTime(ModuleType::Analytics, "Consent", start, true);
  observer->SetModuleInitTime(ModuleType::Analytics, start);
  TessaroInitInfo info;
  observer->OnInitDataReady.Add(nullptr, [&](const TessaroInitInfo& ready) { info = ready; });
  // The whole start lasts 5 + 10 frames, or 0.3 seconds, while the service's own record covers
  // just the last 10 frames, or 0.2.
  EXPECT_NEAR(observer->InitCompleted(), 0.3f, 1e-4f);
  const ModuleInfo& module = info.ModuleInfos.at(ModuleType::Analytics);
  EXPECT_EQ(module.Name, "AnalyticsModule");
  ASSERT_EQ(module.Records.size(), 2u);
  EXPECT_EQ(module.Records[0].Name, "Reports");
  // Both records last 0.2 seconds, yet the user-dependent time is 0.2 and not 0.4: only the
  // "Consent" record, set with true, goes into it.
  for (float time : {module.InitTime, module.Records[0].Time, module.UserDependentTime()})
    EXPECT_NEAR(time, 0.2f, 1e-4f);
}

}  // namespace
