/*
 * Takes a humanoid into a shelter and out again, through the states None, Entering, In and
 * Exiting. Motion events drive it: the last stretch of a walk prepares the pose, arrival starts
 * EnterIE, and a new move or death leads out. EnterIE lets the animation turn him first, turns him
 * by code through whatever is left, and ends in FinishEntering, which tells the shelter and the
 * listeners. The one slot _transition holds either the entering or the leaving routine, so
 * starting one means giving up the other. Callbacks can call back into this class, so state is
 * written before them and checked again after them.
 */
#include "characters/combat/HumanoidCoverController.h"

#include "characters/combat/HumanoidCoverStateBehaviour.h"
#include "characters/humanoid/HumanoidParts.h"
#include "characters/humanoid/RootmotionHook.h"
#include "player/cameras/ShelterCameraConfiguration.h"

using engine::DeltaAngle;
using ShelterType = Shelter::ShelterType;
using DirectionType = Shelter::DirectionType;

namespace {

// The root of 0.0001 is 0.01, so shelters up to a centimetre apart count as one place.
constexpr float SamePlace = 0.0001f;  // squared metres
constexpr float Least = 0.01f;        // of what is divided by

// Zero counts as positive, so a yaw exactly at the front belongs to the positive side.
int SignOf(float value) { return value < 0 ? -1 : 1; }
float YawOf(Quat rotation) { return rotation.EulerAngles().y; }

}  // namespace

void HumanoidCoverController::Init(Humanoid* owner) {
  using Me = HumanoidCoverController;
  Owner = owner;
  for (auto* state : owner->Animation->GetAnimator()->Behaviours<HumanoidCoverStateBehaviour>()) {
    // Removed before being added, so a second Init on the same animator doesn't leave the handlers
    // there twice.
    state->EnterEvent.Remove(this, &Me::OnCoverStateEnter);
    state->UpdateEvent.Remove(this, &Me::OnCoverStateUpdate);
    state->ExitEvent.Remove(this, &Me::OnCoverStateExit);
    state->EnterEvent.Add(this, &Me::OnCoverStateEnter);
    state->UpdateEvent.Add(this, &Me::OnCoverStateUpdate);
    state->ExitEvent.Add(this, &Me::OnCoverStateExit);
  }
  if (HumanoidMotion* motion = owner->Motion.Get()) {
    motion->CameraOffsetEvent.Add(this, &Me::OnCameraOffset);
    motion->DestinationTransitionEvent.Add(this, &Me::OnDestinationTransition);
    motion->PrepareMoveEvent.Add(this, &Me::OnPrepareMove);
    motion->DestinationEvent.Add(this, &Me::OnEndMove);
    motion->TeleportEvent.Add(this, &Me::OnEndTeleport);
    motion->CancelEvent.Add(this, &Me::OnMotionCancel);
  }
  if (IAlive* health = owner->Health()) health->IHealthChangedEvent.Add(this, &Me::OnHealthChanged);
}

// Being switched off took the routine with it: he goes on from where he was.
void HumanoidCoverController::OnEnable() {
  if (_transition.Running()) return;
  // Entering without _arrived has no routine to restart: EnterCover starts it on arrival.
  if (_state == CoverProcessState::Exiting) _transition.Start(this, ExitIE());
  else if (_state == CoverProcessState::Entering && _arrived) _transition.Start(this, EnterIE());
}

// --- what his motion and health tell ---------------------------------------------------------------------------------

void HumanoidCoverController::OnCameraOffset(WayPoint* wayPoint) {
  if (wayPoint && wayPoint->ChildShelter && wayPoint->ChildShelter->CameraConfig)
    wayPoint->ChildShelter->CameraConfig->ApplyToPlayer();
}

void HumanoidCoverController::OnDestinationTransition(WayPoint* wayPoint) {
  // He is still walking here. The pose and cover data are set early, while _arrived stays false
  // until EnterCover.
  if (wayPoint && wayPoint->HasShelter()) PrepareEnterCover(wayPoint->ChildShelter.Get());
}

