#include "progression/battlepass/BattlePassManager.h"

namespace BattlePassModule {

using Vask::PurchasesSystem::IPurchasesManager;
using Vask::PurchasesSystem::PurchaseActionTypes;

void BattlePassManager::Init(Ref<AppDataStorage> storage, Ref<IPurchasesManager> purchasesManager) {
  _storage = storage;
  _purchases = purchasesManager;
  IPurchasesManager::PurchaseEvent.Add(this, &BattlePassManager::OnPurchase);
  _storage->Loaded.Add(this, [this](const AppData&) { ReloadFromStorage(true); });
  ReloadFromStorage(true);
}

void BattlePassManager::ReloadFromStorage(bool canCreateDefault) {
  if (!_storage || !BattlePassConfig) return;
  const std::optional<BattlePassData>& saved = _storage->Data().BattlePass;
  bool isNew = !saved || saved->Key != BattlePassConfig->DefaultData.Key;
  if (isNew) {
    if (!canCreateDefault) return;
    _storage->Edit([this](AppData& data) { data.BattlePass = BattlePassConfig->DefaultData; });
    _storage->Save();
  }
  _ownPass = std::make_unique<BattlePass>(*_storage->Data().BattlePass, BattlePassConfig.Get());
  ActiveBattlePass = _ownPass.get();
  ActiveBattlePass->SetPurchased(IsPurchased());
  ActiveBattlePass->ChangedEvent.Add(this, &BattlePassManager::OnChanged);
  ActiveBattlePass->OpenRewardEvent.Add(this, [this](std::string text) { OpenRewardEvent.Raise(text); });
  if (isNew) NewLoadedEvent.Raise();
  UpdateEvent.Raise();
}

bool BattlePassManager::IsPurchased() const { return _purchases->IsPurchased(BattlePassConfig->DefaultData.Key); }

void BattlePassManager::Save() {
  if (!_storage || !ActiveBattlePass) return;
  _storage->Edit([this](AppData& data) { data.BattlePass = ActiveBattlePass->GetData(); });
  _storage->Save();
}

void BattlePassManager::OnChanged() {
  Save();
  UpdateEvent.Raise();
}

void BattlePassManager::OnPurchase(std::string key, PurchaseActionTypes) {
  if (ActiveBattlePass && key == BattlePassConfig->DefaultData.Key) ActiveBattlePass->SetPurchased(IsPurchased());
}

void BattlePassManager::Describe(Type<BattlePassManager>& type) {
  type.Field("BattlePassConfig", &BattlePassManager::BattlePassConfig);
  type.Field("NewLoadedEvent", &BattlePassManager::NewLoadedEvent);
  type.Field("UpdateEvent", &BattlePassManager::UpdateEvent);
  type.Field("OpenRewardEvent", &BattlePassManager::OpenRewardEvent);
}

}  // namespace BattlePassModule
