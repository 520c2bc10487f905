#pragma once

#include "core/save/AppDataStorage.h"
#include "items/ownership/IPurchasesManager.h"
#include "progression/battlepass/BattlePass.h"

namespace BattlePassModule {

// Keeps the season's pass: loads it, begins a new one with a new season, saves every change and pays its rewards. A
// claim and its reward are saved in one frame, and so in one write.
class BattlePassManager : public Component {
 public:
  Ref<BattlePassDataSO> BattlePassConfig;  // the current season; without one there is no pass
  AssetReference RewardsDialogAsset;
  Ref<BattlePass> ActiveBattlePass;  // none before Init

  SceneEvent<> NewLoadedEvent;  // a season began
  SceneEvent<> UpdateEvent;
  SceneEvent<std::string> OpenRewardEvent;

  static Ref<BattlePassManager> OfPlayer();  // none until his profile is there

  void Init(Ref<AppDataStorage> storage, Ref<Vask::PurchasesSystem::IPurchasesManager> purchasesManager);
  // Takes the saved pass. When it belongs to another season, or there is none, a new one begins, if it may.
  void ReloadFromStorage(bool canCreateDefault);
  bool IsUnlocked(int levelIndex) const;  // for a player whose next level has that number
  bool IsPurchased() const;               // the season's premium pass is owned
  void Save();

  static void Describe(Type<BattlePassManager>& type);

 private:
  void OnPurchase(std::string key, Vask::PurchasesSystem::PurchaseActionTypes action);
  void OnChanged();
  void OnTakeReward(std::string itemKey, RewardIndexs index, std::string placement);

  std::unique_ptr<BattlePass> _ownPass;
  Ref<AppDataStorage> _storage;
  Ref<Vask::PurchasesSystem::IPurchasesManager> _purchases;
};

}  // namespace BattlePassModule
