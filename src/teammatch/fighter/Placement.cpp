// What the match does for the player's fighter alone: it turns and shifts him where he hides so that he can shoot an
// enemy, and lets his own aim choose which.
#include "characters/humanoid/HumanoidParts.h"
#include "characters/targets/AttackTarget.h"
#include "player/character/PlayerHumanoid.h"
#include "player/character/PlayerTargetSelector.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PVPWaypointNavigation.h"

using TargetAvailability = PVPmanager::TargetAvailability;

// Places up to 1 cm apart count as the same.
constexpr float SamePlace = 1e-4f;  // square metres

// Counts from the first input to the end of the lean, transitions included, so that automatic
// placement doesn't shift him while he leans out or is about to.
bool PVPPlayerController::IsPlayerExposed() const {
  if (!Controlled || !Controlled->Input) return false;
  const HumanoidCombatController& combat = *Controlled->CombatController;
  if (combat.CanShoot() || Controlled->Input->Shooting || Controlled->Input->LookOut()) return true;
  const LookOutController* lookOut = combat.LookOut.Get();
  return lookOut &&
         (lookOut->IsLookOut() || lookOut->IsTransition() || lookOut->LookOutValue() > 0 || lookOut->ActionInput);
}

// Checked before a placement is asked for and again when the answer comes, since he may have
// leaned out or set off in between.
bool PVPPlayerController::CanPreparePlayerAutomaticPlacement() const {
  return !_navigationPending && IsStationaryInCover() && CanMove() && !IsPlayerExposed();
}

bool PVPPlayerController::IsPlayerAutoAttackTargetMoving(const PVPPlayerController* target) const {
  return target && target->IsMoving();
}

bool PVPPlayerController::IsLivePlayerRepositionTarget(const PVPPlayerController* target) const {
  return target && target->IsOperational() && target->HasActiveSelfTarget();
}

// --- his window ---
const PlayerAttackAngles* PVPPlayerController::GetPlayerAttackAngles(const PVPNavigationResult& point) const {
  // Null stands for no window: the inside test then fails and the turn becomes 0. That holds for
  // open points and for shelters that face neither left nor right.
  if (IsBot() || !point.HasShelter) return nullptr;
  if (point.ShelterDirection == Shelter::DirectionType::Right) return &RightShelterAttackAngles;
  return point.ShelterDirection == Shelter::DirectionType::Left ? &LeftShelterAttackAngles : nullptr;
}

bool PVPPlayerController::IsPlayerAttackTargetInsideAngles(const PVPNavigationResult& point,
                                                           Vec3 targetPosition) const {
  const PlayerAttackAngles* angles = GetPlayerAttackAngles(point);
  return angles && PVPWaypointNavigation::IsFacingTarget(point.GetPlacementPose(), targetPosition, angles->LeftAngle,
                                                         angles->RightAngle);
}

bool PVPPlayerController::CanAutomaticallyRepositionToTarget(PVPPlayerController* target) {
  if (IsBot() || !HasNavigation || !target || !target->IsOperational()) return false;
  // In wide mode the direction doesn't matter. Otherwise an enemy 25 degrees aside is refused
  // under the default limits of 10.
  return AllowAutoAttackOutsideCurrentAngles ||
         IsPlayerAttackTargetInsideAngles(CurrentNavigation, target->TacticalAimPosition());
}

void PVPPlayerController::ConfigurePlayerAttackFacing(PVPNavigationResult& result) const {
  if (IsBot()) return;
  result.FacingLocalOrigin = Vec3::Zero;
  result.FacingLocalForward = Vec3::Forward;
  // A result that already carries its own angle keeps it; a second call therefore leaves the first
  // one's turn alone.
  if (result.HasFacingTarget && !result.HasCustomFacingTargetAngle)
    ConfigurePlayerFacingWindow(result, result.PointPose);
}

void PVPPlayerController::ConfigurePlayerFacingWindow(PVPNavigationResult& result,
                                                      const engine::Pose& reference) const {
  const PlayerAttackAngles* angles = GetPlayerAttackAngles(result);
  // With the default limits an enemy 25 degrees to the right gives a turn of 10, one 4 degrees to
  // the left a turn of -4.
  result.FacingTargetAngle = angles ? PVPWaypointNavigation::GetClampedFacingCorrection(
                                          reference, result.FacingTargetPosition, angles->LeftAngle, angles->RightAngle)
                                    : 0;
  result.HasCustomFacingTargetAngle = true;
}

