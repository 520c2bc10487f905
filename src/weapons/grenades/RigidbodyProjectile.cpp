/*
 * Launch pulls the target within range, picks a flight time and solves for the one velocity that
 * gets there in that time; from then on the body is left to physics. GrenadeFuse works apart from
 * it: it waits, then sets off a GrenadeBlast on its own object.
 */
#include "weapons/grenades/RigidbodyProjectile.h"

#include "engine/physics/Physics.h"
#include "weapons/grenades/GrenadeProjectile.h"

using engine::Physics;

void RigidbodyProjectile::Launch(Vec3 endPoint) {
  Vec3 start = _rigidbody->Self()->Position();
  Vec3 displacement = ClampEndPoint(start, endPoint) - start;
  _rigidbody->SetVelocity(CalculateVelocity(displacement, CalculateFlightTime(displacement)));
}

Vec3 RigidbodyProjectile::ClampEndPoint(Vec3 startPoint, Vec3 endPoint) const {
  Vec3 way = endPoint - startPoint;
  if (way.Flat().Length() <= _maximumDistance) return endPoint;
  // Only the ground distance is cut: with a limit of 18, a target 30 m away and 2 m up becomes one
  // 18 m away, still 2 m up.
  return startPoint + way.Flat().Normalized() * _maximumDistance + Vec3::Up * way.y;
}

float RigidbodyProjectile::CalculateFlightTime(Vec3 displacement) const {
  constexpr float Shortest = 0.01f;
  float time = _flightTime, distance = displacement.Flat().Length(), gravity = std::abs(Physics::Gravity.y);
  // At 4 m/s or more, 6 m may take at most 1.5 s, even if _flightTime is 2.
  if (distance > 0 && _minimumSpeed > 0) time = std::min(time, distance / _minimumSpeed);
  time = std::max(time, Shortest);
  auto tooHigh = [&](float flightTime) {
    return GetArcHeight(displacement.y, flightTime, gravity) > _maximumArcHeight;
  };
  // GetArcHeight divides by gravity, so zero must not get that far.
  if (gravity == 0 || !tooHigh(time)) return time;

  float low = Shortest, high = time;
  // The arc only grows with the time, so halving finds the limit. After 16 rounds a span of 2 s is
  // down to about 0.03 ms, and low is the end that wasn't found too high.
  for (int i = 0; i < 16; ++i) {
    float middle = (low + high) / 2;
    (tooHigh(middle) ? high : low) = middle;
  }
  return low;
}

Vec3 RigidbodyProjectile::CalculateVelocity(Vec3 displacement, float flightTime) {
  // Solves displacement = v * t + g * t² / 2 for v. For 8 m ahead on the level in 2 s, with
  // gravity at -9.81, that is 4 m/s forward and 9.81 m/s up.
  return (displacement - Physics::Gravity * (0.5f * flightTime * flightTime)) / flightTime;
}

float RigidbodyProjectile::GetArcHeight(float verticalDisplacement, float flightTime, float gravity) {
  float upwards = verticalDisplacement / flightTime + 0.5f * gravity * flightTime;
  float apexTime = upwards / gravity;
  // The top lies outside the flight, so the path never rises above its higher end.
  if (apexTime <= 0 || apexTime >= flightTime) return 0;
  return std::max(0.5f * upwards * apexTime - std::max(verticalDisplacement, 0.f), 0.f);
}

void RigidbodyProjectile::Describe(Type<RigidbodyProjectile>& type) {
  type.Field("_rigidbody", &RigidbodyProjectile::_rigidbody);
  type.Field("_flightTime", &RigidbodyProjectile::_flightTime);
  type.Field("_maximumArcHeight", &RigidbodyProjectile::_maximumArcHeight);
  type.Field("_maximumDistance", &RigidbodyProjectile::_maximumDistance);
  type.Field("_minimumSpeed", &RigidbodyProjectile::_minimumSpeed);
}

void GrenadeFuse::Ignite(float fuseTime, float explosionRadius, float explosionForce, float damage, int destructionTier,
                         std::string_view sourceTag) {
  // Copied before the wait, because the text behind the view may be gone when the fuse ends.
  _sourceTag = sourceTag;
  StartRoutine(FuseIE(fuseTime, explosionRadius, explosionForce, damage, destructionTier));
}

Routine GrenadeFuse::FuseIE(float fuseTime, float explosionRadius, float explosionForce, float damage,
                            int destructionTier) {
  co_await Seconds(fuseTime);
  GrenadeBlast blast{explosionRadius, explosionForce, damage, destructionTier, _sourceTag};
  blast.SetOff(Self(), ExplosionEvent);
}

void GrenadeFuse::Describe(Type<GrenadeFuse>& type) { type.Field("ExplosionEvent", &GrenadeFuse::ExplosionEvent); }
