#pragma once

#include "core/control/RoutineSlot.h"
#include "player/cameras/MainCameraSM.h"

// Shows a level's prepared shots: each target is an object with a virtual camera. Times are seconds of game time. A
// sequence that begins ends the one before, and leaves on the screen what that one showed.
class MainCameraAction : public Component {
 public:
  float VeloTime = 1, ClearTime = 1;  // of the blends into a shot, and out of it
  float StayTime = 0;                 // between them, in SetTargetAndReturn
  float TrackingLookAtTime = 0.5f;
  Ref<Object> LookAtTarget;  // for SetTargetWithTracking
  MainCameraSM::CameraGroups Group = MainCameraSM::CameraGroups::Cinematic;
  SceneEvent<> SetEvent, ClearEvent;  // a blend begins
  SceneEvent<> ReturnEvent;           // SetTargetAndReturn is over

  void SetTarget(Object* target);
  void ClearLayer();
  void SetTargetAndReturn(Object* target);

  // Turns the player's camera to a point, then goes over to the shot, always as Cinematic. It stays until ClearLayer;
  // his camera goes on looking at the point until ClearTracking.
  void SetTargetWithTracking(Object* target) { SetTargetWithTracking(target, LookAtTarget.Get()); }
  void SetTargetWithTracking(Object* target, Object* lookAt);
  void ClearTracking();

  static void Describe(Type<MainCameraAction>& type);

 private:
  Routine ShowAndReturnIE(Ref<Object> target);
  Routine TrackIE(Ref<Object> target, Ref<Object> lookAt);

  RoutineSlot _sequence;
  bool _turning = false;  // his camera is on its way to the point
};
