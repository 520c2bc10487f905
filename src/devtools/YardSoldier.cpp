/*
 * Drives a soldier through his nav agent, animator, aim solver and rigidbodies. The public calls
 * mostly set a few flags and references, and OnFrame turns these into animator values, body
 * rotation and aim. _place is set while he is on his way and is emptied once he has arrived and
 * turned, which is also what Patrol waits for. Crouching and having a _place exclude each other,
 * and being limp stops nearly everything until the next Fall.
 */
#include "devtools/YardSoldier.h"

#include "engine/animation/AimSolver.h"
#include "engine/animation/Animator.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"

using engine::Rigidbody;

namespace {

enum CoverPose { None = -1, SitRight = 5 };
constexpr float Braking = 0.9f;    // metres before the end of the way
constexpr float EyeHeight = 1.35f;

}  // namespace

void YardSoldier::OnCreate() {
  Body->SetBool("IsEquiped", true);
  Body->SetInt("EquipType", 2);
  Body->SetInt("CoverPose", None);
  // Swaps just the materials whose key ends in ":side"; the reference into the renderer's list
  // makes the assignment change the slot itself.
  if (Side)
    for (engine::Renderer* renderer : Body->Self()->GetAllInChildren<engine::Renderer>())
      for (Ref<Material>& material : renderer->Materials)
        if (material && material->Key.ends_with(":side")) material = Side;
  if (auto* signals = Body->Get<Vask::AnimatorSignals::AnimatorSignalDispatcher>())
    signals->SignalEvent.Add(this, [this](const Vask::AnimatorSignals::AnimatorSignal& signal) {
      // Ends the lock that Reload sets, when the animation signals that it is through.
      if (signal.Is("weapon", "reload_end")) Body->SetBool("ExitReloadLock", false);
    });
}

void YardSoldier::OnStart() {
  if (Patrols) StartRoutine(Patrol());
}

Routine YardSoldier::Patrol() {
  for (;;) {
    GoToNext();
    // OnFrame empties _place on arrival, and Fall does so too. If GoTo refused, it is empty
    // already and only the pause below passes.
    co_await Until([this] { return !_place; });
    co_await Seconds(Random::Range(1.5f, 4.f));
  }
}

void YardSoldier::GoTo(Object* place) {
  if (_limp || !place) return;
  // Has to stand up before _place is set, because Crouch does nothing while he has one.
  if (_crouching) Crouch();
  if (Agent->SetDestination(place->Position())) _place = place;
}

void YardSoldier::GoToNext() {
  if (Places.empty()) return;
  GoTo(Places[_next % Places.size()].Get());
  // Moves on even when GoTo refused, so a place that can't be reached doesn't hold up the round.
  ++_next;
}

void YardSoldier::Crouch() {
  if (_limp || _place) return;
  _crouching = !_crouching;
  _leaning = false;
  Body->SetInt("CoverPose", _crouching ? SitRight : None);
  Body->SetBool("CoverMode", _crouching);
}

void YardSoldier::LeanOut() { _leaning = !_leaning && !_limp; }

void YardSoldier::AimAt(Object* target) {
  // Naming the same target again lets go of it, as null does.
  _target = _target.Get() == target ? nullptr : target;
  _leaning = bool(_target);
}

void YardSoldier::Reload() {
  if (_limp) return;
  Body->SetBool("ExitReloadLock", true);
  Body->CrossFade("Reload", 0.15f);
}

void YardSoldier::Fall() {
  SetLimp(!_limp);
  Fell.Raise(_limp);
  if (!_limp) return;
  Agent->ResetPath();
  // Also ends Patrol's wait; once up again he doesn't resume the old way.
  _place = nullptr;
  _leaning = _crouching = false;
  for (Rigidbody* part : Body->Self()->GetAllInChildren<Rigidbody>())
    if (part->Self()->Name == "chest")
      part->AddForce((Self()->Forward() * -2.2f + Vec3::Up * 0.6f + Self()->Right() * Random::Range(-1.f, 1.f)), engine::ForceMode::VelocityChange);
}

