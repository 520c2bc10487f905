#pragma once

#include "teammatch/fighter/PVPPlayerController.h"

class AttackTarget;
class PlayerTargetSelector;

// How the player's fighter stands in cover, and at whom it aims. The match may turn it only while it hides; while it
// leans out, the player's aim says whom it fights.
class PlayerPlacement {
 public:
  explicit PlayerPlacement(PVPPlayerController& fighter) : _fighter(fighter) {}

  bool CanPreparePlayerAutomaticPlacement() const;  // it hides and does nothing
  bool IsPlayerExposed() const;                     // it leans out, shoots, or is about to
  bool IsPlayerAttackTargetInsideAngles(const PVPNavigationResult& point, Vec3 targetPosition) const;
  bool CanAutomaticallyRepositionToTarget(PVPPlayerController* target) const;
  void ConfigurePlayerAttackFacing(PVPNavigationResult& result) const;
  void ConfigurePlayerFacingWindow(PVPNavigationResult& result, const engine::Pose& reference) const;

  bool HasPendingPlayerArrivalScan() const { return !_fighter.IsBot() && _arrivalScanPending; }
  bool ConsumePlayerArrivalScan();  // true once after each arrival

  // --- the player's aim ---
  PVPPlayerController* GetPlayerAimEngagementTarget();  // the enemy aimed at while it is exposed
  bool HasPlayerAimEngagement() { return GetPlayerAimEngagementTarget() != nullptr; }
  bool RegisterPlayerAimIntent(PVPPlayerController* target);
  void ClearPlayerAimIntent() { _fighter.PlayerAimIntentTarget = nullptr; }
  void DirectPlayerCrosshair(AttackTarget* attackTarget);

  void LookFromSpawn() const;                                // at once: it has just been put there
  void BeginMove() { _arrivalScanPending = !_fighter.Bot; }  // it is sent somewhere
  void Stop();                                               // it takes no further part

 private:
  const PlayerAttackAngles* GetPlayerAttackAngles(const PVPNavigationResult& point) const;
  PlayerTargetSelector* GetPlayerTargetSelector();

  PVPPlayerController& _fighter;
  bool _arrivalScanPending = false;
  Ref<PlayerTargetSelector> _targetSelector;
  Ref<Humanoid> _targetSelectorBody;
};
