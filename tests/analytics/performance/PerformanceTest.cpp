/*
 * Feeds frames of known length to the performance counters and reads them back as event
 * properties, then raises stalls and low memory and checks what reaches a recorder. Reading a
 * report also resets its counters, so the order of the Report calls matters.
 */
#include "analytics/performance/ApplicationHealthAnalytics.h"
#include "analytics/performance/PerformanceAnalyticsService.h"
#include "engine/base/Clock.h"
#include "engine/device/Device.h"
#include "tests/analytics/Recorder.h"

namespace {

struct Performance : FamiliesTest {
  static void Watch(bool on) {
    auto& remotes = Get<PerformanceAnalyticsRemotes>();
    remotes.FPSAnalyticsOn = remotes.RAMAnalyticsOn = on;
    remotes.UpdateNotify();
  }
  static Value Report() {
    Value properties;
    Get<IPerformanceAnalyticsService>().AddPerformanceDataToEventProperties(properties);
    return properties;
  }
};

TEST_F(Performance, CountsSecondsByTheirRateAndMemoryOnceASecond) {
  EXPECT_TRUE(Report().IsNull());
  Get<IPerformanceAnalyticsService>().StartObservation();
  Watch(true);
  for (int rate : {35, 25, 20, 59, 19, 144}) {
    // Slightly longer than 1/rate, so that the frames of each pass fill just over one second. The
    // upper bounds are exclusive: 19 falls under "20", 20 and 25 under "29", and 59 already under
    // "90".
    Clock::SetStep(1.001 / rate);
    Frame::Run(rate);
  }
  const Value report = Report();
  EXPECT_EQ(report["frames_count"].Int(), 302);
  EXPECT_EQ(WriteJson(report["fps_range_counters"]), R"({"20":1,"29":2,"40":1,"59":0,"90":1,"120":1})");
  // A drop is a fall to a low rate, not each slow second: 25 and 20 are one, 19 after 59 is the
  // second.
  EXPECT_EQ(report["fps_drop_count"].Int(), 2);
  // Which memory steps occur depends on the machine, so only the sum of their counts is compared.
  int samples = 0;
  for (const auto& [step, count] : report["ram_usage"].Fields()) samples += count.Int();
  EXPECT_EQ(samples, 7);
  EXPECT_EQ(WriteJson(Report()),
            R"({"frames_count":0,"fps_range_counters":{"20":0,"29":0,"40":0,"59":0,"90":0,"120":0},)"
            R"("fps_drop_count":0,"ram_usage":{}})");

  LogCatcher log;
  Watch(false);
  Get<IPerformanceAnalyticsService>().StartObservation();
  Frame::Run(300);
  EXPECT_TRUE(Report().IsNull());
  EXPECT_FALSE(log.Has("No buckets"));
}

TEST_F(Performance, StallsAreReportedAsFarAsTheVerbosityAllows) {
  Recorder service;
  AbstractApplicationHealthAnalytics health(service);
  Enter<IApplicationHealthAnalytics>(health);
  auto& family = Get<IApplicationHealthAnalyticsService>();
  // The row is the verbosity level: 0 lets nothing through, 1 the previous session's stall, 2 all
  // three.
  const Lines wanted[] = {{},
                          {"anr_previous_session_error"},
                          {"anr_detected", "anr_false_positive_detected", "anr_previous_session_error"}};
  for (int level = 0; level < 3; ++level) {
    family.SetAnrCheckerEventVerbosityLevel(AnrCheckerAnalyticsVerbosityLevel(level));
    family.LogAnrDetected({});
    family.LogAnrFalsePositive({});
    family.LogAnrPreviousSession({});
    EXPECT_EQ(service.Take(), wanted[level]);
  }
  ApplicationHealthAnalyticsEventHandler handler;
  Device::MemoryLow.Raise();
  EXPECT_TRUE(service.Take().at(0).starts_with(R"(low_memory_detected {"time_since_startup":)"));
}

}  // namespace
