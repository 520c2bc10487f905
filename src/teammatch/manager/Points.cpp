// The search for a fighter's next point: towards the goal, into cover, away from a grenade, or to where it can shoot.
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PVPWaypointNavigation.h"
#include "teammatch/fighter/PVPWaypointSettings.h"
#include "teammatch/fighter/PlayerPlacement.h"
#include "teammatch/manager/MatchGrenades.h"
#include "teammatch/manager/MatchPlaces.h"
#include "teammatch/manager/MatchSpawns.h"

using engine::Square;

// Picks the next point for a fighter by handing FindNearest two callbacks: one measures a place
// and gives INFINITY to rule it out, the other fills in the placement's facing and may still
// refuse it. A search answers false when nothing suits. The searches against enemies share
// _attackers, which NeedsCover and FindBotRetaliationTarget refill and IsSafeFromAttackers reads
// later, so one of those two has to run first for the same fighter. Distances on the ground stay
// squared and are compared with squared limits.
static float WayOnGround(Vec3 from, Vec3 to) { return (to - from).Flat().SqrLength(); }

// The common gate of the bot searches. It is false for null, so callers can use the bot freely
// once it has passed.
static bool CanLookAbout(const PVPPlayerController* bot) {
  return bot && bot->Bot && bot->BotDecisionsEnabled && bot->HasNavigation && bot->IsStationaryInCover();
}

// --- towards the goal ---
bool MatchPlaces::TryFindStartingPoint(PVPPlayerController* controller, Vec3 position, PVPNavigationResult& result) {
  result = {};
  if (!controller) return false;
  const Object* goal = _match.GoalOf(controller, position);
  return goal && TryFindPointFor(controller, position, goal, true, result, NavigationSide::Forward);
}

// With advance off, this is simply the point nearest to position. With it on, a side step and a
// forward move use different measures but share the conditions in leadsOn. Without a target the
// goal is position itself, which leaves no direction to advance in, so an advance then finds
// nothing.
bool MatchPlaces::TryFindPointFor(PVPPlayerController* actor, Vec3 position, const Object* target, bool advance,
                                  PVPNavigationResult& result, NavigationSide side) {
  const Vec3 goal = target ? target->Position() : position;
  auto take = [&](PVPNavigationResult& placement, const PVPWaypointSettings&) {
    placement.HasFacingTarget = advance;
    placement.FacingTargetPosition = goal;
    return true;
  };
  if (!advance)
    return FindNearest(
        actor, [&](const PVPWaypointSettings&, Vec3 place) { return (place - position).SqrLength(); }, take, result);

  const Range range = GetRange(actor, target);
  const Vec3 way = (goal - position).Flat();
  // What both kinds of advance ask of a point: it is within range, on the wanted side, outside the
  // dead zone around the start, and its waypoint faces the goal within the tolerance.
  auto leadsOn = [&](const PVPWaypointSettings& point, Vec3 place) {
    return range.Holds(place) && IsOnNavigationSide(position, goal, place, side) &&
           WayOnGround(position, place) > Square(_match.DeadZoneRadius) &&
           PVPWaypointNavigation::IsFacingTarget(point.Waypoint->Self()->World(), goal, _match.GoalFacingTolerance);
  };
  if (side != NavigationSide::Forward) {
    // A side step may lead away from the goal, but by no more than the retreat distance: 10 from
    // the goal with a retreat of 3, places up to 13 from it still count.
    const float reach = way.Length() + std::max(_match.ObjectiveSideRetreatDistance, 0.f);
    return FindNearest(
        actor,
        [&](const PVPWaypointSettings& point, Vec3 place) {
          const bool counts = WayOnGround(place, goal) <= Square(reach) && leadsOn(point, place) &&
                              !IsInsideCoverEnemyDeadZone(place, actor);
          return counts ? (place - position).SqrLength() : INFINITY;
        },
        take, result);
  }

  // Ahead and nearer to the goal, in a corridor that widens until it holds one.
  result = {};
  // Whoever has reached the goal needs no further point; this also covers a goal equal to
  // position.
  if (way.SqrLength() <= Square(_match.TargetReachedDistance)) return false;
  // The lower bounds keep the corridor from having no width and make it grow on each pass. With a
  // start of 2, a multiplier of 1.5 and a maximum of 4, the passes use 2, 3 and 4, if the step
  // count allows three.
  float radius = std::max(_match.InitialSearchRadius, 0.01f);
  const float growth = std::max(_match.SearchRadiusMultiplier, 1.01f),
              widest = std::max(radius, _match.MaximumSearchRadius);
  for (int pass = engine::Clamp(_match.MaximumSearchSteps, 1, 16); pass > 0; --pass) {
    auto wayAhead = [&](const PVPWaypointSettings& point, Vec3 place) {
      // The dot product isn't divided by the length of the way, so it is compared with the squared
      // length. With the goal 10 away, a place 4 ahead gives 40, which lies between 0 and 100; one
      // beyond the goal gives more than 100.
      const float along = Dot(way, place - position);
      const bool counts =
          along > 0 && along <= way.SqrLength() && WayOnGround(place, goal) < way.SqrLength() &&
          PVPWaypointNavigation::GetHorizontalDistanceToSegmentSquared(place, position, goal) <= Square(radius) &&
          leadsOn(point, place);
      return counts ? WayOnGround(position, place) : INFINITY;
    };
    if (FindNearest(actor, wayAhead, take, result)) return true;
    // At full width another pass would measure the same places again.
    if (radius >= widest) break;
    radius = std::min(radius * growth, widest);
  }
  return false;
}

