#pragma once

#include "Common.h"

namespace engine {
class Text;
}

// Writes a moment as the time of day, "18:42 UTC". Bind Show to the TickEvent of a NetworkClock.
class ClockText : public Component {
 public:
  Ref<engine::Text> View;

  void Show(int64_t unixSeconds);

  static void Describe(Type<ClockText>& type);
};
