#pragma once

#include "engine/scene/Component.h"

namespace engine {

// The ears: usually on the main camera's object. The one that was switched on last hears; without one, nothing that
// sounds from a place is heard.
class AudioListener : public Component {
 public:
  static AudioListener* Current();
  static void Describe(Type<AudioListener>&) {}

 protected:
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace engine
