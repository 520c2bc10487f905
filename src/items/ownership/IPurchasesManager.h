#pragma once

#include "Common.h"

namespace Vask::PurchasesSystem {

enum class PurchaseActionTypes { Buy = 0, Update = 1, Remove = 2, Restore = 3 };  // update: it was owned already

// Where the owned keys are kept.
class IPurchasesStorage {
 public:
  virtual ~IPurchasesStorage() = default;
  virtual bool Exists(std::string_view key) const = 0;
  virtual void Store(std::string_view key) = 0;
  virtual void Remove(std::string_view key) = 0;
};

// Knows which keys the player owns. It takes no money: callers spend first, then Buy.
class IPurchasesManager {
 public:
  virtual ~IPurchasesManager() = default;
  virtual void Init(std::unique_ptr<IPurchasesStorage> storage) = 0;
  virtual bool IsPurchased(std::string_view key) const = 0;
  virtual void Buy(std::string_view key) = 0;
  virtual void Restore(std::string_view key) = 0;
  virtual void Remove(std::string_view key) = 0;

  // Every change with its key, once it is saved.
  static inline Event<std::string, PurchaseActionTypes> PurchaseEvent;
};

}  // namespace Vask::PurchasesSystem