// Forward accepts any place. For a side, the offset across the way is multiplied by the enum's
// numeric value, so its sign picks the side. With a way of (0, 0, 5) the right is (1, 0, 0), and a
// place 2 along x gives 2 for a side of value 1 and -2 for value -1.
bool MatchPlaces::IsOnNavigationSide(Vec3 origin, Vec3 target, Vec3 candidate, NavigationSide side) const {
  if (side == NavigationSide::Forward) return true;
  const Vec3 way = (target - origin).Flat();
  const float length = way.Length();
  // Start and goal on top of each other define no side, and the division below needs a length.
  if (length < 0.01f) return false;
  const Vec3 right = Vec3{way.z, 0, -way.x} / length;
  return Dot(candidate - origin, right) * float(int(side)) >= std::max(_match.MinimumSideOffset, 0.01f);
}

// Keeps a fighter no farther from its spawn than its goal is. The second value is a squared
// distance on the ground, as WayOnGround returns it. If the limit is off, or spawn or goal is
// missing, a default Range is returned.
MatchPlaces::Range MatchPlaces::GetRange(const PVPPlayerController* actor, const Object* target) const {
  const Object* spawn = actor ? _match.Spawns->SpawnPointOf(actor) : nullptr;
  if (!_match.LimitMovementToObjectiveSpawnDistance || !spawn) return {};
  // The actor can't be null here, since a null one has no spawn and has returned above.
  if (!target) target = _match.GoalOf(actor, actor->TacticalPosition());
  if (!target) return {};
  return {spawn->Position(), WayOnGround(spawn->Position(), target->Position())};
}

// --- into safety ---
bool MatchPlaces::NeedsCover(PVPPlayerController* actor) {
  if (!actor || !actor->HasNavigation) return false;
  _match.GetAttackers(actor, _attackers);
  return std::any_of(_attackers.begin(), _attackers.end(), [&](const Ref<PVPPlayerController>& attacker) {
    return !PVPWaypointNavigation::IsInFront(actor->CurrentFacingPose(), attacker->TacticalAimPosition());
  });
}

// Each attacker in _attackers must either be in front of the new stance or be shown to have no
// view of the actor's aim position there. One that is not in front and has no navigation or no
// needed visibility origin fails the point, because nothing can be shown about its view. With
// raycasts off HasVisibility is true, so then being in front is what counts.
bool MatchPlaces::IsSafeFromAttackers(PVPPlayerController* actor, const PVPNavigationResult& placement) const {
  const Vec3 aim = actor->GetTacticalAimPositionAt(placement);
  const engine::Pose stance = placement.GetFacingPose();
  return std::ranges::all_of(_attackers, [&](const Ref<PVPPlayerController>& attacker) {
    if (PVPWaypointNavigation::IsInFront(stance, attacker->TacticalAimPosition())) return true;
    return attacker->HasNavigation &&
           (!_match.UseVisibilityRaycasts || attacker->CurrentNavigation.HasVisibilityOrigin) &&
           !_match.HasVisibility(attacker->CurrentVisibilityPosition(), aim, attacker.Get(), nullptr);
  });
}

