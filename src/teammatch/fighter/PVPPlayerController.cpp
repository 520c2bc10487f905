/*
 * Carries out the moves of one fighter, player or bot, and keeps the state of its place and its
 * target. A request method checks that a move is possible, calls BeginNavigationRequest, which
 * stops the attack, and passes the search to the manager's Places. The answer comes back through
 * OnNavigationReady to ApplyNavigation, which reserves the point, makes a waypoint for it and
 * sends the body there. OnFrame then notices the arrival, drops targets that no longer hold and
 * clears old waypoints. CurrentWaypoint and CurrentNavigation belong together, and the cached
 * poses depend on that.
 */
#include "teammatch/fighter/PVPPlayerController.h"

#include "characters/humanoid/HumanoidMotionNav.h"
#include "characters/humanoid/HumanoidParts.h"
#include "characters/targets/AttackTarget.h"
#include "core/startup/AppContext.h"
#include "enemies/health/HumanoidBotHealth.h"
#include "enemies/humanoidbot/HumanoidBotLoadout.h"
#include "engine/navigation/NavAgent.h"
#include "items/profile/UserData.h"
#include "teammatch/fighter/FighterGrenades.h"
#include "teammatch/fighter/PVPFakePlayerAI.h"
#include "teammatch/fighter/PVPRuntimeWaypoint.h"
#include "teammatch/fighter/PlayerCorrection.h"
#include "teammatch/fighter/PlayerPlacement.h"
#include "teammatch/manager/MatchGrenades.h"
#include "teammatch/manager/MatchPlaces.h"
#include "teammatch/manager/MatchRoster.h"
#include "teammatch/manager/PVPGrenadeTracker.h"
#include "weapons/grenades/Weapon_BotGrenade.h"
#include "weapons/guns/Weapon_Rifle.h"
#include "weapons/guns/Weapon_Shotgun.h"

// Holds a Ref and not a bare pointer, so an answer that comes after the fighter has gone is
// dropped.
static NavigationAnswer AnswerTo(PVPPlayerController* asker) {
  return [asker = Ref<PVPPlayerController>(asker)](bool found, const PVPNavigationResult& result) {
    if (asker) asker->OnNavigationReady(found, result);
  };
}

PVPPlayerController::PVPPlayerController()
    : Grenades(std::make_unique<FighterGrenades>(*this)),
      Placement(std::make_unique<PlayerPlacement>(*this)),
      Correction(std::make_unique<PlayerCorrection>(*this)) {}
PVPPlayerController::~PVPPlayerController() = default;

// --- life ---
void PVPPlayerController::OnCreate() { RefreshBotReferences(); }

// OnDisable signs the fighter off, so each enabling signs it on again. On the first one Manager
// may still be empty; OnStart then looks for it and registers.
void PVPPlayerController::OnEnable() {
  Grenades->Begin();
  RefreshGrenadeInventoryBinding();
  if (Manager) Manager->RegisterCharacter(this);
}

void PVPPlayerController::OnStart() {
  if (!Manager) Manager = Scenes::FindFirst<PVPmanager>();
  if (Manager) Manager->RegisterCharacter(this);
  if (PlayerName.empty() && !IsBot() && AppContext::Instance) PlayerName = AppContext::Instance->UserDataModule->Name;
  ConfigureBotControl();
  // Repeated because the call in OnEnable has no effect on the weapons while Manager is missing.
  RefreshGrenadeInventoryBinding();
}

void PVPPlayerController::OnDisable() {
  Grenades->Stop();
  Placement->Stop();
  Correction->Stop();
  UnbindGrenadeInventory();
  BotCorrectionTarget = nullptr;
  // A pending mark left standing would keep IsReadyForCombat() false after the next enabling. An
  // answer that arrives while disabled does no harm to the state, for CanMove() then refuses it.
  _navigationPending = HasUISelectedTarget = false;
  ResetCombatInput();
  CombatTarget = nullptr;
  AttackAllowed = false;
  if (Manager) Manager->UnregisterCharacter(this);
}

