// The search for a fighter's next point: towards his goal, into cover, away from a grenade, or to where he can shoot.
#include "characters/humanoid/Humanoid.h"
#include "engine/navigation/Navigation.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PVPWaypointNavigation.h"
#include "teammatch/fighter/PVPWaypointSettings.h"
#include "teammatch/fighter/PlayerPlacement.h"
#include "teammatch/manager/MatchGrenades.h"
#include "teammatch/manager/MatchPlaces.h"
#include "teammatch/manager/MatchSpawns.h"

using engine::Square;

constexpr float LongRun = 9, Aside = 4;   // metres
constexpr float WorthGoingAside = 0.67f;  // of a long run's way
constexpr float ToSafety = 14;            // metres that the player is led at most,
constexpr float WeakToSafety = 7;         // and while he is weak: any bullet may kill him on the way
constexpr float Nearer = 2;               // metres that he may come nearer to who fires at him
constexpr float ViewAside = 4;            // metres that he sees at least where he steps aside
constexpr float Detour = 4;               // metres that he runs further from a grenade for each of his other dangers
constexpr float Weak = 0.35f;             // a share of his health
constexpr float Away = 0.6f;              // a share of his way, by which he gets away from his enemies when he is weak

static float WayOnGround(Vec3 from, Vec3 to) { return (to - from).Flat().SqrLength(); }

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
  auto leadsOn = [&](const PVPWaypointSettings& point, Vec3 place) {
    return range.Holds(place) && IsOnNavigationSide(position, goal, place, side) &&
           WayOnGround(position, place) > Square(_match.DeadZoneRadius) &&
           PVPWaypointNavigation::IsFacingTarget(point.Waypoint->Self()->World(), goal, _match.GoalFacingTolerance);
  };
  if (side != NavigationSide::Forward) {
    auto looksOut = [&](PVPNavigationResult& placement, const PVPWaypointSettings& point) {  // not at a wall
      take(placement, point);
      const Vec3 eyes = placement.GetVisibilityPosition();
      return _match.HasVisibility(eyes, eyes + placement.GetFacingPose().Rotation.Forward() * ViewAside, actor,
                                  nullptr);
    };
    const float reach = way.Length() + std::max(_match.ObjectiveSideRetreatDistance, 0.f);
    return FindNearest(
        actor,
        [&](const PVPWaypointSettings& point, Vec3 place) {
          const bool counts = WayOnGround(place, goal) <= Square(reach) && leadsOn(point, place) &&
                              (!actor || actor->IsBot() || IsWithinCombatMovementRange(actor, place)) &&
                              !IsInsideCoverEnemyDeadZone(place, actor) &&
                              !IsOfAnotherOrder(actor, point.Waypoint->Id(), side);
          return counts ? (place - position).SqrLength() : INFINITY;
        },
        looksOut, result);
  }

  // Ahead of him and nearer to the goal, in a corridor that widens until it holds one that isn't left to the player.
  // When others hold his next cover, he isn't sent on a long run past one that lies aside, if that spares him a third
  // of the way.
  result = {};
  if (way.SqrLength() <= Square(_match.TargetReachedDistance)) return false;
  float radius = std::max(_match.InitialSearchRadius, 0.01f);
  const float growth = std::max(_match.SearchRadiusMultiplier, 1.01f),
              widest = std::max(radius, _match.MaximumSearchRadius);
  bool found = false;
  PVPNavigationResult straight;  // where a long run leads him
  auto runTo = [&](const PVPNavigationResult& point) { return WayOnGround(position, point.PointPose.Position); };
  for (int pass = engine::Clamp(_match.MaximumSearchSteps, 1, 16); pass > 0; --pass) {
    auto wayAhead = [&](const PVPWaypointSettings& point, Vec3 place) {
      const float along = Dot(way, place - position);
      const bool counts =
          along > 0 && along <= way.SqrLength() && WayOnGround(place, goal) < way.SqrLength() &&
          PVPWaypointNavigation::GetHorizontalDistanceToSegmentSquared(place, position, goal) <= Square(radius) &&
          leadsOn(point, place);
      return counts ? WayOnGround(position, place) : INFINITY;
    };
    found = FindNearest(actor, wayAhead, take, result);
    const bool looksAside = found && actor && !actor->IsBot() && radius < Aside && runTo(result) > Square(LongRun);
    if (looksAside && !straight.SourcePointId) straight = result;
    if ((found && !looksAside && !IsLeftToPlayer(result.SourcePointId, actor)) || radius >= widest) break;
    radius = std::min(radius * growth, widest);
  }
  if (straight.SourcePointId && runTo(result) > runTo(straight) * Square(WorthGoingAside)) result = straight;
  return found;
}

