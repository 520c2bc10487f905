#pragma once

#include "Common.h"

namespace engine {
class Animator;
}

// Switches a thing on and off in turn.
class Blinker : public Component {
 public:
  float Delay = 0;  // seconds on, then as many off
  Ref<Object> Target;

  static Routine Blink(Ref<Object> target, float delay);  // until it is stopped

  static void Describe(Type<Blinker>& type);

 protected:
  void OnEnable() override { _blinking = StartRoutine(Blink(Target, Delay)); }
  void OnDisable() override { StopRoutine(_blinking); }

 private:
  engine::RoutineHandle _blinking;
};

class DestroyAfterTime : public Component {
 public:
  float Time = 5;  // seconds after it came into the scene

  static void Describe(Type<DestroyAfterTime>& type);

 protected:
  void OnCreate() override { Object::Destroy(Self(), Time); }
};

// Raises events when keys go down; on a desktop.
class EventByKey : public Component {
 public:
  struct KeyEvent {
    std::string Key;  // "H", "Left", "Escape"
    SceneEvent<> OnKeyDown;

    static void Describe(Type<KeyEvent>& type);
  };
  std::vector<KeyEvent> KeyEvents;

  static void Describe(Type<EventByKey>& type);

 protected:
  void OnFrame() override;
};

class PrefabSpawner : public Component {
 public:
  void Spawn(Object* prefab) { Object::Instantiate(prefab, Self()->Position(), Self()->Rotation()); }  // here

  static void Describe(Type<PrefabSpawner>& type);
};

// Starts an animator from the beginning. Switched off in the scene, it waits until then.
class SimpleAnimationPlayer : public Component {
 public:
  Ref<engine::Animator> Target;

  void Play();

  static void Describe(Type<SimpleAnimationPlayer>& type);
};

// Marks its children as a path, for level tools that draw it.
class ChildLineConnector : public Component {
 public:
  float Thickness = 0.1f;  // metres

  static void Describe(Type<ChildLineConnector>& type);
};
