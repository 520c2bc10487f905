#include "progression/cases/LootboxDataSO.h"

void LootboxItem::RewardVariant::Describe(Type<RewardVariant>& type) {
  type.Field("Probability", &RewardVariant::Probability);
  type.Field("Count", &RewardVariant::Count);
  type.Field("UseRandomCount", &RewardVariant::UseRandomCount);
  type.Field("MinCount", &RewardVariant::MinCount);
  type.Field("MaxCount", &RewardVariant::MaxCount);
  type.Field("Reward", &RewardVariant::Reward);
}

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
