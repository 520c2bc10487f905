#pragma once

#include "core/damage/DamageData.h"

class Weapon;

// Tells the player what his shots and grenades have done, in the frame in which they did it. Of all that happened in
// one frame only the best is told: a load of shot makes one sound, and a kill isn't a hit as well.
class HitConfirmation : public Component {
 public:
  SceneEvent<> HitEvent, HeadHitEvent, KillEvent;

  static void Describe(Type<HitConfirmation>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnLateFrame() override;

 private:
  enum class Result { None, Hit, HeadHit, Kill };

  void OnWeaponHit(Weapon* weapon, std::string shooter, DamageData damage);
  void OnActorDead(DamageData damage);

  Result _best = Result::None;
};
