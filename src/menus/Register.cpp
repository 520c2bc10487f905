#include "Game.h"
#include "menus/loading/LoadingScreen.h"
#include "menus/map/LocationsController.h"
#include "menus/options/GameOptionsDialog.h"
#include "menus/options/ReviewController.h"
#include "menus/widgets/ButtonClickSound.h"
#include "menus/widgets/CanvasGroupFader.h"
#include "menus/widgets/ClockText.h"
#include "menus/widgets/PopupCaller.h"
#include "menus/widgets/PulseScaleEffect.h"

void RegisterMenus() {
  Types::Add<ClockText, LocationsController, PulseScaleEffect>();
  Types::Add<ButtonClickSound, CanvasGroupFader, GameOptionsDialog, LoadingScreen, PopupCaller>();
  Types::Add<ReviewController, ReviewControllerTS, PrivacyPolicyCaller>();
}
