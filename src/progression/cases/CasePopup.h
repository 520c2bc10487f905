#pragma once

#include "progression/cases/CaseData.h"

class CaseStorageController;
class RewardsBlockView;
namespace GameRewards {
class RewardItemView;
}

// What shows a case in a dialog: one in a slot, or one that it is handed. It stands on the dialog's view, and gets its
// Init before that is shown.
class CasePopup : public Component {
 public:
  std::string Placement;  // for reports
  Ref<RewardsBlockView> RewardsBlock;
  Ref<GameRewards::RewardItemView> RewardItemViewTemplate;

  void Init(CaseStorageController* controller, int slotIndex);
  void Init(std::shared_ptr<CaseData> caseData);
  void SetPlacement(std::string_view placement) { Placement = placement; }
  CaseData* GetCaseData() const;  // null when its slot is free
  void SetOpenedCase();           // which frees its slot
  void HidePopup();
  void ShowPossibleRewards();  // a card for each entry of the loot table

  static void Describe(Type<CasePopup>& type);

 protected:
  CasePopup() = default;
  virtual void OnInit() = 0;
  const LootboxDataSO& Kind() const;  // throws without a case

  Ref<CaseStorageController> _controller;
  int _slotIndex = -1;
  std::shared_ptr<CaseData> _directCaseData;
};
