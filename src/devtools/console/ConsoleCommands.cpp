/*
 * Binds the names of console commands to functions that print, change or reset parts of the game,
 * such as adverts, the profile, locations, the running level and energy. Register passes each
 * function to DebugConsole along with a description and the names of its arguments. The profile
 * commands work on the modules of AppContext, which must exist by the time a command is called;
 * those for the level do nothing when no level runs. Input that is refused here is reported by
 * throwing std::invalid_argument.
 */
#include "devtools/console/ConsoleCommands.h"

#include "characters/combat/HumanoidWeaponsController.h"
#include "characters/humanoid/Humanoid.h"
#include "core/attention/AttentionController.h"
#include "core/save/AppDataMigrations.h"
#include "core/startup/AppContext.h"
#include "core/startup/GameConfig.h"
#include "devtools/console/ConsoleLog.h"
#include "devtools/console/DebugConsole.h"
#include "engine/data/Preferences.h"
#include "engine/render/renderers/Renderer.h"
#include "items/carried/Inventory.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/energy/EnergySystem.h"
#include "items/ownership/ItemAvailabilityService.h"
#include "items/profile/TextCr.h"
#include "items/profile/UserData.h"
#include "items/profile/UserStats.h"
#include "items/wallet/WalletManager.h"
#include "menus/map/LocationsController.h"
#include "menus/tutorials/TutorialObject.h"
#include "missions/adverts/AdsController.h"
#include "missions/adverts/InterstitialAdsController.h"
#include "missions/adverts/RewardedVideoController.h"
#include "missions/campaign/LocationsService.h"
#include "missions/level/LevelManager.h"
#include "player/character/PlayerHealth.h"
#include "player/character/PlayerHumanoid.h"
#include "progression/battlepass/BattlePassManager.h"
#include "progression/battlepass/BattlePass_Tutorial.h"
#include "progression/daily/DailyMissionsManager.h"
#include "progression/notifications/NextDayPushes.h"

using GamePurchases::TransactionData;

