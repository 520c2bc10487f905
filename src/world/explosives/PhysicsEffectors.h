#pragma once

#include "Common.h"
#include "engine/physics/Rigidbody.h"

// Gives the body beside it a push and a spin when a scene tells it to.
class PhysicsEffector : public Component {
 public:
  Vec3 Force, ForceMin;
  bool RandomForce = false;  // each part somewhere between the two
  engine::ForceMode ForceType = engine::ForceMode::Force;
  bool ForceIsLocal = false;  // the vector is taken into the object's space before it is applied
  Vec3 Torque, TorqueMin;
  bool RandomTorque = false;
  bool RandomTorqueForDirection = false;  // with RandomTorque: each part either way round
  engine::ForceMode TorqueType = engine::ForceMode::Force;
  bool TorqueIsLocal = false;
  bool DisableKinematic = true;

  void Apply();  // both
  void ApplyForce();
  void ApplyTorque();

  static void Describe(Type<PhysicsEffector>& type);

 private:
  engine::Rigidbody& FreedBody() const;
  Vec3 ToLocal(Vec3 vector) const;
};

// A jet: blows along its forward direction, and so pushes a body the other way from where it stands.
class PhysicsThrustEffector : public Component {
 public:
  float ThrustForce = 10;
  engine::ForceMode ThrustMode = engine::ForceMode::VelocityChange;
  float FluctuationsOffset = 0;  // the force wanders this far up and down,
  float FluctuationsPeriod = 0;  // to a new value in so many seconds; 0: it is steady
  bool UseTimer = false;         // false: until Stop
  float ThrustTime = 1;          // seconds
  SceneEvent<> StartEvent, StopEvent;

  bool IsActive() const { return _isActive; }
  void Activate();  // while it blows, only its time begins anew
  void Stop();

  static void Describe(Type<PhysicsThrustEffector>& type);

 protected:
  void OnFixedStep() override;

 private:
  void Fluctuate();

  Ref<engine::Rigidbody> _rigidbody;  // authored
  bool _isActive = false;
  float _thrustTimer = 0;
  float _fluctuationFactor = 0, _fluctuationValue = 0, _fluctuationPrevValue = 0, _fluctuationTargetValue = 0;
};
