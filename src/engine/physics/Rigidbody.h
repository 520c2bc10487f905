#pragma once

#include "engine/scene/Component.h"

namespace engine {

namespace detail {
struct Body;
}

// How a push counts.
enum class ForceMode {
  Force,           // newtons, over the next fixed step
  Impulse,         // newton seconds, at once
  VelocityChange,  // metres (radians) a second, whatever the mass
  Acceleration     // metres (radians) a second squared over the next fixed step, whatever the mass
};
constexpr auto EnumNames(ForceMode) {
  return std::to_array<EnumName>({{"Force", 0}, {"Impulse", 1}, {"VelocityChange", 2}, {"Acceleration", 3}});
}

// Makes an object and the colliders at and below it one body, which physics moves. Every field may be changed at any
// time.
//
// Between fixed steps the object shows the pose between the body's last two. Whoever sets the object's position or
// rotation moves the body there; the shown in-between pose itself never flows back.
//
// Notices: when a body touches something solid, the body's object gets OnCollisionEnter, -Stay and -Exit, and so does
// the other body's object, or the collider's own where it has no body. When a collider touches a trigger and at least
// one of the two belongs to a body, simulated or not, both colliders' objects and their bodies' objects get
// OnTriggerEnter, -Stay and -Exit. There is no exit when a collider is switched off or destroyed while it touches.
class Rigidbody : public Component {
 public:
  bool Kinematic = false;  // moved by code or animation: pushes others, and nothing pushes it
  float Mass = 1;          // kilograms
  float Damping = 0;       // share of the speed lost a second, as in e^-Damping
  float AngularDamping = 0.05f;
  bool Gravity = true;
  bool Collides = true;           // false: passes through everything; queries still find it
  LayerMask Passes{0};            // it goes through what is on these layers
  bool Continuous = false;        // for fast small things, which would else pass through thin walls
  bool Interpolate = false;       // for a kinematic body that is moved in OnFixedStep: shows the poses between as well
  int SolverIterations = 10;      // of its joints; more are stiffer
  float SleepThreshold = 0.005f;  // it comes to rest when half its squared speed stays below this
  float MaxAngularVelocity = 50;  // radians a second

  // Metres and radians a second. A kinematic body has none and takes none.
  Vec3 Velocity() const;
  Vec3 AngularVelocity() const;
  void SetVelocity(Vec3 velocity);
  void SetAngularVelocity(Vec3 velocity);
  Vec3 CenterOfMass() const;  // in the world

  // World directions. They wake the body; a kinematic one ignores them.
  void AddForce(Vec3 force, ForceMode mode = ForceMode::Force);
  void AddForceAt(Vec3 force, Vec3 point, ForceMode mode = ForceMode::Force);
  void AddTorque(Vec3 torque, ForceMode mode = ForceMode::Force);

  bool Sleeping() const;
  void Sleep();
  void WakeUp();

  void SetKinematic(bool kinematic) { Kinematic = kinematic; }
  void SetGravity(bool gravity) { Gravity = gravity; }
  void SetCollides(bool collides) { Collides = collides; }

  static void Describe(Type<Rigidbody>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend class Simulation;
  detail::Body* _body = nullptr;  // while enabled
};

}  // namespace engine
