/*
 * Drives a video player through its events. Play records a request, and playback starts at once if
 * the clip is prepared, else when the Prepared event comes. The Started event puts the film in the
 * still's place, and the end event decides by PlaybackMode whether to finish, restart or wait.
 * TryInit has to come before Play; SetVideo calls it itself. ImageVideoEvent listens to the frame,
 * end and stop events and fires its own at a chosen point.
 */
#include "menus/graphics/ImageVideo.h"

#include "engine/ui/Image.h"
#include "engine/video/VideoPlayer.h"

using engine::VideoPlayer;

void ImageVideo::TryInit() {
  if (_initialized) return;
  Player = Get<VideoPlayer>() ? Get<VideoPlayer>() : Self()->Add<VideoPlayer>();
  Player->Stop();
  // The player's own loop stays off because OnLoopPointReached decides what follows the end.
  Player->PlayOnEnable = Player->Loop = false;
  Player->Speed = PlaySpeed;
  Player->Prepared.Add(this, &ImageVideo::OnPrepared);
  Player->Started.Add(this, &ImageVideo::OnStarted);
  Player->EndReached.Add(this, &ImageVideo::OnLoopPointReached);
  _initialized = true;
  ShowVideo(false);
}

bool ImageVideo::CheckInitialized() const {
  if (!_initialized) Log::Error("ImageVideo is not initialized", this);
  return _initialized;
}

void ImageVideo::ShowVideo(bool shown) {
  Viewport->Self()->SetActive(shown);
  if (Preview) Preview->Self()->SetActive(!shown);
}

void ImageVideo::SetVideo(engine::VideoClip* clip) {
  TryInit();
  Stop();
  _videoClip = clip;
  _playRequested = false;
  Viewport->Texture = nullptr;
  Player->SetClip(clip);
  Player->Prepare();
}

void ImageVideo::Play() {
  if (!CheckInitialized() || !Player->Clip()) return;
  StopRoutine(_delayedLoop);
  _playRequested = true;
  Player->IsPrepared() ? StartPlayback() : Player->Prepare();
}

void ImageVideo::StartPlayback() {
  if (!Player->IsPrepared()) return;
  StopRoutine(_delayedLoop);
  // Stopping first makes Play begin at the start, also after a pause or at the end of the clip.
  Player->Stop();
  Player->Speed = PlaySpeed;
  Player->Play();
}

void ImageVideo::Pause() {
  // Without this a clip that gets prepared after the pause would start by itself.
  _playRequested = false;
  StopRoutine(_delayedLoop);
  if (Player) Player->Pause();
}

void ImageVideo::Stop() {
  Pause();
  _lastFrameIndex = -1;
  if (Player) Player->Stop();
  ShowVideo(false);
  // Raised by each call, also from SetVideo and on disabling, whether or not anything was playing.
  StopEvent.Raise();
}

void ImageVideo::OnPrepared() {
  if (_playRequested && EnabledAndActive()) StartPlayback();
}

void ImageVideo::OnStarted() {
  _lastFrameIndex = -1;
  Viewport->Texture = Player->Picture();
  ShowVideo(true);
  StartEvent.Raise();
}

void ImageVideo::OnLoopPointReached() {
  LoopPointReachedEvent.Raise(Player->Frame());
  // A listener may have stopped it, or have asked for this clip or the next one.
  if (!_playRequested || Player->IsPlaying() || !Player->IsPrepared()) return;
  if (PlaybackMode == PlaybackModes::PlayOnce) _playRequested = false;
  else if (!EnabledAndActive()) return;
  else if (PlaybackMode == PlaybackModes::Loop) StartPlayback();
  else _delayedLoop = StartRoutine(DelayedLoopIE());
}

Routine ImageVideo::DelayedLoopIE() {
  co_await Seconds(LoopDelay);
  // The handle is cleared first, or StartPlayback would stop the routine it is running in.
  _delayedLoop = {};
  if (_playRequested && EnabledAndActive()) StartPlayback();
}