void HumanoidCoverController::OnPrepareMove(WayPoint* wayPoint) {
  if (_state == CoverProcessState::Entering && !_arrived)
    AbortEntering();  // of a command that this one replaces unseen
  // A move to the spot where he already is keeps him in cover. With shelters 5 mm apart the
  // squared distance is 0.000025, below SamePlace. After AbortEntering the state is None, so
  // ExitCover isn't called on top of it.
  bool stays = wayPoint && wayPoint->HasShelter() && IsAtCurrentCover(wayPoint->ChildShelter.Get());
  if (_state != CoverProcessState::None && !stays) ExitCover();
}

void HumanoidCoverController::EnterTargetCover(bool teleported) {
  WayPoint* target = Owner->Motion->GetCurrentTarget();
  if (Owner->Motion->State == HumanoidMotion::MotionState::Idle && _state == CoverProcessState::Entering)
    return _currentCover ? EnterCover(_currentCover.Get(), teleported) : AbortEntering();  // stopped where he arrived
  if (Owner->Motion->State != HumanoidMotion::MotionState::Destination) return;  // an earlier listener has sent him on
  // Arriving at a point without a shelter undoes a preparation, but leaves alone a turn that has
  // already begun.
  if (target && target->HasShelter()) EnterCover(target->ChildShelter.Get(), teleported);
  else if (_state == CoverProcessState::Entering && !_arrived) AbortEntering();  // it went away on his last steps
}

// Leaving runs on: stopped, it would keep him from leaning out for good.
void HumanoidCoverController::OnMotionCancel() {
  // In and Exiting are left as they are; a cancelled move undoes only an unfinished entering.
  if (_state == CoverProcessState::Entering) AbortEntering();
}

void HumanoidCoverController::OnHealthChanged(float) {
  if (!Owner->IsAlive()) ExitCover();
}

bool HumanoidCoverController::IsAtCurrentCover(const Shelter* shelter) const {
  // Compares places rather than objects, so another shelter on the same spot will do.
  return shelter && _currentCover &&
         (shelter->Self()->Position() - _currentCover->Self()->Position()).SqrLength() <= SamePlace;
}

// --- entering --------------------------------------------------------------------------------------------------------

void HumanoidCoverController::PrepareEnterCover(Shelter* shelter) {
  // Repeated calls for the same cover must not restart a turn or send him from In back to
  // Entering.
  if (_currentCover == shelter && (_state == CoverProcessState::Entering || _state == CoverProcessState::In)) return;
  StopTransition();
  BeginEntering(shelter);
}

void HumanoidCoverController::EnterCover(Shelter* shelter, bool teleported) {
  if (!shelter) return;
  // True when PrepareEnterCover has been here first; then the animator's cover pose is kept
  // instead of being switched off and on.
  bool entering = _currentCover == shelter && _state == CoverProcessState::Entering;
  if (IsInShelter(shelter) || (entering && _arrived)) return;
  if (!entering) CancelTransition();
  BeginEntering(shelter);
  // Has to follow BeginEntering, which clears it.
  _arrived = true;
  Object* body = Owner->Self();
  if (shelter->AttachActorTransform) body->SetParent(shelter->Self());
  // On foot, the turn takes several frames and EnterIE finishes it. After a teleport he is placed
  // and finished within this call.
  if (!teleported) return _transition.Start(this, EnterIE());
  body->SetPose(shelter->Self()->Position(), GetEnterCoverRotation(shelter));
  FinishEntering(true);
}

void HumanoidCoverController::BeginEntering(Shelter* shelter) {
  // Uses the old _state, so it has to come before the assignment below: a shelter he was In gets
  // its OnExit, one he was merely approaching doesn't.
  if (_currentCover != shelter) ClearCurrentCover(_state);
  _currentCover = shelter;
  // Forgotten so that a later entry into the same shelter may turn with the animation again.
  _animatedEnterRotation.CompletedCover = nullptr;
  _state = CoverProcessState::Entering;
  _arrived = false;
  ApplyCoverData(shelter);
  SetAnimatorCoverData(true);
}

