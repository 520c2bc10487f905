#pragma once

#include <memory>
#include <vector>

#include "engine/physics/ColliderTree.h"
#include "engine/physics/Joint.h"

class btCollisionShape;
class btGeneric6DofSpring2Constraint;
class btRigidBody;
class btTransform;

// What Bullet knows of an object: its colliders in one shape, and its pose. For this room's own use.
namespace engine::detail {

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
  LayerMask Passes{0};
  float Mass = 0;
  uint32_t Near = 0;        // the last step in which a moving body was near
  Pose Lately;              // where it was when that was last noted
  bool Stalled = false;     // it has got nowhere since the time before
  double CarriedUntil = 0;  // Clock::Game(): up to then its surroundings' moves are those of its carrier
  uint32_t Given = 0;       // the version of the object's pose that Bullet has, unless dynamic
  Vec3 Speed;               // before the step
  bool Awake = false;       // at its beginning

  // Of bodies whose object shows the poses between steps.
  Pose From, To;
  Pose Told, Written;    // what the object was last told, and where that brought it: within a parent it's rounded
  uint32_t Version = 0;  // of the object's pose when Written was
  bool Put = false;      // code moved it: Bullet doesn't know yet
  bool Shown = false;
  int Depth = 0;

  Body();
  ~Body();
  void Build();       // makes Bullet's body, anew when there was one; it must not take part then
  void CheckParts();  // whether one of them moved within it, or changed its form
  // Takes over what code wrote into the object since the simulation did. `jump`: it stands there now, without a way
  // between.
  void TakeWritten(bool jump);
};

// A joint. Bullet has it while one of its bodies is simulated.
struct Link {
  engine::Joint* Joint;
  Body *Outer = nullptr, *Inner = nullptr;  // Outer: the connected one, none for the world
  std::unique_ptr<btGeneric6DofSpring2Constraint> Bullet;

  explicit Link(engine::Joint* joint);
  ~Link();
};

btTransform TransformOf(const Pose& pose);
Pose PoseOf(const btTransform& transform);
Pose PoseOf(const Object* object);  // in the world, unscaled

}  // namespace engine::detail
