/*
 * Holds the unlocking rules of a case and turns the slots of cases into JSON and back. A case's
 * waiting time depends on its loot data, which is looked up by key in ItemsRepository, so a case
 * without it can't be unlocked by waiting. Reading repairs or drops cases whose stored state can't
 * be used, while a broken slot list makes FromJson throw.
 */
#include "progression/cases/CaseData.h"

#include "items/catalogue/ItemsRepository.h"

using engine::Value;

namespace {

// IsUnlocking and GetUnlockTime are derived values that Read doesn't take back.
Value Write(const CaseData& item) {
  return Value::Members{{"GUID", item.GUID ? Value(*item.GUID) : Value()},
                        {"State", int(item.State)},
                        {"StartUnlockTime", item.StartUnlockTime},
                        {"TimeShiftCount", item.TimeShiftCount},
                        {"UnlockType", int(item.UnlockType)},
                        {"UnlockPrice", item.UnlockPrice},
                        {"IsUnlocking", item.IsUnlocking()},
                        {"GetUnlockTime", item.GetUnlockTime()},
                        {"LootDataKey", item.LootDataKey()}};
}

std::shared_ptr<CaseData> Read(const Value& stored) {
  using States = CaseData::States;
  if (stored.IsNull()) return nullptr;
  auto item = std::make_shared<CaseData>();
  if (stored["GUID"].IsText()) item->GUID = stored["GUID"].Text();
  item->State = States(stored["State"].Int());
  item->StartUnlockTime = stored["StartUnlockTime"].Int64();
  item->TimeShiftCount = stored["TimeShiftCount"].Int();
  // Any other stored number leaves the default unlock type.
  if (stored["UnlockType"].Int() == 1) item->UnlockType = CaseData::UnlockTypes::UnlockPurchase;
  item->UnlockPrice = stored["UnlockPrice"].Int();
  item->SetLootDataKey(stored["LootDataKey"].Text());

  if (item->State == States::Opened) return nullptr;  // its loot was given, and nothing would ever free its slot
  // A case that is unlocking needs a real start time, while others may have -1, which stands for
  // not started.
  const int64_t earliest = item->IsUnlocking() ? 0 : -1;
  if (item->State < States::Locked || item->State > States::Opened || item->StartUnlockTime < earliest) {
    Log::Warning("A stored case has a state or a time that can't be, and is locked again");
    item->Lock();
    item->StartUnlockTime = -1;
  }
  return item;
}

}  // namespace

void CaseData::SetLootDataKey(std::string_view key) {
  // An unknown key is logged and leaves the former loot data in place.
  if (Ref<LootboxDataSO> found; ItemsRepository::GetFromKey(key, found)) _lootData = found;
  else Log::Error("Bad lootdata key");
}

void CaseData::StartUnlock(int64_t startUnlockTime) {
  StartUnlockTime = startUnlockTime;
  State = States::Unlocking;
}

void CaseData::Unlock(UnlockTypes unlockType, int unlockPrice) {
  UnlockType = unlockType;
  UnlockPrice = unlockPrice;
  State = States::Unlocked;
}

bool CaseData::CanUnlock(int64_t currentTime) const {
  return StartUnlockTime >= 0 && _lootData && GetUnlockingTime(currentTime) >= GetUnlockTime();
}

// Never negative: with an unlock time of 100, after 40 there are 60 left, and after 130 there are
// 0.
int64_t CaseData::GetUnlockingTimeLeft(int64_t currentTime) const {
  return _lootData ? std::max(GetUnlockTime() - GetUnlockingTime(currentTime), int64_t(0)) : 0;
}

float CaseData::GetUnlockProgress(int64_t currentTime, float subtick) const {
  // A case without a waiting time counts as complete, which also avoids dividing by zero. With 40
  // of 100 passed and a subtick of 0.5 the result is 0.405.
  return GetUnlockTime() <= 0 ? 1 : (float(GetUnlockingTime(currentTime)) + subtick) / float(GetUnlockTime());
}

// The short copy keeps just the loot, with an empty GUID and the default state; the full one also
// takes the GUID, state and start time.
CaseData CaseData::GetCopy(bool fullCopy) const {
  CaseData copy;
  copy.SetLootDataKey(LootDataKey());
  copy.GUID = "";
  if (!fullCopy) return copy;
  copy.GUID = GUID;
  copy.State = State;
  copy.StartUnlockTime = StartUnlockTime;
  return copy;
}

std::string CasesManagerData::ToJson() const {
  Value::List slots;
  for (const CaseSlot& slot : Slots)
    slots.push_back(
        Value::Members{{"Item", slot.Item ? Write(*slot.Item) : Value()}, {"IsContains", slot.IsContains()}});
  return engine::WriteJson(Value::Members{{"Slots", std::move(slots)}}, {.Indent = 2});
}

CasesManagerData CasesManagerData::FromJson(std::string_view text) {
  const Value record = engine::ReadJson(text);
  if (!record["Slots"].IsList()) throw std::runtime_error("it has no slots");
  CasesManagerData data;
  for (const Value& slot : record["Slots"].Items()) {
    if (!slot.IsObject()) throw std::runtime_error(format("a slot is {}", slot.KindName()));
    // A case that Read drops still leaves its slot, empty, so the number and order of the slots
    // hold.
    data.Slots.push_back({Read(slot["Item"])});
  }
  return data;
}
