/*
 * Gives joints their fields, their place in the simulation and their settings in Bullet. A joint
 * takes its pose of rest at creation and is added to and removed from the Simulation as it is
 * switched on and off. The Tune methods then write limits, springs and motors from the fields into
 * the constraint, so a changed field counts from the next call on.
 */
#include "engine/physics/Joint.h"

#include <BulletDynamics/ConstraintSolver/btGeneric6DofSpring2Constraint.h>

#include "engine/physics/Simulation.h"

namespace engine {

void Joint::Describe(Type<Joint>& type) {
  type.Field("Connected", &Joint::Connected);
  type.Field("Anchor", &Joint::Anchor);
  type.Field("Axis", &Joint::Axis);
  type.Field("Collides", &Joint::Collides);
}

// Done here and not in OnEnable, so that switching a joint off and on doesn't take a new pose of
// rest.
void Joint::OnCreate() { FindRest(); }
void Joint::OnEnable() { Simulation::Add(this); }
void Joint::OnDisable() { Simulation::Remove(this); }

void LimitSpring::Describe(Type<LimitSpring>& type) {
  type.Field("Spring", &LimitSpring::Spring);
  type.Field("Damper", &LimitSpring::Damper);
}

void CharacterJoint::Describe(Type<CharacterJoint>& type) {
  type.Base<Joint>();
  type.Field("SwingAxis", &CharacterJoint::SwingAxis);
  type.Field("LowTwist", &CharacterJoint::LowTwist);
  type.Field("HighTwist", &CharacterJoint::HighTwist);
  type.Field("Swing1", &CharacterJoint::Swing1);
  type.Field("Swing2", &CharacterJoint::Swing2);
  type.Field("TwistSpring", &CharacterJoint::TwistSpring);
  type.Field("SwingSpring", &CharacterJoint::SwingSpring);
  type.Field("Friction", &CharacterJoint::Friction);
  type.Field("Projection", &CharacterJoint::Projection);
}

void HingeJoint::Describe(Type<HingeJoint>& type) {
  type.Base<Joint>();
  type.Field("UseLimits", &HingeJoint::UseLimits);
  type.Field("Low", &HingeJoint::Low);
  type.Field("High", &HingeJoint::High);
  type.Field("UseSpring", &HingeJoint::UseSpring);
  type.Field("Spring", &HingeJoint::Spring);
  type.Field("Target", &HingeJoint::Target);
  type.Operation("SetTarget", &HingeJoint::SetTarget);
}

float HingeJoint::Angle() const { return Simulation::AngleOf(this); }

// Bullet counts these angles the other way round.
static void Limit(btGeneric6DofSpring2Constraint& constraint, int axis, float low, float high,
                  const LimitSpring& spring) {
  // Bullet numbers the three shifts 0 to 2 and the turns 3 to 5. The signs change and the ends
  // swap places: -20 to 70 degrees becomes -70 to 20.
  constraint.setLimit(3 + axis, -high * DegToRad, -low * DegToRad);
  // Turns spring and damper into Bullet's share of the error mended in a step and its softness.
  // With a step of 0.02, a spring of 100 and a damper of 3, `stiffness` is 2 and `both` 5: a share
  // of 0.4 and a softness of 0.2. Without a spring the softness is 0, and `both`, which may be 0,
  // isn't divided by.
  float stiffness = Clock::FixedStep * spring.Spring, both = stiffness + spring.Damper;
  constraint.setParam(BT_CONSTRAINT_STOP_ERP, spring.Spring > 0 ? stiffness / both : 0.2f, 3 + axis);
  constraint.setParam(BT_CONSTRAINT_STOP_CFM, spring.Spring > 0 ? 1 / both : 0, 3 + axis);
}

void CharacterJoint::Tune(btGeneric6DofSpring2Constraint& constraint) const {
  Limit(constraint, 0, LowTwist, HighTwist, TwistSpring);
  Limit(constraint, 1, -Swing1, Swing1, SwingSpring);
  Limit(constraint, 2, -Swing2, Swing2, SwingSpring);
  constexpr float Fast = 3.5f, Least = 0.2f;  // radians a second, a share
  const btVector3 turning =
      constraint.getRigidBodyA().getAngularVelocity() - constraint.getRigidBodyB().getAngularVelocity();
  // At 1.75 radians a second half of the friction brakes, from 3.5 on all of it.
  const float friction = Friction * std::clamp(turning.length() / Fast, Least, 1.f);
  for (int axis : {3, 4, 5}) {  // a motor that wants to stand still
    constraint.enableMotor(axis, Friction > 0);
    constraint.setMaxMotorForce(axis, friction);
  }
}

void HingeJoint::Tune(btGeneric6DofSpring2Constraint& constraint) const {
  // The empty spring makes these limits hard; the hinge's own spring is set apart from them,
  // below.
  if (UseLimits) Limit(constraint, 0, Low, High, {});
  else constraint.setLimit(3, 1, -1);  // free
  // Equal ends lock the two other turns.
  constraint.setLimit(4, 0, 0);
  constraint.setLimit(5, 0, 0);
  constraint.enableSpring(3, UseSpring);
  constraint.setStiffness(3, Spring.Spring);
  constraint.setDamping(3, Spring.Damper);
  // The sign changes as in Limit, so a target of 30 degrees is -30 for Bullet.
  constraint.setEquilibriumPoint(3, -Target * DegToRad);
}

}  // namespace engine
