// Where the player's fighter could go, and which buttons are worth showing.
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PVPWaypointNavigation.h"
#include "teammatch/fighter/PVPWaypointSettings.h"
#include "teammatch/fighter/PlayerCorrection.h"
#include "teammatch/fighter/PlayerPlacement.h"
#include "teammatch/manager/MatchGrenades.h"
#include "teammatch/manager/MatchPlaces.h"

// --- turning and stepping on the spot ---
bool MatchPlaces::TryFindPlayerLocalAttackPosition(PVPPlayerController* player, PVPPlayerController* enemy,
                                                   PVPNavigationResult& result) {
  // The caller may read result when true comes back; a failed attempt further down can leave a
  // half-filled placement in it.
  result = {};
  if (!player || player->IsBot() || !player->HasNavigation || !player->IsStationaryInCover()) return false;
  if (TryFindPlayerLocalAttackPositionForEnemy(player, enemy, result)) return true;
  // Another enemy is tried when the asked one can't be shot from here and is neither the one the
  // player aims at nor the one being waited for. Those two are the player's own choice, so no one
  // else is put in their place. A null enemy ends here too.
  if (!enemy || enemy == player->PlayerAimIntentTarget || enemy == player->Correction->PlayerTargetRepositionTarget() ||
      _match.IsTargetAvailable(player, player->CurrentNavigation, enemy))
    return false;
  // The predicate does the work itself: it fills result when it accepts a fighter. It tries each
  // one in a local placement, so a refused fighter leaves nothing in result. Allies and the player
  // need no test here, because GetPlayerProspectiveAvailability turns them down.
  return PVPPlayerController::Nearest(*_match.Fighters(), player->TacticalPosition(), [&](PVPPlayerController* other) {
    PVPNavigationResult placement;
    if (other == enemy || !other->IsOperational() ||
        !TryFindPlayerLocalAttackPositionForEnemy(player, other, placement))
      return false;
    result = placement;
    return true;
  });
}

bool MatchPlaces::TryFindPlayerLocalAttackPositionForEnemy(PVPPlayerController* player, PVPPlayerController* enemy,
                                                           PVPNavigationResult& result) {
  result = {};
  const TargetAvailability verdict = _match.GetPlayerProspectiveAvailability(player, enemy);
  // Obstructed passes as well as Available, since a step to a neighbouring point may open the
  // view. The other verdicts, such as Ally or OutOfRange, end the search.
  if ((verdict != TargetAvailability::Available && verdict != TargetAvailability::Obstructed) ||
      !player->Placement->CanAutomaticallyRepositionToTarget(enemy))
    return false;
  // The current point is tried first, so a turn on the spot wins over a step elsewhere.
  if (TryConfigurePlayerLocalAttackPosition(player, player->CurrentNavigation, enemy, result)) return true;
  // A negative radius becomes 0, and 0 switches off the search among neighbouring points.
  const float radius = std::max(player->AutoAttackPositionRadius, 0.f);
  const Vec3 from = player->CurrentNavigation.PointPose.Position;
  return radius > 0 && FindNearest(
                           player,
                           [&](const PVPWaypointSettings& point, Vec3 place) {
                             // Distances are compared squared. With a radius of 3, a point 2 away
                             // costs 4, which is within 9, while one 4 away gives 16 and is ruled
                             // out with INFINITY. The current point is ruled out as well, because
                             // it has just been tried.
                             const float way = (place - from).SqrLength();
                             return way <= radius * radius && !IsInsideCoverEnemyDeadZone(place, player) &&
                                            !MatchesPoint(&point, player->CurrentNavigation.SourcePointId)
                                        ? way
                                        : INFINITY;
                           },
                           [&](PVPNavigationResult& placement, const PVPWaypointSettings&) {
                             // Copied because placement is also the output: otherwise the source
                             // point and the result being written would be one object.
                             const PVPNavigationResult point = placement;
                             return TryConfigurePlayerLocalAttackPosition(player, point, enemy, placement);
                           },
                           result);
}

