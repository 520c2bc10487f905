#include "Game.h"
#include "items/BuyCaller.h"
#include "items/BuyItemCaller.h"
#include "items/Charm.h"
#include "items/ClothSkinDataSO.h"
#include "items/CurrencyDataSO.h"
#include "items/CurrencyRewardComponent.h"
#include "items/EnergySystem.h"
#include "items/Inventory.h"
#include "items/ItemNotificationHandler.h"
#include "items/ItemRarityConfigSO.h"
#include "items/ItemsListSO.h"
#include "items/Migrations.h"
#include "items/OutfitDataSO.h"
#include "items/OutfitItem.h"
#include "items/PlayerEquipment.h"
#include "items/PlayerEquipmentSetter.h"
#include "items/PurchasesManager.h"
#include "items/RewardData.h"
#include "items/RewardItemView.h"
#include "items/UserData.h"
#include "items/UserStats.h"
#include "items/VariableType.h"
#include "items/WalletManager.h"

void RegisterItems() {
  // Assets
  Types::Add<ItemDataSO, OutfitDataSO, ClothSkinDataSO, UpgradeTableSO, ItemsListSO, ItemRarityConfigSO>();
  Types::Add<GamePurchases::CurrencyDataSO, GameRewards::RewardItemSO, PlayerEquipmentConfigSO, UserLevelsDataSO>();
  Types::Add<Brakkel::Energy::EnergySystemConfigSO>();
  // The profile
  Types::Add<UserData, UserStats, GamePurchases::WalletManager, PlayerEquipment, Brakkel::Energy::EnergySystem>();
  Types::Add<Vask::PurchasesSystem::PurchasesManager>();
  // For scenes
  Types::Add<BuyCaller, BuyItemCaller, CurrencyRewardComponent, PlayerEquipmentSetter, VariableType>();
  Types::Add<ItemNotificationHandler, GameRewards::RewardItemView>();
  // What soldiers carry
  Types::Add<InventorySystem::Item, ItemConnectPoint, Inventory, OutfitItem, CharmJoint, CharmObject, CharmPoint, CharmPhysics>();
  // After updates
  Types::Add<MigrationTo_AppStorage, MigrationTo_3_8_3, MigrationTo_4_0_0, MigrationTo_4_6_0, MigrationToNew>();
}
