#pragma once

#include "core/time/GameTime.h"

namespace Vask::UISystem {
class DialogPopup;
}

// A level's pause: game time stands for exactly as long as the dialog is there that asks whether to leave. A level that
// ends just then takes the dialog with it.
class GameMenu : public Component {
 public:
  Ref<Object> HomeButton;  // off until the player may return to the menu; bind its click to HomeClick
  AssetReference LeaveLevelDialog;

  void HomeClick();  // nothing while the dialog is there or on its way, nor once the level has ended

  static void Describe(Type<GameMenu>& type);

 protected:
  void OnCreate() override;

 private:
  void OnLevelEnded();
  void OnDialogLoaded(Vask::UISystem::DialogPopup* dialog);
  void Resume();

  bool _dialogExists = false, _levelEnded = false;
  Ref<Vask::UISystem::DialogPopup> _dialog;
  GameTimePauseRequest _pauseRequest;
};

// The two answers of that dialog.
class ExitLevelDialog : public Component {
 public:
  Ref<Vask::UISystem::DialogPopup> Dialog;

  void ExitClick();  // to the menu; the level counts as neither won nor lost
  void ContinueClick();

  static void Describe(Type<ExitLevelDialog>& type);
};
