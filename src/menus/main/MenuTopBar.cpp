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
  type.Field("LevelView", &MenuTopBar::LevelView);
  type.Field("MoneyCounter", &MenuTopBar::MoneyCounter);
  type.Field("GoldCounter", &MenuTopBar::GoldCounter);
  type.Field("EnergyCounter", &MenuTopBar::EnergyCounter);
  type.Operation("OnEnergyChanged", &MenuTopBar::OnEnergyChanged);
  type.Operation("ShowStore", &MenuTopBar::ShowStore);
  type.Operation("ShowStoreMoney", &MenuTopBar::ShowStoreMoney);
  type.Operation("ShowStoreGold", &MenuTopBar::ShowStoreGold);
}

void MenuTopBar::OnCreate() {
  if (!AppContext::Instance) return;
  UserData& user = *AppContext::Instance->UserDataModule;
  user.Wallet->UpdateEvent.Add(this, [this](const GamePurchases::TransactionData&) { _isBehind = true; });
  user.Stats->StatsChangedEvent.Add(this, [this] {
    if (EnabledAndActive()) ShowName();
  });
}

void MenuTopBar::OnFrame() {
  if (_isBehind && !HiddenPrize::Any()) ShowBalances(true);
}

void MenuTopBar::ShowBalances(bool animated) {
  _isBehind = false;
  if (!AppContext::Instance) return;
  MoneyCounter->SetValue(AppContext::Instance->UserDataModule->Wallet->GetCount("money"), animated);
  GoldCounter->SetValue(AppContext::Instance->UserDataModule->Wallet->GetCount("gold"), animated);
  ShowName();
}

void MenuTopBar::OnEnergyChanged() {
  if (!AppContext::Instance) return;
  if (EnergyCounter) EnergyCounter->SetValue(AppContext::Instance->UserDataModule->Energy->GetCount(), true);
  ShowName();
}

void MenuTopBar::ShowName() {
  NameView->Rich = false;  // whatever he calls himself
  const UserData& user = *AppContext::Instance->UserDataModule;
  NameView->SetText(user.Name);
  if (LevelView) LevelView->SetText(format("LEVEL {}", user.Stats->Level() + 1));
}

void MenuTopBar::ShowStoreMoney() { MenuController->ShowStore(GamePurchases::CurrencyTypes::Money); }
void MenuTopBar::ShowStoreGold() { MenuController->ShowStore(GamePurchases::CurrencyTypes::Gold); }