void PVPPlayerController::OnDestroy() {
  Correction->CancelPlayerTargetReposition();
  Correction->ObservePlayerCombatTarget(nullptr);
  if (_botAimPoint) Object::Destroy(_botAimPoint.Get());
  if (_runtimeRoot) Object::Destroy(_runtimeRoot.Get());
}

// The order matters: the tactical reference is renewed before the grenade steps, targets are
// dropped before arrivals are announced, and unused waypoints go only after a possible restored
// move has set a new CurrentWaypoint.
void PVPPlayerController::OnFrame() {
  if (Manager && Manager->State() == LevelManager::States::End) return;
  PrepareBotInitialization();
  _tacticalWaypoint = nullptr;  // it may have been taken on the way down into cover
  RefreshTacticalReference();
  Grenades->UpdateBotGrenadeSequence();
  Grenades->UpdateGrenadeEscape();

  // A bot on its way has AttackAllowed false, so the target suggested for the new point survives
  // the journey. Only an enemy who can't be fought any more is dropped then; once the attack is
  // allowed, losing cover or the target ends it too.
  const bool targetGone = CombatTarget && !CombatTarget->CanBeFought();
  if (Bot && !Grenades->IsBotGrenadeSequenceActive() &&
      (targetGone || (AttackAllowed && (!IsOperational() || !IsStationaryInCover() || !CombatTarget))))
    ClearCombatTarget();
  // A player on the move keeps a target only if it was chosen in the UI or is the aim intent.
  if (!IsBot() && !HasUISelectedTarget && !PlayerAimIntentTarget && CombatTarget && IsMoving()) ClearCombatTarget();
  if (_botControlled) BindBotAimPoint();

  // Each waypoint is announced once. Since ApplyNavigation makes a new one every time, a move to
  // the point where the fighter already stands is announced as well.
  if (_announcedArrival != CurrentWaypoint && IsStationaryInCover()) {
    if (Manager) {
      Manager->Places->ConfirmPointArrival(this);
      Manager->Grenades->EvaluateGrenadesForCharacter(this);
    }
    _announcedArrival = CurrentWaypoint;
    NotifyNavigationPositionChanged();
  }
  if (Bot && IsOperational()) {
    const bool moving = IsMoving();
    // Catches the frame in which a move ends without leave to attack. _botWasMoving is set already
    // in ApplyNavigation, so a move too short to be seen by this method counts too.
    if (!moving && _botWasMoving && !AttackAllowed) StopBotCombat(true);
    _botWasMoving = moving;
  }
  RestoreBotNavigationAfterSwap();
  ReleaseUnusedWaypoints();
  Grenades->UpdateBotGrenadeUse();
}

// --- state ---
bool PVPPlayerController::IsAlive() const {
  // A bot has to be alive in both its body and its health controller; without a health controller
  // the body alone decides.
  return Controlled && Controlled->IsAlive() && (!Bot || !Bot->HealthController || Bot->HealthController->IsAlive());
}

bool PVPPlayerController::IsBotReady() const { return !IsBot() || _botReady; }

// Without a Manager the fighter counts as being in the match. Unlike CanMove(), this holds during
// a move, a weapon swap or a grenade throw.
bool PVPPlayerController::IsOperational() const {
  return EnabledAndActive() && IsBotReady() && Controlled && Controlled->IsInitialized() && IsAlive() &&
         Controlled->Self()->Active() && (!Manager || Manager->IsCharacterInMatch(this));
}

bool PVPPlayerController::IsMoving() const {
  return Controlled && (Controlled->WaitGoToAction() || (Controlled->Motion && Controlled->Motion->InProcess()));
}

