#pragma once

#include <algorithm>
#include <array>

#include "engine/scene/Component.h"

namespace engine {

class Canvas;

// Fractions of the parent's rectangle that an element holds on to. In content a list [min x, min y, max x, max y], or
// words joined with '-': "top-left", "bottom", "center", "stretch" (the whole parent), "stretch-top" (its whole upper
// edge).
struct Anchors {
  Vec2 Min{0.5f, 0.5f}, Max{0.5f, 0.5f};
  bool operator==(const Anchors&) const = default;
};
template <>
struct SpecialKind<Anchors> {
  static const Kind* Get();
};

namespace detail {
inline float& Along(Vec2& v, int axis) { return axis ? v.y : v.x; }
inline float Along(const Vec2& v, int axis) { return axis ? v.y : v.x; }

// The least rectangle around an area's corners after they were moved.
template <class Move>
Rect BoundsOf(const Rect& area, Move move) {
  Vec2 low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};
  for (float x : {area.x, area.Right()})
    for (float y : {area.y, area.Top()}) {
      Vec2 point = move(Vec2{x, y});
      low = {std::min(low.x, point.x), std::min(low.y, point.y)};
      high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// An anchored position, and what is needed to find it again after someone moved the object itself.
struct AnchoredPoint {
  Vec2 Value;
  Vec2 Reference;      // where it is measured from, in the parent's space
  Vec2 Placed;         // where that put the object
  bool Given = false;  // read from content and not applied yet
};
}  // namespace detail
template <>
struct SpecialKind<detail::AnchoredPoint> {
  static const Kind* Get();
};

// The rectangle of a canvas element. y goes up; sizes are canvas units, 1080 x 1920 of them on an upright phone.
//
// Most easily authored by its distances from the parent's edges and its size; whatever is left out stays as it is:
//   { "type": "RectTransform", "Left": 40, "Right": 40, "Top": 120, "Height": 200 }   a bar below the upper edge
//   { "type": "RectTransform", "Right": 24, "Bottom": 24, "Width": 160, "Height": 160 }  a button in the corner
//   { "type": "RectTransform", "Width": 600, "Height": 400 }                             in the middle
//   { "type": "RectTransform", "Anchors": "stretch" }                                    as large as its parent
// Anchors, Pivot, Position and Size may be given instead; they work like the methods below. An object below a canvas
// that has no RectTransform gets one that fills its parent.
//
// The object's own position is that of the pivot: Self()->Position() is its pixel on an overlay canvas, and SetPosition
// moves the element. Turning and scaling the object turns and scales the element about its pivot.
class RectTransform : public Component {
 public:
  // The one on that object; an object without one gets one that fills its parent.
  static RectTransform* Of(Object* object);

  Vec2 AnchorMin() const { return _anchors.Min; }
  Vec2 AnchorMax() const { return _anchors.Max; }
  Vec2 Pivot() const { return _pivot; }  // the point that the object's position names: (0, 0) is the lower left
  Vec2 AnchoredPosition() const;         // of the pivot, from the same point between the anchors
  Vec2 SizeDelta() const;                // size beyond that of the area between the anchors

  // Changing one of these keeps the other four.
  void SetAnchorMin(Vec2 min) { SetAnchors(min, _anchors.Max); }
  void SetAnchorMax(Vec2 max) { SetAnchors(_anchors.Min, max); }
  void SetAnchors(Vec2 min, Vec2 max);
  void SetPivot(Vec2 pivot);
  void SetAnchoredPosition(Vec2 position);
  void SetSizeDelta(Vec2 size);

  // The size that results, whatever the anchors are.
  float Width() const { return Rect().width; }
  float Height() const { return Rect().height; }
  void SetWidth(float width);
  void SetHeight(float height);
  void FillParent();  // spans the parent, pivot in the middle

  // Anchors it to the parent's left (axis 0) or upper edge (axis 1), that far from it. For layout groups.
  void SetFromTopLeft(int axis, float distance, float size);

  engine::Rect Rect() const;                              // as the object sees it: its pivot is (0, 0)
  std::array<Vec3, 4> WorldCorners() const;               // lower left, upper left, upper right, lower right
  engine::Rect RectIn(const RectTransform& other) const;  // its bounds in the other's space

  // Between the screen's pixels and the element's own space. On a canvas in the world, along the main camera's view.
  Vec2 FromScreen(Vec2 pixel) const;
  Vec2 ToScreen(Vec2 point) const;
  engine::Rect ScreenRect() const;  // its bounds in pixels
  bool ContainsScreenPoint(Vec2 pixel) const { return Rect().Contains(FromScreen(pixel)); }

  RectTransform* Parent() const;  // null on a canvas's root
  engine::Canvas* RootCanvas() const;

  // What controls lay over everything that is drawn from here down: enlarged about the rectangle's middle, without
  // moving anything, and multiplied with a colour.
  float DrawScale = 1;
  Color DrawTint;

  static void Describe(Type<RectTransform>& type);

 protected:
  void OnValidate() override;
  void OnCreate() override { Adopt(); }

 private:
  friend class Canvas;
  void Adopt() const;  // takes notice of a new parent
  void Place();        // by the parent's rectangle; then those below, if its own changed
  engine::Rect ParentRect() const;
  void SetSizeAlong(int axis, float size);
  void SettleSize();
  void ApplyEdges(std::optional<float>& low, std::optional<float>& high, std::optional<float>& size, int axis);

  Anchors _anchors;
  Vec2 _pivot{0.5f, 0.5f};
  detail::AnchoredPoint _position;
  Vec2 _size{NAN, NAN};  // until it is known: 0 where it spans the parent, else 100
  std::optional<float> _left, _right, _top, _bottom, _width, _height;  // authored; empty once applied

  engine::Rect _rect;
  Ref<Object> _parent;  // under which it was placed last
  bool _placed = false;
};

}  // namespace engine
