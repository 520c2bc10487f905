#pragma once

#include <tuple>

#include "engine/ui/RectTransform.h"

namespace engine {

enum class Alignment { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };
constexpr auto EnumNames(Alignment) {
  return std::to_array<EnumName>({{"TopLeft", 0},
                                  {"Top", 1},
                                  {"TopRight", 2},
                                  {"Left", 3},
                                  {"Center", 4},
                                  {"Right", 5},
                                  {"BottomLeft", 6},
                                  {"Bottom", 7},
                                  {"BottomRight", 8}});
}

// What an element wishes for along one axis, in canvas units.
struct LayoutSize {
  float Min = 0;  // it shouldn't become smaller
  float Preferred = 0;
  float Flexible = 0;  // its share of what is left over
};

// What canvas elements are made of: graphics, groups, masks, controls and layout stand on it. Their fields can be
// written at any time: the canvas looks at them once a frame and does over what changed.
class UiPart : public Component {
 public:
  enum class Part : uint8_t { Other, Graphic, Group, Mask, Canvas, Layout };

  RectTransform* Area() const { return RectTransform::Of(Self()); }
  Part Kind() const { return _kind; }

  // Whether fields that matter to the look or the layout changed since the last call.
  virtual bool TakeChanges() { return false; }
  // Whether it stops touches within its rectangle. Then AcceptsTouch may still let some through, a hole's for example.
  virtual bool StopsTouches() const { return false; }
  virtual bool AcceptsTouch(Vec2 /*pixel*/) const { return true; }

  // Layout along one axis (0: widths, 1: heights, when the widths are settled).
  virtual bool Wishes(int /*axis*/, LayoutSize& /*size*/) { return false; }
  virtual void Arrange(int /*axis*/, bool /*force*/) {}  // sizes and places itself or its children

  static void Describe(Type<UiPart>&) {}

 protected:
  explicit UiPart(Part kind = Part::Other) : _kind(kind) {}
  void OnValidate() override { Area(); }

 private:
  Part _kind;
};

namespace detail {
// Remembers values, to find out whether they changed.
template <class... T>
class Watch {
 public:
  bool Differs(const T&... now) {
    if (_known && std::tie(now...) == _last) return false;
    _last = std::tie(now...);
    return _known = true;
  }

 private:
  std::tuple<T...> _last;
  bool _known = false;
};
}  // namespace detail

}  // namespace engine
