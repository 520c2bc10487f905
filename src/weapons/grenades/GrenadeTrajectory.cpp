/*
 * Each step takes a state by value and returns the next, so equal states, steps and settings meet
 * the same bounces in an unchanged world. A flying grenade moves along straight pieces checked by
 * raycasts. It bounces off its first contact, rests on ground it meets later and only then burns
 * its fuse, but explodes on an actor that takes damage. The prediction repeats these steps and
 * gathers the points until the flight ends or its time is up.
 */
#include "weapons/grenades/GrenadeTrajectory.h"

#include "characters/damage/IDamageable.h"
#include "engine/physics/Physics.h"

using Simulator = GrenadeTrajectorySimulator;

Simulator::State Simulator::SimulateStep(State state, float deltaTime, const Settings& settings) {
  if (state.Status == Status::Flying) return SimulateMovement(state, deltaTime, settings);
  if (state.Status == Status::Grounded) {
    // Time counts from the step after the landing. A fuse of zero or less goes off in that first
    // step.
    state.FuseElapsedTime += deltaTime;
    if (state.FuseElapsedTime >= std::max(settings.FuseTime, 0.f)) state.Status = Status::Exploded;
  }
  return state;
}

// Off the surface that it has met, and not through another: at the foot of a wall that leans over, the ground is near.
static Vec3 SetOff(const engine::RayHit& hit, const Simulator::Settings& settings) {
  constexpr float Start = 0.0001f;  // metres: clear of the surface itself
  const float wanted = settings.CollisionRadius + Simulator::Skin;
  engine::RayHit other;
  // With a radius of 0.1 the wanted gap is 0.102 m. If another collider lies 0.06 m along the
  // normal, the grenade is put about 0.03 m out, halfway between the two.
  const bool near = engine::Physics::Raycast(hit.Point + hit.Normal * Start, hit.Normal, other, wanted,
                                             settings.CollisionMask, engine::Triggers::Ignore);
  return hit.Point + hit.Normal * (near && other.Collider != hit.Collider ? Start + other.Distance / 2 : wanted);
}

Simulator::State Simulator::SimulateMovement(State state, float deltaTime, const Settings& settings) {
  Vec3 up = -settings.Gravity.Normalized();
  float remaining = deltaTime;
  // The limit keeps a grenade wedged in a corner from bouncing on and on within one step. Time
  // left after the last contact is dropped.
  for (int contacts = 0; contacts < MaxImpactsPerStep && remaining > 0; ++contacts) {
    Vec3 chord = state.Velocity * remaining + settings.Gravity * (0.5f * remaining * remaining);
    float distance = chord.Length();
    engine::RayHit hit;
    if (distance == 0 || !engine::Physics::Raycast(state.Position, chord, hit, distance, settings.CollisionMask,
                                                   engine::Triggers::Ignore)) {
      state.Position += chord;
      state.Velocity += settings.Gravity * remaining;
      break;
    }
    // Asked before the bounce, so even a first contact sets it off.
    if (CanExplodeOnCollision(hit.Collider.Get())) {
      state.Position = hit.Point;
      state.Velocity = {};
      state.Status = Status::Exploded;
      break;
    }
    state.Position = SetOff(hit, settings);
    // The flag is read before it is set below, so a first contact bounces even on level ground; a
    // second one in the same step may already rest.
    if (state.HasFirstImpact && IsGround(hit.Normal, up, settings.MaxGroundAngle)) {
      state.Velocity = {};
      state.Status = Status::Grounded;
      break;
    }
    // If 0.02 s remain and a chord of 0.2 m is stopped after 0.05 m, 0.005 s are used up and 0.015
    // s go to the flight after the bounce.
    float untilHit = remaining * hit.Distance / distance;
    state.HasFirstImpact = true;
    state.Velocity = CalculateBounce(state.Velocity + settings.Gravity * untilHit, hit.Normal, settings.BounceRetention,
                                     settings.TangentRetention);
    remaining -= untilHit;
  }
  return state;
}

int Simulator::ActorsLayer() {
  static const int layer = engine::Layers::Find("Actors");
  return layer;
}

bool Simulator::CanExplodeOnCollision(const engine::Collider* collider) {
  return collider->Self()->Layer == ActorsLayer() && collider->Get<IDamageable>();
}

bool Simulator::IsGround(Vec3 normal, Vec3 up, float maxGroundAngle) {
  return Dot(normal, up) >= std::cos(maxGroundAngle * engine::DegToRad);
}

Vec3 Simulator::CalculateBounce(Vec3 velocity, Vec3 normal, float bounceRetention, float tangentRetention) {
  // The part of the velocity that goes into the surface. For (4, -6, 0) on level ground, with 0.5
  // for the bounce and 0.8 for the tangent, the result is (3.2, 3, 0).
  Vec3 towards = normal * Dot(velocity, normal);
  return (velocity - towards) * tangentRetention - towards * bounceRetention;
}

Simulator::State GrenadeTrajectoryPrediction::Calculate(Vec3 position, Vec3 velocity, float simulationStep,
                                                        const Simulator::Settings& settings,
                                                        std::vector<Vec3>& points) {
  constexpr float LeastGap = 0.00001f;
  // A step of zero would never use up the duration, so the loop below wouldn't end while the
  // grenade flies.
  float step = std::max(simulationStep, 0.001f);
  points.assign(1, position);
  Simulator::State state = Simulator::CreateState(position, velocity);
  for (int steps = 0; float(steps) * step < MaxPredictionDuration && state.Status == Simulator::Status::Flying;
       ++steps) {
    state = Simulator::SimulateStep(state, step, settings);
    // Measured from the last point kept, so slow creeping still adds up to a new point.
    if ((state.Position - points.back()).SqrLength() >= LeastGap * LeastGap) points.push_back(state.Position);
  }
  return state;
}
