// Who is whose enemy, who sees and reaches whom, and which points are free.
#include "characters/humanoid/Humanoid.h"
#include "characters/targets/AttackTarget.h"
#include "engine/physics/Physics.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PVPWaypointNavigation.h"
#include "teammatch/fighter/PVPWaypointSettings.h"

using engine::Physics;
using engine::RayHit;

constexpr float HalfCircle = 90;  // degrees to each side: what a cover's front protects from

static float Square(float value) { return value * value; }

// How he stands at that point; his own doesn't need working out again.
static engine::Pose StanceAt(PVPPlayerController* actor, const PVPNavigationResult& point) {
  return &point == &actor->CurrentNavigation ? actor->CurrentFacingPose() : point.GetFacingPose();
}

int PVPmanager::GetCharacterTeam(const PVPPlayerController* character) const {
  const int* team = character ? _teamAssignments.Find(character) : nullptr;
  return team ? *team : -1;
}

bool PVPmanager::AreEnemies(const PVPPlayerController* first, const PVPPlayerController* second) const {
  if (!first || !second || first == second) return false;
  if (Mode == MatchMode::Deathmatch) return true;
  if (!_teamsConfigured) return false;
  const int a = GetCharacterTeam(first), b = GetCharacterTeam(second);
  return a >= 0 && b >= 0 && a != b;
}

// --- seeing ---
bool PVPmanager::IsCharacterVisibilityHit(const Object* hit, const PVPPlayerController* observer,
                                          const PVPPlayerController* target) const {
  const Humanoid* body = hit->GetInParents<Humanoid>(true);
  if (!body) return false;
  if ((observer && observer->Controlled == body) || (target && target->Controlled == body)) return true;
  for (const auto& assignment : *_combatAssignments)
    if (assignment->Character && assignment->Character->Controlled == body) return true;
  return false;
}

bool PVPmanager::CheckVisibility(Vec3 origin, Vec3 destination, const PVPPlayerController* observer,
                                 const PVPPlayerController* target, Vec3& hitPosition) const {
  static std::array<RayHit, 64> hits;
  hitPosition = destination;
  if (!UseVisibilityRaycasts) return true;
  const Vec3 way = destination - origin;
  const float distance = way.Length();
  if (distance < 0.0001f) return true;
  const int count =
      Physics::RaycastAll(origin, way / distance, hits, distance, VisibilityMask, engine::Triggers::Ignore);
  for (int i = 0; i < count; ++i) {
    if (IsCharacterVisibilityHit(hits[size_t(i)].Self(), observer, target)) continue;
    hitPosition = hits[size_t(i)].Point;
    const float tolerance = std::max(observer ? observer->TargetValidityRadius : VisibilityHitTolerance, 0.f);
    return count < int(hits.size()) && (hitPosition - destination).SqrLength() <= Square(tolerance);
  }
  return count < int(hits.size());  // more than fit: who knows what else is in the way
}

bool PVPmanager::HasVisibility(Vec3 origin, Vec3 destination, const PVPPlayerController* observer,
                               const PVPPlayerController* target) const {
  Vec3 hit;
  return CheckVisibility(origin, destination, observer, target, hit);
}

PVPmanager::TargetAvailability PVPmanager::GetTargetAvailability(PVPPlayerController* actor,
                                                                 const PVPNavigationResult& point,
                                                                 PVPPlayerController* target) const {
  if (!actor || !target || actor == target) return TargetAvailability::SelfOrMissing;
  if (!AreEnemies(actor, target)) return TargetAvailability::Ally;
  if (!target->IsOperational() || !target->HasActiveSelfTarget()) return TargetAvailability::Inactive;
  if (UseVisibilityRaycasts && !point.HasVisibilityOrigin) return TargetAvailability::NoVisibilityOrigin;
  const Vec3 aim = target->TacticalAimPosition();
  if ((aim - point.PointPose.Position).SqrLength() > Square(AttackDistance)) return TargetAvailability::OutOfRange;
  const bool inside = actor->Bot ? PVPWaypointNavigation::IsFacingTarget(
                                       StanceAt(actor, point), aim, point.FireLeftTolerance, point.FireRightTolerance)
                                 : actor->IsPlayerAttackTargetInsideAngles(point, aim);
  if (!inside) return TargetAvailability::OutsideAngles;
  return HasVisibility(point.GetVisibilityPosition(), aim, actor, target) ? TargetAvailability::Available
                                                                          : TargetAvailability::Obstructed;
}

bool PVPmanager::IsInsideCoverFront(const PVPNavigationResult& point, Vec3 attackerPosition) {
  return PVPWaypointNavigation::IsFacingTarget(point.GetFacingPose(), attackerPosition, HalfCircle);
}

