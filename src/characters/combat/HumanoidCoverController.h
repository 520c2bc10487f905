#pragma once

#include "characters/covers/Shelter.h"
#include "characters/rig/HumanoidLayersConfigSO.h"
#include "core/control/RoutineSlot.h"

class Humanoid;
class HumanoidCoverStateBehaviour;
class WayPoint;

// Takes a humanoid into the cover that his motion brings him to, and out of it when he is sent on or dies. He turns
// into it with the entering animation where the cover's data describe that animation's turn, and by code otherwise.
// A shelter hears OnEnter when he is in it, and OnExit only after that.
class HumanoidCoverController : public Component {
 public:
  enum class CoverProcessState { None = 0, Entering = 1, In = 2, Exiting = 3 };
  enum class HumanoidCoverPose {
    None = -1,
    Idle = 0,
    Empty = 1,
    StandLeft = 2,
    StandRight = 3,
    SitLeft = 4,
    SitRight = 5
  };
  using CoverData = HumanoidLayersConfigSO::CoverData;
  static constexpr float EnterRotationCompleteAngle = 0.5f;  // degrees; no turn is made for less

  Ref<Humanoid> Owner;
  SceneEvent<> EnterCoverEvent, ExitCoverEvent;  // he is in it; a frame after he left it

  void Init(Humanoid* owner);
  void EnterCover(Shelter* shelter, bool teleported);
  void ExitCover();  // takes a frame; one that he is only entering is dropped at once and silently
  void LeaveCoverImmediately();
  void CancelTransition();                          // stops his turn and takes the cover's pose from the animator
  void ApplyCoverData(const Shelter* shelter);      // takes over its type and direction
  void ClearCurrentCover(CoverProcessState state);  // with the shelter's exit notice for In and Exiting

  Shelter* CurrentCover() const { return _currentCover.Get(); }
  Shelter::ShelterType StandingType() const { return _standingType; }  // both stay after he has left
  Shelter::DirectionType StandingDirection() const { return _standingDirection; }
  HumanoidCoverPose GetCoverPose() const { return ResolveCoverPose(_standingType, _standingDirection); }
  bool InCover() const { return _state == CoverProcessState::In && _currentCover; }
  bool InCoverTransition() const {
    return _state == CoverProcessState::Entering || _state == CoverProcessState::Exiting;
  }
  bool IsInShelter(const Shelter* shelter) const { return InCover() && _currentCover == shelter; }
  bool IsAtCurrentCover(const Shelter* shelter) const;  // it is the current one, or stands within a centimetre of it
  bool IsControllingRotation() const { return _animatedEnterRotation.Active || _directEnterRotation.Active; }
  bool HasEnterRotationDelta() const {
    return std::abs(_directEnterRotation.TargetYawDelta) > EnterRotationCompleteAngle;
  }

  // --- the turn into a cover; yaws are degrees ---
  Quat GetEnterCoverRotation(const Shelter* shelter) const;
  static Quat GetEnterCoverRotation(const Shelter* shelter, const CoverData& data);
  static HumanoidCoverPose ResolveCoverPose(Shelter::ShelterType type, Shelter::DirectionType direction);
  static bool UseAnimatedEnterRotation(const CoverData& data);
  static int GetAnimatedEnterRotationDirectionSign(const Shelter* shelter);  // -1 left, 1 right, 0 without a side
  static float GetAnimatedEnterYawDelta(const Shelter* shelter, const CoverData& data, float startYaw);
  static float GetFinalEnterYawDelta(float startYaw, float targetYaw) {
    return engine::DeltaAngle(startYaw, targetYaw);
  }
  static float GetDirectEnterDuration(const CoverData& data, float yawDelta);  // seconds

  static void Describe(Type<HumanoidCoverController>& type);

 protected:
  void OnEnable() override;

 private:
  // Both are about the current cover: whatever changes that stops them first.
  struct AnimatedEnterRotation {
    bool Active = false;
    Ref<HumanoidCoverStateBehaviour> State;          // that drives it
    float Progress = 0;                              // only grows, to 1
    float TurnAngle = 0, TurnEndNormalizedTime = 0;  // of the cover's data
    float StartYaw = 0, TargetYawDelta = 0, StartNormalizedTime = 0;
    Ref<Shelter> CompletedCover;  // isn't turned into a second time
  };
  struct DirectEnterRotation {
    bool Active = false;
    float Time = 0, Duration = 0;
    Quat TargetRotation;
    const engine::Curve* Curve = nullptr;  // in the body's configuration
    float StartYaw = 0, TargetYawDelta = 0;
  };

  void OnCameraOffset(WayPoint* wayPoint);
  void OnDestinationTransition(WayPoint* wayPoint);
  void OnPrepareMove(WayPoint* wayPoint);
  void OnEndMove() { EnterTargetCover(false); }
  void OnEndTeleport() { EnterTargetCover(true); }
  void OnMotionCancel();
  void OnHealthChanged(float);

  void EnterTargetCover(bool teleported);
  void PrepareEnterCover(Shelter* shelter);
  void BeginEntering(Shelter* shelter);
  void AbortEntering();
  void FinishEntering(bool teleported);
  Routine EnterIE();
  Routine ExitIE();
  void StopTransition();
  void ReleaseCover(bool callShelterExit);
  void SetAnimatorCoverData(bool entered);
  const CoverData* CoverDataOf(const Shelter* shelter) const;
  const CoverData* CurrentCoverData() const { return CoverDataOf(_currentCover.Get()); }

  void OnCoverStateEnter(HumanoidCoverStateBehaviour* state, float normalizedTime);
  void OnCoverStateUpdate(HumanoidCoverStateBehaviour* state, float normalizedTime);
  void OnCoverStateExit(HumanoidCoverStateBehaviour* state);
  void OnRootMove(Vec3, Quat step);
  void ApplyRootMotionRotationProgress(float progress);
  void CancelAnimatedEnterRotation();
  bool BeginDirectEnterRotation();
  void UpdateDirectEnterRotation();

  Ref<Shelter> _currentCover;
  Shelter::ShelterType _standingType = Shelter::ShelterType::Empty;
  Shelter::DirectionType _standingDirection = Shelter::DirectionType::Up;
  CoverProcessState _state = CoverProcessState::None;
  bool _arrived = false;     // while entering: he is there and turns, no longer on his last steps
  bool _announcing = false;  // the shelter's listeners are hearing of him
  RoutineSlot _transition;
  AnimatedEnterRotation _animatedEnterRotation;
  DirectEnterRotation _directEnterRotation;
};
