#pragma once

#include "core/control/PooledObject.h"
#include "engine/base/Curve.h"
#include "weapons/base/Weapon.h"
#include "weapons/base/WeaponAbilities.h"

class BulletTracer;
class MaterialImpact;
namespace engine {
struct RayHit;
}

// A gun whose shell is a handful of burning pellets. They fly along the barrel, whatever is aimed at; each leaves a
// small fire where it lands, and may set alight what it hits. It has no upgrades, and every shot takes a shell.
class Weapon_Firegun : public Weapon, public IWeaponSockets, public IWeaponReloadable {
 public:
  Ref<::BulletTracer> BulletTracer;       // a template, as the next
  Ref<MaterialImpact> FireDot;            // clings to what was hit, and goes out after its Lifetime
  float FireProbability = 5;              // percent of the pellets that hit
  int Damage = 15;                        // of a pellet; up to 15 % less, by chance
  float Spread = 0.5f;                    // how tight they fly: at 1 they don't stray
  float ShotDelay = 0.085f;               // seconds
  float ShootDistance = 0;                // metres at which the curve ends
  engine::Curve DamageDecay;              // factor on a pellet, over the share of ShootDistance
  float Spray = 0;                        // at 100 m they stray by 20 (1 - Spread) metres times this, at most
  int BuckshotMin = 7, BuckshotMax = 11;  // pellets of a shot; the most is never reached
  bool SingleReload = false;              // for authors

  Weapon_Firegun() : IWeaponReloadable(30) {}

  void ShootingUpdate();  // a shot, if one is due

  static void Describe(Type<Weapon_Firegun>& type);

 protected:
  void OnCreate() override;
  void OnFrame() override;
  void OnDestroy() override;
  void OnActionStart() override { _triggerDown = true; }
  void OnActionPress() override {}
  void OnActionEnd(bool) override { _triggerDown = false; }
  void OnGrip() override {}
  void OnUnGrip() override {}

 private:
  void Strike(const engine::RayHit& hit, Vec3 direction);
  void LeaveFire(const engine::RayHit& hit);

  bool _triggerDown = false;
  double _lastShotTime = -INFINITY;  // game time
  std::unique_ptr<ObjectPool<::BulletTracer>> _tracers;
  std::unique_ptr<ObjectPool<MaterialImpact>> _dots;
};
