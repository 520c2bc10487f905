#pragma once

#include "core/save/AppDataStorage.h"

class AchievementsSystem;
class DailyMissionsManager;
class PlayerEquipment;
class UserStats;
namespace BattlePassModule {
class BattlePassManager;
}
namespace Brakkel::Energy {
class EnergySystem;
}
namespace GamePurchases {
class WalletManager;
}

// The player's profile: AppContext::Instance->UserDataModule. Include the header of the part that you use.
class UserData : public Component {
 public:
  std::string Name = "Hello, it's me";
  Ref<UserStats> Stats;
  Ref<GamePurchases::WalletManager> Wallet;
  Ref<PlayerEquipment> Equipment;
  Ref<AchievementsSystem> Achievements;
  Ref<BattlePassModule::BattlePassManager> GetBattlePassManager;
  Ref<DailyMissionsManager> GetDailyMissionsManager;
  Ref<Brakkel::Energy::EnergySystem> Energy;

  void Init(Ref<AppDataStorage> storage);  // after the catalogue and the registry of owned keys
  void Save() {}                           // its parts save their own changes

  static void Describe(Type<UserData>& type);
};
