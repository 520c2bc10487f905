/*
 * Sweeps a mounted gun between the two ends of its stand's angle limit, firing in bursts with
 * pauses. The routine in _bursts moves _turrenAngle and works the trigger, while OnFrame applies
 * the angle to the stand. Death and disabling both go through CeaseFire, which ends that routine.
 */
#include "enemies/machines/AutoTurret.h"

#include "engine/audio/AudioSource.h"
#include "engine/render/renderers/Renderer.h"
#include "weapons/base/Weapon.h"
#include "weapons/guns/WeaponStand.h"

namespace {

engine::PropertyBlock Greyed(const engine::Renderer& renderer) {
  // Starts from the renderer's present block, so its other properties are kept.
  engine::PropertyBlock block = renderer.Block();
  block.Set("_Color", Color{0.5f, 0.5f, 0.5f, 1});
  return block;
}

}  // namespace

void AutoTurret::OnEnable() {
  if (!IsAlive()) return;
  _turrenAngle = -Stand->AngleLimit.y;
  Stand->SetAngle(0, _turrenAngle);
  _bursts.Start(this, UpdateIE());
}

void AutoTurret::OnFrame() {
  if (IsAlive()) Stand->SetAngle(0, _turrenAngle);
}

Routine AutoTurret::UpdateIE() {
  for (;;) {
    // A ShootTime of 5 with a spread of 1 gives bursts of 4 to 6 seconds.
    co_await ShootIE(ShootTime + Random::Range(-ShootTimeRandom, ShootTimeRandom));
    co_await Seconds(StopTime + Random::Range(-StopTimeRandom, StopTimeRandom));
    // Makes each round give up at least one frame, or times of zero could keep this loop from ever
    // yielding.
    co_await NextFrame();
  }
}

Routine AutoTurret::ShootIE(float shootTime) {
  Stand->TargetWeapon->ActionStart();
  for (; shootTime > 0; co_await NextFrame()) {
    shootTime -= Clock::GameStep();
    Stand->TargetWeapon->ActionPress();
    const float end = _leftRotation ? Stand->AngleLimit.y : -Stand->AngleLimit.y;
    _turrenAngle = engine::MoveTowards(_turrenAngle, end, AnglePerSecond * Clock::GameStep());
    // The exact comparison relies on MoveTowards stopping on the end without passing it.
    if (_turrenAngle == end) _leftRotation = !_leftRotation;
  }
  Stand->TargetWeapon->ActionEnd(false);
}

void AutoTurret::CeaseFire() {
  // First the routine, which would else press the trigger again in the next frame; the base then
  // releases it, as a stopped burst doesn't reach its own ActionEnd.
  _bursts.Stop();
  Machine::CeaseFire();
}

void AutoTurret::OnDead() {
  Stand->SetEnabled(false);
  if (ExplosionEffect && ExplosionPoint)
    Object::Instantiate(ExplosionEffect.Get(), ExplosionPoint->Position(), ExplosionPoint->Rotation());
  if (Audio && ExplosionSound) Audio->PlayOneShot(ExplosionSound);
  if (FireEffect) FireEffect->SetActive(true);
  if (Body) Body->SetBlock(Greyed(*Body));
}

void AutoTurret::NameLooks(const Foresee& foresee) const {
  // Names the same block that OnDead will set; both take it from Greyed so that they can't drift
  // apart.
  if (Body) foresee(*Body, Greyed(*Body));
}

void AutoTurret::Describe(Type<AutoTurret>& type) {
  using Me = AutoTurret;
  type.Base<Machine>();
  type.Implements<engine::IChangesLooks>();
  type.Field("AnglePerSecond", &Me::AnglePerSecond);
  type.Field("ShootTime", &Me::ShootTime);
  type.Field("ShootTimeRandom", &Me::ShootTimeRandom);
  type.Field("StopTime", &Me::StopTime);
  type.Field("StopTimeRandom", &Me::StopTimeRandom);
  type.Field("Body", &Me::Body);
  type.Field("ExplosionVelocity", &Me::ExplosionVelocity);
  type.Field("ExplosionMaxRotationVelocity", &Me::ExplosionMaxRotationVelocity);
  type.Field("ExplosionPoint", &Me::ExplosionPoint);
  type.Field("ExplosionEffect", &Me::ExplosionEffect);
  type.Field("FireEffect", &Me::FireEffect);
  type.Field("ExplosionSound", &Me::ExplosionSound);
  type.Field("Audio", &Me::Audio);
}
