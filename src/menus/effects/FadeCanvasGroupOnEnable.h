#pragma once

#include "Common.h"

namespace engine {
class CanvasGroup;
}

// Fades a canvas group in, on game time, whenever it is enabled.
class FadeCanvasGroupOnEnable : public Component {
 public:
  Ref<engine::CanvasGroup> Group;
  bool Unfade = false;  // out in place of in
  float FadeTime = 1;   // seconds

  static void Describe(Type<FadeCanvasGroupOnEnable>& type);

 protected:
  void OnEnable() override;
  void OnFrame() override;
};
