/*
 * Plays the player's death for the camera. A death lays the camera over the present picture, notes
 * where it starts, and switches on grey, slow motion and the Cinematic camera; OnFrame then works
 * out each place from those notes. Revival undoes this, and another camera in that group does so
 * through the same method.
 */
#include "player/cameras/PlayerDeathCameraController.h"

#include "characters/humanoid/Humanoid.h"
#include "characters/rig/HumanoidBody.h"
#include "player/cameras/MainCameraSM.h"
#include "player/character/PlayerHumanoid.h"
#include "world/post/GrayscaleFeature.h"

constexpr auto Cinematic = MainCameraSM::CameraGroups::Cinematic;

void PlayerDeathCameraController::OnCreate() {
  _deathCamera->Self()->SetParent(nullptr);
  _player->DeadEvent.Add(this, [this](const DamageData&) { OnDead(); });
  _player->RevivedEvent.Add(this, &PlayerDeathCameraController::OnRevived);
}

void PlayerDeathCameraController::OnDestroy() {
  GrayscaleFeature::IsEnabled = false;
  // It has had no parent since OnCreate, so no other object takes it along when destroyed.
  if (_deathCamera) Object::Destroy(_deathCamera->Self());
}

void PlayerDeathCameraController::OnDead() {
  if (!MainCameraSM::Instance) return;
  MainCameraSM::Instance->CloneParamsOfRenderCamera(_deathCamera.Get());
  _deathCamera->LookAt = _player->Controlled->Body->Head;
  // The start is read after the clone, so that the movement begins at the picture just seen. The
  // direction is fixed too, so turning to the head does not bend the path.
  _startPosition = _deathCamera->Self()->Position();
  _pullBackDirection = -_deathCamera->Self()->Forward();
  _startFieldOfView = _deathCamera->Fov;
  _elapsed = 0;
  _isPlaying = true;
  GrayscaleFeature::IsEnabled = true;
  _slowmotionRequest = GameTime::AddScaleRequest(_slowmotion);
  MainCameraSM::Instance->SetCamera(_deathCamera.Get(), Cinematic, _blendTime);
}

void PlayerDeathCameraController::OnFrame() {
  // The request is held until OnRevived, so this still watches after the pull-back, when
  // _isPlaying is false.
  if (_slowmotionRequest && MainCameraSM::Instance->GetActiveGroup() == Cinematic &&
      MainCameraSM::Instance->GetActiveLayerCamera() != _deathCamera)
    OnRevived();  // a level shows something in its place
  if (!_isPlaying) return;
  _elapsed += Clock::GameStep();
  float done = engine::Advance(0, _elapsed, _duration), part = _animationCurve.Evaluate(done);
  // With the curve at 0.5 and a distance of 2.5 it stands 1.25 metres back. A curve that passes 1
  // carries the position further, but not the field of view.
  if (_animatePosition) _deathCamera->Self()->SetPosition(_startPosition + _pullBackDirection * part * _distance);
  if (_animateFieldOfView) _deathCamera->Fov = _startFieldOfView + _fieldOfViewOffset * engine::Clamp01(part);
  _isPlaying = done < 1;
}

void PlayerDeathCameraController::OnRevived() {
  _isPlaying = false;
  GrayscaleFeature::IsEnabled = false;
  if (_slowmotionRequest) GameTime::StopScaleRequest(std::exchange(_slowmotionRequest, nullptr));
  if (MainCameraSM::Instance) MainCameraSM::Instance->TryClearLayer(_deathCamera.Get(), Cinematic, _blendTime);
}

void PlayerDeathCameraController::Describe(Type<PlayerDeathCameraController>& type) {
  using Me = PlayerDeathCameraController;
  type.Field("_player", &Me::_player);
  type.Field("_deathCamera", &Me::_deathCamera);
  type.Field("_blendTime", &Me::_blendTime);
  type.Field("_duration", &Me::_duration);
  type.Field("_animationCurve", &Me::_animationCurve);
  type.Field("_animatePosition", &Me::_animatePosition);
  type.Field("_distance", &Me::_distance);
  type.Field("_animateFieldOfView", &Me::_animateFieldOfView);
  type.Field("_fieldOfViewOffset", &Me::_fieldOfViewOffset);
  type.Field("_slowmotion", &Me::_slowmotion);
}
