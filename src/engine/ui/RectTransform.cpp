/*
 * Works out where an element stands: its rectangle and local position follow from anchors, pivot,
 * size and anchored position within the parent's rectangle. Place does this sum; setters change a
 * field and then call it, and it goes on to the children when the rectangle changed. Getters go
 * through Adopt, which places an element that never was placed or that has a new parent. _position
 * remembers what Place last worked out, so a move by other code shows as a difference and becomes
 * a new anchored position.
 */
#include "engine/ui/RectTransform.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/data/Problems.h"
#include "engine/ui/Canvas.h"

namespace engine {

using detail::Along;

// --- authored forms --------------------------------------------------------------------------------------------------
namespace {

// On wrong input the anchors stay as they were. Words may come in any order, and stretch covers
// the axes that no side word fixes: "stretch-top" first makes (0.5, 1), then x spans, which gives
// (0, 1) to (1, 1); "stretch" alone gives (0, 0) to (1, 1).
void ReadAnchors(void* to, const Value& from, const Reading& reading) {
  Anchors& anchors = *static_cast<Anchors*>(to);
  auto wrong = [&] {
    if (reading.Found)
      reading.Found->Add(
          from.Line,
          "anchors are [min x, min y, max x, max y] or words like \"top-left\", \"stretch\" or \"stretch-top\"");
  };
  if (from.IsList()) {
    if (from.Size() != 4) return wrong();
    const Value::List& parts = from.Items();
    anchors = {{parts[0].Float(), parts[1].Float()}, {parts[2].Float(), parts[3].Float()}};
    return;
  }
  Vec2 at{0.5f, 0.5f};
  bool fixed[2] = {}, stretch = false;
  std::string_view rest = from.Text();
  for (bool more = true; more;) {
    size_t dash = rest.find('-');
    std::string_view word = rest.substr(0, dash);
    more = dash != std::string_view::npos;
    rest = more ? rest.substr(dash + 1) : "";
    if (word == "left" || word == "right") at.x = word == "right", fixed[0] = true;
    else if (word == "bottom" || word == "top") at.y = word == "top", fixed[1] = true;
    else if (word == "stretch") stretch = true;
    else if (word != "center") return wrong();
  }
  anchors = {at, at};
  for (int axis : {0, 1})
    if (stretch && !fixed[axis]) Along(anchors.Min, axis) = 0, Along(anchors.Max, axis) = 1;
}

}  // namespace

const Kind* SpecialKind<Anchors>::Get() {
  static const Kind kind = [] {
    Kind made = detail::BasicKind<Anchors>(Shape::Special, "anchors");
    made.Read = &ReadAnchors;
    made.Write = [](const void* from) {
      const Anchors& anchors = *static_cast<const Anchors*>(from);
      return Value(Value::List{anchors.Min.x, anchors.Min.y, anchors.Max.x, anchors.Max.y});
    };
    return made;
  }();
  return &kind;
}

const Kind* SpecialKind<detail::AnchoredPoint>::Get() {
  static const Kind kind = [] {
    Kind made = detail::BasicKind<detail::AnchoredPoint>(Shape::Special, "[x, y]");
    made.Read = [](void* to, const Value& from, const Reading& reading) {
      auto& point = *static_cast<detail::AnchoredPoint*>(to);
      ReadValue(*KindOf<Vec2>(), &point.Value, from, reading);
      point.Given = true;
    };
    made.Write = [](const void* from) {
      return WriteValue(*KindOf<Vec2>(), &static_cast<const detail::AnchoredPoint*>(from)->Value);
    };
    return made;
  }();
  return &kind;
}

void RectTransform::Describe(Type<RectTransform>& type) {
  type.Field("Anchors", &RectTransform::_anchors);
  type.Field("Pivot", &RectTransform::_pivot);
  type.Field("Position", &RectTransform::_position);
  type.Field("Size", &RectTransform::_size);
  type.Field("Left", &RectTransform::_left);
  type.Field("Right", &RectTransform::_right);
  type.Field("Top", &RectTransform::_top);
  type.Field("Bottom", &RectTransform::_bottom);
  type.Field("Width", &RectTransform::_width);
  type.Field("Height", &RectTransform::_height);
  type.Operation("SetWidth", &RectTransform::SetWidth);
  type.Operation("SetHeight", &RectTransform::SetHeight);
  type.Operation("SetAnchoredPosition", &RectTransform::SetAnchoredPosition);
}

// Placing must not settle it: a template below asks for the rectangle before the anchors have been read.
static Vec2 Settled(Vec2 size, const Anchors& anchors) {
  // NaN marks a size that nobody gave: 100 where the anchors meet, 0 where they span, so that the
  // element just fills the span.
  for (int axis : {0, 1})
    if (std::isnan(Along(size, axis)))
      Along(size, axis) = Along(anchors.Min, axis) == Along(anchors.Max, axis) ? 100 : 0;
  return size;
}

// Needed before the anchors change: otherwise an unset size would switch from 100 to 0 as soon as
// they span.
void RectTransform::SettleSize() { _size = Settled(_size, _anchors); }

void RectTransform::OnValidate() {
  // Comes first, as ApplyEdges calculates with the size and NaN would spread into the position.
  SettleSize();
  ApplyEdges(_left, _right, _width, 0);
  ApplyEdges(_bottom, _top, _height, 1);
  Place();
}

// Turns edge distances, measured inwards from the parent's edges, into anchors, size and position;
// low is left or bottom. Two edges win over a size. Left 10 and right 20 with pivot 0.5 give
// length -30 and position 5 - 10 = -5: in a parent 200 wide, the element is 170 wide and reaches
// from 10 to 180.
void RectTransform::ApplyEdges(std::optional<float>& low, std::optional<float>& high, std::optional<float>& size,
                               int axis) {
  if (!low && !high && !size) return;
  float &min = Along(_anchors.Min, axis), &max = Along(_anchors.Max, axis), &length = Along(_size, axis);
  Vec2 point = AnchoredPosition();
  float &position = Along(point, axis), pivot = Along(_pivot, axis);
  if (min != max && !size) {  // one edge of an element that spans its parent: the other stays
    if (!low) low = position - length * pivot;
    if (!high) high = -(position + length * (1 - pivot));
  }
  if (low && high) {
    min = 0, max = 1;
    length = -(*low + *high);
    position = *low * (1 - pivot) - *high * pivot;
  } else {
    // One edge pins the element to that side: right 20 and width 100 at pivot 0.5 give anchors 1
    // and position -70. A size alone ends a span by moving both anchors to the middle.
    if (size) length = *size;
    if (low) min = max = 0, position = *low + length * pivot;
    else if (high) min = max = 1, position = -(*high + length * (1 - pivot));
    else if (min != max) min = max = 0.5f;
  }
  _position.Value = point;
  _position.Given = true;
  low = high = size = std::nullopt;
}

// --- placing ---------------------------------------------------------------------------------------------------------
RectTransform* RectTransform::Of(Object* object) {
  if (auto* found = object->Get<RectTransform>()) return found;
  auto* made = object->Add<RectTransform>();
  made->FillParent();
  return made;
}

RectTransform* RectTransform::Parent() const {
  Object* parent = Self()->Parent();
  return parent ? parent->Get<RectTransform>() : nullptr;
}

engine::Rect RectTransform::ParentRect() const {
  RectTransform* parent = Parent();
  return parent ? parent->Rect() : engine::Rect();
}

Canvas* RectTransform::RootCanvas() const {
  engine::Canvas* root = nullptr;
  for (const Object* at = Self(); at; at = at->Parent())
    if (auto* found = at->Get<engine::Canvas>()) root = found;
  return root;
}

void RectTransform::Adopt() const {
  if (!_placed || _parent != Self()->Parent()) const_cast<RectTransform*>(this)->Place();
}

Vec2 RectTransform::AnchoredPosition() const {
  if (_placed) Adopt();
  Vec3 local = Self()->LocalPosition();
  // Given marks a value that was set but not yet placed. If the object still stands where Place
  // put it, the stored value comes back exactly, without rounding. Otherwise, with reference (100,
  // 50) and the object at (130, 50), the result is (30, 0).
  if (_position.Given || Vec2{local.x, local.y} == _position.Placed) return _position.Value;
  return Vec2{local.x, local.y} - _position.Reference;  // someone moved the object
}

Vec2 RectTransform::SizeDelta() const {
  Adopt();
  return Settled(_size, _anchors);
}

void RectTransform::Place() {
  bool moved = _placed && _parent != Self()->Parent();
  // Has to come before the position is asked for: AnchoredPosition calls Adopt, which would come
  // back here as long as _parent is the old one.
  _parent = Self()->Parent();
  bool first = !std::exchange(_placed, true);
  engine::Rect before = _rect;

  // A template may be meant to stand on another canvas: it fills the screen only once it is in a scene.
  engine::Canvas* canvas = Parent() || Self()->IsTemplate() ? nullptr : Self()->Get<engine::Canvas>();
  if (canvas && canvas->Mode != CanvasMode::World) {
    Vec2 size = canvas->FillScreen();
    _pivot = {0.5f, 0.5f};
    _rect = {-size.x / 2, -size.y / 2, size.x, size.y};
    _position = {};
  } else {
    engine::Rect parent = ParentRect();
    // In a parent from -100 to 100, anchors 0 to 1, size -30, position -5 and pivot 0.5 give size
    // 170, reference 0 and placed -5, so the element reaches from -90 to 80.
    Vec2 corner{parent.x, parent.y};
    Vec2 low = corner + _anchors.Min * parent.Size(), high = corner + _anchors.Max * parent.Size();
    Vec2 size = high - low + Settled(_size, _anchors);
    Vec2 reference = low + (high - low) * _pivot;
    Vec3 local = Self()->LocalPosition();
    // A new parent that kept the element's place in the world changes the anchored position instead.
    bool kept = moved && !_position.Given && Vec2{local.x, local.y} != _position.Placed;
    Vec2 position = kept ? Vec2{local.x, local.y} - reference : AnchoredPosition();
    Vec2 placed = reference + position;
    _position = {position, reference, placed, false};
    _rect = {-size.x * _pivot.x, -size.y * _pivot.y, size.x, size.y};
    if (placed.x != local.x || placed.y != local.y) Self()->SetLocalPosition({placed.x, placed.y, local.z});
  }
  // Children are placed by this rectangle, so an unchanged one ends the descent. Those not yet
  // placed are left out below: Adopt places them when they are first asked.
  if (_rect == before && !first) return;
  for (const Object* child : Self()->Children()) {
    auto* below = child->Get<RectTransform>();
    if (below && below->_placed) below->Place();
  }
}

// The anchored position is read against the old anchors and kept as a number, so the element moves
// along with its new reference point.
void RectTransform::SetAnchors(Vec2 min, Vec2 max) {
  SettleSize();
  Adopt();
  _position.Value = AnchoredPosition();
  _position.Given = true;
  _anchors = {min, max};
  Place();
}

// The anchored position stays, so the rectangle shifts: where the anchors meet, going from pivot
// 0.5 to 0 at width 100 moves it 50 to the right.
void RectTransform::SetPivot(Vec2 pivot) {
  Adopt();
  _position.Value = AnchoredPosition();
  _position.Given = true;
  _pivot = pivot;
  Place();
}

void RectTransform::SetAnchoredPosition(Vec2 position) {
  Adopt();
  _position.Value = position;
  _position.Given = true;
  Place();
}

void RectTransform::SetSizeDelta(Vec2 size) {
  Adopt();
  if (size == _size) return;
  _size = size;
  Place();
}

// Takes the part that the anchors span off the size: in a parent 400 wide with anchors 0 to 1,
// width 300 stores -100.
void RectTransform::SetSizeAlong(int axis, float size) {
  Vec2 delta = SizeDelta();
  Along(delta, axis) =
      size - (Along(_anchors.Max, axis) - Along(_anchors.Min, axis)) * Along(ParentRect().Size(), axis);
  SetSizeDelta(delta);
}

void RectTransform::SetWidth(float width) { SetSizeAlong(0, width); }
void RectTransform::SetHeight(float height) { SetSizeAlong(1, height); }

void RectTransform::FillParent() {
  _anchors = {{0, 0}, {1, 1}};
  _pivot = {0.5f, 0.5f};
  _size = {0, 0};
  SetAnchoredPosition({0, 0});
}

// float(axis) is the left edge for x and the top for y, where distances count downwards and so
// turn negative: distance 10, size 40 and pivot 0.5 give x 30 or y -30. The other axis keeps its
// anchored position.
void RectTransform::SetFromTopLeft(int axis, float distance, float size) {
  SettleSize();
  Adopt();
  Vec2 position = AnchoredPosition();
  Along(_anchors.Min, axis) = Along(_anchors.Max, axis) = float(axis);
  Along(_size, axis) = size;
  Along(position, axis) = axis ? -(distance + size * (1 - _pivot.y)) : distance + size * _pivot.x;
  SetAnchoredPosition(position);
}

// --- what results ----------------------------------------------------------------------------------------------------
engine::Rect RectTransform::Rect() const {
  Adopt();
  return _rect;
}

std::array<Vec3, 4> RectTransform::WorldCorners() const {
  engine::Rect rect = Rect();
  const Pose& world = Self()->World();
  return {world.Point({rect.x, rect.y, 0}), world.Point({rect.x, rect.Top(), 0}),
          world.Point({rect.Right(), rect.Top(), 0}), world.Point({rect.Right(), rect.y, 0})};
}

engine::Rect RectTransform::RectIn(const RectTransform& other) const {
  return detail::BoundsOf(Rect(), [&](Vec2 corner) {
    Vec3 point = other.Self()->ToLocal(Self()->ToWorld({corner.x, corner.y, 0}));
    return Vec2{point.x, point.y};
  });
}

engine::Rect RectTransform::ScreenRect() const {
  return detail::BoundsOf(Rect(), [&](Vec2 corner) { return ToScreen(corner); });
}

// Without a canvas, pixels count as world units, here and in ToScreen.
Vec2 RectTransform::FromScreen(Vec2 pixel) const {
  engine::Canvas* canvas = RootCanvas();
  Vec3 point = Self()->ToLocal(canvas ? canvas->FromScreen(pixel) : Vec3{pixel.x, pixel.y, 0});
  return {point.x, point.y};
}

Vec2 RectTransform::ToScreen(Vec2 point) const {
  engine::Canvas* canvas = RootCanvas();
  Vec3 world = Self()->ToWorld({point.x, point.y, 0});
  return canvas ? canvas->ToScreen(world) : Vec2{world.x, world.y};
}

}  // namespace engine
