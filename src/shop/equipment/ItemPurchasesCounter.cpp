/*
 * Hears the purchase event from its creation on, and adds one to a statistic for a Buy whose key
 * the item repository knows; other actions and unknown keys count nothing.
 */
#include "shop/equipment/ItemPurchasesCounter.h"

#include "items/catalogue/ItemsRepository.h"
#include "progression/achievements/AchievementsSystem.h"

using namespace Vask::PurchasesSystem;

void ItemPurchasesCounter::OnCreate() { IPurchasesManager::PurchaseEvent.Add(this, &ItemPurchasesCounter::OnPurchase); }

void ItemPurchasesCounter::OnPurchase(std::string key, PurchaseActionTypes actionType) {
  if (actionType == PurchaseActionTypes::Buy && ItemsRepository::IsExist(key))
    AchievementsSystem::AddStatG("BuyItems", 1);
}