// The conditions for setting out at this moment. A bot is held while it swaps weapons or has the
// grenade in hand, and anyone while a move is under way. Movement must be by HumanoidMotionNav
// with an active agent that is on the mesh.
bool PVPPlayerController::CanMove() const {
  if ((Manager && Manager->State() == LevelManager::States::End) || Grenades->IsBotGrenadeSequenceActive())
    return false;
  if (!EnabledAndActive() || !IsBotReady() || !Controlled || !Controlled->IsInitialized() || !IsAlive()) return false;
  if (Bot) {
    const HumanoidEquipController& equip = *Controlled->EquipController;
    const Weapon_BotGrenade* grenade = Bot->Loadout ? Bot->Loadout->GrenadeWeapon.Get() : nullptr;
    if (equip.SwapAction() || (grenade && (grenade->ThrowingAction() || equip.SelectedWeapon() == grenade)))
      return false;
  }
  if (!Controlled->Self()->Active() || (Manager && !Manager->IsCharacterInMatch(this))) return false;
  if (Controlled->GoToIgnore || !Controlled->MovementCommandsAllowed() || IsMoving()) return false;
  const auto* motion = dynamic_cast<const HumanoidMotionNav*>(Controlled->Motion.Get());
  return motion && motion->Agent && motion->Agent->EnabledAndActive() && motion->Agent->OnMesh();
}

// The cover has to be the one of CurrentWaypoint. As soon as a new navigation is applied this
// turns false, even though the body is still in the old shelter.
bool PVPPlayerController::IsStationaryInCover() const {
  if (!CurrentWaypoint || !CurrentWaypoint->ChildShelter || !IsOperational() || IsMoving()) return false;
  const HumanoidCoverController& cover = *Controlled->CombatController->Cover;
  return cover.InCover() && cover.IsAtCurrentCover(CurrentWaypoint->ChildShelter.Get());
}

bool PVPPlayerController::IsReadyForCombat() const {
  return HasNavigation && !_navigationPending && !Placement->HasPendingPlayerArrivalScan() && IsStationaryInCover();
}

AttackTarget* PVPPlayerController::SelfTarget() const {
  return Controlled ? Controlled->SelfAttackTarget.Get() : nullptr;
}

bool PVPPlayerController::HasActiveSelfTarget() const {
  const AttackTarget* target = SelfTarget();
  return target && target->IsActive();
}

Vec3 PVPPlayerController::AimPosition() const {
  if (const AttackTarget* target = SelfTarget()) return target->AimTransform()->Position();
  return Controlled ? Controlled->Self()->Position() : Self()->Position();
}

Vec3 PVPPlayerController::AimOffset() const {
  return Controlled ? AimPosition() - Controlled->Self()->Position() : Vec3::Zero;
}

// In cover this is the point's fixed place, so searches that start from it don't depend on how the
// body shifts there.
Vec3 PVPPlayerController::TacticalPosition() const {
  if (HasNavigation && IsStationaryInCover()) return CurrentNavigation.PointPose.Position;
  return Controlled ? Controlled->Self()->Position() : Self()->Position();
}

Vec3 PVPPlayerController::TacticalAimPosition() {
  return HasNavigation && IsStationaryInCover() ? GetCurrentTacticalAimPosition() : AimPosition();
}

Vec3 PVPPlayerController::GetCurrentTacticalAimPosition() {
  RefreshTacticalReference();
  const engine::Pose& pose = CurrentPlacementPose();
  return pose.Position + pose.Rotation * _tacticalAimOffset;
}

// Carries the offset measured on this body over to another point. An offset of (0, 1.4, 0) at a
// point at (10, 0, 5) gives (10, 1.4, 5); a sideways part is turned with the placement.
Vec3 PVPPlayerController::GetTacticalAimPositionAt(const PVPNavigationResult& point) {
  RefreshTacticalReference();
  const engine::Pose pose = point.GetPlacementPose();
  return pose.Position + pose.Rotation * _tacticalAimOffset;
}

