/*
 * Starts the parts of a user's profile on one shared storage and describes them as fields. Init
 * calls the parts directly, so they must exist before it runs.
 */
#include "items/UserData.h"

#include "core/AppContext.h"
#include "items/EnergySystem.h"
#include "items/PlayerEquipment.h"
#include "items/PurchasesManager.h"
#include "items/UserStats.h"
#include "items/WalletManager.h"
#include "progression/AchievementsSystem.h"
#include "progression/BattlePassManager.h"
#include "progression/DailyMissionsManager.h"

void UserData::Init(Ref<AppDataStorage> storage) {
  Stats->Init(storage);
  Equipment->Init(storage);
  Wallet->Init(storage);
  Achievements->Init(storage);
  // The battle pass also takes the purchases, so AppContext::Instance must be set by now.
  GetBattlePassManager->Init(storage, AppContext::Instance->Purchases);
  GetDailyMissionsManager->Init();
}

void UserData::Describe(Type<UserData>& type) {
  type.Field("Name", &UserData::Name);
  type.Field("Stats", &UserData::Stats);
  type.Field("Wallet", &UserData::Wallet);
  type.Field("Equipment", &UserData::Equipment);
  type.Field("Achievements", &UserData::Achievements);
  // A field despite its name, like the one for daily missions.
  type.Field("GetBattlePassManager", &UserData::GetBattlePassManager);
  type.Field("GetDailyMissionsManager", &UserData::GetDailyMissionsManager);
  type.Field("Energy", &UserData::Energy);
}
