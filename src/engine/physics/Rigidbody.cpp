/*
 * Carries velocities, forces and sleep between a Rigidbody and the Bullet body that Simulation
 * keeps for it. Simulation::Of brings that body into line with the fields before it hands it out,
 * so even a getter may rebuild it. It gives null while the component is disabled or kinematic:
 * then writes do nothing and velocities read as zero. Enabling and disabling add and remove the
 * body.
 */
#include "engine/physics/Rigidbody.h"

#include <btBulletDynamicsCommon.h>

#include "engine/physics/Simulation.h"

namespace engine {

using namespace detail;

static btVector3 Point(Vec3 v) { return ToBullet<btVector3>(v); }

void Rigidbody::Describe(Type<Rigidbody>& type) {
  type.Field("Kinematic", &Rigidbody::Kinematic);
  type.Field("Mass", &Rigidbody::Mass);
  type.Field("Damping", &Rigidbody::Damping);
  type.Field("AngularDamping", &Rigidbody::AngularDamping);
  type.Field("Gravity", &Rigidbody::Gravity);
  type.Field("Collides", &Rigidbody::Collides);
  type.Field("Passes", &Rigidbody::Passes);
  type.Field("Continuous", &Rigidbody::Continuous);
  type.Field("Interpolate", &Rigidbody::Interpolate);
  type.Field("SolverIterations", &Rigidbody::SolverIterations);
  type.Field("SleepThreshold", &Rigidbody::SleepThreshold);
  type.Field("MaxAngularVelocity", &Rigidbody::MaxAngularVelocity);
  type.Operation("SetKinematic", &Rigidbody::SetKinematic);
  type.Operation("SetGravity", &Rigidbody::SetGravity);
  type.Operation("SetCollides", &Rigidbody::SetCollides);
  type.Operation("SetVelocity", &Rigidbody::SetVelocity);
  type.Operation("SetAngularVelocity", &Rigidbody::SetAngularVelocity);
  type.Operation("AddForce", &Rigidbody::AddForce);
  type.Operation("AddForceAt", &Rigidbody::AddForceAt);
  type.Operation("AddTorque", &Rigidbody::AddTorque);
  type.Operation("WakeUp", &Rigidbody::WakeUp);
  type.Operation("Sleep", &Rigidbody::Sleep);
}

void Rigidbody::OnEnable() { Simulation::Add(this); }
void Rigidbody::OnDisable() { Simulation::Remove(this); }

Vec3 Rigidbody::Velocity() const {
  btRigidBody* body = Simulation::Of(this);
  return body ? PointOf(body->getLinearVelocity()) : Vec3();
}

Vec3 Rigidbody::AngularVelocity() const {
  btRigidBody* body = Simulation::Of(this);
  return body ? PointOf(body->getAngularVelocity()) : Vec3();
}

void Rigidbody::SetVelocity(Vec3 velocity) {
  if (btRigidBody* body = Simulation::Of(this)) {
    // Bullet doesn't move a sleeping body, so it must be awake for the new velocity to show.
    body->activate(true);
    body->setLinearVelocity(Point(velocity));
  }
}

void Rigidbody::SetAngularVelocity(Vec3 velocity) {
  if (btRigidBody* body = Simulation::Of(this)) {
    body->activate(true);
    body->setAngularVelocity(Point(velocity));
  }
}

Vec3 Rigidbody::CenterOfMass() const {
  btRigidBody* body = Simulation::Of(this);
  return body ? PointOf(body->getCenterOfMassPosition()) : Self()->Position();
}

void Rigidbody::AddForce(Vec3 force, ForceMode mode) {
  // A push through the centre of mass has no lever arm and so causes no spin.
  if (btRigidBody* body = Simulation::Of(this)) AddForceAt(force, PointOf(body->getCenterOfMassPosition()), mode);
}

void Rigidbody::AddForceAt(Vec3 force, Vec3 point, ForceMode mode) {
  btRigidBody* body = Simulation::Of(this);
  if (!body) return;
  body->activate(true);
  // Bullet divides by the mass, so multiplying first cancels it: for a mass of 2 and a change of
  // 3, the impulse is 6 and the speed gained 3. The lower bound is the one Simulation uses for the
  // body's mass.
  if (mode == ForceMode::VelocityChange || mode == ForceMode::Acceleration) force *= std::max(Mass, 1e-3f);
  // Bullet wants the point relative to the centre of mass, not in the world.
  btVector3 arm = Point(point) - body->getCenterOfMassPosition();
  // applyForce gathers until the next step, while applyImpulse changes the velocity at once.
  if (mode == ForceMode::Force || mode == ForceMode::Acceleration) body->applyForce(Point(force), arm);
  else body->applyImpulse(Point(force), arm);
}

void Rigidbody::AddTorque(Vec3 torque, ForceMode mode) {
  btRigidBody* body = Simulation::Of(this);
  if (!body) return;
  body->activate(true);
  btVector3 turn = Point(torque);
  switch (mode) {
    case ForceMode::Force: body->applyTorque(turn); break;
    case ForceMode::Impulse: body->applyTorqueImpulse(turn); break;
    case ForceMode::VelocityChange: body->setAngularVelocity(body->getAngularVelocity() + turn); break;
    // Bullet multiplies a torque by the inverse inertia; multiplying by the inertia first leaves
    // just the wanted acceleration.
    case ForceMode::Acceleration: body->applyTorque(body->getInvInertiaTensorWorld().inverse() * turn); break;
  }
}

bool Rigidbody::Sleeping() const {
  btRigidBody* body = Simulation::Of(this);
  // Without a simulated body, as when kinematic or disabled, it counts as sleeping.
  return !body || !body->isActive();
}

void Rigidbody::Sleep() {
  if (btRigidBody* body = Simulation::Of(this)) {
    // Bullet keeps velocities through sleep, so without this the body would move on at its old
    // speed when woken.
    body->setLinearVelocity({0, 0, 0});
    body->setAngularVelocity({0, 0, 0});
    body->forceActivationState(ISLAND_SLEEPING);
  }
}

void Rigidbody::WakeUp() {
  if (btRigidBody* body = Simulation::Of(this)) body->activate(true);
}

}  // namespace engine
