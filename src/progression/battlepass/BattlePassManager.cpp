/*
 * Ties a BattlePass, which holds the progress, to the player's storage, purchases and rewards.
 * Init comes first, since it sets the storage and the purchases manager that the rest relies on.
 * ReloadFromStorage then builds a pass from the stored data and hooks its events to this class.
 * From there control comes back through those events: a change is saved and then announced, and a
 * taken reward is applied, equipped if its tier asks for it, and shown in a dialog. Each later
 * load of the storage builds the pass anew.
 */
#include "progression/battlepass/BattlePassManager.h"

#include "core/startup/AppContext.h"
#include "items/equipment/PlayerEquipment.h"
#include "items/profile/UserData.h"
#include "items/rewards/RewardDataApplyer.h"
#include "menus/dialogs/RewardsDialog.h"
#include "weapons/base/WeaponDataSO.h"

namespace BattlePassModule {

using GameRewards::RewardData;
using Vask::PurchasesSystem::IPurchasesManager;
using Vask::PurchasesSystem::PurchaseActionTypes;

Ref<BattlePassManager> BattlePassManager::OfPlayer() {
  if (!AppContext::Instance || !AppContext::Instance->UserDataModule) return nullptr;
  return AppContext::Instance->UserDataModule->GetBattlePassManager;
}

// Both references are set before the first reload, because that reload already asks IsPurchased.
// The Loaded handler repeats it whenever the storage is loaded again.
void BattlePassManager::Init(Ref<AppDataStorage> storage, Ref<IPurchasesManager> purchasesManager) {
  _storage = storage;
  _purchases = purchasesManager;
  IPurchasesManager::PurchaseEvent.Add(this, &BattlePassManager::OnPurchase);
  _storage->Loaded.Add(this, [this](const AppData&) { ReloadFromStorage(true); });
  ReloadFromStorage(true);
}

void BattlePassManager::ReloadFromStorage(bool canCreateDefault) {
  if (!_storage || !BattlePassConfig) return;
  const std::string& season = BattlePassConfig->DefaultData.Key;
  const std::optional<BattlePassData>& saved = _storage->Data().BattlePass;
  // An empty key gets the current season's before the comparison below, so the pass counts as this
  // season's and isn't replaced by a default one.
  if (saved && saved->Key.empty()) {  // it couldn't be read, and he keeps his steps
    _storage->Edit([&](AppData& data) { data.BattlePass->Key = season; });
    _storage->Save();
  }
  bool isNew = !saved || saved->Key != season;
  if (isNew) {
    // Leaving here keeps whatever pass was active before, and raises no event.
    if (!canCreateDefault) return;
    _storage->Edit([this](AppData& data) { data.BattlePass = BattlePassConfig->GetDefaultDataCopy(); });
    _storage->Save();
  }
  _ownPass = std::make_unique<BattlePass>(*_storage->Data().BattlePass, BattlePassConfig.Get());
  ActiveBattlePass = _ownPass.get();
  // The flag is set before OnChanged is hooked up, so that taking over the saved pass doesn't
  // itself lead to a save.
  ActiveBattlePass->SetPurchased(IsPurchased());
  ActiveBattlePass->ChangedEvent.Add(this, &BattlePassManager::OnChanged);
  ActiveBattlePass->OpenRewardEvent.Add(this, [this](std::string text) { OpenRewardEvent.Raise(text); });
  ActiveBattlePass->TakeRewardEvent.Add(this, &BattlePassManager::OnTakeReward);
  // Raised only once the new pass is active and its handlers are in place, so a listener can
  // already use it and its changes are saved.
  if (isNew) NewLoadedEvent.Raise();
  UpdateEvent.Raise();
}

// The bound is included: with UnlockLevelIndex 5, index 5 is unlocked and 4 isn't. Without a
// config it stays locked.
bool BattlePassManager::IsUnlocked(int levelIndex) const {
  return BattlePassConfig && levelIndex >= BattlePassConfig->UnlockLevelIndex;
}

bool BattlePassManager::IsPurchased() const { return _purchases->IsPurchased(BattlePassConfig->DefaultData.Key); }

void BattlePassManager::Save() {
  if (!_storage || !ActiveBattlePass) return;
  _storage->Edit([this](AppData& data) { data.BattlePass = ActiveBattlePass->GetData(); });
  _storage->Save();
}

// The save comes first, so listeners of UpdateEvent find the storage already up to date.
void BattlePassManager::OnChanged() {
  Save();
  UpdateEvent.Raise();
}

// Whatever the action was, ownership is asked anew, so the pass follows the purchases manager and
// not the event. Keys of other products are ignored.
void BattlePassManager::OnPurchase(std::string key, PurchaseActionTypes) {
  if (ActiveBattlePass && key == BattlePassConfig->DefaultData.Key) ActiveBattlePass->SetPurchased(IsPurchased());
}

// Does nothing for a reward that isn't an item, an item that can't be found, one that isn't a
// weapon, or a weapon without a slot.
static void EquipIfWeapon(const RewardData& reward) {
  Ref<ItemDataSO> item;
  if (reward.ItemType != RewardData::RewardTypes::Item || !reward.TryGetItemData(item)) return;
  const auto* weapon = dynamic_cast<const WeaponDataSO*>(item.Get());
  if (weapon && weapon->AllowedSlot != EquipmentSlotTypes::None)
    AppContext::Instance->UserDataModule->Equipment->SetItemToSlot(weapon->Key, weapon->AllowedSlot);
}

void BattlePassManager::OnTakeReward(std::string itemKey, RewardIndexs index, std::string placement) {
  const auto& items = BattlePassConfig->Items;
  auto found = std::ranges::find_if(items, [&](Ref<BattlePassItemSO> item) { return item && item->Key == itemKey; });
  if (found == items.end()) return Log::Error(format("Item {} not found in config", itemKey), this);
  if (index != RewardIndexs::Free && index != RewardIndexs::Prem) return;
  const BattlePassItemSO& item = **found;
  const bool premium = index == RewardIndexs::Prem;
  // Fetched once, so that the reward applied, equipped and shown is the same one.
  const RewardData reward = (premium ? item.PremReward : item.FreeReward).GetReward();
  GameRewards::RewardDataApplyer::ApplyReward(reward, placement);
  if (premium ? item.PremAutoEquip : item.FreeAutoEquip) EquipIfWeapon(reward);
  RewardsDialog::Open(RewardsDialogAsset, {reward});
}

void BattlePassManager::Describe(Type<BattlePassManager>& type) {
  type.Field("BattlePassConfig", &BattlePassManager::BattlePassConfig);
  type.Field("RewardsDialogAsset", &BattlePassManager::RewardsDialogAsset);
  type.Field("NewLoadedEvent", &BattlePassManager::NewLoadedEvent);
  type.Field("UpdateEvent", &BattlePassManager::UpdateEvent);
  type.Field("OpenRewardEvent", &BattlePassManager::OpenRewardEvent);
}

}  // namespace BattlePassModule
