#pragma once

#include "Common.h"

namespace engine {
class Text;
}

// Stands on a text that says "UNLOCKS AT LOCATION 2" or "LOCKED", and names that place, or what opens it, in another.
class LockPlaceView : public Component {
 public:
  Ref<engine::Text> NameView;

  // Where that text has one. An index outside the campaign names nothing.
  static void ShowBeside(const engine::Text& lockInfo, int locationIndex);
  static void ShowBeside(const engine::Text& lockInfo, std::string_view words);

  static void Describe(Type<LockPlaceView>& type);
};