// Infinity when it lies out of range, where the actor is already, or right before an enemy.
float MatchPlaces::WayToCover(const PVPPlayerController* actor, const Range& range, Vec3 place) const {
  const float way = WayOnGround(actor->TacticalPosition(), place);
  return range.Holds(place) && way > Square(_match.DeadZoneRadius) && !IsInsideCoverEnemyDeadZone(place, actor)
             ? way
             : INFINITY;
}

// A cover from which nobody can fight back is no answer.
bool MatchPlaces::TryFindCover(PVPPlayerController* actor, PVPNavigationResult& result) {
  result = {};
  // Besides deciding, this fills _attackers, which the callbacks below go through.
  if (!NeedsCover(actor)) return false;
  const Range range = GetRange(actor, nullptr);
  auto faceTo = [&](PVPNavigationResult& placement, PVPPlayerController* attacker) {
    placement.HasFacingTarget = true;
    placement.HasCustomFacingTargetAngle = false;
    placement.FacingTargetPosition = attacker->TacticalAimPosition();
    actor->Placement->ConfigurePlayerAttackFacing(placement);
  };
  return FindNearest(
      actor, [&](const PVPWaypointSettings&, Vec3 place) { return WayToCover(actor, range, place); },
      [&](PVPNavigationResult& placement, const PVPWaypointSettings&) {
        if (!placement.HasProtection()) return false;
        PVPPlayerController* opponent =
            PVPPlayerController::Nearest(_attackers, placement.PointPose.Position, [&](PVPPlayerController* attacker) {
              // The trial facing goes on a copy, so that turning to one attacker doesn't affect
              // the test of the next.
              PVPNavigationResult facing = placement;
              // A bot is tested with the facing the point came with, a player as if already turned
              // to this attacker.
              if (!actor->IsBot()) faceTo(facing, attacker);
              return _match.IsTargetAvailable(actor, facing, attacker);
            });
        if (!opponent) return false;
        faceTo(placement, opponent);
        placement.SuggestedCombatTarget = opponent;
        // Turning to the chosen opponent may have changed the placement, so availability is tested
        // again before the other attackers are considered.
        return _match.IsTargetAvailable(actor, placement, opponent) && IsSafeFromAttackers(actor, placement);
      },
      result);
}

bool MatchPlaces::TryFindGrenadeEscape(PVPPlayerController* actor, PVPNavigationResult& result) {
  result = {};
  if (!actor || !_match.Grenades->NeedsGrenadeCover(actor) || !actor->IsStationaryInCover()) return false;
  const Range range = GetRange(actor, nullptr);
  return FindNearest(
      actor,
      [&](const PVPWaypointSettings&, Vec3 place) {
        // The grenade test comes before the usual cover measure; a place still threatened by a
        // grenade is ruled out however near it is.
        return _match.Grenades->IsPositionSafeFromGrenades(place) ? WayToCover(actor, range, place) : INFINITY;
      },
      [](const PVPNavigationResult& placement, const PVPWaypointSettings&) { return placement.HasProtection(); },
      result);
}

// --- where a bot should stand to reach an enemy ---
PVPPlayerController* MatchPlaces::FindBotRetaliationTarget(PVPPlayerController* bot) {
  if (!CanLookAbout(bot)) return nullptr;
  _match.GetAttackers(bot, _attackers);
  return PVPPlayerController::Nearest(_attackers, bot->TacticalPosition(), [&](PVPPlayerController* attacker) {
    return !PVPWaypointNavigation::IsInFront(bot->CurrentFacingPose(), attacker->TacticalAimPosition()) &&
           _match.GetTargetAvailability(bot, bot->CurrentNavigation, attacker) == TargetAvailability::OutsideAngles;
  });
}

