#pragma once

#include "core/startup/AppContext.h"
#include "engine/data/Records.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/energy/EnergySystem.h"
#include "items/equipment/PlayerEquipment.h"
#include "items/ownership/ItemAvailabilityService.h"
#include "items/ownership/PurchasesManager.h"
#include "items/profile/UserData.h"
#include "items/profile/UserStats.h"
#include "items/wallet/WalletManager.h"
#include "progression/achievements/AchievementsSystem.h"
#include "progression/battlepass/BattlePassManager.h"
#include "progression/daily/DailyMissionsManager.h"
#include "tests/World.h"

// Writes a file of the test's own content folder, which takes the place of content/.
void WriteContent(std::string_view key, std::string_view json);

// Writes the small catalogue that most tests play with, see Profile.cpp for its items, and loads it.
void WriteCatalogue();
void LoadCatalogue();
ItemDataSO* Item(std::string_view key);

// A record in the form of authored content.
template <class T>
T Authored(std::string_view json) {
  T record;
  ReadRecord(*detail::RecordOf<T>(), &record, ReadJson(json), {.Content = true});
  return record;
}

// A player's profile over that catalogue, as start-up puts it together.
struct Profile {
  Profile() { Start(); }

  // Ends the game without a farewell and starts it again with what was stored.
  void Restart();
  const AppData& Data() const { return Storage->Data(); }

  std::unique_ptr<AppDataStorage> Storage;
  Ref<Vask::PurchasesSystem::PurchasesManager> Purchases;
  Ref<GamePurchases::WalletManager> Wallet;
  Ref<PlayerEquipment> Equipment;
  Ref<UserStats> Stats;
  Ref<Brakkel::Energy::EnergySystem> Energy;
  Ref<BattlePassModule::BattlePassManager> BattlePass;

 private:
  void Start();
};
