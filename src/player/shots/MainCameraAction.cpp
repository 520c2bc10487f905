/*
 * Plays shots by giving MainCameraSM a target for a camera group and clearing that group again.
 * The two sequences share one routine slot, so starting either ends the other, and _turning tells
 * ClearTracking whether a tracked shot is still waiting for the player's camera to turn.
 */
#include "player/shots/MainCameraAction.h"

#include "player/cameras/PlayerCameraController.h"

void MainCameraAction::SetTarget(Object* target) {
  MainCameraSM::Instance->SetCamera(target, Group, VeloTime);
  SetEvent.Raise();
}

void MainCameraAction::ClearLayer() {
  MainCameraSM::Instance->ClearLayer(Group, ClearTime);
  ClearEvent.Raise();
}

void MainCameraAction::SetTargetAndReturn(Object* target) { _sequence.Start(this, ShowAndReturnIE(target)); }

Routine MainCameraAction::ShowAndReturnIE(Ref<Object> target) {
  // This may have cut off a TrackIE in its turn; with the flag left set, ClearTracking would stop
  // this sequence instead.
  _turning = false;
  SetTarget(target.Get());
  // The wait includes the blend in: with VeloTime 1, StayTime 2 and ClearTime 1 the shot stands
  // for 2 s, is cleared after 3 and ReturnEvent comes after 4.
  co_await Seconds(VeloTime + StayTime);
  ClearLayer();
  co_await Seconds(ClearTime);
  ReturnEvent.Raise();
}

void MainCameraAction::SetTargetWithTracking(Object* target, Object* lookAt) {
  _sequence.Start(this, TrackIE(target, lookAt));
}

Routine MainCameraAction::TrackIE(Ref<Object> target, Ref<Object> lookAt) {
  Ref<PlayerCameraController> follower = PlayerCameraController::OfLevel();
  if (!follower) {
    Log::Error("Level runtime is null", this);
    co_return;
  }
  follower->SetLookAt(lookAt.Get(), TrackingLookAtTime);
  _turning = true;
  co_await Seconds(TrackingLookAtTime);
  _turning = false;
  // The virtual camera takes over the point in the same frame in which the follower lets go of it,
  // so no frame passes with neither looking there.
  follower->SetVirtualCameraLookAt(lookAt.Get());
  follower->SetLookAt(nullptr, 0);
  // Goes round SetTarget, so Group is ignored and SetEvent isn't raised. ClearLayer clears Group,
  // and so ends this shot while Group is Cinematic, the default.
  MainCameraSM::Instance->SetCamera(target.Get(), MainCameraSM::CameraGroups::Cinematic, VeloTime);
}

void MainCameraAction::ClearTracking() {
  if (std::exchange(_turning, false)) {  // else its shot would come afterwards, and stay
    _sequence.Stop();
    if (PlayerCameraController* follower = PlayerCameraController::OfLevel()) follower->SetLookAt(nullptr, 0);
  }
  if (PlayerCameraController* follower = PlayerCameraController::OfLevel()) follower->SetVirtualCameraLookAt(nullptr);
}

void MainCameraAction::Describe(Type<MainCameraAction>& type) {
  using Me = MainCameraAction;
  type.Field("VeloTime", &Me::VeloTime);
  type.Field("ClearTime", &Me::ClearTime);
  type.Field("StayTime", &Me::StayTime);
  type.Field("TrackingLookAtTime", &Me::TrackingLookAtTime);
  type.Field("LookAtTarget", &Me::LookAtTarget);
  type.Field("Group", &Me::Group);
  type.Field("SetEvent", &Me::SetEvent);
  type.Field("ClearEvent", &Me::ClearEvent);
  type.Field("ReturnEvent", &Me::ReturnEvent);
  type.Operation("SetTarget", &Me::SetTarget);
  type.Operation("ClearLayer", &Me::ClearLayer);
  type.Operation("SetTargetAndReturn", &Me::SetTargetAndReturn);
  // The cast picks the overload that takes its point from LookAtTarget; the bare name would be
  // ambiguous.
  type.Operation("SetTargetWithTracking", static_cast<void (Me::*)(Object*)>(&Me::SetTargetWithTracking));
  type.Operation("ClearTracking", &Me::ClearTracking);
}
