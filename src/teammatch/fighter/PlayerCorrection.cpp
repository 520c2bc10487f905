/*
 * Asks the match's Places for a spot near the fighter's cover from which it can hit a given enemy,
 * and applies the answer when the callback brings it. TryPreparePlayerAutoAttackPosition filters
 * and sends the question, and OnPlacementReady moves the fighter or notes the failure. Both share
 * _facing and _failedPlacements, which keep an unchanged situation from being asked about twice.
 * Beside that, one combat target is observed through a listener, and one that moves is remembered
 * together with the waypoint at which the waiting began.
 */
#include "teammatch/fighter/PlayerCorrection.h"

#include "teammatch/fighter/PlayerPlacement.h"
#include "teammatch/manager/MatchGrenades.h"
#include "teammatch/manager/MatchPlaces.h"

// Compared with a squared length, so it allows a distance of 1 cm: 0.01 m times 0.01 m.
constexpr float SamePlace = 1e-4f;  // square metres

bool PlayerCorrection::IsPlayerAutoAttackTargetMoving(const PVPPlayerController* target) const {
  return target && target->IsMoving();
}

bool PlayerCorrection::IsLivePlayerRepositionTarget(const PVPPlayerController* target) const {
  return target && target->CanBeFought();
}

// A snapshot of the settings a stored failure depends on, compared as a whole by the defaulted
// operator==. A setting left out here could change without the failures being forgotten. Manager
// is used untested, so the caller must have checked it.
PlayerCorrection::PlacementConfiguration PlayerCorrection::Configuration() const {
  const PVPmanager& match = *_fighter.Manager;
  const PlayerAttackAngles &left = _fighter.LeftShelterAttackAngles, &right = _fighter.RightShelterAttackAngles;
  return {.WideMode = _fighter.AllowAutoAttackOutsideCurrentAngles,
          .Radius = _fighter.AutoAttackPositionRadius,
          .Angles = {left.LeftAngle, left.RightAngle, right.LeftAngle, right.RightAngle},
          .Limits = match.Places->GetPlayerCorrectionLimits(&_fighter),
          .TargetValidityRadius = _fighter.TargetValidityRadius,
          .VisibilityMask = match.VisibilityMask,
          .UseVisibilityRaycasts = match.UseVisibilityRaycasts};
}

// Failures hold for one configuration at one waypoint, so a change of either clears them.
void PlayerCorrection::ForgetOutdatedPlacements() {
  const PlacementConfiguration now = Configuration();
  const bool reconfigured = now != _placementConfiguration;
  if (!reconfigured && _placementWaypoint == _fighter.CurrentWaypoint) return;
  _failedPlacements.Clear();
  // A change of waypoint alone spares a facing that is Placed: OnPlacementReady sets that just
  // after it has moved the fighter to a new waypoint, and wiping it here would lose the result of
  // that very move.
  if (reconfigured || !_facing.Placed) {
    _facing.Target = nullptr;
    _facing.Placed = false;
  }
  _placementConfiguration = now;
  _placementWaypoint = _fighter.CurrentWaypoint;
}

