/*
 * Keeps the player's cases in a fixed number of slots, unlocks them when their wait is over, and
 * stores them in the preferences. LoadData reads the record and SetData checks it; later changes
 * are saved at once, and those that alter a slot's look also raise UpdateEvent. OnFrame takes over
 * the network time and then tests the waits. An offline case runs on the device's clock and others
 * on the network's, so questions of time go through KnowsTimeOf and TimeOf.
 */
#include "progression/cases/CasesManager.h"

#include "core/network/NetworkClock.h"
#include "core/save/PlayerPrefsEx.h"
#include "core/time/TimeManager.h"

using engine::Preferences;

namespace {

bool IsOffline(const CaseData& item) { return item.IsValidLootData() && item.GetLootData()->OfflineCase; }

}  // namespace

void CasesManager::Describe(Type<CasesManager>& type) {
  type.Field("UpdateEvent", &CasesManager::UpdateEvent);
  type.Operation("ClearSlot", &CasesManager::ClearSlot);
  type.Operation("ClearAll", &CasesManager::ClearAll);
  type.Operation("StartUnlock", &CasesManager::StartUnlock);
  type.Operation("Unlock", &CasesManager::Unlock);
  type.Operation("ResetToDefault", &CasesManager::ResetToDefault);
}

int CasesManager::GetFreeSlot() const {
  for (int slot = 0; slot < SlotCount; ++slot)
    if (IsSlotFree(slot)) return slot;
  // The lowest free slot wins, and -1 means that all are taken.
  return -1;
}

bool CasesManager::IsAnyIn(CaseData::States state) const {
  return std::ranges::any_of(_data.Slots, [&](const CaseSlot& slot) { return slot.Item && slot.Item->State == state; });
}

CaseData& CasesManager::Occupant(int slot) const {
  if (IsSlotFree(slot)) throw std::logic_error(format("Slot {} is free", slot));
  return *GetFromSlot(slot);
}

bool CasesManager::KnowsTimeOf(const CaseData& item) const { return IsOffline(item) || IsOnline; }

int64_t CasesManager::TimeOf(const CaseData& item) const {
  // For an online case this is the value that OnFrame took last, not a fresh reading.
  return IsOffline(item) ? TimeManager::TimeUtc() : OnlineTime;
}

std::optional<CasesManager::Countdown> CasesManager::GetCountdown(const CaseData& item) const {
  if (!KnowsTimeOf(item)) return std::nullopt;
  const int64_t now = TimeOf(item);
  // The subtick belongs to the network time and moves the bar between whole seconds. An offline
  // case gets 0 instead.
  return Countdown{item.GetUnlockProgress(now, IsOffline(item) ? 0 : OnlineTimeSubTick),
                   item.GetUnlockingTimeLeft(now)};
}

void CasesManager::OnFrame() {
  IsOnline = TimeManager::IsOnlineTimeExist();
  if (const NetworkClock* clock = TimeManager::GetNetworkClock()) {
    OnlineTime = clock->CurrentTime();
    OnlineTimeSubTick = float(clock->Subtick());
  }
  // Has to come before the unlock test, which counts from the start times that may be altered
  // here.
  MendStarts();
  for (int slot = 0; slot < SlotCount; ++slot) {
    CaseData* item = GetFromSlot(slot);
    if (!item || !item->IsUnlocking() || !item->CanUnlock(TimeOf(*item))) continue;
    item->UnlockByTime();
    Changed();
  }
}

void CasesManager::MendStarts() {
  bool mended = false;
  // A case whose clock isn't known is passed over, as there is no current time to hold its start
  // against. The |= still calls MendStart for the slots after one that was mended.
  for (const CaseSlot& slot : _data.Slots)
    if (slot.Item && KnowsTimeOf(*slot.Item))
      mended |= TimeManager::MendStart(slot.Item->StartUnlockTime, TimeOf(*slot.Item));
  // This runs in every frame, so the preferences are written only after a real change.
  if (mended) SaveData();
}

void CasesManager::Changed() {
  SaveData();
  UpdateEvent.Raise();
}

