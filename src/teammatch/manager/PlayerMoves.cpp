// Where the player's fighter could go, and which of his buttons are worth showing.
#include "characters/targets/AttackTarget.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PVPWaypointSettings.h"

// --- turning and stepping where he is ---
bool PVPmanager::TryFindPlayerLocalAttackPosition(PVPPlayerController* player, PVPPlayerController* enemy,
                                                  PVPNavigationResult& result) {
  result = {};
  if (!player || player->IsBot() || !player->HasNavigation || !player->IsStationaryInCover()) return false;
  if (TryFindPlayerLocalAttackPositionForEnemy(player, enemy, result)) return true;
  if (!enemy || enemy == player->PlayerAimIntentTarget || enemy == player->PlayerTargetRepositionTarget() ||
      IsTargetAvailable(player, player->CurrentNavigation, enemy))
    return false;
  bool found = false;
  float best = INFINITY;
  for (const auto& assignment : *_combatAssignments) {
    PVPPlayerController* other = assignment->Character.Get();
    if (!other || other == enemy || !other->IsOperational()) continue;
    const float distance = (other->TacticalAimPosition() - player->TacticalPosition()).SqrLength();
    PVPNavigationResult placement;
    if (distance >= best || !TryFindPlayerLocalAttackPositionForEnemy(player, other, placement)) continue;
    result = placement;
    best = distance;
    found = true;
  }
  return found;
}

bool PVPmanager::TryFindPlayerLocalAttackPositionForEnemy(PVPPlayerController* player, PVPPlayerController* enemy,
                                                          PVPNavigationResult& result) {
  result = {};
  const TargetAvailability verdict = GetPlayerProspectiveAvailability(player, enemy);
  if ((verdict != TargetAvailability::Available && verdict != TargetAvailability::Obstructed) ||
      !player->CanAutomaticallyRepositionToTarget(enemy))
    return false;
  if (TryConfigurePlayerLocalAttackPosition(player, player->CurrentNavigation, enemy, result)) return true;
  const float radius = std::max(player->AutoAttackPositionRadius, 0.f);
  const Vec3 place = player->CurrentNavigation.PointPose.Position;
  bool found = false;
  float best = radius > 0 ? radius * radius : -1;
  for (const Ref<PVPWaypointSettings>& point : NavigationPoints) {
    if (!CanFightFrom(point.Get()) || MatchesPoint(point.Get(), player->CurrentNavigation.SourcePointId)) continue;
    const Vec3 position = point->Waypoint->Self()->Position();
    const float distance = (position - place).SqrLength();
    if (distance > best || (found && distance == best) || !IsPointAvailable(point.Get(), player) ||
        IsInsideCoverEnemyDeadZone(position, player))
      continue;
    PVPNavigationResult placement;
    if (!TryConfigurePlayerLocalAttackPosition(player, PVPNavigationResult::FromSettings(*point), enemy, placement))
      continue;
    result = placement;
    best = distance;
    found = true;
  }
  return found;
}

bool PVPmanager::TryConfigurePlayerLocalAttackPosition(PVPPlayerController* player, const PVPNavigationResult& point,
                                                       PVPPlayerController* enemy, PVPNavigationResult& result) {
  result = point;
  const bool isCurrent = point.SourcePointId == player->CurrentNavigation.SourcePointId;
  if (isCurrent) {
    const Vec2 limits = GetPlayerCorrectionLimits(player);
    result.LeftFacingTolerance = limits.x;
    result.RightFacingTolerance = limits.y;
  }
  result.HasFacingTarget = true;
  result.FacingTargetPosition = enemy->TacticalAimPosition();
  result.SuggestedCombatTarget = enemy;
  player->ConfigurePlayerAttackFacing(result);
  player->ConfigurePlayerFacingWindow(result, isCurrent ? player->CurrentPlacementPose() : result.GetPlacementPose());
  return IsTargetAvailable(player, result, enemy);
}

