#pragma once

#include "core/control/RoutineSlot.h"
#include "enemies/machines/Machine.h"
#include "engine/render/pipeline/Preloader.h"

namespace engine {
class AudioClip;
class AudioSource;
}  // namespace engine

// An unmanned gun that doesn't aim: while it is switched on it sweeps from side to side in bursts, and holds still in
// the pauses between them. Its stand sets how far.
//
// content/templates/enemy/turret.json is a whole one.
class AutoTurret : public Machine, public engine::IChangesLooks {
 public:
  float AnglePerSecond = 100;
  float ShootTime = 5, ShootTimeRandom = 1;  // seconds, and how many more or fewer by chance
  float StopTime = 5, StopTimeRandom = 1;

  // --- when it is destroyed; each may be none ---
  Ref<engine::Renderer> Body;                                       // turns grey
  float ExplosionVelocity = 2, ExplosionMaxRotationVelocity = 100;  // unused
  Ref<Object> ExplosionPoint, ExplosionEffect;                      // a template, and where it is made
  Ref<Object> FireEffect;                                           // is switched on
  Ref<engine::AudioClip> ExplosionSound;
  Ref<engine::AudioSource> Audio;

  void NameLooks(const Foresee& foresee) const override;

  static void Describe(Type<AutoTurret>& type);

 protected:
  void OnEnable() override;
  void OnFrame() override;
  void CeaseFire() override;
  void OnDead() override;

 private:
  Routine UpdateIE();
  Routine ShootIE(float shootTime);

  float _turrenAngle = 0;     // degrees from straight ahead
  bool _leftRotation = true;  // that angle grows
  RoutineSlot _bursts;
};
