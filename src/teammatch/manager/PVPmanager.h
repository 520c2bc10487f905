#pragma once

#include "enemies/humanoidbot/HBotHandler.h"
#include "missions/level/LevelManager.h"
#include "teammatch/manager/FighterMap.h"
#include "teammatch/manager/NavigationAnswer.h"
#include "teammatch/manager/PVPConfig.h"

class HumanoidBotHealth;
class PlayerHealth;
class PlayerHumanoid;
class PVPBotEquipmentPresets;
class PVPFlagCaptureZone;
class PVPGrenadeTracker;
class PVPWaypointSettings;
class SceneLoaderController;
namespace engine {
class PhysicsMaterial;
}
struct BotEquipmentPreset;

// Runs a match: fills the teams with the computer's fighters, says who may shoot whom, finds every place that a fighter
// moves to, and keeps count of the dead. It is the match scene's level manager, so that menus and the HUD treat a match
// as a level; but a match pays nothing and stores nothing of its own.
//
// A fighter is a PVPPlayerController. He asks for a place by a Request..., which is answered exactly once, in a later
// frame or when the match ends. Each concern has a source file of its own:
//
//   PVPmanager.cpp  the match's start and end, its teams, its points, the order of a frame
//   Roster.cpp      who takes part: making the computer's fighters, placing all of them, replacing the dead
//   Deaths.cpp      who killed whom, the player's return, eliminated teams
//   Requests.cpp    the queue of searches
//   Sight.cpp       who is whose enemy, who sees whom, which points are free
//   Combat.cpp      the registry of fighters, their targets, cover from the side
//   Points.cpp      the search for the next point, and who holds which
//   Movement.cpp    moves during a fight
//   Grenades.cpp    how many may fly, whom they threaten, where to run
//   PlayerTargets.cpp, PlayerMoves.cpp  what the player's fighter aims at, and where he could go
class PVPmanager : public LevelManager {
 public:
  enum class MatchMode { Deathmatch = 0, TeamDeathmatch = 1 };  // everybody against everybody, or teams
  enum class NavigationSide { Forward = 0, Left = -1, Right = 1 };
  enum class TargetAvailability {  // the first that applies, Available last
    Available = 0,
    SelfOrMissing = 1,
    Inactive = 2,
    NoVisibilityOrigin = 3,
    OutOfRange = 4,
    OutsideAngles = 5,
    Obstructed = 6,
    Ally = 7
  };
  enum class GrenadeThrowAdmission {
    Allowed = 0,
    ManagerUnavailable = 1,
    GloballyDisabled = 2,
    InvalidActor = 3,
    MissingWeapon = 4,
    AlreadyReserved = 5,
    ZeroCapacity = 6,
    Cooldown = 7,
    CapacityFull = 8
  };

  struct TeamDefinition {
    std::string Name = "Team";
    Color FlagColor = Color::White;
    int ParticipantCount = 4;  // its slots
    std::vector<Ref<Object>> SpawnPoints;

    static void Describe(Type<TeamDefinition>& type);
  };
  struct Participant {
    Ref<PVPPlayerController> Controller;
    int PreferredTeamIndex = -1;  // -1: whichever has room

    static void Describe(Type<Participant>& type);
  };
  struct CombatAssignment {
    Ref<PVPPlayerController> Character;
    Ref<PVPPlayerController> Target;  // whom he may shoot now
    bool AttackAllowed = false;
    bool IsFiring = false;  // and can
  };
  // Replaced, never changed, when a fighter joins or leaves: copy it before you walk it.
  using CombatAssignmentList = std::vector<std::shared_ptr<CombatAssignment>>;
  using CombatRoster = std::shared_ptr<const CombatAssignmentList>;
  struct WaypointOccupancy {
    Ref<PVPPlayerController> Character;
    Ref<PVPWaypointSettings> OccupiedPoint;  // where he is, or was until he arrives
    Ref<PVPWaypointSettings> ReservedPoint;  // where he is going
  };
  struct FlagCaptureState {
    float Progress = 0;  // 0 to 1
    ::Color Color;
    int CapturingTeamIndex = -1;
    bool IsContested = false, IsCaptured = false;
    bool IsCapturing = false, IsEnemyCapturing = false;  // only while the match runs
  };
  struct KillLogEntry {
    Ref<PVPPlayerController> Killer;  // may be none
    Ref<PVPPlayerController> Victim;
    std::string KillerName, VictimName;  // the killer's is empty when nobody knows him
    bool Headshot = false;
    double Time = 0;  // Clock::Real() at the death
  };
  struct MatchStats {
    int Kills = 0, Deaths = 0;
  };
  struct MatchStatsEntry : MatchStats {
    Ref<PVPPlayerController> Character;
  };
  using NavigationAnswer = ::NavigationAnswer;

