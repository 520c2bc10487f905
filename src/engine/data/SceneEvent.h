#pragma once

#include "engine/base/Event.h"
#include "engine/data/Type.h"

namespace engine {

// The calls that scene data binds to an event, in their order. In content:
//   "Lowered": [ { "target": "/Guards/First", "call": "StartBot" },
//                { "target": "Lamp:Light", "call": "SetEnabled", "value": true } ]
// Without a value the operation gets the event's own arguments, as many as it takes.
class SceneCalls {
 public:
  // Binds an operation of an object or component. Throws with a text when there is no such operation or it doesn't fit.
  void Bind(Referable* target, std::string_view operation, std::optional<Value> value = {});
  bool Bound() const { return _calls != nullptr; }

 protected:
  explicit SceneCalls(std::span<const Kind* const> (*arguments)()) : _arguments(arguments) {}
  void CallAll(const void* const* arguments) const;

 private:
  friend void ReadCalls(SceneCalls&, const Value&, const Reading&);
  friend void MoveCalls(SceneCalls&, Referable* (*)(void*, Referable*), void*);
  struct Call {
    Ref<Referable> Target;
    const engine::Operation* Operation = nullptr;
    std::vector<std::shared_ptr<void>> Constants;  // authored arguments, of the operation's own types
  };
  void Take(std::vector<Call> calls);

  std::span<const Kind* const> (*_arguments)();
  std::shared_ptr<const std::vector<Call>> _calls;  // never changed, only replaced: a raise walks it without a copy
};

// Calls one operation with arguments of the given kinds; numbers and references are converted. Throws when they don't
// fit.
void CallOperation(Referable* target, const Operation& operation, std::span<const Kind* const> kinds,
                   const void* const* arguments);
// Calls one with arguments read from values, as the console and scripts do. Paths start from base.
void CallOperation(Referable* target, const Operation& operation, std::span<const Value> arguments,
                   Object* base = nullptr);

// An event that scene data binds as well: its calls come first, code's listeners after them in the order added.
template <class... Args>
class SceneEvent : public SceneCalls, private Event<Args...> {
 public:
  SceneEvent() : SceneCalls(&detail::KindsOf<Args...>) {}

  using Event<Args...>::Add;
  using Event<Args...>::Remove;
  using Event<Args...>::Clear;  // code's listeners only

  void Raise(Args... args) const {
    if (Bound()) {
      std::tuple<typename detail::Argument<Args>::Stored...> stored{args...};
      std::apply(
          [this](const auto&... each) {
            const void* pointers[] = {&each..., nullptr};
            CallAll(pointers);
          },
          stored);
    }
    Event<Args...>::Raise(args...);
  }
};

}  // namespace engine
