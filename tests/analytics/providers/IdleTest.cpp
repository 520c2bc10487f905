#include "analytics/gameevents/CommonEvents.h"
#include "tests/sdk/Sdk.h"

#if !defined(__SANITIZE_ADDRESS__) && !defined(__SANITIZE_THREAD__)  // those have an operator new of their own

static thread_local long allocations = 0;

[[gnu::noinline]] void* operator new(size_t size) {
  ++allocations;
  if (void* memory = std::malloc(std::max<size_t>(size, 1))) return memory;
  throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { std::free(memory); }

TEST(AnalyticsProviders, StartWithinAFewFramesAndAllocateNothingWhileNothingIsSent) {
  Script("FirebaseRemoteConfig.Fetch", R"({ "values": { "FPSAnalyticsOn": "true" } })");
  EXPECT_LT(StartSdk(), 0.5);
  RunReal(1);
  CommonEvents::NotifyGameReady();
  RunReal(3);
  const long before = allocations;
  Frame::Run(1600);  // past a look at the attribution service's id
  EXPECT_EQ(allocations, before);
}

TEST(Watchdog, AllocatesNothingInTheFramesThatItWatches) {
  Standins::Use("player");
  Clock::SetStep(0);
  Frame::Run(3);
  ASSERT_EQ(Standins::Count("AnrChecker.start"), 1);
  const long before = allocations;
  Frame::Run(500);
  EXPECT_EQ(allocations, before);
}

#endif