Routine HumanoidCoverController::EnterIE() {
  if (const CoverData* data = CurrentCoverData(); data && UseAnimatedEnterRotation(*data)) {
    co_await NextFrame();  // in which the entering state may begin its turn
    AnimatedEnterRotation& turn = _animatedEnterRotation;
    if (turn.Active) {
      while (turn.Active && turn.Progress < 1) co_await NextFrame();
      // Ends the animated turn before the code turns him. CompletedCover then keeps
      // OnCoverStateUpdate from starting it anew, which would also switch the direct turn off.
      CancelAnimatedEnterRotation();
      turn.CompletedCover = _currentCover;
    }
  }
  if (BeginDirectEnterRotation())  // all of the turn, or what the animation left
    while (_directEnterRotation.Active) {
      UpdateDirectEnterRotation();
      co_await NextFrame();
    }
  FinishEntering(false);
}

void HumanoidCoverController::FinishEntering(bool teleported) {
  // Held locally, since OnEnter may change _currentCover.
  Ref<Shelter> shelter = _currentCover;
  if (!shelter) return AbortEntering();
  _transition.Stop();
  // Taken after Stop, so that a change to the slot found below comes from what OnEnter set off.
  RoutineSlot::Ticket ticket(_transition);
  // While this is set, ReleaseCover calls OnExit although the state is still Entering. If a
  // listener calls ExitCover from within OnEnter, that goes to AbortEntering and
  // ReleaseCover(false), and the flag turns the false into true.
  _announcing = true;
  const bool wasInCutScene = Owner->IsInCutScene();
  shelter->OnEnter(Owner->Self());
  if (!ticket) return;  // a listener has sent him on
  _announcing = false;
  _state = CoverProcessState::In;
  const bool sceneBegan = Owner->IsInCutScene() && !wasInCutScene;  // its clip must play on
  // A teleported humanoid has not walked in, so his pose is played at once, unless OnEnter has
  // begun a cutscene.
  if (const CoverData* data = CurrentCoverData(); data && teleported && !sceneBegan)
    Owner->Animation->PlayStateImmediately(data->PoseState);
  EnterCoverEvent.Raise();
  // Asked again because a listener of EnterCoverEvent may have sent him off, and his motion must
  // then stay enabled.
  if (IsInShelter(shelter.Get()) && shelter->DisableMotion && Owner->Motion) Owner->Motion->Disable();
}

void HumanoidCoverController::AbortEntering() {
  CancelTransition();
  _state = CoverProcessState::None;
  // False because OnEnter has not been called yet; _announcing covers the case where it is
  // running.
  ReleaseCover(false);
}

// --- leaving ---------------------------------------------------------------------------------------------------------

void HumanoidCoverController::ExitCover() {
  // Called again while Exiting, it starts the wait over, but the shelter isn't told twice because
  // _currentCover is already null.
  if (_state == CoverProcessState::None && !_currentCover) return;
  if (_state == CoverProcessState::Entering) return AbortEntering();
  CancelTransition();
  _state = CoverProcessState::Exiting;
  // Started before the shelter is told. If OnExit sends him into another cover, that call stops
  // this routine; in the reverse order the leaving would start on top of the new entering.
  _transition.Start(this, ExitIE());
  ReleaseCover(true);
}

Routine HumanoidCoverController::ExitIE() {
  co_await NextFrame();
  // If a listener starts a new transition, the ticket no longer holds and the new state isn't
  // overwritten with None.
  RoutineSlot::Ticket leaving(_transition);
  ExitCoverEvent.Raise();
  if (leaving) _state = CoverProcessState::None;
}

// Leaves within the call, without the frame's wait and without ExitCoverEvent, even if ExitIE was
// about to raise it. It also resets the standing type and direction, which ExitCover leaves alone.
void HumanoidCoverController::LeaveCoverImmediately() {
  CancelTransition();
  _standingType = ShelterType::Empty;
  _standingDirection = DirectionType::Up;
  // The state is None before OnExit runs, while the old one still decides whether OnExit is due.
  ClearCurrentCover(std::exchange(_state, CoverProcessState::None));
}

void HumanoidCoverController::ClearCurrentCover(CoverProcessState state) {
  // OnExit answers OnEnter, so a shelter he was still Entering hears nothing. For one he was
  // Exiting the cover is normally released already.
  ReleaseCover(state == CoverProcessState::In || state == CoverProcessState::Exiting);
}

