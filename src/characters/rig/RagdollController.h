#pragma once

#include "core/damage/DamageData.h"

namespace engine {
class Animator;
class PhysicsMaterial;
class Rigidbody;
}  // namespace engine

// Hands a model's bones from its animator to physics, and back.
class RagdollController : public Component {
 public:
  struct ImpactForceData {
    ::DamageType DamageType;
    float Force = 0;

    static void Describe(Type<ImpactForceData>& type);
  };

  Ref<engine::Rigidbody> MainPart;  // is pushed by a hit that struck none of them
  std::vector<Ref<engine::Rigidbody>> RagdollParts;

  void Kill(const DamageData& damage);  // it falls, pushed by the hit's impulse, give or take a quarter
  void Restore();
  void ApplyVelocity(Vec3 velocity);  // of all parts, once it falls
  void SetPhysicMaterial(engine::PhysicsMaterial* material);
  void AutoFillParts();  // for authors: every body from its object down

  static void Describe(Type<RagdollController>& type);

 protected:
  void OnValidate() override;
  void OnCreate() override;

 private:
  void SetLimp(bool limp);
  void ApplyForce(const DamageData& damage);
  void Toss(Vec3 away, float chance);
  Routine SettleIE();
  void TipOver(float side);
  void IgnoreSelfCollisions();

  // Authored.
  Ref<engine::Animator> _animator;  // none: the one beside it
  float _linearDamping = 1, _angularDamping = 1;
  int _solverIterations = 12,
      _solverVelocityIterations = 4;  // physics has one kind of round, and makes the sum of these
  float _sleepThreshold = 0.1f;
  float _jointSpring = 50, _jointDamper = 10;  // of the joints' limits
  float _jointFriction = 0;                    // newton metres
  bool _ignoreSelfCollisions = true;
  LayerMask _passes{0};  // other soldiers and their arms, say: a heap of them never comes to rest
  // What a blast that pushes at all adds.
  float _blastLift = 0;  // metres a second, upwards
  float _blastSpin = 0;  // radians a second, head over heels
  RoutineHandle _settling;
};

// How hard each kind of damage throws a body.
class RagdollControllerConfig : public DataAsset {
 public:
  float DeadDrag = 5, DeadDragTime = 0.2f;
  float DefaultForce = 100;
  std::vector<RagdollController::ImpactForceData> ImpactForceTable;

  float GetImpactForce(const DamageType& type) const;  // of its first row, or DefaultForce

  static void Describe(Type<RagdollControllerConfig>& type);
};
