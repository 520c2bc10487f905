/*
 * Adds the types of the items module to the registry, so that data can name them, as in "type":
 * "ItemsListSO". They are grouped by use: assets, the profile, scene components, carried things
 * and migrations.
 */
#include "Game.h"
#include "items/carried/Charm.h"
#include "items/carried/Inventory.h"
#include "items/carried/OutfitItem.h"
#include "items/catalogue/ClothSkinDataSO.h"
#include "items/catalogue/ItemRarityConfigSO.h"
#include "items/catalogue/ItemsListSO.h"
#include "items/catalogue/OutfitDataSO.h"
#include "items/catalogue/VariableType.h"
#include "items/energy/EnergySystem.h"
#include "items/equipment/PlayerEquipment.h"
#include "items/equipment/PlayerEquipmentSetter.h"
#include "items/ownership/BuyCaller.h"
#include "items/ownership/BuyItemCaller.h"
#include "items/ownership/ItemNotificationHandler.h"
#include "items/ownership/PurchasesManager.h"
#include "items/profile/Migrations.h"
#include "items/profile/UserData.h"
#include "items/profile/UserStats.h"
#include "items/rewards/CurrencyRewardComponent.h"
#include "items/rewards/RewardData.h"
#include "items/rewards/RewardItemView.h"
#include "items/wallet/CurrencyDataSO.h"
#include "items/wallet/WalletManager.h"

void RegisterItems() {
  // Assets
  Types::Add<ItemDataSO, OutfitDataSO, ClothSkinDataSO, UpgradeTableSO, ItemsListSO, ItemRarityConfigSO>();
  // Some types here have no include of their own name, such as RewardItemSO and UserLevelsDataSO:
  // they come in through other headers. An include that looks unused may therefore still be
  // needed.
  Types::Add<GamePurchases::CurrencyDataSO, GameRewards::RewardItemSO, PlayerEquipmentConfigSO, UserLevelsDataSO>();
  Types::Add<Brakkel::Energy::EnergySystemConfigSO>();
  // The profile
  Types::Add<UserData, UserStats, GamePurchases::WalletManager, PlayerEquipment, Brakkel::Energy::EnergySystem>();
  // UserData has no field for this one among those it describes, unlike the stats, wallet,
  // equipment and energy.
  Types::Add<Vask::PurchasesSystem::PurchasesManager>();
  // For scenes
  Types::Add<BuyCaller, BuyItemCaller, CurrencyRewardComponent, PlayerEquipmentSetter, VariableType>();
  Types::Add<ItemNotificationHandler, GameRewards::RewardItemView>();
  // What soldiers carry
  Types::Add<InventorySystem::Item, ItemConnectPoint, Inventory, OutfitItem, CharmJoint, CharmObject, CharmPoint,
             CharmPhysics>();
  // After updates
  Types::Add<MigrationTo_AppStorage, MigrationTo_3_8_3, MigrationTo_4_0_0, MigrationTo_4_6_0, MigrationToNew>();
}
