#pragma once

#include "engine/scene/Component.h"

namespace engine {

// Stands on a button that spends something: a double tap on it counts as one.
class SingleTap : public Component {
 public:
  static constexpr double DoubleTapTime = 0.35;  // seconds from one click to the next

  static void Describe(Type<SingleTap>&) {}
};

}  // namespace engine
