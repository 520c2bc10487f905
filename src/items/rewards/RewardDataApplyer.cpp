/*
 * Hands out rewards by routing each one by its type to the wallet, to the item's availability and
 * count, or to experience, battle pass points and energy. StillToGive prepares a list beforehand
 * by merging each entry with its shared reward and dropping the items that the player owns
 * already. ApplyReward doesn't make that check itself, so a caller has to filter first.
 */
#include "items/rewards/RewardDataApplyer.h"

#include "core/startup/AppContext.h"
#include "items/catalogue/EnumTools.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/energy/EnergySystem.h"
#include "items/equipment/PlayerEquipment.h"
#include "items/ownership/ItemAvailabilityService.h"
#include "items/ownership/PurchasesManager.h"
#include "items/profile/UserData.h"
#include "items/profile/UserStats.h"
#include "items/wallet/WalletManager.h"
#include "progression/battlepass/BattlePassManager.h"

namespace GameRewards {

using GamePurchases::TransactionData;

namespace {

// Null when the context or the profile isn't there yet. Callers then give nothing, and the log
// entry is the only trace.
UserData* Profile() {
  UserData* profile = AppContext::Instance ? AppContext::Instance->UserDataModule.Get() : nullptr;
  if (!profile) Log::Info("UserData not init");
  return profile;
}

}  // namespace

void RewardDataApplyer::ApplyReward(const RewardData& reward, std::string_view placement) {
  // Each case returns the result of a void call, so none runs on into the next.
  switch (reward.ItemType) {
    case RewardData::RewardTypes::None: return Log::Info("NoneType can't apply");
    case RewardData::RewardTypes::Currency: return ApplyCurrency(reward, placement);
    case RewardData::RewardTypes::Item: return ApplyItem(reward, placement);
    case RewardData::RewardTypes::Progress: return ApplyProgress(reward, placement);
  }
}

bool RewardDataApplyer::IsOwnedAlready(const RewardData& reward) {
  auto wants = [&](RewardData::ItemActions action) { return HasFlag(reward.ItemAction, action); };
  // An owned weapon with Unhide, Unlock and Buy counts as owned already. With AddCount set as well
  // it doesn't, since more pieces can still be added. The purchases are looked up last, so for
  // currency and progress the context isn't touched.
  return reward.ItemType == RewardData::RewardTypes::Item && wants(RewardData::ItemActions::Buy) &&
         !wants(RewardData::ItemActions::AddCount) && AppContext::Instance->Purchases->IsPurchased(reward.GetItemKey());
}

std::vector<RewardData> RewardDataApplyer::StillToGive(const std::vector<RewardItem>& items) {
  std::vector<RewardData> rewards;
  for (const RewardItem& item : items) rewards.push_back(item.GetReward());
  // Runs on the merged rewards, as the item and its actions come from the referenced reward. The
  // rest keep their order.
  std::erase_if(rewards, IsOwnedAlready);
  return rewards;
}

void RewardDataApplyer::ApplyCurrency(const RewardData& reward, std::string_view placement) {
  if (UserData* profile = Profile())
    profile->Wallet->Earn(reward.Count, TransactionData::CreateEarn(reward.CurrencyType, placement));
}

void RewardDataApplyer::ApplyItem(const RewardData& reward, std::string_view) {
  Ref<ItemDataSO> item;
  // An item that can't be found ends the whole reward, its count included, although adding a count
  // needs just the key.
  if (!reward.TryGetItemData(item)) return Log::Error("Item not found");
  auto wants = [&](RewardData::ItemActions action) { return HasFlag(reward.ItemAction, action); };
  Ref<ItemAvailabilityService> availability = ItemsRepository::Availability;
  // The actions are flags, so one reward can take several of these steps, in this order. Custom
  // has no step here.
  if (wants(RewardData::ItemActions::Unhide)) availability->SetVisible(item.Get(), true);
  if (wants(RewardData::ItemActions::Unlock)) availability->SetUnlocked(item.Get(), true);
  if (wants(RewardData::ItemActions::Buy)) availability->Buy(item.Get());
  if (wants(RewardData::ItemActions::AddCount)) ApplyItemCount(reward);
}

void RewardDataApplyer::ApplyItemCount(const RewardData& reward) {
  // The count is booked under the key of ItemRef, or under ItemKey when there is no reference.
  if (UserData* profile = Profile()) profile->Equipment->AddItemCount(reward.GetItemKey(), reward.Count, true);
}

void RewardDataApplyer::ApplyProgress(const RewardData& reward, std::string_view placement) {
  UserData* profile = Profile();
  if (!profile) return;
  switch (reward.ProgressType) {
    case RewardData::ProgressTypes::None: return;
    case RewardData::ProgressTypes::UserExp:
      profile->Stats->AddExpirience(reward.Count);
      // AddExpirience leaves its change for the next save, so the save is asked for here.
      return AppContext::Instance->UserStorage->Save();
    case RewardData::ProgressTypes::BattlePassPoint:
      // Without an active pass the points are not kept for later; the error is logged and they are
      // gone.
      if (Ref<BattlePassModule::BattlePass> pass = profile->GetBattlePassManager->ActiveBattlePass)
        return pass->AddPoints(reward.Count);
      return Log::Error("There is no battle pass that could take the points");
    case RewardData::ProgressTypes::Energy:
      // The transaction carries the reward's CurrencyType, which is Money unless the asset sets
      // another.
      return profile->Energy->Add(reward.Count, TransactionData::CreateEarn(reward.CurrencyType, placement));
  }
}

}  // namespace GameRewards