  // --- who takes part ---
  bool SpawnMissingBots = false;         // fills free slots with the computer's fighters
  Ref<PVPPlayerController> ScenePlayer;  // the human's
  int PlayerTeamIndex = 0;
  int DeathmatchParticipantCount = 8;              // all together
  Ref<HBotHandler> AllyBotPrefab, EnemyBotPrefab;  // templates
  Ref<PVPBotEquipmentPresets> EquipmentPresets;
  std::vector<Participant> Participants;  // those who stand in the scene already; then everybody

  // --- sight and combat ---
  float AvailabilityInterval = 0.25f;  // seconds between two looks of one fighter for a target
  int BotVisibilityChecksPerFrame = 1;
  float AttackDistance = 50;
  float MaximumCombatMovementDistance = 10;
  float CombatMovementHalfAngle = 30;   // degrees
  float VisibilityHitTolerance = 0.5f;  // a ray that ends so near to its goal has met it
  LayerMask VisibilityMask = LayerMask::All;
  bool UseVisibilityRaycasts = true;
  bool DrawVisibilityDebug = true;  // for developers
  float VisibilityDebugHitSize = 0.1f;
  float CoverEnemyDeadZoneRadius = 5;  // nobody takes cover so near to an enemy; 0: they do

  // --- the flag ---
  bool PushForward = false;  // the computer's fighters run forward while the others raise it
  float FlagPushCheckInterval = 3;

  // --- grenades ---
  bool AllowBotGrenadeThrows = true;
  int MaximumSimultaneousGrenades = 2;  // in the air, lying, or about to be thrown by the computer's fighters
  float GrenadeLimitCooldown = 5;       // seconds without a new one once that many were reached
  float GrenadeDangerRadius = 5;        // whom one threatens that has landed
  float GrenadeDeadZoneRadius = 6;      // nobody flees to a point so near to one
  float GrenadeLandingCheckInterval = 0.1f, GrenadeSettleDuration = 0.2f;
  float GrenadeEscapeRetryInterval = 0.5f;

  // --- deaths ---
  int KillLogCapacity = 100;
  Event<std::shared_ptr<const KillLogEntry>> KillLogged;
  SceneEvent<int> TeamEliminated;  // with its index
  SceneEvent<int> PlayerVictory;   // with the player's, when another team was eliminated
  float RespawnDelay = 3;          // real seconds
  bool EnablePlayerRespawn = true, EnableBotRespawn = false;

  // --- teams ---
  MatchMode Mode = MatchMode::Deathmatch;
  std::vector<TeamDefinition> Teams{{"Alpha", {0.2f, 0.55f, 1, 1}, 4, {}}, {"Bravo", {1, 0.2f, 0.2f, 1}, 4, {}}};

  // --- the level ---
  Ref<PlayerHumanoid> Player;  // the soldier of ScenePlayer
  std::string MenuSceneName = "PvpMenu";
  Ref<SceneLoaderController> SceneLoader;
  SceneEvent<> StartLevelEvent;

