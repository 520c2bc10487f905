#pragma once

#include <cstdint>

#include "engine/base/Math.h"

namespace engine {

// The game's one random source. The same seed and the same draws give the same numbers on every machine.
class Random {
 public:
  static void Seed(uint64_t seed);
  static float Value();                       // from 0 to 1, both included
  static float Range(float low, float high);  // both included
  static int Range(int low, int high);        // high excluded; an empty range gives low
  static Vec2 InsideCircle();                 // within radius 1; draws x, then y, until it fits
  static Vec3 InsideSphere();
  static uint64_t Next();  // 64 bits
};

// A source of its own, for what must not disturb the game's draws (particles, sounds).
class RandomSource {
 public:
  explicit RandomSource(uint64_t seed = 1) { Seed(seed); }
  void Seed(uint64_t seed);
  uint64_t Next();
  float Value() { return float(Next() >> 40) / float((1 << 24) - 1); }
  float Range(float low, float high) { return low + (high - low) * Value(); }
  int Range(int low, int high);

 private:
  uint64_t _state[2];
};

}  // namespace engine
