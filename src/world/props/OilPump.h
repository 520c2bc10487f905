#pragma once

#include "Common.h"

namespace engine {
class Animator;
}

// Many pumps, none in step with the next: each begins its animation at a moment of its own.
class OilPump : public Component {
 public:
  Ref<engine::Animator> PumpAnimator;

  static void Describe(Type<OilPump>& type);

 protected:
  void OnCreate() override;
};