bool PVPmanager::IsInsideAngles(const PVPNavigationResult& point, Vec3 targetPosition) {
  return PVPWaypointNavigation::IsFacingTarget(point.GetFacingPose(), targetPosition, point.FireLeftTolerance,
                                               point.FireRightTolerance);
}

void PVPmanager::GetAttackers(PVPPlayerController* character, std::vector<Ref<PVPPlayerController>>& results) const {
  results.clear();
  for (const auto& assignment : *_combatAssignments) {
    PVPPlayerController* fighter = assignment->Character.Get();
    if (fighter && assignment->AttackAllowed && assignment->Target == character && fighter->AttackAllowed &&
        AreEnemies(fighter, character) && fighter->IsReadyForCombat())
      results.push_back(fighter);
  }
}

bool PVPmanager::IsSafeFromAttackers(PVPPlayerController* actor, const PVPNavigationResult& placement) const {
  const Vec3 aim = actor->GetTacticalAimPositionAt(placement);
  const engine::Pose stance = placement.GetFacingPose();
  return std::all_of(_attackers.begin(), _attackers.end(), [&](const Ref<PVPPlayerController>& attacker) {
    if (PVPWaypointNavigation::IsFacingTarget(stance, attacker->TacticalAimPosition(), HalfCircle)) return true;
    return attacker->HasNavigation && (!UseVisibilityRaycasts || attacker->CurrentNavigation.HasVisibilityOrigin) &&
           !HasVisibility(attacker->CurrentVisibilityPosition(), aim, attacker.Get(), nullptr);
  });
}

// --- free points ---
bool PVPmanager::IsBlockingCharacter(const PVPPlayerController* actor, const PVPPlayerController* requester) {
  return actor && actor != requester && actor->EnabledAndActive() && actor->Controlled &&
         actor->Controlled->Self()->Active() && actor->IsAlive();
}

bool PVPmanager::CanFightFrom(const PVPWaypointSettings* point) const {
  return point && point->IsAvailable() && (!UseVisibilityRaycasts || point->VisibilityOrigin);
}

bool PVPmanager::IsNearPoint(Vec3 position, const PVPWaypointSettings* point, float radiusSquared) {
  return point && point->Waypoint &&
         (point->Waypoint->Self()->Position() - position).Flat().SqrLength() <= radiusSquared;
}

bool PVPmanager::MatchesPoint(const PVPWaypointSettings* point, uint32_t id) {
  return point && point->Waypoint && point->Waypoint->Id() == id;
}

bool PVPmanager::IsPointOccupied(uint32_t pointId, const PVPPlayerController* requestingCharacter) const {
  if (!pointId) return false;
  return std::any_of(_occupiedWaypoints.begin(), _occupiedWaypoints.end(), [&](const WaypointOccupancy& entry) {
    const PVPPlayerController* holder = entry.Character.Get();
    return holder && holder != requestingCharacter && holder->EnabledAndActive() && holder->Controlled &&
           holder->IsAlive() &&
           (MatchesPoint(entry.OccupiedPoint.Get(), pointId) || MatchesPoint(entry.ReservedPoint.Get(), pointId));
  });
}

bool PVPmanager::IsPointAvailable(const PVPWaypointSettings* point, const PVPPlayerController* requester) const {
  if (!point || !point->IsAvailable() || IsPointOccupied(point->Waypoint->Id(), requester)) return false;
  const Vec3 position = point->Waypoint->Self()->Position();
  return !IsCrowded(position, std::max(Square(DeadZoneRadius), 0.0001f), requester, false);
}

bool PVPmanager::IsInsideCoverEnemyDeadZone(Vec3 position, const PVPPlayerController* requester) const {
  return requester && CoverEnemyDeadZoneRadius > 0 &&
         IsCrowded(position, Square(CoverEnemyDeadZoneRadius), requester, true);
}

// Whether somebody else stands there, or holds a point there.
bool PVPmanager::IsCrowded(Vec3 position, float radiusSquared, const PVPPlayerController* requester,
                           bool enemiesOnly) const {
  auto counts = [&](const PVPPlayerController* fighter) {
    return IsBlockingCharacter(fighter, requester) && (!enemiesOnly || AreEnemies(requester, fighter));
  };
  auto standsThere = [&](const PVPPlayerController* fighter) {
    return counts(fighter) && (fighter->TacticalPosition() - position).Flat().SqrLength() <= radiusSquared;
  };
  for (const WaypointOccupancy& entry : _occupiedWaypoints)
    if ((IsNearPoint(position, entry.OccupiedPoint.Get(), radiusSquared) ||
         IsNearPoint(position, entry.ReservedPoint.Get(), radiusSquared)) &&
        counts(entry.Character.Get()))
      return true;
  for (const auto& assignment : *_combatAssignments)
    if (standsThere(assignment->Character.Get())) return true;
  for (const Participant& participant : Participants)
    if (standsThere(participant.Controller.Get())) return true;
  return false;
}