// The reference is to the cache, which is overwritten after the next navigation. Copy the pose if
// it has to outlast that.
const engine::Pose& PVPPlayerController::CurrentPlacementPose() {
  RefreshPoseCache();
  return _placementPose;
}

const engine::Pose& PVPPlayerController::CurrentFacingPose() {
  RefreshPoseCache();
  return _facingPose;
}

Vec3 PVPPlayerController::CurrentVisibilityPosition() {
  RefreshPoseCache();
  return _visibilityPosition;
}

// Every navigation has a waypoint of its own, so that one tells whether the poses still hold.
void PVPPlayerController::RefreshPoseCache() {
  // CurrentNavigation may therefore change only together with CurrentWaypoint, as in
  // ApplyNavigation. Changed alone, it would leave the old poses in use.
  if (_hasPoses && _poseWaypoint.Id() == CurrentWaypoint.Id()) return;
  _hasPoses = true;
  _poseWaypoint = CurrentWaypoint;
  _placementPose = CurrentNavigation.GetPlacementPose();
  _facingPose = CurrentNavigation.GetFacingPose(_placementPose);
  _visibilityPosition = CurrentNavigation.GetVisibilityPosition();
}

void PVPPlayerController::RefreshTacticalReference() {
  if (!Controlled || !Controlled->IsInitialized() || !SelfTarget()) return;
  // A new body gets a first offset from its present stance, so there is a value to work with
  // before it has reached cover. It is replaced by the one measured in cover.
  if (_tacticalBody != Controlled) {
    _tacticalBody = Controlled;
    _tacticalWaypoint = nullptr;
    _tacticalAimOffset = Controlled->Self()->DirectionToLocal(AimOffset());
  }
  if (!HasNavigation || _tacticalWaypoint == CurrentWaypoint || !IsStationaryInCover()) return;
  const LookOutController& lookOut = *Controlled->CombatController->LookOut;
  // Leaning out moves the aim point away from its place at rest. No measurement is made then, and
  // the earlier offset stays.
  if (lookOut.IsLookOut() || lookOut.IsTransition() || lookOut.ActionInput || Controlled->Input->LookOut()) return;
  const engine::Pose& pose = CurrentPlacementPose();
  _tacticalAimOffset = pose.Rotation.Inverse() * (AimPosition() - pose.Position);
  _tacticalWaypoint = CurrentWaypoint;
}

// Takes the bot's profile first, then PlayerName without the blanks around it, then the object's
// name if nothing is left. For "  Wolf " the first letter is at 2 and the last at 5, so 4
// characters are taken.
std::string PVPPlayerController::DisplayName() const {
  PvpPlayerProfile profile;
  if (Manager && Manager->Roster->TryGetBotProfile(this, profile)) return profile.Nickname;
  const size_t first = PlayerName.find_first_not_of(" \t\r\n");
  if (first == std::string::npos) return Self()->Name;
  return PlayerName.substr(first, PlayerName.find_last_not_of(" \t\r\n") - first + 1);
}

int PVPPlayerController::TeamIndex() const { return Manager ? Manager->GetCharacterTeam(this) : -1; }
std::string PVPPlayerController::TeamName() const { return Manager ? Manager->GetTeamName(TeamIndex()) : ""; }

bool PVPPlayerController::IsPlayerSideMovementEnabled(bool inCombat) const {
  return !IsBot() && (inCombat ? EnablePlayerCombatSideMovement : EnablePlayerAdvanceSideMovement);
}

void PVPPlayerController::EscapeGrenades() { Grenades->Escape(); }

bool PVPPlayerController::HasRunningManager() const { return Manager && Manager->IsInitialized(); }

void PVPPlayerController::FindCover() {
  if (!HasRunningManager() || !CanRequestMovement()) return;
  // Has to come before the request, here and in the methods below. Should the answer be given
  // within the call, it would clear the pending mark first, and a later BeginNavigationRequest
  // would set it again for good.
  BeginNavigationRequest();
  Manager->Places->RequestCover(this, AnswerTo(this));
}