bool MatchPlaces::TryConfigurePlayerLocalAttackPosition(PVPPlayerController* player, const PVPNavigationResult& point,
                                                        PVPPlayerController* enemy, PVPNavigationResult& result) {
  // Starts from the given point and lays the facing over it. This happens before the verdict, so
  // result is filled even when false is returned.
  result = point;
  const bool isCurrent = point.SourcePointId == player->CurrentNavigation.SourcePointId;
  // On its own point the fighter gets the correction limits as tolerances, x to the left and y to
  // the right. Another point keeps the tolerances that came with it.
  if (isCurrent) {
    const Vec2 limits = GetPlayerCorrectionLimits(player);
    result.LeftFacingTolerance = limits.x;
    result.RightFacingTolerance = limits.y;
  }
  // The facing target goes in before the two Configure calls, which receive it through result.
  result.HasFacingTarget = true;
  result.FacingTargetPosition = enemy->TacticalAimPosition();
  result.SuggestedCombatTarget = enemy;
  player->Placement->ConfigurePlayerAttackFacing(result);
  // The window is built around the pose the fighter has now or, for another point, the pose it
  // would take there.
  player->Placement->ConfigurePlayerFacingWindow(
      result, isCurrent ? player->CurrentPlacementPose() : result.GetPlacementPose());
  // The test runs on the adjusted placement, so it answers whether the enemy can be shot after the
  // turn, not before it.
  return _match.IsTargetAvailable(player, result, enemy);
}

// --- another cover ---
constexpr float WayToFlag = 20;   // metres
constexpr float Straight = 0.6f;  // a share of a run, by which it leads nearer

const Object* MatchPlaces::TeamGoalOf(const PVPPlayerController* player) const {
  // Null in a match without teams. LeadsAway then answers false and IsOnTheWay true for whatever
  // place they are given, so neither of them restricts the search.
  return _match.HasTeams() ? _match.GoalOf(player, player->TacticalPosition()) : nullptr;
}

// Back from that, past it, or far aside.
bool MatchPlaces::LeadsAway(const PVPPlayerController* player, Vec3 place) const {
  const Vec3 from = player->TacticalPosition();
  const Object* goal = TeamGoalOf(player);
  // With ObjectiveSideRetreatDistance at 5 and the goal 30 away, a place 34 from the goal passes
  // the first test and one 36 from it counts as a retreat. A place outside the combat movement
  // range is still accepted if it lies on the way.
  return goal && ((goal->Position() - place).Flat().Length() >
                      (goal->Position() - from).Flat().Length() + _match.ObjectiveSideRetreatDistance ||
                  !GetRange(player, goal).Holds(place) ||
                  (!IsWithinCombatMovementRange(player, place) && !IsOnTheWay(player, place)));
}

bool MatchPlaces::IsOnTheWay(const PVPPlayerController* player, Vec3 place) const {
  const Vec3 from = player->TacticalPosition();
  const Object* goal = TeamGoalOf(player);
  const float way = (place - from).Flat().Length();
  // The distance gained towards the goal must exceed 0.6 of the run. From 30 away, a run of 10
  // that leaves 22 gains 8, more than 6, and counts; one that leaves 25 gains 5 and doesn't. A
  // place where the player already stands gains 0 and doesn't count either.
  return !goal ||
         (goal->Position() - from).Flat().Length() - (goal->Position() - place).Flat().Length() > Straight * way;
}

bool MatchPlaces::TryFindWayToFlag(PVPPlayerController* player, PVPPlayerController* enemy, bool safely,
                                   PVPNavigationResult& result) {
  const Object* goal = TeamGoalOf(player);
  // This search ends once the fighter is at the flag, and doesn't begin when the goal isn't at
  // one.
  if (!goal || !_match.IsAtFlag(goal->Position()) || _match.IsAtFlag(player->TacticalPosition())) return false;
  const Vec3 flag = goal->Position();
  const Range range = GetRange(player, goal);
  return FindNearest(
      player,
      [&](const PVPWaypointSettings& point, Vec3 place) {
        const float way = WayToCover(player, range, place);  // not beyond the flag, with the back to them all
        // The way is compared as a square, so 20 metres become 400. A cover at the flag within
        // that costs just its way. One that merely leads on and faces the flag has LastResort
        // added and so ranks behind; the rest are ruled out.
        if (_match.IsAtFlag(place) && way <= WayToFlag * WayToFlag) return way;
        const bool leadsOn =
            IsOnTheWay(player, place) &&
            PVPWaypointNavigation::IsFacingTarget(point.Waypoint->Self()->World(), flag, _match.GoalFacingTolerance);
        return leadsOn ? way + LastResort : INFINITY;
      },
      [&](PVPNavigationResult& placement, const PVPWaypointSettings&) {
        placement.HasFacingTarget = true;
        placement.FacingTargetPosition = enemy ? enemy->TacticalAimPosition() : flag;
        player->Placement->ConfigurePlayerAttackFacing(placement);
        // The enemy is a suggestion here, not a condition: a cover from which he can't be shot is
        // still taken, without a combat target. The test comes after the facing is configured,
        // because it depends on it.
        if (enemy && _match.IsTargetAvailable(player, placement, enemy)) placement.SuggestedCombatTarget = enemy;
        return placement.HasCover() && (!safely || IsSafeFromAttackers(player, placement));
      },
      result);
}

