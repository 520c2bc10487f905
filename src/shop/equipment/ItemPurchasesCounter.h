#pragma once

#include "items/ownership/IPurchasesManager.h"

// Counts every item of the catalogue that is bought for the statistic "BuyItems". It stands in the menu beside the
// pages, which sleep until they are first shown.
class ItemPurchasesCounter : public Component {
 protected:
  void OnCreate() override;

 private:
  void OnPurchase(std::string key, Vask::PurchasesSystem::PurchaseActionTypes actionType);
};
