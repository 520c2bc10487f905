// The registry of fighters, whom each of them may shoot, and cover for who is shot from the side.
#include "characters/humanoid/HumanoidParts.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PVPWaypointNavigation.h"
#include "teammatch/fighter/PVPWaypointSettings.h"

constexpr float ShortestInterval = 0.02f;

// --- joining and leaving ---
void PVPmanager::RegisterCharacter(PVPPlayerController* character) {
  if (!character) return;
  AssignRegisteredCharacterTeam(character);
  auto roster = std::make_shared<CombatAssignmentList>(*_combatAssignments);
  if (std::any_of(roster->begin(), roster->end(), [&](const auto& known) { return known->Character == character; }))
    return;
  roster->push_back(std::make_shared<CombatAssignment>(CombatAssignment{character, nullptr}));
  _combatAssignments = roster;
  if (EnabledAndActive()) RefreshDeathTracking();
}

// One who comes when the teams have been made up.
void PVPmanager::AssignRegisteredCharacterTeam(PVPPlayerController* actor) {
  if (Mode != MatchMode::TeamDeathmatch || !_teamsConfigured || _teamAssignments.Find(actor)) return;
  std::vector<int> free;
  for (size_t team = 0; team < Teams.size(); ++team)
    free.push_back(std::max(Teams[team].ParticipantCount - GetTeamMemberCount(int(team)), 0));

  auto entry = std::find_if(Participants.begin(), Participants.end(),
                            [&](const Participant& participant) { return participant.Controller == actor; });
  int team;
  if (entry != Participants.end() && entry->PreferredTeamIndex >= 0) {
    team = entry->PreferredTeamIndex;
    if (team >= int(free.size()) || free[size_t(team)] < 1)
      return Log::Error("PVP: the joining participant's preferred team is invalid or full.", actor);
  } else {
    team = PickTeamWithFreeSlot(free);
    if (team < 0) return Log::Error("PVP: no free team slot for the joining participant.", actor);
  }
  _teamAssignments[actor] = team;
  _playerTargetScans.Clear();
}

void PVPmanager::UnregisterCharacter(PVPPlayerController* character) {
  if (!character) return;
  character->CancelPlayerTargetReposition();
  ReleaseGrenadeWeapons(character);
  _nextBotAvailability.Erase(character);
  _playerTargetScans.Erase(character);
  _sideAvailability.Erase(character);
  ReleaseCharacterPoints(character);

  auto roster = std::make_shared<CombatAssignmentList>(*_combatAssignments);
  std::erase_if(*roster, [&](const auto& known) { return !known->Character || known->Character == character; });
  _combatAssignments = roster;
  for (const auto& assignment : *roster) {
    if (assignment->Target != character) continue;
    assignment->Target = nullptr;
    assignment->AttackAllowed = assignment->IsFiring = false;
    if (assignment->Character) assignment->Character->ClearCombatTarget();
  }
}

void PVPmanager::UpdateCombatAssignment(PVPPlayerController* character) {
  if (!character) return;
  for (const auto& assignment : *_combatAssignments) {
    if (assignment->Character != character) continue;
    PVPPlayerController* target = character->CombatTarget.Get();
    const bool allowed = character->AttackAllowed && target && AreEnemies(character, target) &&
                         character->IsReadyForCombat() && target->IsOperational();
    assignment->Target = allowed ? target : nullptr;
    assignment->AttackAllowed = allowed;
    assignment->IsFiring = allowed && character->Controlled->CombatController->CanShoot();
    return;
  }
}

// --- looking for targets, a few fighters a frame ---
void PVPmanager::TickCombat() {
  if (!IsInitialized()) return;
  const double now = Clock::Game();
  if (now >= _nextAvailabilityTime) {
    _nextAvailabilityTime = now + std::max(AvailabilityInterval, ShortestInterval);
    const CombatRoster roster = _combatAssignments;
    for (const auto& assignment : *roster)
      if (PVPPlayerController* fighter = assignment->Character.Get(); fighter && !fighter->Bot)
        UpdatePlayerAttack(fighter);
    for (const auto& assignment : *roster) UpdateCombatAssignment(assignment->Character.Get());
  }
  ProcessBotVisibilityChecks();
}

void PVPmanager::ProcessBotVisibilityChecks() {
  int budget = std::max(BotVisibilityChecksPerFrame, 1);
  const double now = Clock::Game();
  for (size_t left = _combatAssignments->size(); left > 0 && budget > 0 && !_combatAssignments->empty(); --left) {
    if (_nextBotAvailabilityIndex >= int(_combatAssignments->size())) _nextBotAvailabilityIndex = 0;
    Ref<PVPPlayerController> fighter = (*_combatAssignments)[size_t(_nextBotAvailabilityIndex++)]->Character;
    if (!fighter || !fighter->Bot) continue;
    double& next = _nextBotAvailability[fighter];
    if (now < next) continue;
    next = now + std::max(AvailabilityInterval, ShortestInterval);
    UpdateBotAttack(fighter.Get());
    UpdateCombatAssignment(fighter.Get());
    --budget;
  }
}

