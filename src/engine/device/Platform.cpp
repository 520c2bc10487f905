/*
 * Gives the program one replaceable access to the desktop. The base class only records what it is
 * asked to do; DesktopPlatform passes addresses, clipboard and keyboard on to SDL and inherits the
 * rest. Notifications wait in Scheduled until a call of Update finds them due, moves them to Shown
 * and raises Delivered.
 */
#include "engine/device/Platform.h"

#include <SDL2/SDL.h>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"

namespace engine {

namespace {

class DesktopPlatform : public Platform {
 public:
  // SDL starts the browser directly: no shell reads the address.
  bool OpenUrl(const std::string& url) override {
    // Keeps the record in OpenedUrls here as well.
    Platform::OpenUrl(url);
    // SDL returns 0 on success.
    if (!SDL_OpenURL(url.c_str())) return true;
    Log::Warning(format("{} can't be opened: {}", url, SDL_GetError()));
    return false;
  }
  std::string Clipboard() override {
    char* text = SDL_GetClipboardText();
    std::string copied = text ? text : "";
    // SDL allocated the text, so it is released with SDL's own function, after the copy.
    SDL_free(text);
    return copied;
  }
  void SetClipboard(const std::string& text) override { SDL_SetClipboardText(text.c_str()); }
  void ShowKeyboard(bool shown) override { shown ? SDL_StartTextInput() : SDL_StopTextInput(); }
};

std::unique_ptr<Platform>& Holder() {
  // The holder is never deleted, so Current still works while static objects are destroyed at
  // exit.
  static auto* current = new std::unique_ptr<Platform>(std::make_unique<Platform>());
  return *current;
}

}  // namespace

Platform& Platform::Current() { return *Holder(); }
// Destroys the former platform, and with it any reference that Current gave out. Null is not
// allowed, since Current dereferences the holder.
void Platform::Use(std::unique_ptr<Platform> platform) { Holder() = std::move(platform); }
std::unique_ptr<Platform> Platform::Desktop() { return std::make_unique<DesktopPlatform>(); }

bool Platform::OpenUrl(const std::string& url) {
  OpenedUrls.push_back(url);
  return true;
}

void Platform::Vibrate(float seconds) { Vibrations.push_back(seconds); }

std::string Platform::Clipboard() { return Copied; }
void Platform::SetClipboard(const std::string& text) { Copied = text; }
void Platform::ShowKeyboard(bool) {}

void Platform::RequestNotificationPermission() { Permission = Answer; }
NotificationPermission Platform::GetNotificationPermission() { return Permission; }
bool Platform::HasChannel(const std::string& id) { return Channels.count(id) > 0; }
void Platform::AddChannel(const NotificationChannel& channel) { Channels[channel.Id] = channel; }

void Platform::Schedule(const LocalNotification& notification) {
  // A number that was delivered before counts as scheduled again.
  Shown.erase(notification.Number);
  Scheduled[notification.Number] = notification;
}

NotificationStatus Platform::StatusOf(int number) {
  // Asked first, because a repeating notification is in both lists after its first delivery.
  if (Scheduled.count(number)) return NotificationStatus::Scheduled;
  return Shown.count(number) ? NotificationStatus::Delivered : NotificationStatus::Unknown;
}

void Platform::Cancel(int number) {
  Scheduled.erase(number);
  Shown.erase(number);
}

void Platform::CancelAllNotifications() {
  Scheduled.clear();
  Shown.clear();
}

void Platform::Update() {
  for (auto at = Scheduled.begin(); at != Scheduled.end();) {
    if (at->second.Time > Clock::Utc()) {
      ++at;
      continue;
    }
    // A copy, since the entry may be erased before the listeners get it.
    LocalNotification due = at->second;
    Shown[due.Number] = due;
    // One day later, in seconds. If several days were missed, each Update delivers one of them.
    at->second.Time += 24 * 60 * 60;
    if (!due.Repeats) Scheduled.erase(at);
    // Raised only after both lists are up to date, so listeners may query, schedule or cancel.
    Delivered.Raise(due);
    // Finds the next higher number afresh instead of trusting the old iterator.
    at = Scheduled.upper_bound(due.Number);  // a listener may have changed them
  }
}

}  // namespace engine