void PVPPlayerController::FindAttackPosition() {
  if (IsBot() || !HasRunningManager() || !CanRequestMovement() || !IsStationaryInCover()) return;
  BeginNavigationRequest();
  Manager->Places->RequestPlayerAttackPosition(this, AnswerTo(this), nullptr, NavigationSide::Forward);
}

void PVPPlayerController::SelectAttackTarget(PVPPlayerController* target) {
  if (IsBot() || !HasRunningManager() || !CanRequestMovement() || !IsStationaryInCover()) return;
  if (!Manager->IsPlayerProspectiveTarget(this, target)) return;
  // The player's order replaces whatever was under way for another target, so the reposition and
  // the aim intent are given up before the new target is assigned.
  Correction->CancelPlayerTargetReposition();
  Placement->ClearPlayerAimIntent();
  BeginNavigationRequest();
  HasUISelectedTarget = true;
  AssignCombatTarget(target);
  Manager->Places->RequestPlayerAttackPosition(this, AnswerTo(this), target, NavigationSide::Forward);
}

void PVPPlayerController::Advance(NavigationSide side) {
  if (!HasRunningManager() || !CanRequestMovement()) return;
  BeginNavigationRequest();
  Manager->Places->RequestAdvance(TacticalPosition(), TargetOverride.Get(), AnswerTo(this), this, side);
}

// Forward is no side and is refused. A move that isn't relative to the opponent goes through
// Advance, which marks the request itself; marking it here too would be redundant.
void PVPPlayerController::MoveToSide(NavigationSide side, bool relativeToOpponent) {
  if (side == NavigationSide::Forward || !IsPlayerSideMovementEnabled(relativeToOpponent)) return;
  if (!HasRunningManager() || !CanRequestMovement() || !IsReadyForCombat()) return;
  if (!relativeToOpponent) return Advance(side);
  if (!CombatTarget || !CombatTarget->IsOperational()) return;
  HasUISelectedTarget = true;  // the order is about this enemy, who isn't dropped before the answer
  BeginNavigationRequest();
  Manager->Places->RequestPlayerAttackPosition(this, AnswerTo(this), CombatTarget.Get(), side);
}

void PVPPlayerController::MoveCloserToCombatTarget() {
  if ((IsBot() && !BotDecisionsEnabled) || !HasRunningManager() || !CanRequestMovement() || !IsReadyForCombat()) return;
  // Read before BeginNavigationRequest, which sets AttackAllowed to false; after it this check
  // would fail every time.
  if (!AttackAllowed || !CombatTarget || !CombatTarget->IsOperational()) return;
  HasUISelectedTarget = !IsBot();  // as above
  BeginNavigationRequest();
  Manager->Places->RequestCombatApproach(this, CombatTarget.Get(), AnswerTo(this));
}

// For bots with decisions enabled, and only from within a fight: the attack must be allowed and
// the target operational when the request is made. The attack then pauses until the fighter has a
// place again.
void PVPPlayerController::MoveToRandomCombatPosition() {
  if (!Bot || !BotDecisionsEnabled || !HasRunningManager() || !CanRequestMovement() || !IsReadyForCombat()) return;
  if (!AttackAllowed || !CombatTarget || !CombatTarget->IsOperational()) return;
  BeginNavigationRequest();
  Manager->Places->RequestBotCombatMovement(this, CombatTarget.Get(), AnswerTo(this));
}

