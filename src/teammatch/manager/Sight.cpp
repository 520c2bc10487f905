// Who is whose enemy, and who sees and reaches whom.
#include "characters/humanoid/Humanoid.h"
#include "engine/physics/Physics.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PVPWaypointNavigation.h"
#include "teammatch/fighter/PVPWaypointSettings.h"
#include "teammatch/fighter/PlayerPlacement.h"

using engine::Physics;
using engine::RayHit;
using engine::Square;

// How the actor stands at that point; the own one doesn't need working out again.
static engine::Pose StanceAt(PVPPlayerController* actor, const PVPNavigationResult& point) {
  // Compares addresses, not contents: a copy of the actor's navigation counts as another point and
  // is asked for its own pose.
  return &point == &actor->CurrentNavigation ? actor->CurrentFacingPose() : point.GetFacingPose();
}

// Gives -1 for null and for a fighter without a team.
int PVPmanager::GetCharacterTeam(const PVPPlayerController* character) const {
  const int* team = character ? _teamAssignments.Find(character) : nullptr;
  return team ? *team : -1;
}

// In a deathmatch any two different fighters are enemies, whatever their teams. Otherwise both
// need an assigned team: 0 and 1 are enemies, 0 and -1 are not, and before teams are configured
// nobody is.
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
  // The hit may be any part of a body, so the owner is looked for among its parents. Bodies of
  // fighters, observer and target don't block the view; another Humanoid does.
  const Humanoid* body = hit->GetInParents<Humanoid>(true);
  if (!body) return false;
  if ((observer && observer->Controlled == body) || (target && target->Controlled == body)) return true;
  return std::any_of(_fighters->begin(), _fighters->end(),
                     [&](const Ref<PVPPlayerController>& fighter) { return fighter && fighter->Controlled == body; });
}

// Follows the ray and lets the first hit that isn't a fighter's body decide. hitPosition is the
// destination unless such a hit exists. With raycasts off, everything is visible.
bool PVPmanager::CheckVisibility(Vec3 origin, Vec3 destination, const PVPPlayerController* observer,
                                 const PVPPlayerController* target, Vec3& hitPosition) const {
  // All calls share this buffer, so its hits are valid just until the next call.
  static std::array<RayHit, 64> hits;
  hitPosition = destination;
  if (!UseVisibilityRaycasts) return true;
  const Vec3 way = destination - origin;
  const float distance = way.Length();
  // Such a short way has no usable direction, and dividing by its length must be avoided.
  if (distance < 0.0001f) return true;
  const int count =
      Physics::RaycastAll(origin, way / distance, hits, distance, VisibilityMask, engine::Triggers::Ignore);
  for (int i = 0; i < count; ++i) {
    if (IsCharacterVisibilityHit(hits[size_t(i)].Self(), observer, target)) continue;
    hitPosition = hits[size_t(i)].Point;
    // A hit close to the destination still counts as seeing it: with a tolerance of 0.5, an
    // obstacle 0.3 short of it passes and one 0.6 short doesn't. A full buffer fails either way.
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

// Returns the first reason that fails, so the order carries meaning: FindBotRetaliationTarget
// takes OutsideAngles to mean that range and the earlier checks have passed. The raycast comes
// last, after the cheaper tests.
PVPmanager::TargetAvailability PVPmanager::GetTargetAvailability(PVPPlayerController* actor,
                                                                 const PVPNavigationResult& point,
                                                                 PVPPlayerController* target) const {
  if (!actor || !target || actor == target) return TargetAvailability::SelfOrMissing;
  if (!AreEnemies(actor, target)) return TargetAvailability::Ally;
  if (!target->CanBeFought()) return TargetAvailability::Inactive;
  if (UseVisibilityRaycasts && !point.HasVisibilityOrigin) return TargetAvailability::NoVisibilityOrigin;
  const Vec3 aim = target->TacticalAimPosition();
  if ((aim - point.PointPose.Position).SqrLength() > Square(AttackDistance)) return TargetAvailability::OutOfRange;
  // Bots use the point's left and right tolerances around their stance; for players the placement
  // decides.
  const bool inside = actor->Bot ? PVPWaypointNavigation::IsFacingTarget(
                                       StanceAt(actor, point), aim, point.FireLeftTolerance, point.FireRightTolerance)
                                 : actor->Placement->IsPlayerAttackTargetInsideAngles(point, aim);
  if (!inside) return TargetAvailability::OutsideAngles;
  return HasVisibility(point.GetVisibilityPosition(), aim, actor, target) ? TargetAvailability::Available
                                                                          : TargetAvailability::Obstructed;
}

bool PVPmanager::IsInsideCoverFront(const PVPNavigationResult& point, Vec3 attackerPosition) {
  return PVPWaypointNavigation::IsInFront(point.GetFacingPose(), attackerPosition);
}

bool PVPmanager::IsInsideAngles(const PVPNavigationResult& point, Vec3 targetPosition) {
  return PVPWaypointNavigation::IsFacingTarget(point.GetFacingPose(), targetPosition, point.FireLeftTolerance,
                                               point.FireRightTolerance);
}

// The target must not be null, since it is used once it equals the fighter's CombatTarget. Aiming
// at someone isn't enough: the attack must be allowed and the fighter ready for combat.
bool PVPmanager::IsAttacking(const PVPPlayerController* fighter, const PVPPlayerController* target) const {
  return fighter && fighter->AttackAllowed && fighter->CombatTarget == target && target->IsOperational() &&
         AreEnemies(fighter, target) && fighter->IsReadyForCombat();
}

void PVPmanager::GetAttackers(PVPPlayerController* character, std::vector<Ref<PVPPlayerController>>& results) const {
  // The list is replaced, not extended, so callers can reuse one vector; an empty result means
  // nobody is attacking.
  results.clear();
  for (const Ref<PVPPlayerController>& fighter : *_fighters)
    if (IsAttacking(fighter.Get(), character)) results.push_back(fighter);
}