void HumanoidCoverController::ReleaseCover(bool callShelterExit) {
  callShelterExit |= std::exchange(_announcing, false);  // who was told that he came is told that he went
  // Cleared before OnExit, so a callback that leaves cover again finds nothing to release.
  Shelter* shelter = std::exchange(_currentCover, nullptr).Get();
  if (!shelter) return;
  Object* body = Owner->Self();
  // A parent that something else has given him since is kept.
  if (shelter->AttachActorTransform && body->Parent() == shelter->Self()) body->SetParent(nullptr);
  if (callShelterExit) shelter->OnExit(body);
}

// Also takes the animator out of cover mode. StopTransition alone leaves it, for a caller that
// sets a new pose right away.
void HumanoidCoverController::CancelTransition() {
  SetAnimatorCoverData(false);
  StopTransition();
}

void HumanoidCoverController::StopTransition() {
  CancelAnimatedEnterRotation();
  _directEnterRotation.Active = false;
  _arrived = false;
  _transition.Stop();
}

// --- the cover's pose and data ---------------------------------------------------------------------------------------

void HumanoidCoverController::ApplyCoverData(const Shelter* shelter) {
  _standingType = shelter->Type;
  _standingDirection = shelter->Direction;
}

void HumanoidCoverController::SetAnimatorCoverData(bool entered) {
  engine::Animator* animator = Owner->Animation->GetAnimator();
  animator->SetInt("CoverPose", int(entered ? GetCoverPose() : HumanoidCoverPose::None));
  animator->SetBool("CoverMode", entered);
}

// Direction Up differs by type: with Sit it gives SitRight, with Stay it gives Empty.
HumanoidCoverController::HumanoidCoverPose HumanoidCoverController::ResolveCoverPose(ShelterType type,
                                                                                     DirectionType direction) {
  using enum HumanoidCoverPose;
  if (type == ShelterType::Idle) return Idle;
  if (type == ShelterType::Sit) return direction == DirectionType::Left ? SitLeft : SitRight;
  if (type == ShelterType::Stay && direction != DirectionType::Up)
    return direction == DirectionType::Left ? StandLeft : StandRight;
  return Empty;
}

const HumanoidCoverController::CoverData* HumanoidCoverController::CoverDataOf(const Shelter* shelter) const {
  const HumanoidLayersConfigSO* config = Owner->Body->AnimatorLayersConfig.Get();
  // Null when the shelter, the config or a matching entry is missing. Callers then use the
  // shelter's own rotation or skip the turn.
  return shelter && config ? config->FindCoverData(shelter->Type, shelter->Direction) : nullptr;
}

Quat HumanoidCoverController::GetEnterCoverRotation(const Shelter* shelter) const {
  const CoverData* data = CoverDataOf(shelter);
  return data ? GetEnterCoverRotation(shelter, *data) : shelter->Self()->Rotation();
}

Quat HumanoidCoverController::GetEnterCoverRotation(const Shelter* shelter, const CoverData& data) {
  // The offset is applied in the shelter's own frame: an upright shelter at yaw 90 with an offset
  // of 180 gives 270.
  return shelter->Self()->Rotation() * Quat::Euler(0, data.EnterRotationOffset, 0);
}

// --- turning with the animation --------------------------------------------------------------------------------------

bool HumanoidCoverController::UseAnimatedEnterRotation(const CoverData& data) {
  // If either value is zero, the whole turn is left to the code.
  return data.EnterAnimationTurnAngle > 0 && data.EnterAnimationTurnEndNormalizedTime > 0;
}

int HumanoidCoverController::GetAnimatedEnterRotationDirectionSign(const Shelter* shelter) {
  if (shelter->Type == ShelterType::Empty || shelter->Type == ShelterType::Idle) return 0;
  return shelter->Direction == DirectionType::Left ? -1 : shelter->Direction == DirectionType::Right ? 1 : 0;
}

