#include "menus/main/MenuTopBar.h"

#include "core/startup/AppContext.h"
#include "items/profile/UserData.h"
#include "items/wallet/WalletManager.h"
#include "menus/widgets/Counters.h"

void MenuTopBar::Describe(Type<MenuTopBar>& type) {
  type.Field("MoneyCounter", &MenuTopBar::MoneyCounter);
  type.Field("GoldCounter", &MenuTopBar::GoldCounter);
}

void MenuTopBar::OnCreate() {
  if (!AppContext::Instance) return;
  AppContext::Instance->UserDataModule->Wallet->UpdateEvent.Add(this, [this](const GamePurchases::TransactionData&) {
    if (EnabledAndActive()) ShowBalances(true);
  });
}

void MenuTopBar::ShowBalances(bool animated) {
  if (!AppContext::Instance) return;
  MoneyCounter->SetValue(AppContext::Instance->UserDataModule->Wallet->GetCount("money"), animated);
  GoldCounter->SetValue(AppContext::Instance->UserDataModule->Wallet->GetCount("gold"), animated);
}