// --- turning and stepping towards an enemy ---
bool PVPPlayerController::TryPreparePlayerAutoAttackPosition(PVPPlayerController* target, bool currentlyAvailable) {
  // True means that a search was asked for, whose answer goes to OnPlacementReady. False covers
  // both that he can't be placed now and that there is nothing new to ask.
  if (IsBot() || !target || !Manager || !CurrentWaypoint || !HasNavigation || !CanPreparePlayerAutomaticPlacement() ||
      !CanAutomaticallyRepositionToTarget(target))
    return false;
  // One who moves is looked at again when he stands.
  if (IsPlayerAutoAttackTargetMoving(target) &&
      (currentlyAvailable || target == CombatTarget || target == _repositionTarget))
    return false;

  // Everything here can change what a search finds, so remembered answers hold only as long as it
  // stays the same.
  PlacementConfiguration now;
  now.Waypoint = CurrentWaypoint;
  now.WideMode = AllowAutoAttackOutsideCurrentAngles;
  now.Radius = AutoAttackPositionRadius;
  now.Angles = {LeftShelterAttackAngles.LeftAngle, LeftShelterAttackAngles.RightAngle,
                RightShelterAttackAngles.LeftAngle, RightShelterAttackAngles.RightAngle};
  now.Limits = Manager->GetPlayerCorrectionLimits(this);
  now.TargetValidityRadius = TargetValidityRadius;
  now.VisibilityMask = Manager->VisibilityMask;
  now.UseVisibilityRaycasts = Manager->UseVisibilityRaycasts;
  const PlacementConfiguration& old = _placementConfiguration;
  const bool reconfigured = now.WideMode != old.WideMode || now.Radius != old.Radius || now.Angles != old.Angles ||
                            now.Limits != old.Limits || now.TargetValidityRadius != old.TargetValidityRadius ||
                            now.VisibilityMask != old.VisibilityMask ||
                            now.UseVisibilityRaycasts != old.UseVisibilityRaycasts;
  // Failures belong to the waypoint they were found from, so a new one voids them. A finished
  // placement outlives that, because it is what brought him to the new waypoint. Changed settings
  // void both.
  if (reconfigured || now.Waypoint != old.Waypoint) {
    _failedPlacements.Clear();
    if (reconfigured || !_facing.Placed) {
      _facing.Target = nullptr;
      _facing.Placed = false;
    }
    _placementConfiguration = now;
  }

  const Vec3 position = target->TacticalAimPosition();
  const int revision = target->NavigationPositionRevision;
  // Part of what is remembered, so an answer from before the player aimed at this enemy by hand
  // doesn't count afterwards.
  const bool pinned = target == PlayerAimIntentTarget || target == _repositionTarget;
  auto isThere = [&](Vec3 place) { return (place - position).SqrLength() <= SamePlace; };
  // A failed search isn't repeated until its time is up, unless the enemy was sent elsewhere,
  // shifted by more than 1 cm, came into or out of fire, or changed its pinned state.
  if (const FailedPlayerCorrection* failed = _failedPlacements.Find(target);
      failed && Clock::Game() < failed->RetryAfter && failed->TargetRevision == revision &&
      failed->HadFire == currentlyAvailable && failed->Pinned == pinned && isThere(failed->TargetPosition))
    return false;
  // A placement settles the matter only if he could already shoot the enemy when it was asked for.
  // One asked for without fire is gone through once more when fire is there.
  if (_facing.Placed && currentlyAvailable && _facing.WideMode == now.WideMode && _facing.Pinned == pinned &&
      _facing.Target == target && _facing.Revision == revision && _facing.HadFire && isThere(_facing.Position))
    return false;

  _facing = {target, revision, position, currentlyAvailable, false, now.WideMode, pinned};
  // He can shoot and the enemy is within the window, so he stays. Marking this as placed lets the
  // next call stop at the check above.
  if (currentlyAvailable && IsPlayerAttackTargetInsideAngles(CurrentNavigation, position)) {
    _facing.Placed = true;
    return false;
  }

  BeginNavigationRequest();
  Manager->InvalidatePlayerTargetScan(this);
  struct Question {
    Ref<PVPPlayerController> Asker, Target;
    Ref<WayPoint> Source;
    FailedPlayerCorrection Failure;
  };
  // Copied into the callback, because the asker, the target or the waypoint may have changed by
  // the time the answer comes. The revision in it shows whether the target has been sent elsewhere
  // since.
  Question question{this, target, CurrentWaypoint, {revision, currentlyAvailable, pinned, position, 0}};
  Manager->RequestPlayerLocalAttackPosition(this, target, [question](bool found, const PVPNavigationResult& result) {
    if (question.Asker)
      question.Asker->OnPlacementReady(question.Target.Get(), question.Source, question.Failure, found, result);
  });
  return true;
}

