/*
 * Opens scenes that hold reward modules and compares what they pay, written out as text. The kill
 * and headshot modules gather their counts from GameEvents while the scene is open, so the events
 * have to be raised after Scenes::Open. The plain module filters its configured items by what the
 * player already owns, which needs the running AppContext that Play brings up.
 */
#include "progression/levelend/DynamicRewardModules.h"

#include "core/events/GameEvents.h"
#include "core/startup/AppContext.h"
#include "items/ownership/PurchasesManager.h"
#include "tests/StartUp.h"

namespace {

template <class T>
std::string Pay(bool isWon) {
  // The list starts with one blank entry. A bare "nothing" therefore also proves that a module
  // empties the list when it pays nothing.
  std::vector<GameRewards::RewardData> rewards(1);
  std::string text = Scenes::FindFirst<T>()->TryGetRewards(isWon, rewards) ? "pays" : "nothing";
  for (const auto& reward : rewards) text += format(" {} for {}", reward.Count, reward.Purpose);
  return text;
}

TEST(RewardModules, CountKillsAndThePlayersHeadshotsWonOrLost) {
  Scenes::Open(
      R"({ "objects": [ { "components": [ { "type": "DynamicRewardModule_Kills", "Item": "items/rewards/money" },
    { "type": "DynamicRewardModule_Headshots", "Item": "items/rewards/money" } ] } ] })");
  EXPECT_EQ(Pay<DynamicRewardModule_Kills>(true), "nothing");
  // Of three hits two are the player's. Kills count whoever made them, 3 for 30, while headshots
  // count by SourceTag, 2 for 10.
  for (const char* source : {"Player", "Bot", "Player"}) {
    DamageData hit;
    hit.SourceTag = source;
    GameEvents::RaiseActorHeadshotted(hit);
    GameEvents::RaiseActorDead(hit);
  }
  EXPECT_EQ(Pay<DynamicRewardModule_Kills>(false), "pays 30 for 3 KILL");
  EXPECT_EQ(Pay<DynamicRewardModule_Headshots>(true), "pays 10 for 2 HEADSHOT");
}

TEST(RewardModules, AnOwnedItemIsNotOfferedAgain) {
  Play("MainMenu");
  AppContext::Instance->Purchases->Buy("Owned");
  // All three are configured alike except for key and action. Owning the item drops the entry that
  // would unlock or buy it, but not the one that adds to its count.
  Scenes::Open(R"({ "objects": [ { "components": [ { "type": "DynamicRewardModule", "RewardItems": [
    { "Count": 1, "Purpose": "owned", "ReferenceCustom": { "ItemType": "Item", "ItemKey": "Owned", "ItemAction": "Unlock|Buy" } },
    { "Count": 2, "Purpose": "more", "ReferenceCustom": { "ItemType": "Item", "ItemKey": "Owned", "ItemAction": "AddCount" } },
    { "Count": 3, "Purpose": "new", "ReferenceCustom": { "ItemType": "Item", "ItemKey": "New", "ItemAction": "Buy" } } ] } ] } ] })");
  EXPECT_EQ(Pay<DynamicRewardModule>(false), "nothing");
  EXPECT_EQ(Pay<DynamicRewardModule>(true), "pays 2 for more 3 for new");
  // With the check off the owned entry returns in its configured place.
  Scenes::FindFirst<DynamicRewardModule>()->IsPurchasedDetect = false;
  EXPECT_EQ(Pay<DynamicRewardModule>(true), "pays 1 for owned 2 for more 3 for new");
}

}  // namespace
