#pragma once

#include "progression/notifications/IPushNotificationsPlatform.h"

// Notifications with a channel, a permission and numbers, as engine/device/Platform.h offers them.
class PushNotificationsAndroid : public IPushNotificationsPlatform, public engine::Referable {
 public:
  static constexpr const char* NotificationChannelId = "default_channel";
  static constexpr int PermissionRequestTimeout = 15;  // seconds; without an answer by then there is no permission

  bool IsPermissionGranted() const override { return _isPermissionGranted; }
  bool IsRunning() const override { return _isRunning; }
  void Run() override;
  Routine RequestPermissionIE() override;
  void ClearAllNotifications() override;
  void ScheduleNotification(const std::string& identifier, const std::string& title, const std::string& message,
                            double fireTime, const std::string& payload, bool repeats, const std::string& iconSmall,
                            const std::string& iconLarge) override;

  static int GetStableId(std::string_view identifier);  // the same in every run, never below 0; throws for a blank one

 private:
  bool _isPermissionGranted = false, _isRunning = false;
};