void PVPPlayerController::FindBotAttackPosition(PVPPlayerController* target,
                                                std::function<void(bool moved)> completed) {
  if (!Bot || !BotDecisionsEnabled || !HasRunningManager() || !CanRequestMovement() || !IsStationaryInCover() ||
      !target) {
    // Unlike the other requests, a refused one is answered too, so the caller can choose something
    // else instead of waiting.
    if (completed) completed(false);
    return;
  }
  BeginNavigationRequest();
  Manager->Places->RequestBotAttackPosition(this, target,
                                            [self = Ref<PVPPlayerController>(this), completed = std::move(completed)](
                                                bool found, const PVPNavigationResult& result) {
                                              // What the caller learns is whether a new waypoint
                                              // was taken, not whether a point was found.
                                              // OnNavigationReady may turn a found point down,
                                              // because the fighter can't move any more or the
                                              // reservation fails, and then the id is the same as
                                              // before.
                                              const uint32_t stoodAt = self ? self->CurrentWaypoint.Id() : 0;
                                              if (self) self->OnNavigationReady(found, result);
                                              if (completed) completed(self && self->CurrentWaypoint.Id() != stoodAt);
                                            });
}

// Asks for neither cover nor leave to attack, since the enemy may be one whom the bot can't hit
// from where it is.
void PVPPlayerController::Outflank(PVPPlayerController* enemy) {
  if (!Bot || !BotDecisionsEnabled || !HasRunningManager() || !CanRequestMovement() || !enemy) return;
  BeginNavigationRequest();
  Manager->Places->RequestFlank(this, enemy, AnswerTo(this));
}

// The attack ends with the request and not with the answer, so a search that finds nothing has
// interrupted it as well. A bot's combat is stopped only if it had been allowed to attack.
void PVPPlayerController::BeginNavigationRequest() {
  _navigationPending = true;
  if (std::exchange(AttackAllowed, false) && Bot) StopBotCombat(true);
}

// The mark is cleared whatever the answer. Between request and answer the fighter may have died or
// begun a swap, so CanMove() is asked again and the result is dropped if it fails.
void PVPPlayerController::OnNavigationReady(bool found, const PVPNavigationResult& result) {
  _navigationPending = false;
  if (found && CanMove()) ApplyNavigation(result);
}

// The result is taken by value: RestoreBotNavigationAfterSwap passes CurrentNavigation itself,
// which is overwritten in here.
void PVPPlayerController::ApplyNavigation(PVPNavigationResult result) {
  if (!WaypointPrefab || !CanMove()) return;
  // The last chance to measure the aim offset in the old cover, for once CurrentWaypoint changes
  // the fighter no longer counts as standing in it.
  RefreshTacticalReference();
  // A refused reservation leaves everything as it was: no waypoint is made, and the present place
  // and target stay. Steps that change state belong below this line.
  if (Manager && !Manager->Places->TryReservePoint(this, result.SourcePointId)) return;
  if (!_runtimeRoot) _runtimeRoot = Object::Create("PVP Waypoints - " + Controlled->Self()->Name);
  // Comes before the waypoint is made, so that the facing worked out for a player is in the result
  // from which the waypoint is built.
  Placement->ConfigurePlayerAttackFacing(result);
  Ref<WayPoint> waypoint = PVPRuntimeWaypoint::Create(WaypointPrefab.Get(), result, _runtimeRoot.Get());

  Correction->CancelPlayerTargetReposition();
  CurrentWaypoint = waypoint;
  CurrentNavigation = result;
  HasNavigation = true;
  Placement->BeginMove();
  Correction->BeginMove();
  if (Manager) Manager->InvalidatePlayerTargetScan(this);
  _runtimeWaypoints.push_back(waypoint);
  BotCorrectionTarget = nullptr;

  // The suggested one may be shot at when the manager has looked again after the arrival.
  const bool isAimIntent = result.SuggestedCombatTarget && result.SuggestedCombatTarget == PlayerAimIntentTarget;
  // Clears the old target first; done after the next line it would take the suggested one away.
  // The aim intent is compared beforehand and put back afterwards, so it outlasts the clearing.
  ClearCombatTarget();
  CombatTarget = result.SuggestedCombatTarget;
  if (isAimIntent) PlayerAimIntentTarget = CombatTarget;
  Correction->ObservePlayerCombatTarget(CombatTarget.Get());
  // Marks a player's suggested target as chosen, without which OnFrame would drop it as soon as
  // the body moves.
  HasUISelectedTarget = !IsBot() && CombatTarget;

  if (Bot) {
    ConfigureBotControl();
    Bot->GoTo(waypoint.Get(), HumanoidMotion::MoveModes::Run, false, Bot->WaitState.Get());
    _botWasMoving = true;
  } else {
    Controlled->GoToWithMode(waypoint.Get(), HumanoidMotion::MoveModes::Run, false);
  }
  _announcedArrival = nullptr;
  NotifyNavigationPositionChanged();
}

