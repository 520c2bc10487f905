#pragma once

#include "enemies/humanoidbot/HBotHandler.h"
#include "teammatch/manager/PVPmanager.h"

class AttackTarget;
class FighterGrenades;
class HumanoidBotCombatModule;
class Inventory;
class PlayerCorrection;
class PlayerPlacement;
class PVPFakePlayerAI;

// One side of a shelter: how far from straight ahead the player's fighter can shoot there, in degrees.
struct PlayerAttackAngles {
  float LeftAngle = 10, RightAngle = 10;

  static void Describe(Type<PlayerAttackAngles>& type);
};

// A fighter's part in a match: carries out the moves that the manager finds, keeps the target, and answers for the
// fighter (alive? in cover? where would it aim from?). When it moves is decided by PVPFakePlayerAI for the computer's
// fighters, by the match HUD and the automatic placement for the player's.
//
// One with a Bot is the computer's; the player's has neither Bot nor BotHandler. At most one request of each is on its
// way.
//
//   PVPPlayerController.cpp  life, state, moving
//   Combat.cpp               the target; steering a bot's own fighting
//   PlayerPlacement          the player's only: how it stands in cover, and at whom it aims
//   PlayerCorrection         the player's only: stepping aside there, so that it can shoot an enemy
//   FighterGrenades          throwing them, and running from them
class PVPPlayerController : public Component {
 public:
  using NavigationSide = PVPmanager::NavigationSide;

  PVPPlayerController();
  ~PVPPlayerController() override;

  const std::unique_ptr<FighterGrenades> Grenades;
  const std::unique_ptr<PlayerPlacement> Placement;
  const std::unique_ptr<PlayerCorrection> Correction;

  std::string PlayerName;        // of the player's fighter
  Ref<PVPmanager> Manager;       // none: that of the scene
  Ref<Humanoid> Controlled;      // the body
  Ref<HBotHandler> BotHandler;   // none for the player
  Ref<HumanoidBot> Bot;          // none for the player
  Ref<WayPoint> WaypointPrefab;  // a template with a Shelter below it; every move gets a copy
  Ref<Object> TargetOverride;    // the fighter's own goal; none: the manager's nearest
  bool EnablePlayerAdvanceSideMovement = false, EnablePlayerCombatSideMovement = false;
  bool EnableBotGrenades = true;
  Vec2 BotGrenadeInterval{8, 15};  // seconds, from and to
  float MaximumBotGrenadeDistance = 18;
  float BotGrenadeReactionChance = 0.65f;  // that the fighter runs from one
  float TargetValidityRadius = 0.5f;       // a ray that ends so near to the target has met it
  PlayerAttackAngles LeftShelterAttackAngles, RightShelterAttackAngles;
  bool AllowAutoAttackOutsideCurrentAngles = true;  // it may be turned to an enemy out of its window
  float AutoAttackPositionRadius = 1;               // how far it may step for that

  // --- for others to read ---
  Ref<WayPoint> CurrentWaypoint;  // where it was last sent: a copy of WaypointPrefab
  PVPNavigationResult CurrentNavigation;
  bool HasNavigation = false;
  Ref<PVPPlayerController> CombatTarget;
  bool AttackAllowed = false;                      // it may be shot at now
  bool HasUISelectedTarget = false;                // the player chose it, or a search suggested it
  Ref<PVPPlayerController> PlayerAimIntentTarget;  // the enemy whom the player aims at by hand
  std::string StartingPlacementStatus = "Waiting for starting waypoint";
  int NavigationPositionRevision = 0;
  Event<PVPPlayerController*> NavigationPositionChanged;  // sent somewhere, or arrived

  // --- for the manager and the AI to write ---
  Ref<PVPPlayerController> BotCorrectionTarget;  // an enemy for whom it should stand elsewhere
  bool BotDecisionsEnabled = true;
  Ref<PVPFakePlayerAI> FakePlayerAI;
  bool IsEscapingGrenade = false;

  // --- state (PVPPlayerController.cpp) ---
  bool IsBot() const { return bool(Bot) || bool(BotHandler); }
  bool IsAlive() const;
  bool IsBotReady() const;     // true for the player
  bool IsOperational() const;  // takes part: alive, ready, in the match
  bool CanMove() const;
  bool IsNavigationPending() const { return _navigationPending; }
  bool CanRequestMovement() const { return !_navigationPending && CanMove(); }
  bool IsMoving() const;  // under way, or about to set out
  bool IsStationaryInCover() const;
  bool IsReadyForCombat() const;
  AttackTarget* SelfTarget() const;  // by which others aim at it; may be null
  bool HasActiveSelfTarget() const;
  bool CanBeFought() const { return IsOperational() && HasActiveSelfTarget(); }
  Vec3 AimPosition() const;  // where it is now
  Vec3 AimOffset() const;
  // Where it counts as standing and being aimed at: in cover, hidden at its point, however far it leans out.
  Vec3 TacticalPosition() const;
  Vec3 TacticalAimPosition();
  Vec3 GetCurrentTacticalAimPosition();
  Vec3 GetTacticalAimPositionAt(const PVPNavigationResult& point);  // if it stood there
  const engine::Pose& CurrentPlacementPose();
  const engine::Pose& CurrentFacingPose();
  Vec3 CurrentVisibilityPosition();
  bool HasRunningManager() const;  // initialised
  std::string DisplayName() const;
  int TeamIndex() const;
  std::string TeamName() const;
  bool IsPlayerSideMovementEnabled(bool inCombat) const;

