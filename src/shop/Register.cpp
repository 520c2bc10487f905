#include "Game.h"
#include "shop/equipment/EquipmentScreenSection.h"
#include "shop/pages/CardPage.h"
#include "shop/pages/ItemCardView.h"
#include "shop/pages/PriceTag.h"
#include "shop/pages/ShopItemSwitches.h"
#include "shop/pages/ShopSectionScreen.h"
#include "shop/store/StoreScreen.h"
#include "shop/upgrades/UpgradeDialogs.h"
#include "shop/upgrades/UpgradeParameterView.h"

void RegisterShop() {
  Types::Add<ShopItemView, ShopItemViewAlwaysLocked, ShopItemParamView, ItemCardView, PriceTag>();
  Types::Add<ShopPage, CardPage, ShopSectionScreen, ShopItemUnhider, ShopItemUnlocker>();
  Types::Add<UpgradeParameterView, UpgradeItemDialog, UpgradeWeaponDialog, UpgradeOutfitDialog>();
  Types::Add<EquipmentScreenSection>();
  Types::Add<VipStoreScreen, StoreScreen>();
}
