#pragma once

#include "items/catalogue/ItemDataSO.h"

namespace GameRewards {

// One thing that the game hands out. Authored inside other assets, or as an asset of its own (RewardItemSO):
//
//   { "Purpose": "MONEY", "Icon": "ui/store/money-large", "Count": 250, "ItemType": "Currency", "CurrencyType": "Money" }
//   { "Purpose": "NEW WEAPON", "ItemType": "Item", "ItemRef": "items/weapons/boar", "ItemAction": "Unhide|Unlock|Buy" }
//   { "Purpose": "EXPERIENCE", "Count": 40, "ItemType": "Progress", "ProgressType": "UserExp" }
struct RewardData {
  enum class RewardTypes { None = 0, Currency = 1, Item = 2, Progress = 3 };
  enum class ProgressTypes { None = 0, UserExp = 1, BattlePassPoint = 2, Energy = 3 };
  enum class ItemActions { None = 0, Unhide = 2, Unlock = 4, Buy = 8, AddCount = 16, Custom = 32 };

  std::string Name, Description;
  std::string Purpose;  // the caption that players see
  bool CanIncrease = false;
  int Count = 0;  // of currency, items, experience, points or energy
  Ref<Texture> Icon;
  ItemRarityTypes RarityType = ItemRarityTypes::COMMON;  // for the frame, unless ItemRef has its own
  RewardTypes ItemType = RewardTypes::None;
  GamePurchases::CurrencyTypes CurrencyType = GamePurchases::CurrencyTypes::Money;
  ProgressTypes ProgressType = ProgressTypes::None;
  std::string ItemKey;  // counts when ItemRef is none
  Ref<ItemDataSO> ItemRef;
  ItemActions ItemAction = ItemActions::None;  // what is done with the item, all that are set
  std::string ItemCustomAction;                // for whoever grants it

  bool IsItemValid() const { return ItemRef || !ItemKey.empty(); }
  std::string GetItemKey() const { return ItemRef ? ItemRef->Key : ItemKey; }
  bool TryGetItemData(Ref<ItemDataSO>& item) const;

  static void Describe(Type<RewardData>& type);
};
constexpr auto EnumNames(RewardData::RewardTypes) {
  return std::to_array<EnumName>({{"None", 0}, {"Currency", 1}, {"Item", 2}, {"Progress", 3}});
}
constexpr auto EnumNames(RewardData::ProgressTypes) {
  return std::to_array<EnumName>({{"None", 0}, {"UserExp", 1}, {"BattlePassPoint", 2}, {"Energy", 3}});
}
constexpr auto EnumNames(RewardData::ItemActions) {
  return std::to_array<EnumName>(
      {{"None", 0}, {"Unhide", 2}, {"Unlock", 4}, {"Buy", 8}, {"AddCount", 16}, {"Custom", 32}});
}

class RewardItemSO : public DataAsset {
 public:
  RewardData Data;

  static void Describe(Type<RewardItemSO>& type);
};

// A reward as other assets hold it: one shared asset can be granted in different amounts.
struct RewardItem {
  Ref<RewardItemSO> Reference;
  RewardData ReferenceCustom;  // counts when Reference is none
  std::string Purpose;
  int Count = 0;

  const RewardData& GetReferenceReward() const { return Reference ? Reference->Data : ReferenceCustom; }
  RewardData GetReward() const;  // that one with the Purpose and Count given here

  static void Describe(Type<RewardItem>& type);
};

}  // namespace GameRewards
