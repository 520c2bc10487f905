/*
 * Makes the physics types known and hooks the simulation into the frame: showing last poses,
 * running fixed steps and showing poses in between.
 */
#include "engine/Engine.h"
#include "engine/physics/Simulation.h"
#include "engine/scene/Frame.h"

namespace engine {

void RegisterPhysics() {
  Types::Add<PhysicsMaterial, Collider, BoxCollider, SphereCollider, CapsuleCollider, MeshCollider, Rigidbody, Joint,
             CharacterJoint, HingeJoint>();
  Frame::At(Step::Starts, &Simulation::ShowLast, 100);
  Frame::At(Step::Fixed, &Simulation::Step);
  Frame::At(Step::Navigation, &Simulation::ShowBetween, -100);
}

}  // namespace engine
