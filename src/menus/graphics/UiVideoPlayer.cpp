/*
 * Keeps the image hidden until the player has prepared and begun its clip, in a routine that
 * disabling stops. The listener below compares the video's frame number on each update and fires
 * once it reaches the target.
 */
#include "menus/graphics/UiVideoPlayer.h"

#include "engine/ui/Image.h"
#include "engine/video/VideoPlayer.h"

void UiVideoPlayer::OnCreate() { TargetImage->Self()->SetActive(false); }

void UiVideoPlayer::OnEnable() {
  if (PlayOnEnable) _play = StartRoutine(PlayIE());
}

void UiVideoPlayer::OnDisable() {
  TargetImage->Self()->SetActive(false);
  StopRoutine(_play);
}

Routine UiVideoPlayer::PlayIE() {
  Video->SetTime(0);
  Video->Prepare();
  while (!Video->IsPrepared()) co_await NextFrame();
  Video->Play();
  TargetImage->Texture = Video->Picture();
  // Gives the player a frame to draw its first picture before the image is seen.
  co_await NextFrame();
  TargetImage->Self()->SetActive(true);
}

void UiVideoPlayer::Describe(Type<UiVideoPlayer>& type) {
  type.Field("Video", &UiVideoPlayer::Video);
  type.Field("TargetImage", &UiVideoPlayer::TargetImage);
  type.Field("PlayOnEnable", &UiVideoPlayer::PlayOnEnable);
}

void VideoPlayerListener::OnFrame() {
  // At or beyond the target, since playback may skip the very frame.
  if (_isCalled || TargetVideoPlayer->Frame() < TargetFrame) return;
  _isCalled = true;  // first, so that a listener who disables this arms it again
  OnTargerFrame.Raise();
}

void VideoPlayerListener::Describe(Type<VideoPlayerListener>& type) {
  type.Field("TargetVideoPlayer", &VideoPlayerListener::TargetVideoPlayer);
  type.Field("TargetFrame", &VideoPlayerListener::TargetFrame);
  type.Field("OnTargerFrame", &VideoPlayerListener::OnTargerFrame);
}
