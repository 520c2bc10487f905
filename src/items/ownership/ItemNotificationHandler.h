#pragma once

#include "items/ownership/IPurchasesManager.h"

class ItemDataSO;
class LocationSO;

// Stands in the menu and lights the badge of each item that is new: bought just now, or opened with a location. The
// paths are "new_charm/KEY", "new_weapon/SLOT/KEY" and "new_outfit/TYPE/KEY"; other items have none.
class ItemNotificationHandler : public Component {
 public:
  static void ShowItemNotification(const ItemDataSO* item);

 protected:
  void OnStart() override;

 private:
  void OnPurchase(std::string key, Vask::PurchasesSystem::PurchaseActionTypes action);
  void OnLocationOpened(LocationSO* completed, LocationSO* opened, int openedLocationIndex);
};