bool MatchPlaces::TryFindPlayerAttackPosition(PVPPlayerController* player, PVPPlayerController* opponent,
                                              NavigationSide side, PVPNavigationResult& result) {
  result = {};
  // With visibility raycasts on, the current placement must have an origin to look from, or no
  // enemy could be tested.
  if (!player || player->IsBot() || !player->HasNavigation || !player->IsOperational() ||
      (_match.UseVisibilityRaycasts && !player->CurrentNavigation.HasVisibilityOrigin))
    return false;
  PVPPlayerController* enemy = opponent ? opponent : player->CombatTarget.Get();
  // Side moves go out before the visibility check below, so enemy may be null in that call.
  if (side != NavigationSide::Forward) return TryFindCombatMovementPosition(player, enemy, side, result);

  // An opponent named by the caller is not replaced: if he can't be seen, the search fails. The
  // fighter's own combat target may give way to the nearest visible enemy. A null enemy counts as
  // unseen, so it leads to that search too.
  if (!_match.CanSeePlayerPositionEnemy(player, enemy)) {
    if (opponent) return false;
    enemy = PVPPlayerController::Nearest(
        *_match.Fighters(), player->CurrentVisibilityPosition(),
        [&](PVPPlayerController* other) { return _match.CanSeePlayerPositionEnemy(player, other); });
  }
  if (!enemy) return false;

  // A beyond of 0 means no least distance, no extra cost for leading away and no test against
  // attackers.
  return TryFindPlayerCoverAgainst(player, enemy, 0, result);
}

bool MatchPlaces::TryFindPlayerCoverAgainst(PVPPlayerController* player, PVPPlayerController* enemy, float beyond,
                                            PVPNavigationResult& result) {
  const Vec3 aim = enemy->TacticalAimPosition(), from = player->TacticalPosition();
  return FindNearest(
      player,
      [&](const PVPWaypointSettings&, Vec3 place) {
        const float way = (place - from).SqrLength();
        // A positive beyond demands a real change of place. With 5, a cover 4 away gives 16, less
        // than 25, and is skipped.
        const bool counts = beyond <= 0 || (way >= beyond * beyond && !IsInsideCoverEnemyDeadZone(place, player));
        // A cover that leads away is made dearer rather than excluded, so it can still come back
        // as the result. TryFindPlayerWayOut checks for that and refuses it.
        return counts ? way + (beyond > 0 && LeadsAway(player, place) ? LastResort : 0) : INFINITY;
      },
      [&](PVPNavigationResult& placement, const PVPWaypointSettings&) {
        placement.HasFacingTarget = true;
        placement.FacingTargetPosition = aim;
        placement.SuggestedCombatTarget = enemy;
        player->Placement->ConfigurePlayerAttackFacing(placement);
        // Angles, distance and view are all measured from the new cover, not from where the
        // fighter stands. The angle test needs the facing configured just above.
        return placement.HasCover() && HasEyes(placement) &&
               player->Placement->IsPlayerAttackTargetInsideAngles(placement, aim) &&
               (aim - placement.PointPose.Position).SqrLength() <= _match.AttackDistance * _match.AttackDistance &&
               _match.HasVisibility(placement.GetVisibilityPosition(), aim, player, enemy) &&
               (beyond <= 0 || IsSafeFromAttackers(player, placement));
      },
      result);
}

