/*
 * Sets a match up, assigns its teams, runs its parts in a fixed order each frame and ends it.
 * OnStart launches a routine that, a frame later, applies the config, fills the teams, adds bots
 * and places the fighters; if a step fails, the match doesn't start. StartLevel takes State() from
 * None to Run and EndLevel from Run to End, and both test it first, so a repeated call does
 * nothing. InitializeTeams fills _teamAssignments, which the member counts read. The list behind
 * _fighters is swapped as a whole, so loops whose body may cause that hold their own pointer to
 * it.
 */
#include "teammatch/manager/PVPmanager.h"

#include "characters/humanoid/Humanoid.h"
#include "core/events/GameEvents.h"
#include "enemies/health/HumanoidBotHealth.h"
#include "missions/level/LevelResult.h"
#include "missions/loading/SceneLoaderController.h"
#include "player/character/PlayerHealth.h"
#include "player/character/PlayerHumanoid.h"
#include "player/loadout/PlayerEquipmentLoader.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PVPRuntimeWaypoint.h"
#include "teammatch/fighter/PVPWaypointSettings.h"
#include "teammatch/manager/MatchDeaths.h"
#include "teammatch/manager/MatchGrenades.h"
#include "teammatch/manager/MatchPlaces.h"
#include "teammatch/manager/MatchRoster.h"
#include "teammatch/manager/MatchSpawns.h"
#include "teammatch/manager/PVPBotEquipmentPresets.h"
#include "teammatch/manager/PVPFlagCaptureZone.h"

// The parts are declared before the settings, so they are built before those have their values and
// destroyed after those are gone. A part's constructor may keep the reference to the manager but
// must not read settings through it.
PVPmanager::PVPmanager()
    : Roster(std::make_unique<MatchRoster>(*this)),
      Spawns(std::make_unique<MatchSpawns>(*this)),
      Places(std::make_unique<MatchPlaces>(*this)),
      Grenades(std::make_unique<MatchGrenades>(*this)),
      Deaths(std::make_unique<MatchDeaths>(*this)) {}
// Defined here, where the parts are complete types: the header only declares them, and unique_ptr
// can't delete an incomplete type.
PVPmanager::~PVPmanager() = default;

// --- the match's start ---
void PVPmanager::OnStart() { StartRoutine(StartMatch()); }

Routine PVPmanager::StartMatch() {
  // The frame's delay lets the other objects of the scene run their own start before the match
  // looks for them.
  co_await NextFrame();
  InitializeLevel();
  if (IsInitialized()) StartLevel();
}

// Each early return leaves the match uninitialized, and StartMatch then doesn't call StartLevel.
// The order matters: the config sets the slots that the teams are checked against, and fighters
// already in the scene get their team before bots are spawned.
void PVPmanager::InitializeLevel() {
  if (IsInitialized()) return;
  const PVPConfig* config = PVPConfigStorage::Config();
  if (!LoadConfig(config)) return;
  if (CollectPointsOnStart) CollectScenePoints();
  if (SpawnMissingBots && !Roster->PrepareBotSpawnRoster()) return;
  if (!InitializeTeams()) return;
  if (SpawnMissingBots && !Roster->SpawnConfiguredBots(config)) return;
  if (Player) {
    Player->EquipmentLoader->Reload(true);
    Player->TakeStarterWeapon();
  }
  std::vector<Ref<PVPPlayerController>> met;
  // Walks a copy, so that registering or placing a fighter may change Participants. Empty entries
  // are skipped, and a fighter listed twice is registered and placed once.
  for (const Participant& participant : std::vector(Participants)) {
    Ref<PVPPlayerController> fighter = participant.Controller;
    if (!fighter || std::find(met.begin(), met.end(), fighter) != met.end()) continue;
    met.push_back(fighter);
    fighter->Manager = this;
    RegisterCharacter(fighter.Get());
    Spawns->PlaceParticipant(participant);
  }
  CompleteInitialization();
}

