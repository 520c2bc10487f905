/*
 * Switches a character between animation and physics. OnCreate sets up the bodies and keeps them
 * kinematic; Kill turns the animator off, frees them, applies the damage's push and starts a
 * routine that tips over a body balanced on its head; Restore takes all of that back. The first
 * entry of RagdollParts is treated as the hips by SettleIE, TipOver and Toss, so the order of the
 * list matters. MainPart takes the pushes that hit no listed part.
 */
#include "characters/rig/RagdollController.h"

#include "engine/animation/Animator.h"
#include "engine/physics/Joint.h"
#include "engine/physics/Physics.h"

using engine::Collider;
using engine::Rigidbody;

void RagdollController::OnValidate() {
  if (!_animator) _animator = Get<engine::Animator>();
}

void RagdollController::OnCreate() {
  // Empty slots go first, because the loop below and IgnoreSelfCollisions use the parts without a
  // check. Later methods do check.
  std::erase(RagdollParts, nullptr);
  for (const Ref<Rigidbody>& part : RagdollParts) {
    part->Kinematic = true;
    part->Damping = _linearDamping;
    part->AngularDamping = _angularDamping;
    part->SolverIterations = _solverIterations + _solverVelocityIterations;
    part->SleepThreshold = _sleepThreshold;
    part->Passes = _passes;
    if (auto* joint = part->Get<engine::CharacterJoint>()) {
      joint->Projection = true;
      joint->TwistSpring = joint->SwingSpring = {_jointSpring, _jointDamper};
      joint->Friction = _jointFriction;
    }
  }
  if (_ignoreSelfCollisions) IgnoreSelfCollisions();
}

void RagdollController::IgnoreSelfCollisions() {
  // Starting k past i takes each pair once and never a part with itself: four parts give six
  // pairs. Parts without a collider are passed over.
  for (size_t i = 0; i < RagdollParts.size(); ++i)
    for (size_t k = i + 1; k < RagdollParts.size(); ++k)
      if (Collider* a = RagdollParts[i]->Get<Collider>(), *b = RagdollParts[k]->Get<Collider>(); a && b)
        engine::Physics::IgnoreCollision(a, b);
}

void RagdollController::Kill(const DamageData& damage) {
  // The order counts. The animator stops first so that it no longer drives the bones, then the
  // bodies are brought to the pose it left, and only then are they freed. The force comes after
  // that, since a kinematic body doesn't answer to it.
  _animator->SetEnabled(false);
  engine::Physics::SyncTransforms();
  SetLimp(true);
  ApplyForce(damage);
  // A second Kill without a Restore would otherwise leave two routines tipping the same body.
  StopRoutine(_settling);
  _settling = StartRoutine(SettleIE());
}

// Nobody stays on his head and knees, or on his head with his legs against a wall: he is tipped over, to either side in
// turn. Who lies over a wall stays there all the same.
Routine RagdollController::SettleIE() {
  constexpr float Often = 0.2f, Slow = 0.4f, Raised = 0.08f;  // seconds, metres a second, metres
  constexpr int Attempts = 4;
  if (RagdollParts.empty() || !MainPart) co_return;
  const Ref<Rigidbody> hips = RagdollParts.front();
  for (int attempt = 0, quiet = 0; attempt < Attempts;) {
    co_await Seconds(Often);
    // Checked after every wait, as the parts may be gone by then. A sleeping body has come to rest
    // and is left as it lies.
    if (!hips || !MainPart || hips->Sleeping()) co_return;
    // Stuck means nearly still with the hips more than 0.08 above MainPart: hips at 0.5 over a
    // MainPart at 0.3 count, at 0.35 they don't. MainPart has to be another body than the hips for
    // this to come true.
    const bool isStuck =
        hips->Velocity().Length() < Slow && hips->CenterOfMass().y > MainPart->CenterOfMass().y + Raised;
    quiet = isStuck ? quiet + 1 : 0;
    // Two checks in a row must agree, so the first push comes after 0.4 seconds at the earliest.
    // Skipping here doesn't use up an attempt; only a push does.
    if (quiet < 2) continue;  // once may be the top of a blast's arc
    TipOver(attempt++ % 2 ? -1.f : 1.f);
    quiet = 0;
  }
}

// About what he stands on.
void RagdollController::TipOver(float side) {
  constexpr float Spin = 3.5f;  // radians a second
  // The level line from MainPart to the hips is the axis that he is rolled about.
  Vec3 along = RagdollParts.front()->CenterOfMass() - MainPart->CenterOfMass();
  along.y = 0;
  // With the hips almost straight above MainPart the line is too short to give a direction.
  if (along.Length() < 0.05f) along = Self()->Forward();
  const Vec3 spin = along.Normalized() * (side * Spin);
  float ground = INFINITY;
  for (const Ref<Rigidbody>& part : RagdollParts)
    if (part) ground = std::min(ground, part->CenterOfMass().y);
  // The push grows with height over the lowest part, which itself gets none: 0.4 metres up it adds
  // 1.4 metres a second, sideways to the axis. It is added to the present velocity, so a slide
  // goes on.
  for (const Ref<Rigidbody>& part : RagdollParts)
    if (part) part->SetVelocity(part->Velocity() + Cross(spin, Vec3::Up * (part->CenterOfMass().y - ground)));
}

void RagdollController::Restore() {
  // Ends the routine before the bodies turn kinematic, so that it can't push them once the
  // animation leads again.
  StopRoutine(_settling);
  SetLimp(false);
  _animator->SetEnabled(true);
}

