#pragma once

#include <vector>

#include "engine/base/Math.h"

namespace engine {

// A value over time through authored keys, smooth between them and level outside. No keys give 0.
struct Curve {
  struct Key {
    float Time = 0, Value = 0;
    float In = 0, Out = 0;  // slopes towards and from the key
  };
  std::vector<Key> Keys;  // in order of time

  Curve() = default;
  Curve(std::initializer_list<Key> keys) : Keys(keys) {}
  static Curve EaseInOut() { return {{0, 0, 0, 0}, {1, 1, 0, 0}}; }
  static Curve Linear() { return {{0, 0, 1, 1}, {1, 1, 1, 1}}; }

  float Evaluate(float time) const;
};

// A colour over time from 0 to 1, straight between its keys. No keys give white.
struct Gradient {
  struct Key {
    float Time = 0;
    engine::Color Color;
  };
  std::vector<Key> Keys;

  Color Evaluate(float time) const;
};

}  // namespace engine
