/*
 * Keeps those that wait in a list sorted by priority. One routine, started in OnCreate, takes the
 * front entry, gives it the screen and waits for its callback. The static calls reach the list
 * through _instance. Current and IsBusy are set by the routine and cleared by Release, which also
 * ends a turn that is still running.
 */
#include "core/attention/AttentionController.h"

Ref<AttentionController> AttentionController::_instance;

void AttentionController::Describe(Type<AttentionController>& type) {
  type.Field("NextRequestDelay", &AttentionController::NextRequestDelay);
  type.Field("DelayAfterSceneLoad", &AttentionController::DelayAfterSceneLoad);
}

void AttentionController::OnCreate() {
  if (_instance) return Object::Destroy(Self());
  _instance = this;
  Scenes::Loaded.Add(this, &AttentionController::OnSceneLoaded);
  StartRoutine(ServeIE());
}

void AttentionController::OnDestroy() {
  // A second controller destroys itself in OnCreate and must not reset the static state of the
  // first.
  if (_instance != this) return;
  _instance = nullptr;
  IsProcessing = IsPaused = false;
  Release();
}

// --- the queue -------------------------------------------------------------------------------------------------------
bool AttentionController::IsExists() {
  if (!_instance) Log::Error("AttentionController Not Exists");
  return bool(_instance);
}

// Goes in before the first entry with a greater number, so equals keep their order: a 100 added to
// 100, 200 lands second.
void AttentionController::Register(IAttentionRequest* handler) {
  if (!IsExists()) return;
  auto entry = std::make_shared<AttentionEntry>(AttentionEntry{handler, handler->Priority()});
  auto& queue = _instance->_queue;
  queue.insert(
      std::find_if(queue.begin(), queue.end(), [&](const auto& other) { return other->Priority > entry->Priority; }),
      entry);
}

// Silent without a controller, which may be destroyed before the requests are.
void AttentionController::Unregister(IAttentionRequest* handler) {
  if (!_instance) return;
  std::erase_if(_instance->_queue, [handler](const auto& entry) { return entry->Handler == handler; });
  if (Current == handler) Release();
}

void AttentionController::ClearQueue() {
  if (!IsExists()) return;
  _instance->_queue.clear();
  Release();
}

int AttentionController::GetQueueCount() { return IsExists() ? int(_instance->_queue.size()) : 0; }

// A handler that is no Component leaves a null in its place, so positions match the queue.
std::vector<Ref<Object>> AttentionController::GetQueueSnapshot() {
  std::vector<Ref<Object>> objects;
  if (!IsExists()) return objects;
  for (const auto& entry : _instance->_queue) {
    auto* component = dynamic_cast<Component*>(entry->Handler.Get());
    objects.push_back(component ? component->Self() : nullptr);
  }
  return objects;
}

bool AttentionController::IsQueued(const std::shared_ptr<AttentionEntry>& entry) const {
  return std::find(_queue.begin(), _queue.end(), entry) != _queue.end();
}

// --- serving ---------------------------------------------------------------------------------------------------------
Routine AttentionController::ServeIE() {
  for (IsProcessing = true;;) {
    // Priority 0 skips the delay after a scene load, yet IsPaused holds it back like the others.
    if (IsPaused || _queue.empty() || (_queue.front()->Priority > 0 && IsSceneDelayActive())) {
      Release();
      co_await NextFrame();
      continue;
    }
    const std::shared_ptr<AttentionEntry> entry = _queue.front();
    while (entry->Handler && IsQueued(entry) && !entry->Handler->CanRequestAttention()) co_await NextFrame();
    if (!entry->Handler) std::erase(_queue, entry);
    if (_queue.empty() || _queue.front() != entry) continue;  // gone, or a more urgent one has come

    // It may end or register again within the call, so it leaves the queue first.
    _queue.erase(_queue.begin());
    IsBusy = true;
    Current = entry->Handler;
    // Shared with the callback, which may still be called after Unregister or ClearQueue has ended
    // this turn; it then sets a flag that nobody reads.
    auto completed = std::make_shared<bool>(false);
    try {
      entry->Handler->RequestFocus([completed] { *completed = true; });
    } catch (...) {
      Log::Caught(this);
      *completed = true;  // what failed to show itself never calls back
    }
    while (!*completed && Current && Current == entry->Handler) co_await NextFrame();
    Release();
    if (!_queue.empty() && _queue.front()->Priority > 0) co_await Seconds(NextRequestDelay);
  }
}
