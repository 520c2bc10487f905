#pragma once

#include <cstdint>

namespace engine {

// The program's clocks, in seconds. Everything but Live and Utc stands still within a frame.
class Clock {
 public:
  static double Game();     // scaled time since start; stands while paused
  static float GameStep();  // this frame's part of it; inside a fixed step, the fixed step
  static double Real();     // unscaled frame time since start
  static float RealStep();
  static double Live();    // real time since start that also advances within a frame
  static double Utc();     // seconds since 1970 by the device's clock
  static int64_t Frame();  // number of the running frame, from 1
  static constexpr float FixedStep = 0.02f;
  static constexpr float LongestStep = 0.1f;  // a longer frame counts as this long

  static float Scale();
  static void SetScale(float scale);  // for GameTime alone

  // From now on every clock moves by this much a frame and not within one; 0 follows the device again.
  static void SetStep(double seconds);
  static bool Stepped();
  static void SetUtc(double seconds);  // jumps there and goes on from it

  // For the frame loop alone.
  static void BeginFrame();
  static bool BeginFixedStep();  // true while another one is due
  static void EndFixedSteps();
  static float FixedBlend();  // how far the frame stands between the last two fixed steps, 0 to 1
};

}  // namespace engine