  // --- places ---
  std::vector<Ref<Object>> SpawnPoints;                    // for a match without teams
  std::vector<Ref<Object>> Targets;                        // what the fighters advance towards
  Ref<Object> WaypointsRoot;                               // holds the navigation points; none: all of the scene count
  std::vector<Ref<PVPWaypointSettings>> NavigationPoints;  // of equally good ones the earlier is taken
  bool CollectPointsOnStart = true;
  float GoalFacingTolerance = 45;                     // a point on the way faces the goal within so many degrees
  bool LimitMovementToObjectiveSpawnDistance = true;  // no farther from his spawn point than the goal is
  float DeadZoneRadius = 2;                           // between fighters, and the shortest move
  float TargetReachedDistance = 1;
  float MinimumSideOffset = 0.5f;
  float ObjectiveSideRetreatDistance = 2;  // a step aside may lead so much farther from the goal
  float InitialSearchRadius = 1, SearchRadiusMultiplier = 2, MaximumSearchRadius = 32;  // of the corridor to the goal
  int MaximumSearchSteps = 6;
  float NavMeshTolerance = 0.5f;     // between a spawn point and the ground
  float CalculationInterval = 0.1f;  // seconds between two portions of searches
  int RequestsPerTick = 4, BotNavigationRequestsPerFrame = 1;
  float SideAvailabilityInterval = 0.5f;  // seconds between two looks for the player's possible moves

  // --- the match as a level (PVPmanager.cpp) ---
  Humanoid* PlayerActor() const override;
  bool IsOwnKill(const DamageData& damage) const override;  // the others shoot each other
  void StartLevel() override;                               // once
  void EndLevel(LevelEndContext context) override;          // nothing unless it runs
  void WinLevel();
  void LoseLevel();              // as if the player had fallen for good
  void RestartLevel() override;  // against the same roster
  void ApplyLevelCompletion() override {}
  void ExitCompletedLevel() override { LeaveLevel(); }
  void LeaveLevel() override;
  void OnCompleteLevel();  // these two only raise the game's win or fail event
  void OnFailLevel();
  void LoadLevel(const std::string& levelName);
  void ExitToMenu();

  // --- teams and points (PVPmanager.cpp) ---
  std::string GetTeamName(int index) const;  // empty when there is no such team
  Color GetTeamFlagColor(int index, Color fallback) const;
  int GetTeamMemberCount(int index) const;
  int GetAliveTeamMemberCount(int teamIndex) const;
  bool IsCharacterInMatch(const PVPPlayerController* character) const;
  Object* FindNearestTarget(Vec3 position) const;  // on the ground; null without an active one
  bool TryFindStartingPoint(PVPPlayerController* controller, Vec3 position, PVPNavigationResult& result);
  void CollectScenePoints();
  void CollectAllSceneWaypoints();
  bool TryGetFlagCaptureState(FlagCaptureState& state) const;  // false without a flag that counts

  // --- the roster (Roster.cpp) ---
  const std::vector<Ref<PVPPlayerController>>& SpawnedBots() const { return _spawnedBots; }
  bool TryGetBotProfile(const PVPPlayerController* controller, PvpPlayerProfile& profile) const;
  void PlaceParticipant(const Participant& participant);  // at a free spawn point, and on to his first cover

  // --- deaths (Deaths.cpp) ---
  const std::vector<std::shared_ptr<const KillLogEntry>>& KillLog() const { return _killLog; }
  MatchStats GetMatchStats(const PVPPlayerController* character) const;
  int MatchStatsVersion() const { return _matchStatsVersion; }  // grows with every kill and death that counts
  std::shared_ptr<MatchStatsEntry> GetOrCreateMatchStats(PVPPlayerController* character);
  void AttributeGrenadeKills(const PVPGrenadeTracker& grenade);
  bool CanRespawnPlayer() const;
  bool TryGetPlayerRespawnTime(float& secondsRemaining) const;

  // --- requests (Requests.cpp) ---
  void RequestAdvance(Vec3 position, Object* target, NavigationAnswer completed, PVPPlayerController* requester,
                      NavigationSide side);  // without a target: to the nearest
  void RequestCover(PVPPlayerController* actor, NavigationAnswer completed);
  void RequestGrenadeEscape(PVPPlayerController* actor, NavigationAnswer completed);
  void RequestBotAttackPosition(PVPPlayerController* bot, PVPPlayerController* enemy, NavigationAnswer completed);
  void RequestCombatApproach(PVPPlayerController* actor, PVPPlayerController* enemy, NavigationAnswer completed);
  void RequestPlayerAttackPosition(PVPPlayerController* player, NavigationAnswer completed,
                                   PVPPlayerController* opponent, NavigationSide side);
  void RequestPlayerLocalAttackPosition(PVPPlayerController* player, PVPPlayerController* enemy,
                                        NavigationAnswer completed);
  void RequestBotCombatMovement(PVPPlayerController* actor, PVPPlayerController* enemy,
                                NavigationAnswer completed);  // one of the possible directions (Movement.cpp)

