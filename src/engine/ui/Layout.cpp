/*
 * Gives the elements of a canvas their places and sizes. Rebuild goes through the tree twice,
 * first for widths and then for heights, and in each pass an object's layout parts run before its
 * children's. A group asks Layout::SizeOf what each child wishes, which may lead down into groups
 * below, gathers the places with Want and hands them out through PlaceWanted. The order matters:
 * children divide the room that their parent has just got, and heights may depend on widths, as a
 * grid's rows do.
 */
#include "engine/ui/Layout.h"

#include <algorithm>

namespace engine {

using detail::Along;

namespace {

template <class Call>
void ForParts(const Object* object, Call call) {
  for (Component* component : object->Components())
    if (component->Enabled())
      if (auto* part = static_cast<UiPart*>(component->Info()->As(component, IdOf<UiPart>()))) call(part);
}

void Arrange(Object* object, int axis, bool force) {
  ForParts(object, [&](UiPart* part) {
    if (part->Kind() == UiPart::Part::Layout) part->Arrange(axis, force);
  });
  // Children come last because they read the size that the parts above have just set.
  for (Object* child : object->Children())
    if (child->ActiveSelf()) Arrange(child, axis, force);
}

}  // namespace

void Layout::Rebuild(Object* object, bool force) {
  for (int axis : {0, 1}) Arrange(object, axis, force);
}

// The largest wish of the element's parts wins, number by number. An enabled LayoutElement then
// replaces each number for which it holds 0 or more; a negative one leaves the wish alone.
LayoutSize Layout::SizeOf(RectTransform& element, int axis) {
  LayoutSize size;
  bool wished = false;
  ForParts(element.Self(), [&](UiPart* part) {
    LayoutSize own;
    if (!part->Wishes(axis, own)) return;
    wished = true;
    size = {std::max(size.Min, own.Min), std::max(size.Preferred, own.Preferred),
            std::max(size.Flexible, own.Flexible)};
  });
  if (auto* said = element.Self()->Get<LayoutElement>(); said && said->Enabled()) {
    auto take = [](float& value, float instead) { return instead >= 0 ? (value = instead, true) : false; };
    take(size.Min, axis ? said->MinHeight : said->MinWidth);
    // Only a preferred size counts as a wish here. With nothing but a minimum of 50, an element 80
    // wide still prefers its present 80; with a minimum of 100 it prefers 100.
    wished |= take(size.Preferred, axis ? said->PreferredHeight : said->PreferredWidth);
    take(size.Flexible, axis ? said->FlexibleHeight : said->FlexibleWidth);
  }
  if (!wished) size.Preferred = Along(element.Rect().Size(), axis);
  size.Preferred = std::max(size.Preferred, size.Min);
  return size;
}

// --- groups ----------------------------------------------------------------------------------------------------------
const std::vector<RectTransform*>& LayoutGroup::CollectChildren() {
  _children.clear();
  for (Object* child : Self()->Children()) {
    if (!child->ActiveSelf() || child->Doomed()) continue;
    auto* element = child->Get<LayoutElement>();
    if (!element || !element->Enabled() || !element->IgnoreLayout) _children.push_back(RectTransform::Of(child));
  }
  return _children;
}

float LayoutGroup::StartAlong(int axis, float content) const {
  // `content` comes without padding. On the vertical axis the start is counted from the top, hence
  // Padding.w. When the content is too long, the room is negative and the same share moves the
  // start back.
  float room = Along(Area()->Rect().Size(), axis) - PaddingAlong(axis) - content;
  return (axis ? Padding.w : Padding.x) + room * Share(axis);
}

void LayoutGroup::PlaceWanted(int axis, bool force) {
  // Children are touched only when a place differs from the last ones given out on this axis, or
  // by force. A child moved from elsewhere therefore stays there until then.
  if (force || _wanted != _placed[axis]) {
    for (const Spot& spot : _wanted) spot.Child->SetFromTopLeft(axis, spot.Start, spot.Size);
    // Swapping keeps the storage of both lists for the next pass. The list must be empty
    // afterwards, or the next axis would add to these spots.
    std::swap(_wanted, _placed[axis]);
  }
  _wanted.clear();
}

LayoutSize LinearLayoutGroup::ChildSize(RectTransform& child, int axis) const {
  bool expand = axis ? ExpandHeight : ExpandWidth;
  auto* fitter = child.Self()->Get<ContentSizeFitter>();
  bool fits = fitter && fitter->Enabled() && (axis ? fitter->FitHeight : fitter->FitWidth);
  if ((axis ? ControlHeight : ControlWidth) || fits) {
    LayoutSize size = Layout::SizeOf(child, axis);
    // A child with a fitter sets its own size, so it mustn't be squeezed below what it prefers.
    if (fits) size.Min = size.Preferred;
    if (expand) size.Flexible = std::max(size.Flexible, 1.f);
    return size;
  }
  // A child that isn't controlled keeps its present size: minimum and preferred are equal, so
  // squeezing leaves it as it is.
  float own = Along(child.Rect().Size(), axis);
  return {own, own, expand ? 1.f : 0.f};
}

// Along the group's axis the wishes add up, across it the largest counts. The numbers build on
// what `size` holds, so callers pass a fresh one.
bool LinearLayoutGroup::Wishes(int axis, LayoutSize& size) {
  const std::vector<RectTransform*>& children = CollectChildren();
  for (RectTransform* child : children) {
    LayoutSize each = ChildSize(*child, axis);
    if (axis == _axis) size = {size.Min + each.Min, size.Preferred + each.Preferred, size.Flexible + each.Flexible};
    else
      size = {std::max(size.Min, each.Min), std::max(size.Preferred, each.Preferred),
              std::max(size.Flexible, each.Flexible)};
  }
  // Three children with a spacing of 10 and a padding of 20 add 40. The test for an empty list
  // keeps the unsigned count from wrapping below 0.
  float around = PaddingAlong(axis) + (axis == _axis && !children.empty() ? Spacing * float(children.size() - 1) : 0);
  size.Min += around;
  size.Preferred += around;
  return true;
}

void LinearLayoutGroup::Arrange(int axis, bool force) {
  bool control = axis ? ControlHeight : ControlWidth;
  float inner = Along(Area()->Rect().Size(), axis) - PaddingAlong(axis);
  const std::vector<RectTransform*>& children = CollectChildren();
  if (axis != _axis) {
    for (RectTransform* child : children) {
      LayoutSize size = ChildSize(*child, axis);
      // Across the axis, with 200 of room, a minimum of 50 and a preferred 120, a controlled child
      // gets 120, or 200 when it is flexible. A minimum above the room wins and sticks out.
      float length = !control            ? size.Preferred
                     : size.Flexible > 0 ? std::max(inner, size.Min)
                                         : Clamp(inner, size.Min, size.Preferred);
      Want(child, StartAlong(axis, length), length);
    }
    return PlaceWanted(axis, force);
  }

  LayoutSize total;
  Wishes(axis, total);
  // Wishes has counted the padding in, so it is added to the room again before the two are
  // compared.
  float around = PaddingAlong(axis), spare = inner + around - total.Preferred;
  // The part of the way from preferred to minimum that all children go together. With room for
  // 300, 400 preferred and 200 at least, it is 0.5. It ends at 1, after which the children
  // overflow.
  float squeeze = spare < 0 && total.Preferred > total.Min ? Clamp01(-spare / (total.Preferred - total.Min)) : 0;
  // Room left over is shared by flexibility: 90 over a total of 3 gives each unit 30.
  float extra = spare > 0 && total.Flexible > 0 ? spare / total.Flexible : 0;
  // Flexible cells use up the room, so they begin at the padding; otherwise the row is aligned as
  // a whole, with its length after squeezing.
  float at =
      extra > 0 ? (axis ? Padding.w : Padding.x) : StartAlong(axis, Lerp(total.Preferred, total.Min, squeeze) - around);
  for (RectTransform* child : children) {
    LayoutSize size = ChildSize(*child, axis);
    float length = Lerp(size.Preferred, size.Min, squeeze), cell = length + size.Flexible * extra;
    if (control) Want(child, at, cell);
    else Want(child, at + (cell - length) * Share(axis), length);
    at += cell + Spacing;
  }
  PlaceWanted(axis, force);
}

bool LinearLayoutGroup::TakeChanges() {
  return _seen.Differs(Padding, Align, Spacing, ControlWidth, ControlHeight, ExpandWidth, ExpandHeight);
}

int GridLayoutGroup::ColumnsNow() const {
  if (Columns > 0) return Columns;
  // The last column has no spacing after it, so one is added to the room: 320 with cells of 100
  // and a spacing of 10 gives 330 / 110, three columns.
  float room = Area()->Width() - PaddingAlong(0) + Spacing.x;
  // The 0.01 keeps a rounding error from costing a column. The quotient is limited before it
  // becomes an int, which a huge one wouldn't fit.
  return std::max(1, int(Clamp((room + 0.01f) / std::max(CellSize.x + Spacing.x, 0.01f), 1.f, 10000.f)));
}

bool GridLayoutGroup::Wishes(int axis, LayoutSize& size) {
  // No more columns are asked for than there are children. Rows are rounded up: 7 children in 3
  // columns need 3.
  int count = int(CollectChildren().size()), columns = std::min(ColumnsNow(), std::max(count, 1));
  int cells = axis ? (count + columns - 1) / columns : columns;
  size.Preferred = PaddingAlong(axis) +
                   (count ? float(cells) * (Along(CellSize, axis) + Along(Spacing, axis)) - Along(Spacing, axis) : 0);
  // Rows can't be squeezed by a group above, for the cells have a fixed height.
  if (axis) size.Min = size.Preferred;
  return true;
}

void GridLayoutGroup::Arrange(int axis, bool force) {
  const std::vector<RectTransform*>& children = CollectChildren();
  int columns = ColumnsNow();
  LayoutSize content;
  Wishes(axis, content);
  // Wishes counts the padding in, but StartAlong wants the content without it.
  float start = StartAlong(axis, content.Preferred - PaddingAlong(axis)),
        step = Along(CellSize, axis) + Along(Spacing, axis);
  // Cells fill row by row: with 3 columns, the child at index 4 stands in column 1 of row 1, both
  // counted from 0. Each gets the cell's size, whatever it wishes.
  for (int i = 0; i < int(children.size()); ++i)
    Want(children[size_t(i)], start + float(axis ? i / columns : i % columns) * step, Along(CellSize, axis));
  PlaceWanted(axis, force);
}

bool GridLayoutGroup::TakeChanges() { return _seen.Differs(Padding, Align, CellSize, Spacing, Columns); }

// --- fitters and elements --------------------------------------------------------------------------------------------
bool LayoutElement::TakeChanges() {
  return _seen.Differs(IgnoreLayout, MinWidth, MinHeight, PreferredWidth, PreferredHeight, FlexibleWidth,
                       FlexibleHeight);
}

void ContentSizeFitter::Arrange(int axis, bool) {
  if (!(axis ? FitHeight : FitWidth)) return;
  RectTransform& area = *Area();
  float size = Layout::SizeOf(area, axis).Preferred, grown = size - Along(area.Rect().Size(), axis);
  // Nearly the same size changes nothing, so rounding doesn't move the element in every pass.
  if (std::abs(grown) < 0.001f) return;
  axis ? area.SetHeight(size) : area.SetWidth(size);
  // It grows away from the edge that it is anchored to, whatever its pivot is.
  if (Along(area.AnchorMin(), axis) != Along(area.AnchorMax(), axis)) return;
  Vec2 position = area.AnchoredPosition();
  // Anchored to the top with its pivot in the middle, an element that grows by 40 moves by 40 *
  // (0.5 - 1) = -20, and its upper edge stays.
  Along(position, axis) += grown * (Along(area.Pivot(), axis) - Along(area.AnchorMin(), axis));
  area.SetAnchoredPosition(position);
}

void AspectRatioFitter::Arrange(int, bool) {
  // Written this way round, the test also stops a ratio that isn't a number.
  if (!(Ratio > 0)) return;
  RectTransform& area = *Area();
  if (Mode == AspectMode::HeightFromWidth) return area.SetHeight(area.Width() / Ratio);
  if (Mode == AspectMode::WidthFromHeight) return area.SetWidth(area.Height() * Ratio);
  RectTransform* parent = area.Parent();
  if (!parent) return;
  Vec2 room = parent->Rect().Size();
  // Fitting takes the full width when width is the scarcer side; the remaining mode takes the
  // opposite case and covers the parent. In a room of 400 x 300 with a ratio of 1, that gives 300
  // x 300 and 400 x 400.
  bool fullWidth = (room.x < room.y * Ratio) == (Mode == AspectMode::FitInParent);
  area.SetWidth(fullWidth ? room.x : room.y * Ratio);
  area.SetHeight(fullWidth ? room.x / Ratio : room.y);
}

void LayoutElement::Describe(Type<LayoutElement>& type) {
  type.Base<UiPart>();
  type.Field("IgnoreLayout", &LayoutElement::IgnoreLayout);
  type.Field("MinWidth", &LayoutElement::MinWidth);
  type.Field("MinHeight", &LayoutElement::MinHeight);
  type.Field("PreferredWidth", &LayoutElement::PreferredWidth);
  type.Field("PreferredHeight", &LayoutElement::PreferredHeight);
  type.Field("FlexibleWidth", &LayoutElement::FlexibleWidth);
  type.Field("FlexibleHeight", &LayoutElement::FlexibleHeight);
}

void LayoutGroup::Describe(Type<LayoutGroup>& type) {
  type.Base<UiPart>();
  type.Field("Padding", &LayoutGroup::Padding);
  type.Field("Align", &LayoutGroup::Align);
}

void LinearLayoutGroup::Describe(Type<LinearLayoutGroup>& type) {
  type.Base<LayoutGroup>();
  type.Field("Spacing", &LinearLayoutGroup::Spacing);
  type.Field("ControlWidth", &LinearLayoutGroup::ControlWidth);
  type.Field("ControlHeight", &LinearLayoutGroup::ControlHeight);
  type.Field("ExpandWidth", &LinearLayoutGroup::ExpandWidth);
  type.Field("ExpandHeight", &LinearLayoutGroup::ExpandHeight);
}

void GridLayoutGroup::Describe(Type<GridLayoutGroup>& type) {
  type.Base<LayoutGroup>();
  type.Field("CellSize", &GridLayoutGroup::CellSize);
  type.Field("Spacing", &GridLayoutGroup::Spacing);
  type.Field("Columns", &GridLayoutGroup::Columns);
}

void ContentSizeFitter::Describe(Type<ContentSizeFitter>& type) {
  type.Base<UiPart>();
  type.Field("FitWidth", &ContentSizeFitter::FitWidth);
  type.Field("FitHeight", &ContentSizeFitter::FitHeight);
}

void AspectRatioFitter::Describe(Type<AspectRatioFitter>& type) {
  type.Base<UiPart>();
  type.Field("Mode", &AspectRatioFitter::Mode);
  type.Field("Ratio", &AspectRatioFitter::Ratio);
  type.Operation("SetRatio", &AspectRatioFitter::SetRatio);
}

}  // namespace engine
