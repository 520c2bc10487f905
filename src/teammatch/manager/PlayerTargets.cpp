// Whom the player's fighter fights: it follows his aim, waits for a target that moves, and turns him to one that he
// could reach.
#include "characters/targets/AttackTarget.h"
#include "teammatch/fighter/PVPPlayerController.h"

void PVPmanager::UpdatePlayerAttack(PVPPlayerController* player) {
  if (!player || player->IsBot()) return;
  if (IsGrenadeCombatSuppressed(player) || !player->IsOperational()) {
    player->CancelPlayerTargetReposition();
    player->ClearCombatTarget();
    return InvalidatePlayerTargetScan(player);
  }

  Ref<PVPPlayerController> target = player->CombatTarget;
  player->TrackPlayerTargetReposition(target.Get());
  const Vec3 place = player->HasNavigation ? player->CurrentNavigation.PointPose.Position : player->TacticalPosition();
  if (target && (!target->IsOperational() || !target->HasActiveSelfTarget() ||
                 (target->TacticalAimPosition() - place).SqrLength() > AttackDistance * AttackDistance)) {
    player->ClearCombatTarget();
    target = nullptr;
  }

  if (player->IsNavigationPending() || !player->IsStationaryInCover()) {
    InvalidatePlayerTargetScan(player);
    const bool keeps = player->HasUISelectedTarget || player->PlayerAimIntentTarget ||
                       (target && player->PlayerTargetRepositionTarget() == target.Get());
    if (keeps) player->AssignCombatTarget(target.Get());
    else player->ClearCombatTarget();
    return UpdateCombatAssignment(player);
  }

  PVPPlayerController* aimedAt = player->GetPlayerAimEngagementTarget();
  if (aimedAt && player->RegisterPlayerAimIntent(aimedAt)) {
    target = player->CombatTarget;
    player->TrackPlayerTargetReposition(target.Get());
  } else if (player->PlayerAimIntentTarget && !IsPlayerProspectiveTarget(player, player->PlayerAimIntentTarget.Get())) {
    player->ClearPlayerAimIntent();
  }
  auto isIntent = [&] { return target && target == player->PlayerAimIntentTarget; };
  bool intent = isIntent();
  const bool arrival = player->ConsumePlayerArrivalScan();
  if (arrival) InvalidatePlayerTargetScan(player);
  if (player->PlayerTargetRepositionTarget()) {
    if (UpdatePlayerTargetReposition(player)) return;
    target = player->CombatTarget;
    intent = isIntent();
  }

  auto verdictOf = [](const Ref<PVPPlayerController>& found) {
    return found ? TargetAvailability::Available : TargetAvailability::SelfOrMissing;
  };
  TargetAvailability verdict = GetTargetAvailability(player, player->CurrentNavigation, target.Get());
  if (!intent && verdict != TargetAvailability::Available) {
    Ref<PVPPlayerController> found = FindCombatTarget(player, player->CurrentNavigation);
    if (found || arrival) {
      if (player->CombatTarget != found) player->ClearCombatTarget();
      target = found;
      verdict = verdictOf(found);
    }
  }
  const bool availableNow = verdict == TargetAvailability::Available;
  if (target && player->TryPreparePlayerAutoAttackPosition(target.Get(), availableNow)) return;
  if (intent && !availableNow && player->CanPreparePlayerAutomaticPlacement()) {
    player->ClearCombatTarget();
    target = FindCombatTarget(player, player->CurrentNavigation);
    if (target && player->TryPreparePlayerAutoAttackPosition(target.Get(), true)) return;
    intent = false;
    verdict = verdictOf(target);
  }
  player->AssignValidatedCombatTarget(target.Get(), verdict);
  UpdateCombatAssignment(player);
  if (player->AttackAllowed) return InvalidatePlayerTargetScan(player);

  RefreshPlayerProspectiveTargets(player);
  if (intent) return;
  const std::vector<Ref<PVPPlayerController>>& prospects = _playerTargetScans[player].Targets;
  for (size_t i = 0; i < prospects.size(); ++i)  // turning to one empties the list
    if (PVPPlayerController* prospect = prospects[i].Get(); prospect &&
                                                            player->CanAutomaticallyRepositionToTarget(prospect) &&
                                                            player->TryPreparePlayerAutoAttackPosition(prospect, false))
      return;
}

