/*
 * Gives the player an item and, if the flags say so, first unlocks and shows it. Ownership goes to
 * Purchases, a number of pieces to PlayerEquipment, and lock and visibility to
 * ItemsRepository::Availability. Item must be set for buying and deleting, which read its Key.
 */
#include "items/ownership/BuyItemCaller.h"

#include "core/startup/AppContext.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/equipment/PlayerEquipment.h"
#include "items/ownership/ItemAvailabilityService.h"
#include "items/ownership/PurchasesManager.h"
#include "items/profile/UserData.h"

// A flag that is off leaves that state as it is; it does not lock or hide the item.
void BuyItemCaller::Open() {
  if (SetUnlock) Unlock(true);
  if (SetUnhide) Hide(false);
}

void BuyItemCaller::Buy() {
  Open();
  // Open has already run, so with SetBuy off the item is still unlocked or shown, but BuyEvent
  // stays silent.
  if (!SetBuy) return;
  AppContext::Instance->Purchases->Buy(Item->Key);
  BuyEvent.Raise();
}

// SetBuy plays no part here.
void BuyItemCaller::Buy(int count) {
  Open();
  AppContext::Instance->UserDataModule->Equipment->AddItemCount(Item->Key, count, true);
  BuyEvent.Raise();
}

void BuyItemCaller::Unlock(bool value) { ItemsRepository::Availability->SetUnlocked(Item.Get(), value); }

void BuyItemCaller::Hide(bool value) { ItemsRepository::Availability->SetVisible(Item.Get(), !value); }

void BuyItemCaller::DeleteBuy() { AppContext::Instance->Purchases->Remove(Item->Key); }

void BuyItemCaller::Describe(Type<BuyItemCaller>& type) {
  type.Field("Item", &BuyItemCaller::Item);
  type.Field("SetBuy", &BuyItemCaller::SetBuy);
  type.Field("SetUnlock", &BuyItemCaller::SetUnlock);
  type.Field("SetUnhide", &BuyItemCaller::SetUnhide);
  type.Field("BuyEvent", &BuyItemCaller::BuyEvent);
  type.Operation("Buy", static_cast<void (BuyItemCaller::*)()>(&BuyItemCaller::Buy));
  type.Operation("BuyCount", static_cast<void (BuyItemCaller::*)(int)>(&BuyItemCaller::Buy));
  type.Operation("Unlock", &BuyItemCaller::Unlock);
  type.Operation("Hide", &BuyItemCaller::Hide);
  type.Operation("DeleteBuy", &BuyItemCaller::DeleteBuy);
}