// True means that a request is under way. False covers the rest: placement isn't possible now, the
// enemy is still moving, the same question was answered before, or the fighter already stands
// well.
bool PlayerCorrection::TryPreparePlayerAutoAttackPosition(PVPPlayerController* target, bool currentlyAvailable) {
  PlayerPlacement& placement = *_fighter.Placement;
  if (_fighter.IsBot() || !target || !_fighter.Manager || !_fighter.CurrentWaypoint || !_fighter.HasNavigation ||
      !placement.CanPreparePlayerAutomaticPlacement() || !placement.CanAutomaticallyRepositionToTarget(target))
    return false;
  // An enemy who moves is looked at again when standing.
  if (IsPlayerAutoAttackTargetMoving(target) &&
      (currentlyAvailable || target == _fighter.CombatTarget || target == _repositionTarget))
    return false;

  // Comes before the lookups below, which would otherwise trust answers from another waypoint or
  // other settings.
  ForgetOutdatedPlacements();
  const Vec3 position = target->TacticalAimPosition();
  const int revision = target->NavigationPositionRevision;
  const bool pinned = target == _fighter.PlayerAimIntentTarget || target == _repositionTarget;
  auto isThere = [&](Vec3 place) { return (place - position).SqrLength() <= SamePlace; };
  // A failure holds the question back only while everything noted with it is the same. An enemy
  // who has shifted by 2 cm is asked about again, as 0.0004 is more than SamePlace.
  if (const FailedPlayerCorrection* failed = _failedPlacements.Find(target);
      failed && Clock::Game() < failed->RetryAfter && failed->TargetRevision == revision &&
      failed->HadFire == currentlyAvailable && failed->Pinned == pinned && isThere(failed->TargetPosition))
    return false;
  // Only a placement made while there was fire counts here; if fire is lost or regained, the
  // search may run again.
  if (_facing.Placed && currentlyAvailable && _facing.Pinned == pinned && _facing.Target == target &&
      _facing.Revision == revision && _facing.HadFire && isThere(_facing.Position))
    return false;

  _facing = {target, revision, position, currentlyAvailable, false, pinned};
  // With fire and the enemy inside the angles there is nothing to search for. Placed lets the next
  // call with the same state stop at the check above.
  if (currentlyAvailable && placement.IsPlayerAttackTargetInsideAngles(_fighter.CurrentNavigation, position)) {
    _facing.Placed = true;
    return false;
  }

  // Paired with EndNavigationRequest, which OnPlacementReady calls ahead of its early returns. It
  // stands before the request, so the order holds even if the callback runs at once.
  _fighter.BeginNavigationRequest();
  _fighter.Manager->InvalidatePlayerTargetScan(&_fighter);
  struct Question {
    Ref<PVPPlayerController> Asker, Target;
    Ref<WayPoint> Source;
    FailedPlayerCorrection Failure;
  };
  // The failure is filled in beforehand with the state at the time of asking, because by the time
  // of the answer the enemy or the fire may have changed. RetryAfter stays 0 until it really
  // fails.
  Question question{&_fighter, target, _fighter.CurrentWaypoint, {revision, currentlyAvailable, pinned, position, 0}};
  _fighter.Manager->Places->RequestPlayerLocalAttackPosition(
      &_fighter, target, [question](bool found, const PVPNavigationResult& result) {
        // The lambda holds its own copy of the question and no this, and tests Asker before it
        // reaches for the Correction.
        if (question.Asker)
          question.Asker->Correction->OnPlacementReady(question.Target.Get(), question.Source, question.Failure, found,
                                                       result);
      });
  return true;
}

void PlayerCorrection::OnPlacementReady(PVPPlayerController* target, Ref<WayPoint> source,
                                        FailedPlayerCorrection failure, bool found, PVPNavigationResult result) {
  PlayerPlacement& placement = *_fighter.Placement;
  _fighter.EndNavigationRequest();
  // The enemy has changed position since the question, so the answer fits neither as a place nor
  // as a failure.
  if (!target || target->NavigationPositionRevision != failure.TargetRevision) return;
  if (!found) {
    // Finding nothing counts only if the fighter still stands where it asked and could have been
    // placed. Otherwise the enemy isn't held back, and just the facing is dropped.
    if (_fighter.CurrentWaypoint == source && _fighter.Manager &&
        !_fighter.Manager->Grenades->IsGrenadeCombatSuppressed(&_fighter) &&
        placement.CanPreparePlayerAutomaticPlacement()) {
      // At least one second: with an interval of 0.5 a failure at 20.0 holds until 21.0, with an
      // interval of 3 until 23.0.
      failure.RetryAfter = Clock::Game() + std::max(_fighter.Manager->AvailabilityInterval, 1.f);
      _failedPlacements[target] = failure;
      _fighter.Manager->RefreshPlayerProspectiveTargets(&_fighter);  // the player may still choose one
    } else {
      _facing.Target = nullptr;
    }
    return;
  }
  if (!_fighter.CanMove()) return;

  if (placement.CanPreparePlayerAutomaticPlacement()) {
    Ref<PVPPlayerController> suggested = result.SuggestedCombatTarget;
    if (!suggested || !suggested->IsOperational()) return;
    // The suggested enemy may be another than the one asked about. One who moves is accepted only
    // if he can't be hit from the present place, so that no existing fire is given up for him.
    const bool settled = !IsPlayerAutoAttackTargetMoving(suggested.Get()) ||
                         (_fighter.Manager &&
                          !_fighter.Manager->IsTargetAvailable(&_fighter, _fighter.CurrentNavigation, suggested.Get()));
    if (settled && placement.CanAutomaticallyRepositionToTarget(suggested.Get())) {
      // The order matters: the facing angle is worked out from this position, and the availability
      // is then tested with the result as turned.
      result.FacingTargetPosition = suggested->TacticalAimPosition();
      placement.ConfigurePlayerAttackFacing(result);
      if (!_fighter.Manager || !_fighter.Manager->IsTargetAvailable(&_fighter, result, suggested.Get())) return;
      // Read before ApplyNavigation, as the comparison below needs the old waypoint. Only a change
      // of waypoint marks the facing as Placed.
      const uint32_t stoodAt = _fighter.CurrentWaypoint.Id();
      _fighter.ApplyNavigation(result);
      if (_fighter.CurrentWaypoint.Id() != stoodAt && suggested) {
        _facing.Target = suggested;
        _facing.Revision = suggested->NavigationPositionRevision;
        _facing.Placed = true;
      }
      return;
    }
  }
  _facing.Target = nullptr;
  _facing.Placed = false;
}

