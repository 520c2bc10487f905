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

// A fighter's part in a match: carries out the moves that the manager finds for him, keeps his target, and answers for
// him (does he live, does he stand in cover, where would he aim from). When he moves is decided by PVPFakePlayerAI for
// the computer's fighters, by the match HUD and the automatic placement for the player's.
//
// One with a Bot is the computer's; the player's has neither Bot nor BotHandler. At most one request of his is on its
// way.
//
//   PVPPlayerController.cpp  his life, his state, moving
//   Combat.cpp               his target; steering a bot's own fighting
//   PlayerPlacement          the player's only: how he stands in his cover, and at whom he aims
//   PlayerCorrection         the player's only: stepping aside there, so that he can shoot an enemy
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
  Ref<Humanoid> Controlled;      // his body
  Ref<HBotHandler> BotHandler;   // none for the player
  Ref<HumanoidBot> Bot;          // none for the player
  Ref<WayPoint> WaypointPrefab;  // a template with a Shelter below it; every move gets a copy
  Ref<Object> TargetOverride;    // his own goal; none: the manager's nearest
  bool EnablePlayerAdvanceSideMovement = false, EnablePlayerCombatSideMovement = false;
  bool EnableBotGrenades = true;
  Vec2 BotGrenadeInterval{8, 15};  // seconds, from and to
  float MaximumBotGrenadeDistance = 18;
  float BotGrenadeReactionChance = 0.65f;  // that he runs from one
  float TargetValidityRadius = 0.5f;       // a ray that ends so near to his target has met it
  PlayerAttackAngles LeftShelterAttackAngles, RightShelterAttackAngles;
  bool AllowAutoAttackOutsideCurrentAngles = true;  // he may be turned to an enemy whom he can't reach as he stands
  float AutoAttackPositionRadius = 1;               // how far he may step for that

  // --- for others to read ---
  Ref<WayPoint> CurrentWaypoint;  // where he was last sent: a copy of WaypointPrefab
  PVPNavigationResult CurrentNavigation;
  bool HasNavigation = false;
  Ref<PVPPlayerController> CombatTarget;
  bool AttackAllowed = false;                      // he may shoot at it now
  bool HasUISelectedTarget = false;                // the player chose it, or a search suggested it
  Ref<PVPPlayerController> PlayerAimIntentTarget;  // the enemy whom the player aims at by hand
  std::string StartingPlacementStatus = "Waiting for starting waypoint";
  int NavigationPositionRevision = 0;
  Event<PVPPlayerController*> NavigationPositionChanged;  // he was sent somewhere, or has arrived

  // --- for the manager and the AI to write ---
  Ref<PVPPlayerController> BotCorrectionTarget;  // an enemy for whom he should stand elsewhere
  bool BotDecisionsEnabled = true;
  Ref<PVPFakePlayerAI> FakePlayerAI;
  bool IsEscapingGrenade = false;

  // --- his state (PVPPlayerController.cpp) ---
  bool IsBot() const { return bool(Bot) || bool(BotHandler); }
  bool IsAlive() const;
  bool IsBotReady() const;     // true for the player
  bool IsOperational() const;  // he takes part: alive, ready, in the match
  bool CanMove() const;
  bool IsNavigationPending() const { return _navigationPending; }
  bool CanRequestMovement() const { return !_navigationPending && CanMove(); }
  bool IsMoving() const;  // under way, or about to set out
  bool IsStationaryInCover() const;
  bool IsReadyForCombat() const;
  AttackTarget* SelfTarget() const;  // by which others aim at him; may be null
  bool HasActiveSelfTarget() const;
  bool CanBeFought() const { return IsOperational() && HasActiveSelfTarget(); }
  Vec3 AimPosition() const;  // where it is now
  Vec3 AimOffset() const;
  // Where he counts as standing and being aimed at: in cover, hidden at his point, however far he leans out.
  Vec3 TacticalPosition() const;
  Vec3 TacticalAimPosition();
  Vec3 GetCurrentTacticalAimPosition();
  Vec3 GetTacticalAimPositionAt(const PVPNavigationResult& point);  // if he stood there
  const engine::Pose& CurrentPlacementPose();
  const engine::Pose& CurrentFacingPose();
  Vec3 CurrentVisibilityPosition();
  bool HasRunningManager() const;  // initialised
  std::string DisplayName() const;
  int TeamIndex() const;
  std::string TeamName() const;
  bool IsPlayerSideMovementEnabled(bool inCombat) const;

  // --- moving. Each does nothing when he can't now; the answer comes later (PVPPlayerController.cpp) ---
  void FindCover();
  void FindAttackPosition();                             // the player's fighter
  void SelectAttackTarget(PVPPlayerController* target);  // the player's fighter
  void MoveForwardToTarget() { Advance(NavigationSide::Forward); }
  void Advance(NavigationSide side);                              // towards his goal, or aside of the way to it
  void MoveToSide(NavigationSide side, bool relativeToOpponent);  // the player's fighter
  void MoveCloserToCombatTarget();
  void MoveToRandomCombatPosition();  // the computer's
  // The computer's. Told whether he was sent somewhere; at once when he can't ask.
  void FindBotAttackPosition(PVPPlayerController* target, std::function<void(bool moved)> completed);
  void Outflank(PVPPlayerController* enemy);  // the computer's: to where his cover doesn't hide that one
  void EscapeGrenades();
  void BeginNavigationRequest();
  void EndNavigationRequest() { _navigationPending = false; }
  void OnNavigationReady(bool found, const PVPNavigationResult& result);
  void ApplyNavigation(PVPNavigationResult result);
  void NotifyNavigationPositionChanged();
  bool ValidateConfiguration() const;  // logs what is missing

  // --- his target (Combat.cpp) ---
  void AssignCombatTarget(PVPPlayerController* target);
  void AssignValidatedCombatTarget(PVPPlayerController* target, PVPmanager::TargetAvailability availability);
  void ClearCombatTarget(bool stopBotCombat = true);
  void StopBotCombat(bool restoreAimPoint);
  void ResetCombatInput();
  void StopCombatForMatchEnd();

  // --- taking over a bot (Combat.cpp) ---
  void RefreshBotReferences();  // his handler has a new bot, or a new body
  void PrepareBotInitialization();
  void BindBotAimPoint();                                                        // where he aims now
  HumanoidBotCombatModule* CombatModule() const { return _combatModule.Get(); }  // may be null
  void ConfigureBotControl();  // from then on he only aims at whom he is told to

  // The nearest of them who suits, by where he would be aimed at; may be null.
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
  Ref<Object> _runtimeRoot;  // holds the waypoints made for him
  std::vector<Ref<WayPoint>> _runtimeWaypoints;
  Ref<WayPoint> _announcedArrival;

  // His aim point in the frame of the pose that he stands in, taken while he hides.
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
