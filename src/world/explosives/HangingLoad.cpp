/*
 * Drops a load onto the ExplosionPivot over several frames after the first hit, and calls Explode
 * when it lands.
 */
#include "world/explosives/HangingLoad.h"

void HangingLoad::ApplyDamage(DamageData) {
  if (std::exchange(_released, true)) return;
  StartRoutine(FallIE());
  ReleaseEvent.Raise();
}

Routine HangingLoad::FallIE() {
  constexpr float Gravity = 9.81f;
  const Vec3 ground = ExplosionPivot->Position();
  const float height = Load->Position().y - ground.y;
  for (float time = 0, fallen = 0; fallen < height;) {
    co_await NextFrame();
    time += Clock::GameStep();
    // Half of g times t squared: 4.905 after one second. The minimum ends the fall exactly on the
    // pivot; a load that starts no higher than it explodes without a fall.
    fallen = std::min(height, Gravity * time * time / 2);
    Load->SetPosition(ground + Vec3::Up * (height - fallen));
  }
  Explode();
}

void HangingLoad::Describe(Type<HangingLoad>& type) {
  type.Base<ExplodingObject>();
  type.Field("Load", &HangingLoad::Load);
  type.Field("ReleaseEvent", &HangingLoad::ReleaseEvent);
}
