/*
 * A rifle whose shots arrive at once. OnActionPress checks the time and the magazine, then
 * CallOneShoot strays the line, casts the ray, passes a hit to Strike and sends off the tracer and
 * ShootEvent. Strike adds the gun's own values to the shared record, and Hitscan::Strike deals it.
 * ApplyWeaponUserData replaces the authored numbers that these steps read.
 */
#include "weapons/guns/Weapon_Rifle.h"

#include "characters/damage/IDamageable.h"
#include "engine/physics/Physics.h"
#include "weapons/base/AmmoDataSO.h"
#include "weapons/base/WeaponDataSO.h"
#include "weapons/guns/Hitscan.h"
#include "weapons/impacts/BulletTracer.h"
#include "weapons/visuals/WeaponComponents.h"
#include "weapons/visuals/WeaponVisuals.h"

void Weapon_Rifle::OnCreate() {
  ShotMask = DefaultShotMask();
  _tracers = Hitscan::MakeTracerPool([this] { return CreateTracer(); });
}

void Weapon_Rifle::OnDestroy() {
  // There is no pool before OnCreate has run.
  if (_tracers) _tracers->Clear();
}

// DefaultAmmo is read as each tracer is made, so a change of it leaves those already in the pool
// as they were.
BulletTracer* Weapon_Rifle::CreateTracer() { return Hitscan::CreateTracer(DefaultAmmo.Get(), _tracers.get()); }

void Weapon_Rifle::OnActionPress() {
  bool bursts = FireMode == FireModeTypes::Burst;
  const double due = _lastShotTime + ShotInterval() * (bursts ? BurstShotDelayMultiplier : 1);
  if (Clock::Game() < due) return;
  // After a longer rest the shot counts from the present: due at 5, pressed at 7, it counts as 7,
  // so missed shots aren't made up for.
  const double now = Hitscan::ShotTime(due);
  // Returns without touching _lastShotTime, so an empty gun can fire as soon as it has bullets
  // again.
  if (!IgnoreConsumption() && Bullets() <= 0) return;
  // Counted before the shot, so whoever hears ShootEvent sees what is left.
  SetBullets(IgnoreConsumption() ? BulletMax() : Bullets() - 1);
  CallOneShoot();
  // A burst ends by what is left, not by shots fired: with a BurstCount of 3 and 31 bullets, the
  // first burst is a single shot. The stored time then lies ahead by BurstDelay, and the usual
  // interval is added to it.
  _lastShotTime = bursts && Hitscan::EndsBurst(Bullets(), BurstCount) ? now + BurstDelay : now;
}

// Fires without the checks of OnActionPress: called directly, it takes no bullet and doesn't mind
// the interval.
void Weapon_Rifle::CallOneShoot() {
  const Object* muzzle = ShootPoint() ? ShootPoint() : Self();
  Vec3 origin = muzzle->Position();
  Vec3 ahead = Hitscan::Scatter(*muzzle, GetShotDirection(ShootPoint()), GetSpreadRadius(Spread));
  Vec3 direction = ahead.Normalized();

  // Where the tracer of a miss ends, about 101 m out; a hit replaces it.
  Vec3 end = origin + ahead + direction * Hitscan::MissedTracerLength;
  if (engine::RayHit hit; engine::Physics::Raycast(origin, direction, hit, Hitscan::Range, ShotMask)) {
    end = hit.Point;
    Strike(hit, direction);
  }
  // Without a pool or a tracer the shot still counts, and ShootEvent still follows.
  if (BulletTracer* tracer = _tracers ? _tracers->Get() : nullptr) tracer->Init(origin, end);
  ShootEvent.Raise();
}

void Weapon_Rifle::Strike(const engine::RayHit& hit, Vec3 direction) {
  DamageData damage = Hitscan::Record(*this, hit, direction);
  damage.Type = DamageType;
  // A tenth either way: 30 gives 27 to 33 before the multiplier.
  damage.Value = Random::Range(0.9f, 1.1f) * float(Damage) * DamageMultiplier;
  damage.DestructionTier = DestructionTier;
  Hitscan::Strike(*this, DefaultAmmo.Get(), hit, damage, BulletHoleEnabled);
}

Quat Weapon_Rifle::GetGripOffset() const {
  if (!RightHandPoint() || !ShootPoint()) return Quat::Identity;
  // The turn that brings the muzzle's direction onto the hand's: if the muzzle points 10 degrees
  // to the right of the hand, this is 10 degrees to the left.
  return Quat::FromTo(RightHandPoint()->Forward(), ShootPoint()->Forward()).Inverse();
}

void Weapon_Rifle::SelectFireMode(int modeIndex) {
  bool known = modeIndex >= int(FireModeTypes::Auto) && modeIndex <= int(FireModeTypes::Single);
  if (known && CanSwitchFireMode()) FireMode = FireModeTypes(modeIndex);
}

void Weapon_Rifle::ApplyWeaponUserData(const WeaponUserData& data) {
  if (!WeaponData) return Log::Info("WeaponData is null");
  // CustomDamage counts only in here: for a weapon that can't be upgraded it is passed over, and
  // the magazine isn't refilled.
  if (const ItemUpgradeData& upgrades = WeaponData->Upgrades; upgrades.IsUpgradeable()) {
    Damage = data.CustomDamage > 0 ? data.CustomDamage
                                   : upgrades.GetParameterI(WeaponData.Get(), WeaponDataSO::DamageKey, Damage);
    Spread = upgrades.GetParameterF(WeaponData.Get(), "Spread", Spread);
    FireRate = upgrades.GetParameterI(WeaponData.Get(), WeaponDataSO::FireRateKey, FireRate);
    // The new size has to be set first, as the line below fills the magazine up to it.
    SetBulletMax(upgrades.GetParameterI(WeaponData.Get(), WeaponDataSO::AmmoKey, BulletMax()));
    SetBullets(BulletMax());
  }
  // Outside the branch above, so that weapons without upgrades get their charm too.
  if (auto* parts = Get<WeaponComponents>(); parts && parts->Visuals) parts->Visuals->SetCharm(data.CharmKey);
}

void Weapon_Rifle::Describe(Type<Weapon_Rifle>& type) {
  type.Base<Weapon>();
  type.Implements<IWeaponUserData>();
  DescribeSockets(type);
  DescribeReloadable(type);
  DescribeFireMode(type);
  type.Field("Damage", &Weapon_Rifle::Damage);
  type.Field("DestructionTier", &Weapon_Rifle::DestructionTier);
  type.Field("Spread", &Weapon_Rifle::Spread);
  type.Field("FireRate", &Weapon_Rifle::FireRate);
  type.Field("DamageType", &Weapon_Rifle::DamageType);
  type.Field("BulletHoleEnabled", &Weapon_Rifle::BulletHoleEnabled);
  type.Field("DefaultAmmo", &Weapon_Rifle::DefaultAmmo);
  type.Field("FireMode", &Weapon_Rifle::FireMode);
  type.Field("BurstShotDelayMultiplier", &Weapon_Rifle::BurstShotDelayMultiplier);
  type.Field("BurstDelay", &Weapon_Rifle::BurstDelay);
  type.Field("BurstCount", &Weapon_Rifle::BurstCount);
  type.Operation("CallOneShoot", &Weapon_Rifle::CallOneShoot);
  type.Operation("SwitchFireMode", &Weapon_Rifle::SwitchFireMode);
  type.Operation("SelectFireMode", &Weapon_Rifle::SelectFireMode);
}
