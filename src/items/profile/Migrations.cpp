/*
 * Holds the steps that bring a player's data up to a given version, each in a Resolve of its own.
 * They work on the live equipment, wallet, campaign and storage objects, so AppContext must be set
 * up before they run. The last step is tied to the program's present version and fits the saved
 * progress to the present campaign.
 */
#include "items/profile/Migrations.h"

#include "Version.h"
#include "core/attention/AppNotifications.h"
#include "core/startup/AppContext.h"
#include "engine/data/Preferences.h"
#include "items/equipment/PlayerEquipment.h"
#include "items/profile/LegacySaveMigrator.h"
#include "items/profile/SubRecord.h"
#include "items/profile/UserData.h"
#include "items/wallet/WalletManager.h"
#include "missions/campaign/LocationsService.h"

namespace {

constexpr std::string_view OldGrenade = "Weapon_Grenade", NewGrenade = "Weapon_Grenade_FR1";

PlayerEquipment& Equipment() { return *AppContext::Instance->UserDataModule->Equipment; }

// Raises the new grenade's count to the old one's and never lowers it: 5 old and 3 new give 5, 2
// old and 3 new stay 3. The counts aren't added and the old one is kept, so a second run changes
// nothing.
void ConvertGrenades() {
  int old = Equipment().GetItemCount(OldGrenade);
  if (Equipment().GetItemCount(NewGrenade) < old) Equipment().SetItemCount(NewGrenade, old, true);
}

}  // namespace

void MigrationTo_AppStorage::Resolve() {
  Ref<AppDataStorage> storage = AppContext::Instance->UserStorage;
  if (!storage) return;
  LegacySaveMigrator::MigrateEquipmentFromJson(storage);
  LegacySaveMigrator::MigrateItemCounts(storage);
  LegacySaveMigrator::MigrateCurrency(storage);
  // Purchases come before item states: both read the unlocked and hidden flags, and the later one
  // also applies those stored as false.
  LegacySaveMigrator::MigratePurchases(storage);
  LegacySaveMigrator::MigrateItemsState(storage);
  LegacySaveMigrator::MigrateBattlePass(storage);
  LegacySaveMigrator::MigrateAchievements(storage);
  LegacySaveMigrator::MigrateLocations(storage, LocationsService::GetLocationsData());
  // Done last, so that badges lit up to this point, by the moves as well, don't stay on.
  AppNotifications::Instance->ClearAllNodes();
}

void MigrationTo_3_8_3::Resolve() {
  ConvertGrenades();
  GamePurchases::WalletManager& wallet = *AppContext::Instance->UserDataModule->Wallet;
  // Both amounts must be read before the preferences are wiped, since they are written back from
  // these variables.
  int money = wallet.GetCount("money"), gold = wallet.GetCount("gold");
  // In memory only: the file changes with the next save, which brings the whole progress back. The counts of items stay
  // in it all the while, so that a program that ends here has lost none.
  engine::Preferences::DeleteAll();
  wallet.SetSystem("money", money);
  wallet.SetSystem("gold", gold);
}

void MigrationTo_4_0_0::Resolve() {
  ConvertGrenades();
  // Follows the conversion, so the count is already in place when the grenade goes into the slot.
  Equipment().SetItemToSlot(NewGrenade, PlayerEquipment::SlotTypes::Throwable1);
}

void MigrationTo_4_6_0::Resolve() {
  if (const LocationsDataSO* campaign = LocationsService::GetLocationsData())
    for (const auto& location : campaign->Items)
      if (location.Location)
        for (const auto& mission : location.Location->Missions) {
          // Lowers each counter by one and stops at 0: 3 becomes 2, and 0 stays. Each further run
          // would lower it again, so this step must run once only.
          int counter = LocationsService::GetMissionLevelCounter(mission.Mission.Get());
          if (counter > 0)
            LocationsService::SetMissionLevelCounter(location.Location.Get(), mission.Mission.Get(), counter - 1);
        }
  engine::Preferences::Flush();
}

// Names the running program's own version, so this step moves along with each release.
std::string MigrationToNew::ResolveVersion() const { return std::string(ProgramVersion); }

void MigrationToNew::Resolve() {
  LocationsMigrator::Resolve(LocationsService::GetLocationsData());
  engine::Preferences::Flush();
}

void LocationsMigrator::Resolve(const LocationsDataSO* locations) {
  if (!locations || !AppContext::Instance || !AppContext::Instance->UserStorage) return;
  AppContext::Instance->UserStorage->Edit([locations](AppData& data) {
    std::vector<LocationProgressData>& all = OwnPart(data.LocationsProgress).Locations;
    for (const auto& entry : locations->Items)
      if (entry.Location) {
        // Creates the record if the save has none yet, so new locations and missions get one too.
        // Records whose keys aren't in the campaign are left alone.
        LocationProgressData& location = LocationsService::FindOrAdd(all, entry.Location->Key);
        for (const auto& mission : entry.Location->Missions)
          if (mission.Mission)
            LocationsService::NormalizeMission(LocationsService::FindOrAdd(location.Missions, mission.Mission->Key),
                                               *mission.Mission);
      }
  });
  // One save after the whole walk, not one for each mission.
  AppContext::Instance->UserStorage->Save();
}
