/*
 * Turns rewards as assets hold them into rewards that can be granted or shown. A RewardItem picks
 * the shared asset or its own custom reward and lays its caption and amount over it, while a
 * RewardData finds its item by reference or by key. The Describe methods register the fields.
 */
#include "items/rewards/RewardData.h"

#include "items/catalogue/ItemsRepository.h"

namespace GameRewards {

bool RewardData::TryGetItemData(Ref<ItemDataSO>& item) const {
  // A set ItemRef wins, and the repository is then not asked. The caller's item is overwritten
  // even when the search fails.
  item = ItemRef;
  return item || ItemsRepository::GetFromKey(ItemKey, item);
}

RewardData RewardItem::GetReward() const {
  // This must be a copy: the reference may point into a shared asset, and writing there would
  // change the reward for its other holders.
  RewardData reward = GetReferenceReward();
  reward.Purpose = Purpose;
  // The holder's Count replaces the other even when it is 0: a shared reward of 250 held with 0
  // gives 0.
  reward.Count = Count;
  return reward;
}

void RewardData::Describe(Type<RewardData>& type) {
  type.Field("Name", &RewardData::Name);
  type.Field("Description", &RewardData::Description);
  type.Field("Purpose", &RewardData::Purpose);
  type.Field("CanIncrease", &RewardData::CanIncrease);
  type.Field("Count", &RewardData::Count);
  type.Field("Icon", &RewardData::Icon);
  type.Field("RarityType", &RewardData::RarityType);
  type.Field("ItemType", &RewardData::ItemType);
  type.Field("CurrencyType", &RewardData::CurrencyType);
  type.Field("ProgressType", &RewardData::ProgressType);
  type.Field("ItemKey", &RewardData::ItemKey);
  type.Field("ItemRef", &RewardData::ItemRef);
  type.Field("ItemAction", &RewardData::ItemAction);
  type.Field("ItemCustomAction", &RewardData::ItemCustomAction);
}

void RewardItemSO::Describe(Type<RewardItemSO>& type) { type.Field("Data", &RewardItemSO::Data); }

void RewardItem::Describe(Type<RewardItem>& type) {
  type.Field("Reference", &RewardItem::Reference);
  type.Field("ReferenceCustom", &RewardItem::ReferenceCustom);
  type.Field("Purpose", &RewardItem::Purpose);
  type.Field("Count", &RewardItem::Count);
}

}  // namespace GameRewards
