#pragma once

#include "Common.h"

namespace engine {
class Button;
}

// A tap on the building's collider is one on the sign that floats above it, if there is one. Its object needs a
// TapGuard like the signs' canvas.
class BuildingSigns : public Component {
 public:
  std::vector<Ref<engine::Button>> Signs;  // of which one shows at most

  static void Describe(Type<BuildingSigns>& type);

 protected:
  void OnPointerClick(const engine::PointerEvent& event) override;
};
