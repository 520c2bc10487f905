/*
 * Places interface elements by the position of other things. The first component recalculates
 * before every draw while enabled, the second copies a position on demand, and the third turns and
 * stretches a bar each frame. All of them write positions or angles directly, so other code that
 * moves the same element is overruled at the next update.
 */
#include "menus/layout/Followers.h"

#include "engine/device/Screen.h"
#include "engine/render/cameras/Camera.h"
#include "engine/scene/Frame.h"
#include "engine/ui/RectTransform.h"

using engine::RectTransform;

namespace {

// The move along one axis that brings a span onto the screen.
float Inside(float min, float max, float padding, int screen) {
  float low = padding, high = float(screen) - padding;
  // A span too large for the screen is centred: with screen 1000 and padding 10, a span from 0 to
  // 1200 moves by (1000 - 1200) / 2 = -100 and sticks out by 100 on both sides.
  if (max - min > high - low) return (low + high - min - max) / 2;
  // With the same limits, 10 and 990, a span from -30 to 70 moves by 40, one from 950 to 1050 by
  // -60, and one that fits stays.
  return min < low ? low - min : max > high ? high - max : 0;
}

}  // namespace

void RectTransformFollow::Describe(Type<RectTransformFollow>& type) {
  type.Field("Target", &RectTransformFollow::Target);
  type.Field("UseWorldTarget", &RectTransformFollow::UseWorldTarget);
  type.Field("WorldTarget", &RectTransformFollow::WorldTarget);
  type.Field("ClampScreenPosition", &RectTransformFollow::ClampScreenPosition);
  type.Field("ClampPadding", &RectTransformFollow::ClampPadding);
  type.Operation("SetTarget", &RectTransformFollow::SetTarget);
  type.Operation("SetWorldTarget", &RectTransformFollow::SetWorldTarget);
  type.Operation("Recalculate", &RectTransformFollow::Recalculate);
}

void RectTransformFollow::OnEnable() {
  // Paired with the Remove in OnDisable. The call below places the element at once, without
  // waiting for the next draw.
  engine::Frame::BeforeDraw.Add(this, &RectTransformFollow::Recalculate);
  Recalculate();
}

void RectTransformFollow::OnDisable() { engine::Frame::BeforeDraw.Remove(this, &RectTransformFollow::Recalculate); }

void RectTransformFollow::SetTarget(RectTransform* target) {
  Target = target;
  Recalculate();
}

void RectTransformFollow::SetWorldTarget(Object* target) {
  WorldTarget = target;
  Recalculate();
}

void RectTransformFollow::Recalculate() {
  Vec2 pixel;
  if (UseWorldTarget) {
    engine::Camera* camera = engine::Camera::Main();
    if (!WorldTarget || !camera) return;
    Vec3 seen = camera->WorldToScreen(WorldTarget->Position());
    pixel = {seen.x, seen.y};
  } else {
    if (!Target) return;
    pixel = Target->ToScreen({});
  }
  // The sum is not finite if either part is infinite or NaN, so one test covers both.
  if (!std::isfinite(pixel.x + pixel.y)) return;  // in the camera's own plane
  // Must come before ScreenRect is read: the clamp measures the element at its unclamped place.
  // The second SetPosition starts from `pixel` again, so corrections don't add up over the frames.
  Self()->SetPosition({pixel.x, pixel.y, 0});
  if (!ClampScreenPosition) return;
  Rect own = RectTransform::Of(Self())->ScreenRect();
  Self()->SetPosition({pixel.x + Inside(own.x, own.Right(), ClampPadding.x, engine::Screen::Width()),
                       pixel.y + Inside(own.y, own.Top(), ClampPadding.y, engine::Screen::Height()), 0});
}

void RectTransformRepeater::Describe(Type<RectTransformRepeater>& type) {
  type.Field("Origin", &RectTransformRepeater::Origin);
  type.Field("Repeater", &RectTransformRepeater::Repeater);
  type.Field("Position", &RectTransformRepeater::Position);
  type.Operation("SetOrigin", &RectTransformRepeater::SetOrigin);
  type.Operation("Apply", &RectTransformRepeater::Apply);
}

void RectTransformRepeater::OnStart() {
  // Apply needs an Origin; without one the element stays put until SetOrigin supplies it.
  if (Origin) Apply();
}

void RectTransformRepeater::SetOrigin(RectTransform* origin) {
  Origin = origin;
  Apply();
}

void RectTransformRepeater::Apply() {
  if (Position) Repeater->Self()->SetPosition(Origin->Self()->Position());
}

void LineConnectorView::Describe(Type<LineConnectorView>& type) {
  type.Field("View", &LineConnectorView::View);
  type.Field("Target", &LineConnectorView::Target);
  type.Operation("SetLinePoints", &LineConnectorView::SetLinePoints);
}

void LineConnectorView::SetLinePoints(Object* target) {
  Target = target;
  // The pivot at the middle of the left end makes the bar grow from this object's place to one
  // side only. Length and angle follow in the next Stretch.
  View->SetPivot({0, 0.5f});
  View->SetAnchoredPosition({});
}

// The bar is mirrored and its right axis points away from the target, so it runs towards it.
void LineConnectorView::Stretch() {
  if (!Target) return;
  Object* bar = View->Self();
  // Tested in world scale, so a bar that is mirrored already is left alone.
  if (bar->WorldScale().x > 0) bar->SetLocalScale({-1, 1, 1});
  float scale = std::abs(bar->WorldScale().x);
  Vec3 away = Self()->Position() - Target->Position();
  // The distance is in world units, the width in the bar's own: 300 at a scale of 1.5 gives 200.
  // At scale 0 the width stays, as there is nothing to divide by.
  if (scale > 0) View->SetWidth(Vec2{away.x, away.y}.Length() / scale);
  // For a target straight to the right, `away` points left and the angle is 180; the mirrored bar
  // then runs right.
  bar->SetAngles({0, 0, std::atan2(away.y, away.x) * engine::RadToDeg});
}
