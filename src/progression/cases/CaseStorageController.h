#pragma once

#include "progression/cases/CasesManager.h"

class CaseSlotView;
namespace Vask::UISystem {
class DialogPopup;
}

// Shows the slots, and opens the popup that belongs to a tapped one's state, one at a time.
class CaseStorageController : public Component {
 public:
  Ref<CasesManager> GetManager;  // none: the scene's
  std::string Placement;         // for reports
  bool ReplaceMode = false;      // a tap only selects
  std::vector<Ref<CaseSlotView>> SlotViews;
  AssetReference UnlockScreen, UnlockingScreen, BlockedScreen, OpenScreen;  // dialogs that destroy themselves
  SceneEvent<> UpdateEvent;                                                 // the views were refreshed
  SceneEvent<int> SelectSlotEvent, ClickOnEmptySlot;

  Ref<Vask::UISystem::DialogPopup> CurrentPopup;
  int SelectedSlotIndex = -1;

  void SelectSlot(int slotIndex);
  void ShowStartUnlockDialog(int slot) { ShowPopup(UnlockScreen, slot); }
  void ShowUnlocking(int slot) { ShowPopup(UnlockingScreen, slot); }
  void ShowBlockedDialog(int slot) { ShowPopup(BlockedScreen, slot); }
  void ShowOpenDialog(int slot) { ShowPopup(OpenScreen, slot); }
  void HiglightUnlockingView();
  void HiglightSlotView(int slot);

  void UnlockNow(int slot, int priceValue) { GetManager->Unlock(slot, priceValue); }
  void OpenCase(int slot) { GetManager->Open(slot); }
  void ReplaceCase(std::shared_ptr<CaseData> newCase, int slot) { GetManager->SetToSlot(slot, std::move(newCase)); }
  void OnActualTimeUpdate(bool) { OnUpdate(); }

  static void Describe(Type<CaseStorageController>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnUpdate();
  void OnSlotClick(int slot);
  void ShowPopup(const AssetReference& asset, int slot);

  bool _waitPopup = false, _inited = false;
};
