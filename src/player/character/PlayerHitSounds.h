#pragma once

#include "Common.h"

class BodyHitSound;
class PlayerHumanoid;

// Lets every hit that reaches the player be heard, by the part that it struck.
class PlayerHitSounds : public Component {
 public:
  Ref<PlayerHumanoid> Player;
  Ref<BodyHitSound> HitController;

  static void Describe(Type<PlayerHitSounds>& type);

 protected:
  void OnCreate() override;
};
