#pragma once

#include "items/rewards/RewardData.h"

namespace engine {
class VideoClip;
}

// One entry of a case's loot table.
struct LootboxItem {
  struct RewardVariant {
    float Probability = 0;  // its weight among its siblings, 0 to 100
    int Count = 0;
    bool UseRandomCount = false;  // in place of Count: from MinCount up to, but not, MaxCount
    int MinCount = 0, MaxCount = 0;
    GameRewards::RewardItem Reward;

    static void Describe(Type<RewardVariant>& type);
  };

  bool UseDropChance = false;
  float DropChance = 0;           // 0 to 1
  RewardVariant BaseVariant;      // the reward when there are no variants
  bool GiveEveryVariant = false;  // as many draws among the variants as BaseVariant counts
  std::vector<RewardVariant> Variants;

  bool IsDropped = false;  // what the last roll gave
  std::vector<GameRewards::RewardItem> DroppedRewards;

  bool IsVariantsExists() const { return !Variants.empty(); }
  bool TryGenDrop();  // rolls it and fills DroppedRewards. The chance is a hundredth more than it says
  void GenDrop() { IsDropped = TryGenDrop(); }
  GameRewards::RewardItem GetNextReward() const;  // one draw among the variants, of which there must be some
  static GameRewards::RewardItem GetRewardFromVariant(const RewardVariant& variant);  // with its count drawn

  static void Describe(Type<LootboxItem>& type);
};

// A kind of case: how long it takes to unlock, what opening it at once costs, and what may be inside.
//
// A case is handed out like any other reward, from any scene, and the menu offers it for a slot:
//   { "Reference": "items/rewards/case-field", "Purpose": "RARE CASE", "Count": 1 }
class LootboxDataSO : public ItemDataSO {
 public:
  std::string BoxType = "CASE";  // its label on the opening screen
  GameRewards::RewardData RewardData;
  Ref<engine::VideoClip> OpenVideoClip;  // played when it is opened; may be none
  int64_t UnlockTime = 0;                // seconds
  bool OfflineCase = false;              // its time runs by the device's clock, not the network's
  GamePurchases::PriceItem OpenNowPrice;
  std::vector<LootboxItem> LootItems;

  std::string GetName() const { return NameOf(ShopData.RarityType); }  // "RARE"
  Color GetRarityColor() const { return ShopData.GetRarityColor(); }
  std::vector<LootboxItem> GenDroppedItems() const;  // rolls the table: copies of the entries that dropped

  static void Describe(Type<LootboxDataSO>& type);
};
