/*
 * Drives the push controller from its start to a scheduled reminder and checks the hour at which
 * it is due. The controller has to be initialized and then given permission before NextDayPushes
 * can register anything, and the first test walks through these states in that order. The time
 * zone and the clock are set by hand, so the expected times are exact.
 */
#include <gtest/gtest.h>

#include <ctime>

#include "engine/device/Platform.h"
#include "progression/notifications/NextDayPushes.h"
#include "progression/notifications/PushNotificationsAndroid.h"
#include "tests/World.h"

namespace {

TEST(NextDayPushes, RemindOnceOnTheNextEvening) {
  // POSIX writes the offset with its sign reversed: UTC-3 is a zone east of Greenwich.
  setenv("TZ", "UTC-3", 1);  // three hours ahead
  tzset();
  Scenes::Open(
      R"({ "objects": [ { "name": "Push", "components": [ { "type": "PushNotificationsController" }, { "type": "NextDayPushes", "Notifications": "." } ] } ] })");
  auto* front = Scenes::FindFirst<PushNotificationsController>();
  auto* reminder = Scenes::FindFirst<NextDayPushes>();
  auto* text = static_cast<PushNotificationDataSO*>(Types::Of<PushNotificationDataSO>().Make());
  text->Key = "abc";
  text->Message = "Come back";
  reminder->PushList = {text};
  LogCatcher log;
  front->RunNotifications();
  EXPECT_TRUE(log.Has("Push: Not initialized"));
  front->Initialize();
  front->RunNotifications();
  EXPECT_TRUE(log.Has("Push: Permission not granted"));
  EXPECT_FALSE(reminder->TryRegister());
  front->StartRoutine(front->RequestPermissionIE());
  Frame::Run(2);
  front->RunNotifications();

  // Local midnight in UTC seconds: the zone is three hours ahead, so its day 20000 begins three
  // hours before the UTC one.
  constexpr double Day = 24 * 3600, Midnight = 20000 * Day - 3 * 3600;  // there
  struct Case {
    double Left, Reminded;
  };
  // The day is counted by the local calendar. Leaving at 23:30 gives 20:00 the next day, 20.5
  // hours later; leaving at 00:10 also skips the evening of that same day.
  for (Case each :
       {Case{Midnight + 23.5 * 3600, Midnight + Day + 20 * 3600}, {Midnight + 600, Midnight + Day + 20 * 3600}}) {
    // A second TryRegister is refused until Clear, so each round has to begin with it.
    reminder->Clear();
    Clock::SetUtc(each.Left);
    EXPECT_TRUE(reminder->TryRegister());
    EXPECT_FALSE(reminder->TryRegister());
    ASSERT_EQ(Platform::Current().Scheduled.size(), 1u);
    EXPECT_EQ(Platform::Current().Scheduled.at(440920331).Time, each.Reminded);
    EXPECT_EQ(Platform::Current().Scheduled.at(440920331).Text, "Come back");
  }
}

TEST(NextDayPushes, GiveUpOnAPermissionThatNobodyGives) {
  Platform::Current().Answer = NotificationPermission::Pending;
  Scenes::Open(R"({ "objects": [ { "name": "Push", "components": [ { "type": "PushNotificationsController" } ] } ] })");
  auto* front = Scenes::FindFirst<PushNotificationsController>();
  front->Initialize();
  LogCatcher log;
  front->StartRoutine(front->RequestPermissionIE());
  RunFor(14.9f);
  // The limit is approached from both sides: silence at 14.9 seconds, the message by 15.1.
  EXPECT_TRUE(log.Messages.empty());
  RunFor(0.2f);
  EXPECT_TRUE(log.Has("timed out after 15 seconds"));
  EXPECT_FALSE(front->IsPermissionGranted());
}

TEST(PushNotificationsAndroid, NumbersAreTheSameOnEveryDevice) {
  // The first number is also the key under which the reminder above is scheduled, since its Key is
  // "abc".
  EXPECT_EQ(PushNotificationsAndroid::GetStableId("abc"), 440920331);
  EXPECT_EQ(PushNotificationsAndroid::GetStableId("a"), 468965076);
  EXPECT_THROW(PushNotificationsAndroid::GetStableId(" "), std::invalid_argument);
}

}  // namespace