bool PVPmanager::LoadConfig(const PVPConfig* config) {
  // Without a config the values set by the authors stand.
  if (!config) return true;
  AllowBotGrenadeThrows = config->ThrowGrenades;
  if (config->HasMatchmakingRoster()) {
    // The slots below are written to the player's team and to 1 minus its index, which names the
    // other team only if there are exactly two and the index is 0 or 1.
    if (!SpawnMissingBots || Mode != MatchMode::TeamDeathmatch || Teams.size() != 2 || PlayerTeamIndex < 0 ||
        PlayerTeamIndex > 1)
      return Roster->FailSpawning("matchmaking requires two teams with bot spawning enabled and a valid player team.");
    // The extra one is the player. With 3 teammates, 5 enemies and player team 1, Teams[1] gets 4
    // slots and Teams[0] gets 5.
    Teams[size_t(PlayerTeamIndex)].ParticipantCount = int(config->Teammates.size()) + 1;
    Teams[size_t(1 - PlayerTeamIndex)].ParticipantCount = int(config->Enemies.size());
    return true;
  }
  for (TeamDefinition& team : Teams) team.ParticipantCount = std::max(config->TeamSize, 1);
  return true;
}

// --- teams ---
bool PVPmanager::FailTeams(const std::string& problem) {
  Log::Error("PVP: " + problem, this);
  // Drops what was assigned before the problem showed, so no half-filled teams remain. The result
  // is false so that callers can return it directly.
  _teamAssignments.Clear();
  return false;
}

// Gives each known fighter a team in two passes: first those with a preferred team, then the
// others by a weighted draw. It stays unconfigured until the end, so HasTeams() is false after a
// failure.
bool PVPmanager::InitializeTeams() {
  const std::vector<Participant> fighters = Everybody();
  _teamsConfigured = false;
  Deaths->BeginMatch();
  _teamAssignments.Clear();
  _playerTargetScans.Clear();

  if (Mode == MatchMode::TeamDeathmatch) {
    std::vector<int> remaining;
    int slots = 0, teams = 0;
    for (const TeamDefinition& team : Teams) {
      // A negative count is treated as no slots, and such a team doesn't count towards the two
      // that are needed.
      remaining.push_back(std::max(team.ParticipantCount, 0));
      slots = AddCapped(slots, remaining.back());
      teams += remaining.back() > 0;
    }
    if (teams < 2) return FailTeams("configure at least two teams with participant slots.");
    if (slots < int(fighters.size()))
      return FailTeams(
          format("team slots ({0}) are fewer than scene participants ({1}).", slots, int(fighters.size())));
    // Preferences go first, or a random draw could take the last slot of a team that somebody was
    // meant for.
    for (const Participant& fighter : fighters) {
      const int team = fighter.PreferredTeamIndex;
      if (team == -1) continue;
      if (team < 0 || team >= int(Teams.size()) || remaining[size_t(team)] <= 0)
        return FailTeams("invalid or full preferred team for " + fighter.Controller->DisplayName() + ".");
      --remaining[size_t(team)];
      _teamAssignments[fighter.Controller] = team;
    }
    for (const Participant& fighter : fighters) {
      if (_teamAssignments.Find(fighter.Controller)) continue;
      // The draw can't come back with -1 here: there are at least as many slots as fighters and
      // each fighter occurs once, so one is left for whoever has no team yet.
      const int team = PickTeamWithFreeSlot(remaining);
      --remaining[size_t(team)];
      _teamAssignments[fighter.Controller] = team;
    }
  }
  // A deathmatch gets here directly, with no assignments. That is why HasTeams() tests the mode as
  // well as this flag.
  _teamsConfigured = true;
  // Sides may have changed, and a target chosen before could now be an ally.
  for (const Participant& fighter : fighters)
    if (fighter.Controller) fighter.Controller->ClearCombatTarget();
  return true;
}

