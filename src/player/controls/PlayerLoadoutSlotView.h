#pragma once

#include "Common.h"

class ImageAdaptorSprite;
class PlayerLoadoutView;
namespace engine {
class Button;
}

// One slot of the bar. Each kind says what it shows; this shows whether it is selected, about to be, or can't be.
class PlayerLoadoutSlotView : public Component {
 public:
  Ref<ImageAdaptorSprite> Icon;
  Ref<Object> Visual;   // all that is seen of it; hidden while the slot is empty
  Ref<Object> Content;  // the icon and the numbers
  Ref<engine::Button> SelectButton;
  Ref<Object> NormalView, SelectedView, NextSelectedView, DisabledView;  // each may be none

  void Bind(PlayerLoadoutView* owner, int slotIndex, bool canBeSelected);  // throws when that needs a missing button
  PlayerLoadoutView* Owner() const { return _owner.Get(); }
  int SlotIndex() const { return _slotIndex; }  // of the inventory, or -1

  virtual void UpdateData() = 0;  // shows what is in the slot now
  virtual void ClearData() = 0;

  bool IsSelected() const { return _isSelected; }
  bool IsDisabled() const { return _isDisabled; }
  virtual void Select();
  virtual void Deselect();
  virtual void SelectNext() { Show(NextSelectedView, !_isDisabled); }  // he is changing to it
  virtual void DeselectNext() { Show(NextSelectedView, false); }
  void SetDisabled(bool disabled);

  void SetVisible(bool visible) { Self()->SetActive(visible); }
  virtual void VisualShow() { Show(Visual, true); }
  virtual void VisualHide() { Show(Visual, false); }

  static void Describe(Type<PlayerLoadoutSlotView>& type);

 protected:
  virtual void OnBind() = 0;
  virtual void OnViewStateChanged() {}

  void ShowContent(Texture* icon);
  void HideContent();
  static void Show(Ref<Object> part, bool shown);  // nothing without one

 private:
  void UpdateView();
  void OnSelectClick();

  Ref<PlayerLoadoutView> _owner;
  int _slotIndex = -1;
  bool _isSelected = false, _isDisabled = false;
};