// Gives the signed angle the animated turn covers, which may be the long way round so that he
// turns the same way as the clip. Zero leaves a small remainder to the direct turn.
float HumanoidCoverController::GetAnimatedEnterYawDelta(const Shelter* shelter, const CoverData& data, float startYaw) {
  float targetYaw = YawOf(GetEnterCoverRotation(shelter, data)), shortest = DeltaAngle(startYaw, targetYaw);
  if (engine::Approximately(shortest, 0)) return 0;
  bool negligible = std::abs(shortest) <= data.EnterWrongDirectionSnapAngle;

  if (data.UseFrontSideTurn) {
    float front = YawOf(shelter->Self()->Rotation());
    // Both yaws are measured from the shelter's front. With start 170 and target -90 the signs
    // differ, and the turn through the front is -260. A MaxFrontSideTurnAngle of 270 allows it; at
    // 200 he takes the shortest way, 100.
    float start = DeltaAngle(front, startYaw), target = DeltaAngle(front, targetYaw);
    if (SignOf(start) != SignOf(target))
      return std::abs(target - start) <= std::max(data.MaxFrontSideTurnAngle, 180.f) ? target - start : shortest;
    // On the same side, a small turn back is dropped: from 95 to 90 the shortest is -5, against a
    // positive target, and gives 0 if the snap angle is at least 5.
    return SignOf(shortest) != SignOf(target) && negligible ? 0 : shortest;
  }

  int side = GetAnimatedEnterRotationDirectionSign(shelter);
  if (side == 0 || SignOf(shortest) == side) return shortest;
  // Facing left from yaw 0 to 90, the shortest is 90 but the side is -1, so he turns 90 - 360 =
  // -270.
  return negligible ? 0 : shortest + float(side) * 360;  // the long way round, as the animation turns
}

void HumanoidCoverController::OnCoverStateEnter(HumanoidCoverStateBehaviour* state, float normalizedTime) {
  AnimatedEnterRotation& turn = _animatedEnterRotation;
  RootmotionHook* hook = Owner->Animation->Rootmotion();
  const CoverData* data = CurrentCoverData();
  // CompletedCover bars a second animated turn into the same cover once one has been done.
  if (!hook || _state != CoverProcessState::Entering || !data || !UseAnimatedEnterRotation(*data) ||
      turn.CompletedCover == _currentCover)
    return;
  // The animation takes over a turn that the code had begun, starting from the yaw reached so far.
  _directEnterRotation.Active = false;
  if (turn.Active) return;
  turn.Active = true;
  turn.State = state;
  turn.Progress = 0;
  turn.TurnAngle = data->EnterAnimationTurnAngle;
  turn.TurnEndNormalizedTime = data->EnterAnimationTurnEndNormalizedTime;
  turn.StartYaw = YawOf(Owner->Self()->Rotation());
  turn.TargetYawDelta = GetAnimatedEnterYawDelta(_currentCover.Get(), *data, turn.StartYaw);
  // The state may already be part way through, so progress counts from here.
  turn.StartNormalizedTime = normalizedTime;
  hook->MoveEvent.Add(this, &HumanoidCoverController::OnRootMove);
}

void HumanoidCoverController::OnCoverStateUpdate(HumanoidCoverStateBehaviour* state, float normalizedTime) {
  const AnimatedEnterRotation& turn = _animatedEnterRotation;
  // Catches a state that was already playing when entering began and so gave no enter event at the
  // right time.
  if (!turn.Active) OnCoverStateEnter(state, normalizedTime);
  if (turn.Active && turn.State == state)
    ApplyRootMotionRotationProgress((normalizedTime - turn.StartNormalizedTime) /
                                    std::max(turn.TurnEndNormalizedTime, Least));
}

void HumanoidCoverController::OnCoverStateExit(HumanoidCoverStateBehaviour* state) {
  // Clearing Active ends the wait in EnterIE, and the direct turn covers what is left.
  if (_animatedEnterRotation.State == state) CancelAnimatedEnterRotation();
}

void HumanoidCoverController::OnRootMove(Vec3, Quat step) {
  const AnimatedEnterRotation& turn = _animatedEnterRotation;
  // Adds the step's share of the clip's turn: 9 degrees of a TurnAngle of 90 is 0.1. The sign is
  // dropped because TargetYawDelta carries the direction.
  ApplyRootMotionRotationProgress(turn.Progress +
                                  std::abs(DeltaAngle(0, YawOf(step))) / std::max(turn.TurnAngle, Least));
}

