/*
 * Pushes bodies in two ways. PhysicsEffector acts once for each call: it picks a fixed or random
 * vector, converts it if asked, and applies it to the body beside it. PhysicsThrustEffector pushes
 * in every fixed step between Activate and Stop, with a strength that may wander, and can stop
 * itself by a timer. Its StopEvent is what sets off a jetting gas cylinder.
 */
#include "world/explosives/PhysicsEffectors.h"

using engine::Rigidbody;

namespace {

// Each axis is drawn by itself, so the result lies anywhere in the box between the two corners,
// not just on the line joining them.
Vec3 Between(Vec3 low, Vec3 high) {
  return {Random::Range(low.x, high.x), Random::Range(low.y, high.y), Random::Range(low.z, high.z)};
}
float GetRandomDirection() { return Random::Range(0, 100) <= 50 ? -1.f : 1.f; }

}  // namespace

// --- PhysicsEffector ---
void PhysicsEffector::Apply() {
  ApplyForce();
  ApplyTorque();
}

void PhysicsEffector::ApplyForce() {
  Vec3 force = RandomForce ? Between(ForceMin, Force) : Force;
  FreedBody().AddForce(ForceIsLocal ? ToLocal(force) : force, ForceType);
}

void PhysicsEffector::ApplyTorque() {
  Vec3 torque = RandomTorque ? Between(TorqueMin, Torque) : Torque;
  // Signs are drawn for each axis apart. A range from 2 to 5 thus gives 2 to 5 or -5 to -2, and
  // never a weak spin near 0.
  if (RandomTorque && RandomTorqueForDirection)
    torque = torque * Vec3{GetRandomDirection(), GetRandomDirection(), GetRandomDirection()};
  FreedBody().AddTorque(TorqueIsLocal ? ToLocal(torque) : torque, TorqueType);
}

Rigidbody& PhysicsEffector::FreedBody() const {
  // Both Apply methods rely on a Rigidbody beside this component.
  Rigidbody& body = *Ref<Rigidbody>(Get<Rigidbody>());
  if (DisableKinematic) body.SetKinematic(false);
  return body;
}

// Object's ToLocal takes a point, so the position is added first and drops out again: for an
// unturned, unscaled object at (5, 0, 0), the vector (0, 0, 2) goes in as (5, 0, 2) and comes back
// as (0, 0, 2).
Vec3 PhysicsEffector::ToLocal(Vec3 vector) const { return Self()->ToLocal(Self()->Position() + vector); }

void PhysicsEffector::Describe(Type<PhysicsEffector>& type) {
  using Me = PhysicsEffector;
  type.Field("Force", &Me::Force);
  type.Field("ForceMin", &Me::ForceMin);
  type.Field("RandomForce", &Me::RandomForce);
  type.Field("ForceType", &Me::ForceType);
  type.Field("ForceIsLocal", &Me::ForceIsLocal);
  type.Field("Torque", &Me::Torque);
  type.Field("TorqueMin", &Me::TorqueMin);
  type.Field("RandomTorque", &Me::RandomTorque);
  type.Field("RandomTorqueForDirection", &Me::RandomTorqueForDirection);
  type.Field("TorqueType", &Me::TorqueType);
  type.Field("TorqueIsLocal", &Me::TorqueIsLocal);
  type.Field("DisableKinematic", &Me::DisableKinematic);
  type.Operation("Apply", &Me::Apply);
  type.Operation("ApplyForce", &Me::ApplyForce);
  type.Operation("ApplyTorque", &Me::ApplyTorque);
}

// --- PhysicsThrustEffector ---
void PhysicsThrustEffector::Activate() {
  _thrustTimer = ThrustTime;
  if (std::exchange(_isActive, true)) return;
  _fluctuationValue = 0;
  // A factor of 1 counts as a finished stretch, so the first step draws a target at once and the
  // force sets out from its plain value.
  _fluctuationFactor = 1;
  StartEvent.Raise();
}

void PhysicsThrustEffector::Stop() {
  // Cleared before the event, so StopEvent comes once for each run, even if a listener calls Stop
  // again.
  if (std::exchange(_isActive, false)) StopEvent.Raise();
}

void PhysicsThrustEffector::OnFixedStep() {
  // Stands before the test for activity, so the limit on spin holds while the jet is off too.
  if (_rigidbody) _rigidbody->MaxAngularVelocity = 10;
  if (!_isActive) return;
  Fluctuate();
  // A force of 10 with a fluctuation of 2 pushes with 12. It acts at the jet's own position, so
  // off the body's centre of mass it also turns the body.
  if (_rigidbody)
    _rigidbody->AddForceAt(Self()->Forward() * -(ThrustForce + _fluctuationValue), Self()->Position(), ThrustMode);
  if (!UseTimer) return;
  // The time is tested before it is reduced, so Stop comes one step after it has run out: 0.5
  // seconds in steps of 0.25 give two steps that count down and a third that pushes and stops.
  if (_thrustTimer > 0) _thrustTimer -= Clock::FixedStep;
  else Stop();
}

void PhysicsThrustEffector::Fluctuate() {
  // Without a period there is nothing to divide by, and a value of 0 leaves the plain ThrustForce.
  if (FluctuationsPeriod <= 0) {
    _fluctuationFactor = _fluctuationValue = 0;
    return;
  }
  if (_fluctuationFactor >= 1) {
    _fluctuationFactor = 0;
    // The next stretch begins at the value just reached, so the force glides to its new target and
    // doesn't jump.
    _fluctuationPrevValue = _fluctuationValue;
    _fluctuationTargetValue = Random::Range(-FluctuationsOffset, FluctuationsOffset);
  }
  _fluctuationFactor = engine::Advance(_fluctuationFactor, Clock::FixedStep, FluctuationsPeriod);
  _fluctuationValue = engine::Lerp(_fluctuationPrevValue, _fluctuationTargetValue, _fluctuationFactor);
}

void PhysicsThrustEffector::Describe(Type<PhysicsThrustEffector>& type) {
  using Me = PhysicsThrustEffector;
  type.Field("_rigidbody", &Me::_rigidbody);
  type.Field("ThrustForce", &Me::ThrustForce);
  type.Field("ThrustMode", &Me::ThrustMode);
  type.Field("FluctuationsOffset", &Me::FluctuationsOffset);
  type.Field("FluctuationsPeriod", &Me::FluctuationsPeriod);
  type.Field("UseTimer", &Me::UseTimer);
  type.Field("ThrustTime", &Me::ThrustTime);
  type.Field("StartEvent", &Me::StartEvent);
  type.Field("StopEvent", &Me::StopEvent);
  type.Operation("Activate", &Me::Activate);
  type.Operation("Stop", &Me::Stop);
}
