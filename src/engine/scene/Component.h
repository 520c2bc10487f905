#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Routine.h"
#include "engine/data/Type.h"
#include "engine/scene/Object.h"

namespace engine {

class Collider;
struct Collision;
struct PointerEvent;

// What stands on an object and makes it do something.
//
// Life: constructor (default values; its methods already work) -> fields filled, OnValidate -> OnCreate, once, when the
// object is first active in the hierarchy, and at once OnEnable -> OnStart, before its first frame -> OnFrame,
// OnLateFrame, OnFixedStep -> OnDisable -> OnDestroy. Only the hooks that a class overrides cost anything. Overrides
// stand under `protected` or `public`.
class Component : public Referable {
 public:
  ~Component() override;

  Object* Self() const { return _object; }  // the object that it stands on
  bool Enabled() const { return _enabled; }
  void SetEnabled(bool enabled);
  bool EnabledAndActive() const { return _enabled && _object->Active(); }

  // Look-ups from its object.
  template <class T>
  T* Get() const {
    return _object->Get<T>();
  }

  // Runs the routine to its first wait. It ends when the object is deactivated or destroyed, not when only the
  // component is disabled. On an inactive object nothing starts, and the handle is empty.
  RoutineHandle StartRoutine(Routine routine);
  void StopRoutine(RoutineHandle handle) { Routines::Stop(handle); }
  void StopAllRoutines() { Routines::StopAll(this); }

  static void Describe(Type<Component>& type);

 protected:
  Component() = default;

  virtual void OnValidate() {}  // after authored fields were filled in: clamp them here
  virtual void OnCreate() {}
  virtual void OnEnable() {}
  virtual void OnStart() {}
  virtual void OnFrame() {}
  virtual void OnLateFrame() {}
  virtual void OnFixedStep() {}
  virtual void OnDisable() {}
  virtual void OnDestroy() {}

  virtual void OnAppPause(bool) {}  // the program went to the background, or came back
  virtual void OnAppFocus(bool) {}

  // With the other side's collider; stay comes once a fixed step.
  virtual void OnCollisionEnter(const Collision&) {}
  virtual void OnCollisionStay(const Collision&) {}
  virtual void OnCollisionExit(const Collision&) {}
  virtual void OnTriggerEnter(Collider*) {}
  virtual void OnTriggerStay(Collider*) {}
  virtual void OnTriggerExit(Collider*) {}

  // Fingers on canvas elements and on colliders. Each event goes to the nearest object, upwards, that takes it.
  virtual void OnPointerDown(const PointerEvent&) {}
  virtual void OnPointerUp(const PointerEvent&) {}
  virtual void OnPointerClick(const PointerEvent&) {}
  virtual void OnPointerEnter(const PointerEvent&) {}
  virtual void OnPointerExit(const PointerEvent&) {}
  virtual void OnPointerOver(const PointerEvent&) {}  // every frame while over it
  virtual void OnBeginDrag(const PointerEvent&) {}
  virtual void OnDrag(const PointerEvent&) {}
  virtual void OnEndDrag(const PointerEvent&) {}

  // From the animator on the same object. Where OnRootMotion is taken, the animator doesn't move the object itself.
  virtual void OnRootMotion(Vec3 /*move*/, Quat /*turn*/) {}
  virtual void OnAnimatorIk(int /*layer*/) {}

 private:
  friend class Object;
  friend class Lifecycle;
  friend struct Hooks;

