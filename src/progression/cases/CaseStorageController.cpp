#include "progression/cases/CaseStorageController.h"

#include "engine/ui/widgets/Button.h"
#include "progression/cases/LootboxDataSO.h"

void CaseSlotView::Describe(Type<CaseSlotView>& type) {
  type.Field("ClickEvent", &CaseSlotView::ClickEvent);
  type.Field("_lootData", &CaseSlotView::_lootData);
  type.Operation("OnClick", &CaseSlotView::OnClick);
}

LootboxDataSO* CaseSlotView::LootData() const { return _lootData.Get(); }

void CaseStorageController::Describe(Type<CaseStorageController>& type) {
  type.Field("SlotViews", &CaseStorageController::SlotViews);
}

void CasePopup::Describe(Type<CasePopup>& type) {
  type.Field("MainButton", &CasePopup::MainButton);
  type.Field("MainClickEvent", &CasePopup::MainClickEvent);
}