  // --- sight (Sight.cpp) ---
  int GetCharacterTeam(const PVPPlayerController* character) const;  // -1: none
  bool AreEnemies(const PVPPlayerController* first, const PVPPlayerController* second) const;
  // Fighters' bodies never hide anything. The observer says how near to the goal a hit still counts as seeing it.
  bool CheckVisibility(Vec3 origin, Vec3 destination, const PVPPlayerController* observer,
                       const PVPPlayerController* target, Vec3& hitPosition) const;
  bool HasVisibility(Vec3 origin, Vec3 destination, const PVPPlayerController* observer,
                     const PVPPlayerController* target) const;
  // Whether the actor could shoot the target if he stood at the point.
  TargetAvailability GetTargetAvailability(PVPPlayerController* actor, const PVPNavigationResult& point,
                                           PVPPlayerController* target) const;
  bool IsTargetAvailable(PVPPlayerController* actor, const PVPNavigationResult& point,
                         PVPPlayerController* target) const {
    return GetTargetAvailability(actor, point, target) == TargetAvailability::Available;
  }
  static bool IsInsideCoverFront(const PVPNavigationResult& point, Vec3 attackerPosition);  // within 90 degrees
  static bool IsInsideAngles(const PVPNavigationResult& point, Vec3 targetPosition);        // within its fire window
  void GetAttackers(PVPPlayerController* character, std::vector<Ref<PVPPlayerController>>& results) const;
  bool IsPointOccupied(uint32_t pointId, const PVPPlayerController* requestingCharacter) const;
  bool IsPointAvailable(const PVPWaypointSettings* point, const PVPPlayerController* requester) const;
  bool IsInsideCoverEnemyDeadZone(Vec3 position, const PVPPlayerController* requester) const;
  PVPPlayerController* FindBotRetaliationTarget(PVPPlayerController* bot);  // who hits him from beside his cover
  PVPPlayerController* FindBotCorrectionTarget(PVPPlayerController* bot);   // whom he sees but need not reach
  bool IsBotCorrectionTarget(PVPPlayerController* bot, PVPPlayerController* enemy) const;

  // --- combat (Combat.cpp) ---
  const CombatRoster& CombatAssignments() const { return _combatAssignments; }  // in the order of joining
  void RegisterCharacter(PVPPlayerController* character);
  void UnregisterCharacter(PVPPlayerController* character);
  void UpdateCombatAssignment(PVPPlayerController* character);  // after any change of his target or readiness
  PVPPlayerController* FindCombatTarget(PVPPlayerController* actor, const PVPNavigationResult& point) const;
  bool NeedsCover(PVPPlayerController* actor);  // somebody shoots him from beside his cover

  // --- points (Points.cpp) ---
  const std::vector<WaypointOccupancy>& OccupiedWaypoints() const { return _occupiedWaypoints; }
  bool TryReservePoint(PVPPlayerController* actor, uint32_t pointId);
  void ConfirmPointArrival(PVPPlayerController* actor);
  void ReleaseCharacterPoints(const PVPPlayerController* actor);
  Vec2 GetPlayerCorrectionLimits(PVPPlayerController* actor) const;  // how far he may turn where he stands: left, right

  // --- moves during a fight (Movement.cpp) ---
  bool IsWithinCombatMovementRange(const PVPPlayerController* actor, Vec3 destination) const;
  bool IsInCombatMovementSector(PVPPlayerController* actor, Vec3 destination, NavigationSide side) const;
  bool ShouldBotPushForward(const PVPPlayerController* bot) const;  // his side is losing the flag

