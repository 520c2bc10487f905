/*
 * Decides when the player's fighter may be turned in cover, whether an enemy lies within its fire
 * window, and which enemy the player's own aim means. The window comes from the fighter's left or
 * right shelter angles, depending on the side of the cover, and serves both to test a target and
 * to work out the facing of a navigation result. The aim is read from the target selector of the
 * controlled body and matched to a fighter of the match. Bots are turned away by nearly all of
 * this, and a separate flag remembers one scan due on arrival.
 */
#include "teammatch/fighter/PlayerPlacement.h"

#include "characters/humanoid/HumanoidParts.h"
#include "characters/targets/AttackTarget.h"
#include "player/cameras/PlayerCameraController.h"
#include "player/character/PlayerHumanoid.h"
#include "player/character/PlayerTargetSelector.h"
#include "teammatch/fighter/PVPWaypointNavigation.h"

// Without a body or its input the fighter counts as hidden.
bool PlayerPlacement::IsPlayerExposed() const {
  if (!_fighter.Controlled || !_fighter.Controlled->Input) return false;
  const HumanoidCombatController& combat = *_fighter.Controlled->CombatController;
  if (combat.CanShoot() || _fighter.Controlled->Input->Shooting || _fighter.Controlled->Input->LookOut()) return true;
  const LookOutController* lookOut = combat.LookOut.Get();
  // Leaning out counts from the first input until the body is fully back, so that no turn cuts
  // into the movement.
  return lookOut &&
         (lookOut->IsLookOut() || lookOut->IsTransition() || lookOut->LookOutValue() > 0 || lookOut->ActionInput);
}

// A turn would also put away a weapon that was just taken to be thrown.
bool PlayerPlacement::CanPreparePlayerAutomaticPlacement() const {
  return _fighter.CanRequestMovement() && _fighter.IsStationaryInCover() && !IsPlayerExposed() &&
         !_fighter.Controlled->EquipController->SwapAction() &&
         !_fighter.Controlled->WeaponController->Context.IsThrowType();
}

// --- the fire window ---
const PlayerAttackAngles* PlayerPlacement::GetPlayerAttackAngles(const PVPNavigationResult& point) const {
  // Null means that there is no window: a bot, no shelter, or a direction that is neither left nor
  // right. The callers take that as "not inside" and as a facing angle of 0.
  if (_fighter.IsBot() || !point.HasShelter) return nullptr;
  if (point.ShelterDirection == Shelter::DirectionType::Right) return &_fighter.RightShelterAttackAngles;
  return point.ShelterDirection == Shelter::DirectionType::Left ? &_fighter.LeftShelterAttackAngles : nullptr;
}

bool PlayerPlacement::IsPlayerAttackTargetInsideAngles(const PVPNavigationResult& point, Vec3 targetPosition) const {
  const PlayerAttackAngles* angles = GetPlayerAttackAngles(point);
  return angles && PVPWaypointNavigation::IsFacingTarget(point.GetPlacementPose(), targetPosition, angles->LeftAngle,
                                                         angles->RightAngle);
}

bool PlayerPlacement::CanAutomaticallyRepositionToTarget(PVPPlayerController* target) const {
  if (_fighter.IsBot() || !_fighter.HasNavigation || !target || !target->IsOperational()) return false;
  // In wide mode the window isn't asked at all, since the fighter may then be turned or moved to
  // bring the enemy into it.
  return _fighter.AllowAutoAttackOutsideCurrentAngles ||
         IsPlayerAttackTargetInsideAngles(_fighter.CurrentNavigation, target->TacticalAimPosition());
}

// An angle that is already set as custom is kept; the local origin and forward are reset in either
// case.
void PlayerPlacement::ConfigurePlayerAttackFacing(PVPNavigationResult& result) const {
  if (_fighter.IsBot()) return;
  result.FacingLocalOrigin = Vec3::Zero;
  result.FacingLocalForward = Vec3::Forward;
  if (result.HasFacingTarget && !result.HasCustomFacingTargetAngle)
    ConfigurePlayerFacingWindow(result, result.PointPose);
}