bool MatchPlaces::TryFindPlayerWayOut(PVPPlayerController* player, PVPPlayerController* opponent,
                                      PVPNavigationResult& result) {
  result = {};
  if (!player || player->IsBot() || !player->IsStationaryInCover() || _match.IsAtFlag(player->TacticalPosition()))
    return false;
  // Serves both the named opponent and the search through the fighters. The step must be at least
  // DeadZoneRadius long, and result is written when every test has passed.
  auto fights = [&](PVPPlayerController* enemy) {
    PVPNavigationResult placement;
    if (!_match.AreEnemies(player, enemy) || !enemy->CanBeFought() ||
        !TryFindPlayerCoverAgainst(player, enemy, _match.DeadZoneRadius, placement) ||
        LeadsAway(player, placement.PointPose.Position))
      return false;
    result = placement;
    return true;
  };
  // The attackers are gathered before the loop, whose first pass looks for places safe from them.
  _match.GetAttackers(player, _attackers);
  // Each pass tries the way to the flag, then a cover against the opponent, then one against
  // another enemy. The loop condition empties the list and repeats if it held somebody. With two
  // attackers there are two passes, the second with none; with no attackers there is one. Without
  // the emptying, the loop would not end.
  do
    if (TryFindWayToFlag(player, opponent, true, result) || (opponent && fights(opponent)) ||
        PVPPlayerController::Nearest(*_match.Fighters(), player->TacticalPosition(), fights))
      return true;
  while (!std::exchange(_attackers, {}).empty());  // no place is safe from them: then one that isn't
  // Who has somebody to fight stays there, rather than go back.
  return TryFindAnyCover(player, result) && !(opponent && LeadsAway(player, result.PointPose.Position));
}

bool MatchPlaces::TryFindAnyCover(PVPPlayerController* player, PVPNavigationResult& result) {
  // With no enemy given, a cover found on this way faces the flag.
  if (TryFindWayToFlag(player, nullptr, false, result)) return true;
  // The goal is taken from GoalOf directly, so it may exist in a match without teams. LeadsAway is
  // then false and the facing alone decides.
  const Object* goal = _match.GoalOf(player, player->TacticalPosition());
  return FindNearest(
      player,
      [&](const PVPWaypointSettings& point, Vec3 place) {
        const bool serves = !goal || (!LeadsAway(player, place) && PVPWaypointNavigation::IsFacingTarget(
                                                                       point.Waypoint->Self()->World(),
                                                                       goal->Position(), _match.GoalFacingTolerance));
        // A cover that doesn't serve the goal costs LastResort more but stays a candidate, so it
        // can be used when nothing better is left.
        return WayToCover(player, {}, place) + (serves ? 0 : LastResort);
      },
      [](const PVPNavigationResult& placement, const PVPWaypointSettings&) { return placement.HasCover(); }, result);
}

bool MatchPlaces::TryFindPlayerSidePosition(PVPPlayerController* player, NavigationSide side,
                                            PVPPlayerController* opponent, PVPNavigationResult& result) {
  result = {};
  if (side == NavigationSide::Forward || !player || player->IsBot() || !player->IsReadyForCombat()) return false;
  // An opponent makes this a combat move; without one the side step is taken relative to the goal,
  // and no goal means no step.
  if (opponent) return TryFindPlayerAttackPosition(player, opponent, side, result);
  const Vec3 place = player->TacticalPosition();
  const Object* goal = _match.GoalOf(player, place);
  return goal && TryFindPointFor(player, place, goal, true, result, side);
}