  // --- grenades (Grenades.cpp) ---
  bool TryReserveBotGrenadeThrow(PVPPlayerController* actor, Weapon* weapon, GrenadeThrowAdmission& admission);
  void ReleaseBotGrenadeThrow(const PVPPlayerController* actor);
  int ActiveGrenadeCount() const { return int(_grenades.size()); }
  int PendingGrenadeThrowCount() const { return int(_grenadeThrowReservations.size()); }
  float GrenadeThrowCooldownRemaining() const;
  void PrepareGrenadeWeapons(PVPPlayerController* actor);  // what he throws reports here
  void RegisterThrownGrenade(PVPGrenadeTracker* grenade);  // for the trackers
  void UnregisterThrownGrenade(PVPGrenadeTracker* grenade);
  void NotifyGrenadeLanded(PVPGrenadeTracker* grenade);
  void EvaluateGrenadesForCharacter(PVPPlayerController* actor);
  bool NeedsGrenadeCover(const PVPPlayerController* actor) const;
  bool IsGrenadeCombatSuppressed(const PVPPlayerController* actor) const;  // he is threatened, or fleeing
  bool IsPositionSafeFromGrenades(Vec3 position) const;

  // --- the player's targets (PlayerTargets.cpp) ---
  TargetAvailability GetPlayerProspectiveAvailability(PVPPlayerController* player, PVPPlayerController* enemy) const;
  bool IsPlayerProspectiveTarget(PVPPlayerController* player, PVPPlayerController* enemy) const {
    return GetPlayerProspectiveAvailability(player, enemy) == TargetAvailability::Available;
  }
  bool IsPlayerTargetSelectionReady(PVPPlayerController* player) const;
  // Whom he could fight from here if he turned, the nearest first. Empty unless the selection is ready.
  const std::vector<Ref<PVPPlayerController>>& GetPlayerProspectiveTargets(PVPPlayerController* player) const;
  void InvalidatePlayerTargetScan(PVPPlayerController* player);

  // --- the player's moves (PlayerMoves.cpp) ---
  // What he could do now: around the opponent, or without one, towards the goal. Up to half a second old.
  void GetPlayerMovementAvailability(PVPPlayerController* player, PVPPlayerController* opponent, bool& left,
                                     bool& right, bool& approach, bool& forward);

  static void Describe(Type<PVPmanager>& type);

 protected:
  void OnEnable() override;
  void OnStart() override;
  void OnFrame() override;
  void OnLateFrame() override;
  void OnDisable() override;

 private:
  friend struct MatchTest;  // tests/teammatch

  struct BotSpawnSlot {
    int Team = -1;   // -1: no teams
    int Number = 0;  // within the team, from 1
    bool Ally = false;
  };
  struct BotSpawn {  // how one of the computer's fighters was made
    PVPmanager::Participant Participant;
    Ref<HBotHandler> Prefab;
    PvpPlayerProfile Profile;
    HBotEquipmentData Equipment;
    Ref<Object> Point;
    double RespawnAt = INFINITY;  // Clock::Real()
  };
  struct SideAvailability {  // which moves the player has, as last looked up
    Ref<WayPoint> Waypoint;
    Ref<PVPPlayerController> Opponent;
    bool HasOpponent = false, SideMovementEnabled = false;
    bool Left = false, Right = false, Approach = false, Forward = false;
    double NextCheck = 0;
    int Pending = 0, Version = 0;
  };
  enum class Searches {
    Advance,
    Cover,
    GrenadeEscape,
    BotAttackPosition,
    CombatApproach,
    PlayerAttackPosition,
    PlayerLocalAttackPosition,
    SidePreview
  };
  struct NavigationRequest {
    Searches Search;
    Ref<PVPPlayerController> Controller;
    bool HasController = false;  // he may be gone when it is served
    NavigationAnswer Completed = {};
    Ref<WayPoint> SourceWaypoint = {};  // where he stood when he asked
    Ref<PVPPlayerController> AttackOpponent = {};
    NavigationSide Side = NavigationSide::Forward;
    Vec3 Position = {};  // these two are an advance's
    Ref<Object> Target = {};
    int PreviewVersion = 0;  // and these a preview's
    std::shared_ptr<SideAvailability> PreviewCache = {};
  };
  struct AdvanceCandidate {
    Ref<PVPWaypointSettings> Point;
    float DistanceSquared = 0, CorridorDistanceSquared = 0;
  };
  struct CombatMovementCandidate {
    PVPNavigationResult Navigation;
    float DistanceSquared = 0;
  };
  // What a bot could do next in a fight, in this order.
  static constexpr std::array CombatMovementSides{NavigationSide::Left, NavigationSide::Right, NavigationSide::Forward};
  using CombatMovementOptions = std::array<std::optional<PVPNavigationResult>, 3>;
  struct DeathBinding {  // what listens to one fighter's health
    Ref<PVPPlayerController> Character;
    Ref<HumanoidBotHealth> BotHealth;  // one of the two
    Ref<::PlayerHealth> PlayerHealth;
    int Damage = 0, Dead = 0;             // the listeners' numbers
    std::shared_ptr<KillLogEntry> Death;  // null while he lives
  };
  struct PlayerTargetScan {
    bool Ready = false;
    Ref<WayPoint> Waypoint;
    Ref<PVPPlayerController> CombatTarget;
    std::vector<Ref<PVPPlayerController>> Targets;
  };
  struct GrenadeThrowReservation {
    Ref<PVPPlayerController> Character;
    Ref<::Weapon> Weapon;
  };
  struct GrenadeWeaponTemplate {
    Ref<::Weapon> Weapon;
    Ref<PVPPlayerController> Character;
    Ref<Component> Original, Template;  // the weapon's projectile before the match, and its private copy with a tracker
  };