// The more room a team has, the likelier it is.
int PVPmanager::PickTeamWithFreeSlot(const std::vector<int>& remaining) const {
  // Draws one of the free slots and finds the team it belongs to. With {1, 3} free and a random
  // value of 0.5, pick is 2; team 0 has only 1, which leaves pick at 1, and team 1 with 3 takes
  // it. A full team can't be drawn, since 0 is not above pick.
  int total = 0;
  for (int slots : remaining) total = AddCapped(total, slots);
  if (total <= 0) return -1;
  // The upper bound matters if the random value is 1: 4 free slots would give pick 4, past the
  // last slot, and the loop would find no team.
  int pick = std::min(int(float(total) * Random::Value()), total - 1);
  for (size_t team = 0; team < remaining.size(); ++team) {
    if (remaining[team] > pick) return int(team);
    pick -= remaining[team];
  }
  return -1;
}

void PVPmanager::SetCharacterTeam(Ref<PVPPlayerController> character, int team) {
  // A negative index removes the entry instead of storing it, so a fighter without a team takes no
  // place in the map.
  if (team < 0) _teamAssignments.Erase(character);
  else _teamAssignments[character] = team;
}

std::string PVPmanager::GetTeamName(int index) const {
  return index >= 0 && index < int(Teams.size()) ? Teams[size_t(index)].Name : "";
}

Color PVPmanager::GetTeamFlagColor(int index, Color fallback) const {
  return index >= 0 && index < int(Teams.size()) ? Teams[size_t(index)].FlagColor : fallback;
}

int PVPmanager::GetTeamMemberCount(int index) const {
  // Entries whose fighter is gone are left out.
  return int(std::count_if(_teamAssignments.begin(), _teamAssignments.end(),
                           [&](const auto& entry) { return entry.Value == index && entry.Fighter; }));
}

int PVPmanager::GetAliveTeamMemberCount(int teamIndex) const {
  return int(std::count_if(_teamAssignments.begin(), _teamAssignments.end(), [&](const auto& entry) {
    if (entry.Value != teamIndex || !entry.Fighter) return false;
    const Humanoid* body = entry.Fighter->Controlled.Get();
    // A fighter whose body is missing or not yet initialized counts as alive, so a team isn't
    // taken for eliminated while its members are still being set up.
    return !body || !body->IsInitialized() || entry.Fighter->IsAlive();
  }));
}

bool PVPmanager::IsCharacterInMatch(const PVPPlayerController* character) const {
  if (!character) return false;
  // In a deathmatch whoever exists takes part. With teams a fighter needs one, and nobody has a
  // part in the match before they are configured.
  return Mode == MatchMode::Deathmatch || (_teamsConfigured && GetCharacterTeam(character) >= 0);
}

std::vector<PVPmanager::Participant> PVPmanager::Everybody() const {
  std::vector<Participant> all;
  // The first mention wins. As Participants are added before the registered fighters, somebody in
  // both lists keeps the preferred team that the authors gave.
  auto add = [&](Ref<PVPPlayerController> fighter, int preferredTeam) {
    if (fighter &&
        std::none_of(all.begin(), all.end(), [&](const Participant& known) { return known.Controller == fighter; }))
      all.push_back({fighter, preferredTeam});
  };
  for (const Participant& participant : Participants) add(participant.Controller, participant.PreferredTeamIndex);
  for (const Ref<PVPPlayerController>& fighter : *_fighters) add(fighter, -1);
  return all;
}

// --- points ---
Object* PVPmanager::FindNearestTarget(Vec3 position) const {
  Object* nearest = nullptr;
  float best = INFINITY;
  for (const Ref<Object>& target : Targets) {
    if (!target || !target->Active()) continue;
    // Squared distances order the targets as real ones would, without a root. Height is left out,
    // so a target 3 and 4 units away on the ground gives 25 whatever floor it is on.
    const float distance = (target->Position() - position).Flat().SqrLength();
    // Of equally near targets the earlier in the list stays.
    if (distance >= best) continue;
    best = distance;
    nearest = target.Get();
  }
  return nearest;
}

Object* PVPmanager::GoalOf(const PVPPlayerController* fighter, Vec3 position) const {
  return fighter->TargetOverride ? fighter->TargetOverride.Get() : FindNearestTarget(position);
}

