#include "progression/notifications/NextDayPushes.h"

#include <ctime>

#include "engine/device/Platform.h"

using engine::NotificationPermission;
using engine::Platform;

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

// --- the device's notifications --------------------------------------------------------------------------------------
namespace {

constexpr std::string_view Channel = "default_channel";
constexpr int PermissionRequestTimeout = 15;  // seconds

// What comes from outside the program is kept short and free of control characters.
void LogPayload(const engine::LocalNotification& notification) {
  std::string text = notification.Payload.substr(0, 200);
  std::erase_if(text, [](char letter) { return uint8_t(letter) < ' '; });
  if (!text.empty()) Log::Info("Push: payload=" + text);
}

}  // namespace

void PushNotificationsController::Initialize() { _isInitialized = true; }

Routine PushNotificationsController::RequestPermissionIE() {
  if (!_isInitialized) co_return;
  Platform::Current().RequestNotificationPermission();
  double end = Clock::Live() + PermissionRequestTimeout;
  co_await Until([end] {
    return Platform::Current().GetNotificationPermission() != NotificationPermission::Pending || Clock::Live() >= end;
  });
  NotificationPermission permission = Platform::Current().GetNotificationPermission();
  if (permission == NotificationPermission::Pending) {
    Log::Warning(format("Push: permission request timed out after {} seconds", PermissionRequestTimeout));
    co_return;
  }
  static constexpr std::string_view Names[] = {"NotRequested",       "Allowed",        "Denied",
                                               "DeniedDontAskAgain", "RequestPending", "NotificationsBlockedForApp"};
  _isPermissionGranted = permission == NotificationPermission::Allowed;
  Log::Info(format("Push Request: {}", Names[int(permission)]));
}

void PushNotificationsController::RunNotifications() {
  if (_isRun) return;
  if (!_isInitialized) return Log::Info("Push: Not initialized");
  if (!_isPermissionGranted) return Log::Info("Push: Permission not granted");
  if (!Platform::Current().HasChannel(std::string(Channel)))
    Platform::Current().AddChannel({.Id = std::string(Channel),
                                    .Name = "Default Channel",
                                    .Description = "General notifications",
                                    .Importance = 4,
                                    .ShowBadge = false,
                                    .Lights = true,
                                    .Vibration = true});
  Platform::Current().Delivered.Add(this, &LogPayload);
  _isRun = true;
  Log::Info("Push: Running");
}

void PushNotificationsController::ClearAllNotifications() {
  if (!_isInitialized) return;
  Platform::Current().CancelAllNotifications();
  Log::Info("Push: Notifications removed");
}

void PushNotificationsController::ScheduleNotification(const PushNotificationDataSO* data, double fireTime,
                                                       std::string_view payload, bool repeats) {
  if (!data || !_isInitialized || !_isPermissionGranted) return;
  if (data->Key.find_first_not_of(" \t\r\n") == std::string::npos)
    return Log::Error("Push: identifier is null or empty", data);
  int number = GetStableId(data->Key);
  if (Platform::Current().StatusOf(number) != engine::NotificationStatus::Unknown) Platform::Current().Cancel(number);
  Platform::Current().Schedule({.Number = number,
                                .Channel = std::string(Channel),
                                .Title = data->Title,
                                .Text = data->Message,
                                .Payload = std::string(payload),
                                .IconSmall = data->IconSmall,
                                .IconLarge = data->IconLarge,
                                .Time = fireTime,
                                .Repeats = repeats});
  char when[32];
  auto seconds = time_t(fireTime);
  std::strftime(when, sizeof when, "%Y-%m-%d %H:%M:%S", std::localtime(&seconds));
  Log::Info(format("Уведомление '{}' запланировано на {} (ID: {}, Повтор: {}).", data->Title, when, data->Key,
                   repeats ? "True" : "False"));
}

int PushNotificationsController::GetStableId(std::string_view identifier) {
  if (identifier.find_first_not_of(" \t\r\n") == std::string::npos)
    throw std::invalid_argument("A notification needs an identifier");
  uint32_t hash = 2166136261;  // FNV-1a over the text's UTF-16 units
  auto add = [&hash](uint32_t unit) { hash = (hash ^ unit) * 16777619; };
  for (size_t i = 0; i < identifier.size();) {
    auto lead = uint8_t(identifier[i++]);
    int more = lead >= 0xf0 ? 3 : lead >= 0xe0 ? 2 : lead >= 0xc0 ? 1 : 0;
    uint32_t letter = more ? lead & (0x3f >> more) : lead;
    for (; more && i < identifier.size(); --more) letter = letter << 6 | (uint8_t(identifier[i++]) & 0x3f);
    if (letter >= 0x10000) add(0xd800 + ((letter - 0x10000) >> 10));
    add(letter >= 0x10000 ? 0xdc00 + (letter & 0x3ff) : letter);
  }
  auto number = int32_t(hash);
  return number == INT32_MIN ? INT32_MAX : std::abs(number);
}

// --- the reminder ----------------------------------------------------------------------------------------------------
bool NextDayPushes::TryRegister() {
  if (_isRegistered) return false;
  Register();
  return _isRegistered;
}

void NextDayPushes::Clear() {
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
    local.tm_mday += 1;
    local.tm_hour = PushHour;
    local.tm_min = local.tm_sec = 0;
    local.tm_isdst = -1;
    when = double(std::mktime(&local));
  }
  Notifications->ScheduleNotification(push, when, "", false);
  _isRegistered = true;
}
