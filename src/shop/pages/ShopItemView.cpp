#include "shop/pages/ShopItemView.h"

#include "engine/ui/Text.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/ownership/ItemAvailabilityService.h"
#include "missions/campaign/LocationsService.h"
#include "progression/battlepass/BattlePassDataSO.h"
#include "progression/battlepass/BattlePassManager.h"
#include "shop/pages/LockPlaceView.h"
#include "shop/pages/Till.h"

namespace {

void ShowLock(engine::Text& view, std::string_view text, const auto& where) {
  view.SetText(text);
  LockPlaceView::ShowBeside(view, where);
}

void ShowUnlocksAt(engine::Text& view, int locationIndex) {
  ShowLock(view, format("UNLOCKS AT\nLOCATION {}", locationIndex + 1), locationIndex);
}

bool Gives(const GameRewards::RewardItem& reward, const ItemDataSO& item) {
  return reward.GetReferenceReward().GetItemKey() == item.Key;
}

// The number of the story's mission that ends with it, from 1; 0 when none does.
int MissionThatGives(const ItemDataSO& item) {
  int number = 0;
  if (const LocationsDataSO* campaign = LocationsService::GetLocationsData())
    for (const LocationsDataSO::LocationEntry& entry : campaign->Items)
      for (const LocationSO::MissionEntry& each : entry.Location->Missions) {
        if (!each.Mission || !each.Mission->IsMain) continue;
        for (const Ref<LevelInfoSO>& level : each.Mission->Levels) {
          ++number;
          if (std::ranges::any_of(level->GetRewardItems(), [&](auto& reward) { return Gives(reward, item); }))
            return number;
        }
      }
  return 0;
}

bool PassGives(const ItemDataSO& item) {
  const auto pass = BattlePassModule::BattlePassManager::OfPlayer();
  return pass && pass->BattlePassConfig && std::ranges::any_of(pass->BattlePassConfig->Items, [&](const auto& tier) {
           return Gives(tier->FreeReward, item) || Gives(tier->PremReward, item);
         });
}

// What must be won for that location to open; only for one that isn't.
std::string LocationBefore(int index) {
  return LocationsService::GetLocationsData()->Items.at(size_t(index - 1)).Location->Name;
}

std::string WhatGives(const ItemDataSO& item) {
  if (const int mission = MissionThatGives(item)) return format("WIN MISSION {}", mission);
  return PassGives(item) ? "IN THE PASS" : "";
}

}  // namespace

void ShopItemView::ShowLockInfo(engine::Text& view, const ItemDataSO& item) {
  if (ItemsRepository::Availability->IsUnlockedByLocation(&item)) ShowLock(view, "LOCKED", WhatGives(item));
  else ShowUnlocksAt(view, item.ShopData.UnlockLocationIndex);
}

std::string ShopItemView::WhatUnlocks(const ItemDataSO& item) {
  std::string way = "Play on";
  if (!ItemsRepository::Availability->IsUnlockedByLocation(&item))
    way = format("Win every mission of {}", LocationBefore(item.ShopData.UnlockLocationIndex));
  else if (const int mission = MissionThatGives(item)) way = format("Win mission {}", mission);
  else if (PassGives(item)) way = "Go through the pass";
  return format("{}\nto unlock {}", way, engine::ToUpper(item.ShopData.Name));
}

std::string_view ShopItemView::StateOf(const ItemDataSO& item) {
  if (Till::IsForSale(item)) return "unlocked";
  return ItemsRepository::Availability->IsPurchased(&item) ? "purchased" : "locked";
}

void ShopItemViewAlwaysLocked::SetLockInfo(std::string_view text) {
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
