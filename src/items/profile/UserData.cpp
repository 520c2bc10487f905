/*
 * Sets up the parts of the player's profile on one shared storage and names them for the type
 * description.
 */
#include "items/profile/UserData.h"

#include "core/startup/AppContext.h"
#include "items/energy/EnergySystem.h"
#include "items/equipment/PlayerEquipment.h"
#include "items/ownership/PurchasesManager.h"
#include "items/profile/UserStats.h"
#include "items/wallet/WalletManager.h"
#include "progression/achievements/AchievementsSystem.h"
#include "progression/battlepass/BattlePassManager.h"
#include "progression/daily/DailyMissionsManager.h"

// The six parts used here are called without a null check, so they must be set beforehand.
// AppContext::Instance must exist too, as the battle pass takes the purchases from it, while the
// daily missions get no storage passed in.
void UserData::Init(Ref<AppDataStorage> storage) {
  Stats->Init(storage);
  Equipment->Init(storage);
  Wallet->Init(storage);
  Achievements->Init(storage);
  GetBattlePassManager->Init(storage, AppContext::Instance->Purchases);
  GetDailyMissionsManager->Init();
}

void UserData::Describe(Type<UserData>& type) {
  type.Field("Name", &UserData::Name);
  type.Field("Stats", &UserData::Stats);
  type.Field("Wallet", &UserData::Wallet);
  type.Field("Equipment", &UserData::Equipment);
  type.Field("Achievements", &UserData::Achievements);
  type.Field("GetBattlePassManager", &UserData::GetBattlePassManager);
  type.Field("GetDailyMissionsManager", &UserData::GetDailyMissionsManager);
  type.Field("Energy", &UserData::Energy);
}