// Happens twice for a completed move, on setting out and on arrival in cover. The revision lets
// code that keeps an earlier number see that the position has changed since.
void PVPPlayerController::NotifyNavigationPositionChanged() {
  ++NavigationPositionRevision;
  NavigationPositionChanged.Raise(this);
}

// The flag waits over as many frames as it takes until the bot is ready and may move. It is
// cleared before the move is applied, so there is one attempt, which goes to the same point with a
// new waypoint.
void PVPPlayerController::RestoreBotNavigationAfterSwap() {
  if (!_restoreNavigationAfterSwap || !Bot || !_botReady || !HasRunningManager() || !CanRequestMovement()) return;
  _restoreNavigationAfterSwap = false;
  ApplyNavigation(CurrentNavigation);
}

// Nothing is released during a move, or while there is just one. Three waypoints are spared: the
// current one, the one the motion is heading for, and the one whose shelter the body is using,
// which would otherwise vanish around it. Entries that are already gone are struck off the list.
void PVPPlayerController::ReleaseUnusedWaypoints() {
  if (_runtimeWaypoints.size() < 2 || !Controlled || !Controlled->IsInitialized() || IsMoving()) return;
  const WayPoint* destination = Controlled->Motion->GetCurrentTarget();
  const Shelter* cover = Controlled->CombatController->Cover->CurrentCover();
  std::erase_if(_runtimeWaypoints, [&](Ref<WayPoint> point) {
    if (point && (point == CurrentWaypoint || point == destination || (cover && point->ChildShelter == cover)))
      return false;
    if (point) Object::Destroy(point->Self());
    return true;
  });
}

// Where two teams fight, each has a layer of its own, which its shots pass.
void PVPPlayerController::SpareOwnSide() {
  // Manager must be set, which OnGrenadeInventoryChanged has checked. The bit of the body's own
  // layer is taken out of each gun's mask: on layer 9 that bit is 0x200, and a mask of 0xFFFF
  // becomes 0xFDFF. Bits are only ever removed, so repeated calls do no more.
  if (!Controlled || !Controlled->Inventory || Manager->Mode != PVPmanager::MatchMode::TeamDeathmatch) return;
  const uint32_t others = ~(1u << Controlled->Self()->Layer);
  for (const Inventory::SlotData& slot : Controlled->Inventory->Slots) {
    if (auto* rifle = dynamic_cast<Weapon_Rifle*>(slot.Item.Get())) rifle->ShotMask.Bits &= others;
    if (auto* shotgun = dynamic_cast<Weapon_ShotgunBase*>(slot.Item.Get())) shotgun->ShotMask.Bits &= others;
  }
}

// Looks at the setup alone. Whether the agent is active and on the mesh changes during the match
// and is tested by CanMove().
bool PVPPlayerController::ValidateConfiguration() const {
  const auto* motion = Controlled ? dynamic_cast<const HumanoidMotionNav*>(Controlled->Motion.Get()) : nullptr;
  if (motion && motion->Agent && WaypointPrefab && WaypointPrefab->Self()->GetInChildren<Shelter>(true)) return true;
  Log::Error("PVP: assign Humanoid with HumanoidMotionNav and a waypoint prefab containing Shelter.", this);
  return false;
}

void PlayerAttackAngles::Describe(Type<PlayerAttackAngles>& type) {
  type.Field("LeftAngle", &PlayerAttackAngles::LeftAngle);
  type.Field("RightAngle", &PlayerAttackAngles::RightAngle);
}

