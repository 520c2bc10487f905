#pragma once

#include "Common.h"

class ScrollSelector;
namespace engine {
class Canvas;
class RectTransform;
class Text;
}  // namespace engine

// One entry of a ScrollSelector's row. Bind its button to Select.
class ScrollSelectorItem : public Component {
 public:
  std::string Name;    // for the selector's name view
  bool Active = true;  // off: it can't be selected
  SceneEvent<ScrollSelectorItem*> SelectEvent, DeselectEvent;
  SceneEvent<> ClickEvent;  // it was tapped while it was selected

  // Written by the selector.
  Ref<ScrollSelector> Owner;
  bool IsSelected = false;
  float ShowedValue = 0;  // 0 at a side, 1 in the middle

  float InvertedShowedValue() const { return 1 - ShowedValue; }
  engine::RectTransform* Rect() const;
  void Select();

  // --- for the selector ---
  void BindOwner(ScrollSelector* selector);
  void SelectFromOwner();
  void DeselectFromOwner();

  static void Describe(Type<ScrollSelectorItem>& type);

 protected:
  virtual void OnBinded() {}
  virtual void OnSelected() {}
  virtual void OnDeselected() {}
  virtual void OnClicked() {}
};

// Stands on a selector's row and places the items in it, from the row's middle to the right.
class ScrollSelectorContentLayout : public Component {
 public:
  bool UseCustomSpacing = false;  // else half the width of what stands two above it
  float CustomSpacing = -1;       // canvas units
  bool AddItemsWidth = false;

  void CalculateSpacing();

  static void Describe(Type<ScrollSelectorContentLayout>& type);
};

// A row that is dragged sideways. The item nearest to the middle is the selected one, and the row glides until it
// stands there. Its object needs an Image that takes touches.
class ScrollSelector : public Component {
 public:
  Ref<engine::RectTransform> ContentRoot;  // the row; the items are its children
  bool CollectItemsOnStart = true;
  bool AutoSelectOnStart = true;                  // a frame after its start: the selected item anew, else the nearest
  bool AutoSelectOverItem = true;                 // off: a drag only brings the nearest item to the middle
  float TimeForCentering = 0.2f;                  // seconds
  Ref<engine::Text> SelectedItemNameView;         // with a CanvasGroup; may be none
  Curve ItemNameViewFadeCurve = Curve::Linear();  // its opacity by the item's ShowedValue
  // With both of these, items grow and rise on their way from there to the middle.
  Ref<engine::RectTransform> LeftItemTarget, RightItemTarget;
  float SelectedScale = 2, NormalScale = 1;

  SceneEvent<float> ChangeValueEvent, ChangeValueInverseEvent;  // Value, and 1 - Value
  SceneEvent<ScrollSelectorItem*> SelectItemEvent;
  SceneEvent<int> SelectItemIndexEvent;  // after it, with the item's place among the row's children

  // For reading only.
  std::vector<Ref<ScrollSelectorItem>> Items;
  Ref<ScrollSelectorItem> SelectedItem, OverItem;
  float Value = 0;  // 0 with the first item in the middle, 1 with the last; in thousandths

  void AddItem(ScrollSelectorItem* item);

  // Each does nothing for an index outside Items, an item that isn't Active, and the one that is selected.
  void SelectItem(int index);
  void SelectItemWithoutNotify(int index);                        // only the items' own events come
  void SelectItem(ScrollSelectorItem* item, bool withoutNotify);  // null selects none
  void SelectPrevious() { SelectNeighbour(-1); }
  void SelectNext() { SelectNeighbour(1); }
  void OnClickItem(ScrollSelectorItem* item) { SelectItem(item, false); }

  // The row is there at once.
  void SelectItemForce(int index);
  void SelectItemForce(ScrollSelectorItem* item);

  void SetOverNearestItem() { SetOverItem(GetNearestItem()); }  // the selection stays

  static void Describe(Type<ScrollSelector>& type);

 protected:
  void OnCreate() override;
  void OnStart() override { StartRoutine(StartIE()); }
  void OnFrame() override;
  void OnDisable() override { _centering = true; }
  void OnBeginDrag(const engine::PointerEvent&) override { _centering = false; }
  void OnDrag(const engine::PointerEvent& event) override;
  void OnEndDrag(const engine::PointerEvent&) override;

 private:
  Routine StartIE();
  ScrollSelectorItem* ItemAt(int index) const;
  ScrollSelectorItem* GetNearestItem() const;
  void SetOverItem(ScrollSelectorItem* item);  // the row glides to it
  void SelectNeighbour(int step);
  void FollowDrag();
  void UpdateNameView();
  void UpdateTransitions();
  void UpdateValue();

  Ref<engine::Canvas> _canvas;
  Vec2 _target, _velocity;
  bool _centering = true;
  bool _forced = false;  // the item in the very middle is updated too, once
};
