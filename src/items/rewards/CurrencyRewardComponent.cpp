/*
 * Pays a list of amounts into the player's wallet when a scene runs the Earn operation. Each entry
 * becomes a transaction of its own in its currency, and all carry the same placement.
 */
#include "items/rewards/CurrencyRewardComponent.h"

#include "core/startup/AppContext.h"
#include "items/profile/UserData.h"
#include "items/wallet/WalletManager.h"

void CurrencyRewardComponent::Earn() {
  if (Items.empty()) return;
  // A missing placement is logged but doesn't stop the payment. An empty list has already
  // returned, so it logs nothing.
  if (Placement.empty()) Log::Error("Placement is null", this);
  for (const Item& item : Items)
    AppContext::Instance->UserDataModule->Wallet->Earn(
        item.Count, GamePurchases::TransactionData::CreateEarn(item.CurrencyType, Placement));
}

void CurrencyRewardComponent::Item::Describe(Type<Item>& type) {
  type.Field("CurrencyType", &Item::CurrencyType);
  type.Field("Count", &Item::Count);
}

void CurrencyRewardComponent::Describe(Type<CurrencyRewardComponent>& type) {
  type.Field("Placement", &CurrencyRewardComponent::Placement);
  type.Field("Items", &CurrencyRewardComponent::Items);
  type.Operation("Earn", &CurrencyRewardComponent::Earn);
}
