#pragma once

#include "engine/physics/Body.h"

class btDispatcher;

// What Bullet moves. Only simulated bodies and what stands near a moving one take part, so that the cost doesn't grow
// with the level. For this room's own use.
namespace engine {

class Simulation {
 public:
  using Body = detail::Body;

  static void Add(Rigidbody* rigidbody);
  static void Remove(Rigidbody* rigidbody);
  static void Add(Joint* joint);
  static void Remove(Joint* joint);
  static void Regroup(detail::PlacedCollider& placed);  // it got another owner, or became a trigger or solid
  static void Remove(detail::PlacedCollider& placed);
  static void SetsOff(const detail::PlacedCollider& placed);  // it stood still and is about to move: wakes its load

  static void Ignore(const Collider* a, const Collider* b, bool ignore);
  static bool Ignored(const Collider* a, const Collider* b);

  // The body with all that its fields and its object's pose say at this moment. Null while it is kinematic or off.
  static btRigidBody* Of(const Rigidbody* rigidbody);
  static float AngleOf(const HingeJoint* joint);

  static void Step();         // a fixed step, after OnFixedStep
  static void ShowLast();     // before fixed steps: objects stand where the last one left them
  static void ShowBetween();  // after them: objects show the pose for this frame

 private:
  static bool GatherBodies();
  static void LinkBodies();
  static void ProjectJoints();
};

// Calls the hooks for what touched and parted in a step.
void TellCollisions(btDispatcher& dispatcher);
void TellTriggers();

}  // namespace engine
