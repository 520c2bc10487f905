// Whom the player's fighter fights: it follows the player's aim, waits for a target that moves, and turns to one that
// it could reach.
#include "teammatch/fighter/PlayerCorrection.h"
#include "teammatch/fighter/PlayerPlacement.h"
#include "teammatch/manager/MatchGrenades.h"

// Settles whom a player's fighter fights, in a fixed order. A fighter who is down or suppressed
// loses target, waiting and scan. Otherwise a lost target is dropped first; on the move the
// present target is merely kept or cleared, and in cover the aim is followed, an enemy on the move
// is waited for, and then a target is chosen and engaged. The steps share the combat target, the
// reposition held by Correction and the scan of prospects, which is made invalid whenever place or
// target may no longer match it.
void PVPmanager::UpdatePlayerAttack(PVPPlayerController* player) {
  if (player->IsBot()) return;
  PlayerPlacement& placement = *player->Placement;
  if (Grenades->IsGrenadeCombatSuppressed(player) || !player->IsOperational()) {
    placement.ConsumePlayerArrivalScan();  // there is nobody to look for, and the player is told to run at once
    player->Correction->CancelPlayerTargetReposition();
    player->ClearCombatTarget();
    return InvalidatePlayerTargetScan(player);
  }
  DropLostPlayerTarget(player);
  if (player->IsNavigationPending() || !player->IsStationaryInCover()) {
    InvalidatePlayerTargetScan(player);
    PVPPlayerController* target = player->CombatTarget.Get();
    // These conditions decide whether the present combat target stays during the run; they don't
    // pick another one.
    if (player->HasUISelectedTarget || player->PlayerAimIntentTarget ||
        (target && player->Correction->PlayerTargetRepositionTarget() == target))
      return player->AssignCombatTarget(target);
    return player->ClearCombatTarget();
  }
  FollowPlayerAim(player);
  // Taken before the wait below can return, so an arrival is used up even when the fighter goes on
  // waiting for somebody.
  const bool arrival = placement.ConsumePlayerArrivalScan();
  if (arrival) InvalidatePlayerTargetScan(player);
  // False means that the wait is over without a turn, and the ordinary choice follows at once.
  if (player->Correction->PlayerTargetRepositionTarget() && UpdatePlayerTargetReposition(player)) return;
  EngagePlayerTarget(player, ChoosePlayerTarget(player, arrival));
}

// --- which target ---
void PVPmanager::DropLostPlayerTarget(PVPPlayerController* player) {
  PVPPlayerController* target = player->CombatTarget.Get();
  // Must come before the target is cleared below, or there would be no target left to hand over
  // for waiting.
  player->Correction->TrackPlayerTargetReposition(target);
  const Vec3 place = player->HasNavigation ? player->CurrentNavigation.PointPose.Position : player->TacticalPosition();
  // Squared on both sides: with an AttackDistance of 30, an enemy 31 away gives 961, more than
  // 900, and is dropped.
  if (target &&
      (!target->CanBeFought() || (target->TacticalAimPosition() - place).SqrLength() > AttackDistance * AttackDistance))
    player->ClearCombatTarget();
}

void PVPmanager::FollowPlayerAim(PVPPlayerController* player) {
  PlayerPlacement& placement = *player->Placement;
  PVPPlayerController* aimedAt = placement.GetPlayerAimEngagementTarget();
  // A newly registered aim passes the present combat target on for tracking. In all other cases,
  // even with somebody aimed at, an older intent is checked and dropped once its enemy is no
  // longer a prospect.
  if (aimedAt && placement.RegisterPlayerAimIntent(aimedAt))
    player->Correction->TrackPlayerTargetReposition(player->CombatTarget.Get());
  else if (player->PlayerAimIntentTarget && !IsPlayerProspectiveTarget(player, player->PlayerAimIntentTarget.Get()))
    placement.ClearPlayerAimIntent();
}

// Whom the player aims at; else the target while it can be shot from here, then the nearest enemy who can, and but for
// an arrival still the target. Who could be shot after a turn comes last.
PVPmanager::PlayerTarget PVPmanager::ChoosePlayerTarget(PVPPlayerController* player, bool hasArrived) {
  const Ref<PVPPlayerController> target = player->CombatTarget;
  const bool isIntent = target && target == player->PlayerAimIntentTarget;
  const TargetAvailability verdict = GetTargetAvailability(player, player->CurrentNavigation, target.Get());
  // An aimed-at enemy is returned even if he can't be shot; the verdict tells EngagePlayerTarget
  // that a turn is needed.
  if (isIntent || verdict == TargetAvailability::Available) return {target, verdict, isIntent};
  const Ref<PVPPlayerController> found = FindCombatTarget(player, player->CurrentNavigation);
  // Without an arrival, a target who can't be shot is kept while there is nobody better. After an
  // arrival he is let go.
  if (!found && !hasArrived) return {target, verdict};
  if (target != found) player->ClearCombatTarget();
  return {found, found ? TargetAvailability::Available : TargetAvailability::SelfOrMissing};
}

