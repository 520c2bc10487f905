/*
 * Flies an armed drone to its combat point and then has it fire in a steady rhythm. MainIE sends
 * it off through MoveTo and waits for _isCombatState, which MoveIE sets once the drone has come to
 * the end of the spline and follows its destination. From then on MainIE loops through waiting,
 * warning, firing and resting, while OnFrame aims the stand and moves the combat point on from
 * position to position. The drone is thus led indirectly: the point glides, and the drone follows
 * it.
 */
#include "enemies/machines/QuadrocopterBot.h"

#include "characters/targets/AttackTargets.h"
#include "enemies/machines/Quadrocopter.h"
#include "engine/animation/BezierSpline.h"
#include "engine/physics/Rigidbody.h"
#include "weapons/base/Weapon.h"
#include "weapons/guns/WeaponStand.h"

using engine::BezierSpline;

namespace {

constexpr float WarmUp = 2, Warning = 1, Burst = 5, Pause = 5;  // seconds; the warning is the end of the warm-up
constexpr float SplineSpeed = 0.1f;                             // share of its length a second
constexpr float Near = 1;                                       // metres

}  // namespace

// --- QuadrocopterCombatPoint ---
void QuadrocopterCombatPoint::NextPoint() {
  // With three positions, 2 becomes 3 and wraps to 0, which keeps the index valid for GetData.
  if (++SelectedIndex >= std::ssize(Positions)) SelectedIndex = 0;
}

void QuadrocopterCombatPoint::OnFrame() {
  // GetData reads with at(), which throws on an empty list.
  if (Positions.empty()) return;
  Self()->SetPosition(MoveTowards(Self()->Position(), GetData().Point->Position(), MoveSpeed * Clock::GameStep()));
}

void QuadrocopterCombatPoint::CombatPointData::Describe(Type<CombatPointData>& type) {
  type.Field("Point", &CombatPointData::Point);
  type.Field("StayTime", &CombatPointData::StayTime);
  type.Field("StayRandomPercent", &CombatPointData::StayRandomPercent);
}

void QuadrocopterCombatPoint::Describe(Type<QuadrocopterCombatPoint>& type) {
  using Me = QuadrocopterCombatPoint;
  type.Field("SelectedIndex", &Me::SelectedIndex);
  type.Field("MoveSpeed", &Me::MoveSpeed);
  type.Field("Positions", &Me::Positions);
  type.Operation("NextPoint", &Me::NextPoint);
}

// --- QuadrocopterBot ---
void QuadrocopterBot::FindPlayer() {
  if (const AttackTarget* player = AttackTargets::GetFirst(0)) Controlled->AimTarget = player->AimTransform();
}

void QuadrocopterBot::OnEnable() {
  // Each switching on begins anew with the flight, and a destroyed drone stays idle.
  if (IsAlive()) _mainCor.Start(this, MainIE());
}

Routine QuadrocopterBot::MainIE() {
  co_await NextFrame();  // for the drone's other parts to be created
  // The spline is looked for among the parents of the combat point. If there is none, MoveIE goes
  // straight to following.
  MoveTo(CombatPoint->Self(), CombatPoint->Self()->GetInParents<BezierSpline>());
  while (!_isCombatState) co_await NextFrame();
  // OnFrame aims the stand only once this is set, so the gun doesn't track the player during the
  // first approach.
  Controlled->LookAimTarget = true;
  // A cycle is 1 s of waiting, 1 s of warning, 5 s of fire and 5 s of rest, 12 in all. Without a
  // target the continue still passes through NextFrame, and the search is repeated about a second
  // later.
  for (;; co_await NextFrame()) {
    if (!Controlled->AimTarget) FindPlayer();
    co_await Seconds(WarmUp - Warning);
    if (!Controlled->AimTarget) continue;
    WarnEvent.Raise();
    co_await Seconds(Warning);
    Stand->TargetWeapon->ActionStart();
    Stand->TargetWeapon->ActionPress();
    co_await Seconds(Burst);
    Stand->TargetWeapon->ActionEnd(false);
    co_await Seconds(Pause);
  }
}

