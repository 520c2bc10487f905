#pragma once

#include "Common.h"

namespace engine {
class RawImage;
class VideoPlayer;
}  // namespace engine

// Shows a plain video player in an image, whose object is off until there is a frame. ImageVideo can do more.
class UiVideoPlayer : public Component {
 public:
  Ref<engine::VideoPlayer> Video;
  Ref<engine::RawImage> TargetImage;
  bool PlayOnEnable = false;

  static void Describe(Type<UiVideoPlayer>& type);

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  Routine PlayIE();
  RoutineHandle _play;
};

// Tells the scene when a video player has come to a frame: once each time that this is enabled.
class VideoPlayerListener : public Component {
 public:
  Ref<engine::VideoPlayer> TargetVideoPlayer;
  int64_t TargetFrame = 0;
  SceneEvent<> OnTargerFrame;

  static void Describe(Type<VideoPlayerListener>& type);

 protected:
  void OnFrame() override;
  void OnDisable() override { _isCalled = false; }

 private:
  bool _isCalled = false;
};
