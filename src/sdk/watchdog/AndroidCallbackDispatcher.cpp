/*
 * Records the main thread's id when its component is created, and attaches other threads to the
 * system around a call.
 */
#include "sdk/watchdog/AndroidCallbackDispatcher.h"

#include <atomic>
#include <thread>

#include "sdk/watchdog/INativeAnrChecker.h"

static std::atomic<std::thread::id> mainThread;

void AndroidCallbackDispatcher::Initialize() {
  static Ref<Object> host;
  if (host) return;
  host = Object::Create("ANRChecker - AndroidCallbackDispatcher");
  host->KeepAcrossScenes();
  host->Add<AndroidCallbackDispatcher>();
}

void AndroidCallbackDispatcher::OnCreate() { mainThread = std::this_thread::get_id(); }

void AndroidCallbackDispatcher::CheckThreadAttach(const std::function<void()>& action) {
  const std::thread::id main = mainThread;
  // Until a main thread has been recorded, the action runs without being attached.
  if (main == std::thread::id() || main == std::this_thread::get_id()) return action();
  // Detaching in the destructor makes it happen even when the action throws.
  struct Attachment {
    Attachment() { INativeAnrChecker::AttachCurrentThread(); }
    ~Attachment() { INativeAnrChecker::DetachCurrentThread(); }
  } attachment;
  action();
}