// Replaces the authored list by the points below WaypointsRoot, or those of all scenes without it.
// Since other scenes may be loaded too, both the point and its waypoint must belong to this one;
// whatever hangs below a PVPRuntimeWaypoint is left out.
void PVPmanager::CollectScenePoints() {
  NavigationPoints.clear();
  for (PVPWaypointSettings* point : WaypointsRoot ? WaypointsRoot->GetAllInChildren<PVPWaypointSettings>(true)
                                                  : Scenes::FindAll<PVPWaypointSettings>(true)) {
    const WayPoint* waypoint = point->Waypoint.Get();
    if (waypoint && point->Self()->Scene() == Self()->Scene() && waypoint->Self()->Scene() == Self()->Scene() &&
        !point->Self()->GetInParents<PVPRuntimeWaypoint>(true) &&
        !waypoint->Self()->GetInParents<PVPRuntimeWaypoint>(true))
      NavigationPoints.push_back(point);
  }
}

void PVPmanager::CollectAllSceneWaypoints() {
  // Without a root CollectScenePoints searches everywhere, so it is taken away for the call and
  // put back afterwards.
  Ref<Object> root = std::exchange(WaypointsRoot, nullptr);
  CollectScenePoints();
  WaypointsRoot = root;
}

bool PVPmanager::TryGetFlagCaptureState(FlagCaptureState& state) const {
  // Cleared first, so a caller that gets false holds defaults and not the values of an earlier
  // call.
  state = {};
  const PVPFlagCaptureZone* zone = _flagCaptureZone.Get();
  if (!EnabledAndActive() || !IsInitialized() || Mode != MatchMode::TeamDeathmatch || !zone ||
      !zone->EnabledAndActive() || zone->Manager != this)
    return false;
  state.Progress = zone->CaptureProgress();
  state.Color = zone->IndicatorColor;
  state.CapturingTeamIndex = zone->CapturingTeamIndex;
  state.IsContested = zone->IsContested();
  state.IsCaptured = zone->IsCaptured;
  // Before the start and after the end, progress, colour and holder are still reported, but nobody
  // counts as capturing.
  if (State() != States::Run) return true;
  const int playerTeam = GetCharacterTeam(ScenePlayer.Get());
  state.IsCapturing = zone->IsCapturing();
  // A player without a team has no enemy side here. For a player of team 0 it is true while team 1
  // raises the flag.
  state.IsEnemyCapturing = state.IsCapturing && playerTeam >= 0 && playerTeam != zone->CapturingTeamIndex;
  return true;
}

bool PVPmanager::RaisesFlag(const PVPPlayerController* fighter) const {
  return _flagCaptureZone && _flagCaptureZone->IsRaisedBy(fighter);
}

bool PVPmanager::IsAtFlag(Vec3 place) const { return _flagCaptureZone && _flagCaptureZone->Holds(place); }

// --- a frame ---
void PVPmanager::OnEnable() {
  Deaths->Listen();
  // Holds the list while it is walked: if a fighter joins or leaves meanwhile, _fighters points to
  // a new one and the old would otherwise be freed under the loop.
  const FighterList fighters = _fighters;
  for (const Ref<PVPPlayerController>& fighter : *fighters) Grenades->PrepareGrenadeWeapons(fighter.Get());
}

void PVPmanager::OnFrame() {
  // Only End stops the work, so it also runs before the match has started. Navigation comes after
  // threats and combat, so that a request from either can be served in the same frame.
  if (State() == States::End) return;
  Deaths->RefreshDeathTracking();
  Places->ReleaseInactiveOccupants();
  Grenades->UpdateGrenadeThreats();
  TickCombat();
  Places->ProcessNavigationRequests();
  Roster->TickBotRespawns();
}

// Not tied to the state, so it is still called in the frame in which the match ends, and after it.
void PVPmanager::OnLateFrame() { Deaths->Publish(); }

