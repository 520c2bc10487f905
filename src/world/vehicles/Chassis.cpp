/*
 * Holds the wheel, steering and wrecking steps that vehicles share. A wheel is hung at its mount
 * first; its owner then looks for ground and moves it there.
 */
#include "world/vehicles/Chassis.h"

#include "characters/damage/ExplosionUtil.h"
#include "engine/render/renderers/Renderer.h"

void CarWheel::Scatter(float steer) {
  Rotation += float(Random::Range(-90, 90));
  Visual->SetLocalAngles({Rotation, IsSteer ? steer : 0, 0});
}

void CarWheel::Hang(float steer) {
  Visual->SetLocal({Vec3::Zero, Quat::Euler(Rotation, IsSteer ? steer : 0, 0), Visual->LocalScale()});
}

void CarWheel::Describe(Type<CarWheel>& type) {
  type.Field("Visual", &CarWheel::Visual);
  type.Field("IsSteer", &CarWheel::IsSteer);
  type.Field("Rotation", &CarWheel::Rotation);
  type.Field("Radius", &CarWheel::Radius);
}

std::optional<Vec3> Chassis::FindGround(const Object& vehicle, Vec3 origin, Vec3 direction, float distance) {
  engine::RayHit hits[8];
  const int count =
      engine::Physics::RaycastAll(origin, direction, hits, distance, LayerMask::Default, engine::Triggers::Ignore);
  // The ray may start inside the vehicle and meet its own colliders, so these are passed over. No
  // more than eight hits are looked at.
  for (const engine::RayHit& hit : std::span(hits, size_t(count)))
    if (!hit.Self()->IsBelow(&vehicle)) return hit.Point;
  return std::nullopt;
}

float Chassis::Steer(float steer, float turned, float factor, float speed) {
  // With factor 80 a turn of 0.25 degrees asks for 20, and one of 1 degree for 80, cut to 45. At
  // speed 10 and a step of 0.02 s, a fifth of the way is covered: from 0 to 4 degrees.
  return engine::Lerp(steer, engine::Clamp(turned * factor, -MostSteer, MostSteer), speed * Clock::GameStep());
}

void Chassis::BlowUp(Object& car, Vec3 moveDelta, const std::vector<Ref<engine::Renderer>>& renderers,
                     Material* burnt) {
  ExplosionUtil::Explosion(car.Position(), 5, 1000, 1, false, &car);
  if (auto* body = car.Get<engine::Rigidbody>()) {
    // Physics must own the body before it is pushed.
    body->Kinematic = false;
    body->AddForce(moveDelta * 3.6f, engine::ForceMode::VelocityChange);
  }
  for (const Ref<engine::Renderer>& renderer : renderers)
    if (renderer && burnt) renderer->Materials.assign(1, burnt);
}
