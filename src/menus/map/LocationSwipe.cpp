/*
 * Turns a sideways drag into a step to the next or previous location, and glides an unzoomed map
 * back to the middle once the finger is off. The three drag handlers share _held, _pinched and
 * _mapStart for one gesture, and OnFrame stays idle while _held is set, so it never pulls against
 * the finger.
 */
#include "menus/map/LocationSwipe.h"

#include "core/screens/Map2DView.h"
#include "engine/input/Input.h"
#include "engine/ui/RectTransform.h"
#include "menus/map/LocationsScreen.h"

void LocationSwipe::Describe(Type<LocationSwipe>& type) {
  type.Field("Map", &LocationSwipe::Map);
  type.Field("LeastWay", &LocationSwipe::LeastWay);
  type.Field("ReturnTime", &LocationSwipe::ReturnTime);
}

// By the player: a tall screen enlarges the map too, until it is covered.
bool LocationSwipe::IsZoomed() const {
  constexpr float Noticeably = 1.05f;
  return Map && Map->ScaleValue > Map->StartScale * Noticeably &&
         Map->MapView->Height() > engine::RectTransform::Of(Map->Self())->Height() * Noticeably;
}

void LocationSwipe::OnBeginDrag(const engine::PointerEvent&) {
  _held = true;
  _pinched = engine::Input::Fingers().size() > 1;
  if (Map) _mapStart = Map->MapView->AnchoredPosition().x;
}

void LocationSwipe::OnDrag(const engine::PointerEvent&) { _pinched |= engine::Input::Fingers().size() > 1; }

void LocationSwipe::OnEndDrag(const engine::PointerEvent& event) {
  _held = false;
  const engine::RectTransform& area = *engine::RectTransform::Of(Self());
  Vec2 way = area.FromScreen(event.Position) - area.FromScreen(event.Start);
  // The map's own travel is taken off: a drag of -400 that panned it by -150 leaves -250, short of
  // a LeastWay of 260.
  if (IsZoomed()) way.x -= Map->MapView->AnchoredPosition().x - _mapStart;
  if (_pinched || std::abs(way.x) < std::max(LeastWay, std::abs(way.y))) return;
  Ref(Self()->GetInParents<LocationsScreen>())->ShowNeighbour(way.x < 0 ? 1 : -1);
}

void LocationSwipe::OnFrame() {
  if (!Map || _held || IsZoomed()) return;
  const Vec2 at = Map->MapView->AnchoredPosition();
  if (at == Vec2()) return;
  // Damping only nears the middle, so the last half unit is jumped and the speed cleared for the
  // next glide.
  if (at.Length() < 0.5f) _velocity = {}, Map->MoveTo({});
  else Map->MoveTo(engine::SmoothDamp(at, Vec2(), _velocity, ReturnTime, Clock::RealStep()));
}
