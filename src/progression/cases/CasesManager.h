#pragma once

#include <algorithm>

#include "progression/cases/CaseData.h"

// The player's four slots for cases, and their timers; the menu has one. It loads them when it is created and stores
// every change before it tells of it, so that a change and what was paid or given for it are one write.
class CasesManager : public Component {
 public:
  static constexpr std::string_view DataKey = "CasesManagerData", OpenFlagKey = "CasesManagerData_NeedOpen_";
  static constexpr int SlotCount = 4;

  SceneEvent<> UpdateEvent;  // a slot, or a case's state, has changed

  // The network's clock, as of this frame. A scene without one is never online.
  bool IsOnline = false;
  int64_t OnlineTime = -1;
  float OnlineTimeSubTick = 0;

  const CasesManagerData& GetData() const { return _data; }
  CaseData* GetFromSlot(int slot) const { return _data.Slots.at(size_t(slot)).Item.get(); }  // null when it is free
  bool IsSlotFree(int slot) const { return !GetFromSlot(slot); }
  int GetFreeSlot() const;  // the first, or -1
  bool FreeSlotExist() const { return GetFreeSlot() != -1; }
  bool IsAnyExists() const { return std::ranges::any_of(_data.Slots, &CaseSlot::IsContains); }
  bool IsAnyIn(CaseData::States state) const;
  bool IsAnyUnlocking() const { return IsAnyIn(CaseData::States::Unlocking); }

  struct Countdown {
    float Progress;
    int64_t SecondsLeft;
  };
  std::optional<Countdown> GetCountdown(const CaseData& item) const;  // none while its clock isn't confirmed

  void SetToSlot(int slot, std::shared_ptr<CaseData> caseData);  // in the place of what was there
  void AddToFreeSlot(std::shared_ptr<CaseData> caseData);        // nothing when there is none
  void ClearSlot(int slot) { SetToSlot(slot, nullptr); }
  void ClearAll();

  // These throw for a free slot. None asks for the case's state.
  void StartUnlock(int slot);  // refused, with a message, while the case's clock isn't confirmed
  void Unlock(int slot, int priceValue);
  void Open(int slot);                        // and frees the slot
  void ShiftTime(int slot, int64_t seconds);  // shortens its wait; stored, but not told

  void LoadData();                      // a damaged record is logged, and counts as none
  void SetData(CasesManagerData data);  // other than four slots become four free ones; cases without a kind are removed
  void SaveData();                      // nothing before the first SetData
  void ResetToDefault();
  bool ValidateData() const { return _data.Slots.size() == SlotCount; }

  // Whether a case of that kind was paid for and is still to be opened.
  static void SetNeedOpenFlag(std::string_view itemKey, bool isNeed);
  static bool GetNeedOpenFlag(std::string_view itemKey);

  static void Describe(Type<CasesManager>& type);

 protected:
  void OnCreate() override { LoadData(); }
  void OnFrame() override;

 private:
  CaseData& Occupant(int slot) const;
  bool KnowsTimeOf(const CaseData& item) const;
  int64_t TimeOf(const CaseData& item) const;
  void MendStarts();
  void Changed();

  CasesManagerData _data{std::vector<CaseSlot>(SlotCount)};
  bool _loaded = false;
};
