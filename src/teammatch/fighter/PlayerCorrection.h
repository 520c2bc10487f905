#pragma once

#include "teammatch/fighter/PVPPlayerController.h"

// Steps the player's fighter aside in cover, or turns it, so that it can shoot an enemy. While an enemy moves it waits
// until that one stands again, and it doesn't look twice for a place that wasn't there.
class PlayerCorrection {
 public:
  explicit PlayerCorrection(PVPPlayerController& fighter) : _fighter(fighter) {}

  bool TryPreparePlayerAutoAttackPosition(PVPPlayerController* target, bool currentlyAvailable);  // true: it has asked

  // --- a target that moves ---
  void ObservePlayerCombatTarget(PVPPlayerController* target);
  void TrackPlayerTargetReposition(PVPPlayerController* target);  // waits for one who is moving
  void CancelPlayerTargetReposition();
  bool HasPendingPlayerTargetReposition() const;
  PVPPlayerController* PlayerTargetRepositionTarget() const { return _repositionTarget.Get(); }

  void BeginMove();  // it is sent somewhere
  void Stop();       // it takes no further part

 private:
  struct FailedPlayerCorrection {  // a placement that found nothing, and what was the case then
    int TargetRevision = 0;
    bool HadFire = false, Pinned = false;
    Vec3 TargetPosition;
    double RetryAfter = 0;
  };
  struct PlacementConfiguration {  // what those hold for, at one waypoint
    bool WideMode = false;
    float Radius = 0;
    engine::Vec4 Angles;
    Vec2 Limits;
    float TargetValidityRadius = 0;
    LayerMask VisibilityMask;
    bool UseVisibilityRaycasts = false;

    bool operator==(const PlacementConfiguration&) const = default;
  };
  struct AutomaticFacing {  // the target that the fighter was last turned to, or should be
    Ref<PVPPlayerController> Target;
    int Revision = -1;
    Vec3 Position;
    bool HadFire = false, Placed = false, Pinned = false;
  };

  bool IsPlayerAutoAttackTargetMoving(const PVPPlayerController* target) const;
  bool IsLivePlayerRepositionTarget(const PVPPlayerController* target) const;
  PlacementConfiguration Configuration() const;  // as it is now
  void ForgetOutdatedPlacements();
  void OnPlacementReady(PVPPlayerController* target, Ref<WayPoint> source, FailedPlayerCorrection failure, bool found,
                        PVPNavigationResult result);
  void OnPlayerCombatTargetPositionChanged(PVPPlayerController* target);

  PVPPlayerController& _fighter;
  AutomaticFacing _facing;
  FighterMap<FailedPlayerCorrection> _failedPlacements;
  PlacementConfiguration _placementConfiguration;
  Ref<WayPoint> _placementWaypoint;
  Ref<PVPPlayerController> _observedTarget;
  int _observation = 0;  // the listener's number there
  Ref<PVPPlayerController> _repositionTarget;
  Ref<WayPoint> _repositionWaypoint;  // where the fighter began to wait for it
};