  // --- moving. Each does nothing when it can't now; the answer comes later (PVPPlayerController.cpp) ---
  void FindCover();
  void FindAttackPosition();                             // the player's fighter
  void SelectAttackTarget(PVPPlayerController* target);  // the player's fighter
  void MoveForwardToTarget() { Advance(NavigationSide::Forward); }
  void Advance(NavigationSide side);                              // towards the goal, or aside of the way to it
  void MoveToSide(NavigationSide side, bool relativeToOpponent);  // the player's fighter
  void MoveCloserToCombatTarget();
  void MoveToRandomCombatPosition();  // the computer's
  // The computer's. Told whether it was sent somewhere; at once when it can't ask.
  void FindBotAttackPosition(PVPPlayerController* target, std::function<void(bool moved)> completed);
  void Outflank(PVPPlayerController* enemy);  // the computer's: to where no cover hides that enemy
  void EscapeGrenades();
  void BeginNavigationRequest();
  void EndNavigationRequest() { _navigationPending = false; }
  void OnNavigationReady(bool found, const PVPNavigationResult& result);
  void ApplyNavigation(PVPNavigationResult result);
  void NotifyNavigationPositionChanged();
  bool ValidateConfiguration() const;  // logs what is missing

  // --- the target (Combat.cpp) ---
  void AssignCombatTarget(PVPPlayerController* target);
  void AssignValidatedCombatTarget(PVPPlayerController* target, PVPmanager::TargetAvailability availability);
  void ClearCombatTarget(bool stopBotCombat = true);
  void StopBotCombat(bool restoreAimPoint);
  void ResetCombatInput();
  void StopCombatForMatchEnd();

  // --- taking over a bot (Combat.cpp) ---
  void RefreshBotReferences();  // the handler has a new bot, or a new body
  void PrepareBotInitialization();
  void BindBotAimPoint();                                                        // where it aims now
  HumanoidBotCombatModule* CombatModule() const { return _combatModule.Get(); }  // may be null
  void ConfigureBotControl();  // from then on it only aims at whom it is told to

  // The nearest of them who suits, by where one would aim at it; may be null.
  template <class Suits>
  static PVPPlayerController* Nearest(const std::vector<Ref<PVPPlayerController>>& fighters, Vec3 to, Suits suits);

  static void Describe(Type<PVPPlayerController>& type);

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnStart() override;
  void OnFrame() override;
  void OnDisable() override;
  void OnDestroy() override;

 private:
  friend struct MatchTest;  // tests/teammatch

  // PVPPlayerController.cpp
  void RefreshPoseCache();
  void RefreshTacticalReference();
  void RestoreBotNavigationAfterSwap();
  void ReleaseUnusedWaypoints();
  void SpareOwnSide();

  // Combat.cpp
  void Assign(PVPPlayerController* target, const PVPmanager::TargetAvailability* availability);
  void CreateBotAimPoint();

  void RefreshGrenadeInventoryBinding();
  void UnbindGrenadeInventory();
  void OnGrenadeInventoryChanged();

  bool _navigationPending = false;
  Ref<Object> _runtimeRoot;  // holds the waypoints made for this fighter
  std::vector<Ref<WayPoint>> _runtimeWaypoints;
  Ref<WayPoint> _announcedArrival;

  // The aim point in the frame of the pose that the fighter stands in, taken while it hides.
  Ref<Humanoid> _tacticalBody;
  Ref<WayPoint> _tacticalWaypoint;
  Vec3 _tacticalAimOffset;
  // The poses of CurrentNavigation.
  Ref<WayPoint> _poseWaypoint;
  bool _hasPoses = false;
  engine::Pose _placementPose, _facingPose;
  Vec3 _visibilityPosition;

  Ref<HumanoidBotCombatModule> _combatModule;
  bool _botControlled = false, _botReady = false, _botWasMoving = false, _restoreNavigationAfterSwap = false;
  Ref<Object> _botAimPoint;

  Ref<Inventory> _grenadeInventory;
};

template <class Suits>
PVPPlayerController* PVPPlayerController::Nearest(const std::vector<Ref<PVPPlayerController>>& fighters, Vec3 to,
                                                  Suits suits) {
  PVPPlayerController* nearest = nullptr;
  float best = INFINITY;
  for (const Ref<PVPPlayerController>& fighter : fighters) {
    if (!fighter) continue;
    const float distance = (fighter->TacticalAimPosition() - to).SqrLength();
    if (distance >= best || !suits(fighter.Get())) continue;
    best = distance;
    nearest = fighter.Get();
  }
  return nearest;
}
