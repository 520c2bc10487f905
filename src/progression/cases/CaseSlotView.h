#pragma once

#include "progression/cases/CaseData.h"

class CaseSlotStateView;
class CaseStorageController;
class CasesManager;
class ImageHighlight;
namespace engine {
class Image;
class Text;
}  // namespace engine

// One slot on the screen. It shows one of six looks.
class CaseSlotView : public Component {
 public:
  enum class SlotState { Free = 0, Locked = 1, Unlocking = 2, Unlocked = 3, Blocked = 4, Opened = 5 };

  std::vector<Ref<CaseSlotStateView>> StateViews;  // in the order of the states
  SceneEvent<> ClickEvent;

  int SlotIndex = -1;
  SlotState GetState = SlotState::Free;
  bool IsSelected = false;

  void Init(CaseStorageController* controller, int slotIndex);
  const CasesManager& Manager() const;
  const CaseSlot* Slot() const;  // null before Init
  const CaseData* Case() const { return Slot() ? Slot()->Item.get() : nullptr; }
  CaseSlotStateView* GetActiveSlotStateView() const { return StateViews.at(size_t(GetState)).Get(); }

  void OnUpdate(bool unlockBlock, bool online);  // unlockBlock: another case is being unlocked
  void SetState(SlotState slotState);
  void Select() { SetSelected(true); }
  void Deselect() { SetSelected(false); }
  void Higlight();
  void OnClick() { ClickEvent.Raise(); }

  static void Describe(Type<CaseSlotView>& type);

 private:
  void SetSelected(bool selected);

  Ref<CaseStorageController> _controller;
};

// One look of a slot.
class CaseSlotStateView : public Component {
 public:
  Ref<Object> SelectionView;  // shown while the slot is selected; may be none

  void Init(CaseSlotView* slotView) { _slotView = slotView, OnInit(); }
  virtual void OnInit() {}
  virtual void OnUpdate() {}  // it is the one that is shown, and the slot may have changed
  virtual void Highlight() {}
  void Select();
  void Deselect();
  void OnClick() { _slotView->OnClick(); }

  static void Describe(Type<CaseSlotStateView>& type);

 protected:
  CaseSlotStateView() = default;
  const LootboxDataSO& Kind() const { return *Ref(_slotView->Case()->GetLootData()); }

  Ref<CaseSlotView> _slotView;
};

class CaseSlotStateView_Free : public CaseSlotStateView {
 public:
  static void Describe(Type<CaseSlotStateView_Free>& type) { type.Base<CaseSlotStateView>(); }
};

// The case's picture, which the other looks build on.
class CaseSlotStateView_Locked : public CaseSlotStateView {
 public:
  Ref<engine::Image> IconView;

  void OnUpdate() override;

  static void Describe(Type<CaseSlotStateView_Locked>& type);
};

class CaseSlotStateView_Blocked : public CaseSlotStateView_Locked {
 public:
  Ref<engine::Text> OpenTimeView;

  void OnUpdate() override;

  static void Describe(Type<CaseSlotStateView_Blocked>& type);
};

class CaseSlotStateView_Unlocked : public CaseSlotStateView_Locked {
 public:
  Ref<ImageHighlight> HighlightView;

  void Highlight() override;

  static void Describe(Type<CaseSlotStateView_Unlocked>& type);
};

class CaseSlotStateView_Unlocking : public CaseSlotStateView_Unlocked {
 public:
  Ref<engine::Image> ProgressView;
  Ref<engine::Text> TimeLeftView;
  Ref<Object> OfflineMark;  // shown while the case's clock isn't confirmed

  void OnUpdate() override;

  static void Describe(Type<CaseSlotStateView_Unlocking>& type);

 protected:
  void OnFrame() override;
};

// Marks an object as the picture of a case.
class CaseView : public Component {
 public:
  void UpdateState() {}

  static void Describe(Type<CaseView>& type) { type.Operation("UpdateState", &CaseView::UpdateState); }
};
