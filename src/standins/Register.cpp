#include "Game.h"
#include "standins/Standins.h"

void RegisterStandins() { Types::Add<StandinScript>(); }
