#pragma once

#include "menus/guides/MenuTutorial.h"

class CaseSlotView;
class CaseStorageController;
class LootboxDataSO;

// Has the player open his first case. Five taps: the slot, start unlocking, the slot, open now, the slot. A stage whose
// popup is of another kind is left out; without that case in the first slot it is done at once. It waits for a menu in
// which he can pay for opening it now.
class CaseTutorial : public MenuTutorial {
 public:
  Ref<CaseStorageController> CaseStorage;
  Ref<LootboxDataSO> CaseDataRef;

  static void Describe(Type<CaseTutorial>& type);

 protected:
  Routine Teach() override;

 private:
  Routine OpenSlot(int step);  // until its popup is there
  template <class Popup>
  Routine Stage(int step, std::string_view button, void (Popup::*click)());
  template <class Popup>
  Popup* Shown() const;

  Ref<CaseSlotView> _target;
};
