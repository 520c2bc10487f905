#pragma once

#include <cstring>
#include <functional>
#include <memory>
#include <type_traits>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Ref.h"

namespace engine {

// An ordered list of listeners that code adds. Raising walks the list as it stood when the raise began. A listener that
// belongs to an object, component or asset ends with it, also in the middle of a raise. An error that leaves a listener
// is logged and ends that listener's call only. A copy starts without listeners.
template <class... Args>
class Event {
 public:
  Event() = default;
  Event(const Event&) {}
  Event& operator=(const Event&) { return *this; }

  // Calls a method. Removing what isn't there does nothing; what was added twice is called twice, and the later one is
  // removed first.
  template <class T, class C, class... P>
  void Add(T* owner, void (C::*method)(P...)) {
    Listener listener{[owner, method](Args... args) { (static_cast<C*>(owner)->*method)(args...); }, OwnerOf(owner),
                      Key(owner, method), 0};
    Append(std::move(listener));
  }
  template <class T, class C, class... P>
  void Remove(T* owner, void (C::*method)(P...)) {
    Erase([key = Key(owner, method)](const Listener& listener) { return listener.Method == key; });
  }

  // Calls a function, as long as owner lives (null: until it is removed). The number removes it again.
  int Add(Referable* owner, std::function<void(Args...)> function) {
    static int last = 0;
    Append({std::move(function), OwnerOf(owner), {}, ++last});
    return last;
  }
  void Remove(int number) {
    Erase([number](const Listener& listener) { return number && listener.Number == number; });
  }
  void Clear() { _listeners = nullptr; }
  bool Empty() const { return !_listeners || _listeners->empty(); }

  void Raise(Args... args) const {
    if (Empty()) return;
    std::shared_ptr<const std::vector<Listener>> listeners = _listeners;
    for (const Listener& listener : *listeners) {
      if (listener.Owner.Id() && !listener.Owner) continue;
      try {
        listener.Call(args...);
      } catch (...) {
        Log::Caught(listener.Owner.Get());
      }
    }
  }

 private:
  struct MethodKey {
    const void* Owner = nullptr;
    char Method[2 * sizeof(void*)] = {};
    bool operator==(const MethodKey& b) const {
      return Owner && Owner == b.Owner && !std::memcmp(Method, b.Method, sizeof Method);
    }
  };
  struct Listener {
    std::function<void(Args...)> Call;
    Ref<Referable> Owner;
    MethodKey Method;
    int Number;
  };
  using Listeners = std::vector<Listener>;

  template <class T>
  static Ref<Referable> OwnerOf(T* owner) {
    if constexpr (std::is_base_of_v<Referable, T>) return owner;
    else return nullptr;
  }
  template <class T, class M>
  static MethodKey Key(T* owner, M method) {
    MethodKey key{owner, {}};
    static_assert(sizeof method <= sizeof key.Method);
    std::memcpy(key.Method, &method, sizeof method);
    return key;
  }
  // A list that a raise is walking is never changed: the change goes into a copy.
  Listeners& Own() {
    if (!_listeners) _listeners = std::make_shared<Listeners>();
    else if (_listeners.use_count() > 1) _listeners = std::make_shared<Listeners>(*_listeners);
    return *_listeners;
  }
  void Append(Listener listener) {
    Listeners& all = Own();
    std::erase_if(all, [](const Listener& old) { return old.Owner.Id() && !old.Owner; });
    all.push_back(std::move(listener));
  }
  template <class Match>
  void Erase(Match match) {
    if (Empty()) return;
    Listeners& all = Own();
    for (auto at = all.end(); at != all.begin();)
      if (match(*--at)) {
        all.erase(at);
        return;
      }
  }

  std::shared_ptr<Listeners> _listeners;
};

}  // namespace engine
