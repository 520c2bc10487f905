#include "shop/equipment/EquipmentScreenSection.h"

void EquipmentScreenSection::Open(EquipmentViewState state) {
  State = state;
  OnOpen(state);
}

Ref<Vask::UISystem::UIScreenView> EquipmentScreenSection::ScreenView() {
  if (!_screenView) _screenView = Get<Vask::UISystem::UIScreenView>();
  return _screenView;
}

void EquipmentScreenSection::UpdateState(EquipmentViewState state) {
  State = state;
  StateChanged.Raise(state);
}
