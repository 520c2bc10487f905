// How a fighter changes its cover during a fight: forward, or around the enemy.
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PVPWaypointNavigation.h"
#include "teammatch/fighter/PVPWaypointSettings.h"
#include "teammatch/fighter/PlayerPlacement.h"
#include "teammatch/manager/MatchPlaces.h"

// Measures over the ground only, the limit included. With a maximum of 8, a step of (6, 3, 5)
// passes, as 36 + 25 = 61 is at most 64 and the height is left out. A negative maximum counts as
// zero.
bool MatchPlaces::IsWithinCombatMovementRange(const PVPPlayerController* actor, Vec3 destination) const {
  const float range = std::max(_match.MaximumCombatMovementDistance, 0.f);
  return (destination - actor->TacticalPosition()).Flat().SqrLength() <= range * range;
}

// Tests the step against a sector around an axis: the actor's facing or, for a side, that facing
// turned by a quarter. Facing (0, 0, 1) with a sign of 1 gives the axis (1, 0, 0), and with -1
// gives (-1, 0, 0).
bool MatchPlaces::IsInCombatMovementSector(PVPPlayerController* actor, Vec3 destination, NavigationSide side) const {
  const Vec3 forward = actor->CurrentPlacementPose().Rotation.Forward().Flat();
  // Facing straight up or down leaves no direction over the ground, so no destination fits.
  if (forward.SqrLength() < 0.0001f) return false;
  const float sign = float(int(side));
  const Vec3 axis = side == NavigationSide::Forward ? forward : Vec3{forward.z * sign, 0, -forward.x * sign};
  const Vec3 step = (destination - actor->TacticalPosition()).Flat();
  // A side step must also gain ground sideways, at least 1 cm. The division is needed because the
  // axis is not of unit length. For axis (1, 0, 0) and step (2, 0, 3) the gain is 2 m.
  return PVPWaypointNavigation::IsInsideHorizontalMovementSector(axis, step, _match.CombatMovementHalfAngle) &&
         (side == NavigationSide::Forward ||
          Dot(step, axis) / axis.Length() >= std::max(_match.MinimumSideOffset, 0.01f));
}

// Used both in the search and in the last look before a bot goes. Both callers refresh _attackers
// first.
bool MatchPlaces::IsCombatApproachAvailable(PVPPlayerController* actor, const PVPNavigationResult& candidate,
                                            PVPPlayerController* enemy) const {
  return _match.IsTargetAvailable(actor, candidate, enemy) && IsSafeFromAttackers(actor, candidate);
}

// Searches at once, for an actor resting in cover and the enemy it is fighting. The first function
// handed to FindNearest rates a position by its squared distance, with INFINITY for one that does
// not count. The second completes the placement and accepts or refuses it.
bool MatchPlaces::TryFindCombatMovementPosition(PVPPlayerController* actor, PVPPlayerController* enemy,
                                                NavigationSide side, PVPNavigationResult& result) {
  result = {};
  if (!actor || !actor->HasNavigation || !actor->IsStationaryInCover() || (actor->Bot && !actor->BotDecisionsEnabled) ||
      !enemy || enemy != actor->CombatTarget || !_match.AreEnemies(actor, enemy) || !enemy->CanBeFought())
    return false;
  const Vec3 place = actor->TacticalPosition(), aim = enemy->TacticalAimPosition();
  const Vec3 way = (aim - place).Flat();
  const float wayLength = way.SqrLength();
  // Actor and enemy on the same spot, or one right above the other, leave no way to measure along.
  if (wayLength <= 0.0001f) return false;

  _match.GetAttackers(actor, _attackers);
  return FindNearest(
      actor,
      [&](const PVPWaypointSettings&, Vec3 position) {
        // Since way has no height, the dot product ignores it too. With the enemy 10 m ahead,
        // wayLength is 100. A point 4 m ahead and 3 m aside has along = 40 and lies 36 + 9 = 45
        // from the enemy, squared, so it is between them.
        const float distance = (position - place).Flat().SqrLength(), along = Dot(way, position - place);
        const bool isBetween =
            along > 0 && along <= wayLength && (position - aim).Flat().SqrLength() < wayLength;  // nearer to the enemy
        // The own dead zone rules out steps too short to matter. Lying between the two is asked
        // only of a forward move; a side move has its sector.
        const bool counts =
            distance > _match.DeadZoneRadius * _match.DeadZoneRadius &&
            (side != NavigationSide::Forward || isBetween) && IsWithinCombatMovementRange(actor, position) &&
            IsInCombatMovementSector(actor, position, side) && !IsInsideCoverEnemyDeadZone(position, actor);
        return counts ? distance : INFINITY;
      },
      [&](PVPNavigationResult& placement, const PVPWaypointSettings&) {
        // Facing and target are filled in before the tests, which judge the finished placement.
        placement.HasFacingTarget = true;
        placement.FacingTargetPosition = aim;
        placement.SuggestedCombatTarget = enemy;
        actor->Placement->ConfigurePlayerAttackFacing(placement);
        return placement.HasCover() && IsCombatApproachAvailable(actor, placement, enemy);
      },
      result);
}

// True only while another team's capture has made some progress. A bot without a team does not
// push.
bool MatchPlaces::ShouldBotPushForward(const PVPPlayerController* bot) const {
  PVPmanager::FlagCaptureState flag;
  if (!_match.PushForward || !_match.TryGetFlagCaptureState(flag) || !flag.IsCapturing || flag.Progress <= 0)
    return false;
  const int team = _match.GetCharacterTeam(bot);
  return team >= 0 && team != flag.CapturingTeamIndex;
}