namespace {

constexpr size_t LongestExport = 1 << 20;  // letters; a save with everything in it has some ten thousand

// Neither of these checks for null, so a command that uses them can run only after the application
// has set up its context and modules.
UserData& User() { return *AppContext::Instance->UserDataModule; }
GameConfig& Config() { return *AppContext::Instance->GameConfigModule; }

// Export and import both fetch the password through here, so without one they stop with an
// exception before anything is printed or stored.
const std::string& ExportPassword() {
  if (ConsoleCommands::ExportPassword.empty()) throw std::invalid_argument("Password is empty");
  return ConsoleCommands::ExportPassword;
}

// --- application -----------------------------------------------------------------------------------------------------
void SkipRewardedVideos() { RewardedVideoController::SkipVideo = true; }
// No command sets this flag back, and the same goes for the one for rewarded videos.
void SkipInterstitials() { InterstitialAdsController::Skip = true; }

void PrintAdsInfo() {
  Log::Info(format("----AdsInfo----\n\n{}\n-----End-----", Config().Ads->InterstitialAds->GetInfo()));
}

void LoadScene(int index) {
  // A negative index is caught first, and the size is cast to int so that the comparison stays
  // signed. With five scenes, 0 to 4 are accepted.
  if (index < 0 || index >= int(Scenes::List().size())) throw std::invalid_argument("there is no such scene");
  Scenes::Load(index);
}

void PrintAttention() {
  auto word = [](bool value) { return value ? "True" : "False"; };
  const Ref<IAttentionRequest> current = AttentionController::Current;
  // The cast gives null both when there is no current request and when the request isn't a
  // component, so "null" is printed in either case.
  const auto* shown = dynamic_cast<const Component*>(current.Get());
  Log::Info(format(
      "----AttentionController----\nCurrent={}\nIsProcessing={}\nIsBusy={}\nIsPaused={}\nCount={}\n"
      "-----End-----",
      shown ? shown->Self()->Name : "null", word(AttentionController::IsProcessing), word(AttentionController::IsBusy),
      word(AttentionController::IsPaused), AttentionController::GetQueueCount()));
}

// This changes the loaded configuration object itself, and no command here turns it off again.
void RemindSoon() { Config().NextDayPush->DevMode = true; }

// --- tutorials -------------------------------------------------------------------------------------------------------
void SkipTutorial() {
  // The request at hand may be something other than a tutorial; the cast then gives null and
  // nothing is skipped.
  Ref<TutorialObject> tutorial = dynamic_cast<TutorialObject*>(AttentionController::Current.Get());
  if (!tutorial) return;
  tutorial->Complete();
  // Content that the tutorial's own settings would leave on the screen after completion is hidden
  // here.
  if (tutorial->Content && !tutorial->HideContentAfterComplete) tutorial->Content->SetActive(false);
}

void ShowShotgunTutorial() {
  for (TutorialObject* tutorial : Scenes::FindAll<TutorialObject>()) {
    // The loop doesn't stop at a match, so each tutorial found with this ID is activated.
    if (tutorial->ID != "BuyShotgunTutorial") continue;
    tutorial->DeleteKey();
    tutorial->Activate();
  }
}

// --- the player's profile --------------------------------------------------------------------------------------------
void AddExpirience(int exp) { User().Stats->AddExpirience(exp); }
// The level isn't stored directly: the experience is set to the amount that GetExpOfLevel gives
// for it.
void SetLevel(int level) { User().Stats->SetExpirience(User().Stats->GetExpOfLevel(level)); }
void AddMoney(int count) { User().Wallet->AddSystem("money", count); }
void AddGold(int count) { User().Wallet->AddSystem("gold", count); }

void PrintUserInfo() {
  const GamePurchases::WalletManager& wallet = *User().Wallet;
  std::string text = format("----UserInfo----\n  #Game\nGlobalLevelIndex = {}\n  #Currency\n",
                            LocationsService::GetGlobalLevelIndex());
  // Without currency data this part of the text stays empty, and the statistics are printed all
  // the same.
  if (wallet.CurrencyData)
    for (const auto& currency : wallet.CurrencyData->Items)
      text += format("{} = {}\n", currency.Id, wallet.GetCount(currency.Id));
  Log::Info(text + format("\n  #Stats\nExpirience = {}\nLevel = {}\n-----End-----", User().Stats->Expirience(),
                          User().Stats->Level()));
}

void ExportUserData() {
  // This is the save as it lies in the preferences, not the live UserData, so changes that haven't
  // been saved yet are missing from it.
  std::string save = engine::Preferences::GetText("user_data");
  // The password is asked for while the text is being built. If there is none, the exception comes
  // before the plain JSON is printed, too.
  ConsoleLog::PrintLocal(format("----UserSave----\n #JSON\n{}\n #BIN\n{}\n-----End-----", save,
                                TextCr::EncryptToBase64(save, ExportPassword())));
}

void ImportUserData(std::string data) {
  // The limit is 1048576 letters, tested before any work is spent on deciphering.
  if (data.size() > LongestExport) throw std::invalid_argument("this is too long to be a save");
  // The password must be the one that the text was exported with.
  std::string save = TextCr::DecryptFromBase64(data, ExportPassword());
  // One wrong password in 256 deciphers to nonsense without a complaint: Import reads the text before it stores it.
  AppContext::Instance->UserStorage->Import(save, &AppDataMigrations::Migrate);
  // The steps depend on their order: an exception in deciphering or importing leaves this print
  // and the change of scene undone. Loading the menu comes last, so that its scene starts with the
  // imported data.
  ConsoleLog::PrintLocal(save);
  Scenes::Load("MainMenu");
}

// --- purchases, locations --------------------------------------------------------------------------------------------
void DeletePurchases() {
  // Sell is called for each item of the source list, whether the player has it or not. Without a
  // list nothing happens.
  if (const ItemsListSO* list = ItemsRepository::GetSourceList())
    for (ItemDataSO* item : list->GetItemsOfType<ItemDataSO>()) ItemsRepository::Availability->Sell(item);
}

// Opening a location means completing all levels of its missions, and closing it means resetting
// them; there is no separate mark for being open. An index outside the list throws, while a
// location that is missing or always locked is passed over in silence.
void SetLocationOpen(int index, bool open) {
  const LocationsDataSO* locations = LocationsService::GetLocationsData();
  if (!locations || index < 0 || index >= int(locations->Items.size()))
    throw std::invalid_argument("there is no such location");
  const LocationSO* location = locations->Items[size_t(index)].Location.Get();
  if (!location || location->AlwaysLocked) return;
  for (const LocationSO::MissionEntry& entry : location->Missions) {
    // An entry in the list may have no mission assigned.
    if (!entry.Mission) continue;
    if (open) LocationsService::CompleteAllMissionLevels(location, entry.Mission.Get());
    else LocationsService::ResetMission(location, entry.Mission.Get());
  }
  LocationsService::SetLocationCompletionHandled(location, false);  // its completion is announced anew
  // The map is refreshed only if the current scene has one.
  if (auto* map = Scenes::FindFirst<LocationsController>(true)) map->UpdateStates();
}

// The index always lies within the list here, so SetLocationOpen can't throw for it, and locations
// that are always locked don't end the loop. The map is refreshed after each location that was
// changed.
void SetAllLocationsOpen(bool open) {
  if (const LocationsDataSO* locations = LocationsService::GetLocationsData())
    for (size_t i = 0; i < locations->Items.size(); ++i) SetLocationOpen(int(i), open);
}
void OpenLocations() { SetAllLocationsOpen(true); }
void CloseLocations() { SetAllLocationsOpen(false); }
// If the selected index points at no location, SetLocationOpen throws, and the same holds for the
// reset below.
void CompleteSelectedLocation() { SetLocationOpen(LocationsController::SelectedLocationIndex(), true); }
void ResetSelectedLocation() { SetLocationOpen(LocationsController::SelectedLocationIndex(), false); }

// --- the level -------------------------------------------------------------------------------------------------------
void EndLevel(bool isWin) {
  // Ends the level through the manager's own EndLevel with a matching reason: true gives
  // LevelCompleted, false gives PlayerDead.
  if (LevelManager::Current)
    LevelManager::Current->EndLevel({isWin, isWin ? LevelEndReasons::LevelCompleted : LevelEndReasons::PlayerDead});
}

// --- battle pass, daily missions, energy -----------------------------------------------------------------------------
void AddPassPoints(int points) { User().GetBattlePassManager->ActiveBattlePass->AddPoints(points); }

// Points and rewards are reset by separate calls, and both are needed for the pass to start
// afresh.
void ResetPass() {
  User().GetBattlePassManager->ActiveBattlePass->ResetPoints();
  User().GetBattlePassManager->ActiveBattlePass->ResetRewards();
}

void ResetDailyMissions() { User().GetDailyMissionsManager->ResetAllProgress(); }
void RefreshDailyMissions() { User().GetDailyMissionsManager->Refresh(); }

void StartPassTutorial() {
  // The tutorial starts by having its object switched on. In a scene without one nothing happens.
  if (auto* tutorial = Scenes::FindFirst<BattlePassModule::BattlePass_Tutorial>(true))
    tutorial->Self()->SetActive(true);
}

// The transaction names "admin", which sets these points apart from energy gained in play.
void AddEnergy(int points) { User().Energy->Add(points, TransactionData::CreateEarn("energy", "admin")); }

void RemoveEnergy(int points) {
  User().Energy->Remove(points,
                        TransactionData::CreateSpend("energy", "remove", TransactionData::SpendActions::buy, "admin"));
}

void ResetEnergy() { User().Energy->ResetData(); }

}  // namespace

