#pragma once

#include "Common.h"

// How a system shows the game's notifications.
class IPushNotificationsPlatform {
 public:
  virtual ~IPushNotificationsPlatform() = default;
  virtual bool IsPermissionGranted() const = 0;
  virtual bool IsRunning() const = 0;
  virtual void Run() = 0;
  virtual Routine RequestPermissionIE() = 0;
  virtual void ClearAllNotifications() = 0;  // those on show too
  // In the place of an earlier one with that identifier. fireTime: Unix seconds; repeats: every day.
  virtual void ScheduleNotification(const std::string& identifier, const std::string& title, const std::string& message,
                                    double fireTime, const std::string& payload, bool repeats,
                                    const std::string& iconSmall, const std::string& iconLarge) = 0;
};

// For a system that has none.
class PushNotificationsNone : public IPushNotificationsPlatform {
 public:
  bool IsPermissionGranted() const override { return false; }
  bool IsRunning() const override { return false; }
  void Run() override {}
  Routine RequestPermissionIE() override { co_return; }
  void ClearAllNotifications() override {}
  void ScheduleNotification(const std::string&, const std::string&, const std::string&, double, const std::string&,
                            bool, const std::string&, const std::string&) override {}
};
