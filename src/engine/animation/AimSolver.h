#pragma once

#include "engine/scene/Component.h"

namespace engine {

// Turns a chain of bones after the animation, so that something that they carry looks at a target. What is carried may
// stand anywhere below the chain, or hang on its last bone. Switched off, it leaves the animated pose.
class AimSolver : public Component {
 public:
  struct Link {
    Ref<Object> Bone;
    float Weight = 0.5f;  // 0 to 1: its share of each round's turn
    static void Describe(Type<Link>& type);
  };
  std::vector<Link> Bones;  // from the lowest up
  Ref<Object> Aimed;        // its forward axis is brought through the target
  Ref<Object> Target;
  float Weight = 0;   // 0 leaves the animated pose, 1 aims
  int Rounds = 4;     // more come closer
  float Limit = 120;  // degrees; a target farther round is followed only so far

  // Aims now; the frame does it by itself.
  void Solve();

  static void Describe(Type<AimSolver>& type);

 protected:
  void OnLateFrame() override { Solve(); }

 private:
  std::vector<Quat> _animated;
};

}  // namespace engine
