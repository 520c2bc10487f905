/*
 * Passes Key on to two separate places: Buy without a number goes to Purchases, Buy with one adds
 * to the counts in PlayerEquipment. Both raise BuyEvent afterwards; DeleteBuy goes to Purchases
 * and raises no event here.
 */
#include "items/ownership/BuyCaller.h"

#include "core/startup/AppContext.h"
#include "items/equipment/PlayerEquipment.h"
#include "items/ownership/PurchasesManager.h"
#include "items/profile/UserData.h"

void BuyCaller::Buy() {
  AppContext::Instance->Purchases->Buy(Key);
  BuyEvent.Raise();
}

void BuyCaller::Buy(int count) {
  AppContext::Instance->UserDataModule->Equipment->AddItemCount(Key, count, true);
  BuyEvent.Raise();
}

void BuyCaller::DeleteBuy() { AppContext::Instance->Purchases->Remove(Key); }

void BuyCaller::Describe(Type<BuyCaller>& type) {
  type.Field("Key", &BuyCaller::Key);
  type.Field("BuyEvent", &BuyCaller::BuyEvent);
  type.Operation("Buy", static_cast<void (BuyCaller::*)()>(&BuyCaller::Buy));
  type.Operation("BuyCount", static_cast<void (BuyCaller::*)(int)>(&BuyCaller::Buy));
  type.Operation("DeleteBuy", &BuyCaller::DeleteBuy);
}
