/*
 * Enters the shop's classes into Types, grouped by the part of the shop they belong to.
 * RegisterShop passes them as template arguments only, so no screen, page or card is created here.
 * General classes come first and the ones built on them later: card and page bases, then the
 * equipment slots, then the shops with their own pages and cards.
 */
#include "Game.h"
#include "shop/charms/CharmItemView.h"
#include "shop/charms/CharmPage.h"
#include "shop/charms/CharmsShop.h"
#include "shop/equipment/EquipMenuSlots.h"
#include "shop/equipment/EquipmentPreviewController.h"
#include "shop/equipment/EquipmentScreen.h"
#include "shop/equipment/EquipmentScreenSection.h"
#include "shop/equipment/EquipmentSlotUnlockDialog.h"
#include "shop/equipment/ItemPurchasesCounter.h"
#include "shop/equipment/PlayerEquipmentScreen.h"
#include "shop/outfits/BodyShop.h"
#include "shop/outfits/ClothSkinItemView.h"
#include "shop/outfits/OutfitPage.h"
#include "shop/outfits/OutfitShop.h"
#include "shop/pages/CardPage.h"
#include "shop/pages/ItemCardView.h"
#include "shop/pages/LockPlaceView.h"
#include "shop/pages/PriceTag.h"
#include "shop/pages/ShopItemSwitches.h"
#include "shop/pages/ShopSectionScreen.h"
#include "shop/store/GetItemDialog.h"
#include "shop/store/ItemPackView.h"
#include "shop/store/StoreScreen.h"
#include "shop/store/VideoRewardViews.h"
#include "shop/upgrades/UpgradeDialogs.h"
#include "shop/upgrades/UpgradeParameterView.h"
#include "shop/weapons/AmmoItemView.h"
#include "shop/weapons/AmmoPage.h"
#include "shop/weapons/WeaponItemView.h"
#include "shop/weapons/WeaponPage.h"
#include "shop/weapons/WeaponShop.h"

void RegisterShop() {
  Types::Add<LockPlaceView>();
  // ItemCardView stands here, ahead of CharmItemView further down, which names it as its base in
  // Describe.
  Types::Add<ShopItemView, ShopItemViewAlwaysLocked, ShopItemParamView, ItemCardView>();
  Types::Add<PriceTag>();
  Types::Add<ShopPage, CardPage, ShopSectionScreen, ShopItemUnhider, ShopItemUnlocker>();
  Types::Add<UpgradeParameterView, UpgradeItemDialog, UpgradeWeaponDialog, UpgradeOutfitDialog>();
  Types::Add<EquipmentScreenSection>();
  Types::Add<EquipmentPreviewController, EquipmentSlotUnlockDialog>();
  // EquipMenu_WeaponSlot derives straight from EquipMenu_Slot and so has no lock; the outfit and
  // item slots go through EquipMenu_LockableSlot. Both bases are listed before them.
  Types::Add<EquipMenu_Slot, EquipMenu_LockableSlot, EquipMenu_WeaponSlot, EquipMenu_OutfitSlot, EquipMenu_ItemSlot>();
  Types::Add<TabbedShop, OutfitShop, OutfitPage, EquipItemView, BodyShop, ClothSkinItemView>();
  Types::Add<WeaponShop, WeaponPage, WeaponItemView>();
  // The three charm classes rest on bases added above: CharmsShop on TabbedShop, CharmPage on
  // CardPage and CharmItemView on ItemCardView.
  Types::Add<AmmoPage, AmmoItemView, GrenadeItemView, CharmsShop, CharmPage, CharmItemView>();
  Types::Add<EquipmentScreen, PlayerEquipmentScreen, ItemPurchasesCounter>();
  Types::Add<VipStoreScreen, StoreScreen>();
  Types::Add<VipShopItemView_Purchase, ItemPackView, GetItemDialog, GetWeaponDialog, GetOutfitDialog>();
  Types::Add<GrenadeVipShopItemView, SummaryRewardShopItemView, UsageItemShopItemView>();
}
