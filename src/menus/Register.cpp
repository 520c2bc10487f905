#include "Game.h"
#include "menus/ButtonClickSound.h"
#include "menus/CanvasGroupFader.h"
#include "menus/ClockText.h"
#include "menus/GameOptionsDialog.h"
#include "menus/LoadingScreen.h"
#include "menus/LocationsController.h"
#include "menus/PopupCaller.h"
#include "menus/PopupContainer.h"
#include "menus/PulseScaleEffect.h"

void RegisterMenus() {
  Types::Add<ClockText, LocationsController, PulseScaleEffect>();
  Types::Add<ButtonClickSound, CanvasGroupFader, GameOptionsDialog, LoadingScreen, PopupCaller, PopupContainer>();
}
