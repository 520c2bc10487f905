#pragma once

#include "Common.h"

class LootboxDataSO;
namespace engine {
class Button;
}
namespace Vask::UISystem {
class DialogPopup;
}

// The row of case slots and its popups, as far as their tutorial drives them. The cases themselves, their timers and
// their opening are still to come: until then these only tell that they were tapped.

class CaseSlotView : public Component {
 public:
  SceneEvent<> ClickEvent;

  LootboxDataSO* LootData() const;  // the kind of the case in its slot; null while that is free
  void OnClick() { ClickEvent.Raise(); }

  static void Describe(Type<CaseSlotView>& type);

 private:
  Ref<LootboxDataSO> _lootData;  // authored
};

class CaseStorageController : public Component {
 public:
  std::vector<Ref<CaseSlotView>> SlotViews;
  Ref<Vask::UISystem::DialogPopup> CurrentPopup;  // the one that a slot opened last, until it is destroyed

  static void Describe(Type<CaseStorageController>& type);
};

// Stands on the view of a slot's popup.
class CasePopup : public Component {
 public:
  Ref<engine::Button> MainButton;
  SceneEvent<> MainClickEvent;

  static void Describe(Type<CasePopup>& type);
};

// That of a locked case.
class CasePopupStartOpening : public CasePopup {
 public:
  void StartOpenClick() { MainClickEvent.Raise(); }

  static void Describe(Type<CasePopupStartOpening>& type) { type.Base<CasePopup>(); }
};

// That of a case whose time runs.
class CasePopupUnlocking : public CasePopup {
 public:
  void OpenNowClick() { MainClickEvent.Raise(); }

  static void Describe(Type<CasePopupUnlocking>& type) { type.Base<CasePopup>(); }
};

// Stands on the view of the dialog in which a case opens.
class OpenLootboxScreen : public Component {};
