/*
 * Turns a pull of the trigger into a volley of raycasts. OnActionPress of each kind decides
 * whether a volley may leave, then FireShell notes the time, takes a shell and lets CastShoot
 * trace the pellets, deal their damage and draw their tracers. Weapon_DP12 adds a second count,
 * the chambered shells, which a timed routine refills from the magazine. Both kinds share
 * _lastShotTime, from which NextShotTime works out the pause.
 */
#include "weapons/guns/Weapon_Shotgun.h"

#include "characters/damage/IDamageable.h"
#include "engine/physics/Physics.h"
#include "weapons/base/AmmoDataSO.h"
#include "weapons/base/WeaponDataSO.h"
#include "weapons/guns/Hitscan.h"
#include "weapons/impacts/BulletTracer.h"
#include "weapons/visuals/WeaponComponents.h"
#include "weapons/visuals/WeaponVisuals.h"

// --- Weapon_ShotgunBase ---
void Weapon_ShotgunBase::OnCreate() {
  ShotMask = DefaultShotMask();
  // The lambda reads _tracers when it runs, not when it is built, so a tracer made after this
  // assignment is handed the finished pool.
  _tracers = Hitscan::MakeTracerPool([this] { return Hitscan::CreateTracer(DefaultAmmo.Get(), _tracers.get()); });
  // Comes last, so that a kind's own setup finds the mask and the pool in place.
  OnInit();
}

void Weapon_ShotgunBase::OnDestroy() {
  if (_tracers) _tracers->Clear();
}

// Both the time and the shell are settled before CastShoot, because that raises ShootEvent and its
// listeners should find the new count. The caller has to check for a shell first; nothing here
// does.
void Weapon_ShotgunBase::FireShell() {
  _lastShotTime = Hitscan::ShotTime(NextShotTime());
  SetBullets(Bullets() - 1);
  CastShoot(Buckshots, Spread, ShootDistance, DamageDecayCurve);
}

void Weapon_ShotgunBase::CastShoot(int buckshots, float spread, float shootDistance,
                                   const engine::Curve& damageDecayCurve) {
  const Object* muzzle = ShootPoint() ? ShootPoint() : Self();
  const Vec3 origin = muzzle->Position(), aim = GetShotDirection(ShootPoint());
  // The volley's damage is split evenly: 15 over 10 pellets gives 1.5 each at a multiplier of 1.
  // The floor of 1 only prevents a division by zero, as with no pellets the loop doesn't run.
  const float pelletDamage = DamageMultiplier * float(Damage) / float(std::max(buckshots, 1));
  for (int i = 0; i < buckshots; ++i) {
    // With the default numbers the first two pellets scatter with 0.5 * 0.15 = 0.075, the other
    // eight with 0.5.
    float radius = GetSpreadRadius(i < FocusedBuckshots ? spread * FocusedSpreadMultiplier : spread);
    Vec3 direction = Hitscan::Scatter(*muzzle, aim, radius).Normalized();
    // Where the tracer ends if the ray hits nothing; a hit replaces it.
    Vec3 end = origin + direction * Hitscan::MissedTracerLength;
    if (engine::RayHit hit; engine::Physics::Raycast(origin, direction, hit, Hitscan::Range, ShotMask)) {
      end = hit.Point;
      // A hit at 5 of 10 metres reads the curve at 0.5, and one beyond 10 metres reads it at 1. A
      // shootDistance of 0 would divide by zero, so it reads the curve's start.
      float share = shootDistance == 0 ? 0 : engine::Clamp(hit.Distance / shootDistance, 0.f, 1.f);
      DamageData damage = Hitscan::Record(*this, hit, direction);
      damage.Type = DamageTypes::Shotgun;
      damage.Value = pelletDamage * damageDecayCurve.Evaluate(share);
      damage.DestructionTier = DestructionTier;
      Hitscan::Strike(*this, DefaultAmmo.Get(), hit, damage, BulletHoleEnabled);
    }
    if (BulletTracer* tracer = _tracers ? _tracers->Get() : nullptr) tracer->Init(origin, end);
  }
  // Once for a volley, however many pellets hit.
  ShootEvent.Raise();
}

int Weapon_ShotgunBase::FillAmmo(int count) {
  int loaded = IWeaponReloadable::FillAmmo(count);
  OnAmmoFilled(loaded);
  return loaded;
}