// --- a target that moves ---
void PlayerCorrection::ObservePlayerCombatTarget(PVPPlayerController* target) {
  // A bot or an inactive fighter observes nobody; going on with null also removes a listener that
  // is still there.
  if (_fighter.IsBot() || !_fighter.EnabledAndActive()) target = nullptr;
  if (_observedTarget == target) return;
  // The number belongs to the old target's list, so it must be removed before _observedTarget and
  // _observation are overwritten.
  if (_observedTarget) _observedTarget->NavigationPositionChanged.Remove(_observation);
  _observedTarget = target;
  _facing.Target = nullptr;
  _facing.Placed = false;
  _facing.Revision = -1;
  if (target)
    _observation = target->NavigationPositionChanged.Add(
        &_fighter, [this](PVPPlayerController* moved) { OnPlayerCombatTargetPositionChanged(moved); });
}

void PlayerCorrection::OnPlayerCombatTargetPositionChanged(PVPPlayerController* target) {
  if (_fighter.IsBot() || !_fighter.EnabledAndActive() || _fighter.CombatTarget != target) return;
  _facing = {};
  TrackPlayerTargetReposition(target);
  if (_fighter.Manager) _fighter.Manager->InvalidatePlayerTargetScan(&_fighter);
}

// A wait belongs to the waypoint where it began. One from elsewhere is cancelled first, which also
// lets the same target be taken up again here.
void PlayerCorrection::TrackPlayerTargetReposition(PVPPlayerController* target) {
  if (_repositionTarget && _repositionWaypoint != _fighter.CurrentWaypoint) CancelPlayerTargetReposition();
  if (_fighter.IsBot() || !_fighter.HasNavigation || !IsLivePlayerRepositionTarget(target) ||
      !IsPlayerAutoAttackTargetMoving(target) || _repositionTarget == target)
    return;
  _repositionTarget = target;
  _repositionWaypoint = _fighter.CurrentWaypoint;
  _facing = {};
  if (_fighter.Manager) _fighter.Manager->InvalidatePlayerTargetScan(&_fighter);
}

void PlayerCorrection::CancelPlayerTargetReposition() {
  _repositionTarget = nullptr;
  _repositionWaypoint = nullptr;
}

// Someone waited for needn't be moving any more, as his standing still is what the wait is for;
// the combat target counts only while he moves.
bool PlayerCorrection::HasPendingPlayerTargetReposition() const {
  if (_fighter.IsBot()) return false;
  if (IsLivePlayerRepositionTarget(_repositionTarget.Get()) && _repositionWaypoint == _fighter.CurrentWaypoint)
    return true;
  return IsLivePlayerRepositionTarget(_fighter.CombatTarget.Get()) &&
         IsPlayerAutoAttackTargetMoving(_fighter.CombatTarget.Get());
}

// Leaves the failures alone: ForgetOutdatedPlacements clears them once the waypoint differs.
void PlayerCorrection::BeginMove() {
  _facing.Target = nullptr;
  _facing.Placed = false;
}

void PlayerCorrection::Stop() {
  _failedPlacements.Clear();
  _placementWaypoint = nullptr;
  CancelPlayerTargetReposition();
  ObservePlayerCombatTarget(nullptr);
}