// --- what the HUD offers, looked up again and again in the queue ---
void MatchPlaces::GetPlayerMovementAvailability(PVPPlayerController* player, PVPPlayerController* opponent, bool& left,
                                                bool& right, bool& approach, bool& forward) {
  // Nothing is searched in this call. It reports what the cache holds and queues previews that
  // ProcessSidePreview answers later, so an answer can lag behind the fight. An early return
  // offers no button.
  left = right = approach = forward = false;
  if (!_match.IsInitialized() || _match.State() == LevelManager::States::End || !player || player->IsBot() ||
      !player->IsReadyForCombat())
    return;
  std::shared_ptr<SideAvailability>& known = _sideAvailability[player];
  if (!known) known = std::make_shared<SideAvailability>();
  // The name known refers to a slot in the map, while this copy shares ownership, so the entry
  // lives on through the calls below whatever happens to the slot.
  const std::shared_ptr<SideAvailability> cache = known;
  const bool enabled = player->IsPlayerSideMovementEnabled(opponent != nullptr);
  // A new waypoint, opponent or side setting makes the old answers void. They are cleared, and the
  // new Version marks previews still queued as outdated. Pending stays, because those previews
  // will still be counted down.
  if (cache->Waypoint != player->CurrentWaypoint || cache->Opponent != opponent ||
      cache->HasOpponent != (opponent != nullptr) || cache->SideMovementEnabled != enabled) {
    cache->Waypoint = player->CurrentWaypoint;
    cache->Opponent = opponent;
    cache->HasOpponent = opponent != nullptr;
    cache->SideMovementEnabled = enabled;
    cache->Left = cache->Right = cache->Approach = cache->Forward = false;
    ++cache->Version;
  }
  const double now = Clock::Game();
  // A new batch waits until the last one is answered in full and the interval has passed.
  if (cache->Pending == 0 && now >= cache->NextCheck) {
    // Must equal the number of previews queued below: left, right and forward, or forward alone. A
    // higher count would never reach 0 and would block later batches.
    cache->Pending = enabled ? 3 : 1;
    cache->NextCheck = now + std::max(_match.SideAvailabilityInterval, 0.1f);
    if (enabled) {
      QueueSidePreview(player, cache, NavigationSide::Left);
      QueueSidePreview(player, cache, NavigationSide::Right);
    }
    // Queued after the two sides, because its preview reads their answers to decide whether ahead
    // is the only way.
    QueueSidePreview(player, cache, NavigationSide::Forward);
  }
  left = enabled && cache->Left;
  right = enabled && cache->Right;
  approach = cache->Approach;
  forward = cache->Forward;
}

void MatchPlaces::ProcessSidePreview(const NavigationRequest& request) {
  PVPPlayerController* player = request.Controller.Get();
  const auto* known = player ? _sideAvailability.Find(player) : nullptr;
  // The player may be gone or have a new cache entry since the request was queued; an answer for
  // the old entry is dropped.
  if (!known || *known != request.PreviewCache) return;
  SideAvailability& cache = *request.PreviewCache;
  // Counted down before the version check. If outdated requests returned first, Pending would stay
  // above 0 and no new batch would start.
  cache.Pending = std::max(cache.Pending - 1, 0);
  // The interval starts again at the last answer, so time spent in the queue doesn't shorten the
  // pause.
  if (cache.Pending == 0) cache.NextCheck = Clock::Game() + std::max(_match.SideAvailabilityInterval, 0.1f);
  if (cache.Version != request.PreviewVersion) return;

  PVPPlayerController* opponent = request.AttackOpponent.Get();
  // Asks whether the situation is still the one the preview was queued for. If not, the answer
  // written below is false and the button goes away. HasOpponent picks the case, so an opponent
  // who has vanished isn't taken for having had none.
  const bool holds = !_match.Grenades->IsGrenadeCombatSuppressed(player) && player->CurrentWaypoint == cache.Waypoint &&
                     player->IsReadyForCombat() &&
                     (cache.HasOpponent ? opponent && opponent == player->CombatTarget && opponent->IsOperational()
                                        : !player->CombatTarget || !player->AttackAllowed);
  PVPNavigationResult result;
  // The search is run for its yes or no; the placement it finds is thrown away.
  if (request.Side != NavigationSide::Forward) {
    (request.Side == NavigationSide::Left ? cache.Left : cache.Right) =
        holds && cache.SideMovementEnabled && TryFindPlayerSidePosition(player, request.Side, opponent, result);
    return;
  }
  const bool leadsOn = cache.HasOpponent
                           ? holds && player->AttackAllowed &&
                                 TryFindCombatMovementPosition(player, opponent, NavigationSide::Forward, result)
                           : holds && TryFindStartingPoint(player, player->TacticalPosition(), result);
  // Where nothing leads on, ahead means any other cover.
  const bool isOnlyWay = !leadsOn && !cache.Left && !cache.Right;
  (cache.HasOpponent ? cache.Approach : cache.Forward) =
      leadsOn || (isOnlyWay && holds && TryFindPlayerWayOut(player, opponent, result));
}