#ifdef SAVE_PASSWORD
// The build may supply the password by defining SAVE_PASSWORD, which has to be a string literal or
// something else that a std::string can be made from.
std::string ConsoleCommands::ExportPassword = SAVE_PASSWORD;
#else
// Without that definition the password starts out empty, and user.getdata and user.setdata throw
// until it is set.
std::string ConsoleCommands::ExportPassword;
#endif

// Changes only the weapon in the first slot, and only if it is a Weapon_Rifle; with an empty slot
// or another kind of item nothing happens. The level must have a player who controls a soldier,
// since neither is checked for null.
void ConsoleCommands::SetSuperWeapon() {
  if (!LevelManager::Current) return;
  const Humanoid& soldier = *LevelManager::Current->GetPlayer<PlayerHumanoid>()->Controlled;
  if (!soldier.Inventory->IsSlotContainsItem(0)) return;
  auto* rifle = soldier.Inventory->Slots[0].Item->Get<Weapon_Rifle>();
  if (!rifle) return;
  // Only this weapon's component is changed, so a rifle picked up or created later has its usual
  // damage until the command is given again.
  rifle->Damage = 1000;
  for (engine::Renderer* renderer : rifle->Self()->GetAllInChildren<engine::Renderer>(true))
    for (Material* material : renderer->OwnMaterials()) {
      // Both settings are needed for the glow: the keyword switches on emission in the shader, and
      // the colour, full red, is what it emits.
      material->EnableKeyword("_EMISSION");
      material->Set("_EmissionColor", Color{1, 0, 0, 1});
    }
  // There may be no ammunition entry for the rifle. It then keeps the damage and the glow, but its
  // magazines aren't made infinite.
  if (std::shared_ptr<AmmoEntry> magazines = soldier.WeaponController->GetAmmoEntry(rifle))
    magazines->SetInfinity(true);
}

void ConsoleCommands::SetOverHeal() {
  if (!LevelManager::Current) return;
  PlayerHealth& health = *LevelManager::Current->GetPlayer<PlayerHumanoid>()->HealthController;
  // The maximum is raised first, so that 10000 lies within it by the time the health is set.
  health.SetMaxHealth(10000);
  health.SetHealth(10000);
}