// --- what to do about it: shoot, turn there, or turn to somebody else ---
void PVPmanager::EngagePlayerTarget(PVPPlayerController* player, PlayerTarget target) {
  PlayerPlacement& placement = *player->Placement;
  const bool availableNow = target.Verdict == TargetAvailability::Available;
  // True means that the fighter is getting into position for this target, so nothing is assigned
  // yet.
  if (target.Who && player->Correction->TryPreparePlayerAutoAttackPosition(target.Who.Get(), availableNow)) return;
  // The aimed-at enemy can't be shot and no turn to him came about, though one could be prepared.
  // The target is cleared first so that he no longer counts as intent, and passing true as the
  // arrival keeps an enemy who can't be shot from being returned.
  if (target.IsIntent && !availableNow && placement.CanPreparePlayerAutomaticPlacement()) {
    player->ClearCombatTarget();
    target = ChoosePlayerTarget(player, true);
    if (target.Who && player->Correction->TryPreparePlayerAutoAttackPosition(target.Who.Get(), true)) return;
  }
  // Assigned before the prospects are refreshed, because the refresh depends on AttackAllowed and
  // records the combat target.
  player->AssignValidatedCombatTarget(target.Who.Get(), target.Verdict);
  if (player->AttackAllowed) return InvalidatePlayerTargetScan(player);

  RefreshPlayerProspectiveTargets(player);
  // The list is ready by now, but the fighter doesn't turn away from somebody the player aims at.
  if (target.IsIntent) return;
  const std::vector<Ref<PVPPlayerController>>& prospects = _playerTargetScans[player].Targets;
  for (size_t i = 0; i < prospects.size(); ++i) {  // turning to one empties the list
    PVPPlayerController* prospect = prospects[i].Get();
    // The list is sorted by distance, so the nearest prospect who allows a turn is taken.
    if (prospect && placement.CanAutomaticallyRepositionToTarget(prospect) &&
        player->Correction->TryPreparePlayerAutoAttackPosition(prospect, false))
      return;
  }
}

// --- who could be fought from here after a turn ---
PVPmanager::TargetAvailability PVPmanager::GetPlayerProspectiveAvailability(PVPPlayerController* player,
                                                                            PVPPlayerController* enemy) const {
  // The tests run from the most basic to the view, and the first that fails names the verdict.
  // Facing isn't among them: Available here means in range and in view, perhaps after a turn.
  if (!player || player->IsBot() || !player->HasNavigation || !player->IsOperational() || !enemy || enemy == player)
    return TargetAvailability::SelfOrMissing;
  if (!AreEnemies(player, enemy)) return TargetAvailability::Ally;
  if (!enemy->CanBeFought()) return TargetAvailability::Inactive;
  if (UseVisibilityRaycasts && !player->CurrentNavigation.HasVisibilityOrigin)
    return TargetAvailability::NoVisibilityOrigin;
  if ((enemy->TacticalAimPosition() - player->CurrentNavigation.PointPose.Position).SqrLength() >
      AttackDistance * AttackDistance)
    return TargetAvailability::OutOfRange;
  return HasPlayerCurrentVisibility(player, enemy) ? TargetAvailability::Available : TargetAvailability::Obstructed;
}

bool PVPmanager::HasPlayerCurrentVisibility(PVPPlayerController* player, PVPPlayerController* enemy) const {
  // An origin is required when raycasts are in use; without them the view test goes ahead
  // regardless.
  return player && enemy && player->HasNavigation &&
         (!UseVisibilityRaycasts || player->CurrentNavigation.HasVisibilityOrigin) &&
         HasVisibility(player->CurrentVisibilityPosition(), enemy->TacticalAimPosition(), player, enemy);
}

bool PVPmanager::CanSeePlayerPositionEnemy(PVPPlayerController* player, PVPPlayerController* enemy) const {
  // Range is left out, since TryFindPlayerCoverAgainst measures it from the new cover: an enemy
  // too far from here may be near enough from there.
  return enemy && AreEnemies(player, enemy) && enemy->CanBeFought() && HasPlayerCurrentVisibility(player, enemy);
}

