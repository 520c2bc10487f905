#include "Game.h"

void RegisterStandins() {}
