/*
 * Keeps a section's stored state in step with what it shows. Open stores the state before OnOpen
 * runs, so that Restore and ApplyPreview can later hand the same one back to the section.
 */
#include "shop/equipment/EquipmentScreenSection.h"

void EquipmentScreenSection::Open(EquipmentViewState state) {
  State = state;
  OnOpen(state);
}

void EquipmentScreenSection::TryClose() {
  TryCloseEvent.Raise();
  BackRequested.Raise();
}

Ref<Vask::UISystem::UIScreenView> EquipmentScreenSection::ScreenView() {
  // Looked up at the first call and kept for the later ones.
  if (!_screenView) _screenView = Get<Vask::UISystem::UIScreenView>();
  return _screenView;
}

void EquipmentScreenSection::UpdateState(EquipmentViewState state) {
  State = state;
  StateChanged.Raise(state);
}

void EquipmentScreenSection::Describe(Type<EquipmentScreenSection>& type) {
  type.Field("TryCloseEvent", &EquipmentScreenSection::TryCloseEvent);
  type.Operation("TryClose", &EquipmentScreenSection::TryClose);
}
