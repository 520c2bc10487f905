#include "Game.h"
#include "menus/LocationsController.h"
#include "menus/PulseScaleEffect.h"

void RegisterMenus() {
  Types::Add<LocationsController, PulseScaleEffect>();
}
