/*
 * Keeps one item of a dragged row selected and moves the row until that item stands in the middle.
 * Taps, index calls, the choice at the start and, with AutoSelectOverItem, drags all end in
 * SelectItem, which swaps the selection, tells both items and sets _target. OnFrame then glides
 * ContentRoot to _target and works out the items' size and height, the name view and Value from
 * where things stand. Items have to be laid out before one is selected, since _target is taken
 * from its position at that moment.
 */
#include "menus/selection/ScrollSelector.h"

#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"

using engine::RectTransform;

// --- an item ---------------------------------------------------------------------------------------------------------
void ScrollSelectorItem::Describe(Type<ScrollSelectorItem>& type) {
  type.Field("Name", &ScrollSelectorItem::Name);
  type.Field("Active", &ScrollSelectorItem::Active);
  type.Field("SelectEvent", &ScrollSelectorItem::SelectEvent);
  type.Field("DeselectEvent", &ScrollSelectorItem::DeselectEvent);
  type.Field("ClickEvent", &ScrollSelectorItem::ClickEvent);
  type.Operation("Select", &ScrollSelectorItem::Select);
}

RectTransform* ScrollSelectorItem::Rect() const { return RectTransform::Of(Self()); }

void ScrollSelectorItem::Select() {
  if (!Active) return;
  // For the item that is selected already, the owner refuses the call below, unless a listener to
  // the click has moved the selection meanwhile.
  if (IsSelected) {
    ClickEvent.Raise();
    OnClicked();
  }
  if (Owner) Owner->OnClickItem(this);
}

void ScrollSelectorItem::BindOwner(ScrollSelector* selector) {
  Owner = selector;
  OnBinded();
}

void ScrollSelectorItem::SelectFromOwner() {
  IsSelected = true;
  SelectEvent.Raise(this);
  OnSelected();
}

void ScrollSelectorItem::DeselectFromOwner() {
  IsSelected = false;
  DeselectEvent.Raise(this);
  OnDeselected();
}

// --- the row ---------------------------------------------------------------------------------------------------------
void ScrollSelectorContentLayout::Describe(Type<ScrollSelectorContentLayout>& type) {
  type.Field("UseCustomSpacing", &ScrollSelectorContentLayout::UseCustomSpacing);
  type.Field("CustomSpacing", &ScrollSelectorContentLayout::CustomSpacing);
  type.Field("AddItemsWidth", &ScrollSelectorContentLayout::AddItemsWidth);
  type.Operation("CalculateSpacing", &ScrollSelectorContentLayout::CalculateSpacing);
}

// An item stands at its sibling index times the step: if what stands two above is 1080 wide, the
// spacing is 540 and the third child stands at 1080. The index counts all children, so one that
// isn't an item leaves a gap.
void ScrollSelectorContentLayout::CalculateSpacing() {
  RectTransform::Of(Self())->SetAnchors({0.5f, 0}, {0.5f, 1});
  float spacing = UseCustomSpacing ? CustomSpacing : RectTransform::Of(Ref(Self()->Find("../..")).Get())->Width() / 2;
  for (Object* child : Self()->Children()) {
    if (!child->Get<ScrollSelectorItem>()) continue;
    RectTransform& rect = *RectTransform::Of(child);
    float step = spacing + (AddItemsWidth ? rect.SizeDelta().x : 0);
    rect.SetAnchoredPosition({float(child->SiblingIndex()) * step, rect.AnchoredPosition().y});
  }
}

// --- the selector ----------------------------------------------------------------------------------------------------
void ScrollSelector::Describe(Type<ScrollSelector>& type) {
  type.Field("ContentRoot", &ScrollSelector::ContentRoot);
  type.Field("CollectItemsOnStart", &ScrollSelector::CollectItemsOnStart);
  type.Field("AutoSelectOnStart", &ScrollSelector::AutoSelectOnStart);
  type.Field("AutoSelectOverItem", &ScrollSelector::AutoSelectOverItem);
  type.Field("TimeForCentering", &ScrollSelector::TimeForCentering);
  type.Field("SelectedItem", &ScrollSelector::SelectedItem);
  type.Field("SelectedItemNameView", &ScrollSelector::SelectedItemNameView);
  type.Field("ItemNameViewFadeCurve", &ScrollSelector::ItemNameViewFadeCurve);
  type.Field("LeftItemTarget", &ScrollSelector::LeftItemTarget);
  type.Field("RightItemTarget", &ScrollSelector::RightItemTarget);
  type.Field("SelectedScale", &ScrollSelector::SelectedScale);
  type.Field("NormalScale", &ScrollSelector::NormalScale);
  type.Field("ChangeValueEvent", &ScrollSelector::ChangeValueEvent);
  type.Field("ChangeValueInverseEvent", &ScrollSelector::ChangeValueInverseEvent);
  type.Field("SelectItemEvent", &ScrollSelector::SelectItemEvent);
  type.Field("SelectItemIndexEvent", &ScrollSelector::SelectItemIndexEvent);
  type.Operation("SelectItem", static_cast<void (ScrollSelector::*)(int)>(&ScrollSelector::SelectItem));
  type.Operation("SelectItemWithoutNotify", &ScrollSelector::SelectItemWithoutNotify);
  type.Operation("SelectItemForce", static_cast<void (ScrollSelector::*)(int)>(&ScrollSelector::SelectItemForce));
  type.Operation("SelectPrevious", &ScrollSelector::SelectPrevious);
  type.Operation("SelectNext", &ScrollSelector::SelectNext);
  type.Operation("SetOverNearestItem", &ScrollSelector::SetOverNearestItem);
}

