#pragma once

#include "engine/input/Gestures.h"
#include "menus/selection/SelectableObject.h"

// What a finger does on the collider of its object. Its times are game time.
class SelectableCollider : public Component {
 public:
  float ClickMaxTime = 1;   // seconds; a longer press is no click, nor is one that has left the collider
  float LongPressTime = 2;  // seconds; a finger that drags makes none
  SceneEvent<> ClickEvent, LongPressEvent, DownEvent, UpEvent, EnterEvent, OverEvent, ExitEvent, DragEvent;

  static void Describe(Type<SelectableCollider>& type);

 protected:
  void OnPointerDown(const engine::PointerEvent& event) override;
  void OnPointerUp(const engine::PointerEvent&) override;
  void OnPointerEnter(const engine::PointerEvent&) override { EnterEvent.Raise(); }
  void OnPointerOver(const engine::PointerEvent&) override;
  void OnPointerExit(const engine::PointerEvent&) override;
  void OnDrag(const engine::PointerEvent& event) override;

 private:
  double _clickTime = 0;
  Vec2 _downPointerPos;
  bool _pointerDown = false, _clickCanceled = false, _longPressTrigger = false, _isDragging = false;
};

// Is selected by a click on the SelectableCollider beside it, whatever CanSelect says.
class SelectableObjectCollider : public SelectableObject {
 public:
  static void Describe(Type<SelectableObjectCollider>& type) { type.Base<SelectableObject>(); }

 protected:
  void OnStart() override;
};

// Turns a short tap of a single finger, anywhere beside the canvases, into the thing in the world that it was on.
class SelectableObjectTapHandler : public Component {
 public:
  float DragCancelDistance = 0.3f;  // inches within one frame
  SceneEvent<Object*> ClickEvent;   // null for a tap on nothing, and one that ends on another thing than it began on
  engine::FingerFilter Use;

  static bool OverColliderCheck(Vec2 screenPosition, LayerMask ignoredLayer);

  static void Describe(Type<SelectableObjectTapHandler>& type);

 protected:
  void OnFrame() override;

 private:
  float _clickLongTreshold = 0.5f;  // seconds; authored
  Ref<Object> _fingerDownTarget;
  double _pressTime = 0;
  bool _swiped = false;
};
