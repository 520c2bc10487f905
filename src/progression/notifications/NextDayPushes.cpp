/*
 * Passes notification requests on to the device's platform and schedules one reminder for the next
 * day. Initialize comes first, then RequestPermissionIE and RunNotifications; until these have
 * succeeded Register does nothing. TryRegister then has a text drawn and a time worked out, and
 * both go down through the controller. The registered flag lives in memory alone.
 */
#include "progression/notifications/NextDayPushes.h"

#include <ctime>

#include "progression/notifications/PushNotificationsAndroid.h"

void PushNotificationDataSO::Describe(Type<PushNotificationDataSO>& type) {
  type.Base<DataAsset>();
  type.Field("Key", &PushNotificationDataSO::Key);
  type.Field("Title", &PushNotificationDataSO::Title);
  type.Field("Message", &PushNotificationDataSO::Message);
  type.Field("Subtitle", &PushNotificationDataSO::Subtitle);
  type.Field("IconSmall", &PushNotificationDataSO::IconSmall);
  type.Field("IconLarge", &PushNotificationDataSO::IconLarge);
}

void NextDayPushes::Describe(Type<NextDayPushes>& type) {
  type.Field("Notifications", &NextDayPushes::Notifications);
  type.Field("PushHour", &NextDayPushes::PushHour);
  type.Field("DevMode", &NextDayPushes::DevMode);
  type.Field("PushList", &NextDayPushes::PushList);
}

// --- the front -------------------------------------------------------------------------------------------------------
void PushNotificationsController::Initialize() {
  if (!_platform) _platform = std::make_unique<PushNotificationsAndroid>();
}

Routine PushNotificationsController::RequestPermissionIE() {
  if (_platform) co_await _platform->RequestPermissionIE();
}

void PushNotificationsController::RunNotifications() {
  if (_isRun) return;
  if (!IsInitialized()) return Log::Info("Push: Not initialized");
  if (!IsPermissionGranted()) return Log::Info("Push: Permission not granted");
  _platform->Run();
  // Set last, so that a call refused for want of a platform or a permission can be made again.
  _isRun = true;
  Log::Info("Push: Running");
}

void PushNotificationsController::ClearAllNotifications() {
  if (_platform) _platform->ClearAllNotifications();
}

void PushNotificationsController::ScheduleNotification(const PushNotificationDataSO* data, double fireTime,
                                                       const std::string& payload, bool repeats) {
  // The permission check also covers a missing platform, so the call below needs no check of its
  // own.
  if (!data || !IsPermissionGranted()) return;
  _platform->ScheduleNotification(data->Key, data->Title, data->Message, fireTime, payload, repeats, data->IconSmall,
                                  data->IconLarge);
}

// --- the reminder ----------------------------------------------------------------------------------------------------
bool NextDayPushes::TryRegister() {
  if (_isRegistered) return false;
  Register();
  return _isRegistered;
}

void NextDayPushes::Clear() {
  // Takes away all of the platform's notifications, not just the reminder, and lets TryRegister
  // schedule again.
  Notifications->ClearAllNotifications();
  _isRegistered = false;
}

void NextDayPushes::Register() {
  if (!Notifications || !Notifications->IsRun() || !Notifications->IsPermissionGranted() || PushList.empty()) return;
  const PushNotificationDataSO* push = PushList[size_t(Random::Range(0, int(PushList.size())))].Get();
  double when = Clock::Utc() + 120;
  if (!DevMode) {
    auto now = time_t(Clock::Utc());
    std::tm local = *std::localtime(&now);
    // A day past the month's end is fine, since mktime carries it over: 32 January becomes 1
    // February. At 01:00 on the 5th the reminder still goes to the 6th.
    local.tm_mday += 1;
    local.tm_hour = PushHour;
    local.tm_min = local.tm_sec = 0;
    // Lets mktime find out whether summer time holds on that day; today's flag could put the hour
    // off by one.
    local.tm_isdst = -1;
    when = double(std::mktime(&local));
  }
  Notifications->ScheduleNotification(push, when, "", false);
  _isRegistered = true;
}