// --- a bot's next place, by chance ---
void MatchPlaces::RequestBotCombatMovement(PVPPlayerController* actor, PVPPlayerController* enemy,
                                           NavigationAnswer completed) {
  // Remembered so that later answers can be dropped if the actor has changed its waypoint
  // meanwhile.
  Ref<WayPoint> source = actor->CurrentWaypoint;
  // Without a push, all three directions compete by chance. With one, forward is asked for alone
  // first, and the sides only if that fails or the push is over by then.
  if (!ShouldBotPushForward(actor))
    return RequestBotCombatMovementOptions(actor, enemy, source, std::move(completed), false, nullptr);
  // Held as Refs, since the answer may come when the manager or either fighter is gone. Each is
  // tested before use.
  Ref<PVPmanager> self(&_match);
  Ref<PVPPlayerController> who(actor), whom(enemy);
  RequestCombatApproach(actor, enemy,
                        [=, completed = std::move(completed)](bool found, const PVPNavigationResult& result) {
                          if (!self || !self->Places->CanFinishBotCombatMovement(who.Get(), whom.Get(), source))
                            return completed(false, {});
                          if (found && self->Places->ShouldBotPushForward(who.Get())) return completed(true, result);
                          // The forward result is not thrown away when the push has ended: it
                          // joins the draw as one option among the sides.
                          self->Places->RequestBotCombatMovementOptions(who.Get(), whom.Get(), source, completed, true,
                                                                        found ? &result : nullptr);
                        });
}

// Slots 0 and 1 are the sides, slot 2 is forward. All answers write into one shared block, and the
// last to arrive makes the choice.
void MatchPlaces::RequestBotCombatMovementOptions(PVPPlayerController* actor, PVPPlayerController* enemy,
                                                  Ref<WayPoint> source, NavigationAnswer completed, bool forwardChecked,
                                                  const PVPNavigationResult* forwardOption) {
  struct Options {
    CombatMovementOptions Found;
    int Pending = 0;
    NavigationAnswer Completed;
  };
  auto options = std::allocate_shared<Options>(engine::Pooled<Options>());
  options->Completed = std::move(completed);
  // Copied now, as the pointer refers to a result that lasts only as long as the caller's answer.
  if (forwardOption) options->Found[2] = *forwardOption;
  // Set to the full number before the first request goes out, so that an answer given at once
  // cannot end the wait early.
  options->Pending = forwardChecked ? 2 : 3;
  Ref<PVPmanager> self(&_match);
  Ref<PVPPlayerController> who(actor), whom(enemy);
  for (int slot = 0; slot < (forwardChecked ? 2 : 3); ++slot)
    EnqueueCombatApproach(
        actor, enemy, source, CombatMovementSides[size_t(slot)], [=](bool found, const PVPNavigationResult& result) {
          if (found) options->Found[size_t(slot)] = result;
          // With three requests Pending goes 3, 2, 1, 0, and only the third answer gets past this
          // line. Failed answers count down too, or the wait would not end.
          if (--options->Pending > 0) return;
          PVPNavigationResult pick;
          const bool any =
              self && self->Places->PickCombatMovement(who.Get(), whom.Get(), source, options->Found, pick);
          options->Completed(any, pick);
        });
}

// Each answer is from another frame, and all have moved since: they are looked at once more.
bool MatchPlaces::PickCombatMovement(PVPPlayerController* actor, PVPPlayerController* enemy, Ref<WayPoint> source,
                                     CombatMovementOptions& options, PVPNavigationResult& pick) {
  if (!CanFinishBotCombatMovement(actor, enemy, source)) return false;
  _match.GetAttackers(actor, _attackers);
  const bool push = ShouldBotPushForward(actor);
  int count = 0;
  for (size_t slot = 0; slot < options.size(); ++slot) {
    if (!options[slot]) continue;
    PVPNavigationResult& option = *options[slot];
    const Vec3 position = option.PointPose.Position;
    // The slot stands for the direction, so the option must still lie in that direction from the
    // actor's present place and facing.
    if (!IsWithinCombatMovementRange(actor, position) ||
        !IsInCombatMovementSector(actor, position, CombatMovementSides[slot]) ||
        IsInsideCoverEnemyDeadZone(position, actor))
      continue;
    // The enemy may have moved since the search, so its aim position is renewed before the
    // approach is tested with it.
    option.FacingTargetPosition = enemy->TacticalAimPosition();
    if (!IsCombatApproachAvailable(actor, option, enemy)) continue;
    const bool isForced = push && CombatMovementSides[slot] == NavigationSide::Forward;
    // The nth valid option replaces the pick with a chance of 1 in n, which makes all equally
    // likely: of three, the first stays with 1/2 x 2/3 = 1/3. A forward move during a push skips
    // the draw and ends the loop.
    if (isForced || Random::Range(0, ++count) == 0) pick = option;
    if (isForced) return true;
  }
  return count > 0;
}

// Checked when a forward answer arrives and again before the pick. Null fighters are allowed and
// simply fail, as they are tested before use.
bool MatchPlaces::CanFinishBotCombatMovement(PVPPlayerController* actor, PVPPlayerController* enemy,
                                             Ref<WayPoint> source) {
  return _match.State() != LevelManager::States::End && actor && actor->Bot && actor->BotDecisionsEnabled &&
         actor->CurrentWaypoint == source && actor->IsStationaryInCover() && enemy && enemy == actor->CombatTarget &&
         enemy->IsOperational() && !NeedsCover(actor);
}
