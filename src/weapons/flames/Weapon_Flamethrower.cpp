/*
 * Each IK late update lets the flame grow, casts one ray as long as it has grown, draws it to the
 * point it touches and then lets Tick burn fuel and deal damage when one is due. Letting go of the
 * trigger, running dry or being disabled leads to GoOut, which sets the reach to zero so that the
 * next flame grows afresh. _isLit keeps sound and particles from being started or stopped again on
 * every update.
 */
#include "weapons/flames/Weapon_Flamethrower.h"

#include "characters/damage/IDamageable.h"
#include "core/events/AfterIK.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/Physics.h"
#include "engine/render/renderers/ParticleEffect.h"
#include "weapons/base/WeaponDataSO.h"
#include "weapons/guns/Hitscan.h"
#include "weapons/visuals/WeaponComponents.h"
#include "weapons/visuals/WeaponVisuals.h"

void Weapon_Flamethrower::OnCreate() {
  IKCaller->LateUpdateEvent.Add(this, &Weapon_Flamethrower::UpdateFlame);
  WickView->SetActive(!OwnerID.empty());  // it may have been drawn before it came to life
  // Show overwrites the volume with a share of this, so the authored value has to be kept before
  // the first flame.
  _flameVolume = FlameAudio->Volume;
}

void Weapon_Flamethrower::OnGrip() { WickView->SetActive(true); }
void Weapon_Flamethrower::OnUnGrip() { WickView->SetActive(false); }

void Weapon_Flamethrower::UpdateFlame() {
  // The fuel is looked at before the tick, so the last unit still burns and the flame goes out on
  // the next update.
  if (!_triggerDown || Bullets() <= 0) return GoOut();
  const Object* muzzle = ShootPoint() ? ShootPoint() : Self();
  const Vec3 direction = GetShotDirection(ShootPoint()).Normalized();
  _reach = engine::Advance(_reach, Clock::GameStep(), FireDistanceChangeTime);
  engine::RayHit hit;
  // At a _reach of 0.5 and 2 m the ray is 1 m long: a thing 1.5 m away isn't touched yet, and a
  // tick then only costs fuel.
  const bool touches = engine::Physics::Raycast(muzzle->Position(), direction, hit, MaxFireDistance * _reach);
  Show(touches ? hit.Distance : MaxFireDistance * _reach);
  Tick(touches ? &hit : nullptr, direction);  // last: its listeners may put the weapon away
}

void Weapon_Flamethrower::Show(float length) {
  // The length is cut short by what is touched, but the volume follows _reach. Against a wall at
  // 0.8 m the factor is 0.8 * 7 = 5.6, while a full-grown flame stays at full volume.
  FlameView->SpeedFactor = SmokeView->SpeedFactor = length * FlameViewLengthFactor;
  FlameAudio->Volume = _flameVolume * _reach;
  if (std::exchange(_isLit, true)) return;
  FlameAudio->Play();
  FlameView->Play();
}

void Weapon_Flamethrower::Tick(const engine::RayHit* touched, Vec3 direction) {
  // GoOut leaves _lastTickTime alone, so tapping the trigger doesn't bring the next tick forward.
  const double due = _lastTickTime + FireContactTickInterval;
  if (Clock::Game() < due) return;
  _lastTickTime = Hitscan::ShotTime(due);
  SetBullets(Bullets() - 1);
  if (auto* struck = touched ? touched->Self()->Get<IDamageable>() : nullptr) {
    DamageData damage = Hitscan::Record(*this, *touched, direction);
    damage.Type = DamageTypes::Fire;
    damage.Phase = DamageData::DamagePhase::Contact;
    damage.Value = FireIntensity;
    damage.DestructionTier = DestructionTier;
    struck->OnDamage(damage);
  }
  ShootEvent.Raise();
}

void Weapon_Flamethrower::GoOut() {
  _reach = 0;
  // The old value decides: a flame that wasn't lit has nothing to stop, so UpdateFlame can come
  // here on every idle update.
  if (!std::exchange(_isLit, false)) return;
  if (FlameAudio) FlameAudio->Stop();
  if (FlameView) FlameView->Stop();
}

void Weapon_Flamethrower::ApplyWeaponUserData(const WeaponUserData& data) {
  // Without it nothing below happens: neither the tank nor the charm is touched.
  if (!WeaponData) return Log::Info("WeaponData is null");
  const ItemUpgradeData& upgrades = WeaponData->Upgrades;
  FireIntensity = upgrades.GetParameterF(WeaponData.Get(), WeaponDataSO::FireIntensityKey, FireIntensity);
  // The new maximum has to be set before the next line, which fills the tank up to it.
  SetBulletMax(upgrades.GetParameterI(WeaponData.Get(), WeaponDataSO::AmmoKey, BulletMax()));
  SetBullets(BulletMax());
  if (auto* parts = Get<WeaponComponents>(); parts && parts->Visuals) parts->Visuals->SetCharm(data.CharmKey);
}

void Weapon_Flamethrower::Describe(Type<Weapon_Flamethrower>& type) {
  using Me = Weapon_Flamethrower;
  type.Base<Weapon>();
  type.Implements<IWeaponUserData>();
  DescribeSockets(type);
  DescribeReloadable(type);
  type.Field("IKCaller", &Me::IKCaller);
  type.Field("FireIntensity", &Me::FireIntensity);
  type.Field("FireContactTickInterval", &Me::FireContactTickInterval);
  type.Field("MaxFireDistance", &Me::MaxFireDistance);
  type.Field("FireDistanceChangeTime", &Me::FireDistanceChangeTime);
  type.Field("DestructionTier", &Me::DestructionTier);
  type.Field("WickView", &Me::WickView);
  type.Field("FlameView", &Me::FlameView);
  type.Field("SmokeView", &Me::SmokeView);
  type.Field("FlameViewLengthFactor", &Me::FlameViewLengthFactor);
  type.Field("FlameAudio", &Me::FlameAudio);
  type.Field("SingleReload", &Me::SingleReload);
}
