#pragma once

#include "Common.h"

// How many frames a second the game aims at. The display sets the upper limit.
class FrameRate {
 public:
  static int Target;   // 0: as many as the display shows
  static void Pace();  // for the frame loop: waits until the next frame is due, unless the clocks are set
};

// Sets the target while it is there.
class FpsSetter : public Component {
 public:
  int TargetFPS = 60;

  static void Describe(Type<FpsSetter>& type);

 protected:
  void OnEnable() override;
};

// Makes the game run slowly on purpose, for trials of slow devices.
class FrameRateLimiter : public Component {
 public:
  float MaxFrames = 9999;  // a second; from 60 on nothing is held back, and 4 is the least

  static int GetDelay(float maxFrames, float lastFrame);  // milliseconds

  static void Describe(Type<FrameRateLimiter>& type);

 protected:
  void OnFrame() override;
};
