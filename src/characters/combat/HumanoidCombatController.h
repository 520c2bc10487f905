#pragma once

#include "characters/combat/HumanoidWeaponsController.h"
#include "characters/rig/AimPoses.h"
#include "core/control/StateMachine.h"

class AttackTarget;
class CombatIdleState;
class CombatMainState;
class CombatReloadState;
class CombatTeaseState;
class Humanoid;
class HumanoidCoverController;
class HumanoidIK;
class HumanoidLookOutController;

// Turns a humanoid's wishes into what he does. Before the animation it decides whether he is ready and leans out, runs
// his action (fighting, reloading, taunting) and tells the IK; after the IK it decides whether his trigger is held.
class HumanoidCombatController : public Component {
 public:
  enum class AimTargetSources { Auto = 0, Manual = 1 };  // found by a search, or chosen

  Ref<Humanoid> Owner;
  Ref<HumanoidCoverController> Cover;
  Ref<HumanoidLookOutController> LookOut;
  bool SwapAfterThrow = false;  // takes a gun again after a throw, and doesn't move during one
  AimPoseOffsets AimPoses;
  Ref<CombatIdleState> IdleState;  // each may be none
  Ref<CombatMainState> MainState;
  Ref<CombatReloadState> ReloadState;
  Ref<CombatTeaseState> TeaseState;
  SceneEvent<bool> ActionChangedEvent;  // true for a reload or a taunt
  SceneEvent<AttackTarget*> AimTargetChanged;

  bool IsWeaponIKContext = true;  // the running action leaves his hands to this controller
  bool IsWeaponIKAllowed = true;  // his hands may be pulled to a weapon at all
  bool IsAimControlled = true;    // this controller writes his aim
  bool IsLookOutForced = false;   // he leans out whatever he wishes
  bool LookAtRequested = false;   // what the running action wants of the IK
  float AimValueRequested = 0;
  Ref<Object> IKAimReferenceOverride;   // is aimed in place of the weapon
  bool AllowCombatWhileMoving = false;  // he fights while he walks; set by every go-to

  void Init(Humanoid* owner);
  void EnableControll();
  void DisableControll();                       // parks him: not ready, in cover, not shooting
  void FireBlindly() { _firesBlindly = true; }  // until EnableControll his gun fires unaimed at his wish, parked or not
  void CallReload();                            // unless it runs
  void CallTease();                             // from its start, also when it runs
  void TakeGun();                               // in place of what is thrown
  void UpdateState();                           // works out IsCombatReady anew

  bool IsControllEnabled() const { return _isControllEnabled; }
  bool IsCombatReady() const { return _isCombatReady; }
  bool CanShoot() const { return _canShoot; }  // his trigger was held after the last IK pass
  bool IsActionPlaying() const;                // a reload or a taunt
  bool IsReloadAction() const;
  bool IsLookOutRequested() const;
  bool InCover() const;
  AimPoseTypes ResolveAimPoseType() const;
  HumanoidIK* IK() const;  // both null without an owner
  HumanoidWeaponsController* WeaponsController() const;

  AttackTarget* AimTarget() const { return _aimTarget.Get(); }  // chosen by the bot that drives him
  AimTargetSources AimTargetSource() const { return _aimTargetSource; }
  void SetAimTarget(AttackTarget* target, AimTargetSources source);

  void SetWeaponIKAllowed(bool allowed);  // false lets go with both hands
  void EnterWeaponIKContext() { IsWeaponIKContext = true; }
  void ExitWeaponIKContext() { IsWeaponIKContext = false; }
  void SetLookAtRequested(bool requested) { LookAtRequested = requested; }
  void SetAimValueRequested(float value) { AimValueRequested = value; }
  void EnableAimControl() { IsAimControlled = true; }
  void DisableAimControl() { IsAimControlled = false; }
  void SetIKAimReferenceOverride(Object* reference) { IKAimReferenceOverride = reference; }
  void ResetIKAimReferenceOverride() { IKAimReferenceOverride = nullptr; }
  void SetLookOutForced(bool forced) { IsLookOutForced = forced; }
  void SetAllowCombatWhileMoving(bool allow) { AllowCombatWhileMoving = allow; }
  void SpineAimFull();
  void SpineAimDown();

  static void Describe(Type<HumanoidCombatController>& type);

 protected:
  void OnCreate() override;
  void OnFrame() override;

 private:
  bool IsMovementAllowsCombat() const;
  void UpdateLookOut();
  bool StaysHidden() const;
  void ApplyAimRequests();
  void UpdateLookAtIK();
  void UpdateHandsIK();
  bool ResolveLeftHandIK() const;
  bool SwingsArms() const;
  AimPoseOffsetData ResolveAimPoseOffset() const;
  void OnAfterIKLate();
  bool ResolveCanShoot();
  HumanoidWeaponsController::ThrowPointSides GetThrowSide() const;
  void OnThrowed();

  bool _isControllEnabled = true, _isCombatReady = false, _canShoot = false;
  bool _firesBlindly = false;
  Ref<AttackTarget> _aimTarget;
  AimTargetSources _aimTargetSource = AimTargetSources::Auto;
  ::StateMachine _actionsSM{this};
  const IState* _lastState = nullptr;
};
constexpr auto EnumNames(HumanoidCombatController::AimTargetSources) {
  return std::to_array<EnumName>({{"Auto", 0}, {"Manual", 1}});
}
