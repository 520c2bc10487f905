/*
 * Checks that idle frames allocate nothing, in builds that define COUNTS_ALLOCATIONS. Each test
 * first lets the start settle, then notes the counter, runs frames and expects the same number, so
 * nothing that allocates may stand between the two readings.
 */
#include "analytics/gameevents/CommonEvents.h"
#include "tests/Allocations.h"
#include "tests/sdk/Sdk.h"

#ifdef COUNTS_ALLOCATIONS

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
  RunReal(0.1f);  // past the first fixed steps, too
  ASSERT_EQ(Standins::Count("AnrChecker.start"), 1);
  const long before = allocations;
  Frame::Run(500);
  EXPECT_EQ(allocations, before);
}

#endif
