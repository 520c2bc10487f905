#pragma once

#include "characters/humanoid/HumanoidMotion.h"
#include "core/control/RoutineSlot.h"

namespace engine {
class NavAgent;
}
class HumanoidCoverController;

// Moves a humanoid over the navigation mesh: starts his walk, turns his body, takes him across links, and hands him to
// the cover controller on the last steps. A target that can't be reached cancels the command and leaves him idle.
class HumanoidMotionNav : public HumanoidMotion {
 public:
  enum class CommandStates { None = 0, Run = 1, Completed = 2, Canceled = 3 };
  struct CommandData {
    CommandStates State = CommandStates::None;
    bool IsTeleport = false;
    Vec3 Point;
    Ref<::WayPoint> WayPoint = {};

    bool TargetIsWayPoint() const { return bool(WayPoint); }
    Vec3 TargetPosition() const;
    void Run() { State = CommandStates::Run; }
    void Complete() { State = CommandStates::Completed; }
    void Cancel() { State = State == CommandStates::Completed ? State : CommandStates::Canceled; }
    void SetDefault() { *this = {}; }
  };

  Ref<engine::NavAgent> Agent;
  float StoppingDistance = 1.5f;                          // metres before the end at which arriving begins
  float RotationSpeed = 10;                               // share of the turn that is left, a second
  float RunSpeed = 4.1f, WalkSpeed = 2, CrouchSpeed = 1;  // metres a second
  float MinDistanceForMove = 0.1f;                        // a shorter way is jumped
  float MoveAnimationDistance = 0.5f;                     // a shorter way is slid, without steps
  float StayCoverMoveAnimationDistance = 1.5f;            // the same from one standing cover to another
  bool ApplyCameraOffsetsByDistance = false;              // raises CameraOffsetEvent
  float ApplyCameraOffsetsDistance = 1.5f;                // that many metres before the end

  void Init(Humanoid* owner) override;
  void Enable() override;
  void Disable() override;
  WayPoint* GetCurrentTarget() const override;
  void SetMoveMode(MoveModes moveMode) override;
  void MoveToPoint(WayPoint* wayPoint) override;
  void MoveToPoint(Vec3 point) override;
  void TeleportToPoint(WayPoint* wayPoint) override;
  void ForceStop() override;
  void BeginManualControl() override;
  void EndManualControl() override;

  static void Describe(Type<HumanoidMotionNav>& type);

 protected:
  void OnEnable() override;
  void OnFrame() override;

 private:
  // What has been done once for the current command.
  struct Progress {
    bool CameraOffsetsApplied = false, DestinationTransitionStarted = false, WayPointEntryHandled = false;
    int64_t DestinationTransitionStartFrame = -1;
  };
  class LinkCrossing;

  void SendTo(WayPoint* wayPoint, bool teleport);
  void SendCommand(CommandData command);
  void Interrupt(bool preservePath);
  void StopAgent();
  bool IsPathComplete() const;

  Routine ResumeIE(CommandData command);
  Routine CommandExecutionIE();
  Routine ArriveAtOnceIE();
  Routine MoveToDestinationIE();
  Routine TraverseLinkIE();
  bool IsMovePrepared() const;
  void Teleport();
  float MoveAnimationThreshold() const;
  void CrossLinkIfOnOne();
  void EnterWayPointOnce();
  void StartDestinationTransition();
  void WarpToTargetPosition();
  void CompleteCommand();

  bool IsWayPointEntryTarget() const;  // a waypoint without a cover
  bool IsShelterEntryTarget() const;
  HumanoidCoverController* Cover() const;
  void TurnBody();
  void WriteAnimationValues();

  CommandData _currentCommand;
  Progress _done;
  float _moveAnimationValue = 0;
  bool _needStopping = false;  // he is too fast to just stand
  bool _useMoveAnimation = false;
  RoutineSlot _executionCor, _offMeshLinkCor;
};