void ScrollSelector::OnCreate() {
  // Items that AddItem bound earlier already have this owner and are passed over, so that
  // collecting doesn't enter them twice.
  if (CollectItemsOnStart)
    for (ScrollSelectorItem* item : ContentRoot->Self()->GetAllInChildren<ScrollSelectorItem>())
      if (item->Owner != this) AddItem(item);
  if (auto* layout = ContentRoot->Get<ScrollSelectorContentLayout>()) layout->CalculateSpacing();
  _canvas = RectTransform::Of(Self())->RootCanvas();
}

Routine ScrollSelector::StartIE() {
  co_await NextFrame();
  if (!AutoSelectOnStart) co_return;
  // The authored item is taken out of SelectedItem first: SelectItem does nothing for the one that
  // is selected, so its events wouldn't come.
  ScrollSelectorItem* selected = std::exchange(SelectedItem, nullptr).Get();
  SelectItemForce(selected ? selected : GetNearestItem());
}

void ScrollSelector::AddItem(ScrollSelectorItem* item) {
  Items.push_back(item);
  item->BindOwner(this);
  if (auto* layout = ContentRoot->Get<ScrollSelectorContentLayout>()) layout->CalculateSpacing();
}

ScrollSelectorItem* ScrollSelector::ItemAt(int index) const {
  return index >= 0 && index < int(Items.size()) ? Items[size_t(index)].Get() : nullptr;
}

void ScrollSelector::SelectItem(int index) {
  if (ScrollSelectorItem* item = ItemAt(index)) SelectItem(item, false);
}

void ScrollSelector::SelectItemWithoutNotify(int index) {
  if (ScrollSelectorItem* item = ItemAt(index)) SelectItem(item, true);
}

void ScrollSelector::SelectItem(ScrollSelectorItem* item, bool withoutNotify) {
  // A refused item changes nothing, so the old selection and its target stay. Null passes and
  // clears the selection.
  if ((item && !item->Active) || SelectedItem == item) return;
  // Whoever listens may select another; that one then has the last word.
  if (Ref<ScrollSelectorItem> before = std::exchange(SelectedItem, item)) before->DeselectFromOwner();
  if (SelectedItem != item) return;
  // Set before the new item's events, so that a listener who selects another leaves that one's
  // target in place. Null keeps the old target.
  SetOverItem(item);
  if (!item) return;
  item->SelectFromOwner();
  if (!withoutNotify && SelectedItem == item) SelectItemEvent.Raise(item);
  // This is the place among the row's children, while SelectItem(int) takes the place in Items.
  // The two differ when the row has other children or the items were added in another order.
  if (!withoutNotify && SelectedItem == item) SelectItemIndexEvent.Raise(item->Self()->SiblingIndex());
}

void ScrollSelector::SelectItemForce(int index) {
  if (ScrollSelectorItem* item = ItemAt(index)) SelectItemForce(item);
}

// The row jumps even when SelectItem refuses, as it does for the item already selected: it goes to
// whatever _target holds. The velocity is cleared so that no rest of a glide carries on, and
// _forced lets the item now in the exact middle get its full size.
void ScrollSelector::SelectItemForce(ScrollSelectorItem* item) {
  SelectItem(item, false);
  ContentRoot->SetAnchoredPosition(_target);
  _velocity = {};
  _forced = true;
}

// Doesn't wrap: from the last of three items, index 3 finds none and nothing changes. A neighbour
// that isn't Active isn't skipped either; the selection stays where it is.
void ScrollSelector::SelectNeighbour(int step) {
  auto at = std::ranges::find(Items, SelectedItem);
  if (SelectedItem && at != Items.end()) SelectItem(int(at - Items.begin()) + step);
}

