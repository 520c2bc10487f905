/*
 * Shows a flat picture with markers that can be panned and zoomed. Map2DControl turns fingers and
 * the wheel into events, which OnCreate ties to Move and Scale of the content root, if there is
 * one. There ApplyScale and ApplyPosition hold the limits: Scale sets the zoom first, since the
 * room to move follows from the picture's new size. Marker places are kept at zoom 1 and
 * multiplied by ScaleValue when shown. Map2DView and Map2DPoint each hold their side of the tie
 * between a map and its markers.
 */
#include "core/screens/Map2DView.h"

#include "engine/ui/Image.h"
#include "engine/ui/Ui.h"

namespace Vask::Map2DView {

using engine::RectTransform;

// --- the picture -----------------------------------------------------------------------------------------------------
void Map2DContentRoot::Describe(Type<Map2DContentRoot>& type) {
  type.Field("MapView", &Map2DContentRoot::MapView);
  type.Field("StartScale", &Map2DContentRoot::StartScale);
  type.Field("MinScale", &Map2DContentRoot::MinScale);
  type.Field("MaxScale", &Map2DContentRoot::MaxScale);
  type.Field("ClampFilled", &Map2DContentRoot::ClampFilled);
  type.Operation("SetMapImage", &Map2DContentRoot::SetMapImage);
  type.Operation("Scale", &Map2DContentRoot::Scale);
  type.Operation("Move", &Map2DContentRoot::Move);
  type.Operation("MoveTo", &Map2DContentRoot::MoveTo);
}

void Map2DContentRoot::Init() {
  // Both the size and the places count as zoom 1 from here on, so this has to run before the
  // picture is zoomed.
  _originalSize = MapView->Rect().Size();
  _childPositions.clear();
  for (Object* child : MapView->Self()->Children()) _childPositions.push_back({child, child->LocalPosition()});
  ApplyScale(StartScale);
}

void Map2DContentRoot::SetMapImage(Texture* image) {
  if (!image) return Log::Error("Image is null", this);
  Ref<engine::RawImage>(MapView->Get<engine::RawImage>())->Texture = image;
  MapView->SetAnchoredPosition({0, 0});
  _originalSize = {float(image->Width()), float(image->Height())};
  MapView->SetWidth(_originalSize.x);
  MapView->SetHeight(_originalSize.y);
  ScaleValue = 1;
}

void Map2DContentRoot::ApplyScale(float newScale) {
  float scale = engine::Clamp(newScale, MinScale, MaxScale);
  Vec2 view = RectTransform::Of(Self())->Rect().Size();
  const Vec2 fit{view.x / _originalSize.x, view.y / _originalSize.y};
  // The fit wins over MaxScale. A 2000 by 1000 picture in a 1000 by 800 view fits at 0.5 and 0.8:
  // filled, it takes at least 0.8 and is 1600 by 800; else 0.5, and 1000 by 500.
  float least = ClampFilled ? std::max(fit.x, fit.y) : _originalSize.x > _originalSize.y ? fit.x : fit.y;
  ScaleValue = std::max(scale, least);
  MapView->SetWidth(_originalSize.x * ScaleValue);
  MapView->SetHeight(_originalSize.y * ScaleValue);
  for (const Child& child : _childPositions)
    if (child.Thing) child.Thing->SetLocalPosition(child.Position * ScaleValue);
}

void Map2DContentRoot::Scale(Vec2 pointOnScreen, float delta) {
  const RectTransform& view = *RectTransform::Of(Self());
  float old = ScaleValue;
  Vec2 away = view.FromScreen(pointOnScreen) - view.FromScreen(MapView->ToScreen({0, 0}));
  ApplyScale(old + old * delta);
  // Zoomed from 1 to 1.5, a point 100 from the centre would land at 150, so the picture goes back
  // by 50. The zoom that was reached counts, not delta: at a limit nothing shifts.
  ApplyPosition(MapView->AnchoredPosition() - away * ((ScaleValue - old) / old));
}

void Map2DContentRoot::Move(Vec2 delta) {
  const RectTransform& view = *RectTransform::Of(Self());
  ApplyPosition(MapView->AnchoredPosition() + view.FromScreen(delta) - view.FromScreen({0, 0}));
}

void Map2DContentRoot::MoveTo(Vec2 position) { ApplyPosition(position); }

void Map2DContentRoot::ApplyPosition(Vec2 position) {
  // Half of what sticks out: 1600 in a view of 1000 may go 300 either way.
  Vec2 free = (MapView->Rect().Size() - RectTransform::Of(Self())->Rect().Size()) / 2;
  float x = std::max(free.x, 0.f), y = std::max(free.y, 0.f);  // a side that is too short stays in the middle
  MapView->SetAnchoredPosition({engine::Clamp(position.x, -x, x), engine::Clamp(position.y, -y, y)});
}

void Map2DContentRoot::SetPointPosition(Object* pointTransform, Vec2 anchoredPosition) {
  // Kept at zoom 1 for later zooms, with its own z; the shown place is at the zoom now.
  for (Child& child : _childPositions)
    if (child.Thing == pointTransform) child.Position = {anchoredPosition.x, anchoredPosition.y, child.Position.z};
  RectTransform::Of(pointTransform)->SetAnchoredPosition(anchoredPosition * ScaleValue);
}

// --- fingers ---------------------------------------------------------------------------------------------------------
void Map2DControl::Describe(Type<Map2DControl>& type) {
  type.Field("Scroll", &Map2DControl::Scroll);
  type.Field("MoveOffsetEvent", &Map2DControl::MoveOffsetEvent);
  type.Field("ScaleOffsetEvent", &Map2DControl::ScaleOffsetEvent);
  type.Field("RotateEvent", &Map2DControl::RotateEvent);
  type.Field("ClickEvent", &Map2DControl::ClickEvent);
}

void Map2DControl::OnCreate() {
  Touches.Own = Self();
  if (!Scroll) return;
  MoveOffsetEvent.Add(Scroll.Get(), &Map2DContentRoot::Move);
  ScaleOffsetEvent.Add(Scroll.Get(), &Map2DContentRoot::Scale);
}

void Map2DControl::OnFrame() {
  std::span<const engine::Finger> fingers = Touches.Fingers();
  float scale = 1 / engine::Gestures::Pinch(fingers);
  Vec2 center = engine::Gestures::Center(fingers);
  if (fingers.empty() && scale != 1) {  // the wheel, which belongs to what the pointer is over
    const Object* under = engine::Ui::At(center);
    if (!under || !under->IsBelow(Self())) scale = 1;
  }
  // Holds until the next OnPointerDown, so lifting one of two fingers makes no click.
  if (fingers.size() > 1) _cancelClick = true;
  float twist = engine::Gestures::Twist(fingers);
  if (std::abs(scale - 1) > 0.000001f * std::max(std::abs(scale), 1.f)) ScaleOffsetEvent.Raise(center, scale - 1);
  RotateEvent.Raise(twist);
}

void Map2DControl::OnDrag(const engine::PointerEvent& event) {
  _dragged = true;
  // Three fingers or more don't pan, but still count as a drag and so stop the click.
  if (engine::Input::Fingers().size() > 2) return;
  MoveOffsetEvent.Raise(event.Move / std::max(1.f, float(Touches.Fingers().size())));  // two fingers each do their half
}

void Map2DControl::OnPointerClick(const engine::PointerEvent&) {
  if (!_dragged && !_cancelClick) ClickEvent.Raise();
}

// --- markers ---------------------------------------------------------------------------------------------------------
void Map2DPoint::SetMap(Map2DView* map) {
  // Leaves the old map first, so that its list lets go of the marker.
  if (Map) Map->RemovePoint(this);
  Map = map;
  if (map) {
    Self()->SetParent(map->ContentRoot->MapView->Self(), false);
    Self()->SetLocalScale({1, 1, 0});
  }
  OnSetMap();
}

void Map2DPoint::RemoveFromMap() {
  if (!Map) return;
  // Cleared before the hook, which finds the marker on no map.
  Map = nullptr;
  Self()->SetParent(nullptr);
  OnRemoveFromMap();
}

void Map2DPoint::SetPosition(Vec2 anchoredPosition) { Map->ContentRoot->SetPointPosition(Self(), anchoredPosition); }
Vec2 Map2DPoint::GetPosition() const { return RectTransform::Of(Self())->AnchoredPosition(); }

void Map2DView::Describe(Type<Map2DView>& type) { type.Field("ContentRoot", &Map2DView::ContentRoot); }

Map2DPoint* Map2DView::AddPoint(Map2DPoint* point, Vec2 anchoredPosition) {
  // First, because SetMap takes the marker out of its old list, which may be this one, and
  // SetPosition needs the map.
  point->SetMap(this);
  _points.push_back(point);
  point->SetPosition(anchoredPosition);
  return point;
}

void Map2DView::RemovePoint(Map2DPoint* point) {
  std::erase(_points, point);
  point->RemoveFromMap();
}

}  // namespace Vask::Map2DView
