/*
 * Works out rewards for a level's end through modules that share TryGetRewards, which refills the
 * caller's list and returns whether the module applies. Two modules give a fixed list, for a win
 * only. The other two count game events from their creation on and pay for each one, won or lost.
 */
#include "progression/levelend/DynamicRewardModules.h"

#include "core/events/GameEvents.h"
#include "items/rewards/RewardDataApplyer.h"

using namespace GameRewards;

namespace {

// The list is cleared first, so a loss leaves it empty. The result is the win itself: a win
// without items returns true with an empty list.
bool Fixed(const std::vector<RewardItem>& items, bool isWon, std::vector<RewardData>& rewards) {
  rewards.clear();
  if (isWon)
    for (const RewardItem& item : items) rewards.push_back(item.GetReward());
  return isWon;
}

// Without a count or an item the list stays empty and the result is false. Otherwise it holds one
// reward: 7 kills at 5 each give a Count of 35 and the Purpose "7 KILL".
bool Counted(Ref<RewardItemSO> item, int count, int each, std::string_view what, std::vector<RewardData>& rewards) {
  rewards.clear();
  if (count <= 0 || !item) return false;
  // The list gets a copy of the item's data, so the changes below don't reach the item.
  RewardData& reward = rewards.emplace_back(item->Data);
  // Multiplied in 64 bits, so that two large ints can't overflow before AddCapped gets the
  // product.
  reward.Count = AddCapped(0, int64_t(count) * each);
  reward.Purpose = format("{} {}", count, what);
  return true;
}

}  // namespace

void DynamicRewardModule::Describe(Type<DynamicRewardModule>& type) {
  type.Implements<IDynamicRewardModule>();
  type.Field("RewardItems", &DynamicRewardModule::RewardItems);
  type.Field("IsPurchasedDetect", &DynamicRewardModule::IsPurchasedDetect);
}

bool DynamicRewardModule::TryGetRewards(bool isWon, std::vector<RewardData>& rewards) {
  if (!Fixed(RewardItems, isWon, rewards)) return false;
  // The result stays true even if this removes the last reward.
  if (IsPurchasedDetect) std::erase_if(rewards, RewardDataApplyer::IsOwnedAlready);
  return true;
}

void DynamicRewardModule_Manual::Describe(Type<DynamicRewardModule_Manual>& type) {
  type.Implements<IDynamicRewardModule>();
  type.Field("RewardItems", &DynamicRewardModule_Manual::RewardItems);
}

bool DynamicRewardModule_Manual::TryGetRewards(bool isWon, std::vector<RewardData>& rewards) {
  return Fixed(RewardItems, isWon, rewards);
}

void DynamicRewardModule_Kills::Describe(Type<DynamicRewardModule_Kills>& type) {
  type.Implements<IDynamicRewardModule>();
  type.Field("Item", &DynamicRewardModule_Kills::Item);
  type.Field("PerUnit", &DynamicRewardModule_Kills::PerUnit);
}

void DynamicRewardModule_Kills::OnCreate() {
  GameEvents::ActorDead.Add(this, [this](const DamageData&) { ++_kills; });
}

// The win is left unnamed because kills pay after a loss too.
bool DynamicRewardModule_Kills::TryGetRewards(bool, std::vector<RewardData>& rewards) {
  return Counted(Item, _kills, PerUnit, "KILL", rewards);
}

void DynamicRewardModule_Headshots::Describe(Type<DynamicRewardModule_Headshots>& type) {
  type.Implements<IDynamicRewardModule>();
  type.Field("Item", &DynamicRewardModule_Headshots::Item);
  type.Field("PerHeadshotCount", &DynamicRewardModule_Headshots::PerHeadshotCount);
}

void DynamicRewardModule_Headshots::OnCreate() {
  // ByPlayer is added as a number, so a hit that isn't the player's adds 0.
  GameEvents::ActorHeadshotted.Add(this, [this](const DamageData& hit) { _headshots += hit.ByPlayer(); });
}

bool DynamicRewardModule_Headshots::TryGetRewards(bool, std::vector<RewardData>& rewards) {
  return Counted(Item, _headshots, PerHeadshotCount, "HEADSHOT", rewards);
}