void CasesManager::SetToSlot(int slot, std::shared_ptr<CaseData> caseData) {
  // A case that is already in the slot is replaced, and null frees the slot.
  _data.Slots.at(size_t(slot)).Item = std::move(caseData);
  Changed();
}

void CasesManager::AddToFreeSlot(std::shared_ptr<CaseData> caseData) {
  // With all slots taken the case isn't stored, and no event is raised.
  if (FreeSlotExist()) SetToSlot(GetFreeSlot(), std::move(caseData));
}

void CasesManager::ClearAll() {
  for (CaseSlot& slot : _data.Slots) slot.Item = nullptr;
  Changed();
}

void CasesManager::StartUnlock(int slot) {
  CaseData& item = Occupant(slot);
  if (!KnowsTimeOf(item)) return Log::Error("Can't open when offline");
  item.StartUnlock(TimeOf(item));
  Changed();
}

void CasesManager::Unlock(int slot, int priceValue) {
  Occupant(slot).Unlock(CaseData::UnlockTypes::UnlockPurchase, priceValue);
  Changed();
}

void CasesManager::Open(int slot) {
  // The state is set before the slot lets go, so whoever else holds the case sees it as Opened.
  Occupant(slot).Open();
  ClearSlot(slot);
  UpdateEvent.Raise();
}

void CasesManager::ShiftTime(int slot, int64_t seconds) {
  CaseData& item = Occupant(slot);
  // An earlier start means more time has passed. With a start at 10000 and a shift of 1800 it
  // becomes 8200, so at 10600 the wait has run for 2400 seconds instead of 600.
  item.StartUnlockTime -= seconds;
  item.TimeShiftCount = AddCapped(item.TimeShiftCount, 1);
  // No event is needed: the countdowns read the start in each frame, and OnFrame unlocks the case
  // if its wait is now over.
  SaveData();
}

void CasesManager::LoadData() {
  CasesManagerData data;
  // When reading throws, data stays empty, and SetData turns that into free slots.
  try {
    if (Preferences::Has(DataKey)) data = CasesManagerData::FromJson(Preferences::GetText(DataKey));
  } catch (const std::exception& error) {
    Log::Warning(format("{} is damaged, and the slots start empty: {}", DataKey, error.what()));
  }
  SetData(std::move(data));
}

void CasesManager::SetData(CasesManagerData data) {
  _data = std::move(data);
  // Must be set before the saves below, which do nothing without it.
  _loaded = true;
  if (!ValidateData()) {
    // An empty list is normal after a reset or when nothing was stored, so only a wrong set of
    // slots is logged.
    if (!_data.Slots.empty())
      Log::Warning(format("{} has {} slots, and they start empty", DataKey, _data.Slots.size()));
    _data.Slots.assign(SlotCount, {});
    SaveData();
  }
  // A case without its kind is dropped before listeners hear of the slots, because the views would
  // throw on it.
  for (CaseSlot& slot : _data.Slots) {
    if (!slot.Item || slot.Item->IsValidLootData()) continue;
    slot.Item = nullptr;
    Log::Error("Case with bad ass guid removed");
  }
  MendStarts();
  UpdateEvent.Raise();
}

void CasesManager::SaveData() {
  // Keeps a manager that hasn't loaded yet from writing its empty slots over the stored ones.
  if (!_loaded) return;
  Preferences::SetText(DataKey, _data.ToJson());
  Preferences::Flush();
}

void CasesManager::ResetToDefault() {
  Preferences::Delete(DataKey);
  // Stores a fresh record of free slots under the same key and tells the listeners.
  SetData({});
}

void CasesManager::SetNeedOpenFlag(std::string_view itemKey, bool isNeed) {
  // Each item key has its own flag outside the slots' record, so ResetToDefault leaves it alone.
  PlayerPrefsEx::SetBool(format("{}{}", OpenFlagKey, itemKey), isNeed);
  Preferences::Flush();
}

bool CasesManager::GetNeedOpenFlag(std::string_view itemKey) {
  return PlayerPrefsEx::GetBool(format("{}{}", OpenFlagKey, itemKey));
}
