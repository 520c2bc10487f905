/*
 * Answers what the player may see and use by joining each item's shop flags with the owned keys
 * and the saved states. The setters write to the state storage first and raise their events
 * afterwards, so a listener that asks back gets the new value. Buy and Sell only call the
 * purchases manager; their events come back through OnPurchase. The events are static, shared by
 * all instances, and the constructor's subscription is paired with Dispose.
 */
#include "items/ownership/ItemAvailabilityService.h"

#include "items/catalogue/EnumTools.h"
#include "items/catalogue/ItemsRepository.h"
#include "missions/campaign/LocationsService.h"

using Vask::PurchasesSystem::IPurchasesManager;
using Vask::PurchasesSystem::PurchaseActionTypes;

Event<ItemDataSO*> ItemAvailabilityService::ItemChanged, ItemAvailabilityService::BuyEvent,
    ItemAvailabilityService::SellEvent;
Event<ItemDataSO*, bool> ItemAvailabilityService::LockUpdateEvent, ItemAvailabilityService::HideUpdateEvent;
Event<ItemDataSO*, int> ItemAvailabilityService::UpgradeLevelUpdateEvent;

ItemAvailabilityService::ItemAvailabilityService(Ref<AppDataStorage> storage, Ref<IPurchasesManager> purchasesManager)
    : _states(storage), _purchases(purchasesManager) {
  IPurchasesManager::PurchaseEvent.Add(this, &ItemAvailabilityService::OnPurchase);
}

void ItemAvailabilityService::Dispose() {
  IPurchasesManager::PurchaseEvent.Remove(this, &ItemAvailabilityService::OnPurchase);
}

// Turns a change of a key into events about an item. A key that the catalogue doesn't know ends
// here without an event. Update and Restore raise ItemChanged alone: buying an item that is
// already owned arrives as Update, so BuyEvent stays silent.
void ItemAvailabilityService::OnPurchase(std::string key, PurchaseActionTypes action) {
  Ref<ItemDataSO> item;
  if (!ItemsRepository::GetFromKey(key, item)) return;
  ItemChanged.Raise(item.Get());
  if (action == PurchaseActionTypes::Buy) BuyEvent.Raise(item.Get());
  if (action == PurchaseActionTypes::Remove) SellEvent.Raise(item.Get());
}

bool ItemAvailabilityService::IsPurchased(const ItemDataSO* item) const {
  // The flag is tested first, so such an item counts as owned whatever the manager has recorded.
  return HasFlag(item->ShopData.States, ItemShopStateFlags::AlwaysPurchased) || _purchases->IsPurchased(item->Key);
}

bool ItemAvailabilityService::IsUnlockedByState(const ItemDataSO* item) const {
  ItemShopStateFlags states = item->ShopData.States;
  // The order decides between flags that are set together: AlwaysLocked beats AlwaysUnlocked. The
  // saved state counts only for an item with CanBeLocked and neither of those two; with no entry
  // it is locked.
  if (HasFlag(states, ItemShopStateFlags::AlwaysLocked)) return false;
  if (!HasFlag(states, ItemShopStateFlags::CanBeLocked) || HasFlag(states, ItemShopStateFlags::AlwaysUnlocked))
    return true;
  return _states.GetUnlocked(item->Key, false);
}

bool ItemAvailabilityService::IsUnlockedByLocation(const ItemDataSO* item) const {
  // A negative index means that no location is needed; 0 is already a real index and is looked up.
  return item->ShopData.UnlockLocationIndex < 0 ||
         LocationsService::IsLocationUnlocked(item->ShopData.UnlockLocationIndex);
}

bool ItemAvailabilityService::IsUnlocked(const ItemDataSO* item) const {
  // Ownership overrides both other tests, so even an item flagged AlwaysLocked is unlocked once it
  // is owned.
  return IsPurchased(item) || (IsUnlockedByState(item) && IsUnlockedByLocation(item));
}

bool ItemAvailabilityService::IsVisible(const ItemDataSO* item) const {
  return !HasFlag(item->ShopData.States, ItemShopStateFlags::CanBeHidden) || _states.GetVisible(item->Key, false);
}

int ItemAvailabilityService::GetUpgradeLevel(const ItemDataSO* item) const {
  return _states.GetUpgradeLevel(item->Key, 0);
}

void ItemAvailabilityService::SetUnlocked(ItemDataSO* item, bool value) {
  _states.SetUnlocked(item->Key, value);
  ItemChanged.Raise(item);
  // The event tells whether it is locked, hence the negation: SetUnlocked(item, true) raises
  // false.
  LockUpdateEvent.Raise(item, !value);
}

void ItemAvailabilityService::SetVisible(ItemDataSO* item, bool value) {
  _states.SetVisible(item->Key, value);
  ItemChanged.Raise(item);
  // Not negated, unlike the lock event: true means visible.
  HideUpdateEvent.Raise(item, value);
}

void ItemAvailabilityService::SetUpgradeLevel(ItemDataSO* item, int level) {
  _states.SetUpgradeLevel(item->Key, level);
  ItemChanged.Raise(item);
  UpgradeLevelUpdateEvent.Raise(item, level);
}

void ItemAvailabilityService::Buy(ItemDataSO* item) { _purchases->Buy(item->Key); }

void ItemAvailabilityService::Sell(ItemDataSO* item) { _purchases->Remove(item->Key); }
