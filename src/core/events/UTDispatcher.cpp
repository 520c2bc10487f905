/*
 * Carries actions from any thread to the dispatcher's frame through one locked queue. Enqueuing
 * needs a registered instance, but actions already queued survive its destruction and wait for the
 * next dispatcher.
 */
#include "core/events/UTDispatcher.h"

#include <deque>
#include <mutex>
#include <stdexcept>

namespace {

// All dispatchers serve one queue, which outlives them.
struct Queue {
  std::mutex Mutex;
  std::deque<std::function<void()>> Actions;

  // The lock ends before the action runs, so an action can enqueue more without a deadlock.
  bool Take(std::function<void()>& action) {
    std::lock_guard lock(Mutex);
    if (Actions.empty()) return false;
    action = std::move(Actions.front());
    Actions.pop_front();
    return true;
  }
};

Queue& TheQueue() {
  static auto* queue = new Queue;
  return *queue;
}

}  // namespace

std::atomic<UTDispatcher*> UTDispatcher::_instance = nullptr;

void UTDispatcher::Describe(Type<UTDispatcher>& type) { type.Field("DontDestroy", &UTDispatcher::DontDestroy); }

UTDispatcher& UTDispatcher::Instance() {
  UTDispatcher* instance = _instance;
  if (!instance) throw std::runtime_error("UTDispatcher not found");
  return *instance;
}

void UTDispatcher::EnqueueInternal(std::function<void()> action) {
  Queue& queue = TheQueue();
  std::lock_guard lock(queue.Mutex);
  queue.Actions.push_back(std::move(action));
}

void UTDispatcher::OnCreate() {
  // The first dispatcher stays registered; a later one doesn't replace it.
  if (_instance) return;
  _instance = this;
  if (DontDestroy) Self()->KeepAcrossScenes();
}

void UTDispatcher::OnDestroy() {
  if (_instance == this) _instance = nullptr;
}

void UTDispatcher::OnFrame() {
  // A std::exception from one action is logged, and the actions behind it still run.
  for (std::function<void()> action; TheQueue().Take(action);) try {
      action();
    } catch (const std::exception& problem) {
      Log::Info(problem.what());
    }
}