void PVPPlayerController::OnPlacementReady(PVPPlayerController* target, Ref<WayPoint> source,
                                           FailedPlayerCorrection failure, bool found, PVPNavigationResult result) {
  // Cleared first, even for an outdated answer: CanPreparePlayerAutomaticPlacement refuses while
  // it is set, both below and for the next request.
  _navigationPending = false;
  // The answer was for where the enemy stood. Dropping it leaves _facing unplaced, so the next
  // call can ask again.
  if (!target || target->NavigationPositionRevision != failure.TargetRevision) return;
  if (!found) {
    // Remembered as a failure only if he still waits in the same cover, unhindered by grenades.
    // Otherwise the circumstances may be to blame, and a new attempt needn't wait.
    if (CurrentWaypoint == source && Manager && !Manager->IsGrenadeCombatSuppressed(this) &&
        CanPreparePlayerAutomaticPlacement()) {
      // The wait is at least a second: an interval of 0.25 gives 1, an interval of 3 gives 3.
      failure.RetryAfter = Clock::Game() + std::max(Manager->AvailabilityInterval, 1.f);
      _failedPlacements[target] = failure;
    } else {
      _facing.Target = nullptr;
    }
    return;
  }
  if (!CanMove()) return;

  if (CanPreparePlayerAutomaticPlacement()) {
    // He is placed for the enemy whom the result names, which needn't be the one asked about;
    // _facing follows that enemy below.
    Ref<PVPPlayerController> suggested = result.SuggestedCombatTarget;
    if (!suggested || !suggested->IsOperational()) return;
    // For an enemy on the move he is shifted only when he can't shoot him from where he stands, so
    // that a line of fire he has isn't given up.
    const bool settled = !IsPlayerAutoAttackTargetMoving(suggested.Get()) ||
                         (Manager && !Manager->IsTargetAvailable(this, CurrentNavigation, suggested.Get()));
    if (settled && CanAutomaticallyRepositionToTarget(suggested.Get())) {
      // The enemy's place is taken anew, and the turn may follow from it. Availability is
      // therefore asked again for the finished result before he is moved.
      result.FacingTargetPosition = suggested->TacticalAimPosition();
      ConfigurePlayerAttackFacing(result);
      if (!Manager || !Manager->IsTargetAvailable(this, result, suggested.Get())) return;
      // ApplyNavigation returns nothing, so a different waypoint afterwards is the sign that he
      // was sent. Without one, _facing stays unplaced and the enemy can be tried again.
      const uint32_t stoodAt = CurrentWaypoint.Id();
      ApplyNavigation(result);
      if (CurrentWaypoint.Id() != stoodAt && suggested) {
        _facing.Target = suggested;
        _facing.Revision = suggested->NavigationPositionRevision;
        _facing.Placed = true;
      }
      return;
    }
  }
  // Reached when he is no longer ready to be shifted or the enemy isn't settled. Forgetting the
  // placement lets a later call start afresh.
  _facing.Target = nullptr;
  _facing.Placed = false;
}

// --- a target that moves ---
void PVPPlayerController::ObservePlayerCombatTarget(PVPPlayerController* target) {
  if (IsBot() || !EnabledAndActive()) target = nullptr;
  // Returning here for the same target keeps it from being subscribed to twice. For another, the
  // old subscription goes first, so at most one enemy is watched; null just ends the watching.
  if (_observedTarget == target) return;
  if (_observedTarget) _observedTarget->NavigationPositionChanged.Remove(_observation);
  _observedTarget = target;
  _facing.Target = nullptr;
  _facing.Placed = false;
  _facing.Revision = -1;
  if (target)
    _observation = target->NavigationPositionChanged.Add(
        this, [this](PVPPlayerController* moved) { OnPlayerCombatTargetPositionChanged(moved); });
}

void PVPPlayerController::OnPlayerCombatTargetPositionChanged(PVPPlayerController* target) {
  // The watched enemy may no longer be the combat target when the event arrives; then it is
  // ignored.
  if (IsBot() || !EnabledAndActive() || CombatTarget != target) return;
  _facing = {};
  TrackPlayerTargetReposition(target);
  if (Manager) Manager->InvalidatePlayerTargetScan(this);
}