// The energy commands aren't among these: they have a Register of their own, which AdminPanel
// calls right after this one. It also sees to it that both run once for a panel, as nothing here
// guards against a second call.
void ConsoleCommands::Register() {
  RegApplication();
  RegTutorials();
  RegUserData();
  RegPurchases();
  RegLocations();
  RegGame();
  RegBattlePass();
}

void ConsoleCommands::RegApplication() {
  DebugConsole::Register("app.rewardskip", "Skip RewardVideo", &SkipRewardedVideos);
  DebugConsole::Register("app.interskip", "Skip Interstitial", &SkipInterstitials);
  // This binds a function of the service directly, as it needs no arguments and no checks.
  DebugConsole::Register("app.reset_level_counter", "Reset level counter", &LocationsService::ResetGlobalLevelIndex);
  DebugConsole::Register("ads.info", "Print AdsInfo", &PrintAdsInfo);
  // The names in braces stand for the function's parameters in their order, so they have to be
  // changed together with its signature.
  DebugConsole::Register("app.load", "Load Scene By Index", &LoadScene, {"scene_index"});
  DebugConsole::Register("app.attention", "Print AttentionController Debug", &PrintAttention);
  DebugConsole::Register("app.push_dev", "Enable dev mode for Next Day Push", &RemindSoon);
}

void ConsoleCommands::RegTutorials() {
  DebugConsole::Register("tutorial.skip", "Skip Active Tutorial", &SkipTutorial);
  DebugConsole::Register("tutorial.shotgun", "Show Buy Shotgun Tutorial", &ShowShotgunTutorial);
}

void ConsoleCommands::RegUserData() {
  DebugConsole::Register("user.add_exp", "Add User Expirience", &AddExpirience, {"exp"});
  DebugConsole::Register("user.set_level", "Set User Level", &SetLevel, {"level"});
  DebugConsole::Register("user.add_money", "Add Money", &AddMoney, {"count"});
  DebugConsole::Register("user.add_gold", "AddGold", &AddGold, {"count"});
  DebugConsole::Register("user.info", "Print user info", &PrintUserInfo);
  DebugConsole::Register("user.getdata", "Get UserData", &ExportUserData);
  DebugConsole::Register("user.setdata", "Import UserData", &ImportUserData, {"data"});
}

void ConsoleCommands::RegPurchases() {
  DebugConsole::Register("purchases.delete_items", "Delete Purchases", &DeletePurchases);
}

void ConsoleCommands::RegLocations() {
  // The index counts from 0 in the list of locations. With true the command completes the
  // location's missions, with false it resets them.
  DebugConsole::Register("locations.set_open", "Set Open Location", &SetLocationOpen, {"Index", "IsOpen"});
  DebugConsole::Register("locations.open_all", "Open All Locations", &OpenLocations);
  DebugConsole::Register("locations.close_all", "Close All Locations", &CloseLocations);
  DebugConsole::Register("locations.complete_selected", "Complete Selected", &CompleteSelectedLocation);
  DebugConsole::Register("locations.reset_selected", "Reset Selected", &ResetSelectedLocation);
}

void ConsoleCommands::RegGame() {
  // The argument decides the outcome: true wins the level, false loses it as if the player had
  // died.
  DebugConsole::Register("game.end", "End Level", &EndLevel, {"IsWin"});
  DebugConsole::Register("game.superweapon", "Set 1000 damage to main weapon", &SetSuperWeapon);
  DebugConsole::Register("game.overheal", "Set 10000 HP", &SetOverHeal);
}

void ConsoleCommands::RegBattlePass() {
  DebugConsole::Register("bp.add", "Add BattlePass Points", &AddPassPoints, {"points"});
  DebugConsole::Register("bp.reset", "Reset BattlePass", &ResetPass);
  DebugConsole::Register("dm.reset", "Reset Daily Missions", &ResetDailyMissions);
  DebugConsole::Register("bp.refresh", "Refresh Daily Missions", &RefreshDailyMissions);
  DebugConsole::Register("bp.turorial", "Start BattlePass Turotial", &StartPassTutorial);
}

// Add and remove each take a count of points and record a transaction, while reset calls ResetData
// without one.
void EnergySystem_ConsoleCommands::Register() {
  DebugConsole::Register("energy.add", "Add Energy Points", &AddEnergy, {"points"});
  DebugConsole::Register("energy.remove", "Remove Energy Points", &RemoveEnergy, {"points"});
  DebugConsole::Register("energy.reset", "Reset Energy Data", &ResetEnergy);
}
