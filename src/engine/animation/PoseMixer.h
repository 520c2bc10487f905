#pragma once

#include "engine/animation/StateMachine.h"

namespace engine {

// Makes one pose of an animator's running states. A new state starts from the pose that is being shown, whatever that
// is made of, and leaves it over the time of the fade: fades may interrupt fades, and nothing jumps.
class PoseMixer {
 public:
  // `rest` shows where no layer does. The result stays until the next call for any animator.
  const BonePose& Mix(const AnimatorController& controller, const StateMachine& machine, const std::vector<Pose>& rest);

 private:
  struct Layer {
    uint32_t Visit = 0;     // whose pose is coming
    float Cover = 0;        // how much of the layer showed last, 0 to 1
    float CoverBefore = 0;  // and when this visit began
    bool Leaving = false;   // there is a pose to leave:
    BonePose Gap;           // from the new one to it, at that time
    BonePose Shown;         // last
  };
  // The state's own pose, and how much of it there is.
  static float Sample(const AnimatorController& controller, const StateMachine& machine,
                      const StateMachine::Visit& visit, BonePose& pose);

  std::vector<Layer> _layers;
};

}  // namespace engine
