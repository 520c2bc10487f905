#pragma once

#include "core/save/PersistentData.h"
#include "items/energy/EnergySystemData.h"
#include "items/equipment/PlayerEquipmentData.h"
#include "items/ownership/ItemsStateData.h"
#include "items/ownership/PurchasesData.h"
#include "items/profile/UserStatsData.h"
#include "items/wallet/WalletData.h"
#include "missions/campaign/LocationsProgressData.h"
#include "progression/achievements/AchievementsData.h"
#include "progression/battlepass/BattlePassData.h"

// All of the player's progress, one JSON text under the preference "user_data". Each feature owns its sub-record and
// makes it when it finds it absent. Change it through AppDataStorage alone, and keep no pointer into it from one call
// to the next: loading replaces it whole.
struct AppData {
  static constexpr int CurrentSchemaVersion = 2;

  int64_t Revision = -1;  // one more with each edit
  int SchemaVersion = CurrentSchemaVersion;
  std::optional<GamePurchases::WalletData> Wallet;
  std::optional<UserStatsData> Stats;
  std::optional<PlayerEquipmentData> Equipment;
  std::optional<LocationsProgressData> LocationsProgress;
  std::optional<Vask::PurchasesSystem::PurchasesData> Purchases;
  std::optional<ItemsStateData> ItemsState;
  std::optional<AchievementsData> Achievements;
  std::optional<BattlePassModule::BattlePassData> BattlePass;
  std::optional<Brakkel::Energy::EnergySystemData> Energy;
  std::optional<PersistentData> Persistent = PersistentData();

  static void Describe(Type<AppData>& type);
};
