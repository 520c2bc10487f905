#pragma once

#include "engine/scene/Component.h"

namespace engine {

// Stands on a button that spends something: a quick second tap on it doesn't count, for it was made before he could
// read the next price.
class SingleTap : public Component {
 public:
  float HoldTime = 0.5f;  // seconds, no more than that; less where the same is bought several times in a row

  static void Describe(Type<SingleTap>& type) { type.Field("HoldTime", &SingleTap::HoldTime); }
};

}  // namespace engine
