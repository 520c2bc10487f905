#pragma once

#include "Common.h"

namespace engine {
class Image;
class RawImage;
class VideoClip;
class VideoPlayer;
}  // namespace engine

// Plays a clip on a canvas, with a still picture in its place until the first frame is there:
//
//   { "type": "ImageVideo", "Viewport": "Film", "Preview": "Still", "_videoClip": "case-opening" }
class ImageVideo : public Component {
 public:
  enum class PlaybackModes { PlayOnce = 0, Loop = 1, LoopWithDelay = 2 };

  Ref<engine::VideoPlayer> Player;  // the one on its object, or a new one; written by TryInit alone
  Ref<engine::RawImage> Viewport;
  Ref<engine::Image> Preview;  // may be none
  bool InitOnAwake = true;
  bool PlayOnEnable = true;
  float PlaySpeed = 1;
  PlaybackModes PlaybackMode = PlaybackModes::Loop;  // after PlayOnce the last frame stays
  float LoopDelay = 0;                               // game seconds
  SceneEvent<> StartEvent, StopEvent, DisableEvent;
  SceneEvent<int64_t> FrameChangedEvent, LoopPointReachedEvent;  // with the frame's index

  void TryInit();                          // once
  void SetVideo(engine::VideoClip* clip);  // stops, and prepares that one
  void Play();                             // from the beginning, as soon as the clip is prepared
  void Pause();
  void Stop();

  static void Describe(Type<ImageVideo>& type);

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;

 private:
  bool CheckInitialized() const;
  void ShowVideo(bool shown);
  void StartPlayback();
  Routine DelayedLoopIE();
  void OnPrepared();
  void OnStarted();
  void OnLoopPointReached();

  Ref<engine::VideoClip> _videoClip;  // authored: what it plays when it is enabled
  bool _initialized = false, _playRequested = false;
  RoutineHandle _delayedLoop;
  int64_t _lastFrameIndex = -1;
};
constexpr auto EnumNames(ImageVideo::PlaybackModes) {
  return std::to_array<EnumName>({{"PlayOnce", 0}, {"Loop", 1}, {"LoopWithDelay", 2}});
}

// Tells the scene when an ImageVideo has come to a certain point of its clip.
class ImageVideoEvent : public Component {
 public:
  Ref<ImageVideo> TargetImage;
  int Frame = 0;
  float Progress = -1;  // above 0: this share of the clip counts in place of Frame
  bool Single = true;   // once in its life; else in each loop, and again after a stop
  SceneEvent<> Event;

  static void Describe(Type<ImageVideoEvent>& type);

 protected:
  void OnCreate() override;

 private:
  void OnFrameChanged(int64_t frame);
  void OnLoopPointReached(int64_t frame);
  void OnStop();

  bool _called = false, _needResetEvent = false;
  int64_t _resetFrame = 0;
};
