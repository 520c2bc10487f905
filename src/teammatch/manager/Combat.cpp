// The registry of fighters, and whom each of them may shoot.
#include "characters/humanoid/HumanoidParts.h"
#include "teammatch/fighter/FighterGrenades.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PlayerCorrection.h"
#include "teammatch/manager/MatchDeaths.h"
#include "teammatch/manager/MatchGrenades.h"
#include "teammatch/manager/MatchPlaces.h"

// A floor under AvailabilityInterval: a setting of 0 or less still leaves 0.02 of game time
// between two checks of a fighter, instead of one every frame.
constexpr float ShortestInterval = 0.02f;

// --- joining and leaving ---
void PVPmanager::RegisterCharacter(PVPPlayerController* character) {
  if (!character) return;
  // The team comes before the test for duplicates, so one who is listed already but has no team
  // yet still gets one. A failure there is only logged, and the fighter is registered without a
  // team.
  AssignRegisteredCharacterTeam(character);
  if (std::find(_fighters->begin(), _fighters->end(), character) != _fighters->end()) return;
  // The list is replaced, not changed in place: a loop that holds the former one, as in
  // TickCombat, goes on undisturbed when somebody joins.
  auto fighters = std::make_shared<std::vector<Ref<PVPPlayerController>>>(*_fighters);
  fighters->push_back(character);
  _fighters = fighters;
  if (EnabledAndActive()) Deaths->RefreshDeathTracking();
}

// One who comes when the teams have been made up.
void PVPmanager::AssignRegisteredCharacterTeam(PVPPlayerController* actor) {
  if (!HasTeams() || _teamAssignments.Find(actor)) return;
  std::vector<int> free;
  // An overfull team counts as full: 4 places with 5 members give 0, not -1.
  for (size_t team = 0; team < Teams.size(); ++team)
    free.push_back(std::max(Teams[team].ParticipantCount - GetTeamMemberCount(int(team)), 0));

  auto entry = std::find_if(Participants.begin(), Participants.end(),
                            [&](const Participant& participant) { return participant.Controller == actor; });
  int team;
  // A negative index means no preference. A preferred team that is full is not exchanged for
  // another; the fighter stays without one.
  if (entry != Participants.end() && entry->PreferredTeamIndex >= 0) {
    team = entry->PreferredTeamIndex;
    if (team >= int(free.size()) || free[size_t(team)] < 1)
      return Log::Error("PVP: the joining participant's preferred team is invalid or full.", actor);
  } else {
    team = PickTeamWithFreeSlot(free);
    if (team < 0) return Log::Error("PVP: no free team slot for the joining participant.", actor);
  }
  _teamAssignments[actor] = team;
  // The scans were made while this fighter had no team, so everybody's are dropped, not just those
  // of the newcomer.
  _playerTargetScans.Clear();
}

void PVPmanager::UnregisterCharacter(PVPPlayerController* character) {
  if (!character) return;
  character->Correction->CancelPlayerTargetReposition();
  Grenades->ReleaseGrenadeWeapons(character);
  _nextBotAvailability.Erase(character);
  _playerTargetScans.Erase(character);
  Places->Forget(character);

  auto fighters = std::make_shared<std::vector<Ref<PVPPlayerController>>>(*_fighters);
  // References to fighters who are gone are swept out along with this one.
  std::erase_if(*fighters, [&](const Ref<PVPPlayerController>& known) { return !known || known == character; });
  _fighters = fighters;
  for (const Ref<PVPPlayerController>& fighter : *fighters)
    if (fighter && fighter->CombatTarget == character) fighter->ClearCombatTarget();
}

// --- looking for targets, a few fighters a frame ---
void PVPmanager::TickCombat() {
  if (!IsInitialized()) return;
  const double now = Clock::Game();
  // Fighters who are no bots share one timer and are checked together; bots have a time each and a
  // budget per frame.
  if (now >= _nextAvailabilityTime) {
    _nextAvailabilityTime = now + std::max(AvailabilityInterval, ShortestInterval);
    const FighterList fighters = _fighters;
    for (const Ref<PVPPlayerController>& member : *fighters)
      if (PVPPlayerController* fighter = member.Get(); fighter && !fighter->Bot) UpdatePlayerAttack(fighter);
  }
  ProcessBotVisibilityChecks();
}

void PVPmanager::ProcessBotVisibilityChecks() {
  int budget = std::max(BotVisibilityChecksPerFrame, 1);
  const double now = Clock::Game();
  // One round at most, and only real checks use up the budget. With 10 bots due and a budget of 2,
  // the third waits for the next frame, which goes on from the kept index.
  for (size_t left = _fighters->size(); left > 0 && budget > 0 && !_fighters->empty(); --left) {
    if (_nextBotAvailabilityIndex >= int(_fighters->size())) _nextBotAvailabilityIndex = 0;
    Ref<PVPPlayerController> fighter = (*_fighters)[size_t(_nextBotAvailabilityIndex++)];
    if (!fighter || !fighter->Bot) continue;
    double& next = _nextBotAvailability[fighter];
    if (now < next) continue;
    // Set before the check, while the reference surely still points into the map.
    next = now + std::max(AvailabilityInterval, ShortestInterval);
    UpdateBotAttack(fighter.Get());
    --budget;
  }
}

void PVPmanager::UpdateBotAttack(PVPPlayerController* actor) {
  if (actor->Grenades->IsBotGrenadeSequenceActive()) return;
  if (Grenades->IsGrenadeCombatSuppressed(actor) || (actor->Bot && !actor->BotDecisionsEnabled)) {
    actor->BotCorrectionTarget = nullptr;
    actor->ClearCombatTarget();
  } else if (actor->IsOperational() && actor->Controlled->CombatController->IsReloadAction()) {
    return;  // an enemy who ducks now and then would keep a reload from ever ending
  } else if (actor->IsReadyForCombat()) {
    // The search starts from the point the bot is assigned to, which need not be where its body
    // is.
    Ref<PVPPlayerController> target = FindCombatTarget(actor, actor->CurrentNavigation);
    actor->AssignValidatedCombatTarget(target.Get(),
                                       target ? TargetAvailability::Available : TargetAvailability::SelfOrMissing);
    PVPPlayerController* correction = Places->FindBotRetaliationTarget(actor);
    // Retaliation comes first. A bot with a target but nobody to retaliate against gets no
    // correction; only one with neither looks for a correction target.
    actor->BotCorrectionTarget = correction || target ? correction : Places->FindBotCorrectionTarget(actor);
  } else {
    actor->BotCorrectionTarget = nullptr;
    // A bot that is not ready keeps its target only while it is operational, has navigation and
    // may not attack yet.
    if (!actor->IsOperational() || !actor->HasNavigation || actor->AttackAllowed) actor->ClearCombatTarget();
  }
}

PVPPlayerController* PVPmanager::FindCombatTarget(PVPPlayerController* actor, const PVPNavigationResult& point) const {
  return PVPPlayerController::Nearest(*_fighters, point.PointPose.Position, [&](PVPPlayerController* enemy) {
    return IsTargetAvailable(actor, point, enemy);
  });
}