// Teams and registered fighters are kept, so OnEnable can go on with them. The times of the bots'
// looks and the index of whose turn it is start afresh together.
void PVPmanager::OnDisable() {
  Grenades->ClearGrenadeThreats();
  Deaths->Clear();
  _nextBotAvailability.Clear();
  _nextBotAvailabilityIndex = 0;
}

// --- the match as a level ---
Humanoid* PVPmanager::PlayerActor() const { return Player ? Player->Controlled.Get() : nullptr; }

void PVPmanager::StartLevel() {
  if (State() != States::None) return;
  // Listeners to both events still see State() as None, so an EndLevel called from one of them
  // does nothing.
  StartLevelEvent.Raise();
  GameEvents::RaiseStartLevel();
  _state = States::Run;
}

void PVPmanager::EndLevel(LevelEndContext context) {
  // It runs on until its scene is gone, but who has left neither wins nor loses it.
  if (State() != States::Run || (SceneLoader && SceneLoader->IsLoading())) return;
  _endContext = context;
  // Stored before the events below go out, so that their listeners can already read how the match
  // ended.
  _lastResult = std::make_shared<LevelResult>(context, nullptr, std::vector<GameRewards::RewardData>());
  // Set before fighters are stopped and events raised: if one of those calls leads back to
  // EndLevel, the test above turns it away, and the first outcome stands.
  _state = States::End;
  const FighterList fighters = _fighters;
  for (const Ref<PVPPlayerController>& fighter : *fighters)
    if (fighter) fighter->StopCombatForMatchEnd();
  Places->DrainNavigationRequests();
  if (context.IsWon) GameEvents::RaiseWinLevel();
  else GameEvents::RaiseFailLevel();
}

void PVPmanager::WinLevel() { EndLevel({true, LevelEndReasons::LevelCompleted}); }
void PVPmanager::LoseLevel() { EndLevel({false, LevelEndReasons::PlayerDead}); }

void PVPmanager::EndByKills() {
  const MatchDeaths::MatchStats own = Deaths->GetMatchStats(ScenePlayer.Get());
  // More kills come first, then fewer deaths, which the minus sign turns into the greater number.
  // With 5 kills and 2 deaths the player has (5, -2): somebody with (5, -3) is behind, one with
  // (5, -1) is ahead. The comparison is strict, so an equal score, the player's own included,
  // doesn't take the win away.
  const bool leads = std::ranges::none_of(*_fighters, [&](const Ref<PVPPlayerController>& fighter) {
    const MatchDeaths::MatchStats others = Deaths->GetMatchStats(fighter.Get());
    return std::pair(others.Kills, -others.Deaths) > std::pair(own.Kills, -own.Deaths);
  });
  leads ? WinLevel() : LoseLevel();
}

void PVPmanager::OnCompleteLevel() { GameEvents::RaiseWinLevel(); }
void PVPmanager::OnFailLevel() { GameEvents::RaiseFailLevel(); }

// Loads this match's own scene again, so the whole start runs anew from the stored config.
void PVPmanager::RestartLevel() { LoadLevel(Self()->Scene()->Name); }
void PVPmanager::LoadLevel(const std::string& levelName) { SceneLoader->Load(levelName); }
void PVPmanager::ExitToMenu() { LoadLevel(MenuSceneName); }

void PVPmanager::LeaveLevel() {
  // Raised before the menu is requested, so listeners run while the match's scene is still there.
  GameEvents::RaiseLeaveLevel();
  ExitToMenu();
}

// --- data ---
void PVPmanager::TeamDefinition::Describe(Type<TeamDefinition>& type) {
  type.Field("Name", &TeamDefinition::Name);
  type.Field("FlagColor", &TeamDefinition::FlagColor);
  type.Field("ParticipantCount", &TeamDefinition::ParticipantCount);
  type.Field("SpawnPoints", &TeamDefinition::SpawnPoints);
}

void PVPmanager::Participant::Describe(Type<Participant>& type) {
  type.Field("Controller", &Participant::Controller);
  type.Field("PreferredTeamIndex", &Participant::PreferredTeamIndex);
}

