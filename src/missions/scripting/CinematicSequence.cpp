/*
 * Plays a row of camera shots and notes in a preference that they have been seen.
 * CinematicSequence shows one target after the other and waits out its Duration, while the targets
 * sway their own objects each frame, shown or not. OnComplete is raised on either path, so what
 * follows the intro can hang on it alone.
 */
#include "missions/scripting/CinematicSequence.h"

#include "engine/data/Preferences.h"
#include "player/cameras/MainCameraSM.h"

using engine::Preferences;

void CinematicCameraTarget::Describe(Type<CinematicCameraTarget>& type) {
  type.Field("Duration", &CinematicCameraTarget::Duration);
  type.Field("Damping", &CinematicCameraTarget::Damping);
  type.Field("Shake", &CinematicCameraTarget::Shake);
  type.Operation("SetTarget", &CinematicCameraTarget::SetTarget);
}

void CinematicCameraTarget::SetTarget() {
  MainCameraSM::Instance->SetCamera(Self(), MainCameraSM::CameraGroups::Cinematic, 1);
}

void CinematicCameraTarget::OnCreate() { _startRotation = Self()->LocalAngles(); }

void CinematicCameraTarget::OnFrame() {
  // Runs from -1 to 1 and back in four seconds: at 3 s PingPong gives 1, hence 0.
  auto wave = [](float time) { return engine::PingPong(time, 2) - 1; };
  float time = float(Clock::Game());
  Vec3 sway = Vec3{wave(time), wave(1.15f * time + 0.5f), wave(time)} * Shake;
  // The sway is laid on the rotation stored in OnCreate, so it doesn't drift. The clamp keeps a
  // long frame from overshooting.
  Self()->SetLocalRotation(engine::Nlerp(Self()->LocalRotation(), Quat::Euler(_startRotation + sway),
                                         engine::Clamp01(Clock::GameStep() * Damping)));
}

void CinematicSequence::Describe(Type<CinematicSequence>& type) {
  type.Field("CinematicTargets", &CinematicSequence::CinematicTargets);
  type.Field("OnComplete", &CinematicSequence::OnComplete);
  type.Field("_ppKey", &CinematicSequence::_ppKey);
}

void CinematicSequence::OnStart() {
  if (Preferences::Has(_ppKey)) OnComplete.Raise();
  else StartRoutine(PlayIE());
}

Routine CinematicSequence::PlayIE() {
  for (size_t i = 0; i < CinematicTargets.size(); ++i) {
    // An empty entry costs no time.
    if (!CinematicTargets[i]) continue;
    CinematicTargets[i]->SetTarget();
    co_await Seconds(CinematicTargets[i]->Duration);
  }
  // Written after the last shot, so an intro that was broken off plays again, and before
  // OnComplete, so it is stored whatever the listeners do.
  Preferences::SetInt(_ppKey, 1);
  Preferences::Flush();
  OnComplete.Raise();
}