// --- whom he could fight from here if he turned ---
PVPmanager::TargetAvailability PVPmanager::GetPlayerProspectiveAvailability(PVPPlayerController* player,
                                                                            PVPPlayerController* enemy) const {
  if (!player || player->IsBot() || !player->HasNavigation || !player->IsOperational() || !enemy || enemy == player)
    return TargetAvailability::SelfOrMissing;
  if (!AreEnemies(player, enemy)) return TargetAvailability::Ally;
  if (!enemy->IsOperational() || !enemy->HasActiveSelfTarget()) return TargetAvailability::Inactive;
  if (UseVisibilityRaycasts && !player->CurrentNavigation.HasVisibilityOrigin)
    return TargetAvailability::NoVisibilityOrigin;
  if ((enemy->TacticalAimPosition() - player->CurrentNavigation.PointPose.Position).SqrLength() >
      AttackDistance * AttackDistance)
    return TargetAvailability::OutOfRange;
  return HasPlayerCurrentVisibility(player, enemy) ? TargetAvailability::Available : TargetAvailability::Obstructed;
}

bool PVPmanager::HasPlayerCurrentVisibility(PVPPlayerController* player, PVPPlayerController* enemy) const {
  return player && enemy && player->HasNavigation &&
         (!UseVisibilityRaycasts || player->CurrentNavigation.HasVisibilityOrigin) &&
         HasVisibility(player->CurrentVisibilityPosition(), enemy->TacticalAimPosition(), player, enemy);
}

bool PVPmanager::CanSeePlayerPositionEnemy(PVPPlayerController* player, PVPPlayerController* enemy) const {
  return enemy && AreEnemies(player, enemy) && enemy->IsOperational() && enemy->HasActiveSelfTarget() &&
         HasPlayerCurrentVisibility(player, enemy);
}

void PVPmanager::RefreshPlayerProspectiveTargets(PVPPlayerController* player) {
  PlayerTargetScan& scan = _playerTargetScans[player];
  scan.Ready = false;
  scan.Targets.clear();
  if (player->IsBot() || player->AttackAllowed || IsGrenadeCombatSuppressed(player) || !player->IsReadyForCombat() ||
      player->HasPendingPlayerTargetReposition())
    return;
  for (const auto& assignment : *_combatAssignments)
    if (PVPPlayerController* enemy = assignment->Character.Get(); enemy && IsPlayerProspectiveTarget(player, enemy))
      scan.Targets.push_back(enemy);
  const Vec3 from = player->TacticalAimPosition();
  auto wayTo = [&](const Ref<PVPPlayerController>& enemy) { return (enemy->TacticalAimPosition() - from).SqrLength(); };
  std::sort(scan.Targets.begin(), scan.Targets.end(),
            [&](const auto& a, const auto& b) { return wayTo(a) < wayTo(b); });
  scan.Waypoint = player->CurrentWaypoint;
  scan.CombatTarget = player->CombatTarget;
  scan.Ready = true;
}

bool PVPmanager::IsPlayerTargetSelectionReady(PVPPlayerController* player) const {
  if (!player || player->AttackAllowed) return false;
  const PlayerTargetScan* scan = _playerTargetScans.Find(player);
  return scan && scan->Ready && scan->Waypoint == player->CurrentWaypoint &&
         scan->CombatTarget == player->CombatTarget && !IsGrenadeCombatSuppressed(player) &&
         player->IsReadyForCombat() && !player->HasPendingPlayerTargetReposition() && !player->HasPlayerAimEngagement();
}

const std::vector<Ref<PVPPlayerController>>& PVPmanager::GetPlayerProspectiveTargets(
    PVPPlayerController* player) const {
  static const std::vector<Ref<PVPPlayerController>> none;
  return IsPlayerTargetSelectionReady(player) ? _playerTargetScans.Find(player)->Targets : none;
}

void PVPmanager::InvalidatePlayerTargetScan(PVPPlayerController* player) {
  if (PlayerTargetScan* scan = _playerTargetScans.Find(player)) {
    scan->Ready = false;
    scan->Targets.clear();
  }
}

// --- waiting for one who moves; true while he does, or when the fighter turns to him ---
bool PVPmanager::UpdatePlayerTargetReposition(PVPPlayerController* player) {
  Ref<PVPPlayerController> target = player->PlayerTargetRepositionTarget();
  if (!target || !player->HasPendingPlayerTargetReposition() || !target->IsOperational() ||
      !target->HasActiveSelfTarget() || !AreEnemies(player, target.Get())) {
    player->CancelPlayerTargetReposition();
    return false;
  }
  const TargetAvailability verdict = GetTargetAvailability(player, player->CurrentNavigation, target.Get());
  if (verdict == TargetAvailability::OutOfRange) player->ClearCombatTarget();
  else player->AssignValidatedCombatTarget(target.Get(), verdict);
  InvalidatePlayerTargetScan(player);
  if (target->IsMoving()) return true;
  if (IsPlayerProspectiveTarget(player, target.Get()) && player->CanAutomaticallyRepositionToTarget(target.Get()) &&
      (!player->CanPreparePlayerAutomaticPlacement() ||
       player->TryPreparePlayerAutoAttackPosition(target.Get(), verdict == TargetAvailability::Available)))
    return true;
  player->CancelPlayerTargetReposition();
  return false;
}