// Registers the settings and operations by name. A new setting needs a line here as well as its
// member in the header.
void PVPmanager::Describe(Type<PVPmanager>& type) {
  type.Base<LevelManager>();
  type.LateOrder(engine::Order::AfterIk + 1);  // this frame's shots have been fired
// The registered name is the member's own, so renaming a member also changes the name that its
// data goes by.
#define FIELD(name) type.Field(#name, &PVPmanager::name)
  FIELD(SpawnMissingBots);
  FIELD(ScenePlayer);
  FIELD(PlayerTeamIndex);
  FIELD(DeathmatchParticipantCount);
  FIELD(AllyBotPrefab);
  FIELD(EnemyBotPrefab);
  FIELD(EquipmentPresets);
  FIELD(Participants);
  FIELD(AvailabilityInterval);
  FIELD(BotVisibilityChecksPerFrame);
  FIELD(AttackDistance);
  FIELD(MaximumCombatMovementDistance);
  FIELD(CombatMovementHalfAngle);
  FIELD(VisibilityHitTolerance);
  FIELD(VisibilityMask);
  FIELD(UseVisibilityRaycasts);
  FIELD(DrawVisibilityDebug);
  FIELD(VisibilityDebugHitSize);
  FIELD(CoverEnemyDeadZoneRadius);
  // Written out because the member's name differs from the registered one.
  type.Field("FlagCaptureZone", &PVPmanager::_flagCaptureZone);
  FIELD(PushForward);
  FIELD(FlagPushCheckInterval);
  FIELD(AllowBotGrenadeThrows);
  FIELD(MaximumSimultaneousGrenades);
  FIELD(GrenadeLimitCooldown);
  FIELD(GrenadeDangerRadius);
  FIELD(GrenadeDeadZoneRadius);
  FIELD(GrenadeLandingCheckInterval);
  FIELD(GrenadeSettleDuration);
  FIELD(GrenadeEscapeRetryInterval);
  FIELD(KillLogCapacity);
  FIELD(TeamEliminated);
  FIELD(PlayerVictory);
  FIELD(RespawnDelay);
  FIELD(EnablePlayerRespawn);
  FIELD(EnableBotRespawn);
  FIELD(Mode);
  FIELD(Teams);
  FIELD(Player);
  FIELD(MenuSceneName);
  FIELD(SceneLoader);
  FIELD(StartLevelEvent);
  FIELD(SpawnPoints);
  FIELD(Targets);
  FIELD(WaypointsRoot);
  FIELD(NavigationPoints);
  FIELD(CollectPointsOnStart);
  FIELD(GoalFacingTolerance);
  FIELD(LimitMovementToObjectiveSpawnDistance);
  FIELD(DeadZoneRadius);
  FIELD(TargetReachedDistance);
  FIELD(MinimumSideOffset);
  FIELD(ObjectiveSideRetreatDistance);
  FIELD(InitialSearchRadius);
  FIELD(SearchRadiusMultiplier);
  FIELD(MaximumSearchRadius);
  FIELD(MaximumSearchSteps);
  FIELD(NavMeshTolerance);
  FIELD(CalculationInterval);
  FIELD(RequestsPerTick);
  FIELD(BotNavigationRequestsPerFrame);
  FIELD(SideAvailabilityInterval);
#undef FIELD
  // These names are plain strings: renaming a method doesn't change them, and whatever calls an
  // operation by name keeps working only while they stay.
  type.Operation("WinLevel", &PVPmanager::WinLevel);
  type.Operation("LoseLevel", &PVPmanager::LoseLevel);
  type.Operation("EndByKills", &PVPmanager::EndByKills);
  type.Operation("OnCompleteLevel", &PVPmanager::OnCompleteLevel);
  type.Operation("OnFailLevel", &PVPmanager::OnFailLevel);
  type.Operation("RestartLevel", &PVPmanager::RestartLevel);
  type.Operation("LoadLevel", &PVPmanager::LoadLevel);
  type.Operation("ExitToMenu", &PVPmanager::ExitToMenu);
}