  Object* _object = nullptr;
  int _place = -1;  // in the frame loop's lists, see Lifecycle
  bool _enabled = true;
  bool _created = false, _running = false, _started = false, _hasRoutines = false, _doomed = false;
};

namespace detail {

// Which hooks C overrides: a pointer to an inherited method still has its first class's type.
template <class C>
uint32_t HooksOf() {
  struct Probe : C {
    static constexpr uint32_t Mask() {
      uint32_t mask = 0;
      auto check = [&]<class M, class B>(Hook hook, M, B) { mask |= uint32_t(!std::is_same_v<M, B>) << int(hook); };
#define ENGINE_HOOK(hook, method, ...) \
  check(Hook::hook, &Probe::method, static_cast<void (Component::*)(__VA_ARGS__)>(nullptr))
      ENGINE_HOOK(Create, OnCreate);
      ENGINE_HOOK(Enable, OnEnable);
      ENGINE_HOOK(Start, OnStart);
      ENGINE_HOOK(Frame, OnFrame);
      ENGINE_HOOK(LateFrame, OnLateFrame);
      ENGINE_HOOK(FixedStep, OnFixedStep);
      ENGINE_HOOK(Disable, OnDisable);
      ENGINE_HOOK(Destroy, OnDestroy);
      ENGINE_HOOK(AppPause, OnAppPause, bool);
      ENGINE_HOOK(AppFocus, OnAppFocus, bool);
      ENGINE_HOOK(CollisionEnter, OnCollisionEnter, const Collision&);
      ENGINE_HOOK(CollisionStay, OnCollisionStay, const Collision&);
      ENGINE_HOOK(CollisionExit, OnCollisionExit, const Collision&);
      ENGINE_HOOK(TriggerEnter, OnTriggerEnter, Collider*);
      ENGINE_HOOK(TriggerStay, OnTriggerStay, Collider*);
      ENGINE_HOOK(TriggerExit, OnTriggerExit, Collider*);
      ENGINE_HOOK(PointerDown, OnPointerDown, const PointerEvent&);
      ENGINE_HOOK(PointerUp, OnPointerUp, const PointerEvent&);
      ENGINE_HOOK(PointerClick, OnPointerClick, const PointerEvent&);
      ENGINE_HOOK(PointerEnter, OnPointerEnter, const PointerEvent&);
      ENGINE_HOOK(PointerExit, OnPointerExit, const PointerEvent&);
      ENGINE_HOOK(PointerOver, OnPointerOver, const PointerEvent&);
      ENGINE_HOOK(BeginDrag, OnBeginDrag, const PointerEvent&);
      ENGINE_HOOK(Drag, OnDrag, const PointerEvent&);
      ENGINE_HOOK(EndDrag, OnEndDrag, const PointerEvent&);
      ENGINE_HOOK(RootMotion, OnRootMotion, Vec3, Quat);
      ENGINE_HOOK(AnimatorIk, OnAnimatorIk, int);
#undef ENGINE_HOOK
      return mask;
    }
  };
  return Probe::Mask();
}

}  // namespace detail

// Lets the engine's rooms call a component's hooks. An error that leaves one is logged with the object's path and ends
// that call only.
struct Hooks {
  // Calls the hook on every component of the object that takes it, in their order. True when one did.
  template <class... P, class... A>
  static bool Call(Object* object, Hook hook, void (Component::*method)(P...), A&&... arguments) {
    bool taken = false;
    Ref<Object> alive = object;  // a hook may end it
    for (size_t i = 0; alive && i < object->_components.size(); ++i) {
      Component* component = object->_components[i];
      if (!component->Info()->Has(hook) || !component->_running) continue;
      taken = true;
      Ref<Component> called = component;
      try {
        (component->*method)(arguments...);
      } catch (...) {
        Log::Caught(called.Get());
      }
    }
    return taken;
  }
  static bool Takes(const Object* object, Hook hook) {
    for (const Component* component : object->_components)
      if (component->Info()->Has(hook) && component->_running) return true;
    return false;
  }

  static constexpr auto AppPause = &Component::OnAppPause;
  static constexpr auto AppFocus = &Component::OnAppFocus;
  static constexpr auto CollisionEnter = &Component::OnCollisionEnter;
  static constexpr auto CollisionStay = &Component::OnCollisionStay;
  static constexpr auto CollisionExit = &Component::OnCollisionExit;
  static constexpr auto TriggerEnter = &Component::OnTriggerEnter;
  static constexpr auto TriggerStay = &Component::OnTriggerStay;
  static constexpr auto TriggerExit = &Component::OnTriggerExit;
  static constexpr auto PointerDown = &Component::OnPointerDown;
  static constexpr auto PointerUp = &Component::OnPointerUp;
  static constexpr auto PointerClick = &Component::OnPointerClick;
  static constexpr auto PointerEnter = &Component::OnPointerEnter;
  static constexpr auto PointerExit = &Component::OnPointerExit;
  static constexpr auto PointerOver = &Component::OnPointerOver;
  static constexpr auto BeginDrag = &Component::OnBeginDrag;
  static constexpr auto Drag = &Component::OnDrag;
  static constexpr auto EndDrag = &Component::OnEndDrag;
  static constexpr auto RootMotion = &Component::OnRootMotion;
  static constexpr auto AnimatorIk = &Component::OnAnimatorIk;
};

// The object's look-ups that need to know components.
template <class T>
T* Object::Add() {
  return static_cast<T*>(Add(Types::Of<T>()));
}

}  // namespace engine