// --- another cover ---
bool PVPmanager::TryFindPlayerAttackPosition(PVPPlayerController* player, PVPPlayerController* opponent,
                                             NavigationSide side, PVPNavigationResult& result) {
  result = {};
  if (!player || player->IsBot() || !player->HasNavigation || !player->IsOperational() ||
      (UseVisibilityRaycasts && !player->CurrentNavigation.HasVisibilityOrigin))
    return false;
  PVPPlayerController* enemy = opponent ? opponent : player->CombatTarget.Get();
  if (side != NavigationSide::Forward) return TryFindCombatMovementPosition(player, enemy, side, result);

  if (!CanSeePlayerPositionEnemy(player, enemy)) {
    if (opponent) return false;
    enemy = nullptr;
    const Vec3 eyes = player->CurrentVisibilityPosition();
    float nearest = INFINITY;
    for (const auto& assignment : *_combatAssignments) {
      PVPPlayerController* other = assignment->Character.Get();
      if (!other) continue;
      const float distance = (other->TacticalAimPosition() - eyes).SqrLength();
      if (distance >= nearest || !CanSeePlayerPositionEnemy(player, other)) continue;
      nearest = distance;
      enemy = other;
    }
  }
  if (!enemy) return false;

  const Vec3 aim = enemy->TacticalAimPosition(), place = player->TacticalPosition();
  bool found = false;
  float best = INFINITY;
  for (const Ref<PVPWaypointSettings>& point : NavigationPoints) {
    if (!CanFightFrom(point.Get())) continue;
    const float distance = (point->Waypoint->Self()->Position() - place).SqrLength();
    if (distance >= best || !IsPointAvailable(point.Get(), player)) continue;
    PVPNavigationResult placement = PVPNavigationResult::FromSettings(*point);
    placement.HasFacingTarget = true;
    placement.FacingTargetPosition = aim;
    player->ConfigurePlayerAttackFacing(placement);
    if (!player->IsPlayerAttackTargetInsideAngles(placement, aim) ||
        (aim - placement.PointPose.Position).SqrLength() > AttackDistance * AttackDistance ||
        !HasVisibility(placement.GetVisibilityPosition(), aim, player, enemy))
      continue;
    placement.SuggestedCombatTarget = enemy;
    result = placement;
    best = distance;
    found = true;
  }
  return found;
}

bool PVPmanager::TryFindPlayerSidePosition(PVPPlayerController* player, NavigationSide side,
                                           PVPPlayerController* opponent, PVPNavigationResult& result) {
  result = {};
  if (side == NavigationSide::Forward || !player || player->IsBot() || !player->IsReadyForCombat()) return false;
  if (opponent) return TryFindPlayerAttackPosition(player, opponent, side, result);
  const Vec3 place = player->TacticalPosition();
  const Object* goal = player->TargetOverride ? player->TargetOverride.Get() : FindNearestTarget(place);
  return goal && TryFindPointFor(player, place, goal, true, result, side);
}

// --- what the HUD offers, looked up again and again in the queue ---
void PVPmanager::GetPlayerMovementAvailability(PVPPlayerController* player, PVPPlayerController* opponent, bool& left,
                                               bool& right, bool& approach, bool& forward) {
  left = right = approach = forward = false;
  if (!IsInitialized() || State() == States::End || !player || player->IsBot() || !player->IsReadyForCombat()) return;
  std::shared_ptr<SideAvailability>& known = _sideAvailability[player];
  if (!known) known = std::make_shared<SideAvailability>();
  const std::shared_ptr<SideAvailability> cache = known;
  const bool enabled = player->IsPlayerSideMovementEnabled(opponent != nullptr);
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
  if (cache->Pending == 0 && now >= cache->NextCheck) {
    cache->Pending = enabled ? 3 : 1;
    cache->NextCheck = now + std::max(SideAvailabilityInterval, 0.1f);
    if (enabled) {
      QueueSidePreview(player, cache, NavigationSide::Left);
      QueueSidePreview(player, cache, NavigationSide::Right);
    }
    QueueSidePreview(player, cache, NavigationSide::Forward);
  }
  left = enabled && cache->Left;
  right = enabled && cache->Right;
  approach = cache->Approach;
  forward = cache->Forward;
}

void PVPmanager::ProcessSidePreview(const NavigationRequest& request) {
  PVPPlayerController* player = request.Controller.Get();
  const auto* known = player ? _sideAvailability.Find(player) : nullptr;
  if (!known || *known != request.PreviewCache) return;
  SideAvailability& cache = *request.PreviewCache;
  cache.Pending = std::max(cache.Pending - 1, 0);
  if (cache.Pending == 0) cache.NextCheck = Clock::Game() + std::max(SideAvailabilityInterval, 0.1f);
  if (cache.Version != request.PreviewVersion) return;

  PVPPlayerController* opponent = request.AttackOpponent.Get();
  const bool holds = !IsGrenadeCombatSuppressed(player) && player->CurrentWaypoint == cache.Waypoint &&
                     player->IsReadyForCombat() &&
                     (cache.HasOpponent ? opponent && opponent == player->CombatTarget && opponent->IsOperational()
                                        : !player->CombatTarget || !player->AttackAllowed);
  PVPNavigationResult result;
  if (request.Side != NavigationSide::Forward) {
    bool& side = request.Side == NavigationSide::Left ? cache.Left : cache.Right;
    side = holds && cache.SideMovementEnabled && TryFindPlayerSidePosition(player, request.Side, opponent, result);
  } else if (cache.HasOpponent) {
    cache.Approach = holds && player->AttackAllowed &&
                     TryFindCombatMovementPosition(player, opponent, NavigationSide::Forward, result);
  } else {
    cache.Forward = holds && TryFindStartingPoint(player, player->TacticalPosition(), result);
  }
}
