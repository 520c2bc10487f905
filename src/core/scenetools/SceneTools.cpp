/*
 * Small components that scenes wire up: blinking, keys that raise events, spawning, restarting an
 * animation. They share no state, and much of their work sits in the header, in the callbacks that
 * start and stop it.
 */
#include "core/scenetools/SceneTools.h"

#include "engine/animation/Animator.h"
#include "engine/input/Input.h"

Routine Blinker::Blink(Ref<Object> target, float delay) {
  // Shows the target for the first delay, then hides it for the next. A stop leaves it as it was
  // last.
  for (bool on = true;; on = !on) {
    target->SetActive(on);
    co_await Seconds(delay);
  }
}

void Blinker::Describe(Type<Blinker>& type) {
  type.Field("Delay", &Blinker::Delay);
  type.Field("Target", &Blinker::Target);
}

void DestroyAfterTime::Describe(Type<DestroyAfterTime>& type) { type.Field("Time", &DestroyAfterTime::Time); }

void EventByKey::OnFrame() {
  // Goes through the whole list and claims nothing, so several entries may have the same key.
  for (const KeyEvent& each : KeyEvents)
    if (engine::Input::KeyDown(each.Key)) each.OnKeyDown.Raise();
}

void EventByKey::KeyEvent::Describe(Type<KeyEvent>& type) {
  type.Field("Key", &KeyEvent::Key);
  type.Field("OnKeyDown", &KeyEvent::OnKeyDown);
}

void EventByKey::Describe(Type<EventByKey>& type) { type.Field("KeyEvents", &EventByKey::KeyEvents); }

void PrefabSpawner::Describe(Type<PrefabSpawner>& type) { type.Operation("Spawn", &PrefabSpawner::Spawn); }

void SimpleAnimationPlayer::Play() {
  Target->SetEnabled(true);
  Target->Rewind();
}

void SimpleAnimationPlayer::Describe(Type<SimpleAnimationPlayer>& type) {
  type.Field("Target", &SimpleAnimationPlayer::Target);
  type.Operation("Play", &SimpleAnimationPlayer::Play);
}

void ChildLineConnector::Describe(Type<ChildLineConnector>& type) {
  type.Field("Thickness", &ChildLineConnector::Thickness);
}
