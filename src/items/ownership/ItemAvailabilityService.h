#pragma once

#include "items/catalogue/ItemDataSO.h"
#include "items/ownership/IPurchasesManager.h"
#include "items/ownership/ItemsStateStorage.h"

// What the player has of each item: whether it is owned, unlocked and shown in the shop, and its level. Reached as
// ItemsRepository::Availability. Every change is saved at once and then announced, ItemChanged first.
class ItemAvailabilityService : public engine::Referable {
 public:
  ItemAvailabilityService(Ref<AppDataStorage> storage, Ref<Vask::PurchasesSystem::IPurchasesManager> purchasesManager);

  static Event<ItemDataSO*> ItemChanged, BuyEvent, SellEvent;
  static Event<ItemDataSO*, bool> LockUpdateEvent;         // with whether it is locked
  static Event<ItemDataSO*, bool> HideUpdateEvent;         // with whether it is visible
  static Event<ItemDataSO*, int> UpgradeLevelUpdateEvent;  // with the level as it was given

  bool IsPurchased(const ItemDataSO* item) const;
  bool IsUnlocked(const ItemDataSO* item) const;  // owned, or open by state and by location
  bool IsUnlockedByState(const ItemDataSO* item) const;
  bool IsUnlockedByLocation(const ItemDataSO* item) const;
  bool IsVisible(const ItemDataSO* item) const;  // those that can be hidden begin hidden
  int GetUpgradeLevel(const ItemDataSO* item) const;

  void SetUnlocked(ItemDataSO* item, bool value);
  void SetVisible(ItemDataSO* item, bool value);
  void SetUpgradeLevel(ItemDataSO* item, int level);
  void Buy(ItemDataSO* item);   // records that it is owned; whoever calls it has taken the money before
  void Sell(ItemDataSO* item);  // it is owned no more; no money is given back

  void Dispose();  // hears of no purchases any more

 private:
  void OnPurchase(std::string key, Vask::PurchasesSystem::PurchaseActionTypes action);

  ItemsStateStorage _states;
  Ref<Vask::PurchasesSystem::IPurchasesManager> _purchases;
};
