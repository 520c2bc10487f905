/*
 * Changes the saved balances and tells listeners about it. Earn, Spend and AddSystem meet in
 * Change, which notes the old balance, stores the new one through Store and then raises
 * UpdateEvent; SetSystem stores directly and sends a record of its own. Init has to run before any
 * balance is read or changed, because the storage it keeps is used without a check.
 */
#include "items/wallet/WalletManager.h"

#include "items/profile/SubRecord.h"

namespace GamePurchases {

void WalletManager::Init(Ref<AppDataStorage> storage) {
  _storage = storage;
  // A save that is taken in later may be a new game as well.
  _storage->Loaded.Add(this, [this](const AppData&) { SeedNewSave(); });
  SeedNewSave();
}

void WalletManager::SeedNewSave() {
  // Only a save without a wallet gets the start values. A player who has spent down to 0 keeps the
  // 0.
  if (!_storage->Data().Wallet) {
    _storage->Edit([](AppData& data) { data.Wallet.emplace(); });
    for (const StartValue& start : StartValues) {
      std::string id = CurrencyTypesUtil::ToId(start.Type);
      // If StartValues names a currency twice, the first amount stays.
      if (!_storage->Data().Wallet->Exists(id))
        _storage->Edit([&](AppData& data) { data.Wallet->Set(id, start.Value); });
    }
  }
  _storage->Save();
}

int WalletManager::GetCount(std::string_view id) const { return ReadPart(_storage->Data().Wallet).Get(id); }

void WalletManager::Store(std::string_view id, int value) {
  _storage->Edit([&](AppData& data) { OwnPart(data.Wallet).Set(id, value); });
  _storage->Save();
}

void WalletManager::Change(TransactionData& record, int value, int64_t by) {
  // Read before Store, which overwrites it. Value keeps the amount asked for, not the one applied:
  // spending 100 from 30 reports 30 and 100 and leaves 0.
  record.CurrentValue = GetCount(record.CurrencyType);
  record.Value = value;
  Store(record.CurrencyType, AddCapped(record.CurrentValue, by));
  UpdateEvent.Raise(record);
}

void WalletManager::Earn(int value, TransactionData record) { Change(record, value, value); }

// Widened before the sign is turned, since the lowest int has no positive counterpart in an int.
void WalletManager::Spend(int value, TransactionData record) { Change(record, value, -int64_t(value)); }

bool WalletManager::TrySpend(int value, TransactionData record, bool notify) {
  int have = GetCount(record.CurrencyType);
  // Exactly enough will do: 300 pays a price of 300 and leaves 0.
  if (have >= value) {
    Spend(value, std::move(record));
    return true;
  }
  if (notify) NotEnoughNotify(value, have, record.CurrencyType);
  return false;
}

void WalletManager::SetSystem(std::string_view id, int value) {
  // The record sent below carries no amounts, both are 0, so a listener that needs the new balance
  // asks GetCount.
  Store(id, value);
  TransactionData record;
  record.CurrencyType = std::string(id);
  record.TransactionType = TransactionData::TransactionTypes::system;
  UpdateEvent.Raise(record);
}

void WalletManager::AddSystem(std::string_view id, int value) {
  // Recorded as an earn, not as a system transaction; the source and the action tell it apart.
  TransactionData record = TransactionData::CreateEarn(id, "system");
  record.Action = "add_direct";
  Earn(value, std::move(record));
}

CurrencyDataSO::Item WalletManager::GetCurrencyData(std::string_view id) const {
  return CurrencyData ? CurrencyData->GetCurrencyData(id) : CurrencyDataSO::Item();
}

void WalletManager::StartValue::Describe(::Type<StartValue>& type) {
  type.Field("Type", &StartValue::Type);
  type.Field("Value", &StartValue::Value);
}

void WalletManager::Describe(Type<WalletManager>& type) {
  type.Field("CurrencyData", &WalletManager::CurrencyData);
  type.Field("StartValues", &WalletManager::StartValues);
  type.Field("UpdateEvent", &WalletManager::UpdateEvent);
  type.Field("NotEnoughEvent", &WalletManager::NotEnoughEvent);
  type.Field("NotEnoughCustomEvent", &WalletManager::NotEnoughCustomEvent);
  type.Operation("Earn", &WalletManager::Earn);
  type.Operation("TrySpend", &WalletManager::TrySpend);
}

}  // namespace GamePurchases
