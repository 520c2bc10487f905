/*
 * Checks how a TimeItem turns server time into items, by opening its scene at chosen moments and
 * reading back the count and the stored time point. The fixture points NetworkTime at a local
 * TimeServer, and Visit sets the answer, reopens the scene and waits for one reading. Nothing but
 * Preferences carries the item's state from one visit to the next, so the order of visits within a
 * test matters.
 */
#include "progression/homebase/TimeItem.h"

#include "engine/data/Preferences.h"
#include "engine/device/Device.h"
#include "tests/World.h"
#include "tests/core/network/TimeServer.h"

namespace {

class TimeItemTest : public testing::Test {
 protected:
  void SetUp() override {
    NetworkTime::ServersList = {"127.0.0.1"};
    NetworkTime::NtpPort = Server.Port;
    NetworkTime::Run();
  }
  // A visit to its scene, with one reading.
  TimeItem* Visit(int64_t seconds, std::string_view fields) {
    Server.Say({.Time = Noon + seconds});
    // The scene is closed before the wait, so the old item can't take the new answer and credit it
    // ahead of the visit.
    Scenes::Close();
    RunFor(6);  // the last answer is stale
    Scenes::Open(format(
        R"({{ "objects": [ {{ "components": [ {{ "type": "UTDispatcher" }}, {{ "type": "TimeItem", {} }} ] }} ] }})",
        fields));
    RunFor(1.5f);
    return Scenes::FindFirst<TimeItem>();
  }
  static std::string At(int64_t seconds) { return std::to_string(Noon + seconds); }
  static std::string Point() { return Preferences::GetText("TimeItem_Item_TIME"); }

  TimeServer Server{"127.0.0.1", {}};
};

TEST_F(TimeItemTest, CreditsWholePeriodsAndCarriesTheRestOver) {
  // The period is a whole number of seconds, 3600 / Rate. At 120 an hour it is 30, so 95 seconds
  // pay 3 and the point moves to 90, keeping 5. At 7 it is 514, so 1028 seconds pay 2; at 5000 it
  // is 0 and nothing is paid. A point slightly ahead of the server is kept, one far ahead is moved
  // to now, and a huge gain stops at INT32_MAX.
  const struct {
    int Rate, Max, Before;
    std::string Point;
    int Now, After;
    std::string NewPoint;
  } cases[] = {{120, -1, 0, "", 95, 0, At(95)},
               {120, -1, 1, At(0), 95, 4, At(90)},
               {7, -1, 0, At(0), 1028, 2, At(1028)},
               {0, -1, 0, At(0), 9000, 0, At(0)},
               {5000, -1, 0, At(0), 9000, 0, At(0)},
               {120, 10, 9, At(0), 150, 10, At(150)},
               {120, -1, 2, At(0), -9000, 2, At(0)},
               {120, -1, 2, At(9000000), 0, 2, At(0)},
               {120, -1, 0, "noon", 95, 0, "noon"},
               {3600, -1, 5, "-9000000000", 0, INT32_MAX, At(0)},
               {120, -1, 0, "-9223372036854775807", 0, 0, "-9223372036854775807"}};
  for (const auto& each : cases) {
    SCOPED_TRACE(&each - cases);
    Preferences::DeleteAll();
    Preferences::SetInt("TimeItem_Item_COUNT", each.Before);
    if (!each.Point.empty()) Preferences::SetText("TimeItem_Item_TIME", each.Point);
    Visit(each.Now, format(R"("ItemsPerHour": {}, "CountMax": {})", each.Rate, each.Max));
    EXPECT_EQ(Preferences::GetInt("TimeItem_Item_COUNT"), each.After);
    EXPECT_EQ(Point(), each.NewPoint);
  }
}

TEST_F(TimeItemTest, TheTimeSpentFullIsNotPaidWheneverHeLeaves) {
  const char* capped = R"("CountMax": 10)";
  Visit(0, capped);
  EXPECT_EQ(Visit(1000, capped)->Count(), 10);
  // A full item has nothing to gain from a reading, so the visit at 90'000 must not reach the
  // server.
  const int asked = Server.Asked;
  TimeItem* item = Visit(90'000, capped);
  EXPECT_EQ(Server.Asked, asked);
  EXPECT_EQ(item->GetAllItems(), 10);
  EXPECT_EQ(Visit(90'010, capped)->Count(), 0);

  item = Visit(95'000, capped);
  EXPECT_EQ(item->GetAllItems(), 10);
  // A moment for the emptied item to set its new point near 95'000. The visit 60 seconds later
  // then finds two periods of 30.
  RunFor(0.2f);
  EXPECT_EQ(Visit(95'060, capped)->Count(), 2) << "it began again at once";
}

TEST_F(TimeItemTest, TheDevicesClockGainsNothingAndBeingOfflineLosesNothing) {
  TimeItem* item = Visit(0, R"("TimeCheckDelay": 10)");
  // The device's clock ends up a million seconds ahead, then a million behind. Each wait outlasts
  // TimeCheckDelay, so a new reading is taken under the wrong clock.
  for (double jump : {1e6, -2e6}) {
    Clock::SetUtc(Clock::Utc() + jump);
    RunFor(11);
    EXPECT_TRUE(item->Count() == 0 && Point() == At(0));
  }
  LogCatcher log;
  Server.Say({.Time = Noon + 60, .Length = 10});
  RunFor(11);
  EXPECT_TRUE(log.Has("Time Error Update"));
  Device::SetReach(NetworkReach::None);
  RunFor(1.1f);
  Server.Say({.Time = Noon + 90});
  RunFor(30);
  EXPECT_TRUE(!item->ConnectionState() && item->Count() == 0);
  // The 90 seconds are paid once the network is back: 90 / 30 = 3.
  Device::SetReach(NetworkReach::Carrier);
  RunFor(2);
  EXPECT_EQ(item->Count(), 3);
}

}  // namespace
