/*
 * Works out what a tile says about its item: its state and, while it is locked, how to get it. An
 * item still waiting for its location gets that place's number and name. One whose location is
 * open already gets "LOCKED" and the level or battle pass that rewards it, with the campaign
 * searched first and the pass second. Both kinds of words go through ShowLock, so the lock text
 * and the one beside it change together.
 */
#include "shop/pages/ShopItemView.h"

#include "engine/ui/Text.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/ownership/ItemAvailabilityService.h"
#include "missions/campaign/LocationsService.h"
#include "progression/battlepass/BattlePassDataSO.h"
#include "progression/battlepass/BattlePassManager.h"
#include "shop/pages/LockPlaceView.h"

namespace {

// The last argument is a location index or words, and its type picks the overload of ShowBeside.
void ShowLock(engine::Text& view, std::string_view text, const auto& where) {
  view.SetText(text);
  LockPlaceView::ShowBeside(view, where);
}

void ShowUnlocksAt(engine::Text& view, int locationIndex) {
  // Indices count from 0 and the shown numbers from 1: index 1 reads "LOCATION 2", while the name
  // is still looked up with 1.
  ShowLock(view, format("UNLOCKS AT\nLOCATION {}", locationIndex + 1), locationIndex);
}

bool Gives(const GameRewards::RewardItem& reward, const ItemDataSO& item) {
  return reward.GetReferenceReward().GetItemKey() == item.Key;
}

// The name of the level that ends with it; "" when none does.
std::string LevelThatGives(const ItemDataSO& item) {
  // Goes through locations, missions and levels in campaign order, and the first level with a
  // matching reward wins.
  if (const LocationsDataSO* campaign = LocationsService::GetLocationsData())
    for (const LocationsDataSO::LocationEntry& entry : campaign->Items)
      for (const LocationSO::MissionEntry& each : entry.Location->Missions)
        for (size_t i = 0; each.Mission && i < each.Mission->Levels.size(); ++i) {
          const LevelInfoSO& level = *each.Mission->Levels[i];
          if (std::ranges::any_of(level.GetRewardItems(), [&](auto& reward) { return Gives(reward, item); }))
            return level.Name;
        }
  return "";
}

bool PassGives(const ItemDataSO& item) {
  const auto pass = BattlePassModule::BattlePassManager::OfPlayer();
  // The pass and its config are tested before the tiers are read; a tier counts when either its
  // free or its premium reward is the item.
  return pass && pass->BattlePassConfig && std::ranges::any_of(pass->BattlePassConfig->Items, [&](const auto& tier) {
           return Gives(tier->FreeReward, item) || Gives(tier->PremReward, item);
         });
}

std::string WhatGives(const ItemDataSO& item) {
  // An empty name means that no level was found, and only then is the pass searched.
  if (const std::string level = LevelThatGives(item); !level.empty()) return "WIN " + level;
  return PassGives(item) ? "IN THE PASS" : "";
}

}  // namespace

void ShopItemView::ShowLockInfo(engine::Text& view, const ItemDataSO& item) {
  if (ItemsRepository::Availability->IsUnlockedByLocation(&item)) ShowLock(view, "LOCKED", WhatGives(item));
  else ShowUnlocksAt(view, item.ShopData.UnlockLocationIndex);
}

std::string_view ShopItemView::StateOf(const ItemDataSO& item) {
  // Ownership is asked first, so an item he has bought reads "purchased" whatever its lock says.
  if (ItemsRepository::Availability->IsPurchased(&item)) return "purchased";
  return ItemsRepository::Availability->IsUnlocked(&item) ? "unlocked" : "locked";
}

void ShopItemViewAlwaysLocked::SetLockInfo(std::string_view text) {
  // The empty words clear a place name that the overload with an index may have written before.
  if (LockInfoView) ShowLock(*LockInfoView, text, "");
}

void ShopItemViewAlwaysLocked::SetLockInfo(int locationIndex) {
  if (LockInfoView) ShowUnlocksAt(*LockInfoView, locationIndex);
}

void ShopItemViewAlwaysLocked::Describe(Type<ShopItemViewAlwaysLocked>& type) {
  type.Base<ShopItemView>();
  type.Field("LockInfoView", &ShopItemViewAlwaysLocked::LockInfoView);
}

void ShopItemParamView::SetValue(float value) { ValueView->SetText(format("{}", value)); }

void ShopItemParamView::Describe(Type<ShopItemParamView>& type) {
  type.Field("IconView", &ShopItemParamView::IconView);
  type.Field("ValueView", &ShopItemParamView::ValueView);
  type.Operation("SetValue", &ShopItemParamView::SetValue);
}
