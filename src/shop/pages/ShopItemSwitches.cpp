/*
 * Two scene components that find an item by its key and pass a flag to the availability service,
 * one for visibility and one for the lock. The key is looked up on each call.
 */
#include "shop/pages/ShopItemSwitches.h"

#include "items/catalogue/ItemsRepository.h"
#include "items/ownership/ItemAvailabilityService.h"

namespace {

ItemDataSO* ItemOf(const std::string& key, const Component* asking) {
  Ref<ItemDataSO> item;
  // An unknown key is logged against the asking component and gives null, on which the callers do
  // nothing.
  if (!ItemsRepository::GetFromKey(key, item)) Log::Error(format("Item {} not found", key), asking);
  return item.Get();
}

}  // namespace

void ShopItemUnhider::SetHidden(bool hidden) {
  // The flag is turned round here: SetHidden(true) becomes SetVisible(item, false).
  if (ItemDataSO* item = ItemOf(Key, this)) ItemsRepository::Availability->SetVisible(item, !hidden);
}

void ShopItemUnhider::Describe(Type<ShopItemUnhider>& type) {
  type.Field("Key", &ShopItemUnhider::Key);
  type.Operation("SetHidden", &ShopItemUnhider::SetHidden);
}

void ShopItemUnlocker::SetUnlocked(bool unlocked) {
  if (ItemDataSO* item = ItemOf(Key, this)) ItemsRepository::Availability->SetUnlocked(item, unlocked);
}

void ShopItemUnlocker::Describe(Type<ShopItemUnlocker>& type) {
  type.Field("Key", &ShopItemUnlocker::Key);
  type.Operation("SetUnlocked", &ShopItemUnlocker::SetUnlocked);
}
