/*
 * Turns two flags, selected and disabled, into which of the view's marks are on, and offers the
 * kinds of slot helpers to show or hide their content. Bind must come first, as a tap goes through
 * the owner that it stores.
 */
#include "player/controls/PlayerLoadoutSlotView.h"

#include "engine/render/resources/Texture.h"
#include "engine/ui/widgets/Button.h"
#include "menus/graphics/ImageAdaptorSprite.h"
#include "player/controls/PlayerLoadoutView.h"

void PlayerLoadoutSlotView::Bind(PlayerLoadoutView* owner, int slotIndex, bool canBeSelected) {
  _owner = owner;
  _slotIndex = slotIndex;
  if (canBeSelected) {
    if (!SelectButton) throw std::logic_error("Select button is not assigned for " + Self()->Name + ".");
    SelectButton->Click.Add(this, &PlayerLoadoutSlotView::OnSelectClick);
  }
  // Last, since the kinds of slot read Owner() in it.
  OnBind();
}

// The tap marks nothing by itself; the owner does that once the change of weapon is accepted, and
// again when it is done.
void PlayerLoadoutSlotView::OnSelectClick() { _owner->SelectSlot(_slotIndex); }

void PlayerLoadoutSlotView::Select() {
  _isSelected = true;
  UpdateView();
}

void PlayerLoadoutSlotView::Deselect() {
  _isSelected = false;
  UpdateView();
}

void PlayerLoadoutSlotView::SetDisabled(bool disabled) {
  _isDisabled = disabled;
  UpdateView();
}

void PlayerLoadoutSlotView::UpdateView() {
  // Disabled wins over selected: with both set only DisabledView is on, and SelectedView comes
  // back once the slot is enabled.
  Show(NormalView, !_isSelected && !_isDisabled);
  Show(SelectedView, _isSelected && !_isDisabled);
  Show(DisabledView, _isDisabled);
  if (_isDisabled) Show(NextSelectedView, false);
  OnViewStateChanged();
}

void PlayerLoadoutSlotView::ShowContent(Texture* icon) {
  Icon->SetSprite(icon);
  Show(Content, true);
}

void PlayerLoadoutSlotView::HideContent() {
  Icon->SetSprite(nullptr);
  // For views without an inventory slot PlayerLoadoutView reads this state to tell whether they
  // are filled.
  Show(Content, false);
}

void PlayerLoadoutSlotView::Show(Ref<Object> part, bool shown) {
  if (part) part->SetActive(shown);
}

void PlayerLoadoutSlotView::Describe(Type<PlayerLoadoutSlotView>& type) {
  type.Field("Icon", &PlayerLoadoutSlotView::Icon);
  type.Field("Visual", &PlayerLoadoutSlotView::Visual);
  type.Field("Content", &PlayerLoadoutSlotView::Content);
  type.Field("SelectButton", &PlayerLoadoutSlotView::SelectButton);
  type.Field("NormalView", &PlayerLoadoutSlotView::NormalView);
  type.Field("SelectedView", &PlayerLoadoutSlotView::SelectedView);
  type.Field("NextSelectedView", &PlayerLoadoutSlotView::NextSelectedView);
  type.Field("DisabledView", &PlayerLoadoutSlotView::DisabledView);
  type.Operation("SetVisible", &PlayerLoadoutSlotView::SetVisible);
}