void ScrollSelector::SetOverItem(ScrollSelectorItem* item) {
  OverItem = item;
  if (item) _target = {-item->Rect()->AnchoredPosition().x, 0};
}

// Measured in world space. At equal distance the earlier one in Items wins, and an empty row gives
// null. Active isn't looked at, so a drag onto an inactive item leaves the selection as it was.
ScrollSelectorItem* ScrollSelector::GetNearestItem() const {
  ScrollSelectorItem* nearest = nullptr;
  float least = INFINITY;
  for (const Ref<ScrollSelectorItem>& item : Items) {
    Vec3 away = item->Self()->Position() - Self()->Position();
    if (float distance = std::hypot(away.x, away.y); distance < least) least = distance, nearest = item.Get();
  }
  return nearest;
}

void ScrollSelector::OnDrag(const engine::PointerEvent& event) {
  // The finger moves in pixels, the row in canvas units: 30 pixels at a scale factor of 1.5 are 20
  // units.
  ContentRoot->SetAnchoredPosition(ContentRoot->AnchoredPosition() + Vec2{event.Move.x / _canvas->ScaleFactor(), 0});
  FollowDrag();
}

void ScrollSelector::OnEndDrag(const engine::PointerEvent&) {
  FollowDrag();
  _centering = true;
}

void ScrollSelector::FollowDrag() {
  if (AutoSelectOverItem) SelectItem(GetNearestItem(), false);
  else SetOverNearestItem();
}

void ScrollSelector::OnFrame() {
  if (Vec2 at = ContentRoot->AnchoredPosition(); _centering && at != _target) {
    at = engine::SmoothDamp(at, _target, _velocity, TimeForCentering, Clock::GameStep());
    // It comes to rest, so that the canvas isn't built anew for ever.
    if (std::hypot(at.x - _target.x, at.y - _target.y) < 0.05f) at = _target, _velocity = {}, _forced = true;
    ContentRoot->SetAnchoredPosition(at);
  }
  // This uses the ShowedValue of the frame before, as UpdateTransitions writes it only afterwards.
  UpdateNameView();
  UpdateTransitions();
  UpdateValue();
}

void ScrollSelector::UpdateNameView() {
  if (!SelectedItemNameView) return;
  if (auto* group = SelectedItemNameView->Get<engine::CanvasGroup>(); group && SelectedItem)
    group->Alpha = ItemNameViewFadeCurve.Evaluate(SelectedItem->ShowedValue);
  bool named = SelectedItem && SelectedItem->ShowedValue > 0.5f;
  SelectedItemNameView->SetText(named ? std::string_view(SelectedItem->Name) : std::string_view());
}

void ScrollSelector::UpdateTransitions() {
  if (!LeftItemTarget || !RightItemTarget) return;
  const Vec3 middle = Self()->Position();
  for (const Ref<ScrollSelectorItem>& item : Items) {
    Vec3 at = item->Self()->Position();
    // An item exactly in the middle is left alone, except once after _forced was set. Without
    // that, an item that got there by a jump would keep the size it had on its way.
    if (at.x == middle.x && !std::exchange(_forced, false)) continue;
    Vec3 side = (at.x > middle.x ? RightItemTarget : LeftItemTarget)->Self()->Position();
    // With the left target at x -400, the middle at 0 and the item at -100, this gives 0.75, and
    // with the default scales a size of 1.75.
    float near = item->ShowedValue = engine::InverseLerp(side.x, middle.x, at.x);
    item->Self()->SetLocalScale(Vec3{1, 1, 1} * engine::Lerp(NormalScale, SelectedScale, near));
    // In the row's own space, so that rounding doesn't move it sideways.
    Vec3 local = item->Self()->LocalPosition();
    local.y = item->Self()->Parent()->ToLocal({at.x, engine::Lerp(side.y, middle.y, near), at.z}).y;
    item->Self()->SetLocalPosition(local);
  }
}

// With items from 0 to 800 and the row at -200, the value is 200 / 800 = 0.25. Rounding to
// thousandths keeps the smallest moves from raising the events. A row dragged past its ends gives
// values below 0 or above 1.
void ScrollSelector::UpdateValue() {
  float value = 0;
  if (!Items.empty()) {
    float first = Items.front()->Rect()->AnchoredPosition().x, last = Items.back()->Rect()->AnchoredPosition().x;
    if (last == 0) last = 1;
    if (last != first)
      value = float(engine::RoundToInt((-ContentRoot->AnchoredPosition().x - first) / (last - first) * 1000)) / 1000;
  }
  if (std::exchange(Value, value) == value) return;
  ChangeValueEvent.Raise(value);
  ChangeValueInverseEvent.Raise(1 - value);
}
