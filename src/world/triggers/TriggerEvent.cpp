#include "world/triggers/TriggerEvent.h"

#include "engine/physics/Collider.h"

// A level's soldiers stand below the level's own object, so the tag is looked for all the way up.
static bool BelongsTo(const Object* object, const std::string& tag) {
  while (object && object->Tag != tag) object = object->Parent();
  return object;
}

void TriggerEvent::OnTriggerEnter(engine::Collider* other) {
  bool tagged = !TargetTag.empty();
  if (tagged && (_entered || !BelongsTo(other->Self(), TargetTag))) return;
  if (Once && std::exchange(_triggered, true)) return;
  if (tagged && TargetTrack) _entered = other;
  EnterEvent.Raise();
}

void TriggerEvent::OnTriggerExit(engine::Collider* other) {
  if (_entered != other) return;
  _entered = nullptr;
  ExitEvent.Raise();
}

void TriggerEvent::Describe(Type<TriggerEvent>& type) {
  type.Field("TargetTag", &TriggerEvent::TargetTag);
  type.Field("TargetTrack", &TriggerEvent::TargetTrack);
  type.Field("Once", &TriggerEvent::Once);
  type.Field("EnterEvent", &TriggerEvent::EnterEvent);
  type.Field("ExitEvent", &TriggerEvent::ExitEvent);
  type.Operation("ResetTrigger", &TriggerEvent::ResetTrigger);
}
