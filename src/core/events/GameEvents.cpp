/*
 * Lets content listen to typed game events by name. A table pairs each name with functions that
 * pack the event's arguments into std::any values, and a listener looks up its key's name there
 * when enabled. It keeps the entry and the subscription number until it is disabled, since both
 * are needed to unsubscribe.
 */
#include "core/events/GameEvents.h"

#include "engine/data/Problems.h"

namespace {

template <auto* event>
struct Bridge;
// The event is a template argument, so each one gets its own static functions and the table can
// hold plain function pointers.
template <class... Args, Event<Args...>* event>
struct Bridge<event> {
  static constexpr int Count = sizeof...(Args);
  static int Subscribe(Component* owner, std::function<void(std::span<const std::any>)> handler) {
    return event->Add(owner, [handler = std::move(handler)](Args... args) {
      // The values live only during the call; a handler must copy what it keeps.
      const std::array<std::any, Count> values{std::any(std::move(args))...};
      handler(values);
    });
  }
  static void Unsubscribe(int number) { event->Remove(number); }
};

template <auto* event>
constexpr GameEvents::Entry Named(std::string_view name) {
  return {name, Bridge<event>::Count, &Bridge<event>::Subscribe, &Bridge<event>::Unsubscribe};
}

// Find compares these names exactly, and an event without a row here can't be found by name.
constexpr GameEvents::Entry Entries[] = {
    Named<&GameEvents::PlayerDead>("PlayerDead"),
    Named<&GameEvents::HitToPlayerWithDamage>("HitToPlayerWithDamage"),
    Named<&GameEvents::PlayerShoot>("PlayerShoot"),
    Named<&GameEvents::HealthItemUsed>("HealthItemUsed"),
    Named<&GameEvents::ActorHeadshotted>("ActorHeadshotted"),
    Named<&GameEvents::ActorDead>("ActorDead"),
    Named<&GameEvents::StartLevel>("StartLevel"),
    Named<&GameEvents::WinLevel>("WinLevel"),
    Named<&GameEvents::FailLevel>("FailLevel"),
    Named<&GameEvents::LeaveLevel>("LeaveLevel"),
    Named<&GameEvents::WeaponHit>("WeaponHit"),
    Named<&GameEvents::WeaponHitWithDamage>("WeaponHitWithDamage"),
    Named<&GameEvents::Explosion>("Explosion"),
    Named<&GameEvents::ItemUpgraded>("ItemUpgraded"),
};

}  // namespace

const GameEvents::Entry* GameEvents::Find(std::string_view name) {
  for (const Entry& entry : Entries)
    if (entry.Name == name) return &entry;
  return nullptr;
}

const engine::Kind* engine::SpecialKind<std::any>::Get() {
  static const Kind kind = [] {
    Kind made = detail::BasicKind<std::any>(Shape::Special, "an event's own value");
    // A value written in content is reported as a problem at its line, because only a raised event
    // can supply one.
    made.Read = [](void*, const Value& from, const Reading& reading) {
      if (reading.Found) reading.Found->Add(from.Line, "only the event can bring this value");
    };
    made.Write = [](const void*) { return Value(); };
    return made;
  }();
  return &kind;
}

void GameEventListener::Subscribe() {
  if (!_eventKey) return Log::Error("EventKey is null", this);
  std::string_view name = _eventKey->EventName();
  if (name.empty()) return;
  const GameEvents::Entry* event = GameEvents::Find(name);
  if (!event) return Log::Error(format("Event '{}' not found in GameEvents.", name), this);
  // WeaponHitWithDamage, with three arguments, is refused here.
  if (event->ArgumentCount > 2)
    return Log::Error(format("Event '{}' has {} parameters. Supported: 0, 1, 2.", name, event->ArgumentCount), this);
  // Set only once all checks have passed, so after a failed Subscribe it stays null and
  // Unsubscribe does nothing.
  _event = event;
  _subscription = event->Subscribe(this, [this](std::span<const std::any> values) {
    // An event without arguments still raises the response, with an empty std::any.
    if (values.size() == 2) _object2Response.Raise(values[0], values[1]);
    else _objectResponse.Raise(values.empty() ? std::any() : values[0]);
  });
}

void GameEventListener::Unsubscribe() {
  if (_event) _event->Unsubscribe(_subscription);
  _event = nullptr;
}

void GameEventListener::Describe(Type<GameEventListener>& type) {
  type.Field("_eventKey", &GameEventListener::_eventKey);
  type.Field("_objectResponse", &GameEventListener::_objectResponse);
  type.Field("_object2Response", &GameEventListener::_object2Response);
}
