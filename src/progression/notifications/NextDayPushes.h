#pragma once

#include "progression/notifications/IPushNotificationsPlatform.h"

// The text of one notification.
class PushNotificationDataSO : public DataAsset {
 public:
  std::string Key;  // a later notification with the same one takes its place
  std::string Title, Message, Subtitle;
  std::string IconSmall, IconLarge;

  static void Describe(Type<PushNotificationDataSO>& type);
};

// Sends notifications through the device, once it was started and the player allows them.
class PushNotificationsController : public Component {
 public:
  void Initialize();
  Routine RequestPermissionIE();  // gives up after 15 seconds without an answer
  void RunNotifications();

  bool IsInitialized() const { return _platform != nullptr; }
  bool IsRun() const { return _isRun; }
  bool IsPermissionGranted() const { return _platform && _platform->IsPermissionGranted(); }
  void ScheduleNotification(const PushNotificationDataSO* data, double fireTime, const std::string& payload,
                            bool repeats);  // Unix seconds
  void ClearAllNotifications();

 private:
  std::unique_ptr<IPushNotificationsPlatform> _platform;
  bool _isRun = false;
};

// Reminds the player on the evening of the next day.
class NextDayPushes : public Component {
 public:
  Ref<PushNotificationsController> Notifications;
  int PushHour = 20;                                  // local time
  bool DevMode = false;                               // after two minutes instead
  std::vector<Ref<PushNotificationDataSO>> PushList;  // one is drawn

  bool TryRegister();  // once in a run; whether a reminder is scheduled now
  void Clear();        // takes back what was scheduled

  static void Describe(Type<NextDayPushes>& type);

 private:
  void Register();

  bool _isRegistered = false;
};
