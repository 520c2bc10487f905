#pragma once

#include <functional>

#include "items/catalogue/ItemsListSO.h"

class AppDataStorage;
class ItemAvailabilityService;
class ItemRarityConfigSO;
namespace Vask::PurchasesSystem {
class IPurchasesManager;
}

// The game's catalogue of items, loaded once at start. A key that it doesn't hold reads as absent, never as an error:
//
//   Ref<WeaponDataSO> weapon;
//   if (ItemsRepository::GetFromKey(equipment->GetItemFromSlot(slot), weapon)) Show(weapon);
class ItemsRepository {
 public:
  enum class States { None = 0, Loading = 1, Ready = 2 };
  static constexpr std::string_view DefaultItemsDatabase = "ItemsDatabase", DefaultRarityConfig = "ItemsRarityConfig";
  static constexpr int DefaultFrameTimeBudget = 200;  // milliseconds

  static States State;
  static Ref<ItemAvailabilityService> Availability;  // what the player has of each item; none before InitAvailability

  // Reads the catalogue's items over as many frames as the budget asks for. Once it is loaded, result gets true at
  // once; while it is loading, nothing. When the list or one of its items can't be read, result gets false and State is
  // None: the other items can be had, but a key that isn't found may still be a good one.
  static void InitDefault(Component* runner, std::function<void(bool)> result);
  static void Init(Component* runner, std::string_view dataResourcePath, std::string_view rarityResourcePath,
                   int frameBudgetMs, std::function<void(bool)> result);
  static void InitAvailability(Ref<AppDataStorage> storage,
                               Ref<Vask::PurchasesSystem::IPurchasesManager> purchasesManager);

  // The item of that key, if it is of the wanted class; else false and none.
  template <class T>
  static bool GetFromKey(std::string_view key, Ref<T>& item) {
    item = dynamic_cast<T*>(Find(key));
    return bool(item);
  }
  static bool IsExist(std::string_view key) { return Find(key); }
  template <class T>
  static std::vector<T*> GetAllFromType() {  // in the catalogue's order
    std::vector<T*> found;
    for (ItemDataSO* item : All())
      if (T* as = dynamic_cast<T*>(item)) found.push_back(as);
    return found;
  }
  static std::vector<ItemDataSO*> GetAllFromFilter(std::string_view filter, bool toLower);  // whose keys begin so

  static ItemsListSO* GetSourceList();  // null before it was loaded
  static ItemRarityConfigSO* GetRarityConfig();

 private:
  static Routine InitAsyncIE(std::string dataResourcePath, std::string rarityResourcePath, int frameBudgetMs,
                             std::function<void(bool)> result);
  static ItemDataSO* Find(std::string_view key);
  static std::vector<ItemDataSO*> All();
};