// --- where a bot should stand to reach an enemy ---
static bool CanLookAbout(const PVPPlayerController* bot) {
  return bot && bot->Bot && bot->BotDecisionsEnabled && bot->HasNavigation && bot->IsStationaryInCover();
}

PVPPlayerController* PVPmanager::FindBotRetaliationTarget(PVPPlayerController* bot) {
  if (!CanLookAbout(bot)) return nullptr;
  GetAttackers(bot, _attackers);
  PVPPlayerController* nearest = nullptr;
  float best = INFINITY;
  for (const Ref<PVPPlayerController>& attacker : _attackers) {
    const Vec3 aim = attacker->TacticalAimPosition();
    const float distance = (aim - bot->TacticalPosition()).SqrLength();
    if (distance >= best || PVPWaypointNavigation::IsFacingTarget(bot->CurrentFacingPose(), aim, HalfCircle) ||
        GetTargetAvailability(bot, bot->CurrentNavigation, attacker.Get()) != TargetAvailability::OutsideAngles)
      continue;
    best = distance;
    nearest = attacker.Get();
  }
  return nearest;
}

bool PVPmanager::IsBotCorrectionTarget(PVPPlayerController* bot, PVPPlayerController* enemy) const {
  if (!enemy || !AreEnemies(bot, enemy) || !enemy->IsOperational() || !enemy->HasActiveSelfTarget()) return false;
  const Vec3 aim = enemy->TacticalAimPosition();
  return (aim - bot->CurrentNavigation.PointPose.Position).SqrLength() <= Square(AttackDistance) &&
         HasVisibility(bot->CurrentVisibilityPosition(), aim, bot, enemy);
}

PVPPlayerController* PVPmanager::FindBotCorrectionTarget(PVPPlayerController* bot) {
  if (!CanLookAbout(bot) || (UseVisibilityRaycasts && !bot->CurrentNavigation.HasVisibilityOrigin)) return nullptr;
  PVPPlayerController* nearest = nullptr;
  float best = INFINITY;
  for (const auto& assignment : *_combatAssignments) {
    PVPPlayerController* enemy = assignment->Character.Get();
    if (!enemy) continue;
    const float distance = (enemy->TacticalAimPosition() - bot->TacticalPosition()).SqrLength();
    if (distance >= best || !IsBotCorrectionTarget(bot, enemy)) continue;
    best = distance;
    nearest = enemy;
  }
  return nearest;
}

bool PVPmanager::TryFindBotAttackPosition(PVPPlayerController* bot, PVPPlayerController* enemy,
                                          PVPNavigationResult& result) {
  result = {};
  if (!CanLookAbout(bot) || (UseVisibilityRaycasts && !bot->CurrentNavigation.HasVisibilityOrigin) || !enemy)
    return false;
  const bool retaliates = FindBotRetaliationTarget(bot) == enemy;
  if (!retaliates && ((bot->CombatTarget && IsTargetAvailable(bot, bot->CurrentNavigation, bot->CombatTarget.Get())) ||
                      !IsBotCorrectionTarget(bot, enemy)))
    return false;

  const Vec3 place = bot->TacticalPosition(), aim = enemy->TacticalAimPosition();
  bool found = false;
  float best = INFINITY;
  for (const Ref<PVPWaypointSettings>& point : NavigationPoints) {
    if (!CanFightFrom(point.Get())) continue;
    const Vec3 position = point->Waypoint->Self()->Position();
    const float distance = (position - place).Flat().SqrLength();
    if (distance <= Square(DeadZoneRadius) || distance >= best || !point->IsFacingTarget(aim) ||
        !IsPointAvailable(point.Get(), bot))
      continue;
    PVPNavigationResult placement = PVPNavigationResult::FromSettings(*point);
    if (retaliates && (!placement.HasProtection() || IsInsideCoverEnemyDeadZone(position, bot))) continue;
    placement.HasFacingTarget = true;
    placement.FacingTargetPosition = aim;
    if (!IsTargetAvailable(bot, placement, enemy) || (retaliates && !IsSafeFromAttackers(bot, placement))) continue;
    placement.SuggestedCombatTarget = enemy;
    result = placement;
    best = distance;
    found = true;
  }
  return found;
}