// Lists settings and the moves that need no argument. State that arises during the match, such as
// CombatTarget or CurrentNavigation, isn't among them.
void PVPPlayerController::Describe(Type<PVPPlayerController>& type) {
  type.Field("PlayerName", &PVPPlayerController::PlayerName);
  type.Field("Manager", &PVPPlayerController::Manager);
  type.Field("Controlled", &PVPPlayerController::Controlled);
  type.Field("BotHandler", &PVPPlayerController::BotHandler);
  type.Field("WaypointPrefab", &PVPPlayerController::WaypointPrefab);
  type.Field("TargetOverride", &PVPPlayerController::TargetOverride);
  type.Field("EnablePlayerAdvanceSideMovement", &PVPPlayerController::EnablePlayerAdvanceSideMovement);
  type.Field("EnablePlayerCombatSideMovement", &PVPPlayerController::EnablePlayerCombatSideMovement);
  type.Field("EnableBotGrenades", &PVPPlayerController::EnableBotGrenades);
  type.Field("BotGrenadeInterval", &PVPPlayerController::BotGrenadeInterval);
  type.Field("MaximumBotGrenadeDistance", &PVPPlayerController::MaximumBotGrenadeDistance);
  type.Field("BotGrenadeReactionChance", &PVPPlayerController::BotGrenadeReactionChance);
  type.Field("TargetValidityRadius", &PVPPlayerController::TargetValidityRadius);
  type.Field("LeftShelterAttackAngles", &PVPPlayerController::LeftShelterAttackAngles);
  type.Field("RightShelterAttackAngles", &PVPPlayerController::RightShelterAttackAngles);
  type.Field("AllowAutoAttackOutsideCurrentAngles", &PVPPlayerController::AllowAutoAttackOutsideCurrentAngles);
  type.Field("AutoAttackPositionRadius", &PVPPlayerController::AutoAttackPositionRadius);
  type.Operation("FindCover", &PVPPlayerController::FindCover);
  type.Operation("FindAttackPosition", &PVPPlayerController::FindAttackPosition);
  type.Operation("MoveForwardToTarget", &PVPPlayerController::MoveForwardToTarget);
  type.Operation("MoveCloserToCombatTarget", &PVPPlayerController::MoveCloserToCombatTarget);
  type.Operation("EscapeGrenades", &PVPPlayerController::EscapeGrenades);
}

// --- the inventory: its grenades report to the manager ---
void PVPPlayerController::RefreshGrenadeInventoryBinding() {
  Ref<Inventory> carried = Controlled ? Controlled->Inventory : nullptr;
  // The handler is removed from the old inventory before it is added to the new one, and an
  // unchanged inventory isn't subscribed to twice. The handler is called below in either case,
  // because Manager may have been found since the last time.
  if (carried != _grenadeInventory) {
    UnbindGrenadeInventory();
    _grenadeInventory = carried;
    if (carried) carried->UpdateEvent.Add(this, &PVPPlayerController::OnGrenadeInventoryChanged);
  }
  OnGrenadeInventoryChanged();
}

void PVPPlayerController::UnbindGrenadeInventory() {
  if (_grenadeInventory) _grenadeInventory->UpdateEvent.Remove(this, &PVPPlayerController::OnGrenadeInventoryChanged);
  // Emptied so that a second call does nothing and the next refresh subscribes again, even to the
  // same inventory.
  _grenadeInventory = nullptr;
}

// Runs on every change of the inventory, so that a gun which is added during the match also gets
// its mask adjusted. While the fighter is disabled or has no Manager nothing is done; OnEnable and
// OnStart make up for it.
void PVPPlayerController::OnGrenadeInventoryChanged() {
  if (!EnabledAndActive() || !Manager) return;
  Manager->Grenades->PrepareGrenadeWeapons(this);
  SpareOwnSide();
}
