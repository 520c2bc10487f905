#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Event.h"

namespace engine {

// A message that the system shows at its time, also when the program has ended.
struct LocalNotification {
  int Number = 0;  // a second one with the same number replaces the first
  std::string Channel{};
  std::string Title{}, Text{};
  std::string Payload{};  // handed back when the person taps on it
  std::string IconSmall{}, IconLarge{};
  double Time = 0;       // Clock::Utc
  bool Repeats = false;  // every day
};

// How the system treats a group of notifications.
struct NotificationChannel {
  std::string Id{}, Name{}, Description{};
  int Importance = 3;  // 0 none, 2 low, 3 usual, 4 high
  bool BypassDoNotDisturb = false, ShowBadge = true, Lights = false, Vibration = false;
  int LockScreen = 1;  // 1 shown there, 0 without its text, -1 hidden
};

enum class NotificationPermission { NotRequested, Allowed, Denied, DeniedForGood, Pending, Blocked };
enum class NotificationStatus { Unavailable = -1, Unknown, Scheduled, Delivered };

// What only the system outside the program can do. A phone's system gets a class of its own below this one. This one
// shows nothing and remembers what it was asked for: it serves tests, runs without a window and, for what a desktop
// lacks, that.
class Platform {
 public:
  static Platform& Current();
  static void Use(std::unique_ptr<Platform> platform);
  static std::unique_ptr<Platform> Desktop();  // with the system's browser and clipboard

  virtual ~Platform() = default;
  virtual bool OpenUrl(const std::string& url);  // for Device::OpenUrl, which checks the address
  virtual void Vibrate(float seconds);
  virtual std::string Clipboard();
  virtual void SetClipboard(const std::string& text);
  virtual void ShowKeyboard(bool shown);  // the one on a phone's screen

  virtual void RequestNotificationPermission();
  virtual NotificationPermission GetNotificationPermission();
  virtual bool HasChannel(const std::string& id);
  virtual void AddChannel(const NotificationChannel& channel);
  virtual void Schedule(const LocalNotification& notification);
  virtual NotificationStatus StatusOf(int number);
  virtual void Cancel(int number);
  virtual void CancelAllNotifications();      // those on show too
  virtual void Update();                      // once a frame
  Event<const LocalNotification&> Delivered;  // while the program runs

  // What this class remembers. Tests may change the permission, and the answer to the next request for it.
  std::vector<std::string> OpenedUrls;
  std::vector<float> Vibrations;
  std::string Copied;
  std::map<std::string, NotificationChannel> Channels;
  std::map<int, LocalNotification> Scheduled, Shown;  // by number
  NotificationPermission Permission = NotificationPermission::NotRequested, Answer = NotificationPermission::Allowed;
};

}  // namespace engine
