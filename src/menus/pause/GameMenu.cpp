/*
 * Pauses a level while the player is asked whether to leave it. HomeClick takes the pause and
 * starts loading the dialog; Resume gives the pause back, whether loading failed, the level ended
 * first or the dialog is done with. The end of a level can fall before, during or after the
 * loading, so a flag is kept for it. The second component carries out the answer.
 */
#include "menus/pause/GameMenu.h"

#include "core/events/GameEvents.h"
#include "core/screens/DialogPopupBuilder.h"
#include "core/startup/AppContext.h"
#include "core/startup/GameConfig.h"
#include "missions/level/LevelManager.h"

using Vask::UISystem::DialogPopup;

void GameMenu::Describe(Type<GameMenu>& type) {
  type.Field("HomeButton", &GameMenu::HomeButton);
  type.Field("LeaveLevelDialog", &GameMenu::LeaveLevelDialog);
  type.Operation("HomeClick", &GameMenu::HomeClick);
}

void GameMenu::OnCreate() {
  if (HomeButton)
    HomeButton->SetActive(AppContext::Instance && AppContext::Instance->GameConfigModule->CanReturnToMenu());
  engine::Assets::Load<Object>(LeaveLevelDialog.Key);  // now, so that no file is read in the middle of a fight
  GameEvents::WinLevel.Add(this, &GameMenu::OnLevelEnded);
  GameEvents::FailLevel.Add(this, &GameMenu::OnLevelEnded);
}

void GameMenu::HomeClick() {
  // The order matters: after the level's end the first test returns before the exchange can mark a
  // dialog as there.
  if (_levelEnded || std::exchange(_dialogExists, true)) return;
  GameTime::AddPauseRequest(&_pauseRequest);  // at once: what he does next is no longer meant for the level
  // Loading can outlast this menu, so the callbacks check the reference before they use it.
  Ref<GameMenu> self = this;
  Vask::UISystem::DialogPopupBuilder::TryBuildAsync(
      LeaveLevelDialog, nullptr,
      [self](bool, DialogPopup* dialog) {
        if (self) self->OnDialogLoaded(dialog);
      },
      [self] {
        if (self) self->Resume();
      });
}

void GameMenu::OnDialogLoaded(DialogPopup* dialog) {
  // The level ended while the dialog was loading: it is dropped unseen, and the pause taken by
  // HomeClick is released.
  if (dialog && _levelEnded) dialog->Destroy();
  if (!dialog || _levelEnded) return Resume();
  _dialog = dialog;
  dialog->Show();
}

void GameMenu::OnLevelEnded() {
  // If the dialog is still loading there is nothing to hide yet, and OnDialogLoaded goes by this
  // flag instead.
  _levelEnded = true;
  if (_dialog) _dialog->Hide();
}

void GameMenu::Resume() {
  GameTime::RemovePauseRequest(&_pauseRequest);
  _dialogExists = false;
}

void ExitLevelDialog::Describe(Type<ExitLevelDialog>& type) {
  type.Field("Dialog", &ExitLevelDialog::Dialog);
  type.Operation("ExitClick", &ExitLevelDialog::ExitClick);
  type.Operation("ContinueClick", &ExitLevelDialog::ContinueClick);
}

void ExitLevelDialog::ExitClick() {
  Dialog->Hide();
  // Without a current level the click just closes the dialog.
  if (LevelManager::Current) LevelManager::Current->LeaveLevel();
}

void ExitLevelDialog::ContinueClick() { Dialog->Hide(); }
