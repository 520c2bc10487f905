#include "devtools/console/ConsoleCommands.h"

#include <cstdlib>

#include "core/save/AppDataMigrations.h"
#include "core/startup/AppContext.h"
#include "devtools/console/ConsoleLog.h"
#include "devtools/console/DebugConsole.h"
#include "engine/data/Preferences.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/energy/EnergySystem.h"
#include "items/ownership/ItemAvailabilityService.h"
#include "items/profile/TextCr.h"
#include "items/profile/UserData.h"
#include "items/profile/UserStats.h"
#include "items/wallet/WalletManager.h"
#include "missions/campaign/LocationsService.h"
#include "progression/battlepass/BattlePassManager.h"
#include "progression/daily/DailyMissionsManager.h"

using GamePurchases::TransactionData;

namespace {

constexpr size_t LongestExport = 1 << 20;  // letters; a save with everything in it has some ten thousand

UserData& User() { return *AppContext::Instance->UserDataModule; }

std::string_view ExportPassword() {
  const char* password = std::getenv("GAME_SAVE_PASSWORD");
  if (!password || !*password) throw std::invalid_argument("Password is empty");
  return password;
}

void AddExpirience(int exp) { User().Stats->AddExpirience(exp); }
void SetLevel(int level) { User().Stats->SetExpirience(User().Stats->GetExpOfLevel(level)); }
void AddMoney(int count) { User().Wallet->AddSystem("money", count); }
void AddGold(int count) { User().Wallet->AddSystem("gold", count); }

void PrintUserInfo() {
  const GamePurchases::WalletManager& wallet = *User().Wallet;
  std::string text = format("----UserInfo----\n  #Game\nGlobalLevelIndex = {}\n  #Currency\n",
                            LocationsService::GetGlobalLevelIndex());
  if (wallet.CurrencyData)
    for (const auto& currency : wallet.CurrencyData->Items)
      text += format("{} = {}\n", currency.Id, wallet.GetCount(currency.Id));
  Log::Info(text + format("\n  #Stats\nExpirience = {}\nLevel = {}\n-----End-----", User().Stats->Expirience(),
                          User().Stats->Level()));
}

void ExportUserData() {
  std::string save = engine::Preferences::GetText("user_data");
  ConsoleLog::PrintLocal(format("----UserSave----\n #JSON\n{}\n #BIN\n{}\n-----End-----", save,
                                TextCr::EncryptToBase64(save, ExportPassword())));
}

void ImportUserData(std::string data) {
  if (data.size() > LongestExport) throw std::invalid_argument("this is too long to be a save");
  std::string save = TextCr::DecryptFromBase64(data, ExportPassword());
  // One wrong password in 256 deciphers to nonsense without a complaint: Import reads the text before it stores it.
  AppContext::Instance->UserStorage->Import(save, &AppDataMigrations::Migrate);
  ConsoleLog::PrintLocal(save);
  Scenes::Load("MainMenu");
}

void DeletePurchases() {
  if (const ItemsListSO* list = ItemsRepository::GetSourceList())
    for (ItemDataSO* item : list->GetItemsOfType<ItemDataSO>()) ItemsRepository::Availability->Sell(item);
}

void AddPassPoints(int points) { User().GetBattlePassManager->ActiveBattlePass->AddPoints(points); }

void ResetPass() {
  User().GetBattlePassManager->ActiveBattlePass->ResetPoints();
  User().GetBattlePassManager->ActiveBattlePass->ResetRewards();
}

void ResetDailyMissions() { User().GetDailyMissionsManager->ResetAllProgress(); }

void AddEnergy(int points) { User().Energy->Add(points, TransactionData::CreateEarn("energy", "admin")); }

void RemoveEnergy(int points) {
  User().Energy->Remove(points,
                        TransactionData::CreateSpend("energy", "remove", TransactionData::SpendActions::buy, "admin"));
}

void ResetEnergy() { User().Energy->ResetData(); }

}  // namespace

void ConsoleCommands::Register() {
  RegUserData();
  RegPurchases();
}

void ConsoleCommands::RegUserData() {
  DebugConsole::Register("user.add_exp", "Add User Expirience", &AddExpirience, {"exp"});
  DebugConsole::Register("user.set_level", "Set User Level", &SetLevel, {"level"});
  DebugConsole::Register("user.add_money", "Add Money", &AddMoney, {"count"});
  DebugConsole::Register("user.add_gold", "AddGold", &AddGold, {"count"});
  DebugConsole::Register("user.info", "Print user info", &PrintUserInfo);
  DebugConsole::Register("user.getdata", "Get UserData", &ExportUserData);
  DebugConsole::Register("user.setdata", "Import UserData", &ImportUserData, {"data"});
  DebugConsole::Register("bp.add", "Add BattlePass Points", &AddPassPoints, {"points"});
  DebugConsole::Register("bp.reset", "Reset BattlePass", &ResetPass);
  DebugConsole::Register("dm.reset", "Reset Daily Missions", &ResetDailyMissions);
}

void ConsoleCommands::RegPurchases() {
  DebugConsole::Register("purchases.delete_items", "Delete Purchases", &DeletePurchases);
}

void EnergySystem_ConsoleCommands::Register() {
  DebugConsole::Register("energy.add", "Add Energy Points", &AddEnergy, {"points"});
  DebugConsole::Register("energy.remove", "Remove Energy Points", &RemoveEnergy, {"points"});
  DebugConsole::Register("energy.reset", "Reset Energy Data", &ResetEnergy);
}
