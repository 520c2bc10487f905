/*
 * Holds the frame loop to a target rate, and can slow the game down on purpose. Both waits are
 * left out while Clock::Stepped() is true.
 */
#include "core/time/FrameRate.h"

#include <chrono>
#include <thread>

#include "engine/base/Pictures.h"

int FrameRate::Target = 0;

void FrameRate::Pace() {
  using namespace std::chrono;
  static steady_clock::time_point last;
  // With a Target of 60 the wait ends about 13.7 ms after the last frame: 16.7 less 3. A frame
  // that took longer doesn't wait at all.
  if (Target > 0 && !Clock::Stepped()) {
    // A little early: the display's own rhythm does the rest.
    std::this_thread::sleep_until(last + duration_cast<steady_clock::duration>(duration<double>(1.0 / Target)) - 3ms);
  }
  last = steady_clock::now();
}

void FpsSetter::Describe(Type<FpsSetter>& type) { type.Field("TargetFPS", &FpsSetter::TargetFPS); }
void FpsSetter::OnEnable() { FrameRate::Target = TargetFPS; }

void FrameRateLimiter::Describe(Type<FrameRateLimiter>& type) { type.Field("MaxFrames", &FrameRateLimiter::MaxFrames); }

int FrameRateLimiter::GetDelay(float maxFrames, float lastFrame) {
  // For 20 frames a second and a last frame of 0.03 s this is 50 - 30 = 20 ms; a slower frame
  // gives 0, not a negative wait.
  return maxFrames >= 60 ? 0 : std::max(0, int(1000 / maxFrames - lastFrame * 1000));
}

void FrameRateLimiter::OnFrame() {
  // The floor keeps the division in GetDelay away from zero and the wait at 250 ms or less.
  MaxFrames = std::max(MaxFrames, 4.f);
  if (!Clock::Stepped() && engine::Pictures::ShowThisFrame())
    std::this_thread::sleep_for(std::chrono::milliseconds(GetDelay(MaxFrames, engine::Pictures::RealStep())));
}
