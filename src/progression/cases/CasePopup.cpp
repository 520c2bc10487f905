/*
 * Holds what the case dialogs have in common: finding the case to show, and listing what may be
 * inside it. Each Init sets one source, a controller's slot or a case that is handed over, voids
 * the other and then runs the subclass's OnInit. Everything after that asks GetCaseData again
 * instead of keeping a pointer.
 */
#include "progression/cases/CasePopup.h"

#include "core/screens/DialogPopup.h"
#include "items/rewards/RewardItemView.h"
#include "menus/results/RewardsBlockView.h"
#include "progression/cases/CaseStorageController.h"

void CasePopup::Describe(Type<CasePopup>& type) {
  type.Field("Placement", &CasePopup::Placement);
  type.Field("RewardsBlock", &CasePopup::RewardsBlock);
  type.Field("RewardItemViewTemplate", &CasePopup::RewardItemViewTemplate);
  type.Operation("HidePopup", &CasePopup::HidePopup);
}

void CasePopup::Init(CaseStorageController* controller, int slotIndex) {
  _controller = controller;
  _slotIndex = slotIndex;
  _directCaseData = nullptr;
  OnInit();
}

void CasePopup::Init(std::shared_ptr<CaseData> caseData) {
  _controller = nullptr;
  _slotIndex = -1;
  _directCaseData = std::move(caseData);
  OnInit();
}

CaseData* CasePopup::GetCaseData() const {
  // The slot is read anew at each call, so the answer turns null as soon as the case has left it.
  return _controller && _slotIndex >= 0 ? _controller->GetManager->GetFromSlot(_slotIndex) : _directCaseData.get();
}

const LootboxDataSO& CasePopup::Kind() const {
  const CaseData* item = GetCaseData();
  // Wrapping the pointer in a Ref makes the dereference throw on null.
  return *Ref<LootboxDataSO>(item ? item->GetLootData() : nullptr);
}

void CasePopup::SetOpenedCase() {
  if (_controller) _controller->OpenCase(_slotIndex);
  else if (_directCaseData) _directCaseData->Open();
}

void CasePopup::HidePopup() { Ref(Self()->GetInParents<Vask::UISystem::DialogPopup>(true))->Hide(); }

void CasePopup::ShowPossibleRewards() {
  // The old cards must go first, since a dialog may list the rewards again at each update.
  RewardsBlock->DeleteItems();
  for (const LootboxItem& entry : Kind().LootItems) {
    const LootboxItem::RewardVariant& base = entry.BaseVariant;
    auto* line = RewardsBlock->AddNewItem(RewardItemViewTemplate.Get());
    line->SetData(base.Reward.GetReferenceReward());
    // A random count from 2 to 5 reads "2-5", and a fixed count of 0 leaves the text blank.
    if (base.UseRandomCount) line->CountView->SetText(format("{}-{}", base.MinCount, base.MaxCount));
    else line->CountView->SetText(base.Count > 0 ? std::to_string(base.Count) : "");
    line->Self()->SetActive(true);
  }
}