// Hands the body over between animation and physics: animator, aim solver and agent are off
// exactly while the rigidbodies move freely.
void YardSoldier::SetLimp(bool limp) {
  _limp = limp;
  Body->SetEnabled(!limp);
  Aim->SetEnabled(!limp);
  Agent->SetEnabled(!limp);
  for (Rigidbody* part : Body->Self()->GetAllInChildren<Rigidbody>()) part->SetKinematic(!limp);
  if (!limp) {
    Body->SetBool("CoverMode", false);
    Body->Play("Idle", 0);
  }
}

void YardSoldier::OnFrame() {
  float step = Clock::GameStep();
  if (_limp || step <= 0) return;
  float left = Agent->HasPath() ? Agent->RemainingDistance() : 0;
  bool moving = _place && left > 0.05f;
  Vec3 velocity = Agent->Velocity().Flat();
  // With 2 m left he moves, with 0.5 m he is stopping, and at 0.05 m or less neither holds.
  Body->SetBool("IsMove", moving && left > Braking);
  Body->SetBool("IsStopping", moving && left <= Braking);
  // The switch lies at 2.7 (0.6 of 4.5): a speed of 3 gives 1, a speed of 2 gives 0.5.
  Body->SetFloat("MoveValue", engine::InverseLerp(0, 4.5f, Agent->Speed) > 0.6f ? 1 : 0.5f);
  Body->SetBool("LookOut", _leaning);

  Quat facing = Self()->Rotation();
  if (moving && velocity.Length() > 0.2f) facing = Quat::Look(velocity);
  else if (_place) facing = Quat::Look(_place->Forward().Flat());
  else if (_target && !_crouching) facing = Quat::Look((_target->Position() - Self()->Position()).Flat());
  Self()->SetRotation(engine::RotateTowards(Self()->Rotation(), facing, TurnSpeed * step));
  // Arrival needs both: the way is done and he stands within a degree of the place's direction.
  if (_place && !moving && engine::Angle(Self()->Rotation(), facing) < 1) _place = nullptr;

  Vec3 ahead = Self()->Position() + Self()->Forward() * 12 + Vec3::Up * EyeHeight;
  Vec3 wanted = _target ? _target->Position() + Vec3::Up * 1.2f : ahead;
  // The exponent makes the smoothing independent of the frame rate; a step of 1/60 s covers about
  // 12% of the gap.
  AimPoint->SetPosition(engine::Lerp(AimPoint->Position(), wanted, 1 - std::exp(-step * 8)));
  Aim->Weight = engine::MoveTowards(Aim->Weight, _leaning && _target && !moving ? 1 : 0, step * 4);
}

void YardSoldier::Describe(Type<YardSoldier>& type) {
  type.Field("Agent", &YardSoldier::Agent);
  type.Field("Body", &YardSoldier::Body);
  type.Field("Aim", &YardSoldier::Aim);
  type.Field("AimPoint", &YardSoldier::AimPoint);
  type.Field("TurnSpeed", &YardSoldier::TurnSpeed);
  type.Field("Side", &YardSoldier::Side);
  type.Field("Patrols", &YardSoldier::Patrols);
  type.Field("Places", &YardSoldier::Places);
  type.Field("Fell", &YardSoldier::Fell);
  type.Operation("GoTo", &YardSoldier::GoTo);
  type.Operation("GoToNext", &YardSoldier::GoToNext);
  type.Operation("Crouch", &YardSoldier::Crouch);
  type.Operation("LeanOut", &YardSoldier::LeanOut);
  type.Operation("AimAt", &YardSoldier::AimAt);
  type.Operation("Reload", &YardSoldier::Reload);
  type.Operation("Fall", &YardSoldier::Fall);
}
