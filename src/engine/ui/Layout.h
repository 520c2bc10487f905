#pragma once

#include "engine/ui/UiPart.h"

// What sizes and places elements by itself. Once a frame, before drawing, canvases that changed are laid out: first
// widths, then heights, parents before children. A group places its children anew only when something that matters to
// it changed (its own size, its children, their sizes or wishes), so children that code moves stay where they were
// moved to. Inactive children, and those marked for destruction, are left out. When code needs the result at once:
// Ui::ForceRebuildImmediate.
namespace engine {

// What a layout group or a fitter should know of an element; -1 says nothing. What nobody says anything about keeps the
// size it has.
class LayoutElement : public UiPart {
 public:
  bool IgnoreLayout = false;  // the group above neither places nor counts it
  float MinWidth = -1, MinHeight = -1;
  float PreferredWidth = -1, PreferredHeight = -1;
  float FlexibleWidth = -1, FlexibleHeight = -1;  // its share of the space that is left over

  bool TakeChanges() override;
  static void Describe(Type<LayoutElement>& type);

 private:
  detail::Watch<bool, float, float, float, float, float, float> _seen;
};

// What the groups have in common. Children get the anchors (0, 1): their anchored position is measured from the upper
// left corner.
class LayoutGroup : public UiPart {
 public:
  Vec4 Padding;  // left, bottom, right, top
  Alignment Align = Alignment::TopLeft;

  static void Describe(Type<LayoutGroup>& type);

 protected:
  LayoutGroup() : UiPart(Part::Layout) {}
  float PaddingAlong(int axis) const { return axis ? Padding.y + Padding.w : Padding.x + Padding.z; }
  // Where content of that length begins by Align, from the left or the top.
  float StartAlong(int axis, float content) const;
  float Share(int axis) const { return float(axis ? int(Align) / 3 : int(Align) % 3) / 2; }
  const std::vector<RectTransform*>& CollectChildren();  // valid within one call
  void Want(RectTransform* child, float start, float size) { _wanted.push_back({child, start, size}); }
  void PlaceWanted(int axis, bool force);

 private:
  struct Spot {
    Ref<RectTransform> Child;
    float Start, Size;
    bool operator==(const Spot&) const = default;
  };
  std::vector<RectTransform*> _children;
  std::vector<Spot> _wanted, _placed[2];
};

// A row or a column.
class LinearLayoutGroup : public LayoutGroup {
 public:
  float Spacing = 0;
  bool ControlWidth = false, ControlHeight = false;  // children get the size that they prefer, else they keep their own
  bool ExpandWidth = false, ExpandHeight = false;    // shares what is left over among them

  bool TakeChanges() override;
  bool Wishes(int axis, LayoutSize& size) override;
  void Arrange(int axis, bool force) override;
  static void Describe(Type<LinearLayoutGroup>& type);

 protected:
  explicit LinearLayoutGroup(int axis) : _axis(axis) {}

 private:
  LayoutSize ChildSize(RectTransform& child, int axis) const;
  int _axis;
  detail::Watch<Vec4, Alignment, float, bool, bool, bool, bool> _seen;
};

class HorizontalLayoutGroup : public LinearLayoutGroup {
 public:
  HorizontalLayoutGroup() : LinearLayoutGroup(0) {}
  static void Describe(Type<HorizontalLayoutGroup>& type) { type.Base<LinearLayoutGroup>(); }
};

class VerticalLayoutGroup : public LinearLayoutGroup {
 public:
  VerticalLayoutGroup() : LinearLayoutGroup(1) {}
  static void Describe(Type<VerticalLayoutGroup>& type) { type.Base<LinearLayoutGroup>(); }
};

// Equal cells, row by row from the top left.
class GridLayoutGroup : public LayoutGroup {
 public:
  Vec2 CellSize{100, 100};
  Vec2 Spacing;
  int Columns = 0;  // 0: as many as fit

  bool TakeChanges() override;
  bool Wishes(int axis, LayoutSize& size) override;
  void Arrange(int axis, bool force) override;
  static void Describe(Type<GridLayoutGroup>& type);

 private:
  int ColumnsNow() const;
  detail::Watch<Vec4, Alignment, Vec2, Vec2, int> _seen;
};

// Gives its own element the size that the content prefers: a text's, or that of a layout group on the same object. It
// grows away from the edge that it is anchored to.
class ContentSizeFitter : public UiPart {
 public:
  bool FitWidth = false, FitHeight = false;

  bool TakeChanges() override { return _seen.Differs(FitWidth, FitHeight); }
  void Arrange(int axis, bool force) override;
  static void Describe(Type<ContentSizeFitter>& type);
  ContentSizeFitter() : UiPart(Part::Layout) {}

 private:
  detail::Watch<bool, bool> _seen;
};

enum class AspectMode {
  HeightFromWidth,
  WidthFromHeight,
  FitInParent,  // as large as the parent allows
  CoverParent,  // as small as covers the parent
};
constexpr auto EnumNames(AspectMode) {
  return std::to_array<EnumName>(
      {{"HeightFromWidth", 0}, {"WidthFromHeight", 1}, {"FitInParent", 2}, {"CoverParent", 3}});
}

// Keeps width / height at Ratio.
class AspectRatioFitter : public UiPart {
 public:
  AspectMode Mode = AspectMode::HeightFromWidth;
  float Ratio = 1;

  void SetRatio(float ratio) { Ratio = ratio; }
  bool TakeChanges() override { return _seen.Differs(Mode, Ratio); }
  void Arrange(int axis, bool force) override;
  static void Describe(Type<AspectRatioFitter>& type);
  AspectRatioFitter() : UiPart(Part::Layout) {}

 private:
  detail::Watch<AspectMode, float> _seen;
};

// For the canvases.
class Layout {
 public:
  // Does the object and everything below; forced, also where nothing changed.
  static void Rebuild(Object* object, bool force);
  // What all parts of an element wish for together.
  static LayoutSize SizeOf(RectTransform& element, int axis);
};

}  // namespace engine