// Sets the custom flag even when there is no window and the angle is 0, so a later
// ConfigurePlayerAttackFacing leaves this result's angle as it is.
void PlayerPlacement::ConfigurePlayerFacingWindow(PVPNavigationResult& result, const engine::Pose& reference) const {
  const PlayerAttackAngles* angles = GetPlayerAttackAngles(result);
  result.FacingTargetAngle = angles ? PVPWaypointNavigation::GetClampedFacingCorrection(
                                          reference, result.FacingTargetPosition, angles->LeftAngle, angles->RightAngle)
                                    : 0;
  result.HasCustomFacingTargetAngle = true;
}

// The exchange stands last, so the flag is used up only once the fighter is still and in cover.
// Asked on the way, this returns false and the scan stays due.
bool PlayerPlacement::ConsumePlayerArrivalScan() {
  return HasPendingPlayerArrivalScan() && _fighter.IsStationaryInCover() && std::exchange(_arrivalScanPending, false);
}

// --- the player's aim ---
PlayerTargetSelector* PlayerPlacement::GetPlayerTargetSelector() {
  if (!_fighter.Controlled || !_fighter.Controlled->IsInitialized()) return nullptr;
  // The selector is kept for one body and looked up again when the body changes or the selector is
  // gone. Without this, the aim would still be read from a former body.
  if (_targetSelectorBody != _fighter.Controlled || !_targetSelector) {
    _targetSelectorBody = _fighter.Controlled;
    const PlayerHumanoid* player = _fighter.Controlled->Get<PlayerHumanoid>();
    _targetSelector = player ? player->TargetSelector() : nullptr;
  }
  return _targetSelector.Get();
}

// The selector knows only an AttackTarget, so the fighter is found by comparing it with each
// member's SelfTarget. Null also comes back for a selected target that is no operational enemy of
// this fighter.
PVPPlayerController* PlayerPlacement::GetPlayerAimEngagementTarget() {
  if (_fighter.IsBot() || !_fighter.Manager || !_fighter.IsOperational() || !IsPlayerExposed()) return nullptr;
  const PlayerTargetSelector* selector = GetPlayerTargetSelector();
  const AttackTarget* selected = selector ? selector->SelectedTarget.Get() : nullptr;
  if (!selected || !selected->IsActive() || selected == _fighter.SelfTarget()) return nullptr;
  for (const Ref<PVPPlayerController>& member : *_fighter.Manager->Fighters()) {
    PVPPlayerController* fighter = member.Get();
    if (fighter && fighter->SelfTarget() == selected && fighter->IsOperational() &&
        _fighter.Manager->AreEnemies(&_fighter, fighter))
      return fighter;
  }
  return nullptr;
}

bool PlayerPlacement::RegisterPlayerAimIntent(PVPPlayerController* target) {
  if (_fighter.IsBot() || !_fighter.Manager || !_fighter.Manager->IsPlayerProspectiveTarget(&_fighter, target))
    return false;
  // Both must match: if the combat target has been switched since, the same intent assigns it
  // anew.
  if (_fighter.PlayerAimIntentTarget == target && _fighter.CombatTarget == target) return true;
  _fighter.PlayerAimIntentTarget = target;
  _fighter.AssignCombatTarget(target);
  _fighter.Manager->InvalidatePlayerTargetScan(&_fighter);
  return true;
}

void PlayerPlacement::DirectPlayerCrosshair(AttackTarget* attackTarget) {
  if (_fighter.IsBot() || !_fighter.EnabledAndActive() || !attackTarget || !attackTarget->IsActive()) return;
  if (PlayerTargetSelector* selector = GetPlayerTargetSelector()) selector->TrySelectTarget(attackTarget);
}

void PlayerPlacement::LookFromSpawn() const {
  const auto* player = _fighter.Controlled->Get<PlayerHumanoid>();
  PlayerCameraController* camera = player ? player->PlayerCamera.Get() : nullptr;
  if (camera && camera->DefaultCameraOffset) camera->CutTo(_fighter.Controlled->Self()->Forward());
}

// Drops the scan that is still due as well, or it would be reported at the next stop in cover.
void PlayerPlacement::Stop() {
  _arrivalScanPending = false;
  ClearPlayerAimIntent();
}