void PVPmanager::UpdateBotAttack(PVPPlayerController* actor) {
  if (actor->IsBotGrenadeSequenceActive()) return;
  if (IsGrenadeCombatSuppressed(actor) || (actor->Bot && !actor->BotDecisionsEnabled)) {
    actor->BotCorrectionTarget = nullptr;
    actor->ClearCombatTarget();
  } else if (actor->AttackAllowed && actor->CombatTarget && actor->CombatTarget->IsOperational() &&
             actor->Controlled->CombatController->IsReloadAction()) {
    return;  // an enemy who ducks now and then would keep him from ever ending his reload
  } else if (actor->IsReadyForCombat()) {
    Ref<PVPPlayerController> target = FindCombatTarget(actor, actor->CurrentNavigation);
    actor->AssignValidatedCombatTarget(target.Get(),
                                       target ? TargetAvailability::Available : TargetAvailability::SelfOrMissing);
    PVPPlayerController* correction = FindBotRetaliationTarget(actor);
    actor->BotCorrectionTarget = correction || target ? correction : FindBotCorrectionTarget(actor);
  } else {
    actor->BotCorrectionTarget = nullptr;
    if (!actor->IsOperational() || !actor->HasNavigation || actor->AttackAllowed) actor->ClearCombatTarget();
  }
}

PVPPlayerController* PVPmanager::FindCombatTarget(PVPPlayerController* actor, const PVPNavigationResult& point) const {
  PVPPlayerController* nearest = nullptr;
  float best = INFINITY;
  for (const auto& assignment : *_combatAssignments) {
    PVPPlayerController* enemy = assignment->Character.Get();
    if (!enemy || !AreEnemies(actor, enemy)) continue;
    const float distance = (enemy->TacticalAimPosition() - point.PointPose.Position).SqrLength();
    if (distance >= best || !IsTargetAvailable(actor, point, enemy)) continue;
    best = distance;
    nearest = enemy;
  }
  return nearest;
}

// --- cover ---
bool PVPmanager::NeedsCover(PVPPlayerController* actor) {
  if (!actor || !actor->HasNavigation) return false;
  GetAttackers(actor, _attackers);
  return std::any_of(_attackers.begin(), _attackers.end(), [&](const Ref<PVPPlayerController>& attacker) {
    return !PVPWaypointNavigation::IsFacingTarget(actor->CurrentFacingPose(), attacker->TacticalAimPosition(), 90);
  });
}

bool PVPmanager::TryFindCover(PVPPlayerController* actor, PVPNavigationResult& result) {
  result = {};
  if (!NeedsCover(actor)) return false;
  Vec3 spawn;
  const float limit = GetSpawnDistanceLimit(actor, nullptr, spawn);
  const Vec3 place = actor->TacticalPosition();
  auto faceTo = [&](PVPNavigationResult& placement, PVPPlayerController* attacker) {
    placement.HasFacingTarget = true;
    placement.HasCustomFacingTargetAngle = false;
    placement.FacingTargetPosition = attacker->TacticalAimPosition();
    actor->ConfigurePlayerAttackFacing(placement);
  };

  bool found = false;
  float best = INFINITY;
  for (const Ref<PVPWaypointSettings>& point : NavigationPoints) {
    if (!CanFightFrom(point.Get())) continue;
    const Vec3 position = point->Waypoint->Self()->Position();
    const float distance = (position - place).Flat().SqrLength();
    if ((position - spawn).Flat().SqrLength() > limit || distance <= DeadZoneRadius * DeadZoneRadius ||
        distance >= best || !IsPointAvailable(point.Get(), actor) || IsInsideCoverEnemyDeadZone(position, actor))
      continue;
    PVPNavigationResult placement = PVPNavigationResult::FromSettings(*point);
    if (!placement.HasProtection()) continue;

    // A cover from which he couldn't fight back is no answer.
    PVPPlayerController* opponent = nullptr;
    float nearest = INFINITY;
    for (const Ref<PVPPlayerController>& attacker : _attackers) {
      const float way = (attacker->TacticalAimPosition() - placement.PointPose.Position).SqrLength();
      if (way >= nearest) continue;
      PVPNavigationResult facing = placement;
      if (!actor->IsBot()) faceTo(facing, attacker.Get());
      if (!IsTargetAvailable(actor, facing, attacker.Get())) continue;
      nearest = way;
      opponent = attacker.Get();
    }
    if (!opponent) continue;
    faceTo(placement, opponent);
    if (!IsTargetAvailable(actor, placement, opponent) || !IsSafeFromAttackers(actor, placement)) continue;
    placement.SuggestedCombatTarget = opponent;
    result = placement;
    best = distance;
    found = true;
  }
  return found;
}

// The square of how far from his spawn point he may go; without such a limit, infinity.
float PVPmanager::GetSpawnDistanceLimit(const PVPPlayerController* actor, const Object* target,
                                        Vec3& spawnPosition) const {
  spawnPosition = Vec3::Zero;
  const Ref<Object>* spawn = actor ? _spawnAssignments.Find(actor) : nullptr;
  if (!LimitMovementToObjectiveSpawnDistance || !spawn || !*spawn) return INFINITY;
  if (!target)
    target = actor->TargetOverride ? actor->TargetOverride.Get() : FindNearestTarget(actor->TacticalPosition());
  if (!target) return INFINITY;
  spawnPosition = (*spawn)->Position();
  return (target->Position() - spawnPosition).Flat().SqrLength();
}
