/*
 * Checks what the engine asks of the device it runs on: opening addresses, facts about memory and
 * processor, notifications and the screen. The platform used here keeps a list of opened
 * addresses, and time is moved by setting the clock, so nothing has to be waited for.
 * Notifications are handed out while a frame runs, not when the clock is set.
 */
#include "engine/device/Device.h"

#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/device/Platform.h"
#include "engine/device/Screen.h"
#include "tests/World.h"

TEST(Device, OpensOnlyWebAddresses) {
  // Only http and https pass, in either case of letters, and only with a host. Spaces, quotes,
  // backticks and line breaks are refused even behind a good beginning.
  struct Case {
    const char* Url;
    bool Opens;
  } cases[] = {
      {"https://example.com/privacy?a=1&b=%20#top", true},
      {"HTTP://example.com", true},
      {"example.com", false},
      {"file:///etc/passwd", false},
      {"javascript:alert(1)", false},
      {"https://", false},
      {"https:///path", false},
      {"https://example.com/ --help", false},
      {"https://example.com/\"; rm -rf ~", false},
      {"https://example.com/`id`", false},
      {"https://example.com/\nhttps://b.com", false},
      {"", false},
  };
  std::vector<std::string> opened;
  for (const Case& each : cases) {
    EXPECT_EQ(Device::OpenUrl(each.Url), each.Opens) << each.Url;
    if (each.Opens) opened.push_back(each.Url);
  }
  // The refused addresses must not have reached the platform, and the others must arrive unchanged
  // and in order.
  EXPECT_EQ(Platform::Current().OpenedUrls, opened);
}

TEST(Device, KnowsItself) {
  const DeviceFacts& facts = Device::Facts();
  EXPECT_GT(facts.MemoryMb, 100);
  EXPECT_GE(facts.CpuCores, 1);
  EXPECT_FALSE(facts.System.empty());
  EXPECT_FALSE(facts.GpuName) << "nothing draws here";
  EXPECT_GT(Device::UsedMemoryMb(), 0);
  EXPECT_GT(Device::FreeMemoryMb(), 0);
  EXPECT_GT(Device::StorageFree(), 0);
}

TEST(Notifications, AreDeliveredAtTheirTime) {
  Platform& platform = Platform::Current();
  std::string delivered;
  platform.Delivered.Add(nullptr, [&](const LocalNotification& notification) { delivered += notification.Text + " "; });
  double now = Clock::Utc();
  platform.Schedule({.Number = 1, .Text = "once", .Time = now + 60});
  platform.Schedule({.Number = 2, .Text = "daily", .Time = now + 120, .Repeats = true});
  platform.Schedule({.Number = 3, .Text = "cancelled", .Time = now + 60});
  platform.Cancel(3);
  Frame::Run();
  EXPECT_EQ(platform.StatusOf(1), NotificationStatus::Scheduled);

  // Past both times, 60 s and 120 s, so one frame delivers the two in the order of their times.
  // The repeating one stays scheduled for its next turn.
  Clock::SetUtc(now + 200);
  Frame::Run();
  EXPECT_EQ(delivered, "once daily ");
  EXPECT_EQ(platform.StatusOf(1), NotificationStatus::Delivered);
  EXPECT_EQ(platform.StatusOf(2), NotificationStatus::Scheduled);
  EXPECT_EQ(platform.StatusOf(3), NotificationStatus::Unknown);

  platform.CancelAllNotifications();
  // More than a day of 86400 s later, when the daily one would be due again had it not been
  // cancelled.
  Clock::SetUtc(now + 100000);
  Frame::Run();
  EXPECT_EQ(delivered, "once daily ");
}

TEST(Screen, TellsOfChanges) {
  int changes = 0;
  Screen::Changed.Add(nullptr, [&] { ++changes; });
  Screen::SetSize(540, 960);
  // The same size again is no change and must not be told.
  Screen::SetSize(540, 960);
  EXPECT_EQ(changes, 1);
  // As long as no safe area is set, it is the whole screen.
  EXPECT_EQ(Screen::SafeArea(), (Rect{0, 0, 540, 960}));
  Screen::SetSafeArea({0, 0, 540, 900});
  EXPECT_EQ(changes, 2);
  EXPECT_EQ(Screen::SafeArea().height, 900);
  EXPECT_EQ(Screen::Dpi(), 160) << "0 is unknown";
}
