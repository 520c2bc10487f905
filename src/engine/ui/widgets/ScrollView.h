#pragma once

#include "engine/data/SceneEvent.h"
#include "engine/ui/UiPart.h"

namespace engine {

enum class ScrollEnds {
  Elastic,  // gives way and springs back
  Clamped,
};
constexpr auto EnumNames(ScrollEnds) { return std::to_array<EnumName>({{"Elastic", 0}, {"Clamped", 1}}); }

// Lets a finger move Content, a child larger than the view. What lies outside the view is neither seen nor touched.
// Buttons on the content can be tapped; once the finger moves, the view takes over.
class ScrollView : public UiPart {
 public:
  Ref<RectTransform> Content;
  Ref<RectTransform> Viewport;  // its own rectangle when not given
  bool Horizontal = false, Vertical = true;
  ScrollEnds Ends = ScrollEnds::Elastic;
  bool Inertia = true;
  float Slowdown = 0.135f;  // part of the speed that is left after a second
  SceneEvent<Vec2> Moved;   // with both normalised positions

  // 0 is the left, 1 the right; 0 is the bottom, 1 the top. Content that fits into the view can't be scrolled: it reads
  // as 1.
  float HorizontalNormalizedPosition() const { return Normalized(0); }
  float VerticalNormalizedPosition() const { return Normalized(1); }
  void SetHorizontalNormalizedPosition(float position) { SetNormalized(0, position); }
  void SetVerticalNormalizedPosition(float position) { SetNormalized(1, position); }

  // Moves the content at once so that the element's upper edge stands that far below the view's, as far as the content
  // reaches. Lays the content out first.
  void ScrollTo(const RectTransform* element, float below = 60);
  void StopMovement() { _speed = {}; }
  bool Glides() const { return !_dragging && _speed.Length() > Creeping; }  // by itself, and too fast to tap anything

  bool StopsTouches() const override { return true; }
  static void Describe(Type<ScrollView>& type);

 protected:
  void OnCreate() override;
  void OnPointerDown(const PointerEvent&) override { StopMovement(); }
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent&) override { _dragging = false; }
  void OnLateFrame() override;
  void OnDisable() override;

 private:
  static constexpr float Creeping = 100;  // canvas units a second

  struct Exact {  // a position that was asked for, and how the content stood then
    float Position = 0, At = 0, Hidden = -1;
  };
  RectTransform* View() const { return Viewport ? Viewport.Get() : Area(); }
  bool Scrolls(int axis) const { return axis ? Vertical : Horizontal; }
  float Hidden(int axis) const;                   // how much longer the content is than the view
  float Correction(int axis, float moved) const;  // what would bring the content back inside after that move
  float Normalized(int axis) const;
  void SetNormalized(int axis, float position);

  bool _dragging = false;
  Vec2 _grabbed, _start;  // the finger's and the content's place when the drag began
  Vec2 _speed, _last;
  Vec2 _told{1, 1};
  Exact _exact[2];
};

}  // namespace engine
