/*
 * Divides the device's time into pictures, frames and fixed steps. BeginPicture measures a
 * picture's time and chooses its number of frames, BeginFrame gives each an equal share, and the
 * scaled time piles up in Owed until BeginFixedStep takes it away. A frame calls BeginFrame, then
 * BeginFixedStep until it is false, then EndFixedSteps. Pictures::BeginNext goes ahead of
 * BeginFrame where a picture may have several frames.
 */
#include "engine/base/Clock.h"

#include <time.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <utility>

#include "engine/base/Pictures.h"

namespace engine {

namespace {

constexpr double FramesPerSecond = 60;
constexpr int MostFramesOfAPicture = 3;  // or who takes long for them would take ever longer
constexpr int PicturesToATrial = 20;

struct State {
  double Game = 0, Real = 0, Owed = 0, Step = 0, Stepped = 0, UtcShift = 0, PictureStart = 0;
  float GameStep = 0, RealStep = 0, Scale = 1, FrameGameStep = 0;
  int64_t Frame = 0, Picture = 0;
  double SteppedUtc = 0, PictureStep = 0;
  int FramesOfPicture = 1, FramesLeft = 0;
} state;

// Goes on while the device sleeps, as the standard library's steady clock doesn't.
double Device() {
  timespec now;
  clock_gettime(CLOCK_BOOTTIME, &now);
  const double seconds = double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
  static const double start = seconds;
  return seconds - start;
}

double DeviceUtc() {
  using namespace std::chrono;
  return duration<double>(system_clock::now().time_since_epoch()).count();
}

void BeginPicture(int mostFrames) {
  const double now = Device();
  // The first picture has none before it to measure from, so it takes no time.
  double step = ++state.Picture == 1 ? 0 : now - state.PictureStart;
  state.PictureStart = now;
  if (state.Step > 0) {
    step = state.Step;
    state.Stepped += step;
    state.SteppedUtc += step;
    mostFrames = 1;
  }
  // Several frames take time themselves, which could keep a device slow that needn't be: so one slow picture alone
  // doesn't bring them, and now and then a picture tries whether it's fast with one.
  if (state.Picture % PicturesToATrial == 0) mostFrames = 1;
  const double before = std::exchange(state.PictureStep, std::min(step, double(Clock::LongestStep)));
  // The shorter of the last two pictures decides: 0.05 seconds after 0.016 give one frame, 0.05
  // after 0.05 give three if that many are allowed.
  state.FramesLeft = state.FramesOfPicture =
      std::clamp(int(std::lround(std::min(before, state.PictureStep) * FramesPerSecond)), 1, mostFrames);
}

}  // namespace

double Clock::Game() { return state.Game; }
float Clock::GameStep() { return state.GameStep; }
double Clock::Real() { return state.Real; }
float Clock::RealStep() { return state.RealStep; }
double Clock::Live() { return state.Step > 0 ? state.Stepped : Device(); }
double Clock::Utc() { return (state.Step > 0 ? state.SteppedUtc : DeviceUtc()) + state.UtcShift; }
int64_t Clock::Frame() { return state.Frame; }
float Clock::Scale() { return state.Scale; }
void Clock::SetScale(float scale) { state.Scale = std::max(0.f, scale); }
bool Clock::Stepped() { return state.Step > 0; }
// Utc() already contains the earlier shift, so only the difference is added.
void Clock::SetUtc(double seconds) { state.UtcShift += seconds - Utc(); }

void Clock::SetStep(double seconds) {
  // Stepped time takes over where the device stands, so Live and Utc don't jump; going from one
  // step length to another keeps it running.
  if (seconds > 0 && state.Step <= 0) {
    state.Stepped = Device();
    state.SteppedUtc = DeviceUtc();
  }
  state.Step = seconds;
}

int64_t Pictures::Number() { return state.Picture; }
float Pictures::RealStep() { return float(state.PictureStep); }
// BeginFrame has already counted off the running frame, so of three frames only the last, with 0
// left, is shown. The second case holds before a picture's first frame begins.
bool Pictures::ShowThisFrame() { return state.FramesLeft == 0 || state.FramesLeft == state.FramesOfPicture; }

int Pictures::FramesToCome() { return state.FramesLeft; }

int Pictures::BeginNext() {
  BeginPicture(MostFramesOfAPicture);
  return state.FramesLeft;
}

void Clock::BeginFrame() {
  ++state.Frame;
  if (state.FramesLeft == 0) BeginPicture(1);
  --state.FramesLeft;
  state.RealStep = float(state.PictureStep / state.FramesOfPicture);
  state.FrameGameStep = state.GameStep = state.RealStep * state.Scale;
  state.Real += state.RealStep;
  state.Game += state.GameStep;
  state.Owed += state.GameStep;
}

bool Clock::BeginFixedStep() {
  // The small margin lets a sum of rounded steps that falls just short of 0.02 still count.
  if (state.Scale <= 0 || state.Owed < FixedStep - 1e-6) return false;
  // 0.05 owed seconds give two steps and leave 0.01, which FixedBlend reports as 0.5.
  state.Owed -= FixedStep;
  state.GameStep = FixedStep;
  return true;
}

void Clock::EndFixedSteps() { state.GameStep = state.FrameGameStep; }
float Clock::FixedBlend() { return float(std::clamp(state.Owed / FixedStep, 0.0, 1.0)); }

}  // namespace engine
