#pragma once

#include "core/control/PooledObject.h"

class AmmoDataSO;
class BulletTracer;
class Weapon;
struct DamageData;
namespace engine {
struct RayHit;
}

// What the guns share whose shots arrive at once.
class Hitscan {
 public:
  static constexpr float Range = 1000, MissedTracerLength = 100;  // metres

  // The line from the muzzle to a point a metre ahead, strayed by chance. `radius` is Weapon::GetSpreadRadius.
  static Vec3 Scatter(const Object& muzzle, Vec3 direction, float radius);
  // The record of a shot that landed there. Its Type, Value and whatever else is the gun's own is still to be set.
  static DamageData Record(const Weapon& gun, const engine::RayHit& hit, Vec3 direction);
  // Deals the damage, and shows and announces the hit.
  static void Strike(Weapon& gun, const AmmoDataSO* ammo, const engine::RayHit& hit, DamageData damage,
                     bool bulletHole);
  // Whether the shot that left so many in the magazine was a burst's last. A length of 0: only the very last is.
  static bool EndsBurst(int bullets, int burstCount) { return (burstCount > 0 ? bullets % burstCount : bullets) == 0; }

  // When a shot counts as fired that may come since `due`: one that only waited for the frame comes when it was due, or
  // the frame rate would set the rate of fire.
  static double ShotTime(double due) { return Clock::Game() - due < Clock::GameStep() ? due : Clock::Game(); }

  static std::unique_ptr<ObjectPool<BulletTracer>> MakeTracerPool(std::function<BulletTracer*()> create);
  static BulletTracer* CreateTracer(const AmmoDataSO* ammo, ObjectPool<BulletTracer>* pool);  // none without ammo
};
