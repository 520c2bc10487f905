/*
 * Sifts the bodies that enter and leave a trigger volume and raises scene events for those that
 * count. A component remembers at most one body; while it does, other enters are turned away. The
 * body's own exit, or a fixed step that finds it switched off, clears it. Once hangs on a flag of
 * its own, which an exit leaves set.
 */
#include "world/triggers/TriggerEvent.h"

#include "engine/physics/Collider.h"

// A level's soldiers stand below the level's own object, so the tag is looked for all the way up.
static bool BelongsTo(const Object* object, const std::string& tag) {
  while (object && object->Tag != tag) object = object->Parent();
  return object;
}

// There is no notice when it is switched off, and it may come on again elsewhere.
static void ForgetIfOff(Ref<engine::Collider>& tracked) {
  if (tracked && !tracked->EnabledAndActive()) tracked = nullptr;
}

void TriggerEvent::OnTriggerEnter(engine::Collider* other) {
  bool tagged = !TargetTag.empty();
  if (tagged && (_entered || !BelongsTo(other->Self(), TargetTag))) return;
  // Asked after the tag, so that a body without it does not use up the only shot.
  if (Once && std::exchange(_triggered, true)) return;
  if (tagged && TargetTrack) _entered = other;
  EnterEvent.Raise();
}

void TriggerEvent::OnTriggerExit(engine::Collider* other) {
  // With nobody tracked, _entered is null and matches no body, so there is no exit to tell of.
  if (_entered != other) return;
  _entered = nullptr;
  ExitEvent.Raise();
}

void TriggerEvent::OnFixedStep() { ForgetIfOff(_entered); }

void TriggerEvent::Describe(Type<TriggerEvent>& type) {
  type.Field("TargetTag", &TriggerEvent::TargetTag);
  type.Field("TargetTrack", &TriggerEvent::TargetTrack);
  type.Field("Once", &TriggerEvent::Once);
  type.Field("EnterEvent", &TriggerEvent::EnterEvent);
  type.Field("ExitEvent", &TriggerEvent::ExitEvent);
  type.Operation("ResetTrigger", &TriggerEvent::ResetTrigger);
}

void TriggerCollider::OnTriggerEnter(engine::Collider* other) {
  if (Once && _triggered) return;
  if (!TargetTag.empty() && !(CompareRootTag ? BelongsTo(other->Self(), TargetTag) : other->Self()->Tag == TargetTag))
    return;
  if (TargetTrack) {
    if (_tracked) return;
    _tracked = other;
  }
  // Set only when a body has passed all tests, so one turned away does not use up Once. It comes
  // before the event, so a handler can call ResetTrigger and have it last.
  _triggered = true;
  EnterEvent.Raise(other);
}

void TriggerCollider::OnTriggerExit(engine::Collider* other) {
  if (!TargetTrack || _tracked != other) return;
  _tracked = nullptr;
  ExitEvent.Raise(other);
}

void TriggerCollider::OnFixedStep() { ForgetIfOff(_tracked); }

void TriggerCollider::Describe(Type<TriggerCollider>& type) {
  type.Field("TargetTag", &TriggerCollider::TargetTag);
  type.Field("CompareRootTag", &TriggerCollider::CompareRootTag);
  type.Field("TargetTrack", &TriggerCollider::TargetTrack);
  type.Field("Once", &TriggerCollider::Once);
  type.Field("EnterEvent", &TriggerCollider::EnterEvent);
  type.Field("ExitEvent", &TriggerCollider::ExitEvent);
  type.Operation("ResetTrigger", &TriggerCollider::ResetTrigger);
}
