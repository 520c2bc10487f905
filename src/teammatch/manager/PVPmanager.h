#pragma once

#include "missions/level/LevelManager.h"
#include "teammatch/fighter/PVPNavigationResult.h"
#include "teammatch/manager/FighterMap.h"

class HBotHandler;
class MatchDeaths;
class MatchGrenades;
class MatchPlaces;
class MatchRoster;
class MatchSpawns;
class PlayerHumanoid;
class PVPBotEquipmentPresets;
class PVPFlagCaptureZone;
class PVPGrenadeTracker;
class SceneLoaderController;
class Weapon;
struct PVPConfig;

// Runs a match: it says who is on whose side, who may shoot whom, and what happens in which order within a frame. It is
// the match scene's level manager, so that menus and the HUD treat a match as a level; but a match pays nothing and
// stores nothing of its own. All that authors set stands here; what it doesn't do itself, its parts do:
//
//   Roster    who takes part
//   Spawns    where each begins
//   Places    where a fighter could go, and who holds which point
//   Grenades  how many may be about, and whom they threaten
//   Deaths    who killed whom, the score, the player's return
//
//   PVPmanager.cpp     the match's start and end, its teams, its points, the order of a frame
//   Sight.cpp          who is whose enemy, and who sees whom
//   Combat.cpp         the registry of fighters, whom the computer's shoot
//   PlayerTargets.cpp  whom the player's fighter fights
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
  // Replaced, never changed, when one joins or leaves: who may cause that copies it before walking it.
  using FighterList = std::shared_ptr<const std::vector<Ref<PVPPlayerController>>>;
  struct FlagCaptureState {
    float Progress = 0;  // 0 to 1
    ::Color Color;
    int CapturingTeamIndex = -1;
    bool IsContested = false, IsCaptured = false;
    bool IsCapturing = false, IsEnemyCapturing = false;  // only while the match runs
  };

  PVPmanager();
  ~PVPmanager() override;

  const std::unique_ptr<MatchRoster> Roster;
  const std::unique_ptr<MatchSpawns> Spawns;
  const std::unique_ptr<MatchPlaces> Places;
  const std::unique_ptr<MatchGrenades> Grenades;
  const std::unique_ptr<MatchDeaths> Deaths;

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
  bool LimitMovementToObjectiveSpawnDistance = true;  // no farther from the own spawn point than the goal is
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
  void StartLevel() override;                       // once
  void EndLevel(LevelEndContext context) override;  // nothing unless it runs
  void WinLevel();
  void LoseLevel();              // as if the player had fallen for good
  void EndByKills();             // without teams: the player wins by leading
  void RestartLevel() override;  // against the same roster
  void ApplyLevelCompletion() override {}
  void ExitCompletedLevel() override { LeaveLevel(); }
  void LeaveLevel() override;
  void OnCompleteLevel();  // these two only raise the game's win or fail event
  void OnFailLevel();
  void LoadLevel(const std::string& levelName);
  void ExitToMenu();

  // --- teams and points (PVPmanager.cpp) ---
  bool HasTeams() const { return Mode == MatchMode::TeamDeathmatch && _teamsConfigured; }
  const FighterMap<int>& TeamAssignments() const { return _teamAssignments; }
  void SetCharacterTeam(Ref<PVPPlayerController> character, int team);  // -1: none
  std::string GetTeamName(int index) const;                             // empty when there is no such team
  Color GetTeamFlagColor(int index, Color fallback) const;
  int GetTeamMemberCount(int index) const;
  int GetAliveTeamMemberCount(int teamIndex) const;
  bool IsCharacterInMatch(const PVPPlayerController* character) const;
  Object* FindNearestTarget(Vec3 position) const;                           // on the ground; null without an active one
  Object* GoalOf(const PVPPlayerController* fighter, Vec3 position) const;  // its own, or the nearest to there
  void CollectScenePoints();
  void CollectAllSceneWaypoints();
  bool TryGetFlagCaptureState(FlagCaptureState& state) const;  // false without a flag that counts
  bool RaisesFlag(const PVPPlayerController* fighter) const;
  bool IsAtFlag(Vec3 place) const;

  // --- sight (Sight.cpp) ---
  int GetCharacterTeam(const PVPPlayerController* character) const;  // -1: none
  bool AreEnemies(const PVPPlayerController* first, const PVPPlayerController* second) const;
  // Fighters' bodies never hide anything. The observer says how near to the goal a hit still counts as seeing it.
  bool CheckVisibility(Vec3 origin, Vec3 destination, const PVPPlayerController* observer,
                       const PVPPlayerController* target, Vec3& hitPosition) const;
  bool HasVisibility(Vec3 origin, Vec3 destination, const PVPPlayerController* observer,
                     const PVPPlayerController* target) const;
  // Whether the actor could shoot the target from the point.
  TargetAvailability GetTargetAvailability(PVPPlayerController* actor, const PVPNavigationResult& point,
                                           PVPPlayerController* target) const;
  bool IsTargetAvailable(PVPPlayerController* actor, const PVPNavigationResult& point,
                         PVPPlayerController* target) const {
    return GetTargetAvailability(actor, point, target) == TargetAvailability::Available;
  }
  static bool IsInsideCoverFront(const PVPNavigationResult& point, Vec3 attackerPosition);  // within 90 degrees
  static bool IsInsideAngles(const PVPNavigationResult& point, Vec3 targetPosition);        // within its fire window
  // Shoots at the target, or waits in cover for the next chance to.
  bool IsAttacking(const PVPPlayerController* fighter, const PVPPlayerController* target) const;
  void GetAttackers(PVPPlayerController* character, std::vector<Ref<PVPPlayerController>>& results) const;

  // --- combat (Combat.cpp) ---
  const FighterList& Fighters() const { return _fighters; }  // who takes part, in the order of joining
  std::vector<Participant> Everybody() const;  // likewise, but first those whom authors have named; each once
  void RegisterCharacter(PVPPlayerController* character);
  void UnregisterCharacter(PVPPlayerController* character);
  PVPPlayerController* FindCombatTarget(PVPPlayerController* actor, const PVPNavigationResult& point) const;

  // --- the player's targets (PlayerTargets.cpp) ---
  TargetAvailability GetPlayerProspectiveAvailability(PVPPlayerController* player, PVPPlayerController* enemy) const;
  bool IsPlayerProspectiveTarget(PVPPlayerController* player, PVPPlayerController* enemy) const {
    return GetPlayerProspectiveAvailability(player, enemy) == TargetAvailability::Available;
  }
  bool IsPlayerTargetSelectionReady(PVPPlayerController* player) const;
  // Who could be fought from here after a turn, the nearest first. Empty unless the selection is ready.
  const std::vector<Ref<PVPPlayerController>>& GetPlayerProspectiveTargets(PVPPlayerController* player) const;
  bool CanSeePlayerPositionEnemy(PVPPlayerController* player, PVPPlayerController* enemy) const;
  void RefreshPlayerProspectiveTargets(PVPPlayerController* player);
  void InvalidatePlayerTargetScan(PVPPlayerController* player);

  static void Describe(Type<PVPmanager>& type);

 protected:
  void OnEnable() override;
  void OnStart() override;
  void OnFrame() override;
  void OnLateFrame() override;
  void OnDisable() override;

 private:
  friend struct MatchTest;  // tests/teammatch

  struct PlayerTargetScan {
    bool Ready = false;
    Ref<WayPoint> Waypoint;
    Ref<PVPPlayerController> CombatTarget;
    std::vector<Ref<PVPPlayerController>> Targets;
  };
  struct PlayerTarget {
    Ref<PVPPlayerController> Who;  // may be none
    TargetAvailability Verdict = TargetAvailability::SelfOrMissing;
    bool IsIntent = false;  // the player aims there
  };

  // PVPmanager.cpp
  Routine StartMatch();
  void InitializeLevel();
  bool LoadConfig(const PVPConfig* config);
  bool InitializeTeams();
  bool FailTeams(const std::string& problem);
  int PickTeamWithFreeSlot(const std::vector<int>& remaining) const;

  // Sight.cpp
  bool IsCharacterVisibilityHit(const Object* hit, const PVPPlayerController* observer,
                                const PVPPlayerController* target) const;

  // Combat.cpp
  void AssignRegisteredCharacterTeam(PVPPlayerController* actor);
  void TickCombat();
  void ProcessBotVisibilityChecks();
  void UpdateBotAttack(PVPPlayerController* actor);

  // PlayerTargets.cpp
  void UpdatePlayerAttack(PVPPlayerController* player);
  void DropLostPlayerTarget(PVPPlayerController* player);
  void FollowPlayerAim(PVPPlayerController* player);
  PlayerTarget ChoosePlayerTarget(PVPPlayerController* player, bool hasArrived);
  void EngagePlayerTarget(PVPPlayerController* player, PlayerTarget target);
  bool HasPlayerCurrentVisibility(PVPPlayerController* player, PVPPlayerController* enemy) const;
  bool UpdatePlayerTargetReposition(PVPPlayerController* player);

  Ref<PVPFlagCaptureZone> _flagCaptureZone;  // authored as FlagCaptureZone; may be none
  LevelEndContext _endContext;

  FighterMap<int> _teamAssignments;
  bool _teamsConfigured = false;

  FighterList _fighters = std::make_shared<std::vector<Ref<PVPPlayerController>>>();
  double _nextAvailabilityTime = 0;  // times are Clock::Game() where nothing else is said
  FighterMap<double> _nextBotAvailability;
  int _nextBotAvailabilityIndex = 0;
  FighterMap<PlayerTargetScan> _playerTargetScans;
};

constexpr auto EnumNames(PVPmanager::MatchMode) {
  return std::to_array<EnumName>({{"Deathmatch", 0}, {"TeamDeathmatch", 1}});
}
