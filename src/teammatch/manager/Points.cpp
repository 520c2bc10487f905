// The search for a fighter's next point, and who holds which.
#include "characters/humanoid/Humanoid.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PVPWaypointNavigation.h"
#include "teammatch/fighter/PVPWaypointSettings.h"

bool PVPmanager::TryFindPointFor(PVPPlayerController* actor, Vec3 position, const Object* target, bool advance,
                                 PVPNavigationResult& result, NavigationSide side) {
  Ref<PVPPlayerController> before = std::exchange(_selectionController, actor);
  const bool found = TryFindPoint(position, target, advance, result, side);
  _selectionController = before;
  return found;
}

bool PVPmanager::TryFindPoint(Vec3 position, const Object* target, bool advance, PVPNavigationResult& result,
                              NavigationSide side) {
  result = {};
  const PVPPlayerController* actor = _selectionController.Get();
  const Vec3 goal = target ? target->Position() : position;
  const Vec3 way = (goal - position).Flat();
  const float wayLength = way.SqrLength();
  const bool forward = advance && side == NavigationSide::Forward;
  if (forward && wayLength <= TargetReachedDistance * TargetReachedDistance) return false;
  const float reach = std::sqrt(wayLength) + std::max(ObjectiveSideRetreatDistance, 0.f);

  Vec3 spawn;
  const float limit = advance ? GetSpawnDistanceLimit(actor, target, spawn) : INFINITY;
  _advanceCandidates.clear();
  PVPWaypointSettings* pick = nullptr;
  float best = INFINITY;
  for (const Ref<PVPWaypointSettings>& point : NavigationPoints) {
    if (!IsPointAvailable(point.Get(), actor)) continue;
    const Object& waypoint = *point->Waypoint->Self();
    const Vec3 place = waypoint.Position();
    if (advance) {
      const float distance = (place - position).Flat().SqrLength(), fromGoal = (place - goal).Flat().SqrLength();
      if ((place - spawn).Flat().SqrLength() > limit || !IsOnNavigationSide(position, goal, place, side) ||
          (!forward && IsInsideCoverEnemyDeadZone(place, actor)) ||
          !PVPWaypointNavigation::IsFacingTarget(waypoint.World(), goal, GoalFacingTolerance) ||
          distance <= DeadZoneRadius * DeadZoneRadius)
        continue;
      if (forward) {  // ahead of him, and nearer to the goal
        const float along = Dot(way, place - position);
        if (along > 0 && along <= wayLength && fromGoal < wayLength)
          _advanceCandidates.push_back(
              {point, distance, PVPWaypointNavigation::GetHorizontalDistanceToSegmentSquared(place, position, goal)});
        continue;
      }
      if (fromGoal > reach * reach) continue;
    }
    const float distance = (place - position).SqrLength();
    if (distance >= best) continue;
    best = distance;
    pick = point.Get();
  }
  if (forward) pick = FindNearestInCorridor();
  if (!pick) return false;
  result = PVPNavigationResult::FromSettings(*pick);
  if (advance) {
    result.HasFacingTarget = true;
    result.FacingTargetPosition = goal;
    result.LeftFacingTolerance = pick->LeftAngle;
    result.RightFacingTolerance = pick->RightAngle;
  }
  return true;
}

bool PVPmanager::IsOnNavigationSide(Vec3 origin, Vec3 target, Vec3 candidate, NavigationSide side) const {
  if (side == NavigationSide::Forward) return true;
  const Vec3 way = (target - origin).Flat();
  const float length = way.Length();
  if (length < 0.01f) return false;
  const Vec3 right = Vec3{way.z, 0, -way.x} / length;
  return Dot(candidate - origin, right) * float(int(side)) >= std::max(MinimumSideOffset, 0.01f);
}

// --- who holds which ---
bool PVPmanager::TryReservePoint(PVPPlayerController* actor, uint32_t pointId) {
  if (!pointId || !actor) return false;
  auto point = std::find_if(NavigationPoints.begin(), NavigationPoints.end(),
                            [&](const auto& each) { return MatchesPoint(each.Get(), pointId) && each->IsAvailable(); });
  if (point == NavigationPoints.end() || !IsPointAvailable(point->Get(), actor)) return false;
  for (WaypointOccupancy& entry : _occupiedWaypoints)
    if (entry.Character == actor) {
      entry.ReservedPoint = *point;
      return true;
    }
  _occupiedWaypoints.push_back({actor, nullptr, *point});
  return true;
}

void PVPmanager::ConfirmPointArrival(PVPPlayerController* actor) {
  for (WaypointOccupancy& entry : _occupiedWaypoints)
    if (entry.Character == actor && MatchesPoint(entry.ReservedPoint.Get(), actor->CurrentNavigation.SourcePointId)) {
      entry.OccupiedPoint = std::exchange(entry.ReservedPoint, nullptr);
      return;
    }
}

void PVPmanager::ReleaseCharacterPoints(const PVPPlayerController* actor) {
  std::erase_if(_occupiedWaypoints,
                [&](const WaypointOccupancy& entry) { return !entry.Character || entry.Character == actor; });
}

void PVPmanager::ReleaseInactiveOccupants() {
  std::erase_if(_occupiedWaypoints, [](const WaypointOccupancy& entry) {
    const PVPPlayerController* holder = entry.Character.Get();
    return !holder || !holder->EnabledAndActive() || !holder->Controlled || !holder->IsAlive();
  });
}

Vec2 PVPmanager::GetPlayerCorrectionLimits(PVPPlayerController* actor) const {
  const uint32_t id = actor->CurrentNavigation.SourcePointId;
  for (const WaypointOccupancy& entry : _occupiedWaypoints) {
    if (entry.Character != actor) continue;
    for (const Ref<PVPWaypointSettings>& point : {entry.ReservedPoint, entry.OccupiedPoint})
      if (MatchesPoint(point.Get(), id)) return {point->LeftAngle, point->RightAngle};
    break;
  }
  return {actor->CurrentNavigation.LeftFacingTolerance, actor->CurrentNavigation.RightFacingTolerance};
}
