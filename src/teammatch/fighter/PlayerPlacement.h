#pragma once

#include "teammatch/fighter/PVPPlayerController.h"

class AttackTarget;
class PlayerTargetSelector;

// How the player's fighter stands in his cover, and at whom he aims. The match may turn him only while he hides; while
// he leans out, his own aim says whom he fights.
class PlayerPlacement {
 public:
  explicit PlayerPlacement(PVPPlayerController& fighter) : _fighter(fighter) {}

  bool CanPreparePlayerAutomaticPlacement() const;  // he hides and does nothing
  bool IsPlayerExposed() const;                     // he leans out, shoots, or is about to
  bool IsPlayerAttackTargetInsideAngles(const PVPNavigationResult& point, Vec3 targetPosition) const;
  bool CanAutomaticallyRepositionToTarget(PVPPlayerController* target) const;
  void ConfigurePlayerAttackFacing(PVPNavigationResult& result) const;
  void ConfigurePlayerFacingWindow(PVPNavigationResult& result, const engine::Pose& reference) const;

  bool HasPendingPlayerArrivalScan() const { return !_fighter.IsBot() && _arrivalScanPending; }
  bool ConsumePlayerArrivalScan();  // true once after each arrival

  // --- his own aim ---
  PVPPlayerController* GetPlayerAimEngagementTarget();  // the enemy whom he aims at while he is exposed
  bool HasPlayerAimEngagement() { return GetPlayerAimEngagementTarget() != nullptr; }
  bool RegisterPlayerAimIntent(PVPPlayerController* target);
  void ClearPlayerAimIntent() { _fighter.PlayerAimIntentTarget = nullptr; }
  void DirectPlayerCrosshair(AttackTarget* attackTarget);

  void LookFromSpawn() const;                                // at once: he has just been put there
  void BeginMove() { _arrivalScanPending = !_fighter.Bot; }  // he is sent somewhere
  void Stop();                                               // he takes no further part

 private:
  const PlayerAttackAngles* GetPlayerAttackAngles(const PVPNavigationResult& point) const;
  PlayerTargetSelector* GetPlayerTargetSelector();

  PVPPlayerController& _fighter;
  bool _arrivalScanPending = false;
  Ref<PlayerTargetSelector> _targetSelector;
  Ref<Humanoid> _targetSelectorBody;
};