void Weapon_ShotgunBase::ApplyWeaponUserData(const WeaponUserData& data) {
  if (!WeaponData) return Log::Info("WeaponData is null");
  const ItemUpgradeData& upgrades = WeaponData->Upgrades;
  Damage = upgrades.GetParameterI(WeaponData.Get(), WeaponDataSO::DamageKey, Damage);
  Spread = upgrades.GetParameterF(WeaponData.Get(), "Spread", Spread);
  FireRate = upgrades.GetParameterI(WeaponData.Get(), WeaponDataSO::FireRateKey, FireRate);
  // The new size must be set before the magazine is filled, since the next line reads it back.
  SetBulletMax(upgrades.GetParameterI(WeaponData.Get(), WeaponDataSO::AmmoKey, BulletMax()));
  SetBullets(BulletMax());
  if (auto* parts = Get<WeaponComponents>(); parts && parts->Visuals) parts->Visuals->SetCharm(data.CharmKey);
}

void Weapon_ShotgunBase::Describe(Type<Weapon_ShotgunBase>& type) {
  type.Base<Weapon>();
  type.Implements<IWeaponUserData>();
  DescribeSockets(type);
  DescribeReloadable(type);
  type.Field("Damage", &Weapon_ShotgunBase::Damage);
  type.Field("DestructionTier", &Weapon_ShotgunBase::DestructionTier);
  type.Field("Spread", &Weapon_ShotgunBase::Spread);
  type.Field("FireRate", &Weapon_ShotgunBase::FireRate);
  type.Field("ShootDistance", &Weapon_ShotgunBase::ShootDistance);
  type.Field("DamageDecayCurve", &Weapon_ShotgunBase::DamageDecayCurve);
  type.Field("Buckshots", &Weapon_ShotgunBase::Buckshots);
  type.Field("FocusedBuckshots", &Weapon_ShotgunBase::FocusedBuckshots);
  type.Field("FocusedSpreadMultiplier", &Weapon_ShotgunBase::FocusedSpreadMultiplier);
  type.Field("SingleReload", &Weapon_ShotgunBase::SingleReload);
  type.Field("BulletHoleEnabled", &Weapon_ShotgunBase::BulletHoleEnabled);
  type.Field("DefaultAmmo", &Weapon_ShotgunBase::DefaultAmmo);
}

// --- Weapon_Shotgun ---
void Weapon_Shotgun::OnActionPress() {
  if (Clock::Game() >= NextShotTime() && Bullets() > 0) FireShell();
}

// --- Weapon_DP12 ---
void Weapon_DP12::OnInit() {
  // Counts as a shot, so the first volley has to wait a full interval: 0.5 seconds at a FireRate
  // of 120.
  _lastShotTime = Clock::Game();
  _chambered = std::min(Bullets(), Chambers);
}

// With 5 shells and 2 chambered, two volleys leave 3 shells and empty chambers. The next press
// then starts the chambering instead of firing, and presses are ignored until it is done.
void Weapon_DP12::OnActionPress() {
  if (State() != InjectingState::Ready || Bullets() <= 0) return;
  if (_chambered <= 0) return StartInjecting();
  if (Clock::Game() <= NextShotTime()) return;
  --_chambered;
  FireShell();
}

void Weapon_DP12::OnAmmoFilled(int) {
  // A shell still in a chamber can be fired first, so only empty chambers are refilled here. A
  // chambering already under way isn't started over.
  if (_chambered < 1 && State() == InjectingState::Ready) StartInjecting();
}

void Weapon_DP12::StartInjecting() { _injecting.Start(this, InjectingIE()); }

Routine Weapon_DP12::InjectingIE() {
  co_await Seconds(InjectingStartDelay);
  InjectionStartEvent.Raise();
  co_await Seconds(InjectingTime);
  // Read after the waits, so shells loaded meanwhile count too; a single shell left fills one
  // chamber. If OnUnGrip stops the routine earlier, the chambers keep their old count.
  _chambered = std::min(Bullets(), Chambers);
}

void Weapon_DP12::Describe(Type<Weapon_DP12>& type) {
  type.Base<Weapon_ShotgunBase>();
  type.Field("InjectingTime", &Weapon_DP12::InjectingTime);
  type.Field("InjectingStartDelay", &Weapon_DP12::InjectingStartDelay);
  type.Field("InjectionStartEvent", &Weapon_DP12::InjectionStartEvent);
  type.Operation("StartInjecting", &Weapon_DP12::StartInjecting);
}