  // PVPmanager.cpp
  Routine StartMatch();
  void InitializeLevel();
  bool LoadConfig(const PVPConfig* config);
  bool InitializeTeams();
  bool FailTeams(const std::string& problem);
  int PickTeamWithFreeSlot(const std::vector<int>& remaining) const;

  // Roster.cpp
  bool PrepareBotSpawnRoster();
  bool TryBuildBotSpawnPlan(std::vector<BotSpawnSlot>& plan);
  int LimitParticipantsToSpawnCapacity(const std::vector<Ref<Object>>& pool, int requested, const std::string& label);
  bool SpawnConfiguredBots(const PVPConfig* config);
  bool FailSpawning(const std::string& problem);
  PVPPlayerController* CreateBot(const BotSpawn& spawn);
  void ActivateBot(PVPPlayerController* controller, const Object* spawn);
  void CancelBotSpawning();
  static int PickBotEquipmentIndex(int count, int previous);
  PvpPlayerProfile CreatePresetProfile(const BotEquipmentPreset& preset, const BotSpawnSlot& slot) const;
  bool ValidateSpawnPrefab(const HBotHandler* prefab, const char* label);
  bool ValidateEquipmentPreset(const BotEquipmentPreset& preset);
  const std::vector<Ref<Object>>& GetParticipantSpawnPoints(int team) const;
  Object* TryReserveSpawn(PVPPlayerController* controller);  // null when none is free
  Routine PlaceParticipantWhenReady(Participant participant);
  Routine SendWhenThereIsRoom(Ref<PVPPlayerController> fighter);
  void QueueBotRespawn(PVPPlayerController* character);
  bool IsBotRespawnPending(Ref<PVPPlayerController> character) const;
  void TickBotRespawns();

  // Deaths.cpp
  void RefreshDeathTracking();
  void UnbindDeath(DeathBinding& binding);
  DeathBinding* FindDeathBinding(Ref<PVPPlayerController> fighter);
  void RecordDamage(Ref<PVPPlayerController> character, const DamageData& damage);
  void RecordDeath(Ref<PVPPlayerController> character, const DamageData& damage);
  void OnWeaponHitWithDamage(Weapon* weapon, std::string ownerId, DamageData damage);
  void OnWeaponHit(engine::PhysicsMaterial*);
  void OnExplosion(Vec3);
  void AttributeMatchKill(KillLogEntry& death, MatchStatsEntry& killer, const std::string& killerName);
  void TransferMatchStats(Ref<PVPPlayerController> previous, PVPPlayerController* replacement);
  void PublishDeaths();
  void RecordTeamMemberDeath(PVPPlayerController* character);
  bool IsOutOfTheMatch(Ref<PVPPlayerController> member);  // dead, and won't come back
  void PublishTeamEliminations();
  void SchedulePlayerRespawn();
  void ClearPlayerRespawn();
  void PlayerRespawn();

