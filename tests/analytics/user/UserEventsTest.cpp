/*
 * Checks the events about the player and his device: the start with the facts that the platform
 * returns, the return from the background, and whether an id is new, changed or known. Answers
 * arrive during frames, so a test has to run some before it looks.
 */
#include "analytics/user/AbstractUserAnalytics.h"
#include "analytics/user/IUserDataPlugin.h"
#include "analytics/user/UserAnalyticsService.h"
#include "analytics/user/UserInfo.h"
#include "engine/base/Clock.h"
#include "standins/Standins.h"
#include "tests/analytics/Recorder.h"

namespace {

using UserEvents = FamiliesTest;

TEST_F(UserEvents, TheStartIsToldOnceWithWhatIsKnownAndTheReturnWithItsTime) {
  Recorder service;
  AbstractUserAnalytics user(service);
  Enter<IUserAnalytics>(user);
  // The platform gives this answer twice; one application_start must come of it.
  Standins::SetAnswer("UserData.getAllData", ReadJson(R"({ "carrier": "Dune", "twice": true })"));
  Get<IUserAnalyticsService>().SendUserInfo();
  EXPECT_EQ(service.Take(), Lines{});
  Frame::Run(5);
  const Lines sent = service.Take();
  ASSERT_EQ(sent.size(), 1u);
  ASSERT_TRUE(sent[0].starts_with("application_start! "));
  // 19 is the length of the prefix checked above, with its "!" and the space; the JSON begins
  // after it.
  const Value facts = ReadJson(sent[0].substr(19));
  EXPECT_EQ(facts["conn_carrier"].Text(), "Dune");
  EXPECT_EQ(facts["is_rooted"].Text(), "False");
  EXPECT_EQ(facts["volume_music_value"].Text(), "1.00");
  for (const char* unknown : {"storage_sd_free", "storage_sd_total", "is_gdpr_zone"}) EXPECT_FALSE(facts.Find(unknown));

  Frame::PauseApp(true);
  Clock::SetUtc(Clock::Utc() + 12.504);
  Frame::PauseApp(false);
  EXPECT_EQ(service.Take(), Lines{R"(app_fg {"time_in_bg":12.5})"});
}

TEST_F(UserEvents, AnIdIsKnownAgainByItsStoredHash) {
  struct Ids : AbstractUserIdAnalytics {
    std::string SaveKeyPrefix() const override { return "Test"; }
    void SendFirebaseID(const std::string&) override { ADD_FAILURE(); }
    void SendAppsFlyerID(const std::string& id) override { Seen.push_back(CheckDataForChanges(id, "Id")); }
    std::vector<DataStatus> Seen;
  } ids;
  Enter<IUserIdAnalytics>(ids);
  Get<IUserAnalyticsService>();
  // The second "a" does not get as far as the analytics: three calls here leave two entries, New
  // and Changed.
  for (const char* id : {"a", "a", "b"}) Get<UserInfo>().SetAppsFlyerID(id);
  // Goes past UserInfo, which would hold back a repeated id, so that the stored hash alone must
  // tell that "b" is known.
  ids.SendAppsFlyerID("b");  // as at the next start
  EXPECT_EQ(ids.Seen, (std::vector{DataStatus::New, DataStatus::Changed, DataStatus::NoChanges}));
}

}  // namespace
