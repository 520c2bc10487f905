#pragma once

#include "Common.h"

namespace engine {
class MeshRenderer;
}

// A stretch of the land that a train rides through, with all that stands on it. Its ground says how long it is.
class StationaryTrainEnvironmentBlock : public Component {
 public:
  struct Interval {
    float Start = 0, End = 0;
  };

  // Where the ground lies along the way, in metres from the block's object.
  Interval GetTravelInterval(bool isTravelReversed) const;
  float Length() const;
  std::optional<std::string> GetConfigurationError() const;

  static void Describe(Type<StationaryTrainEnvironmentBlock>& type);

 private:
  Ref<engine::MeshRenderer> _ground;  // authored; at or below its object
};
