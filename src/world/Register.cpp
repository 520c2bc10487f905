#include "Game.h"
#include "world/ShelterCameraConfiguration.h"

void RegisterWorld() {
  Types::Add<WayPoint, Shelter, ShelterCameraConfiguration, ShelterGhost>();
}
