/*
 * Connects the slot views and the case dialogs to the manager that holds the cases. While enabled
 * it listens to the manager and, if there is one, the network clock; each signal refreshes the
 * views first and is then passed on through UpdateEvent, which an open dialog can follow. A tap is
 * answered by the state its view shows, and ShowPopup builds the dialog and hands it the slot.
 * Dialogs send their changes back through this class or its manager, which starts the same round
 * again.
 */
#include "progression/cases/CaseStorageController.h"

#include "core/network/NetworkClock.h"
#include "core/time/TimeManager.h"
#include "progression/cases/CaseDialogs.h"
#include "progression/cases/CasePopup.h"
#include "progression/cases/CaseSlotView.h"

using SlotState = CaseSlotView::SlotState;

void CaseStorageController::Describe(Type<CaseStorageController>& type) {
  type.Field("GetManager", &CaseStorageController::GetManager);
  type.Field("Placement", &CaseStorageController::Placement);
  type.Field("ReplaceMode", &CaseStorageController::ReplaceMode);
  type.Field("SlotViews", &CaseStorageController::SlotViews);
  type.Field("UnlockScreen", &CaseStorageController::UnlockScreen);
  type.Field("UnlockingScreen", &CaseStorageController::UnlockingScreen);
  type.Field("BlockedScreen", &CaseStorageController::BlockedScreen);
  type.Field("OpenScreen", &CaseStorageController::OpenScreen);
  type.Field("UpdateEvent", &CaseStorageController::UpdateEvent);
  type.Field("SelectSlotEvent", &CaseStorageController::SelectSlotEvent);
  type.Field("ClickOnEmptySlot", &CaseStorageController::ClickOnEmptySlot);
  type.Operation("SelectSlot", &CaseStorageController::SelectSlot);
  type.Operation("HiglightUnlockingView", &CaseStorageController::HiglightUnlockingView);
  type.Operation("HiglightSlotView", &CaseStorageController::HiglightSlotView);
}

void CaseStorageController::OnEnable() {
  if (!GetManager) GetManager = Scenes::FindFirst<CasesManager>();
  // The exchange returns the old flag, so the views are wired at the first enabling only. Doing it
  // again would add a second click handler to each.
  if (!std::exchange(_inited, true))
    for (int slot = 0; slot < std::ssize(SlotViews); ++slot) {
      SlotViews[size_t(slot)]->Init(this, slot);
      SlotViews[size_t(slot)]->ClickEvent.Add(this, [this, slot] { OnSlotClick(slot); });
    }
  GetManager->UpdateEvent.Add(this, &CaseStorageController::OnUpdate);
  if (NetworkClock* clock = TimeManager::GetNetworkClock())
    clock->ActualEvent.Add(this, &CaseStorageController::OnActualTimeUpdate);
  // Changes made while this was disabled went unheard, so the views are brought up to date now.
  OnUpdate();
}

void CaseStorageController::OnDisable() {
  if (GetManager) GetManager->UpdateEvent.Remove(this, &CaseStorageController::OnUpdate);
  if (NetworkClock* clock = TimeManager::GetNetworkClock())
    clock->ActualEvent.Remove(this, &CaseStorageController::OnActualTimeUpdate);
}

void CaseStorageController::OnUpdate() {
  // Each view gets the same flag, also the one whose case is being unlocked; only a Locked case
  // makes use of it.
  for (Ref<CaseSlotView> view : SlotViews) view->OnUpdate(GetManager->IsAnyUnlocking(), GetManager->IsOnline);
  UpdateEvent.Raise();
}

void CaseStorageController::OnSlotClick(int slot) {
  if (ReplaceMode) return SelectSlot(slot);
  // The view's state is asked and not the case's, because only the view tells Blocked from Locked.
  switch (SlotViews[size_t(slot)]->GetState) {
    case SlotState::Free: return ClickOnEmptySlot.Raise(slot);
    case SlotState::Locked: return ShowStartUnlockDialog(slot);
    case SlotState::Unlocking: return ShowUnlocking(slot);
    case SlotState::Unlocked: return ShowOpenDialog(slot);
    case SlotState::Blocked: return ShowBlockedDialog(slot);
    case SlotState::Opened: return;
  }
}

void CaseStorageController::SelectSlot(int slotIndex) {
  // An index that no view has, such as -1, clears the selection, and the event is raised all the
  // same.
  for (Ref<CaseSlotView> view : SlotViews) view->SlotIndex == slotIndex ? view->Select() : view->Deselect();
  SelectedSlotIndex = slotIndex;
  SelectSlotEvent.Raise(slotIndex);
}

void CaseStorageController::HiglightUnlockingView() {
  for (Ref<CaseSlotView> view : SlotViews)
    if (view->GetState == SlotState::Unlocking) return view->Higlight();
}

void CaseStorageController::HiglightSlotView(int slot) { SlotViews.at(size_t(slot))->Higlight(); }

void CaseStorageController::ShowPopup(const AssetReference& asset, int slot) {
  // The flag covers the frames in which a dialog is being built, and CurrentPopup the time after
  // that. Nothing here clears CurrentPopup: the dialog destroys itself, and the Ref then tests
  // false.
  if (_waitPopup || CurrentPopup) return;
  _waitPopup = true;
  BuildDialogFor(this, asset, [this, slot](Vask::UISystem::DialogPopup* dialog) {
    // Reset before the null check, or one failed build would keep any later dialog from opening.
    _waitPopup = false;
    if (!dialog) return;
    CurrentPopup = dialog;
    if (auto* popup = dialog->PopupView->Get<CasePopup>()) {
      // The placement is set before Init, which already runs the popup's OnInit, and both come
      // before Show so that the dialog appears filled in.
      popup->SetPlacement(Placement);
      popup->Init(this, slot);
    }
    dialog->Show();
  });
}
