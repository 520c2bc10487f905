/*
 * Rolls what a case holds. GenDroppedItems takes the table entry by entry and rolls a copy of
 * each; TryGenDrop decides whether the entry drops and fills its rewards, either from one variant
 * or from a number of weighted draws. Counts are settled during the roll, so the result can be
 * granted as it stands.
 */
#include "progression/cases/LootboxDataSO.h"

using GameRewards::RewardItem;

RewardItem LootboxItem::GetRewardFromVariant(const RewardVariant& variant) {
  RewardItem reward = variant.Reward;
  reward.Count = variant.UseRandomCount ? Random::Range(variant.MinCount, variant.MaxCount) : variant.Count;
  return reward;
}

// Walks the weights as a running sum until it passes the drawn number. With weights 20, 30 and 50
// a draw of 35 isn't below 20 but is below 50, so the second is picked. The weights needn't add up
// to 100.
RewardItem LootboxItem::GetNextReward() const {
  float total = 0, sum = 0;
  for (const RewardVariant& variant : Variants) total += variant.Probability;
  const float drawn = Random::Range(0.f, total);
  for (const RewardVariant& variant : Variants)
    if (drawn < (sum += variant.Probability)) return GetRewardFromVariant(variant);
  // Reached when no sum passes the draw, as when all weights are 0.
  return GetRewardFromVariant(Variants.at(0));
}

bool LootboxItem::TryGenDrop() {
  DroppedRewards.clear();
  if (UseDropChance && float(Random::Range(0, 100)) * 0.01f > DropChance) return false;
  if (!IsVariantsExists() || !GiveEveryVariant) {
    DroppedRewards.push_back(IsVariantsExists() ? GetNextReward() : GetRewardFromVariant(BaseVariant));
    return true;
  }
  // A draw adds one piece, whatever its variant counts, and pieces of the same name share an
  // entry: with a count of 3, draws of A, B and A give two of A and one of B. A count of 0 leaves
  // the list empty, which is no drop.
  for (int draws = GetRewardFromVariant(BaseVariant).Count; draws > 0; --draws) {
    RewardItem drawn = GetNextReward();
    auto pile = std::ranges::find(DroppedRewards, drawn.GetReferenceReward().Name,
                                  [](const RewardItem& item) { return item.GetReferenceReward().Name; });
    drawn.Count = 1;
    if (pile == DroppedRewards.end()) DroppedRewards.push_back(drawn);
    else ++pile->Count;
  }
  return !DroppedRewards.empty();
}

std::vector<LootboxItem> LootboxDataSO::GenDroppedItems() const {
  std::vector<LootboxItem> dropped;
  // The roll writes into the entry, so it works on a copy and the table stays as it was.
  for (LootboxItem item : LootItems) {
    item.GenDrop();
    if (item.IsDropped) dropped.push_back(std::move(item));
  }
  return dropped;
}

void LootboxItem::RewardVariant::Describe(Type<RewardVariant>& type) {
  type.Field("Probability", &RewardVariant::Probability);
  type.Field("Count", &RewardVariant::Count);
  type.Field("UseRandomCount", &RewardVariant::UseRandomCount);
  type.Field("MinCount", &RewardVariant::MinCount);
  type.Field("MaxCount", &RewardVariant::MaxCount);
  type.Field("Reward", &RewardVariant::Reward);
}

// IsDropped and DroppedRewards are left out, as they are the outcome of a roll and not part of the
// table.
void LootboxItem::Describe(Type<LootboxItem>& type) {
  type.Field("UseDropChance", &LootboxItem::UseDropChance);
  type.Field("DropChance", &LootboxItem::DropChance);
  type.Field("BaseVariant", &LootboxItem::BaseVariant);
  type.Field("GiveEveryVariant", &LootboxItem::GiveEveryVariant);
  type.Field("Variants", &LootboxItem::Variants);
}

void LootboxDataSO::Describe(Type<LootboxDataSO>& type) {
  type.Base<ItemDataSO>();
  type.Field("BoxType", &LootboxDataSO::BoxType);
  type.Field("RewardData", &LootboxDataSO::RewardData);
  type.Field("OpenVideoClip", &LootboxDataSO::OpenVideoClip);
  type.Field("UnlockTime", &LootboxDataSO::UnlockTime);
  type.Field("OfflineCase", &LootboxDataSO::OfflineCase);
  type.Field("OpenNowPrice", &LootboxDataSO::OpenNowPrice);
  type.Field("LootItems", &LootboxDataSO::LootItems);
}
