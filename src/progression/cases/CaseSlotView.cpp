/*
 * Shows one slot by switching between state views, of which one is active at a time. The
 * controller calls Init once and OnUpdate after each change; that turns the case's state into a
 * SlotState, and SetState activates the matching view and has it refresh itself. Taps go the other
 * way, from a state view through the slot view to ClickEvent. The state views hold no case of
 * their own but read it through the slot view.
 */
#include "progression/cases/CaseSlotView.h"

#include "core/time/TimeManager.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "menus/effects/ImageHighlight.h"
#include "progression/cases/CaseStorageController.h"

void CaseSlotView::Describe(Type<CaseSlotView>& type) {
  type.Field("StateViews", &CaseSlotView::StateViews);
  type.Field("ClickEvent", &CaseSlotView::ClickEvent);
  type.Operation("OnClick", &CaseSlotView::OnClick);
}

void CaseSlotView::Init(CaseStorageController* controller, int slotIndex) {
  // At the first Init the views' OnInit runs before the controller is stored, so Slot and Case
  // still give null there.
  for (Ref<CaseSlotStateView> view : StateViews) view->Init(this);
  _controller = controller;
  SlotIndex = slotIndex;
}

const CasesManager& CaseSlotView::Manager() const { return *_controller->GetManager; }

const CaseSlot* CaseSlotView::Slot() const {
  // The checked access throws when there are more views than the manager has slots.
  return _controller ? &Manager().GetData().Slots.at(size_t(SlotIndex)) : nullptr;
}

void CaseSlotView::OnUpdate(bool unlockBlock, bool) {
  if (!Slot()) {
    // Before Init only the field is set, and the state views are left untouched.
    GetState = SlotState::Free;
    return;
  }
  if (!Case()) return SetState(SlotState::Free);
  switch (Case()->State) {
    // Blocked exists only on the screen. While slot 0 is Unlocking, a case in slot 1 that is
    // stored as Locked shows as Blocked, and it turns back to Locked when that wait is over.
    case CaseData::States::Locked: return SetState(unlockBlock ? SlotState::Blocked : SlotState::Locked);
    case CaseData::States::Unlocking: return SetState(SlotState::Unlocking);
    case CaseData::States::Unlocked: return SetState(SlotState::Unlocked);
    case CaseData::States::Opened: return SetState(SlotState::Opened);
  }
}

void CaseSlotView::SetState(SlotState slotState) {
  GetState = slotState;
  // The enum's number is the index into the list: Unlocked is 3, so only the fourth view stays
  // active. A new state needs its view at the matching place.
  for (size_t i = 0; i < StateViews.size(); ++i) StateViews[i]->Self()->SetActive(i == size_t(slotState));
  GetActiveSlotStateView()->OnUpdate();
}

void CaseSlotView::SetSelected(bool selected) {
  // Every look is marked, not just the active one, so the selection stays visible when the state
  // changes.
  for (Ref<CaseSlotStateView> view : StateViews) selected ? view->Select() : view->Deselect();
  IsSelected = selected;
}

// Looks that don't override Highlight ignore this; the unlocking look inherits it from the
// unlocked one.
void CaseSlotView::Higlight() { GetActiveSlotStateView()->Highlight(); }

void CaseSlotStateView::Describe(Type<CaseSlotStateView>& type) {
  type.Field("SelectionView", &CaseSlotStateView::SelectionView);
  type.Operation("OnClick", &CaseSlotStateView::OnClick);
}

void CaseSlotStateView::Select() {
  if (SelectionView) SelectionView->SetActive(true);
}

void CaseSlotStateView::Deselect() {
  if (SelectionView) SelectionView->SetActive(false);
}

void CaseSlotStateView_Locked::Describe(Type<CaseSlotStateView_Locked>& type) {
  type.Base<CaseSlotStateView>();
  type.Field("IconView", &CaseSlotStateView_Locked::IconView);
}

// Kind goes through the slot's case, so this must not run for a free slot.
void CaseSlotStateView_Locked::OnUpdate() { IconView->Sprite = Kind().Icon; }

void CaseSlotStateView_Blocked::Describe(Type<CaseSlotStateView_Blocked>& type) {
  type.Base<CaseSlotStateView_Locked>();
  type.Field("OpenTimeView", &CaseSlotStateView_Blocked::OpenTimeView);
}

void CaseSlotStateView_Blocked::OnUpdate() {
  CaseSlotStateView_Locked::OnUpdate();
  OpenTimeView->SetText(TimeUtils::SecondsToStringTime(Kind().UnlockTime));
}

void CaseSlotStateView_Unlocked::Describe(Type<CaseSlotStateView_Unlocked>& type) {
  type.Base<CaseSlotStateView_Locked>();
  type.Field("HighlightView", &CaseSlotStateView_Unlocked::HighlightView);
}

void CaseSlotStateView_Unlocked::Highlight() { HighlightView->Highlight(); }

void CaseSlotStateView_Unlocking::Describe(Type<CaseSlotStateView_Unlocking>& type) {
  type.Base<CaseSlotStateView_Unlocked>();
  type.Field("ProgressView", &CaseSlotStateView_Unlocking::ProgressView);
  type.Field("TimeLeftView", &CaseSlotStateView_Unlocking::TimeLeftView);
  type.Field("OfflineMark", &CaseSlotStateView_Unlocking::OfflineMark);
}

void CaseSlotStateView_Unlocking::OnUpdate() {
  CaseSlotStateView_Unlocked::OnUpdate();
  // Fills bar and time at once, so that the look doesn't appear with old values until its next
  // frame.
  OnFrame();
}

void CaseSlotStateView_Unlocking::OnFrame() {
  // Frames don't wait for Init or for a case, so both are checked before the countdown is asked
  // for.
  if (!_slotView || !_slotView->Case()) return;
  const auto countdown = _slotView->Manager().GetCountdown(*_slotView->Case());
  OfflineMark->SetActive(!countdown);
  ProgressView->FillAmount = countdown ? engine::Clamp01(countdown->Progress) : 0;
  TimeLeftView->SetText(countdown ? TimeUtils::SecondsToStringTime(countdown->SecondsLeft) : "offline");
}
