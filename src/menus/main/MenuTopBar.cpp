/*
 * Keeps the name and balances in step with the user's data while the bar is enabled. OnEnable
 * hooks into the wallet and the stats and fills the counters at once; after that a wallet update
 * counts them to the new values, and a stats change rewrites the name. OnDisable takes the same
 * two handlers off again.
 */
#include "menus/main/MenuTopBar.h"

#include "core/startup/AppContext.h"
#include "engine/ui/Text.h"
#include "items/energy/EnergySystem.h"
#include "items/profile/UserData.h"
#include "items/profile/UserStats.h"
#include "items/wallet/WalletManager.h"
#include "menus/main/MainMenuController.h"
#include "menus/widgets/Counters.h"

void MenuTopBar::Describe(Type<MenuTopBar>& type) {
  type.Field("MenuController", &MenuTopBar::MenuController);
  type.Field("NameView", &MenuTopBar::NameView);
  type.Field("MoneyCounter", &MenuTopBar::MoneyCounter);
  type.Field("GoldCounter", &MenuTopBar::GoldCounter);
  type.Field("EnergyCounter", &MenuTopBar::EnergyCounter);
  type.Operation("OnEnergyChanged", &MenuTopBar::OnEnergyChanged);
  type.Operation("ShowStore", &MenuTopBar::ShowStore);
  type.Operation("ShowStoreMoney", &MenuTopBar::ShowStoreMoney);
  type.Operation("ShowStoreGold", &MenuTopBar::ShowStoreGold);
}

void MenuTopBar::OnEnable() {
  if (!AppContext::Instance) return;
  const UserData& user = *AppContext::Instance->UserDataModule;
  user.Wallet->UpdateEvent.Add(this, &MenuTopBar::OnWalletChanged);
  user.Stats->StatsChangedEvent.Add(this, &MenuTopBar::ShowName);
  // The first fill isn't animated, or the balances would count each time the bar is enabled.
  ShowBalances(false);
}

void MenuTopBar::OnDisable() {
  if (!AppContext::Instance) return;
  const UserData& user = *AppContext::Instance->UserDataModule;
  // Wallet and stats are tested one by one, so if either is gone the other is still unhooked.
  if (user.Wallet) user.Wallet->UpdateEvent.Remove(this, &MenuTopBar::OnWalletChanged);
  if (user.Stats) user.Stats->StatsChangedEvent.Remove(this, &MenuTopBar::ShowName);
}

void MenuTopBar::OnWalletChanged(GamePurchases::TransactionData) { ShowBalances(true); }

// Needs a living AppContext and doesn't test for it; OnEnable does so before it hooks up or calls
// this.
void MenuTopBar::ShowBalances(bool animated) {
  const GamePurchases::WalletManager& wallet = *AppContext::Instance->UserDataModule->Wallet;
  MoneyCounter->SetValue(wallet.GetCount("money"), animated);
  GoldCounter->SetValue(wallet.GetCount("gold"), animated);
  ShowName();
}

void MenuTopBar::OnEnergyChanged() {
  if (!AppContext::Instance) return;
  if (EnergyCounter) EnergyCounter->SetValue(AppContext::Instance->UserDataModule->Energy->GetCount(), true);
  ShowName();
}

void MenuTopBar::ShowName() {
  // Markup typed into a name has to stay plain text here.
  NameView->Rich = false;  // whatever he calls himself
  NameView->SetText(AppContext::Instance->UserDataModule->Name);
}

void MenuTopBar::ShowStoreMoney() { MenuController->ShowStore(GamePurchases::CurrencyTypes::Money); }
void MenuTopBar::ShowStoreGold() { MenuController->ShowStore(GamePurchases::CurrencyTypes::Gold); }
