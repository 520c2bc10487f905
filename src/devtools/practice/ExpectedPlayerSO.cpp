/*
 * Replays a campaign into the save, up to a given level. PlayUpTo first completes the missions
 * that have no levels, then goes through Visits in order: it grants the pay of a level, marks the
 * level as won, and does the shopping listed for it. The order matters, because each visit spends
 * what the earlier ones and its own level have brought in.
 */
#include "devtools/practice/ExpectedPlayerSO.h"

#include "core/startup/AppContext.h"
#include "devtools/practice/Quartermaster.h"
#include "items/catalogue/OutfitDataSO.h"
#include "items/equipment/PlayerEquipment.h"
#include "items/profile/UserData.h"
#include "items/rewards/RewardDataApplyer.h"
#include "missions/campaign/LocationsService.h"
#include "weapons/base/WeaponDataSO.h"

void ExpectedPlayerSO::Shopping::Describe(Type<Shopping>& type) {
  type.Field("After", &Shopping::After);
  type.Field("Buys", &Shopping::Buys);
  type.Field("Upgrades", &Shopping::Upgrades);
  type.Field("Equips", &Shopping::Equips);
}

void ExpectedPlayerSO::Describe(Type<ExpectedPlayerSO>& type) {
  type.Base<DataAsset>();
  type.Field("Visits", &ExpectedPlayerSO::Visits);
}

// What is no outfit must be a weapon: the cast to a reference throws otherwise, and GoShopping
// logs that.
static void Equip(const ItemDataSO& item) {
  PlayerEquipment& equipment = *AppContext::Instance->UserDataModule->Equipment;
  if (auto* outfit = dynamic_cast<const OutfitDataSO*>(&item)) equipment.SetOutfit(item.Key, outfit->OutfitType);
  else equipment.SetItemToSlot(item.Key, dynamic_cast<const WeaponDataSO&>(item).AllowedSlot);
}

// The first refusal ends the rest of this visit's list, Equips included. The error is caught here,
// so PlayUpTo still goes on to the next visit.
static void GoShopping(const ExpectedPlayerSO::Shopping& list) try {
  Ref shop = Scenes::FindFirst<Quartermaster>(true);
  for (const auto& item : list.Buys) shop->Buy(item->Key);
  for (const auto& item : list.Upgrades) shop->Upgrade(item->Key);
  for (const auto& item : list.Equips) Equip(*item);
} catch (const std::exception& error) {
  Log::Error(format("The expected player can't do his shopping after {}: {}", list.After->SceneName, error.what()));
}

// The menu has told him so whenever he came back.
static void NoteOpenedLocations() {
  for (const auto& place : LocationsService::GetLocationsData()->Items)
    if (place.IsProgressComplete()) LocationsService::SetLocationCompletionHandled(place.Location.Get(), true);
}

void ExpectedPlayerSO::PlayUpTo(const LevelInfoSO& level) const {
  for (const auto& place : LocationsService::GetLocationsData()->Items)
    for (const auto& entry : place.Location->Missions)
      if (entry.Mission->Levels.empty())  // it would keep the next location's shelf shut
        LocationsService::CompleteAndNextLevel(place.Location.Get(), entry.Mission.Get());

  for (const Shopping& visit : Visits) {
    // Tested before the pay, so the level itself stays unplayed: with visits after A, B and C,
    // PlayUpTo(C) wins A and B only.
    if (visit.After == &level) return NoteOpenedLocations();
    for (const auto& pay : visit.After->GetRewardItems())
      GameRewards::RewardDataApplyer::ApplyReward(pay.GetReward(), "admin");
    LocationSO* location = nullptr;
    MissionSO* mission = nullptr;
    // A level that no mission lists completes nothing, yet its pay, the global index and the
    // shopping still count.
    if (LocationsService::GetLevelBySceneName(visit.After->SceneName, location, mission))
      LocationsService::CompleteAndNextLevel(location, mission);
    LocationsService::IncrementGlobalLevelIndex();
    GoShopping(visit);
  }
  Log::Error(format("The expected player never plays {}", level.SceneName));
}