void PVPPlayerController::TrackPlayerTargetReposition(PVPPlayerController* target) {
  // What was noted at another waypoint no longer holds once the player himself has moved.
  if (_repositionTarget && _repositionWaypoint != CurrentWaypoint) CancelPlayerTargetReposition();
  // The event comes for departure and arrival alike. Only a moving enemy is noted, and his arrival
  // leaves the note in place, so that the player can still be placed for where he ends up.
  if (IsBot() || !HasNavigation || !IsLivePlayerRepositionTarget(target) || !IsPlayerAutoAttackTargetMoving(target) ||
      _repositionTarget == target)
    return;
  _repositionTarget = target;
  _repositionWaypoint = CurrentWaypoint;
  _facing = {};
  if (Manager) Manager->InvalidatePlayerTargetScan(this);
}

void PVPPlayerController::CancelPlayerTargetReposition() {
  _repositionTarget = nullptr;
  _repositionWaypoint = nullptr;
}

bool PVPPlayerController::HasPendingPlayerTargetReposition() {
  if (IsBot()) return false;
  // The note counts even after the enemy has stopped, as long as the player hasn't changed
  // waypoints. The second test catches a combat target that is under way but not noted yet.
  if (IsLivePlayerRepositionTarget(_repositionTarget.Get()) && _repositionWaypoint == CurrentWaypoint) return true;
  return IsLivePlayerRepositionTarget(CombatTarget.Get()) && IsPlayerAutoAttackTargetMoving(CombatTarget.Get());
}

bool PVPPlayerController::ConsumePlayerArrivalScan() {
  // The exchange comes last, so the flag is used up only when he stands in cover; until then the
  // scan stays due.
  return HasPendingPlayerArrivalScan() && IsStationaryInCover() && std::exchange(_arrivalScanPending, false);
}

// --- his own aim ---
PlayerTargetSelector* PVPPlayerController::GetPlayerTargetSelector() {
  if (!Controlled || !Controlled->IsInitialized()) return nullptr;
  // Looked up again when he has a new body, or when no selector was found or the old one is gone.
  if (_targetSelectorBody != Controlled || !_targetSelector) {
    _targetSelectorBody = Controlled;
    const PlayerHumanoid* player = Controlled->Get<PlayerHumanoid>();
    _targetSelector = player ? player->TargetSelector() : nullptr;
  }
  return _targetSelector.Get();
}

PVPPlayerController* PVPPlayerController::GetPlayerAimEngagementTarget() {
  if (IsBot() || !Manager || !IsOperational() || !IsPlayerExposed()) return nullptr;
  const PlayerTargetSelector* selector = GetPlayerTargetSelector();
  const AttackTarget* selected = selector ? selector->SelectedTarget.Get() : nullptr;
  if (!selected || !selected->IsActive() || selected == SelfTarget()) return nullptr;
  // The selector knows only attack targets, so the fighter is found by comparing each one's own
  // target with the selected one. Anything that isn't a living enemy in the match yields null.
  for (const auto& assignment : *Manager->CombatAssignments()) {
    PVPPlayerController* fighter = assignment->Character.Get();
    if (fighter && fighter->SelfTarget() == selected && fighter->IsOperational() && Manager->AreEnemies(this, fighter))
      return fighter;
  }
  return nullptr;
}

bool PVPPlayerController::RegisterPlayerAimIntent(PVPPlayerController* target) {
  if (IsBot() || !Manager || !Manager->IsPlayerProspectiveTarget(this, target)) return false;
  // Repeating the same intent succeeds without a new assignment, so the running scan isn't thrown
  // away for nothing.
  if (PlayerAimIntentTarget == target && CombatTarget == target) return true;
  PlayerAimIntentTarget = target;
  AssignCombatTarget(target);
  Manager->InvalidatePlayerTargetScan(this);
  return true;
}

void PVPPlayerController::DirectPlayerCrosshair(AttackTarget* attackTarget) {
  if (IsBot() || !EnabledAndActive() || !attackTarget || !attackTarget->IsActive()) return;
  // This moves only the aim; the combat target is left as it is. Without a selector nothing
  // happens.
  if (PlayerTargetSelector* selector = GetPlayerTargetSelector()) selector->TrySelectTarget(attackTarget);
}
