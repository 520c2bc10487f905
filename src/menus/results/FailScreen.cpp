/*
 * Grants what a loss pays, presents it, and passes the player's choice to the level manager. Show
 * fills _rewards, then ShowView resets the shared screen and ShowIE lays out the cards before the
 * buttons appear. PlayAgain and ReturnToMenu both go through TryLock, so one choice is carried out
 * for each showing.
 */
#include "menus/results/FailScreen.h"

#include "core/startup/AppContext.h"
#include "core/startup/GameConfig.h"
#include "engine/ui/widgets/Button.h"
#include "items/rewards/RewardDataApplyer.h"
#include "menus/main/MainMenuController.h"
#include "menus/results/RewardsBlockView.h"
#include "missions/level/LevelManager.h"
#include "missions/level/LevelResult.h"

void FailScreen::Describe(Type<FailScreen>& type) {
  type.Base<ResultScreen>();
  type.Field("Locker", &FailScreen::Locker);
  type.Field("DeadView", &FailScreen::DeadView);
  type.Field("OutOfAmmoView", &FailScreen::OutOfAmmoView);
  type.Field("RestartButton", &FailScreen::RestartButton);
  type.Field("MenuButton", &FailScreen::MenuButton);
  type.Field("OpensEquipment", &FailScreen::OpensEquipment);
  type.Operation("PlayAgain", &FailScreen::PlayAgain);
  type.Operation("ReturnToMenu", &FailScreen::ReturnToMenu);
  type.Operation("RemoveRewardsItems", &FailScreen::RemoveRewardsItems);
}

void FailScreen::OnCreate() {
  RestartButton->Click.Add(this, &FailScreen::PlayAgain);
  MenuButton->Click.Add(this, &FailScreen::ReturnToMenu);
}

void FailScreen::Show(const LevelResult& result) {
  // Any reason other than OutOfAmmo shows DeadView.
  bool outOfAmmo = result.Context.Reason == LevelEndReasons::OutOfAmmo;
  DeadView->SetActive(!outOfAmmo);
  OutOfAmmoView->SetActive(outOfAmmo);
  // Locker's active state is also the flag that TryLock tests, so it must be off before a choice
  // can be made.
  Locker->SetActive(false);
  _rewards = result.Rewards;
  // Each call of Show grants the rewards, so it must be called once for each loss.
  for (const GameRewards::RewardData& reward : _rewards)
    GameRewards::RewardDataApplyer::ApplyReward(reward, "fail_screen");
  // This comes before the routine starts, because ShowView stops all routines of this object. It
  // also sets _levelManager, without which TryLock refuses.
  ShowView();
  StartRoutine(ShowIE());
}

Routine FailScreen::ShowIE() {
  co_await PresentIE();
  // Settled while ControllsRoot is still hidden, so the button doesn't appear and vanish. Without
  // an AppContext it stays hidden.
  MenuButton->Self()->SetActive(AppContext::Instance && AppContext::Instance->GameConfigModule->CanReturnToMenu());
  ControllsRoot->SetActive(true);
}

bool FailScreen::TryLock() {
  if (!_levelManager || Locker->ActiveSelf()) return false;
  Locker->SetActive(true);
  return true;
}

void FailScreen::PlayAgain() {
  if (TryLock()) _levelManager->RestartLevel();
}

void FailScreen::ReturnToMenu() {
  if (!TryLock()) return;
  if (OpensEquipment) MainMenuController::RequestOpenEquipment();
  _levelManager->LeaveLevel();
}

void FailScreen::RemoveRewardsItems() { RewardsBlock->ClearItems(); }
