#pragma once

#include "weapons/guns/Weapon_Rifle.h"
#include "weapons/guns/Weapon_Shotgun.h"

// Lets the shots of the gun beside it pass some layers. Raiders stand behind each other in a narrow lane, and would
// else do the player's work.
class ShotMaskFilter : public Component {
 public:
  LayerMask Passes;

  static void Describe(Type<ShotMaskFilter>& type) { type.Field("Passes", &ShotMaskFilter::Passes); }

 protected:
  void OnStart() override {
    if (auto* gun = Get<Weapon_Rifle>()) gun->ShotMask.Bits &= ~Passes.Bits;
    if (auto* gun = Get<Weapon_ShotgunBase>()) gun->ShotMask.Bits &= ~Passes.Bits;
  }
};
