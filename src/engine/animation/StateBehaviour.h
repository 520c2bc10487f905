#pragma once

#include "engine/data/Type.h"

namespace engine {

class Animator;

// Code that stands on a state of an animator controller, with fields in the controller's data:
//
//   "Reload": { "clip": "Reload", "behaviours": [ { "type": "ReloadSounds", "Volume": 0.5 } ] }
//
// Every animator has instances of its own, which live as long as it does, also while it is switched off. Paths in their
// fields start from the animator's object. A state that is entered again is left first.
// `time` is the state's normalised time: 0 at its start, 1 at its end, past 1 in loops.
class StateBehaviour : public Referable {
 public:
  virtual void OnStateEnter(Animator&, float /*time*/) {}
  virtual void OnStateUpdate(Animator&, float /*time*/) {}  // once a frame in between
  virtual void OnStateExit(Animator&, float /*time*/) {}
  static void Describe(Type<StateBehaviour>&) {}
};

}  // namespace engine
