#pragma once

#include <array>
#include <vector>

#include "engine/animation/AnimatorController.h"

namespace engine {

// The running states of one animator: parameters, time, transitions, and what is to be told to code. Knows no bones.
class StateMachine {
 public:
  // One stay in a state. While a layer fades, it has two: the one that is left, and the newest.
  struct Visit {
    int State = -1;
    uint32_t Number = 0;  // of its own, in this animator
    double Time = 0;      // normalised; past 1 in loops
    double Before = 0;    // at the start of the last step
    float Fade = 1;       // how much of it has come; the rest is the state that is left
    float FadeTime = 0;   // seconds until it has come wholly
    bool Firm = false;    // the fade isn't interrupted by transitions
    bool Told = true;     // code still hears of it
  };
  struct Layer {
    float Weight = 1;
    int Count = 1;
    std::array<Visit, 2> Visits;

    const Visit& Newest() const { return Visits[size_t(Count - 1)]; }
  };
  // What happened, in its order.
  struct Notice {
    enum { Enter, Update, Exit, ClipEvent } What;
    int State;
    float Time;
    int Event = 0;
  };

  void Start(const AnimatorController& controller);  // every layer enters its first state

  std::vector<float> Parameters;
  std::vector<Layer> Layers;
  std::vector<Notice> Notices;  // until who tells them clears it

  // Leaves what runs on the state's layer over that many seconds; 0 or less changes at once.
  void Enter(int state, float fade, float time, bool firm = false);
  void Advance(float seconds);

  float LengthOf(int state) const;  // in seconds at speed 1
  // How much each of the state's clips counts by its parameters, as a sum of 1.
  void Weigh(const AnimatorController::State& state, float* weights) const;
  // How the layers' states move the object in the last step, seen from where it stood.
  Pose Path() const;

 private:
  void Tell(Visit& visit, decltype(Notice::What) what);
  void Step(Layer& layer, float seconds);
  void Follow(Layer& layer);
  void WriteCurves();
  bool Holds(const AnimatorController::Transition& go, const Visit& visit) const;

  const AnimatorController* _controller = nullptr;
  uint32_t _visits = 0;
  // The parameters as they were when a fade of the lowest layer was interrupted: its curves go on from there, as the
  // pose does, for as long as that visit fades in.
  std::vector<float> _interrupted;
  uint32_t _interrupter = 0;
};

}  // namespace engine
