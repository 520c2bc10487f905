#pragma once

#include "Common.h"

class PlayerCameraController;
class PlayerHealth;

// The player's character.
class PlayerHumanoid : public Component {
 public:
  Ref<PlayerHealth> HealthController;
  Ref<PlayerCameraController> PlayerCamera;  // may be none

  static void Describe(Type<PlayerHumanoid>& type);
};