void PVPmanager::RefreshPlayerProspectiveTargets(PVPPlayerController* player) {
  PlayerTargetScan& scan = _playerTargetScans[player];
  // Emptied before the conditions are checked, so a refused refresh leaves no old prospects
  // behind.
  scan.Ready = false;
  scan.Targets.clear();
  if (player->IsBot() || player->AttackAllowed || Grenades->IsGrenadeCombatSuppressed(player) ||
      !player->IsReadyForCombat() || player->Correction->HasPendingPlayerTargetReposition())
    return;
  for (const Ref<PVPPlayerController>& enemy : *_fighters)
    if (enemy && IsPlayerProspectiveTarget(player, enemy.Get())) scan.Targets.push_back(enemy);
  const Vec3 from = player->TacticalAimPosition();
  auto wayTo = [&](const Ref<PVPPlayerController>& enemy) { return (enemy->TacticalAimPosition() - from).SqrLength(); };
  std::sort(scan.Targets.begin(), scan.Targets.end(),
            [&](const auto& a, const auto& b) { return wayTo(a) < wayTo(b); });
  // Place and target are stored with the list; IsPlayerTargetSelectionReady compares them and
  // rejects the list once either has changed. An empty list counts as ready too.
  scan.Waypoint = player->CurrentWaypoint;
  scan.CombatTarget = player->CombatTarget;
  scan.Ready = true;
}

bool PVPmanager::IsPlayerTargetSelectionReady(PVPPlayerController* player) const {
  if (!player || player->AttackAllowed) return false;
  const PlayerTargetScan* scan = _playerTargetScans.Find(player);
  return scan && scan->Ready && scan->Waypoint == player->CurrentWaypoint &&
         scan->CombatTarget == player->CombatTarget && !Grenades->IsGrenadeCombatSuppressed(player) &&
         player->IsReadyForCombat() && !player->Correction->HasPendingPlayerTargetReposition() &&
         !player->Placement->HasPlayerAimEngagement();
}

const std::vector<Ref<PVPPlayerController>>& PVPmanager::GetPlayerProspectiveTargets(
    PVPPlayerController* player) const {
  // A shared empty list gives the returned reference something lasting to refer to when there is
  // no selection.
  static const std::vector<Ref<PVPPlayerController>> none;
  return IsPlayerTargetSelectionReady(player) ? _playerTargetScans.Find(player)->Targets : none;
}

void PVPmanager::InvalidatePlayerTargetScan(PVPPlayerController* player) {
  // Looks the entry up without creating one, so a player who was never scanned needs no special
  // case.
  if (PlayerTargetScan* scan = _playerTargetScans.Find(player)) {
    scan->Ready = false;
    scan->Targets.clear();
  }
}

// --- waiting for an enemy who moves; true during the move, or when the fighter turns there ---
bool PVPmanager::UpdatePlayerTargetReposition(PVPPlayerController* player) {
  Ref<PVPPlayerController> target = player->Correction->PlayerTargetRepositionTarget();
  if (!target || !player->Correction->HasPendingPlayerTargetReposition() || !target->CanBeFought() ||
      !AreEnemies(player, target.Get())) {
    player->Correction->CancelPlayerTargetReposition();
    return false;
  }
  const TargetAvailability verdict = GetTargetAvailability(player, player->CurrentNavigation, target.Get());
  // Out of range, the enemy stops being the combat target, but the wait goes on, as he may come
  // back within reach before he stops.
  if (verdict == TargetAvailability::OutOfRange) player->ClearCombatTarget();
  else player->AssignValidatedCombatTarget(target.Get(), verdict);
  InvalidatePlayerTargetScan(player);
  if (target->IsMoving()) return true;
  // He has stopped. If he is a prospect and a turn to him is allowed, the wait continues while no
  // placement can be prepared yet; once one can, the turn must succeed. Otherwise the wait is
  // cancelled and UpdatePlayerAttack chooses afresh.
  if (IsPlayerProspectiveTarget(player, target.Get()) &&
      player->Placement->CanAutomaticallyRepositionToTarget(target.Get()) &&
      (!player->Placement->CanPreparePlayerAutomaticPlacement() ||
       player->Correction->TryPreparePlayerAutoAttackPosition(target.Get(), verdict == TargetAvailability::Available)))
    return true;
  player->Correction->CancelPlayerTargetReposition();
  return false;
}
