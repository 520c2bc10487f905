/*
 * Declares the player's component, which holds a reference to his health.
 */
#pragma once

#include "Common.h"

class PlayerHealth;

// The player's character.
class PlayerHumanoid : public Component {
 public:
  Ref<PlayerHealth> HealthController;

  static void Describe(Type<PlayerHumanoid>& type);
};
