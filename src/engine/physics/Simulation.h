#pragma once

#include <memory>
#include <vector>

#include "engine/physics/ColliderTree.h"
#include "engine/physics/Joint.h"

class btCollisionShape;
class btDispatcher;
class btGeneric6DofSpring2Constraint;
class btRigidBody;

// What Bullet moves. Only simulated bodies and what stands near a moving one take part, so that the cost doesn't grow
// with the level. For this room's own use.
namespace engine {

namespace detail {

// A Rigidbody with its solid colliders, or a collider that has no body.
struct Body {
  Rigidbody* Rigid = nullptr;
  engine::Object* Object = nullptr;
  std::vector<PlacedCollider*> Parts;

  std::unique_ptr<btRigidBody> Bullet;  // none until it takes part
  std::vector<std::unique_ptr<btCollisionShape>> Shapes;
  Pose Frame;  // Bullet's, at the centre of mass, seen from the object
  bool Rebuild = true;
  bool Dynamic = false;
  bool Taking = false;  // part in the simulation
  bool Collides = false;
  float Mass = 0;
  uint32_t Near = 0;         // the last step in which a moving body was near
  Pose Lately;               // where it was when that was last noted
  bool Stalled = false;      // it has got nowhere since the time before
  int64_t CarriedUntil = 0;  // the frame up to which its surroundings' moves are those of its carrier
  uint32_t Given = 0;        // the version of the object's pose that Bullet has, unless dynamic
  Vec3 Speed;                // before the step
  bool Awake = false;        // at its beginning

  // Of bodies whose object shows the poses between steps.
  Pose From, To, Written;
  uint32_t Version = 0;  // of the object's pose when Written was
  bool Put = false;      // code moved it: Bullet doesn't know yet
  bool Shown = false;
  int Depth = 0;

  Body();
  ~Body();
};

// A joint. Bullet has it while one of its bodies is simulated.
struct Link {
  engine::Joint* Joint;
  Body *Outer = nullptr, *Inner = nullptr;  // Outer: the connected one, none for the world
  std::unique_ptr<btGeneric6DofSpring2Constraint> Bullet;

  explicit Link(engine::Joint* joint);
  ~Link();
};

}  // namespace detail

class Simulation {
 public:
  using Body = detail::Body;

  static void Add(Rigidbody* rigidbody);
  static void Remove(Rigidbody* rigidbody);
  static void Add(Joint* joint);
  static void Remove(Joint* joint);
  static void Regroup(detail::PlacedCollider& placed);  // it got another owner, or became a trigger or solid
  static void Remove(detail::PlacedCollider& placed);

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
