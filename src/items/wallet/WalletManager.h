#pragma once

#include "core/save/AppDataStorage.h"
#include "items/wallet/CurrencyDataSO.h"
#include "items/wallet/TransactionData.h"

namespace GamePurchases {

// The player's money: one balance a currency id, from 0 to the largest int. Every change is saved at once and then told
// with a record of it. What is bought is not its business: spend first, then grant.
//
//   auto record = TransactionData::CreateSpend(price.Type, item->Key, TransactionData::SpendActions::buy, "store");
//   if (wallet->TrySpend(price.Value, record, true)) ItemsRepository::Availability->Buy(item);
class WalletManager : public Component {
 public:
  struct StartValue {
    CurrencyTypes Type = CurrencyTypes::Money;
    int Value = 0;

    static void Describe(::Type<StartValue>& type);
  };

  Ref<CurrencyDataSO> CurrencyData;
  std::vector<StartValue> StartValues;  // what a new player has

  SceneEvent<TransactionData> UpdateEvent;
  SceneEvent<int, int, std::string> NotEnoughEvent;                      // needed, there, currency id
  SceneEvent<int, int, std::string, Ref<Texture>> NotEnoughCustomEvent;  // needed, there, name and icon

  void Init(Ref<AppDataStorage> storage);

  int GetCount(std::string_view id) const;
  bool CanSpend(std::string_view id, int value) const { return GetCount(id) >= value; }
  void Earn(int value, TransactionData record);   // below 0 it takes away, down to 0
  void Spend(int value, TransactionData record);  // doesn't ask whether there is enough: the balance ends at 0
  // When there isn't enough, nothing changes, and with notify NotEnoughEvent is raised.
  bool TrySpend(int value, TransactionData record, bool notify);
  void SetSystem(std::string_view id, int value);
  void AddSystem(std::string_view id, int value);
  void NotEnoughNotify(int need, int have, std::string_view id) { NotEnoughEvent.Raise(need, have, std::string(id)); }
  void NotEnoughNotify(int need, int have, std::string_view currencyName, Ref<Texture> icon) {
    NotEnoughCustomEvent.Raise(need, have, std::string(currencyName), icon);
  }

  CurrencyDataSO::Item GetCurrencyData(std::string_view id) const;  // an empty one when there is none
  int GetCountMax(std::string_view id) const { return GetCurrencyData(id).Max; }

  static void Describe(Type<WalletManager>& type);

 private:
  void SeedNewSave();
  void Store(std::string_view id, int value);
  void Change(TransactionData& record, int value, int64_t by);

  Ref<AppDataStorage> _storage;
};

}  // namespace GamePurchases