void ImageVideo::OnCreate() {
  if (InitOnAwake) TryInit();
}

void ImageVideo::OnEnable() {
  if (!PlayOnEnable || !CheckInitialized()) return;
  // SetVideo takes back any request to play, so Play has to follow it.
  if (_videoClip && _videoClip != Player->Clip()) SetVideo(_videoClip.Get());
  Play();
}

void ImageVideo::OnFrame() {
  // The screen may run faster than the clip, so an index is passed on only when it differs from
  // the last one.
  if (!_initialized || !Player->IsPlaying() || Player->Frame() < 0 || Player->Frame() == _lastFrameIndex) return;
  _lastFrameIndex = Player->Frame();
  FrameChangedEvent.Raise(_lastFrameIndex);
}

void ImageVideo::OnDisable() {
  Stop();
  DisableEvent.Raise();
}

void ImageVideo::Describe(Type<ImageVideo>& type) {
  type.Field("Viewport", &ImageVideo::Viewport);
  type.Field("Preview", &ImageVideo::Preview);
  type.Field("_videoClip", &ImageVideo::_videoClip);
  type.Field("InitOnAwake", &ImageVideo::InitOnAwake);
  type.Field("PlayOnEnable", &ImageVideo::PlayOnEnable);
  type.Field("PlaySpeed", &ImageVideo::PlaySpeed);
  type.Field("PlaybackMode", &ImageVideo::PlaybackMode);
  type.Field("LoopDelay", &ImageVideo::LoopDelay);
  type.Field("StartEvent", &ImageVideo::StartEvent);
  type.Field("StopEvent", &ImageVideo::StopEvent);
  type.Field("FrameChangedEvent", &ImageVideo::FrameChangedEvent);
  type.Field("LoopPointReachedEvent", &ImageVideo::LoopPointReachedEvent);
  type.Field("DisableEvent", &ImageVideo::DisableEvent);
  type.Operation("TryInit", &ImageVideo::TryInit);
  type.Operation("SetVideo", &ImageVideo::SetVideo);
  type.Operation("Play", &ImageVideo::Play);
  type.Operation("Pause", &ImageVideo::Pause);
  type.Operation("Stop", &ImageVideo::Stop);
}

void ImageVideoEvent::OnCreate() {
  TargetImage->FrameChangedEvent.Add(this, &ImageVideoEvent::OnFrameChanged);
  TargetImage->LoopPointReachedEvent.Add(this, &ImageVideoEvent::OnLoopPointReached);
  TargetImage->StopEvent.Add(this, &ImageVideoEvent::OnStop);
}

void ImageVideoEvent::OnFrameChanged(int64_t frame) {
  // Arms the event again only when the frame number has gone back. If the end came at 99, another
  // report of 99 changes nothing, but frame 0 of the next round does.
  if (!Single && _needResetEvent && frame < _resetFrame) _called = _needResetEvent = false;
  engine::VideoClip* clip = TargetImage->Player->Clip();
  if (_called || !clip) return;
  // With Progress at 0.5 a clip of 120 frames fires at frame 60. Both tests accept later frames
  // too, since a frame may be skipped.
  _called = Progress > 0 ? Progress <= float(frame) / float(clip->FrameCount()) : frame >= Frame;
  if (_called) Event.Raise();
}

void ImageVideoEvent::OnLoopPointReached(int64_t frame) {
  _resetFrame = frame;
  _needResetEvent = true;
}

void ImageVideoEvent::OnStop() {
  if (!Single) _called = false;
  _needResetEvent = false;
  _resetFrame = 0;
}

void ImageVideoEvent::Describe(Type<ImageVideoEvent>& type) {
  type.Field("TargetImage", &ImageVideoEvent::TargetImage);
  type.Field("Frame", &ImageVideoEvent::Frame);
  type.Field("Progress", &ImageVideoEvent::Progress);
  type.Field("Single", &ImageVideoEvent::Single);
  type.Field("Event", &ImageVideoEvent::Event);
}
