/*
 * Moves units between points and plays what they do there. LiveIE is the loop: TakeNextPoint swaps
 * the held point for a new one, WalkIE brings him there, then he turns, uses the point and starts
 * over. GoTo breaks in by restarting that loop with _violentPoint set. OnFrame runs beside it,
 * turning him along his way and carrying him over links.
 */
#include "progression/population/PopulationUnit.h"

#include "engine/animation/Animator.h"
#include "engine/navigation/NavAgent.h"
#include "progression/population/PopulationPoint.h"

namespace BasePopulation {

constexpr float RetryDelay = 5;      // seconds
constexpr float Arrived = 0.1f;      // metres
constexpr float LeastSpeed = 0.05f;  // metres a second at which he looks where he goes

void PopulationUnit::SetAnimState(UnitStates state) {
  // Set before the trigger, so that the transition it starts finds the new state.
  GetAnimator->SetInt("StateIndex", int(state));
  GetAnimator->SetTrigger("NextState");
}

void PopulationUnit::Describe(engine::Type<PopulationUnit>& type) {
  using Me = PopulationUnit;
  type.Field("Type", &Me::Type);
  type.Field("GetAnimator", &Me::GetAnimator);
  type.Field("LeftHandConnector", &Me::LeftHandConnector);
  type.Field("RightHandConnector", &Me::RightHandConnector);
  type.Operation("GoTo", &Me::GoTo);
}

// OnFrame moves him over links itself, through CrossLink.
void NavMeshUnit::OnCreate() { Agent->CrossesLinks = false; }

void NavMeshUnit::OnStart() {
  // An earlier GoTo may have started it already.
  if (!_life.Running()) _life.Start(this, LiveIE());
}

void NavMeshUnit::GoTo(PopulationPoint* point) {
  if (TargetPoint && TargetPoint->ControllFromPoint) return;
  _life.Stop();
  if (TargetPoint && TargetPoint->IsUsing()) TargetPoint->EndUsing();
  _violentPoint = point;
  _life.Start(this, LiveIE());
}

bool NavMeshUnit::HasPoint() const { return TargetPoint && StayPoint && TargetPoint->EnabledAndActive(); }

bool NavMeshUnit::TakeNextPoint() {
  Ref<PopulationPoint> next = _violentPoint;
  // Chosen before the held point is freed: if there is none, he keeps the old one and LiveIE tries
  // again after RetryDelay. An order to a point that is switched off stays pending in the same
  // way.
  if (!next) PopulationManager::GetPoint(Type, next, TargetPoint.Get());
  if (!next || !next->EnabledAndActive()) return false;
  _violentPoint = nullptr;
  // Listeners of either point may give him another order.
  const RoutineSlot::Ticket ticket(_life);
  // Emptied before Free raises its event, so that a GoTo from a listener finds no held point to
  // refuse for.
  if (Ref<PopulationPoint> held = std::exchange(TargetPoint, {})) held->Free();
  if (!ticket) return false;
  TargetPoint = next;
  next->Take();
  if (!ticket) return false;
  // Asked after Take, because a DialogPoint picks the place by its count of takers.
  StayPoint = next->GetStayPoint();
  Agent->SetDestination(StayPoint->Position());
  return true;
}

Routine NavMeshUnit::LiveIE() {
  for (const RoutineSlot::Ticket ticket(_life);; co_await NextFrame()) {
    if (!TakeNextPoint()) {
      co_await Seconds(RetryDelay);
      continue;
    }
    co_await NextFrame();
    co_await WalkIE();
    SetAnimState(UnitStates::Idle);
    const Quat start = Self()->Rotation();
    for (float done = 0; done < 1 && HasPoint(); co_await NextFrame()) {
      // At a RotateSpeed of 2 the turn takes half a second, whatever its angle.
      done += Clock::GameStep() * RotateSpeed;
      Self()->SetRotation(Slerp(start, StayPoint->Rotation(), engine::Clamp01(done)));
    }
    if (!HasPoint()) {
      Agent->ResetPath();
      continue;
    }

    const bool controlled = TargetPoint->ControllFromPoint;
    TargetPoint->Use(this);
    // A listener of Use may have called GoTo, which started another run of this loop.
    if (!ticket) co_return;
    if (controlled) {
      // Two waits, as the use may begin later than his arrival: a DialogPoint begins it with its
      // second user. Losing the point ends both.
      co_await Until([this] { return !HasPoint() || TargetPoint->IsUsing(); });
      co_await Until([this] { return !HasPoint() || !TargetPoint->IsUsing(); });
    } else {
      SetAnimState(TargetPoint->UnitState);
      co_await Seconds(TargetPoint->StayTime);
      if (TargetPoint) TargetPoint->EndUsing();
    }
  }
}

Routine NavMeshUnit::WalkIE() {
  Agent->SetStopped(false);
  SetAnimState(UnitStates::Walk);
  while (HasPoint() && Distance(StayPoint->Position().Flat(), Self()->Position().Flat()) > Arrived) {
    // Who steps aside for somebody on the last metres ends beside his place.
    if (Agent->RemainingDistance() < 1e-3f) {
      Agent->SetDestination(StayPoint->Position());
      co_await Seconds(0.25f);
    } else co_await NextFrame();
  }
}

void NavMeshUnit::OnFrame() {
  if (Agent->OnLink()) CrossLink();
  const Vec3 velocity = Agent->Velocity();
  // Compares squares, 0.05 * 0.05 = 0.0025. Below that he keeps his facing, which leaves the turn
  // on arrival to LiveIE.
  if (velocity.SqrLength() > LeastSpeed * LeastSpeed)
    Self()->SetRotation(Slerp(Self()->Rotation(), Quat::Look(velocity, Vec3::Up),
                              engine::Clamp01(Clock::GameStep() * MoveRotateSpeed)));
}

void NavMeshUnit::CrossLink() {
  // At a Speed of 2 and a step of 0.02 seconds he moves 0.04 metres, and never past the link's
  // end.
  const Vec3 next = MoveTowards(Self()->Position(), Agent->LinkEnd(), Agent->Speed * Clock::GameStep());
  Self()->SetPosition(next);
  if ((next - Agent->LinkEnd()).SqrLength() < 1e-10f) Agent->CompleteLink();
}

void NavMeshUnit::Describe(engine::Type<NavMeshUnit>& type) {
  using Me = NavMeshUnit;
  type.Base<PopulationUnit>();
  type.Field("Agent", &Me::Agent);
  type.Field("TargetPoint", &Me::TargetPoint);
  type.Field("StayPoint", &Me::StayPoint);
  type.Field("RotateSpeed", &Me::RotateSpeed);
  type.Field("MoveRotateSpeed", &Me::MoveRotateSpeed);
}

}  // namespace BasePopulation