void HumanoidCoverController::ApplyRootMotionRotationProgress(float progress) {
  AnimatedEnterRotation& turn = _animatedEnterRotation;
  progress = engine::Clamp01(progress);
  // Clip time and root motion both report here. The one further ahead wins, and he doesn't turn
  // back.
  if (!turn.Active || progress <= turn.Progress) return;
  turn.Progress = progress;
  // Worked out from the start yaw rather than added up, so errors don't gather: start 10, delta 80
  // and progress 0.5 give 50.
  Owner->Self()->SetAngles({0, turn.StartYaw + turn.TargetYawDelta * progress, 0});
  if (progress >= 1) turn.CompletedCover = _currentCover;
}

void HumanoidCoverController::CancelAnimatedEnterRotation() {
  // The exchange makes repeated calls harmless: the hook's handler is removed once per turn.
  if (!std::exchange(_animatedEnterRotation.Active, false)) return;
  _animatedEnterRotation.State = nullptr;
  if (RootmotionHook* hook = Owner->Animation->Rootmotion())
    hook->MoveEvent.Remove(this, &HumanoidCoverController::OnRootMove);
}

// --- turning by code -------------------------------------------------------------------------------------------------

float HumanoidCoverController::GetDirectEnterDuration(const CoverData& data, float yawDelta) {
  float shortest = std::max(data.EnterTurnMinTime, 0.f), longest = std::max(data.EnterTurnMaxTime, shortest);
  // 90 degrees at 180 a second is 0.5 s; with a longest time of 0.4 it becomes 0.4. The outer
  // minimum keeps the duration above zero, as UpdateDirectEnterRotation divides by it.
  return std::max(engine::Clamp(std::abs(yawDelta) / std::max(data.EnterTurnAnglePerSecond, Least), shortest, longest),
                  Least);
}

bool HumanoidCoverController::BeginDirectEnterRotation() {
  DirectEnterRotation& turn = _directEnterRotation;
  const CoverData* data = CurrentCoverData();
  if (!data) return false;
  // A turn under way is kept, so EnterIE, when restarted by OnEnable, goes on from the time it had
  // reached.
  if (turn.Active) return true;
  turn.TargetRotation = GetEnterCoverRotation(_currentCover.Get(), *data);
  turn.StartYaw = YawOf(Owner->Self()->Rotation());
  turn.TargetYawDelta = GetFinalEnterYawDelta(turn.StartYaw, YawOf(turn.TargetRotation));
  if (!HasEnterRotationDelta()) return false;
  turn.Time = 0;
  turn.Duration = GetDirectEnterDuration(*data, turn.TargetYawDelta);
  // Points into the config's data, which has to outlive the turn.
  turn.Curve = &data->EnterTurnCurve;
  return turn.Active = true;
}

void HumanoidCoverController::UpdateDirectEnterRotation() {
  DirectEnterRotation& turn = _directEnterRotation;
  turn.Time += Clock::GameStep();
  float time = engine::Clamp01(turn.Time / turn.Duration);
  // A curve without keys means an even turn.
  float part = turn.Curve->Keys.empty() ? time : turn.Curve->Evaluate(time);
  turn.Active = time < 1;
  // The last step sets the target itself, so he ends exact whatever value the curve ends on.
  Owner->Self()->SetRotation(turn.Active ? Quat::Euler(0, turn.StartYaw + part * turn.TargetYawDelta, 0)
                                         : turn.TargetRotation);
}

void HumanoidCoverController::Describe(Type<HumanoidCoverController>& type) {
  type.Field("EnterCoverEvent", &HumanoidCoverController::EnterCoverEvent);
  type.Field("ExitCoverEvent", &HumanoidCoverController::ExitCoverEvent);
  type.Operation("EnterCover", &HumanoidCoverController::EnterCover);
  type.Operation("ExitCover", &HumanoidCoverController::ExitCover);
  type.Operation("LeaveCoverImmediately", &HumanoidCoverController::LeaveCoverImmediately);
}
