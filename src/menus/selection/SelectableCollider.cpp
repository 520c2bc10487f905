/*
 * Turns touches on things in the world into events, in two ways. SelectableCollider gets the
 * pointer calls for its own object and sorts a press into click, long press or drag;
 * SelectableObjectCollider passes such a click on as a selection. SelectableObjectTapHandler
 * instead watches a single finger frame by frame and casts rays through the main camera to find
 * what a tap began and ended on.
 */
#include "menus/selection/SelectableCollider.h"

#include "engine/device/Screen.h"
#include "engine/physics/Physics.h"
#include "engine/render/cameras/Camera.h"

namespace {

constexpr float DragInches = 0.2f;

float Inches(Vec2 pixels) { return std::hypot(pixels.x, pixels.y) / engine::Screen::Dpi(); }

// Null also while there is no camera.
Object* ObjectAt(Vec2 pixel, LayerMask layers = LayerMask::Default) {
  const engine::Camera* camera = engine::Camera::Main();
  if (!camera) return nullptr;
  engine::ViewRay ray = camera->ScreenToRay(pixel);
  engine::RayHit hit;
  return engine::Physics::Raycast(ray.Origin, ray.Direction, hit, INFINITY, layers) ? hit.Self() : nullptr;
}

}  // namespace

void SelectableCollider::Describe(Type<SelectableCollider>& type) {
  type.Field("ClickMaxTime", &SelectableCollider::ClickMaxTime);
  type.Field("LongPressTime", &SelectableCollider::LongPressTime);
  type.Field("ClickEvent", &SelectableCollider::ClickEvent);
  type.Field("LongPressEvent", &SelectableCollider::LongPressEvent);
  type.Field("DownEvent", &SelectableCollider::DownEvent);
  type.Field("UpEvent", &SelectableCollider::UpEvent);
  type.Field("EnterEvent", &SelectableCollider::EnterEvent);
  type.Field("OverEvent", &SelectableCollider::OverEvent);
  type.Field("ExitEvent", &SelectableCollider::ExitEvent);
  type.Field("DragEvent", &SelectableCollider::DragEvent);
}

void SelectableCollider::OnPointerDown(const engine::PointerEvent& event) {
  DownEvent.Raise();
  _clickTime = Clock::Game();
  // What the last press left behind ends here. A finger that has left the collider therefore can't
  // win its click back by returning; it takes a new press.
  _clickCanceled = _longPressTrigger = _isDragging = false;
  _pointerDown = true;
  _downPointerPos = event.Position;
}

void SelectableCollider::OnPointerUp(const engine::PointerEvent&) {
  UpEvent.Raise();
  // A drag that stays on the collider doesn't prevent the click; only time and leaving do.
  if (Clock::Game() - _clickTime < ClickMaxTime && !_clickCanceled) ClickEvent.Raise();
  _pointerDown = false;
}

void SelectableCollider::OnPointerOver(const engine::PointerEvent&) {
  OverEvent.Raise();
  if (!_pointerDown || _isDragging || Clock::Game() - _clickTime <= LongPressTime) return;
  // The exchange lets a press raise this once, however often the finger is reported over the
  // collider.
  if (!std::exchange(_longPressTrigger, true)) LongPressEvent.Raise();
}

void SelectableCollider::OnPointerExit(const engine::PointerEvent&) {
  ExitEvent.Raise();
  _clickCanceled = true;
}

void SelectableCollider::OnDrag(const engine::PointerEvent& event) {
  // The move that gets farther than 0.2 inches from where the press began, 60 pixels at 300 dpi,
  // only starts the drag. DragEvent comes from the next move on, even if the finger returns.
  if (_isDragging) DragEvent.Raise();
  else _isDragging = Inches(event.Position - _downPointerPos) > DragInches;
}

void SelectableObjectCollider::OnStart() {
  Ref(Get<SelectableCollider>())->ClickEvent.Add(this, [this] {
    // Goes straight to the controller, because the object's own Select would ask CanSelect first.
    if (Owner) Owner->Select(this);
  });
}

void SelectableObjectTapHandler::Describe(Type<SelectableObjectTapHandler>& type) {
  type.Field("DragCancelDistance", &SelectableObjectTapHandler::DragCancelDistance);
  type.Field("_clickLongTreshold", &SelectableObjectTapHandler::_clickLongTreshold);
  type.Field("ClickEvent", &SelectableObjectTapHandler::ClickEvent);
}

bool SelectableObjectTapHandler::OverColliderCheck(Vec2 screenPosition, LayerMask ignoredLayer) {
  // The mask is inverted, so the ray meets the layers that aren't in ignoredLayer.
  return ObjectAt(screenPosition, {~ignoredLayer.Bits}) != nullptr;
}

void SelectableObjectTapHandler::OnFrame() {
  std::span<const engine::Finger> fingers = Use.Fingers();
  if (fingers.size() != 1 || !engine::Camera::Main()) return;
  const engine::Finger& finger = fingers[0];
  if (finger.WentDown) {
    _fingerDownTarget = ObjectAt(finger.Position);
    _swiped = false;
    _pressTime = Clock::Game();
  }
  // This sees the move of one frame only, so a slow drag passes and is judged by what it ends on.
  if (Inches(finger.Move) > DragCancelDistance) _swiped = true;
  if (!finger.WentUp || _swiped || Clock::Game() - _pressTime >= _clickLongTreshold) return;
  Object* target = std::exchange(_fingerDownTarget, nullptr).Get();
  ClickEvent.Raise(ObjectAt(finger.Position) == target ? target : nullptr);
}