bool MatchPlaces::IsOnNavigationSide(Vec3 origin, Vec3 target, Vec3 candidate, NavigationSide side) const {
  if (side == NavigationSide::Forward) return true;
  const Vec3 way = (target - origin).Flat();
  const float length = way.Length();
  if (length < 0.01f) return false;
  const Vec3 right = Vec3{way.z, 0, -way.x} / length;
  return Dot(candidate - origin, right) * float(int(side)) >= std::max(_match.MinimumSideOffset, 0.01f);
}

MatchPlaces::Range MatchPlaces::GetRange(const PVPPlayerController* actor, const Object* target) const {
  const Object* spawn = actor ? _match.Spawns->SpawnPointOf(actor) : nullptr;
  if (!_match.LimitMovementToObjectiveSpawnDistance || !spawn) return {};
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

bool MatchPlaces::IsSafeFromAttackers(PVPPlayerController* actor, const PVPNavigationResult& placement) const {
  return IsSafeFrom(_attackers, actor, placement);
}

bool MatchPlaces::IsSafeFrom(const std::vector<Ref<PVPPlayerController>>& enemies, PVPPlayerController* actor,
                             const PVPNavigationResult& placement) const {
  const Vec3 aim = actor->GetTacticalAimPositionAt(placement);
  const engine::Pose stance = placement.GetFacingPose();
  return std::ranges::all_of(enemies, [&](const Ref<PVPPlayerController>& attacker) {
    if (PVPWaypointNavigation::IsInFront(stance, attacker->TacticalAimPosition())) return true;
    return attacker->HasNavigation &&
           (!_match.UseVisibilityRaycasts || attacker->CurrentNavigation.HasVisibilityOrigin) &&
           !_match.HasVisibility(attacker->CurrentVisibilityPosition(), aim, attacker.Get(), nullptr);
  });
}

// Infinity when it lies out of his range, where he is already, or right before an enemy.
float MatchPlaces::WayToCover(const PVPPlayerController* actor, const Range& range, Vec3 place) const {
  const float way = WayOnGround(actor->TacticalPosition(), place);
  return range.Holds(place) && way > Square(_match.DeadZoneRadius) && !IsInsideCoverEnemyDeadZone(place, actor)
             ? way
             : INFINITY;
}

bool MatchPlaces::TryFindCover(PVPPlayerController* actor, PVPNavigationResult& result) {
  result = {};
  return NeedsCover(actor) && TryFindCoverFromAttackers(actor, result);
}

bool MatchPlaces::TryFindCoverFrom(PVPPlayerController* shooter, PVPPlayerController* player,
                                   PVPNavigationResult& result) {
  _match.GetAttackers(player, _attackers);
  if (std::ranges::find(_attackers, shooter) == _attackers.end()) _attackers.push_back(shooter);
  return TryFindCoverFromAttackers(player, result);
}

// Nearer to one of them, or past him, on a straight part of his way.
static bool LeadsTo(const std::vector<Ref<PVPPlayerController>>& enemies, Vec3 from, Vec3 start, Vec3 end) {
  return std::ranges::any_of(enemies, [&](const Ref<PVPPlayerController>& enemy) {
    const Vec3 there = enemy->TacticalPosition();
    const float apart = std::max(std::sqrt(WayOnGround(from, there)) - Nearer, 0.f);
    return PVPWaypointNavigation::GetHorizontalDistanceToSegmentSquared(there, start, end) < Square(apart);
  });
}
static bool LeadsTo(const std::vector<Ref<PVPPlayerController>>& enemies, Vec3 from, Vec3 place) {
  return LeadsTo(enemies, from, from, place);
}

// The same for the way that he would run, round whatever stands between; or that is longer than `most` metres.
static bool RunsToOrFar(const std::vector<Ref<PVPPlayerController>>& enemies, Vec3 from, Vec3 place, float most) {
  const engine::NavPath way = engine::Navigation::Path(from, place);
  if (way.Length() > most) return true;
  for (size_t i = 1; i < way.Corners.size(); ++i)
    if (LeadsTo(enemies, from, way.Corners[i - 1], way.Corners[i])) return true;
  return false;
}

// From every one of them by most of that way: past any, he would be hit more than where he hides.
static bool LeadsAwayFrom(const std::vector<Ref<PVPPlayerController>>& enemies, Vec3 from, Vec3 place) {
  const float least = Away * std::sqrt(WayOnGround(from, place));
  return std::ranges::all_of(enemies, [&](const Ref<PVPPlayerController>& enemy) {
    const Vec3 there = enemy->TacticalPosition();
    return std::sqrt(WayOnGround(there, place)) - std::sqrt(WayOnGround(there, from)) >= least;
  });
}

static bool IsWeak(const PVPPlayerController& fighter) {
  const IAlive& health = *fighter.Controlled->Health();
  return health.Health() < Weak * health.MaxHealth();
}

std::vector<Ref<PVPPlayerController>> MatchPlaces::EnemiesOf(const PVPPlayerController* actor) const {
  std::vector<Ref<PVPPlayerController>> enemies;
  std::ranges::copy_if(*_match.Fighters(), std::back_inserter(enemies), [&](const Ref<PVPPlayerController>& other) {
    return other && _match.AreEnemies(actor, other.Get()) && other->CanBeFought();
  });
  return enemies;
}

// A cover from which he couldn't fight back is no answer, but the player is left no other. Nor is he led far, or
// towards who fires at him or past him while there is another way, and when he is weak never that. Who holds the flag
// loses it by leaving.
bool MatchPlaces::TryFindCoverFromAttackers(PVPPlayerController* actor, PVPNavigationResult& result) {
  auto faceTo = [&](PVPNavigationResult& placement, PVPPlayerController* attacker) {
    placement.HasFacingTarget = true;
    placement.HasCustomFacingTargetAngle = false;
    placement.FacingTargetPosition = attacker->TacticalAimPosition();
    actor->Placement->ConfigurePlayerAttackFacing(placement);
  };
  const bool isWeak = !actor->IsBot() && IsWeak(*actor);
  std::vector<Ref<PVPPlayerController>> enemies;
  if (!actor->IsBot()) enemies = EnemiesOf(actor);
  const std::vector<Ref<PVPPlayerController>>& feared = isWeak ? enemies : _attackers;  // when he is weak everybody
  auto suits = [&](PVPNavigationResult& placement, const PVPWaypointSettings&) {
    if (!placement.HasProtection()) return false;
    PVPPlayerController* opponent =
        PVPPlayerController::Nearest(_attackers, placement.PointPose.Position, [&](PVPPlayerController* attacker) {
          PVPNavigationResult facing = placement;
          if (!actor->IsBot()) faceTo(facing, attacker);
          return _match.IsTargetAvailable(actor, facing, attacker);
        });
    if (!opponent) return false;
    faceTo(placement, opponent);
    placement.SuggestedCombatTarget = opponent;
    return _match.IsTargetAvailable(actor, placement, opponent) && IsSafeFrom(feared, actor, placement);
  };
  const Range range = GetRange(actor, nullptr);
  auto way = [&](const PVPWaypointSettings&, Vec3 place) { return WayToCover(actor, range, place); };
  if (actor->IsBot()) return FindNearest(actor, way, suits, result);

  const Vec3 from = actor->TacticalPosition();
  const float farthest = isWeak ? WeakToSafety : ToSafety;
  auto hides = [&](PVPNavigationResult& placement, const PVPWaypointSettings&) {
    return placement.HasProtection() && IsSafeFrom(feared, actor, placement);
  };
  auto wayFor = [&](const PVPWaypointSettings& point, Vec3 place) {
    return isWeak && !LeadsAwayFrom(enemies, from, place) ? INFINITY : way(point, place);
  };
  // Whoever waits at the flag will fire at him, too.
  auto isAwaited = [&](Vec3 place) { return _match.IsAtFlag(place) && LeadsTo(enemies, from, place); };
  for (const bool towards : {false, true}) {
    auto atFlag = [&](const PVPWaypointSettings& point, Vec3 place) {
      return _match.IsAtFlag(place) && isAwaited(place) == towards ? wayFor(point, place) : INFINITY;
    };
    if (_match.IsAtFlag(from) && FindNearest(actor, atFlag, hides, result)) return true;
  }
  for (const bool towards : {false, true}) {
    auto wayThere = [&](const PVPWaypointSettings& point, Vec3 place) {
      const float there = wayFor(point, place);
      return there <= Square(farthest) && LeadsTo(_attackers, from, place) == towards ? there : INFINITY;
    };
    const std::vector<Ref<PVPPlayerController>> avoided = towards ? decltype(_attackers)() : _attackers;
    auto reached = [&](auto isGood) {
      return [&, isGood](PVPNavigationResult& placement, const PVPWaypointSettings& point) {
        return isGood(placement, point) && !RunsToOrFar(avoided, from, placement.PointPose.Position, farthest);
      };
    };
    if (FindNearest(actor, wayThere, reached(suits), result) || FindNearest(actor, wayThere, reached(hides), result))
      return true;
  }
  return false;
}

// The player is rather led a few steps further than to where his enemies hit him from behind, to them, or off the flag,
// and much further than across the grenade.
bool MatchPlaces::TryFindGrenadeEscape(PVPPlayerController* actor, PVPNavigationResult& result) {
  result = {};
  if (!actor || !_match.Grenades->NeedsGrenadeCover(actor) || !actor->IsStationaryInCover()) return false;
  const Range range = GetRange(actor, nullptr);
  const Vec3 from = actor->TacticalPosition();
  std::vector<Ref<PVPPlayerController>> enemies;
  if (!actor->IsBot()) enemies = EnemiesOf(actor);
  auto wayTo = [&](const PVPWaypointSettings& point, Vec3 place) {
    const float way = WayToCover(actor, range, place);
    if (way == INFINITY || !_match.Grenades->IsPositionSafeFromGrenades(place)) return INFINITY;
    if (actor->IsBot()) return way;
    const bool isHit = !IsSafeFrom(enemies, actor, PVPNavigationResult::FromSettings(point));
    const bool leavesFlag = _match.IsAtFlag(from) && !_match.IsAtFlag(place);
    const int across = _match.Grenades->LeadsToGrenade(from, place) ? 4 : 0;  // more than all the others
    const int dangers = across + int(isHit) + int(LeadsTo(enemies, from, place)) + int(leavesFlag);
    return Square(std::sqrt(way) + Detour * float(dangers));
  };
  return FindNearest(
      actor, wayTo,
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
  const bool retaliates = FindBotRetaliationTarget(bot) == enemy;
  if (!retaliates &&
      ((bot->CombatTarget && _match.IsTargetAvailable(bot, bot->CurrentNavigation, bot->CombatTarget.Get())) ||
       !IsBotCorrectionTarget(bot, enemy)))
    return false;
  return FindFacing(
      bot, enemy,
      [&](const PVPNavigationResult& placement) {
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
        return _match.HasVisibility(placement.GetVisibilityPosition(), aim, nullptr, enemy) &&
               (!placement.HasCover() || !IsInsideCoverEnemyDeadZone(placement.PointPose.Position, bot));
      },
      result);
}
