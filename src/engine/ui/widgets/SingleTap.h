#pragma once

#include "engine/scene/Component.h"

namespace engine {

// Stands on a button that spends something: a quick second tap on it doesn't count, for it was made before he could
// read the next price.
class SingleTap : public Component {
 public:
  static void Describe(Type<SingleTap>&) {}
};

}  // namespace engine
