#pragma once

#include "core/save/AppDataStorage.h"
#include "items/ownership/IPurchasesManager.h"

namespace Vask::PurchasesSystem {

// The registry of owned keys, reached as AppContext::Instance->Purchases. Wrong calls are logged and do nothing.
class PurchasesManager : public Component, public IPurchasesManager {
 public:
  void Init(std::unique_ptr<IPurchasesStorage> storage) override;  // the first call counts
  bool IsPurchased(std::string_view key) const override;
  void Buy(std::string_view key) override;
  void Restore(std::string_view key) override;
  void Remove(std::string_view key) override;

  static void Describe(Type<PurchasesManager>& type);

 private:
  bool CheckInitialized() const;
  void Add(std::string_view key, PurchaseActionTypes action);

  std::unique_ptr<IPurchasesStorage> _storage;
};

// Keeps the keys in the player's progress; each change is saved at once.
class PurchasesAppDataStorage : public IPurchasesStorage {
 public:
  explicit PurchasesAppDataStorage(Ref<AppDataStorage> storage);
  bool Exists(std::string_view key) const override;
  void Store(std::string_view key) override;
  void Remove(std::string_view key) override;

 private:
  Ref<AppDataStorage> _storage;
};

// Keeps them as old saves do: a preference "Purchase_KEY" of 1 for each.
class PurchasesPlayerPrefsStorage : public IPurchasesStorage {
 public:
  bool Exists(std::string_view key) const override;
  void Store(std::string_view key) override;
  void Remove(std::string_view key) override;
};

}  // namespace Vask::PurchasesSystem