void QuadrocopterBot::OnFrame() {
  if (!IsAlive()) return;
  if (Controlled->LookAimTarget && Controlled->AimTarget) Stand->SetTarget(Controlled->AimTarget->Position());
  // The change time starts at 0, so the first move to another position comes as soon as the fight
  // begins.
  if (!_isCombatState || !CombatPoint || CombatPoint->Positions.empty() || Clock::Game() <= _nextCombatPointChangeTime)
    return;
  const QuadrocopterCombatPoint::CombatPointData& data = CombatPoint->GetData();
  CombatPoint->NextPoint();
  // A StayTime of 4 with a StayRandomPercent of 0.25 gives between 3 and 5 seconds.
  _nextCombatPointChangeTime =
      Clock::Game() + data.StayTime * (1 + Random::Range(-data.StayRandomPercent, data.StayRandomPercent));
}

void QuadrocopterBot::MoveTo(Object* destination, BezierSpline* spline) {
  if (IsAlive()) _moveCor.Start(this, MoveIE(destination, spline));
}

Routine QuadrocopterBot::MoveIE(Ref<Object> destination, Ref<BezierSpline> spline) {
  // While this is false OnFrame leaves the combat point where it is.
  _isCombatState = false;
  if (spline) {
    float t = 0, end = 0;
    // Both searches also give the place along the spline: t for where the drone joins it, end for
    // where it leaves it.
    Vec3 point = spline->FindNearestPoint(Self()->Position(), t);
    spline->FindNearestPoint(destination->Position(), end);
    // It first flies to the spline itself. Until it is within a metre t stands still, so the
    // moving point can't run ahead.
    for (Controlled->MoveTo(point); !IsDestination(point, Near);) co_await NextFrame();
    for (;; t += SplineSpeed * Clock::GameStep()) {
      point = spline->GetPoint(std::min(t, end));
      Controlled->MoveTo(point);
      // The point has to be at its end and the drone close to it. While the drone catches up t may
      // grow past end, but min holds the point there.
      if (t >= end && IsDestination(point, Near)) break;
      co_await NextFrame();
    }
  }
  Controlled->Follow(destination.Get());
  _isCombatState = true;
}

bool QuadrocopterBot::IsDestination(Vec3 point, float threshold) const {
  return Distance(Self()->Position(), point) < threshold;
}

bool QuadrocopterBot::IsDestination(float threshold) const {
  // False during the flight along a spline, since Quadrocopter's MoveTo clears FollowTarget.
  return Controlled->FollowTarget && IsDestination(Controlled->FollowTarget->Position(), threshold);
}

void QuadrocopterBot::CeaseFire() {
  _mainCor.Stop();
  _moveCor.Stop();
  Machine::CeaseFire();
}

void QuadrocopterBot::OnDead() {
  // The flight controller sets the position every frame and would fight the physics body that is
  // added below to let the wreck fall.
  Controlled->SetEnabled(false);
  ShootTarget->DisableTarget();
  auto* body = Self()->Add<engine::Rigidbody>();
  // As changes of velocity, the random spin and the sideways push don't depend on the wreck's
  // mass.
  body->AddTorque(Self()->Up() * float(Random::Range(-50, 50)), engine::ForceMode::VelocityChange);
  body->AddForce(Self()->Right() * -float(Random::Range(-5, 5)), engine::ForceMode::VelocityChange);
}

void QuadrocopterBot::Describe(Type<QuadrocopterBot>& type) {
  using Me = QuadrocopterBot;
  type.Base<Machine>();
  type.Field("CombatPoint", &Me::CombatPoint);
  type.Field("CombatPointsDestinationThreshold", &Me::CombatPointsDestinationThreshold);
  type.Field("Controlled", &Me::Controlled);
  type.Field("ShootTarget", &Me::ShootTarget);
  type.Field("WarnEvent", &Me::WarnEvent);
}
