#pragma once

#include "missions/conditions/ConditionList.h"

class AttackTarget;
class ScopePointController;
namespace engine {
class Button;
class Image;
class RectTransform;
class Text;
}  // namespace engine

// The controls behind a scope, shown while the controller's are on: a drag aims, a button fires. While the rifle arms
// again, a ring fills in the button's place.
class ScopeControllsScreen : public Component {
 public:
  Ref<ScopePointController> Controller;
  Ref<Object> Content;       // holds the controls; a child
  float Sensitivity = 0.1f;  // degrees for a pixel of the canvas, so that a thumb's way turns it alike on every screen
  Ref<engine::Image> ReadyToShootProgressView;
  Ref<engine::Button> FireButton;  // bind Down and Up to FirePointerDown and FirePointerUp

  void Show();
  void Hide();
  bool IsShown() const { return _active; }
  float DegreesPerPixel() const;  // of the screen

  // Of several fingers, the first one down aims.
  void AimPointerDown(const engine::PointerEvent& pointer);
  void AimDrag(const engine::PointerEvent& pointer);
  void AimPointerUp(const engine::PointerEvent& pointer);
  void FirePointerDown();
  void FirePointerUp();

  static void Describe(Type<ScopeControllsScreen>& type);

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;

 private:
  bool _active = false, _aimPressed = false, _firePressed = false;
  int _aimPointer = 0;
  Vec2 _lastAimPosition;
};

// Stands beside the image that takes the drags.
class ScopeAimInputArea : public Component {
 public:
  Ref<ScopeControllsScreen> Controlls;

  static void Describe(Type<ScopeAimInputArea>& type) { type.Field("Controlls", &ScopeAimInputArea::Controlls); }

 protected:
  void OnPointerDown(const engine::PointerEvent& pointer) override { Controlls->AimPointerDown(pointer); }
  void OnDrag(const engine::PointerEvent& pointer) override { Controlls->AimDrag(pointer); }
  void OnPointerUp(const engine::PointerEvent& pointer) override { Controlls->AimPointerUp(pointer); }
};

// A scope shows little. While no enemy is within its sight, this turns its object's up to one, and stays with him while
// the rifle can reach him. It leaves him for a marksman who takes aim and whom it can reach; one within sight comes
// before the others.
class ScopeEnemyPointer : public Component {
 public:
  Ref<ScopePointController> Controller;
  Ref<Object> View;                  // a child, shown only then
  std::vector<Ref<Object>> Further;  // shown with it from two radii away on, from three, ...: how far he has to turn
  Ref<Object> Alarm;                 // shown while a marksman takes aim, wherever he is; may be none
  Ref<engine::RectTransform> Foot;   // the controls' ground, beneath which nobody is in sight; may be none
  float SightRadius = 440;           // pixels of the canvas

  static void Describe(Type<ScopeEnemyPointer>& type);

 protected:
  void OnFrame() override;
  void OnDisable() override;  // the alarm must not sound once more when the scope opens again

 private:
  Vec2 OffCentre(const Object& thing) const;
  float RadiiTo(const Object& thing) const;
  bool IsInSight(const Object& thing) const;
  const Object* ToShow();  // null: nobody

  Ref<AttackTarget> _target;  // with whom it stays
};

// Whom the player still has to beat: those of later waves and of the stops behind this one, too.
class ScopeEnemyCount : public Component {
 public:
  Ref<ScopePointController> Controller;  // stands beside its stop's Module; the waves are children of stops
  Ref<engine::Text> View;

  static void Describe(Type<ScopeEnemyCount>& type);

 protected:
  void OnEnable() override;
  void OnFrame() override;

 private:
  ConditionList _enemies;
};