  // Requests.cpp
  void EnqueueNavigationRequest(NavigationRequest request);
  void EnqueueCombatApproach(PVPPlayerController* actor, PVPPlayerController* enemy, Ref<WayPoint> source,
                             NavigationSide side, NavigationAnswer completed);
  void ProcessNavigationRequests();
  void ProcessNavigationRequest(const NavigationRequest& request);
  bool TryFind(const NavigationRequest& request, PVPNavigationResult& result);
  void DrainNavigationRequests();  // as the match ends
  PVPWaypointSettings* FindNearestInCorridor() const;

  // Sight.cpp
  bool IsCharacterVisibilityHit(const Object* hit, const PVPPlayerController* observer,
                                const PVPPlayerController* target) const;
  static bool IsBlockingCharacter(const PVPPlayerController* actor, const PVPPlayerController* requester);
  bool IsCrowded(Vec3 position, float radiusSquared, const PVPPlayerController* requester, bool enemiesOnly) const;
  bool CanFightFrom(const PVPWaypointSettings* point) const;  // it is open, and has eyes where eyes are needed
  static bool IsNearPoint(Vec3 position, const PVPWaypointSettings* point, float radiusSquared);
  static bool MatchesPoint(const PVPWaypointSettings* point, uint32_t id);
  bool TryFindBotAttackPosition(PVPPlayerController* bot, PVPPlayerController* enemy, PVPNavigationResult& result);
  // Each of _attackers is in front of the placement, or can't see who would stand there.
  bool IsSafeFromAttackers(PVPPlayerController* actor, const PVPNavigationResult& placement) const;

  // Combat.cpp
  void AssignRegisteredCharacterTeam(PVPPlayerController* actor);
  void TickCombat();
  void ProcessBotVisibilityChecks();
  void UpdateBotAttack(PVPPlayerController* actor);
  bool TryFindCover(PVPPlayerController* actor, PVPNavigationResult& result);
  float GetSpawnDistanceLimit(const PVPPlayerController* actor, const Object* target, Vec3& spawnPosition) const;

  // Points.cpp
  bool TryFindPointFor(PVPPlayerController* actor, Vec3 position, const Object* target, bool advance,
                       PVPNavigationResult& result, NavigationSide side);
  bool TryFindPoint(Vec3 position, const Object* target, bool advance, PVPNavigationResult& result,
                    NavigationSide side);
  bool IsOnNavigationSide(Vec3 origin, Vec3 target, Vec3 candidate, NavigationSide side) const;
  void ReleaseInactiveOccupants();

  // Movement.cpp
  bool TryFindCombatMovementPosition(PVPPlayerController* actor, PVPPlayerController* enemy, NavigationSide side,
                                     PVPNavigationResult& result);
  bool IsCombatApproachAvailable(PVPPlayerController* actor, const PVPNavigationResult& candidate,
                                 PVPPlayerController* enemy) const;
  void RequestBotCombatMovementOptions(PVPPlayerController* actor, PVPPlayerController* enemy, Ref<WayPoint> source,
                                       NavigationAnswer completed, bool forwardChecked,
                                       const PVPNavigationResult* forwardOption);
  bool PickCombatMovement(PVPPlayerController* actor, PVPPlayerController* enemy, Ref<WayPoint> source,
                          CombatMovementOptions& options, PVPNavigationResult& pick);
  bool CanFinishBotCombatMovement(PVPPlayerController* actor, PVPPlayerController* enemy, Ref<WayPoint> source);

  // Grenades.cpp
  void RefreshGrenadeCapacity();
  void ReleaseGrenadeWeapons(const PVPPlayerController* actor);
  void RestoreGrenadeTemplate(GrenadeWeaponTemplate& binding);
  void UpdateGrenadeThreats();
  void ClearGrenadeThreats();
  bool TryFindGrenadeEscape(PVPPlayerController* actor, PVPNavigationResult& result);

  // PlayerTargets.cpp
  void UpdatePlayerAttack(PVPPlayerController* player);
  bool HasPlayerCurrentVisibility(PVPPlayerController* player, PVPPlayerController* enemy) const;
  bool CanSeePlayerPositionEnemy(PVPPlayerController* player, PVPPlayerController* enemy) const;
  void RefreshPlayerProspectiveTargets(PVPPlayerController* player);
  bool UpdatePlayerTargetReposition(PVPPlayerController* player);

