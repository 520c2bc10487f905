#pragma once

#include "Common.h"

namespace engine {
class Collider;
}

// The flight of the hand grenade, step by step. Physics has no part in it: the thrown grenade and the line that the
// player aims with run the same steps, so it lands where the line ends as long as nothing moves into its way.
class GrenadeTrajectorySimulator {
 public:
  static constexpr float Skin = 0.002f;  // metres between the grenade and what it lies on
  static constexpr int MaxImpactsPerStep = 4;

  enum class Status { Flying = 0, Grounded = 1, Exploded = 2 };

  struct Settings {
    Vec3 Gravity;
    LayerMask CollisionMask;
    float CollisionRadius = 0;   // metres; only lifts it off what it met
    float FuseTime = 0;          // seconds from coming to rest
    float MaxGroundAngle = 0;    // degrees: the steepest slope that it stays on
    float BounceRetention = 0;   // share of the speed towards a surface that comes back
    float TangentRetention = 0;  // and of that along it which stays
  };

  struct State {
    Vec3 Position, Velocity;
    float FuseElapsedTime = 0;
    bool HasFirstImpact = false;  // the first contact is always a bounce
    GrenadeTrajectorySimulator::Status Status = Status::Flying;
  };

  static State CreateState(Vec3 position, Vec3 velocity) { return {position, velocity}; }
  static State SimulateStep(State state, float deltaTime, const Settings& settings);  // flies, or burns its fuse
  static State SimulateMovement(State state, float deltaTime, const Settings& settings);

  static int ActorsLayer();
  static bool CanExplodeOnCollision(const engine::Collider* collider);  // an actor that takes damage
  static bool IsGround(Vec3 normal, Vec3 up, float maxGroundAngle);
  static Vec3 CalculateBounce(Vec3 velocity, Vec3 normal, float bounceRetention, float tangentRetention);
};

// A whole flight ahead of time.
class GrenadeTrajectoryPrediction {
 public:
  static constexpr float MaxPredictionDuration = 10;  // seconds

  // Fills points with the way, from position on. The answer is where it comes to rest, meets an actor, or still flies
  // when the time is up.
  static GrenadeTrajectorySimulator::State Calculate(Vec3 position, Vec3 velocity, float simulationStep,
                                                     const GrenadeTrajectorySimulator::Settings& settings,
                                                     std::vector<Vec3>& points);
};
