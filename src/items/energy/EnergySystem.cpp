/*
 * Keeps the player's energy in the save and refills it with time. Each change goes through Edit,
 * which creates the record when needed and saves at once; AmountChanged is raised afterwards, so
 * listeners read the new amount. OnFrame works out the state and grants the points due since
 * LastCollectTime, which also covers time when the game wasn't running. Init must come before
 * OnFrame gets to counting, whereas adding and removing work without it.
 */
#include "items/energy/EnergySystem.h"

#include <algorithm>

#include "core/startup/AppContext.h"
#include "core/time/TimeManager.h"
#include "items/profile/SubRecord.h"

namespace Brakkel::Energy {

using GamePurchases::TransactionData;

void EnergySystem::Init(Ref<AppDataStorage> storage) {
  if (_inited) return;
  _inited = true;
  _storage = storage;
  // The empty change is enough: Edit itself creates the record, with counting starting now.
  if (!_storage->Data().Energy) Edit([](EnergySystemData&) {});
}

void EnergySystem::SetConfig(const EnergySystemConfig& config) {
  _config = config;
  _configured = true;
}

// Rewards may come before anyone has called Init.
Ref<AppDataStorage> EnergySystem::Storage() const { return _storage ? _storage : AppContext::Instance->UserStorage; }

void EnergySystem::Edit(const std::function<void(EnergySystemData&)>& change) {
  Ref<AppDataStorage> storage = Storage();
  storage->Edit([&](AppData& data) {
    if (!data.Energy) data.Energy = EnergySystemData{.LastCollectTime = TimeManager::TimeUtc()};
    change(*data.Energy);
  });
  storage->Save();
}

int EnergySystem::GetCount() const { return ReadPart(Storage()->Data().Energy).Count; }

void EnergySystem::Add(int value, TransactionData record) {
  // The record carries the amount before the change and the value asked for, not what was really
  // added.
  record.CurrentValue = GetCount();
  record.Value = value;
  // EnergyMax isn't applied here, so a reward can lift the amount above it. A negative value stops
  // at 0: 3 with -5 gives 0.
  Edit([&](EnergySystemData& energy) { energy.Count = std::max(AddCapped(record.CurrentValue, value), 0); });
  AmountChanged.Raise(record);
}

bool EnergySystem::Remove(int value, TransactionData record) {
  int old = GetCount();
  if (old < value) return false;
  record.CurrentValue = old;
  record.Value = value;
  Edit([&](EnergySystemData& energy) {
    energy.Count = AddCapped(old, -int64_t(value));
    // LastCollectTime stands still while the energy is full. Without a new start, the time spent
    // full would be paid out at once. With a maximum of 10, going from 10 to 9 restarts it, but 12
    // to 11 doesn't.
    if (old >= _config.EnergyMax && energy.Count < _config.EnergyMax) energy.LastCollectTime = TimeManager::TimeUtc();
  });
  AmountChanged.Raise(record);
  return true;
}

void EnergySystem::AddByTime(int count) { Add(count, TransactionData::CreateEarn("energy", "timer")); }

void EnergySystem::ResetData() {
  Edit([](EnergySystemData& energy) { energy = {.LastCollectTime = TimeManager::TimeUtc()}; });
  AmountChanged.Raise(TransactionData::CreateSystem("energy"));
  SetState(EnergyStates::Restoring);
}

void EnergySystem::SetState(EnergyStates state) {
  // OnFrame sets a state on every call; the event is raised only when it differs from the last
  // one.
  if (std::exchange(EnergyState, state) != state) StateUpdateEvent.Raise(state);
}

void EnergySystem::OnFrame() {
  if (!CanRun()) return SetState(EnergyStates::Inactive);
  int count = GetCount();
  if (count >= _config.EnergyMax) return SetState(EnergyStates::Full);
  SetState(EnergyStates::Restoring);
  // Also keeps the division below from dividing by zero.
  if (_config.SecondsPerEnergy <= 0) return;
  if (!_storage->Data().Energy) Edit([](EnergySystemData&) {});  // a save that was taken in: counting begins now
  int64_t start = _storage->Data().Energy->LastCollectTime;
  if (TimeManager::MendStart(start, TimeManager::TimeUtc()))
    Edit([&](EnergySystemData& energy) { energy.LastCollectTime = start; });
  int64_t elapsed = TimeManager::TimeUtc() - start;
  // With 300 seconds a point, 3 of 10 held and 700 seconds gone, 2 points are due. The start then
  // moves on by 600, and 100 seconds count towards the next. At 9 of 10 only 1 would be given.
  int64_t points = std::min(elapsed / _config.SecondsPerEnergy, int64_t(_config.EnergyMax) - count);
  if (points <= 0) return;
  AddByTime(int(std::min(points, int64_t(INT32_MAX))));
  // What is left of a period stays counted.
  Edit([&](EnergySystemData& energy) { energy.LastCollectTime += points * _config.SecondsPerEnergy; });
}

void EnergySystem::Describe(Type<EnergySystem>& type) {
  type.Field("StateUpdateEvent", &EnergySystem::StateUpdateEvent);
  type.Field("AmountChanged", &EnergySystem::AmountChanged);
}

}  // namespace Brakkel::Energy