  // PlayerMoves.cpp
  bool TryFindPlayerLocalAttackPosition(PVPPlayerController* player, PVPPlayerController* enemy,
                                        PVPNavigationResult& result);
  bool TryFindPlayerLocalAttackPositionForEnemy(PVPPlayerController* player, PVPPlayerController* enemy,
                                                PVPNavigationResult& result);
  bool TryConfigurePlayerLocalAttackPosition(PVPPlayerController* player, const PVPNavigationResult& point,
                                             PVPPlayerController* enemy, PVPNavigationResult& result);
  bool TryFindPlayerAttackPosition(PVPPlayerController* player, PVPPlayerController* opponent, NavigationSide side,
                                   PVPNavigationResult& result);
  void QueueSidePreview(PVPPlayerController* player, std::shared_ptr<SideAvailability> cache, NavigationSide side);
  void ProcessSidePreview(const NavigationRequest& request);
  bool TryFindPlayerSidePosition(PVPPlayerController* player, NavigationSide side, PVPPlayerController* opponent,
                                 PVPNavigationResult& result);

  Ref<PVPFlagCaptureZone> _flagCaptureZone;  // authored as FlagCaptureZone; may be none
  LevelEndContext _endContext;

  FighterMap<int> _teamAssignments;
  bool _teamsConfigured = false;

  std::vector<Ref<PVPPlayerController>> _spawnedBots;  // in the order of their making
  FighterMap<BotSpawn> _botSpawns;
  FighterMap<Ref<Object>> _spawnAssignments;  // spawn points
  Ref<Object> _spawnedBotsRoot, _botSpawnStaging;

  CombatRoster _combatAssignments = std::make_shared<CombatAssignmentList>();
  double _nextAvailabilityTime = 0;  // times are Clock::Game() where nothing else is said
  FighterMap<double> _nextBotAvailability;
  int _nextBotAvailabilityIndex = 0;
  std::vector<Ref<PVPPlayerController>> _attackers;  // of whoever was looked at last
  std::vector<CombatMovementCandidate> _combatMovementCandidates;

  std::vector<NavigationRequest> _requests, _botRequests;
  int _navigationRequestsRemaining = 0;
  double _nextCalculationTime = 0;
  std::vector<AdvanceCandidate> _advanceCandidates;
  std::vector<WaypointOccupancy> _occupiedWaypoints;
  Ref<PVPPlayerController> _selectionController;  // for whom a point is being looked for

  FighterMap<PlayerTargetScan> _playerTargetScans;
  FighterMap<std::shared_ptr<SideAvailability>> _sideAvailability;

  std::vector<Ref<PVPGrenadeTracker>> _grenades;
  std::vector<GrenadeWeaponTemplate> _grenadeWeapons;
  std::vector<GrenadeThrowReservation> _grenadeThrowReservations;
  double _grenadeThrowsBlockedUntil = 0, _nextGrenadeLandingCheck = 0;
  bool _grenadeCapacityReached = false, _clearingGrenades = false;
  Ref<Object> _grenadeTemplateRoot;

  std::vector<std::shared_ptr<const KillLogEntry>> _killLog;
  std::vector<DeathBinding> _deathBindings;
  std::vector<std::shared_ptr<KillLogEntry>> _pendingDeaths, _pendingGrenadeDeaths;
  Ref<PVPPlayerController> _lastDamagedCharacter;
  int64_t _lastDamageFrame = -1;
  FighterMap<std::shared_ptr<MatchStatsEntry>> _matchStats;
  int _matchStatsVersion = 0;
  Ref<Humanoid> _respawningBody;
  std::optional<Participant> _respawningParticipant;
  double _playerRespawnAt = 0;  // Clock::Real()
  FighterMap<Ref<Humanoid>> _confirmedTeamDeaths;
  std::vector<int> _eliminatedTeams;
  bool _teamDeathCheckPending = false;
};
constexpr auto EnumNames(PVPmanager::MatchMode) {
  return std::to_array<EnumName>({{"Deathmatch", 0}, {"TeamDeathmatch", 1}});
}
