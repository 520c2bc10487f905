/*
 * Shows the game's notifications through engine::Platform. RequestPermissionIE has to end with
 * Allowed before IsPermissionGranted holds, and Run sets up the channel that ScheduleNotification
 * names. Scheduling turns the text identifier into a number, cancels what the platform still knows
 * under it and hands over the new one. Payloads of delivered notifications end up in the log.
 */
#include "progression/notifications/PushNotificationsAndroid.h"

#include <ctime>

#include "engine/device/Platform.h"

using engine::NotificationPermission;
using engine::Platform;

namespace {

bool IsBlank(std::string_view text) { return text.find_first_not_of(" \t\r\n") == std::string::npos; }

// What comes from outside the program is kept short and free of control characters.
void LogPayload(const engine::LocalNotification& notification) {
  std::string text = notification.Payload.substr(0, 200);
  // The cast keeps the bytes of UTF-8 letters, which as a signed char would be below the blank and
  // be dropped.
  std::erase_if(text, [](char letter) { return uint8_t(letter) < ' '; });
  if (!text.empty()) Log::Info("Push: payload=" + text);
}

}  // namespace

Routine PushNotificationsAndroid::RequestPermissionIE() {
  Platform::Current().RequestNotificationPermission();
  double end = Clock::Live() + PermissionRequestTimeout;
  // Ends with the answer or with the deadline, so the state has to be read again to tell which it
  // was.
  co_await Until([end] {
    return Platform::Current().GetNotificationPermission() != NotificationPermission::Pending || Clock::Live() >= end;
  });
  NotificationPermission permission = Platform::Current().GetNotificationPermission();
  // Without an answer _isPermissionGranted keeps its earlier value, and a later answer counts only
  // after another request.
  if (permission == NotificationPermission::Pending) {
    Log::Warning(format("Push: permission request timed out after {} seconds", PermissionRequestTimeout));
    co_return;
  }
  // Indexed by the number of the enum's value, so the order here must follow
  // NotificationPermission.
  static constexpr std::string_view Names[] = {"NotRequested",       "Allowed",        "Denied",
                                               "DeniedDontAskAgain", "RequestPending", "NotificationsBlockedForApp"};
  _isPermissionGranted = permission == NotificationPermission::Allowed;
  Log::Info(format("Push Request: {}", Names[int(permission)]));
}

void PushNotificationsAndroid::Run() {
  // Without this a second call would add LogPayload once more.
  if (std::exchange(_isRunning, true)) return;
  if (!Platform::Current().HasChannel(NotificationChannelId))
    Platform::Current().AddChannel({.Id = NotificationChannelId,
                                    .Name = "Default Channel",
                                    .Description = "General notifications",
                                    .Importance = 4,
                                    .ShowBadge = false,
                                    .Lights = true,
                                    .Vibration = true});
  Platform::Current().Delivered.Add(this, &LogPayload);
}

void PushNotificationsAndroid::ClearAllNotifications() {
  Platform::Current().CancelAllNotifications();
  Log::Info("Push: Notifications removed");
}

void PushNotificationsAndroid::ScheduleNotification(const std::string& identifier, const std::string& title,
                                                    const std::string& message, double fireTime,
                                                    const std::string& payload, bool repeats,
                                                    const std::string& iconSmall, const std::string& iconLarge) {
  // Caught here because GetStableId throws for a blank identifier.
  if (IsBlank(identifier)) return Log::Error("Push: identifier is null or empty");
  int number = GetStableId(identifier);
  if (Platform::Current().StatusOf(number) != engine::NotificationStatus::Unknown) Platform::Current().Cancel(number);
  Platform::Current().Schedule({.Number = number,
                                .Channel = NotificationChannelId,
                                .Title = title,
                                .Text = message,
                                .Payload = payload,
                                .IconSmall = iconSmall,
                                .IconLarge = iconLarge,
                                .Time = fireTime,
                                .Repeats = repeats});
  char when[32];
  auto seconds = time_t(fireTime);
  std::strftime(when, sizeof when, "%Y-%m-%d %H:%M:%S", std::localtime(&seconds));
  Log::Info(format("Уведомление '{}' запланировано на {} (ID: {}, Повтор: {}).", title, when, identifier,
                   repeats ? "True" : "False"));
}

int PushNotificationsAndroid::GetStableId(std::string_view identifier) {
  if (IsBlank(identifier)) throw std::invalid_argument("Value is null or empty.");
  uint32_t hash = 2166136261;  // FNV-1a over the text's UTF-16 units
  auto add = [&hash](uint32_t unit) { hash = (hash ^ unit) * 16777619; };
  for (size_t i = 0; i < identifier.size();) {
    // Reads one UTF-8 letter: the lead byte tells how many follow, and the mask leaves its own
    // bits. For C3 A9 more is 1, the lead leaves 3, and 3 << 6 | 0x29 gives 0xE9.
    auto lead = uint8_t(identifier[i++]);
    int more = lead >= 0xf0 ? 3 : lead >= 0xe0 ? 2 : lead >= 0xc0 ? 1 : 0;
    uint32_t letter = more ? lead & (0x3f >> more) : lead;
    // Stops at the text's end even when a letter is cut short.
    for (; more && i < identifier.size(); --more) letter = letter << 6 | (uint8_t(identifier[i++]) & 0x3f);
    // A letter from 0x10000 up goes in as a surrogate pair: 0x1F600 adds 0xD83D and then 0xDE00.
    if (letter >= 0x10000) add(0xd800 + ((letter - 0x10000) >> 10));
    add(letter >= 0x10000 ? 0xdc00 + (letter & 0x3ff) : letter);
  }
  auto number = int32_t(hash);
  // INT32_MIN has no positive counterpart in an int, so abs must not see it.
  return number == INT32_MIN ? INT32_MAX : std::abs(number);
}
