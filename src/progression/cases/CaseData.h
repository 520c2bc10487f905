#pragma once

#include "progression/cases/LootboxDataSO.h"

// One case that the player has. Times are Unix seconds, of the device for an offline case and else of the network.
class CaseData {
 public:
  enum class States { Locked = 0, Unlocking = 1, Unlocked = 2, Opened = 3 };
  enum class UnlockTypes { UnlockByTime = 0, UnlockPurchase = 1 };

  std::optional<std::string> GUID;  // only stored and copied
  States State = States::Locked;
  int64_t StartUnlockTime = 0;  // -1: not started
  int TimeShiftCount = 0;       // videos that have shortened its wait
  UnlockTypes UnlockType = UnlockTypes::UnlockByTime;
  int UnlockPrice = 0;  // what was paid for an UnlockPurchase

  CaseData() = default;
  explicit CaseData(LootboxDataSO* lootData) : StartUnlockTime(-1), _lootData(lootData) {}

  LootboxDataSO* GetLootData() const { return _lootData.Get(); }  // its kind
  bool IsValidLootData() const { return bool(_lootData); }
  std::string LootDataKey() const { return _lootData ? _lootData->Key : ""; }
  void SetLootDataKey(std::string_view key);  // a key that the catalogue lacks is logged, and changes nothing
  bool IsUnlocking() const { return State == States::Unlocking; }
  int64_t GetUnlockTime() const { return _lootData ? _lootData->UnlockTime : 0; }

  void StartUnlock(int64_t startUnlockTime);
  void UnlockByTime() { Unlock(UnlockTypes::UnlockByTime, 0); }
  void Unlock(UnlockTypes unlockType, int unlockPrice);
  void Open() { State = States::Opened; }
  void Lock() { State = States::Locked; }

  bool CanUnlock(int64_t currentTime) const;
  int64_t GetUnlockingTime(int64_t currentTime) const { return currentTime - StartUnlockTime; }
  int64_t GetUnlockingTimeLeft(int64_t currentTime) const;
  float GetUnlockProgress(int64_t currentTime, float subtick) const;  // below 0 and above 1 outside its time
  CaseData GetCopy(bool fullCopy) const;  // a new one of its kind; the full one has its GUID, state and start too

 private:
  Ref<LootboxDataSO> _lootData;
};

struct CaseSlot {
  std::shared_ptr<CaseData> Item;  // none while it is free

  bool IsContains() const { return bool(Item); }
};

// The slots, and their stored form. That also holds a few members that follow from the others and are never read.
struct CasesManagerData {
  std::vector<CaseSlot> Slots;

  std::string ToJson() const;
  // Throws a text when it is no such record. A case's values that can't be are logged and mended.
  static CasesManagerData FromJson(std::string_view text);
};
