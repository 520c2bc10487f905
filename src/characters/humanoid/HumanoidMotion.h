#pragma once

#include "Common.h"

class Humanoid;
class WayPoint;

// How a humanoid gets from place to place, one command at a time. Every listener may give the next command at once.
class HumanoidMotion : public Component {
 public:
  enum class MotionState { Idle = 0, Preparing = 1, Moving = 2, Stopping = 3, Destination = 4 };
  enum class MoveModes { Run = 0, Walk = 1, Crouch = 2 };

  Ref<Humanoid> Owner;
  MotionState State = MotionState::Idle;
  MoveModes MoveMode = MoveModes::Run;
  SceneEvent<WayPoint*> PrepareMoveEvent;            // a command was accepted; none for a bare point
  SceneEvent<> MoveEvent;                            // he sets out
  SceneEvent<WayPoint*> CameraOffsetEvent;           // near enough for the camera to change its place
  SceneEvent<WayPoint*> DestinationTransitionEvent;  // the last steps begin
  SceneEvent<> DestinationEvent, TeleportEvent;      // he is there, on foot or at once
  SceneEvent<> CancelEvent;                          // a running command was given up

  bool IsMoving() const { return State == MotionState::Moving || State == MotionState::Stopping; }
  bool InProcess() const { return State != MotionState::Idle && State != MotionState::Destination; }
  void SetState(MotionState state) { State = state; }

  virtual void Init(Humanoid* owner) = 0;
  virtual void Enable() = 0;
  virtual void Disable() = 0;                      // commands are ignored until Enable
  virtual WayPoint* GetCurrentTarget() const = 0;  // of the last command, also when he is there
  virtual void SetMoveMode(MoveModes moveMode) = 0;
  virtual void MoveToPoint(WayPoint* wayPoint) = 0;
  virtual void MoveToPoint(Vec3 point) = 0;
  virtual void TeleportToPoint(WayPoint* wayPoint) = 0;
  virtual void ForceStop() = 0;
  virtual void BeginManualControl() = 0;  // somebody else moves the body from now on
  virtual void EndManualControl() = 0;    // he goes on from where it was left

  static void Describe(Type<HumanoidMotion>& type);
};
constexpr auto EnumNames(HumanoidMotion::MoveModes) {
  return std::to_array<EnumName>({{"Run", 0}, {"Walk", 1}, {"Crouch", 2}});
}