// An enemy in range and in sight from the bot's present point, whatever the firing angles, so that
// moving to a point facing another way can help. AreEnemies also turns down a null bot before it
// is used.
bool MatchPlaces::IsBotCorrectionTarget(PVPPlayerController* bot, PVPPlayerController* enemy) const {
  if (!enemy || !_match.AreEnemies(bot, enemy) || !enemy->CanBeFought()) return false;
  const Vec3 aim = enemy->TacticalAimPosition();
  return (aim - bot->CurrentNavigation.PointPose.Position).SqrLength() <= Square(_match.AttackDistance) &&
         _match.HasVisibility(bot->CurrentVisibilityPosition(), aim, bot, enemy);
}

PVPPlayerController* MatchPlaces::FindBotCorrectionTarget(PVPPlayerController* bot) {
  if (!CanLookAbout(bot) || !HasEyes(bot->CurrentNavigation)) return nullptr;
  return PVPPlayerController::Nearest(*_match.Fighters(), bot->TacticalPosition(),
                                      [&](PVPPlayerController* enemy) { return IsBotCorrectionTarget(bot, enemy); });
}

// The nearest place that looks at that enemy, and suits.
template <class Suits>
bool MatchPlaces::FindFacing(PVPPlayerController* bot, PVPPlayerController* enemy, Suits suits,
                             PVPNavigationResult& result) {
  const Vec3 from = bot->TacticalPosition(), aim = enemy->TacticalAimPosition();
  return FindNearest(
      bot,
      [&](const PVPWaypointSettings& point, Vec3 place) {
        const float way = WayOnGround(from, place);
        return way > Square(_match.DeadZoneRadius) && point.IsFacingTarget(aim) ? way : INFINITY;
      },
      [&](PVPNavigationResult& placement, const PVPWaypointSettings&) {
        // The facing is written before the availability check, which reads this same placement.
        placement.HasFacingTarget = true;
        placement.FacingTargetPosition = aim;
        placement.SuggestedCombatTarget = enemy;
        return _match.IsTargetAvailable(bot, placement, enemy) && suits(placement);
      },
      result);
}

bool MatchPlaces::TryFindBotAttackPosition(PVPPlayerController* bot, PVPPlayerController* enemy,
                                           PVPNavigationResult& result) {
  result = {};
  if (!CanLookAbout(bot) || !HasEyes(bot->CurrentNavigation) || !enemy) return false;
  // This call also refills _attackers, which IsSafeFromAttackers needs in the callback below.
  const bool retaliates = FindBotRetaliationTarget(bot) == enemy;
  // Without an attacker to answer, the bot stays if it can already fight its present target, or if
  // this enemy isn't one it sees from here.
  if (!retaliates &&
      ((bot->CombatTarget && _match.IsTargetAvailable(bot, bot->CurrentNavigation, bot->CombatTarget.Get())) ||
       !IsBotCorrectionTarget(bot, enemy)))
    return false;
  return FindFacing(
      bot, enemy,
      [&](const PVPNavigationResult& placement) {
        // When retaliating, the new point must also protect against all present attackers; a mere
        // correction of position needs no more than what FindFacing checks.
        return !retaliates ||
               (placement.HasProtection() && !IsInsideCoverEnemyDeadZone(placement.PointPose.Position, bot) &&
                IsSafeFromAttackers(bot, placement));
      },
      result);
}

bool MatchPlaces::TryFindFlank(PVPPlayerController* bot, PVPPlayerController* enemy, PVPNavigationResult& result) {
  result = {};
  if (!CanLookAbout(bot) || !enemy) return false;
  const Vec3 aim = enemy->TacticalAimPosition();
  return FindFacing(
      bot, enemy,
      [&](const PVPNavigationResult& placement) {
        // FindFacing has tested the view with the bot as observer. Passing no observer makes
        // CheckVisibility use VisibilityHitTolerance instead of the bot's TargetValidityRadius, so
        // the point has to pass under both tolerances.
        return _match.HasVisibility(placement.GetVisibilityPosition(), aim, nullptr, enemy) &&
               (!placement.HasCover() || !IsInsideCoverEnemyDeadZone(placement.PointPose.Position, bot));
      },
      result);
}