void RagdollController::SetLimp(bool limp) {
  for (const Ref<Rigidbody>& part : RagdollParts)
    if (part) part->SetKinematic(!limp);
}

void RagdollController::ApplyForce(const DamageData& damage) {
  float chance = Random::Range(0.75f, 1.25f);
  // Has to come before the impulse: Toss overwrites the velocities, and would wipe out a push that
  // was already given. Both share one random factor, so a strong throw goes with a strong push.
  if (damage.Type == DamageTypes::Explosion && damage.Impulse > 0) Toss(damage.Direction, chance);
  Vec3 force = damage.Direction * damage.Impulse * chance;
  // A hit on a listed part pushes that part at the point of impact, which also turns it; otherwise
  // the push goes to MainPart as a whole.
  for (const Ref<Rigidbody>& part : RagdollParts)
    if (part && damage.HitObject == part->Self())
      return part->AddForceAt(force, damage.Point, engine::ForceMode::Impulse);
  if (MainPart) MainPart->AddForce(force, engine::ForceMode::Impulse);
}

// Head over heels, with the hips ahead of the rest, so that he folds about them.
void RagdollController::Toss(Vec3 away, float chance) {
  if (RagdollParts.empty() || !RagdollParts.front()) return;
  Rigidbody& hips = *RagdollParts.front();
  // The axis is level and square to the blast, so that he turns over in its direction. The random
  // part, up to half as long, tilts it.
  Vec3 spin = (Cross(Vec3::Up, away).Normalized() + Random::InsideSphere() * 0.5f) * (_blastSpin * chance);
  Vec3 middle = hips.CenterOfMass(), lift = Vec3::Up * (_blastLift * chance);
  for (const Ref<Rigidbody>& part : RagdollParts) {
    if (!part) continue;
    // Lift plus the speed of a point turning about the hips, so that the parts set off as one body
    // instead of tearing at their joints.
    part->SetVelocity(lift + Cross(spin, part->CenterOfMass() - middle));
    part->SetAngularVelocity(spin);
  }
  // After the loop, which has just given the hips the same lift as the rest.
  hips.SetVelocity(lift * 2);
}

void RagdollController::ApplyVelocity(Vec3 velocity) {
  for (const Ref<Rigidbody>& part : RagdollParts)
    if (part) part->SetVelocity(velocity);
  // MainPart need not be in the list; if it is, this only sets the same velocity again.
  if (MainPart) MainPart->SetVelocity(velocity);
}

void RagdollController::SetPhysicMaterial(engine::PhysicsMaterial* material) {
  for (const Ref<Rigidbody>& part : RagdollParts)
    if (Collider* collider = part ? part->Get<Collider>() : nullptr) collider->Material = material;
}

void RagdollController::AutoFillParts() {
  std::vector<Rigidbody*> bodies = Self()->GetAllInChildren<Rigidbody>();
  // Replaces the authored list. The body found first becomes both the front of the list and
  // MainPart.
  RagdollParts.assign(bodies.begin(), bodies.end());
  MainPart = bodies.empty() ? nullptr : bodies.front();
}

float RagdollControllerConfig::GetImpactForce(const DamageType& type) const {
  // The first row for a type wins, so a second one for the same type has no effect.
  auto row = std::ranges::find(ImpactForceTable, type, &RagdollController::ImpactForceData::DamageType);
  return row == ImpactForceTable.end() ? DefaultForce : row->Force;
}

void RagdollController::ImpactForceData::Describe(Type<ImpactForceData>& type) {
  type.Field("DamageType", &ImpactForceData::DamageType);
  type.Field("Force", &ImpactForceData::Force);
}

void RagdollController::Describe(Type<RagdollController>& type) {
  type.Field("_animator", &RagdollController::_animator);
  type.Field("MainPart", &RagdollController::MainPart);
  type.Field("RagdollParts", &RagdollController::RagdollParts);
  type.Field("_linearDamping", &RagdollController::_linearDamping);
  type.Field("_angularDamping", &RagdollController::_angularDamping);
  type.Field("_solverIterations", &RagdollController::_solverIterations);
  type.Field("_solverVelocityIterations", &RagdollController::_solverVelocityIterations);
  type.Field("_sleepThreshold", &RagdollController::_sleepThreshold);
  type.Field("_jointSpring", &RagdollController::_jointSpring);
  type.Field("_jointDamper", &RagdollController::_jointDamper);
  type.Field("_jointFriction", &RagdollController::_jointFriction);
  type.Field("_ignoreSelfCollisions", &RagdollController::_ignoreSelfCollisions);
  type.Field("_passes", &RagdollController::_passes);
  type.Field("_blastLift", &RagdollController::_blastLift);
  type.Field("_blastSpin", &RagdollController::_blastSpin);
  type.Operation("Kill", &RagdollController::Kill);
  type.Operation("Restore", &RagdollController::Restore);
  type.Operation("ApplyVelocity", &RagdollController::ApplyVelocity);
  type.Operation("SetPhysicMaterial", &RagdollController::SetPhysicMaterial);
  type.Operation("AutoFillParts", &RagdollController::AutoFillParts);
}

void RagdollControllerConfig::Describe(Type<RagdollControllerConfig>& type) {
  type.Field("DeadDrag", &RagdollControllerConfig::DeadDrag);
  type.Field("DeadDragTime", &RagdollControllerConfig::DeadDragTime);
  type.Field("DefaultForce", &RagdollControllerConfig::DefaultForce);
  type.Field("ImpactForceTable", &RagdollControllerConfig::ImpactForceTable);
}
