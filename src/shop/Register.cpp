#include "Game.h"
#include "shop/equipment/EquipmentScreenSection.h"
#include "shop/store/StoreScreen.h"

void RegisterShop() {
  Types::Add<EquipmentScreenSection>();
  Types::Add<VipStoreScreen, StoreScreen>();
}
