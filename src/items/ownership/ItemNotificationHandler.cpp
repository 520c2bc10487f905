/*
 * Turns purchases and newly opened locations into notification paths. Both handlers end in
 * ShowItemNotification, which picks the path by the item's key and type and hands it to
 * AppNotifications.
 */
#include "items/ownership/ItemNotificationHandler.h"

#include "core/attention/AppNotifications.h"
#include "items/catalogue/EnumTools.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/catalogue/OutfitDataSO.h"
#include "menus/map/LocationsController.h"
#include "weapons/base/WeaponDataSO.h"

using Vask::PurchasesSystem::IPurchasesManager;
using Vask::PurchasesSystem::PurchaseActionTypes;

void ItemNotificationHandler::OnStart() {  // both end with the component
  IPurchasesManager::PurchaseEvent.Add(this, &ItemNotificationHandler::OnPurchase);
  LocationsController::LocationOpenedEvent.Add(this, &ItemNotificationHandler::OnLocationOpened);
}

void ItemNotificationHandler::OnPurchase(std::string key, PurchaseActionTypes action) {
  Ref<ItemDataSO> item;
  // Only a first purchase counts; Update and Restore concern items that aren't new to the player,
  // and a key without an item is passed over.
  if (action == PurchaseActionTypes::Buy && ItemsRepository::GetFromKey(key, item)) ShowItemNotification(item.Get());
}

void ItemNotificationHandler::OnLocationOpened(LocationSO*, LocationSO*, int openedLocationIndex) {
  // Compares for equality, so opening location 2 announces the items with index 2 and not again
  // those of location 1.
  if (const ItemsListSO* list = ItemsRepository::GetSourceList())
    for (const ItemDataSO* item : list->GetItemsOfType<ItemDataSO>())
      if (item->ShopData.UnlockLocationIndex == openedLocationIndex) ShowItemNotification(item);
}

void ItemNotificationHandler::ShowItemNotification(const ItemDataSO* item) {
  constexpr std::string_view Charm = "charm_";
  std::string path;
  // The key is tested before the type, so a charm gets its own path even if it is also a weapon or
  // an outfit. Case is ignored: "Charm_Skull" gives "new_charm/Charm_Skull". A key shorter than
  // the prefix is compared whole and doesn't match.
  if (engine::EqualsIgnoreCase(std::string_view(item->Key).substr(0, Charm.size()), Charm))
    path = "new_charm/" + item->Key;
  else if (auto* weapon = dynamic_cast<const WeaponDataSO*>(item))
    path = format("new_weapon/{}/{}", NameOf(weapon->AllowedSlot), item->Key);
  else if (auto* outfit = dynamic_cast<const OutfitDataSO*>(item))
    path = format("new_outfit/{}/{}", NameOf(outfit->OutfitType), item->Key);
  else return;
  AppNotifications::Instance->Show(path);
}
